/*
 * Plays the page's part in the sign-in: steps are called as the client would call them, and
 * answers or restarts go in through the exported functions. What the page would hear is collected
 * in `updates`, which is complete only after the fake timers have run. The steps keep their state
 * in the module, and nothing resets it between tests, so the order of the tests matters.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AppUpdate } from '../../shared/types';
import { errors } from '../kordex';
import { connectOrigin } from './origin';
import { provideAuthCode, provideAuthPassword, provideAuthPhoneNumber, restartAuth, signInSteps } from './signIn';

let updates: AppUpdate[];

beforeEach(() => {
  vi.useFakeTimers();
  updates = [];
  connectOrigin({ postMessage: (message) => void (message.type === 'updates' && updates.push(...message.updates)) });
});
// Pending timers run while they are still fake, so that nothing left over reaches the list of the
// next test.
afterEach(async () => {
  await vi.runAllTimersAsync();
  vi.useRealTimers();
});

// 3600 seconds are exactly one hour. One second more is rounded up to 2 hours.
test.each([
  [new errors.FloodWaitError({ capture: 3600 }), 'Too many attempts. Try again in an hour'],
  [new errors.FloodWaitError({ capture: 3601 }), 'Too many attempts. Try again in 2 hours'],
  [new errors.RPCError('PHONE_CODE_INVALID'), 'Invalid code.'],
  [new Error('Code is empty'), 'Unexpected Error'],
])('%s is told as "%s"', async (error, message) => {
  signInSteps.onError(error);
  await vi.runAllTimersAsync();
  expect(updates).toEqual([{ '@type': 'updateAuthorizationError', message }]);
});

// Has to run before any test that calls a restartable step: once a `reject` is stored,
// `restartAuth` uses it and no longer remembers the wish for a number.
test('the user can enter the phone number before the client is connected', async () => {
  restartAuth();
  provideAuthPhoneNumber('+12025550101');
  await expect(signInSteps.qrCode({ token: Uint8Array.of(1), expires: 7 })).rejects.toThrow('RESTART_AUTH');
  expect(await signInSteps.phoneNumber()).toBe('+12025550101');
});

// In plain base64 these bytes are `++///w==`, which has both special characters and padding.
test('a login token is encoded so that it can be part of a URL', async () => {
  void signInSteps.qrCode({ token: Uint8Array.of(0xfb, 0xef, 0xff, 0xff), expires: 7 });
  await vi.runAllTimersAsync();
  expect(updates).toEqual([
    {
      '@type': 'updateAuthorizationState',
      authorizationState: 'authorizationStateWaitQrCode',
      qrCode: { token: '--___w', expires: 7 },
    },
  ]);
});

test('an answer reaches the step that waits, and only some steps can be restarted', async () => {
  const code = signInSteps.phoneCode();
  restartAuth();
  await expect(code).rejects.toThrow('RESTART_AUTH');

  const nextCode = signInSteps.phoneCode(true);
  provideAuthCode('12345');
  expect(await nextCode).toBe('12345');

  // The `reject` still stored is that of the code step, which is already settled. The restart
  // therefore does nothing, and the password step still gets its answer.
  const password = signInSteps.password('Dog', false);
  restartAuth();
  provideAuthPassword('Rex');
  expect(await password).toBe('Rex');
});
