import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type LocalServer, startLocalServer } from '../../../localServer';
import type { AppUpdate, SessionData } from '../../shared/types';
import { makeMessageHandler } from './messageHandler';
import type { ApiInitialArgs, MessageFromWorker } from './messages';
import * as methods from './methods';
import { connectOrigin } from './origin';
import { startClient } from './startUp';

let server: LocalServer;
const updates: AppUpdate[] = [];
const responses: MessageFromWorker[] = [];
const handleMessage = makeMessageHandler(methods, startClient);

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

/** The updates that have come, up to the first one that fits; later calls go on behind it. */
async function waitFor(fields: Record<string, unknown>) {
  const index = await vi.waitUntil(() => {
    const found = updates.findIndex((update) =>
      Object.entries(fields).every(([name, value]) => (update as never)[name] === value),
    );
    return found + 1;
  }, 10_000);
  return updates.splice(0, index).at(-1)!;
}
const waitForState = (state: string) => waitFor({ authorizationState: `authorizationState${state}` });

test('a new user signs in by code, and the next start needs nothing but the session', async () => {
  await start({ platform: 'Android' });
  expect(responses).toEqual([{ type: 'methodResponse', messageId: 'start', response: true }]);

  await waitForState('WaitPhoneNumber');
  await call('provideAuthPhoneNumber', '12025550101');
  await waitForState('WaitCode');
  await call('provideAuthCode', '00000');
  await waitFor({ '@type': 'updateAuthorizationError', message: 'Invalid code.' });
  await waitForState('WaitCode');
  await call('provideAuthCode', '50101');
  await waitForState('WaitRegistration');
  await call('provideAuthRegistration', { firstName: 'Ada', lastName: 'Winter' });
  await waitForState('Ready');
  const { sessionData } = (await waitFor({ '@type': 'updateSession' })) as { sessionData?: SessionData };
  await waitFor({ '@type': 'updateApiReady' });
  expect(await waitFor({ '@type': 'updateCurrentUser' })).toMatchObject({
    currentUser: { firstName: 'Ada', isSelf: true },
  });
  await call('destroy', true, true);

  await start({ sessionData });
  await waitForState('Ready');
  await waitFor({ '@type': 'updateApiReady' });

  await call('destroy');
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  await start({ sessionData });
  await waitFor({ connectionState: 'connectionStateBroken' });
}, 20_000);
