/*
 * Plays random events in a chat against the real action modules and checks that the page ends up
 * with the same messages as a simulated server. `Conversation` holds the server's state, answers
 * the page's calls from it and sends updates with random delays. `live` performs one seeded run of
 * random deeds and looks for holes in the id lists after each. At the end it scrolls through the
 * whole history and compares it with the server's. The modules are loaded once for each slice size
 * and serve all seeds, so each conversation first resets the state that the previous one left.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SeededRandom } from '../../../test/simulation/simulatedTime';
import { LoadMoreDirection } from '../../shared/enums';
import type { AppMessage, AppUpdate } from '../../shared/types';

vi.mock('../../app/callApi', () => import('../../../test/actions'));
vi.mock('../../app/localization', () => ({ translate: (key: string) => key }));
vi.mock('../../app/notifications', () => ({
  showNewMessageNotification: () => {},
  closeMessageNotifications: () => {},
}));

const CHAT_ID = '-1001';
const MAIN = -1;
const OTHER_TAB_ID = 2;
const RUNS = 40;
const STEPS = 60;
/** More messages than fit into one slice. */
const MANY = 90;

// The delays of the simulated network pass without real waiting, and `Date.now()` moves along with
// them, on which the order of the updates depends.
beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
});
afterEach(() => void vi.useRealTimers());

/** Loads the page's modules, with message lists that load `slice` messages at a time. */
async function openPage(slice: number) {
  // Without this, modules that are already loaded would keep their old slice sizes. `doMock` is
  // used below because, unlike `mock`, it is not hoisted and can therefore read `slice`.
  vi.resetModules();
  vi.doMock('../../global/sliceSizes', () => ({
    MESSAGE_LIST_SLICE: slice,
    MESSAGE_LIST_VIEWPORT_LIMIT: slice * 2,
    CHAT_LIST_SLICE: 25,
  }));
  // Imported before the other modules, because these would otherwise not get the mock while it is still loading.
  const worker = (await import('../../app/callApi')) as unknown as typeof import('../../../test/actions');
  // Imported for their side effects, such as registering action handlers. The store imported below
  // is the same instance that these modules use, because no reset happens in between.
  await Promise.all([
    import('.'),
    import('../chats'),
    import('./focus'),
    import('../session/sync'),
    import('../reactions'),
    import('../settings/notifications'),
    import('../settings/sessions'),
    import('../stickers/customEmojis'),
    import('../stickers/room'),
    import('../stories/peers'),
    import('../ui/toastsAndDialogs'),
  ]);
  const [store, selectors, { addToOutbox }, makers, { forgetFarMessages }, { isHistoryOnItsWay }] = await Promise.all([
    import('../../global'),
    import('../../global/selectors'),
    import('../../global/reducers'),
    import('../../../test/makers'),
    import('./forgetting'),
    import('./historyRequests'),
  ]);
  store.addActionHandler('updatePageTitle', () => {});
  return {
    ...store,
    ...selectors,
    ...makers,
    addToOutbox,
    forgetFarMessages,
    isHistoryOnItsWay,
    answerCalls: worker.answerCalls,
    readWorkerRunId: worker.readWorkerRunId,
  };
}

type Page = Awaited<ReturnType<typeof openPage>>;

/**
 * A chat in which other people write, and which two tabs show. Updates
 * arrive late, but in their order. Answers can arrive before or after them.
 */
class Conversation {
  /**
   * What the server has now. Ids are only added in ascending order, so the order of the keys is
   * also the order of the messages. Each edit raises `version`.
   */
  readonly messages = new Map<number, { version: number; isOutgoing: boolean }>();

  /** The ids of all messages that were sent to the page. None may be missing there. */
  readonly toldIds = new Set<number>();

  /**
   * Absences whose sync has not finished yet. Until it is 0 again, the page can't know what it
   * missed, so holes are not checked.
   */
  pendingSyncs = 0;

  #lastReadId = 0;

  /**
   * Does not go down when messages are deleted, so no id is used twice.
   */
  #newestId = 0;

  #localCount = 0;

  /**
   * When the latest update on its way will arrive. No later update may arrive before this time.
   */
  #arrivesAt = 0;

  /**
   * Batches from `receiveMany` of which the page has not heard yet. Meanwhile, the confirmation of
   * a sent message has to queue behind the updates. Otherwise the page could put its id right
   * after the older ones, with the batch missing in between.
   */
  #untoldJumps = 0;

  constructor(
    readonly page: Page,
    readonly random: SeededRandom,
  ) {
    const { makeGlobal, makeTab, answerCalls } = page;
    // Some modules keep data about the previous chat, which has the same ids.
    page.getActions().reset();
    for (let count = 0; count < 200; count++) this.toldIds.add(this.#add());
    this.#lastReadId = this.pickId();
    const messageLists = [{ chatId: CHAT_ID, threadId: MAIN, type: 'thread' as const }];
    const tabs = [makeTab({ isMasterTab: true, messageLists }), makeTab({ id: OTHER_TAB_ID, messageLists })];
    const { chats, ...global } = makeGlobal({
      chats: [this.#chat()],
      currentUserId: '1',
      authState: 'authorizationStateReady',
      connectionState: 'connectionStateReady',
      isSynced: true,
    });
    page.setGlobal({
      ...global,
      chats: { ...chats, listIds: { active: [CHAT_ID] } },
      byTabId: Object.fromEntries(tabs.map((tab) => [tab.id, tab])),
    });

    answerCalls({
      // The server's state is read between two delays, so the chat can change both before the
      // answer is made and while it is on its way. One answer in ten may take up to 2 seconds and
      // be overtaken by many updates.
      fetchMessages: async ({ offsetId = 0, addOffset = 0, limit = 0 }) => {
        await this.#travel();
        // A position in the list from newest to oldest. With the ids 1 to 10, `offsetId` 8,
        // `addOffset` -2 and `limit` 4, three ids are at least 8, so the start is 1 and the answer
        // is 9, 8, 7, 6. Negative positions are raised to 0, because `slice` would count them from
        // the end.
        const start = (offsetId && this.ids.filter((id) => id >= offsetId).length) + addOffset;
        const ids = this.ids.toReversed().slice(Math.max(start, 0), Math.max(start + limit, 0));
        const messages = ids.map((id) => this.record(id));
        await this.#travel(random.happens(0.1) ? 2000 : undefined);
        return { messages, users: [], chats: [] };
      },
      // Only the first page of the active chats contains the chat. Its `nextOffset` leads to a
      // request with an `offsetDate`, which gets an empty page without a further offset, so the
      // loading ends.
      fetchChats: async ({ archived, offsetDate }) => {
        await this.#travel();
        const chats = archived || offsetDate ? [] : [this.#chat()];
        const chatIds = chats.map(({ id }) => id);
        await this.#travel();
        const nextOffset = chats[0] && { offsetDate: 1, offsetPeer: chats[0], offsetId: 1 };
        return { chats, chatIds, users: [], userStatusesById: {}, draftsById: {}, totalChatCount: 1, nextOffset };
      },
      // The last request of each sync.
      fetchCurrentUser: () => void this.pendingSyncs--,
      requestChatUpdate: async () => {
        await this.#travel();
        const chat = this.#chat();
        await this.#travel();
        return chat;
      },
    });
  }

  get ids() {
    return Array.from(this.messages.keys());
  }

  pickId() {
    return this.ids[Math.floor(this.random.between(0, this.messages.size))];
  }

  /**
   * The text contains the version, for example `512 3`, so a stored message that missed an edit
   * differs from the server's record.
   */
  record(id: number): AppMessage {
    const { version, isOutgoing } = this.messages.get(id)!;
    return this.page.makeMessage({ id, chatId: CHAT_ID, isOutgoing, content: { text: { text: `${id} ${version}` } } });
  }

  receive() {
    this.#tellNew(this.#add());
  }

  async send() {
    const { lastMessage } = this.page.selectChat(this.page.getGlobal(), CHAT_ID)!;
    // The fraction keeps local ids apart: after message 500, the first one is 500.000001. It sorts
    // behind the last message and before the next whole id.
    const localId = lastMessage!.id + ++this.#localCount / 1_000_000;
    const message = this.page.makeMessage({ id: localId, chatId: CHAT_ID, isOutgoing: true });
    const ids = { randomIds: [String(localId)], localIds: [localId] };
    const entry = { chatId: CHAT_ID, ...ids, workerRunId: this.page.readWorkerRunId(), message: {} };
    this.page.setGlobal(this.page.addToOutbox(this.page.getGlobal(), [entry]));
    this.page.getActions().apiUpdate({ '@type': 'newMessage', id: localId, chatId: CHAT_ID, message });
    await this.#travel();
    const id = this.#add(true);
    // Built before the delay, so an edit can happen while this confirmation is still on its way.
    const sent = { ...message, ...this.record(id) };
    // If an answer was lost, the message may arrive as an update before the repeated answer.
    if (this.random.happens(0.3)) this.#tellNew(id);
    await (this.#untoldJumps || this.random.happens(0.5) ? this.#arrive() : this.#travel());
    this.toldIds.add(id);
    const { apiUpdate } = this.page.getActions();
    apiUpdate({ '@type': 'updateMessageSendSucceeded', chatId: CHAT_ID, localId, message: sent });
  }

  edit() {
    const id = this.random.happens(0.5) ? this.pickId() : this.ids.at(-1)!;
    this.messages.get(id)!.version++;
    // The update leaves out `isOutgoing`, and the comparison at the end shows whether the page has
    // kept the stored value.
    const { isOutgoing: _, ...message } = this.record(id);
    void this.#tell({ '@type': 'updateMessage', id, chatId: CHAT_ID, message });
  }

  delete() {
    const start = Math.floor(this.random.between(0, this.messages.size));
    // `ids` is a new array on each access, so `splice` only picks up to three neighbours here, and
    // the loop below deletes them. -3 picks the newest ones, after which the chat needs another
    // last message.
    const ids = this.ids.splice(this.random.happens(0.5) ? start : -3, 3);
    for (const id of ids) this.messages.delete(id);
    void this.#tell({ '@type': 'deleteMessages', ids, chatId: CHAT_ID });
  }

  /** Adds so many messages at once that the server only sends the last one. */
  async receiveMany() {
    const ids = Array.from({ length: MANY }, () => this.#add());
    this.#untoldJumps++;
    await this.#tell({ '@type': 'updateChat', id: CHAT_ID, chat: { lastMessage: this.record(this.#newestId) } });
    this.#untoldJumps--;
    for (const id of ids) this.toldIds.add(id);
  }

  /** The server sends no updates for these changes. */
  async beAway() {
    this.pendingSyncs++;
    for (let count = 0; count < MANY; count++) this.#add();
    for (let count = 0; count < 5; count++) this.messages.delete(this.pickId());
    // Waits behind the updates that were sent before the absence, so that none of them arrives
    // after the sync has started.
    await this.#arrive();
    this.page.getActions().sync();
  }

  /** The ids have gaps, because other chats share the same sequence. */
  #add(isOutgoing = false) {
    this.#newestId += 1 + Math.floor(this.random.between(0, 3));
    this.messages.set(this.#newestId, { version: 0, isOutgoing });
    return this.#newestId;
  }

  #chat() {
    const unreadCount = this.ids.filter((id) => id > this.#lastReadId).length;
    const lastMessage = this.record(this.ids.at(-1)!);
    const chat = this.page.makeChat({ id: CHAT_ID, lastReadInboxMessageId: this.#lastReadId, unreadCount });
    return { ...chat, isListed: true, lastMessage };
  }

  /**
   * The id counts as told only after the page has handled the update. Any earlier, a hole check in
   * between would report it as missing.
   */
  #tellNew(id: number) {
    const message = this.record(id);
    void this.#tell({ '@type': 'newMessage', id, chatId: CHAT_ID, message }).then(() => this.toldIds.add(id));
  }

  async #tell(update: AppUpdate) {
    await this.#arrive();
    this.page.getActions().apiUpdate(update);
  }

  #travel(maxMs = 400) {
    return new Promise((resolve) => setTimeout(resolve, this.random.between(50, maxMs)));
  }

  /** Keeps the order of the server's updates. */
  #arrive() {
    // If it is 1000 now, the previous update arrives at 1350 and the new delay is 100, then this
    // one also waits until 1350, not 1100.
    this.#arrivesAt = Math.max(this.#arrivesAt, Date.now() + this.random.between(0, 400));
    return new Promise((resolve) => setTimeout(resolve, this.#arrivesAt - Date.now()));
  }
}

const viewport = ({ page }: Conversation, tabId?: number) =>
  page.selectViewportIds(page.getGlobal(), CHAT_ID, MAIN, tabId) ?? [];

/**
 * A hole is an id that the server has and the page was told of, and that lies strictly between the
 * ends of a list without being in it. In the list 3, 7, 9 this would be 5. Ids beyond the ends are
 * just not loaded yet, and an empty list has no holes. The second check finds doubled and unsorted
 * ids.
 */
function expectNoHoles(conversation: Conversation) {
  const { page, ids, toldIds, pendingSyncs } = conversation;
  if (pendingSyncs) return;
  const { listedIds = [], outlyingLists = [] } = page.selectThread(page.getGlobal(), CHAT_ID, MAIN) ?? {};
  for (const run of [listedIds, ...outlyingLists, viewport(conversation), viewport(conversation, OTHER_TAB_ID)]) {
    const known = new Set(run);
    const missing = ids.filter((id) => id > run[0] && id < run[run.length - 1] && !known.has(id) && toldIds.has(id));
    expect(missing).toEqual([]);
    expect(run).toEqual(Array.from(known).sort((a, b) => a - b));
  }
}

/** Scrolls until no further messages load, and returns all ids that were on the screen. */
async function scrollToEnd(conversation: Conversation, direction: LoadMoreDirection) {
  const seenIds = new Set<number>();
  let edges = '';
  do {
    const ids = viewport(conversation);
    for (const id of ids) seenIds.add(id);
    edges = `${ids[0]} ${ids.at(-1)}`;
    conversation.page.getActions().loadViewportMessages({ direction });
    // Longer than a request and the slowest answer together, so unchanged edges mean that there
    // was nothing more to load.
    await vi.advanceTimersByTimeAsync(5000);
  } while (edges !== `${viewport(conversation)[0]} ${viewport(conversation).at(-1)}`);
  return Array.from(seenIds).sort((a, b) => a - b);
}

async function live(page: Page, seed: number) {
  const random = new SeededRandom(seed);
  const conversation = new Conversation(page, random);
  const actions = page.getActions();
  const pickTab = () => (random.happens(0.3) ? OTHER_TAB_ID : undefined);
  const scroll = (direction: LoadMoreDirection) => actions.loadViewportMessages({ direction, tabId: pickTab() });
  // Deeds that take time are not awaited, so several can overlap. Scrolling is listed twice in
  // each direction to be picked more often. Like the listener in `forgetting`, the forgetting deed
  // does nothing while a history request is running.
  const deeds = [
    () => conversation.receive(),
    () => void conversation.receiveMany(),
    () => conversation.edit(),
    () => conversation.delete(),
    () => void conversation.send(),
    () => void conversation.beAway(),
    () => page.isHistoryOnItsWay() || page.setGlobal(page.forgetFarMessages(page.getGlobal(), CHAT_ID)),
    () => actions.focusLastMessage(),
    () => actions.focusMessage({ chatId: CHAT_ID, messageId: conversation.pickId(), tabId: pickTab() }),
    () => scroll(LoadMoreDirection.Backwards),
    () => scroll(LoadMoreDirection.Backwards),
    () => scroll(LoadMoreDirection.Forwards),
    () => scroll(LoadMoreDirection.Forwards),
  ];

  actions.loadViewportMessages();
  actions.loadViewportMessages({ tabId: OTHER_TAB_ID });
  for (let step = 0; step < STEPS; step++) {
    // With 0, the next deed follows at the same moment, before anything that is still travelling
    // can arrive.
    await vi.advanceTimersByTimeAsync(random.happens(0.3) ? 0 : random.between(0, 400));
    random.pick(deeds)();
    expectNoHoles(conversation);
  }
  await vi.advanceTimersByTimeAsync(5000);

  const messageId = conversation.pickId();
  actions.focusMessage({ chatId: CHAT_ID, messageId });
  await vi.advanceTimersByTimeAsync(5000);
  expect(viewport(conversation)).toContain(messageId);
  // Goes to the newest message first, because the way back only sees what is older than its start.
  // Together with the check for the focused message, this shows that every part of the history can
  // be reached.
  await scrollToEnd(conversation, LoadMoreDirection.Forwards);
  expect(await scrollToEnd(conversation, LoadMoreDirection.Backwards)).toEqual(conversation.ids);

  const describe = ({ id, content, isOutgoing }: AppMessage) => `${id} ${content.text?.text} ${isOutgoing}`;
  const actual = new Set(conversation.ids.map((id) => describe(conversation.record(id))));
  const stored = Object.values(page.selectChatMessages(page.getGlobal(), CHAT_ID)!).map(describe);
  // The page need not store all messages, but each one it stores must match the server. Deleted
  // messages, old versions and leftover local ones would be listed here.
  expect(stored.filter((message) => !actual.has(message))).toEqual([]);
  expect(page.selectChat(page.getGlobal(), CHAT_ID)?.lastMessage?.id).toBe(conversation.ids.at(-1));
}

test.each([40, 60])(
  'with slices of %i nothing is lost, doubled or out of date, whatever happens in the chat',
  async (slice) => {
    const page = await openPage(slice);
    for (let seed = 1; seed <= RUNS; seed++) {
      // Names the seed, with which `live` can repeat the failed run alone.
      await live(page, seed).catch((error: Error) => {
        throw new Error(`Seed ${seed}: ${error.message}`, { cause: error });
      });
    }
  },
);
