/*
 * Plays random chat histories against a simulated server and checks that the page never skips a
 * message. `Conversation` holds the server's messages and sends answers and updates with random
 * delays, while `live` mixes its events with scrolling and focusing. After each step the loaded
 * lists are compared with the server's ids, and at the end the whole chat is scrolled through.
 * Time is faked and randomness seeded, so that a failing run can be repeated by its seed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SeededRandom } from '../../../../test/simulatedTime';
import { LoadMoreDirection } from '../../../shared/enums';
import type { AppMessage, AppUpdate } from '../../../shared/types';

vi.mock('../../../app/callApi', () => import('../../../../test/actions'));
vi.mock('../../../app/localization', () => ({ translate: (key: string) => key }));

const CHAT_ID = '-1001';
const MAIN = -1;
const RUNS = 20;
const STEPS = 60;
/** Each slice size needs the whole client anew. */
const LOADING_TIMEOUT_MS = 30_000;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** The page as it is in a window that holds `slice` messages at a time. */
async function openPage(slice: number) {
  // The modules must be loaded anew, since those from an earlier run have taken in the old slice
  // sizes.
  vi.resetModules();
  // Unlike `vi.mock`, `doMock` is not hoisted, so it can use `slice`, but it must come before the
  // imports below.
  vi.doMock('../../sliceSizes', () => ({
    MESSAGE_LIST_SLICE: slice,
    MESSAGE_LIST_VIEWPORT_LIMIT: slice * 2,
    CHAT_LIST_SLICE: 25,
  }));
  // Alone: a stand-in that is still loading is not found by others that ask for it.
  const worker = (await import('../../../app/callApi')) as unknown as typeof import('../../../../test/actions');
  await Promise.all([import('.'), import('../chats'), import('../focus'), import('../ui/toastsAndDialogs')]);
  const [store, selectors, makers] = await Promise.all([
    import('../..'),
    import('../../selectors'),
    import('../../../../test/makers'),
  ]);
  store.addActionHandler('updatePageTitle', () => {});
  // Callers have to use these functions and not static imports, which could belong to another
  // instance of the store.
  return { ...store, ...selectors, ...makers, answerCalls: worker.answerCalls };
}

type Page = Awaited<ReturnType<typeof openPage>>;

/** A chat that others write in, on a server whose answers and updates arrive late, but in their order. */
class Conversation {
  /**
   * What the server has at this moment, in ascending order. The page learns of changes later.
   */
  ids: number[] = [];

  /**
   * Does not go back after deletions, so no id is given out twice.
   */
  #newestId = 0;

  #localCount = 0;

  /**
   * When the latest answer or update sent so far arrives, in faked milliseconds.
   */
  #arrivesAt = 0;

  constructor(
    readonly page: Page,
    readonly random: SeededRandom,
  ) {
    const { makeChat, makeGlobal, makeTab, answerCalls } = page;
    for (let count = 0; count < 600; count++) this.#add();
    const lastReadInboxMessageId = this.ids[Math.floor(random.between(0, this.ids.length))];
    const unreadCount = this.ids.filter((id) => id > lastReadInboxMessageId).length;
    const chat = makeChat({
      id: CHAT_ID,
      lastMessage: this.#message(this.ids.at(-1)!),
      lastReadInboxMessageId,
      unreadCount,
    });
    const tab = makeTab({ messageLists: [{ chatId: CHAT_ID, threadId: MAIN, type: 'thread' }] });
    const { chats, ...global } = makeGlobal({ chats: [chat], currentUserId: '1' });
    page.setGlobal({ ...global, chats: { ...chats, listIds: { active: [CHAT_ID] } }, byTabId: { [tab.id]: tab } });

    answerCalls({
      fetchMessages: async ({ offsetId = 0, addOffset = 0, limit = 0 }) => {
        // The messages are read between the two waits: the chat can change before the request gets
        // there, and again while the answer is under way.
        await this.#travel();
        // Counts from the newest message. With ids 1 to 100, `offsetId` 50, `addOffset` -20 and
        // `limit` 40, there are 51 ids from 50 upwards, so `start` is 31 and the answer runs from
        // 69 down to 30. Without an `offsetId` it starts at the newest.
        const start = (offsetId && this.ids.filter((id) => id >= offsetId).length) + addOffset;
        // Near the newest message `start` can be negative. `slice` would count that from the other
        // end, hence the lower bound of 0.
        const ids = this.ids.toReversed().slice(Math.max(start, 0), Math.max(start + limit, 0));
        await this.#arrive();
        return { messages: ids.map((id) => this.#message(id)), users: [], chats: [] };
      },
      requestChatUpdate: async () => {
        await this.#travel();
        const lastMessage = this.#message(this.ids.at(-1)!);
        // Not awaited: the call is answered before the update arrives.
        void this.#tell({ '@type': 'updateChat', id: CHAT_ID, chat: { lastMessage } });
      },
    });
  }

  receive() {
    const id = this.#add();
    void this.#tell({ '@type': 'newMessage', id, chatId: CHAT_ID, message: this.#message(id) });
  }

  /** So many messages that the server tells only of the last one. */
  receiveMany() {
    // More than the largest viewport of 120 messages, so the page cannot bridge the gap with what
    // it shows.
    for (let count = 0; count < 150; count++) this.#add();
    void this.#tell({ '@type': 'updateChat', id: CHAT_ID, chat: { lastMessage: this.#message(this.ids.at(-1)!) } });
  }

  async send() {
    const { lastMessage } = this.page.selectChat(this.page.getGlobal(), CHAT_ID)!;
    // A fraction puts the message right behind the last one the page knows and before the next
    // whole id. After 1200, the third message sent gets 1200.000003.
    const localId = lastMessage!.id + ++this.#localCount / 1_000_000;
    const message = { ...this.#message(localId), isOutgoing: true };
    this.page.getActions().apiUpdate({ '@type': 'newMessage', id: localId, chatId: CHAT_ID, message });
    await this.#travel();
    // The final id is given when the message reaches the server, so messages of others may have
    // got lower ids in the meantime.
    const sent = { ...message, id: this.#add() };
    void this.#tell({ '@type': 'updateMessageSendSucceeded', chatId: CHAT_ID, localId, message: sent });
  }

  delete() {
    const start = Math.floor(this.random.between(0, this.ids.length));
    // Half of the time the three newest messages go, which also takes away the last message of the
    // chat. Sixty steps remove 180 of the 600 initial messages at most, so the list does not run
    // empty.
    const ids = this.ids.splice(this.random.happens(0.5) ? start : -3, 3);
    void this.#tell({ '@type': 'deleteMessages', ids, chatId: CHAT_ID });
  }

  /** Other chats take their ids from the same count. */
  #add() {
    // The gaps mean that the page cannot tell from the ids alone whether a message is missing.
    this.#newestId += 1 + Math.floor(this.random.between(0, 3));
    this.ids.push(this.#newestId);
    return this.#newestId;
  }

  #message(id: number): AppMessage {
    return this.page.makeMessage({ id, chatId: CHAT_ID });
  }

  async #tell(update: AppUpdate) {
    await this.#arrive();
    this.page.getActions().apiUpdate(update);
  }

  #travel() {
    return new Promise((resolve) => setTimeout(resolve, this.random.between(0, 200)));
  }

  /** Nothing overtakes what the server has sent before. */
  #arrive() {
    // If the previous item arrives at 1000 and this one would at 800, it waits until 1000 too.
    // Timers due at the same time fire in the order in which they were set.
    this.#arrivesAt = Math.max(this.#arrivesAt, Date.now() + this.random.between(0, 400));
    return new Promise((resolve) => setTimeout(resolve, this.#arrivesAt - Date.now()));
  }
}

const viewport = ({ page }: Conversation) => page.selectViewportIds(page.getGlobal(), CHAT_ID, MAIN) ?? [];

function expectNoHoles(conversation: Conversation) {
  const { listedIds = [], outlyingLists = [] } =
    conversation.page.selectThread(conversation.page.getGlobal(), CHAT_ID, MAIN) ?? {};
  // Checks the main list, the separate stretches and the screen. Each may end anywhere, but
  // between its first and last id it must have what the server has. For 3 and 8 with a 5 on the
  // server, 5 is missing. Ids that the server has already deleted are allowed, since that news
  // arrives late. An empty list passes.
  for (const run of [listedIds, ...outlyingLists, viewport(conversation)]) {
    const known = new Set(run);
    const missing = conversation.ids.filter((id) => id > run[0] && id < run[run.length - 1] && !known.has(id));
    expect(missing).toEqual([]);
    // Fails for ids that are repeated or out of order.
    expect(run).toEqual(Array.from(known).sort((a, b) => a - b));
  }
}

/** Goes on until there is nothing more, and gives all that was on screen. */
async function scrollToEnd(conversation: Conversation, direction: LoadMoreDirection) {
  const seenIds = new Set<number>();
  let edges = '';
  do {
    const ids = viewport(conversation);
    for (const id of ids) seenIds.add(id);
    edges = `${ids[0]} ${ids.at(-1)}`;
    conversation.page.getActions().loadViewportMessages({ direction });
    // Longer than a request takes, which is up to 200 ms on the way there and 400 ms back. If both
    // edges are the same afterwards, the end is reached.
    await vi.advanceTimersByTimeAsync(5000);
  } while (edges !== `${viewport(conversation)[0]} ${viewport(conversation).at(-1)}`);
  return Array.from(seenIds).sort((a, b) => a - b);
}

async function live(page: Page, seed: number) {
  const random = new SeededRandom(seed);
  const conversation = new Conversation(page, random);
  const actions = page.getActions();
  const pickId = () => conversation.ids[Math.floor(random.between(0, conversation.ids.length))];
  // Entries that stand here twice are picked twice as often.
  const deeds = [
    () => conversation.receive(),
    () => conversation.receive(),
    () => conversation.receiveMany(),
    () => conversation.delete(),
    () => void conversation.send(),
    () => actions.focusLastMessage(),
    () => actions.focusMessage({ chatId: CHAT_ID, messageId: pickId() }),
    () => actions.loadViewportMessages({ direction: LoadMoreDirection.Backwards }),
    () => actions.loadViewportMessages({ direction: LoadMoreDirection.Backwards }),
    () => actions.loadViewportMessages({ direction: LoadMoreDirection.Forwards }),
    () => actions.loadViewportMessages({ direction: LoadMoreDirection.Forwards }),
  ];

  actions.loadViewportMessages();
  for (let step = 0; step < STEPS; step++) {
    // In about three of ten steps no time passes, so the next deed meets requests that are still
    // open.
    await vi.advanceTimersByTimeAsync(random.happens(0.3) ? 0 : random.between(0, 1000));
    deeds[Math.floor(random.between(0, deeds.length))]();
    expectNoHoles(conversation);
  }
  // Lets everything under way arrive, so that from here on page and server should agree.
  await vi.advanceTimersByTimeAsync(5000);

  const messageId = pickId();
  actions.focusMessage({ chatId: CHAT_ID, messageId });
  await vi.advanceTimersByTimeAsync(5000);
  expect(viewport(conversation)).toContain(messageId);
  // Goes to the newest message first, so that the way back passes the whole chat. The comparison
  // is exact: deleted messages or leftover local ids would fail it as well.
  await scrollToEnd(conversation, LoadMoreDirection.Forwards);
  expect(await scrollToEnd(conversation, LoadMoreDirection.Backwards)).toEqual(conversation.ids);
}

test.each([40, 60])(
  'with slices of %i no message is ever passed over, whatever happens in the chat',
  async (slice) => {
    const page = await openPage(slice);
    // The seeds share one page, as loading it is slow. Each new `Conversation` sets its own state
    // and answers.
    for (let seed = 1; seed <= RUNS; seed++) {
      await live(page, seed).catch((error: Error) => {
        throw new Error(`Seed ${seed}: ${error.message}`, { cause: error });
      });
    }
  },
  LOADING_TIMEOUT_MS,
);
