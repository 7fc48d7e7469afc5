/*
 * Tests the password methods against a test server. The first test takes one account from no
 * password through setting, checking and a new e-mail address to removal. The second makes the
 * server refuse a change and checks the text shown for it.
 */
import { expect, test } from 'vitest';
import { startAccounts } from '../../../../test/workerAccount';

const { server, ada } = await startAccounts('ada');

test('a password is set, confirmed by e-mail, changed and removed', async () => {
  const { methods, take } = ada;
  expect(await methods.getPasswordInfo()).toEqual({ hint: undefined, hasPassword: false });

  // This can't be awaited yet: it resolves after the code is confirmed, and the code is provided
  // below.
  const isSet = methods.updatePassword('', 'otter', 'animal', 'ada@example.org');
  // Both codes are refused, and after each refusal the change asks again. The pending promise
  // survives this and accepts the right code later.
  for (const code of ['', '11111']) {
    expect(await take('updateTwoFaStateWaitCode')).toMatchObject({ length: 5 });
    await methods.provideRecoveryEmailCode(code);
    expect((await take('updateTwoFaError')).message).toBe(code ? 'Invalid Code' : 'Unexpected Error');
  }
  await take('updateTwoFaStateWaitCode');
  await methods.provideRecoveryEmailCode('12345');
  expect(await isSet).toBe(true);

  expect(await methods.checkPassword('badger')).toBe(false);
  expect((await take('updateTwoFaError')).message).toBe('Invalid Password');
  expect(await methods.checkPassword('otter')).toBe(true);

  // Changing the e-mail address keeps the password's hint.
  const isAddressChanged = methods.updateRecoveryEmail('otter', 'ada@example.net');
  await take('updateTwoFaStateWaitCode');
  await methods.provideRecoveryEmailCode('12345');
  expect(await isAddressChanged).toBe(true);
  expect(await methods.getPasswordInfo()).toEqual({ hint: 'animal', hasPassword: true });

  expect(await methods.clearPassword('badger')).toBe(false);
  await take('updateTwoFaError');
  expect(await methods.clearPassword('otter')).toBe(true);
  expect(await methods.getPasswordInfo()).toMatchObject({ hasPassword: false });
  // Wrong passwords and codes were reported as `updateTwoFaError`, so no general error may have
  // appeared.
  expect(ada.updates.filter((update) => update['@type'] === 'error')).toEqual([]);
});

// Waiting times are rounded up to whole hours: 5400 seconds are 1.5 hours and read as 2.
test.each([
  ['FLOOD_WAIT_3600', 'Too many attempts. Try again in an hour'],
  ['FLOOD_WAIT_5400', 'Too many attempts. Try again in 2 hours'],
  ['NEW_SALT_INVALID', 'The new salt is invalid'],
])('the refusal %s reads "%s"', async (text, message) => {
  server.control.failNext({ request: 'account.UpdatePasswordSettings', text });
  expect(await ada.methods.updatePassword('', 'otter')).toBe(false);
  expect((await ada.take('updateTwoFaError')).message).toBe(message);
});
