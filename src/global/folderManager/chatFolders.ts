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

/** A change of these may mute any chat. */
const NOTIFY_INPUTS = [
  'notifyExceptions',
  'hasPrivateChatsNotifications',
  'hasGroupNotifications',
  'hasBroadcastNotifications',
] as const;

type FollowedChat = ListedChat & { record?: AppChat; user?: AppUser };

/**
 * Follows the global and keeps the chats and the counters of every folder. Records are never changed in place,
 * so comparing them by identity shows which chats to look at. Each of these moves the counters of its folders.
 * Lists are made when somebody asks: an account may have many folders, but a screen shows one or two.
 */
export class ChatFolders {
  /** This map and the next are new ones each time something in them has changed. */
  chatsCountById: Record<number, number> = {};

  unreadCountersById: Record<number, UnreadCounters> = {};

  readonly #foldersById = new Map<number, Folder>();

  /** Every chat that has ever been in a list. */
  readonly #chatsById = new Map<string, FollowedChat>();

  /** The same chats, newest first. Folders take theirs in this order, so that only one list needs sorting. */
  readonly #sortedChats: FollowedChat[] = [];

  #inputs?: FolderInputs;

  #activeIds: ReadonlySet<string> = new Set();

  #archivedIds: ReadonlySet<string> = new Set();

  /** Stays set when the newest chats are loaded anew: a folder that matches none of them is still known to be empty. */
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

  /** For the console. */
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

  /** Returns whether some folder may now accept other chats than before. */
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
      // Two look-ups in large maps for each chat are what a pass spends most of its time on.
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

    // Chats of the same moment keep their places.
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

/** What the folders depend on. Everything else in the global may change without a look at the chats. */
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
