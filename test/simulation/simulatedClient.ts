/*
 * Adds to a simulated worker a record of the messages in a fixed set of chats. Updates arrive in
 * apply: a ready or sync update starts a full load, and the others change the held messages
 * directly.
 */
import type { LocalServer } from '../../localServer';
import { CHAT_MAIN_THREAD_ID } from '../../src/shared/constants';
import type { AppChat, AppMessage, AppUpdate } from '../../src/shared/types';
import { HeldMessages } from '../heldMessages';
import type { SimulatedTime } from './simulatedTime';
import { SimulatedWorker } from './simulatedWorker';

const PAGE = 100;
const RETRY_WAIT_MS = 1000;

/** A simulated worker with the messages that its page would hold. */
export class SimulatedClient extends SimulatedWorker {
  readonly held: HeldMessages;

  chats: AppChat[] = [];

  /**
   * Identifies the newest load. A later one replaces this object, and the earlier one stops when
   * it sees that after a wait.
   */
  #currentLoad?: object;

  constructor(server: LocalServer, time: SimulatedTime, seed: number, chatIds: readonly string[]) {
    super(server, time, seed);
    this.held = new HeldMessages(chatIds);
  }

  get isLoaded() {
    return Boolean(this.chats.length) && !this.#currentLoad;
  }

  /** Loads all messages of a chat from `firstId` on, in the order of their ids. */
  async fetchSince(chat: AppChat, firstId: number): Promise<AppMessage[]> {
    const messages: AppMessage[] = [];
    // Pages come with the newest message first, and each starts from the last id of the one
    // before. A page with fewer than 100 wanted messages ends the loop: 250 messages take pages of
    // 100, 100 and 50, and 200 take a third, empty page.
    for (let offsetId = 0; ; offsetId = messages.at(-1)!.id) {
      const page = await this.methods.fetchMessages({ chat, threadId: CHAT_MAIN_THREAD_ID, offsetId, limit: PAGE });
      const wanted = page!.messages.filter(({ id }) => id >= firstId);
      messages.push(...wanted);
      if (wanted.length < PAGE) return messages.reverse();
    }
  }

  protected startPage() {
    this.held.followNewWorker();
    this.chats = [];
  }

  protected apply(update: AppUpdate) {
    switch (update['@type']) {
      case 'updateApiReady':
      case 'requestSync':
        void this.#load();
        break;
      default:
        this.held.apply(update);
    }
  }

  /** Loads all chats and messages, and tries again until that has worked. */
  async #load() {
    const load = {};
    const { methods } = this;
    this.#currentLoad = load;
    while (load === this.#currentLoad) {
      const list = await methods.fetchChats({ limit: PAGE });
      if (load !== this.#currentLoad) return;
      this.chats = (list?.chats ?? []).filter(({ id }) => this.held.chatIds.includes(id));
      if (list && (await this.held.load(methods, this.chats))) break;
      await new Promise<void>((resolve) => this.time.setTimer(resolve, RETRY_WAIT_MS));
    }
    // A newer load may have started during the last wait, and its mark has to stay.
    if (load === this.#currentLoad) this.#currentLoad = undefined;
  }
}
