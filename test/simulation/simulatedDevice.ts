import { vi } from 'vitest';
import type { GlobalState } from '../../src/global/types';
import { ApiMediaFormat, CHAT_MAIN_THREAD_ID } from '../../src/shared/constants';
import { LoadMoreDirection } from '../../src/shared/enums';
import type { AppUpdate } from '../../src/shared/types';
import { SimulatedWorker } from './simulatedWorker';

const LOADING_MS = 10_000;
/** The number of messages that a chat shows after a fresh start. */
const SCREEN_MESSAGES = 15;

/** A picture in a message. `url` is its media hash. */
type Picture = { chatId: string; url: string };

type Page = Awaited<ReturnType<typeof loadPage>>;

/** A whole client without its components: the state and actions of the page, and the worker. One chat is open. */
export class SimulatedDevice extends SimulatedWorker {
  chatId = '';

  page!: Page;

  /** Pictures that are still loading. */
  awaitedPictures = new Set<string>();

  #stored?: string;

  #runCount = 0;

  get isReady() {
    const { isSynced, isSyncing, connectionState, chats } = this.page.getGlobal();
    return Boolean(isSynced && !isSyncing && connectionState === 'connectionStateReady' && chats.byId[this.chatId]);
  }

  /** Restarts with what the page has stored, such as unsent messages. */
  async reload() {
    this.#stored = this.page.serializeGlobalForCache(this.page.getGlobal());
    await this.restart({ hasStore: false });
  }

  /** Restarts like another window that takes over, with the whole state and the worker's records. */
  async handOver() {
    const global = this.page.getGlobal();
    this.#stored = JSON.stringify({ ...global, isSynced: global.isSynced && this.mirror.hasRecordStoreMirror() });
    await this.restart({ hasStore: true });
  }

  async startAnew() {
    this.#stored = undefined;
    await this.restart({ hasStore: false });
  }

  write(text: string) {
    const messageList = { chatId: this.chatId, threadId: CHAT_MAIN_THREAD_ID, type: 'thread' as const };
    this.page.getActions().sendMessage({ messageList, text });
    this.page.getActions().clearDraft({ chatId: this.chatId, isLocalOnly: true });
  }

  /** Does the same as leaving the chat with this text in the input. */
  leaveDraft(text: string) {
    const { chatId, page } = this;
    if (text) page.getActions().saveDraft({ chatId, threadId: CHAT_MAIN_THREAD_ID, text: { text } });
    else page.getActions().clearDraft({ chatId });
  }

  /** Adds the open chat to the first folder, or removes it from there. */
  toggleFolder() {
    const { chatId, page } = this;
    const [folder] = Object.values(page.getGlobal().chatFolders.byId);
    if (!folder) return;
    const isIncluded = folder.includedChatIds.includes(chatId);
    const [idsToAdd, idsToRemove] = isIncluded ? [[], [folder.id]] : [[folder.id], []];
    page.getActions().editChatFolders({ chatId, idsToAdd, idsToRemove });
  }

  read() {
    const maxId = this.page.selectViewportIds(this.page.getGlobal(), this.chatId, CHAT_MAIN_THREAD_ID)?.at(-1);
    if (maxId) this.page.getActions().markMessageListRead({ maxId });
  }

  /** Deletes a sent message for everybody, and returns its text. `share` says how far up in the list it stands. */
  deleteOne(share: number): string | undefined {
    const { getActions, getGlobal, selectChatMessage, selectViewportIds } = this.page;
    const global = getGlobal();
    const ids = selectViewportIds(global, this.chatId, CHAT_MAIN_THREAD_ID) ?? [];
    const messages = ids.flatMap((id) => (Number.isInteger(id) && selectChatMessage(global, this.chatId, id)) || []);
    const own = messages.filter(({ isOutgoing, isDeleting }) => isOutgoing && !isDeleting);
    const message = own.at(-Math.ceil(share * own.length));
    if (message) getActions().deleteMessages({ messageIds: [message.id], shouldDeleteForAll: true });
    return message?.content.text?.text;
  }

  /** Pictures of chats that haven't loaded yet can't be in view. */
  lookAt(pictures: readonly Picture[]) {
    const { awaitedPictures, methods, page } = this;
    for (const { chatId, url } of pictures) {
      if (awaitedPictures.has(url) || !page.selectChat(page.getGlobal(), chatId)) continue;
      awaitedPictures.add(url);
      void methods
        .downloadMedia({ url, mediaFormat: ApiMediaFormat.BlobUrl })
        .then((media) => media && awaitedPictures.delete(url));
    }
  }

  /** Does the same as the button that leads to the last message, and as a list that doesn't fill the screen then. */
  async goToEnd() {
    const { getActions, getGlobal, selectViewportIds } = this.page;
    getActions().focusLastMessage();
    await this.time.pass(LOADING_MS);
    if (selectViewportIds(getGlobal(), this.chatId, CHAT_MAIN_THREAD_ID)!.length >= SCREEN_MESSAGES) return;
    getActions().loadViewportMessages({ direction: LoadMoreDirection.Backwards });
    await this.time.pass(LOADING_MS);
  }

  /** Returns what the user sees of the open chat and the folders. */
  describe() {
    const { getGlobal, selectChat, selectChatMessage, selectDraft, selectViewportIds } = this.page;
    const global = getGlobal();
    const draft = selectDraft(global, this.chatId, CHAT_MAIN_THREAD_ID)?.text?.text;
    const folders = Object.values(global.chatFolders.byId).map(({ id, includedChatIds }) => [id, includedChatIds]);
    const {
      lastMessage,
      unreadCount = 0,
      lastReadInboxMessageId,
      lastReadOutboxMessageId,
    } = selectChat(global, this.chatId) ?? {};
    const ids = selectViewportIds(global, this.chatId, CHAT_MAIN_THREAD_ID) ?? [];
    const messages = ids.slice(-SCREEN_MESSAGES).map((id) => {
      const { content, isOutgoing, sendingState } = selectChatMessage(global, this.chatId, id) ?? {};
      return [id, content?.text?.text, isOutgoing, sendingState];
    });
    const lastId = lastMessage?.id;
    return { lastId, unreadCount, lastReadInboxMessageId, lastReadOutboxMessageId, messages, draft, folders };
  }

  protected async startPage() {
    const { methods, started } = this;
    this.awaitedPictures = new Set();
    const runId = `${++this.#runCount}`;
    const isAlive = () => runId === `${this.#runCount}`;
    vi.doMock('../../src/app/callApi', () => ({
      async callApi(name: keyof typeof methods, ...args: unknown[]) {
        await started.promise;
        const onProgress = typeof args.at(-1) === 'function' ? [args.pop()] : [];
        const method = methods[name] as (...args: unknown[]) => unknown;
        const answer = isAlive() && structuredClone(await method(...clone(args), ...onProgress));
        // A page that was closed gets no more answers.
        return isAlive() ? answer : new Promise(() => {});
      },
      cancelApiProgress() {},
      isWaitingForData: () => false,
      readWorkerRunId: () => (isAlive() ? runId : undefined),
    }));
    this.page = await loadPage();

    const { makeGlobal, makeTab, restoreViewports, setGlobal } = this.page;
    const stored = this.#stored && (JSON.parse(this.#stored) as GlobalState);
    const messageLists = [{ chatId: this.chatId, threadId: CHAT_MAIN_THREAD_ID, type: 'thread' as const }];
    const { threads, tabThreads } = restoreViewports({ ...makeGlobal(), ...stored });
    const tab = makeTab({ isMasterTab: true, messageLists, tabThreads });
    setGlobal({ ...threads, byTabId: { [tab.id]: tab } });
  }

  protected override describeAccount() {
    return this.page.describeAccount(this.page.getGlobal());
  }

  protected apply(update: AppUpdate) {
    const { getActions, getGlobal, setGlobal } = this.page;
    const global = getGlobal();
    switch (update['@type']) {
      case 'updateConnectionState':
        setGlobal({ ...global, connectionState: update.connectionState });
        break;
      case 'updateAuthorizationState':
        setGlobal({ ...global, authState: update.authorizationState });
        // The tabs of the folders load them when they appear.
        if (update.authorizationState === 'authorizationStateReady') getActions().loadChatFolders();
        break;
      case 'updateCurrentUser':
        setGlobal({ ...global, currentUserId: update.currentUser.id });
        break;
      case 'requestSync':
        getActions().sync();
        break;
      default:
    }
    getActions().apiUpdate(update);
  }
}

/** In Node.js, a cloned file has no name. */
const clone = (args: unknown[]) => (hasFile(args) ? args : structuredClone(args));

const hasFile = (value: unknown): boolean =>
  value instanceof File || (typeof value === 'object' && Object.values(value ?? {}).some(hasFile));

async function loadPage() {
  vi.doMock('../../src/app/localization', () => ({ translate: (key: string) => key }));
  vi.doMock('../../src/app/notifications', () => ({ showNewMessageNotification() {}, closeMessageNotifications() {} }));
  await import('../../src/app/callApi');
  await Promise.all([
    import('../../src/actions/messages'),
    import('../../src/actions/chats'),
    import('../../src/actions/chats/topics/topicChanges'),
    import('../../src/actions/reactions'),
    import('../../src/actions/settings/notifications'),
    import('../../src/actions/settings/sessions'),
    import('../../src/actions/settings/updates'),
    import('../../src/actions/stickers/customEmojis'),
    import('../../src/actions/stickers/room'),
    import('../../src/actions/stories'),
    import('../../src/actions/users'),
    import('../../src/actions/users/updates'),
    import('../../src/actions/messages/focus'),
    import('../../src/actions/session/sync'),
    import('../../src/actions/ui/toastsAndDialogs'),
  ]);
  const [store, selectors, makers, { serializeGlobalForCache }, { restoreViewports }, account] = await Promise.all([
    import('../../src/global'),
    import('../../src/global/selectors'),
    import('../makers'),
    import('../../src/global/cache/cacheRules'),
    import('../../src/actions/session/restoreViewports'),
    import('../../src/actions/session/describeAccount'),
  ]);
  store.addActionHandler('updatePageTitle', () => {});
  return { ...store, ...selectors, ...makers, ...account, serializeGlobalForCache, restoreViewports };
}
