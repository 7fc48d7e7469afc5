import { vi } from 'vitest';
import type { LocalServer } from '../localServer';
import type { Surroundings } from '../src/api/kordex';
import type { AppUpdate, AppUpdateName, AppUpdateOf } from '../src/shared/types';

const WAIT_MS = 10_000;

/** A worker of its own for one account of the server, so that several accounts can write to each other in one test. */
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
      // As between threads: only plain data arrives.
      if (message.type === 'updates') updates.push(...structuredClone(message.updates));
    },
  });

  /** The first update of the name that fits, among those that came and those to come. It is taken out of the list. */
  async function take<Name extends AppUpdateName>(
    name: Name,
    fits: (update: AppUpdateOf<Name>) => unknown = () => true,
  ) {
    const isWanted = (update: AppUpdate) => update['@type'] === name && fits(update as AppUpdateOf<Name>);
    const index = await vi.waitUntil(() => updates.findIndex(isWanted) + 1, { timeout: WAIT_MS, interval: 10 });
    return updates.splice(index - 1, 1)[0] as AppUpdateOf<Name>;
  }

  startClient({ webAuthToken: server.control.createWebToken({ phone }) }, undefined, surroundings);
  const { currentUser } = await take('updateCurrentUser');

  return {
    currentUser,
    methods,
    updates,
    take,
    /** The private chat with somebody who has a username, or a public group or channel. */
    async findChat(username: string) {
      const request = new Api.contacts.ResolveUsername({ username });
      const { users, chats } = await worker.invokeRequest(request, { shouldThrow: true });
      return toAppChat([...chats, ...users][0])!;
    },
    close: () => methods.destroy(true, true),
  };
}
