/*
 * Describes the searches of a tab: the global one, the one for users, and those for text and media
 * within a chat. Found messages share the shape `SearchResults`, but the ids differ: global
 * results need strings that also name the chat, while local results are plain numbers, stored
 * under the key of their chat and thread.
 */
import type { GlobalSearchContent } from '../../../shared/enums';

export interface SearchResults<Id> {
  foundIds?: Id[];
  totalCount?: number;
  nextOffsetId?: number;
}

export type SharedMediaType = 'media' | 'documents' | 'links' | 'audio' | 'voice';

/**
 * Within a chat, text isn't one of the media types but has its own state, `LocalTextSearch`.
 */
export type GlobalSearchType = SharedMediaType | 'text';

export interface FoundPeers {
  chatIds?: string[];
  userIds?: string[];
}

export interface GlobalSearch {
  query?: string;
  date?: number;
  /** Set if the search is limited to one chat. */
  chatId?: string;
  currentContent?: GlobalSearchContent;
  isClosing?: boolean;
  /**
   * Separate flags, since one request can finish before the other.
   */
  fetchingStatus?: { chats?: boolean; messages?: boolean };
  localResults?: FoundPeers;
  globalResults?: FoundPeers;
  /** The results contain the ids of chat and message, joined by an underscore. */
  resultsByType?: Partial<Record<GlobalSearchType, SearchResults<string>>>;
  foundTopicIds?: number[];
}

export interface LocalTextSearch {
  isActive: boolean;
  query?: string;
  /** Newest first. */
  results?: SearchResults<number>;
}

export interface LocalMediaSearch {
  currentType?: SharedMediaType;
  resultsByType?: Partial<Record<SharedMediaType, SearchResults<number>>>;
}

export interface SearchTabState {
  globalSearch: GlobalSearch;
  userSearch: { query?: string; fetchingStatus?: boolean; localUserIds?: string[]; globalUserIds?: string[] };
  localTextSearch: { byChatThreadKey: Record<string, LocalTextSearch> };
  localMediaSearch: { byChatThreadKey: Record<string, LocalMediaSearch> };
}
