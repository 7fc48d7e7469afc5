import { arraysEqual, EMPTY_LIST } from '../../shared/collections';
import type { AppChatFolder } from '../../shared/types';
import { type ChatFilter, makeChatFilter } from './chatFilters';
import type { ChatSummary } from './chatSummary';

export type ListedChat = {
  id: string;
  summary: ChatSummary;
  /** The folders that contain the chat. */
  folders: readonly Folder[];
};

export class Folder {
  accepts: ChatFilter;

  chatsCount = 0;

  unreadChatsCount = 0;

  notificationsCount = 0;

  /** False for an empty folder until all chats have loaded, because some of them may belong to it. */
  isKnown = false;

  /** The record of the folder. The main list and the archive have none. */
  #record?: AppChatFolder;

  #pinnedIds: readonly string[] = EMPTY_LIST;

  #orderedIds: string[] = EMPTY_LIST;

  #pinnedCount = 0;

  #isListStale = true;

  constructor(readonly id: number) {
    this.accepts = makeChatFilter(id, undefined);
  }

  /** Returns whether the conditions of the folder have changed. */
  follow(pinnedIds: readonly string[], record?: AppChatFolder) {
    this.#isListStale ||= pinnedIds !== this.#pinnedIds;
    this.#pinnedIds = pinnedIds;
    if (record === this.#record) return false;

    this.#record = record;
    this.accepts = makeChatFilter(this.id, record);
    return true;
  }

  addChat(chat: ChatSummary) {
    this.#count(chat, 1);
  }

  removeChat(chat: ChatSummary) {
    this.#count(chat, -1);
  }

  #count({ isUnread, notificationsCount }: ChatSummary, direction: 1 | -1) {
    this.#isListStale = true;
    this.chatsCount += direction;
    if (!isUnread) return;
    this.unreadChatsCount += direction;
    this.notificationsCount += direction * notificationsCount;
  }

  /** Returns the same list until its ids or the number of pinned chats change. */
  readList(chatsById: ReadonlyMap<string, ListedChat>, sortedChats: readonly ListedChat[]) {
    if (this.#isListStale) this.#renewList(chatsById, sortedChats);
    return { orderedIds: this.#orderedIds, pinnedCount: this.#pinnedCount };
  }

  #renewList(chatsById: ReadonlyMap<string, ListedChat>, sortedChats: readonly ListedChat[]) {
    const pinned = new Set(this.#pinnedIds.filter((id) => chatsById.get(id)?.folders.includes(this)));
    const orderedIds = Array.from(pinned);
    for (const { id, folders } of sortedChats) {
      if (folders.includes(this) && !pinned.has(id)) orderedIds.push(id);
    }

    const isSameList = pinned.size === this.#pinnedCount && arraysEqual(orderedIds, this.#orderedIds);
    if (!isSameList) this.#orderedIds = orderedIds;
    this.#pinnedCount = pinned.size;
    this.#isListStale = false;
  }
}
