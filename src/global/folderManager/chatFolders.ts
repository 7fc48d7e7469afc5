import { arraysEqual, EMPTY_LIST } from '../../shared/collections';
import { ALL_FOLDER_ID, ARCHIVED_FOLDER_ID } from '../../shared/constants';
import { objectsShallowEqual } from '../../shared/equality';
import type { AppChat, AppChatFolder, AppUser } from '../../shared/types';
import type { GlobalState } from '../types';
import { type ChatFilter, makeChatFilter } from './chatFilters';
import { buildChatSummary, type ChatSummary, UNKNOWN_CHAT } from './chatSummary';

export interface UnreadCounters {
  chatsCount: number;
  notificationsCount: number;
}

type Folder = {
  /** The main list and the archive have none. */
  record: AppChatFolder | undefined;
  pinnedIds: readonly string[];
  accepts: ChatFilter;
};

type ListedChat = {
  id: string;
  record?: AppChat;
  user?: AppUser;
  summary: ChatSummary;
};

type FolderContent = {
  orderedIds: string[];
  pinnedCount: number;
  unreadCounters: UnreadCounters;
};

/**
 * Follows the global and keeps the sorted chats and the counters of every folder. Records are never changed
 * in place, so comparing them by identity shows which chats to look at, and those show which folders to renew.
 */
export class ChatFolders {
  readonly contentById = new Map<number, FolderContent>();

  /** This map and the next are new ones each time something in them has changed. */
  chatsCountById: Record<number, number> = {};

  unreadCountersById: Record<number, UnreadCounters> = {};

  readonly #foldersById = new Map<number, Folder>();

  /** Every chat that has ever been in a list. */
  readonly #chatsById = new Map<string, ListedChat>();

  /** The same chats, newest first. Folders take theirs in this order, so that only one list needs sorting. */
  readonly #sortedChats: ListedChat[] = [];

  #inputs?: ReturnType<typeof readInputs>;

  #activeIds: ReadonlySet<string> = new Set();

  #archivedIds: ReadonlySet<string> = new Set();

  /** Stays set when the newest chats are loaded anew: a folder that matches none of them is still known to be empty. */
  #wereAllChatsLoaded = false;

  getChatOrder(chatId: string) {
    return this.#chatsById.get(chatId)?.summary.order ?? 0;
  }

  /** For the console. */
  inspect() {
    return {
      prepared: { foldersById: this.#foldersById, chatsById: this.#chatsById },
      results: {
        contentById: this.contentById,
        chatsCountById: this.chatsCountById,
        unreadCountersById: this.unreadCountersById,
      },
    };
  }

  /** Returns the ids of the folders whose list of chats has changed. */
  update(global: GlobalState): number[] {
    const previous = this.#inputs;
    const inputs = readInputs(global);
    if (previous && objectsShallowEqual(previous, inputs)) return EMPTY_LIST;
    this.#inputs = inputs;
    this.#wereAllChatsLoaded ||= Boolean(inputs.isActiveListLoaded && inputs.isArchivedListLoaded);

    const areListsChanged = inputs.activeIds !== previous?.activeIds || inputs.archivedIds !== previous?.archivedIds;
    if (areListsChanged) this.#followLists(inputs.activeIds, inputs.archivedIds);

    const staleIds = this.#followFolders(global);
    const shouldCheckAllChats =
      areListsChanged ||
      inputs.notifyExceptions !== previous?.notifyExceptions ||
      inputs.hasPrivateChatsNotifications !== previous?.hasPrivateChatsNotifications ||
      inputs.hasGroupNotifications !== previous?.hasGroupNotifications ||
      inputs.hasBroadcastNotifications !== previous?.hasBroadcastNotifications;
    this.#followChats(global, shouldCheckAllChats, staleIds);

    for (const folderId of this.#foldersById.keys()) {
      if (!this.contentById.has(folderId) && this.#mayBeEmpty(folderId)) staleIds.add(folderId);
    }
    return this.#renewFolders(staleIds);
  }

  #followLists(activeIds: readonly string[] = EMPTY_LIST, archivedIds: readonly string[] = EMPTY_LIST) {
    this.#activeIds = new Set(activeIds);
    this.#archivedIds = new Set(archivedIds);
    for (const ids of [activeIds, archivedIds]) {
      for (const id of ids) {
        if (this.#chatsById.has(id)) continue;
        const chat = { id, summary: UNKNOWN_CHAT };
        this.#chatsById.set(id, chat);
        this.#sortedChats.push(chat);
      }
    }
  }

  /** Returns the ids of the folders that are new, changed or gone. */
  #followFolders({ chats: { listIds, orderedPinnedIds }, chatFolders }: GlobalState) {
    const staleIds = new Set<number>();
    const followFolder = (id: number, pinnedIds: readonly string[] = EMPTY_LIST, record?: AppChatFolder) => {
      const stored = this.#foldersById.get(id);
      if (stored && stored.record === record && stored.pinnedIds === pinnedIds) return;
      this.#foldersById.set(id, { record, pinnedIds, accepts: makeChatFilter(id, record) });
      staleIds.add(id);
    };

    if (listIds.active) followFolder(ALL_FOLDER_ID, orderedPinnedIds.active);
    if (listIds.archived) followFolder(ARCHIVED_FOLDER_ID, orderedPinnedIds.archived);
    for (const [id, record] of Object.entries(chatFolders.byId)) {
      followFolder(Number(id), record.pinnedChatIds, record);
    }

    for (const [id, { record }] of this.#foldersById) {
      if (!record || chatFolders.byId[id]) continue;
      this.#foldersById.delete(id);
      staleIds.add(id);
    }
    return staleIds;
  }

  #followChats({ chats, users, settings }: GlobalState, shouldCheckAll: boolean, staleIds: Set<number>) {
    let isOrderChanged = false;

    for (const chat of this.#sortedChats) {
      const { id, summary: oldSummary } = chat;
      const record = chats.byId[id] as AppChat | undefined;
      const user = record?.type === 'chatTypePrivate' ? users.byId[id] : undefined;
      if (!shouldCheckAll && record === chat.record && user === chat.user) continue;

      chat.record = record;
      chat.user = user;
      const lists = { isInActiveList: this.#activeIds.has(id), isInArchivedList: this.#archivedIds.has(id) };
      const summary = record ? buildChatSummary(record, user, lists, settings) : UNKNOWN_CHAT;
      if (objectsShallowEqual(oldSummary, summary)) continue;

      chat.summary = summary;
      isOrderChanged ||= summary.order !== oldSummary.order;
      for (const [folderId, { accepts }] of this.#foldersById) {
        if (!staleIds.has(folderId) && (accepts(oldSummary) || accepts(summary))) staleIds.add(folderId);
      }
    }

    // Chats of the same moment keep their places.
    if (isOrderChanged) this.#sortedChats.sort((a, b) => b.summary.order - a.summary.order);
  }

  /** Before its chats are loaded, a folder that holds none is not empty but unknown. */
  #mayBeEmpty(folderId: number) {
    const isKnownArchive = folderId === ARCHIVED_FOLDER_ID && this.#inputs?.isArchivedListLoaded !== undefined;
    return isKnownArchive || this.#wereAllChatsLoaded;
  }

  #renewFolders(staleIds: ReadonlySet<number>) {
    const reorderedIds: number[] = [];

    for (const folderId of staleIds) {
      const folder = this.#foldersById.get(folderId);
      if (!folder) {
        this.contentById.delete(folderId);
        continue;
      }

      const stored = this.contentById.get(folderId);
      const content = this.#collectContent(folder);
      if (!stored && !content.orderedIds.length && !this.#mayBeEmpty(folderId)) continue;

      if (stored && stored.pinnedCount === content.pinnedCount && arraysEqual(stored.orderedIds, content.orderedIds)) {
        content.orderedIds = stored.orderedIds;
      } else {
        reorderedIds.push(folderId);
      }
      if (stored && objectsShallowEqual(stored.unreadCounters, content.unreadCounters)) {
        content.unreadCounters = stored.unreadCounters;
      }
      this.contentById.set(folderId, content);
    }

    this.#renewCounts();
    return reorderedIds;
  }

  #collectContent({ pinnedIds, accepts }: Folder): FolderContent {
    const orderedIds = pinnedIds.filter((id) => {
      const chat = this.#chatsById.get(id);
      return chat && accepts(chat.summary);
    });
    const pinned = new Set(orderedIds);
    const unreadCounters = { chatsCount: 0, notificationsCount: 0 };

    for (const { id, summary } of this.#sortedChats) {
      if (!accepts(summary)) continue;
      if (!pinned.has(id)) orderedIds.push(id);
      if (summary.isUnread) {
        unreadCounters.chatsCount++;
        unreadCounters.notificationsCount += summary.notificationsCount;
      }
    }
    return { orderedIds, pinnedCount: pinned.size, unreadCounters };
  }

  #renewCounts() {
    const chatsCountById: Record<number, number> = {};
    const unreadCountersById: Record<number, UnreadCounters> = {};
    for (const [folderId, { orderedIds, unreadCounters }] of this.contentById) {
      chatsCountById[folderId] = orderedIds.length;
      unreadCountersById[folderId] = unreadCounters;
    }
    if (!objectsShallowEqual(this.chatsCountById, chatsCountById)) this.chatsCountById = chatsCountById;
    if (!objectsShallowEqual(this.unreadCountersById, unreadCountersById)) this.unreadCountersById = unreadCountersById;
  }
}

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
