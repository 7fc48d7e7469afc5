import { CHAT_MAIN_THREAD_ID } from '../src/shared/constants';
import { isLocalMessageId } from '../src/shared/messageIds';
import type { AppChat, AppMessage, AppUpdate } from '../src/shared/types';

type MessagesById = Map<number, AppMessage>;
type Methods = Pick<typeof import('../src/api/worker/methods'), 'fetchMessages'>;

const PAGE = 100;

/** Keeps the messages of some chats like a page would, by following the worker's updates. */
export class HeldMessages {
  /** Descriptions of faults, such as messages in the wrong order. */
  readonly faults: string[] = [];

  readonly #byChatId: ReadonlyMap<string, MessagesById>;

  /** The first loaded message of each chat. Updates for older ones are ignored. */
  readonly #firstIds = new Map<string, number>();

  readonly #lastToldIds = new Map<string, number>();

  /** Updates that arrive while histories load. They are applied again, since the loaded messages can be older. */
  #news?: AppUpdate[];

  constructor(readonly chatIds: readonly string[]) {
    this.#byChatId = new Map(chatIds.map((id) => [id, new Map()]));
  }

  /** The messages of a chat in the order of their ids. */
  of(chatId: string): AppMessage[] {
    return [...this.#byChatId.get(chatId)!.values()].sort((a, b) => a.id - b.id);
  }

  /** Loads the latest messages of each chat again. Returns false if this fails or another call has begun. */
  async load({ fetchMessages }: Methods, chats: readonly AppChat[]): Promise<boolean> {
    const news: AppUpdate[] = [];
    this.#news = news;
    for (const chat of chats) {
      const page = await fetchMessages({ chat, threadId: CHAT_MAIN_THREAD_ID, limit: PAGE });
      if (!page || news !== this.#news) return false;
      this.#replace(chat.id, page.messages);
      for (const update of news) this.#change(update);
    }
    this.#news = undefined;
    return true;
  }

  /** Replaces the messages of a chat with loaded ones, newest first. Those that are still being sent remain. */
  #replace(chatId: string, messages: readonly AppMessage[]) {
    this.#lastToldIds.delete(chatId);
    this.#firstIds.set(chatId, messages.at(-1)?.id ?? 0);
    const byId = this.#byChatId.get(chatId)!;
    const unsent = [...byId.values()].filter(({ id }) => isLocalMessageId(id));
    byId.clear();
    for (const message of [...messages, ...unsent]) byId.set(message.id, message);
  }

  /** A new worker doesn't know which messages the last one was sending, and may repeat some of its updates. */
  followNewWorker() {
    this.#lastToldIds.clear();
    for (const byId of this.#byChatId.values()) {
      for (const id of byId.keys()) if (isLocalMessageId(id)) byId.delete(id);
    }
  }

  apply(update: AppUpdate) {
    this.#news?.push(update);
    if (update['@type'] === 'newMessage') this.#noteOrder(update.message);
    this.#change(update);
  }

  #change(update: AppUpdate) {
    switch (update['@type']) {
      case 'newMessage':
        this.#put(update.message);
        break;
      case 'updateMessage':
        this.#merge(update.chatId, update.id, update.message);
        break;
      case 'updateMessageSendSucceeded': {
        const { chatId, localId, message } = update;
        const byId = this.#byChatId.get(chatId);
        byId?.delete(localId);
        // After a lost connection, the message can arrive as an update before the server confirms that it was sent.
        if (!byId?.has(message.id)) this.#put(message);
        break;
      }
      case 'updateMessageSendFailed':
        this.#byChatId.get(update.chatId)?.delete(update.localId);
        break;
      case 'deleteMessages':
        for (const chatId of update.chatId ? [update.chatId] : this.chatIds.filter(isInCommonBox)) {
          for (const id of update.ids) this.#byChatId.get(chatId)?.delete(id);
        }
        break;
      case 'updateCommonBoxMessages':
        for (const chatId of this.chatIds.filter(isInCommonBox)) {
          for (const id of update.ids) this.#merge(chatId, id, update.messageUpdate);
        }
        break;
      case 'updateChannelMessages':
        for (const id of update.ids) this.#merge(update.channelId, id, update.messageUpdate);
        break;
      case 'updatePinnedIds':
        for (const id of update.messageIds) this.#merge(update.chatId, id, { isPinned: update.isPinned });
        break;
      default:
    }
  }

  #noteOrder({ chatId, id }: AppMessage) {
    if (isLocalMessageId(id)) return;
    const lastId = this.#lastToldIds.get(chatId) ?? 0;
    if (id <= lastId) this.faults.push(`Message ${id} of ${chatId} was told after ${lastId}`);
    this.#lastToldIds.set(chatId, id);
  }

  #merge(chatId: string, id: number, change: Partial<AppMessage>) {
    const known = this.#byChatId.get(chatId)?.get(id);
    if (known) this.#put({ ...known, ...change });
  }

  #put(message: AppMessage) {
    const { chatId, id } = message;
    if (id < (this.#firstIds.get(chatId) ?? 0)) return;
    this.#byChatId.get(chatId)?.set(id, message);
  }
}

const isInCommonBox = (chatId: string) => !chatId.startsWith('-100');

/** Describes the differences between two lists of messages. A missing flag counts as false. */
export function findDifferences(held: readonly AppMessage[], expected: readonly AppMessage[]): string[] {
  const [heldById, expectedById] = [held, expected].map(
    (list) => new Map(list.map((message) => [message.id, message])),
  );
  const ids = new Set([...heldById.keys(), ...expectedById.keys()]);
  return [...ids].flatMap((id) => {
    const [known, wanted] = [heldById.get(id), expectedById.get(id)];
    return isSame(known, wanted) ? [] : `Held: ${JSON.stringify(known)}\nTrue: ${JSON.stringify(wanted)}`;
  });
}

function isSame(a: unknown, b: unknown): boolean {
  if (a === b || (!a && !b)) return true;
  if (!a || !b || typeof a !== 'object' || typeof b !== 'object') return false;
  for (const key in a) if (!isSame(a[key as never], b[key as never])) return false;
  for (const key in b) if (!(key in a) && b[key as never]) return false;
  return true;
}
