import { EMPTY_LIST } from '../../shared/collections';
import { ALL_FOLDER_ID, ARCHIVED_FOLDER_ID } from '../../shared/constants';
import { objectsShallowEqual, valuesDeepEqual } from '../../shared/equality';
import type { AppChat, AppChatFolder, AppUser } from '../../shared/types';
import type { GlobalState } from '../types';
import { buildChatSummary, UNKNOWN_CHAT } from './chatSummary';
import { Folder, type ListedChat } from './folder';

export type UnreadCounters = {
  chatsCount: number;
  notificationsCount: number;
};

/** Each change of these settings can mute any chat. */
const NOTIFY_INPUTS = [
  'notifyExceptions',
  'hasPrivateChatsNotifications',
  'hasGroupNotifications',
  'hasBroadcastNotifications',
] as const;

type FollowedChat = ListedChat & { record?: AppChat; user?: AppUser };

/**
 * Keeps the chats and counters of all folders up to date. Records are never changed in place, so
 * a comparison by identity finds the changed chats, and only their folders get new counters. The
 * lists of chats are built on request, because a screen only shows one or two of many folders.
 */
export class ChatFolders {
  /** Like `unreadCountersById`, this is a new object after each change. */
  chatsCountById: Record<number, number> = {};

  unreadCountersById: Record<number, UnreadCounters> = {};

  readonly #foldersById = new Map<number, Folder>();

  /** All chats that have been in a chat list. */
  readonly #chatsById = new Map<string, FollowedChat>();

  /** The same chats, newest first. The lists of all folders are built in this order, so they need no sorting. */
  readonly #sortedChats: FollowedChat[] = [];

  #inputs?: FolderInputs;

  #activeIds: ReadonlySet<string> = new Set();

  #archivedIds: ReadonlySet<string> = new Set();

  /** Stays true while the chat list is loaded again, so that empty folders still count as empty. */
  #wereAllChatsLoaded = false;

  readList(folderId: number) {
    const folder = this.#foldersById.get(folderId);
    return folder?.isKnown ? folder.readList(this.#chatsById, this.#sortedChats) : undefined;
  }

  getChatOrder(chatId: string) {
    return this.#chatsById.get(chatId)?.summary.order ?? 0;
  }

  update(global: GlobalState) {
    const previous = this.#inputs;
    const inputs = readInputs(global);
    if (previous && objectsShallowEqual(previous, inputs)) return;
    this.#inputs = inputs;

    const isChanged = (name: keyof FolderInputs) => inputs[name] !== previous?.[name];
    const areListsChanged = isChanged('activeIds') || isChanged('archivedIds');
    if (areListsChanged) this.#followLists(inputs.activeIds, inputs.archivedIds);
    this.#followChats(global, {
      filters: this.#followFolders(global),
      summaries: areListsChanged || NOTIFY_INPUTS.some(isChanged),
      users: isChanged('usersById'),
    });

    this.#wereAllChatsLoaded ||= Boolean(inputs.isActiveListLoaded && inputs.isArchivedListLoaded);
    const isArchiveKnown = this.#wereAllChatsLoaded || inputs.isArchivedListLoaded !== undefined;
    for (const folder of this.#foldersById.values()) {
      const mayBeEmpty = folder.id === ARCHIVED_FOLDER_ID ? isArchiveKnown : this.#wereAllChatsLoaded;
      folder.isKnown ||= mayBeEmpty || folder.chatsCount > 0;
    }
    this.#renewCounts();
  }

  /** For debugging in the console. */
  inspect() {
    return {
      prepared: { foldersById: this.#foldersById, chatsById: this.#chatsById },
      results: { chatsCountById: this.chatsCountById, unreadCountersById: this.unreadCountersById },
    };
  }

  #followLists(activeIds: readonly string[] = EMPTY_LIST, archivedIds: readonly string[] = EMPTY_LIST) {
    this.#activeIds = new Set(activeIds);
    this.#archivedIds = new Set(archivedIds);
    for (const ids of [activeIds, archivedIds]) {
      for (const id of ids) {
        if (this.#chatsById.has(id)) continue;
        const chat = { id, summary: UNKNOWN_CHAT, folders: EMPTY_LIST };
        this.#chatsById.set(id, chat);
        this.#sortedChats.push(chat);
      }
    }
  }

  /** Returns whether the conditions of any folder have changed, so that all chats have to be checked again. */
  #followFolders({ chats: { listIds, orderedPinnedIds }, chatFolders }: GlobalState) {
    let areFiltersChanged = false;
    const followFolder = (id: number, pinnedIds: readonly string[] = EMPTY_LIST, record?: AppChatFolder) => {
      const stored = this.#foldersById.get(id);
      const folder = stored ?? new Folder(id);
      const isFilterChanged = folder.follow(pinnedIds, record);
      this.#foldersById.set(id, folder);
      areFiltersChanged ||= !stored || isFilterChanged;
    };

    if (listIds.active) followFolder(ALL_FOLDER_ID, orderedPinnedIds.active);
    if (listIds.archived) followFolder(ARCHIVED_FOLDER_ID, orderedPinnedIds.archived);
    for (const [id, record] of Object.entries(chatFolders.byId)) {
      followFolder(Number(id), record.pinnedChatIds, record);
    }

    for (const id of this.#foldersById.keys()) {
      if (id === ALL_FOLDER_ID || id === ARCHIVED_FOLDER_ID || chatFolders.byId[id]) continue;
      this.#foldersById.delete(id);
      areFiltersChanged = true;
    }
    return areFiltersChanged;
  }

  #followChats(
    { chats, users, settings }: GlobalState,
    isStale: { filters: boolean; summaries: boolean; users: boolean },
  ) {
    const chatsById: Record<string, AppChat | undefined> = chats.byId;
    const usersById: Record<string, AppUser | undefined> = users.byId;
    const folders = Array.from(this.#foldersById.values());
    const shouldCheckAll = isStale.filters || isStale.summaries;
    let isOrderChanged = false;

    for (const chat of this.#sortedChats) {
      const { id, summary: oldSummary } = chat;
      const record = chatsById[id];
      // The look-ups in these large maps take most of the time, so users are only looked up after a change of `users`.
      const isSameUser = !isStale.users || usersById[id] === chat.user;
      if (!shouldCheckAll && record === chat.record && isSameUser) continue;

      const user = usersById[id];
      chat.record = record;
      chat.user = user;
      const lists = { isInActiveList: this.#activeIds.has(id), isInArchivedList: this.#archivedIds.has(id) };
      const summary = record ? buildChatSummary(record, user, lists, settings) : UNKNOWN_CHAT;
      if (!isStale.filters && objectsShallowEqual(oldSummary, summary)) continue;

      for (const folder of chat.folders) folder.removeChat(oldSummary);
      chat.summary = summary;
      chat.folders = folders.filter(({ accepts }) => accepts(summary));
      for (const folder of chat.folders) folder.addChat(summary);
      isOrderChanged ||= summary.order !== oldSummary.order;
    }

    // The sort is stable: chats with the same time keep their order.
    if (isOrderChanged) this.#sortedChats.sort((a, b) => b.summary.order - a.summary.order);
  }

  #renewCounts() {
    const chatsCountById: Record<number, number> = {};
    const unreadCountersById: Record<number, UnreadCounters> = {};
    for (const { id, isKnown, chatsCount, unreadChatsCount, notificationsCount } of this.#foldersById.values()) {
      if (!isKnown) continue;
      chatsCountById[id] = chatsCount;
      unreadCountersById[id] = { chatsCount: unreadChatsCount, notificationsCount };
    }
    if (!valuesDeepEqual(this.chatsCountById, chatsCountById)) this.chatsCountById = chatsCountById;
    if (!valuesDeepEqual(this.unreadCountersById, unreadCountersById)) this.unreadCountersById = unreadCountersById;
  }
}

type FolderInputs = ReturnType<typeof readInputs>;

/**
 * Returns the parts of the global on which the folders depend. Without a change of these, no chat has to be checked.
 */
function readInputs({ chats, users, chatFolders, settings }: GlobalState) {
  return {
    activeIds: chats.listIds.active,
    archivedIds: chats.listIds.archived,
    activePinnedIds: chats.orderedPinnedIds.active,
    archivedPinnedIds: chats.orderedPinnedIds.archived,
    isActiveListLoaded: chats.isFullyLoaded.active,
    isArchivedListLoaded: chats.isFullyLoaded.archived,
    chatsById: chats.byId,
    usersById: users.byId,
    foldersById: chatFolders.byId,
    notifyExceptions: settings.notifyExceptions,
    hasPrivateChatsNotifications: settings.byKey.hasPrivateChatsNotifications,
    hasGroupNotifications: settings.byKey.hasGroupNotifications,
    hasBroadcastNotifications: settings.byKey.hasBroadcastNotifications,
  };
}
