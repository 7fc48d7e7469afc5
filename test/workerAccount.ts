import { afterAll, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type LocalServer, startLocalServer } from '../localServer';
import type { Surroundings } from '../src/api/kordex';
import type { AppUpdate, AppUpdateName, AppUpdateOf } from '../src/shared/types';

export type WorkerAccount = Awaited<ReturnType<typeof openWorkerAccount>>;

const PHONES = { ada: '12025550101', ben: '12025550102' };

/** Starts a server for the tests of one file, with a worker for each named person. */
export async function startAccounts<Name extends keyof typeof PHONES>(...names: Name[]) {
  const server = await startLocalServer({ log: () => undefined });
  vi.stubGlobal('WebSocket', WebSocket);
  vi.stubGlobal('__SERVER_PROFILE__', server.profile);
  const accounts = {} as Record<Name, WorkerAccount>;
  for (const name of names) accounts[name] = await openWorkerAccount(server, PHONES[name]);

  afterAll(async () => {
    await Promise.all(names.map((name) => accounts[name].close()));
    await server.stop();
    vi.unstubAllGlobals();
  });
  return { server, ...accounts };
}

/** Starts a separate worker for an account, so that several accounts can write to each other in one test. */
export async function openWorkerAccount(server: LocalServer, phone: string, surroundings?: Surroundings) {
  vi.resetModules();
  const [{ startClient }, { connectOrigin }, methods, worker, { Api }, { toAppChat }] = await Promise.all([
    import('../src/api/worker/startUp'),
    import('../src/api/worker/origin'),
    import('../src/api/worker/methods'),
    import('../src/api/worker/client'),
    import('../src/api/kordex'),
    import('../src/api/worker/builders/chats'),
  ]);

  const updates: AppUpdate[] = [];
  connectOrigin({
    postMessage(message) {
      // Messages between threads only contain plain data.
      if (message.type === 'updates') updates.push(...structuredClone(message.updates));
    },
  });

  /**
   * Waits for an update with this name that fits, removes it from the list and returns it. It may have arrived already.
   */
  async function take<Name extends AppUpdateName>(
    name: Name,
    fits: (update: AppUpdateOf<Name>) => unknown = () => true,
  ) {
    const isWanted = (update: AppUpdate) => update['@type'] === name && fits(update as AppUpdateOf<Name>);
    const index = await vi.waitUntil(() => updates.findIndex(isWanted) + 1, { interval: 10 });
    return updates.splice(index - 1, 1)[0] as AppUpdateOf<Name>;
  }

  startClient({ webAuthToken: server.control.createWebToken({ phone }) }, undefined, surroundings);
  const { currentUser } = await take('updateCurrentUser');

  return {
    currentUser,
    methods,
    updates,
    take,
    /** Finds the private chat with a person, or a public group or channel, by username. */
    async findChat(username: string) {
      const request = new Api.contacts.ResolveUsername({ username });
      const { users, chats } = await worker.invokeRequest(request, { shouldThrow: true });
      return toAppChat([...chats, ...users][0])!;
    },
    close: () => methods.destroy(true, true),
  };
}
