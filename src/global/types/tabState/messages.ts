import type { FocusDirection } from '../../../shared/enums';
import type {
  AppAttachMenuPeerType,
  AppAttachment,
  AppContact,
  AppGeoPoint,
  AppMessageEntity,
  AppNewPoll,
  AppSticker,
  AppVideo,
  AppWebPage,
} from '../../../shared/types';

export type MessageListType = 'thread' | 'pinned' | 'scheduled';

export interface MessageListEntry {
  chatId: string;
  threadId: number;
  type: MessageListType;
}

/** Where the user has left a list: at its end, or with this message at this distance from the top of the view. */
export type ReadingPlace = 'end' | { messageId: number; top: number };

/** The state of a thread in a single tab. */
export interface TabThread {
  /** The ids of the messages on the screen, ascending. */
  viewportIds?: number[];
  readingPlace?: ReadingPlace;
  /** Messages from which the user has jumped to a replied message, the latest last. The user can return to them. */
  replyStack?: number[];
}

export interface FocusedMessage {
  chatId?: string;
  threadId?: number;
  messageId?: number;
  noHighlight?: boolean;
  isResizingContainer?: boolean;
  quote?: string;
  direction?: FocusDirection;
}

export interface SelectedMessages {
  chatId: string;
  messageIds: number[];
}

export interface ForwardMessages {
  isModalShown?: boolean;
  fromChatId?: string;
  messageIds?: number[];
  storyId?: number;
  toChatId?: string;
  toThreadId?: number;
  withMyScore?: boolean;
  noAuthors?: boolean;
  noCaptions?: boolean;
}

export interface ActiveDownloads {
  ids?: number[];
  scheduledIds?: number[];
}

/** The content of a message from the composer. */
export interface OutgoingContent {
  messageList?: MessageListEntry;
  text?: string;
  entities?: AppMessageEntity[];
  attachments?: AppAttachment[];
  shouldGroupMessages?: boolean;
  sticker?: AppSticker;
  gif?: AppVideo;
  poll?: AppNewPoll;
  contact?: Partial<AppContact>;
  isSilent?: boolean;
  scheduledAt?: number;
  shouldUpdateStickerSetOrder?: boolean;
  isReaction?: boolean;
}

export interface ChatTranslationRequest {
  toLanguage?: string;
  /** The languages that were chosen for single messages, by message id. */
  manualMessages?: Record<number, string>;
}

/** What a link, a bot or another program wants to have written in a chat. */
export type RequestedDraft = {
  chatId?: string;
  text: string;
  /** The text is a query for an inline bot, which gets it at once. */
  isInlineQuery?: boolean;
  files?: File[];
  /** No press of the user in the client has led to this draft. */
  isFromOutside?: boolean;
  /** The types of chats from which the user may choose. */
  filter?: AppAttachMenuPeerType[];
};

/** The open chats, and the state of actions with their messages. */
export interface MessagesTabState {
  /** A stack, of which the last list is shown. */
  messageLists: MessageListEntry[];
  tabThreads: Record<string, Record<number, TabThread>>;
  loadingThread?: { loadingChatId: string; loadingMessageId: number };
  focusedMessage?: FocusedMessage;
  selectedMessages?: SelectedMessages;
  forwardMessages: ForwardMessages;
  contentToBeScheduled?: OutgoingContent;
  requestedDraft?: RequestedDraft;
  webPagePreview?: AppWebPage;
  activeDownloads: { byChatId: Record<string, ActiveDownloads> };
  requestedTranslations: { byChatId: Record<string, ChatTranslationRequest> };
  pollResults: {
    chatId?: string;
    messageId?: number;
    voters?: Record<string, string[]>;
    offsets?: Record<string, string>;
  };
  pollModal: { isOpen: boolean; isQuiz?: boolean };
  seenByModal?: { chatId: string; messageId: number };
  chatLanguageModal?: { chatId: string; messageId?: number; activeLanguage?: string };
  /** In seconds since the epoch. */
  historyCalendarSelectedAt?: number;
  safeLinkModalUrl?: string;
  mapModal?: { point: AppGeoPoint; zoom?: number };
}
