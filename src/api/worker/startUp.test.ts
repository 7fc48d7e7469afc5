import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type LocalServer, startLocalServer } from '../../../localServer';
import type { AppUpdate, AppUpdateOf } from '../../shared/types';
import * as methods from './methods';
import { connectOrigin } from './origin';
import { makePageCallHandler } from './pageCallHandler';
import type { ApiInitialArgs, MessageFromWorker } from './pageCalls';
import { startClient } from './startUp';

let server: LocalServer;
const PHONE = '12025550101';
const updates: AppUpdate[] = [];
const responses: MessageFromWorker[] = [];
const handleMessage = makePageCallHandler(methods, startClient);

beforeAll(async () => {
  server = await startLocalServer({ world: 'empty', log: () => undefined });
  vi.stubGlobal('WebSocket', WebSocket);
  vi.stubGlobal('__SERVER_PROFILE__', server.profile);
  connectOrigin({
    postMessage(message) {
      if (message.type === 'updates') updates.push(...structuredClone(message.updates));
      else responses.push(message);
    },
  });
});
afterAll(async () => {
  await methods.destroy(true, true);
  await server.stop();
  vi.unstubAllGlobals();
});

const start = (initialArgs: ApiInitialArgs) =>
  handleMessage({ type: 'initApi', messageId: 'start', args: [initialArgs] });
const call = (name: keyof typeof methods, ...args: unknown[]) => handleMessage({ type: 'callMethod', name, args });

/** Waits for an update with these fields and returns it. Later calls only look at updates after that one. */
async function waitFor(fields: Record<string, unknown>) {
  const index = await vi.waitUntil(() => {
    const found = updates.findIndex((update) =>
      Object.entries(fields).every(([name, value]) => (update as never)[name] === value),
    );
    return found + 1;
  });
  return updates.splice(0, index).at(-1)!;
}
const waitForState = (state: string) => waitFor({ authorizationState: `authorizationState${state}` });

const isDone = (update: AppUpdate) => update['@type'] === 'updateApiReady';

async function signUp() {
  await start({ platform: 'Android' });
  expect(responses).toEqual([{ type: 'methodResponse', messageId: 'start', response: true }]);

  await waitForState('WaitPhoneNumber');
  await call('provideAuthPhoneNumber', PHONE);
  await waitForState('WaitCode');
  await call('provideAuthCode', '00000');
  await waitFor({ '@type': 'updateAuthorizationError', message: 'Invalid code.' });
  await waitForState('WaitCode');
  await call('provideAuthCode', '50101');
  await waitForState('WaitRegistration');
  await call('provideAuthRegistration', { firstName: 'Ada', lastName: 'Winter' });
  await waitForState('Ready');
  const session = (await waitFor({ '@type': 'updateSession' })) as AppUpdateOf<'updateSession'>;
  await waitFor({ '@type': 'updateApiReady' });
  return session;
}

test('a new user signs in by code, and later starts need nothing but the session', async () => {
  const { holdNext, countHeld, releaseAnswers } = server.control;
  holdNext({ request: 'updates.GetDifference' });
  const { sessionData, userId } = await signUp();
  const { currentUser } = (await waitFor({ '@type': 'updateCurrentUser' })) as AppUpdateOf<'updateCurrentUser'>;
  // The user's id is known right after the sign-in, so that a page reloaded then can show its chats at once.
  expect(userId).toBe(currentUser.id);
  expect(currentUser).toMatchObject({ firstName: 'Ada', isSelf: true });

  // Another tab becomes the master while the server's answer is missing. Then this one becomes the master again.
  await vi.waitUntil(() => countHeld({ request: 'updates.GetDifference' }));
  await call('destroy', true, true);
  server.control.sendAs({ phone: PHONE, to: PHONE, text: 'Anybody there?' });
  server.control.failNext({ request: 'updates.GetState', text: 'SERVER_FAULT', code: 500 });
  await start({ sessionData });
  await waitFor({ '@type': 'updateApiReady' });
  // The page may have loaded its chats before the server told the account's state, so it has to load them again.
  await waitFor({ '@type': 'requestSync' });
  await waitFor({ '@type': 'newMessage' });
  await waitFor({ '@type': 'updateFetchingDifference', isFetching: false });
  server.control.sendAs({ phone: PHONE, to: PHONE, text: 'Still here?' });
  await waitFor({ '@type': 'newMessage' });

  // A reloaded page loads its chats as soon as it is connected. It must not miss any update after that.
  await call('destroy', true);
  const request = 'updates.GetState';
  holdNext({ request });
  await start({ sessionData });
  await vi.waitUntil(() => countHeld({ request }));
  server.control.sendAs({ phone: PHONE, to: PHONE, text: 'Back already?' });
  releaseAnswers({ request });
  await waitFor({ '@type': 'newMessage' });

  await call('destroy');
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  await start({ sessionData });
  await waitFor({ connectionState: 'connectionStateBroken' });
  expect(updates.some(isDone)).toBe(false);
});

test('the page hears when the servers have other keys than its release knows', async () => {
  vi.stubGlobal('__SERVER_PROFILE__', { ...server.profile, publicKeys: [] });
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  await start({});
  await waitFor({ '@type': 'updateServerUnknown' });
});
