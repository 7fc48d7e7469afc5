import type { MessageEdit } from '../../api/worker/methods/messages/editing';
import type { MessageDeletion } from '../../api/worker/methods/messages/moderation';
import type { Forwarding } from '../../api/worker/methods/messages/sending';
import type { OutgoingMessage } from '../../shared/localMessages/localMessages';
import type {
  AppAttachBot,
  AppAuthorizationState,
  AppAvailableReaction,
  AppChat,
  AppChatFolder,
  AppChatFullInfo,
  AppChatListOffset,
  AppChatlistInvite,
  AppConfig,
  AppConnectionState,
  AppCountryList,
  AppDraft,
  AppFormattedText,
  AppGroupCall,
  AppMessage,
  AppPeerColorSet,
  AppPeerStories,
  AppPhoneCall,
  AppReaction,
  AppServerConfig,
  AppSession,
  AppSponsoredMessage,
  AppStealthMode,
  AppSticker,
  AppStickerSet,
  AppThreadInfo,
  AppTypingStatus,
  AppUser,
  AppUserFullInfo,
  AppUserStatus,
  AppVideo,
  AppWebSession,
} from '../../shared/types';
import type { SettingsState } from './settings';
import type { TabState } from './tabState';
import type { PageDevice } from './tabState/bots';
import type { ReadingPlace } from './tabState/messages';

export type ChatListType = 'active' | 'archived';

export interface ChatsState {
  /** In the order of the server. */
  listIds: Partial<Record<ChatListType, string[]>>;
  isFullyLoaded: Partial<Record<ChatListType, boolean>>;
  /** The offsets of the next pages, for lists that haven't been loaded completely. */
  nextOffsets: Partial<Record<ChatListType, AppChatListOffset>>;
  orderedPinnedIds: Partial<Record<ChatListType, string[]>>;
  totalCount: { all?: number; archived?: number };
  byId: Record<string, AppChat>;
  fullInfoById: Record<string, AppChatFullInfo>;
  similarChannelsById: Record<string, string[]>;
  /** Groups that may become the discussion group of a channel. */
  forDiscussionIds?: string[];
}

export interface UsersState {
  byId: Record<string, AppUser>;
  statusesById: Record<string, AppUserStatus>;
  fullInfoById: Record<string, AppUserFullInfo>;
}

/** The state of a thread that all tabs share. */
export interface ThreadState {
  /** Ascending. The server has no further messages between them. */
  listedIds?: number[];
  /**
   * Lists of messages that were loaded after a jump to an older message. Each is ascending
   * and without gaps. The lists are sorted by their first id, and don't overlap.
   */
  outlyingLists?: number[][];
  /** Newest first. */
  pinnedIds?: number[];
  scheduledIds?: number[];
  /** The messages that were last shown by any tab. A new tab starts with them. */
  lastViewportIds?: number[];
  lastReadingPlace?: ReadingPlace;
  firstMessageId?: number;
  threadInfo?: AppThreadInfo;
  draft?: AppDraft;
  noWebPage?: boolean;
  editingId?: number;
  editingDraft?: AppFormattedText;
  editingScheduledId?: number;
  editingScheduledDraft?: AppFormattedText;
  typingStatus?: AppTypingStatus;
}

export interface ChatMessages {
  byId: Record<number, AppMessage>;
  threadsById: Record<number, ThreadState>;
}

export interface ReadMark {
  chatId: string;
  threadId: number;
  maxId: number;
}

export interface ScheduledMessages {
  byId: Record<number, AppMessage>;
  hash: number;
}

export interface PeerStories extends AppPeerStories {
  /** Only set for the current user, newest first. */
  archiveIds?: number[];
}

export interface StoriesState {
  byPeerId: Record<string, PeerStories>;
  orderedPeerIds: { active: string[]; archived: string[] };
  hasNext: boolean;
  stateHash?: string;
  hasNextInArchive: boolean;
  archiveStateHash?: string;
  stealthMode: AppStealthMode;
}

/** Messages that the user has sent, edited or deleted, while the server has neither accepted nor rejected that yet. */
export type OutboxEntry = {
  chatId: string;
  /** The server uses these ids to tell a repeated request from a new message. */
  randomIds: string[];
  /** In milliseconds, by this device's clock. */
  queuedAt?: number;
  /** Ids of the local messages shown until the server answers. */
  localIds?: number[];
  /**
   * Identifies the run of the worker that is sending the message.
   * After a restart of the worker, it has to be sent again.
   */
  workerRunId?: string;
  /** The thread in which a message was edited. */
  threadId?: number;
} & OneOf<{
  message: Omit<OutgoingMessage, 'chat' | 'randomId' | 'localId'>;
  forwarding: Omit<Forwarding, 'toChat' | 'randomIds' | 'localIds'>;
  edit: Omit<MessageEdit, 'chat'>;
  /** With `isWholeHistory`, all messages of the chat are deleted. */
  deletion: Omit<MessageDeletion, 'chat'> & { isScheduled?: boolean; isWholeHistory?: boolean };
}>;

type OneOf<Fields> = {
  [Name in keyof Fields]: Pick<Fields, Name> & { [Other in Exclude<keyof Fields, Name>]?: undefined };
}[keyof Fields];

export interface StickerList {
  hash?: string;
  stickers: AppSticker[];
}

export interface StickerSetList {
  hash?: string;
  setIds?: string[];
}

export interface StickersState {
  setsById: Record<string, AppStickerSet>;
  added: StickerSetList;
  recent: StickerList;
  favorite: StickerList;
  greeting: StickerList;
  premium: StickerList;
  premiumSet: StickerList;
  featured: StickerSetList & { setIds: string[] };
  forEmoji: { emoji?: string; stickers?: AppSticker[]; hash?: string };
}

export interface CustomEmojisState {
  /** In the order of their first appearance. */
  lastRendered: string[];
  byId: Record<string, AppSticker>;
  added: StickerSetList;
  featuredIds?: string[];
  forEmoji: { emoji?: string; stickers?: AppSticker[] };
  statusRecent: { hash?: string; emojis?: AppSticker[] };
}

export interface EmojiKeywords {
  isLoading?: boolean;
  version?: number;
  keywords?: Record<string, string[]>;
}

export interface PasscodeState {
  hasPasscode?: boolean;
  isScreenLocked?: boolean;
  isLoading?: boolean;
  error?: string;
  invalidAttemptsCount?: number;
  /** Milliseconds since the epoch. */
  timeoutUntil?: number;
}

export interface TwoFaSettings {
  hint?: string;
  isLoading?: boolean;
  error?: string;
  /** The length of the code that the user has to enter from an e-mail. */
  waitingEmailCodeLength?: number;
}

export interface ServiceNotification {
  id: number;
  message: AppMessage;
  version?: string;
  isUnread?: boolean;
  isDeleted?: boolean;
}

export interface Transcription {
  transcriptionId: string;
  text: string;
  isPending?: boolean;
}

export interface MessageTranslation {
  text?: AppFormattedText;
  isPending?: boolean;
}

export interface ChatTranslations {
  byLangCode: Record<string, Record<number, MessageTranslation>>;
}

/** The state of the whole app, shared by all tabs except for `byTabId`. Never changed in place. */
export interface GlobalState {
  // The account and its connection

  authState?: AppAuthorizationState;
  authPhoneNumber?: string;
  authIsLoading?: boolean;
  authIsLoadingQrCode?: boolean;
  authError?: string;
  authRememberMe: boolean;
  authNearestCountry?: string;
  authIsCodeViaApp?: boolean;
  authHint?: string;
  authQrCode?: { token: string; expires: number };
  /** The user has agreed to be signed in by the token of a link, and the server hasn't answered yet. */
  isSigningInByLink?: boolean;
  /** The browser has deleted the data that the passcode protects, so the user has to sign in again. */
  isAccountLost?: boolean;
  isLoggingOut?: boolean;
  /** The tab that is signing out. If it closes, another tab continues. */
  loggingOutTabId?: number;
  isCacheApiSupported?: boolean;
  connectionState?: AppConnectionState;
  /** Never stored, so it is unset after every start. */
  isSynced?: boolean;
  isSyncing?: boolean;
  isFetchingDifference?: boolean;
  /** In seconds. Stored here because only the master tab gets it from the server. */
  serverTimeOffset?: number;
  currentUserId?: string;
  appConfig?: AppConfig;
  config?: AppServerConfig;
  push?: { deviceToken: string; subscribedAt: number };
  passcode: PasscodeState;
  twoFaSettings: TwoFaSettings;
  activeSessions: { byHash: Record<string, AppSession>; orderedHashes: string[]; ttlDays?: number };
  activeWebSessions: { byHash: Record<string, AppWebSession>; orderedHashes: string[] };
  countryList: AppCountryList;

  // Peers

  users: UsersState;
  contactList?: { userIds: string[] };
  /** `ids` is missing until the list has loaded. */
  blocked: { ids?: string[]; totalCount: number };
  chats: ChatsState;
  chatFolders: {
    byId: Record<number, AppChatFolder>;
    orderedIds?: number[];
    recommended?: AppChatFolder[];
    invites: Record<number, AppChatlistInvite[]>;
  };
  topPeers: { userIds?: string[]; lastRequestedAt?: number };
  topInlineBots: { userIds?: string[]; lastRequestedAt?: number };
  recentlyFoundChatIds?: string[];
  trustedBotIds: string[];
  /** The devices that the user has allowed the web pages of each bot to use. */
  pageDevicesByBotId: Record<string, readonly PageDevice[]>;
  attachMenu: { hash?: string; bots: Record<string, AppAttachBot> };
  peerColors?: { general: Record<number, AppPeerColorSet>; generalHash?: number };

  // Messages and stories

  messages: {
    byChatId: Record<string, ChatMessages>;
    sponsoredByChatId: Record<string, AppSponsoredMessage>;
  };
  scheduledMessages: { byChatId: Record<string, ScheduledMessages> };
  /** By the first random id of each entry, in the order in which the user has written the messages. */
  outbox: Record<string, OutboxEntry>;
  /** By chat and thread: read positions that the server doesn't know yet. */
  readMarks: Record<string, ReadMark>;
  fileUploads: { byMessageLocalId: Record<string, { progress: number }> };
  transcriptions: Record<string, Transcription>;
  translations: { byChatId: Record<string, ChatTranslations> };
  serviceNotifications: ServiceNotification[];
  stories: StoriesState;

  // Calls

  groupCalls: { byId: Record<string, AppGroupCall>; activeGroupCallId?: string };
  phoneCall?: AppPhoneCall;

  // Emoji, stickers, reactions

  recentEmojis: string[];
  recentCustomEmojis: string[];
  emojiKeywords: Record<string, EmojiKeywords | undefined>;
  stickers: StickersState;
  customEmojis: CustomEmojisState;
  gifs: { saved: { hash?: string; gifs?: AppVideo[] } };
  animatedEmojis?: AppStickerSet;
  animatedEmojiEffects?: AppStickerSet;
  genericEmojiEffects?: AppStickerSet;
  premiumGifts?: AppStickerSet;
  defaultTopicIconsId?: string;
  defaultStatusIconsId?: string;
  availableReactions?: AppAvailableReaction[];
  topReactions: AppReaction[];
  recentReactions: AppReaction[];

  // The app itself

  settings: SettingsState;
  attachmentSettings: { shouldCompress: boolean; shouldSendGrouped: boolean };
  archiveSettings: { isMinimized: boolean; isHidden: boolean };
  audioPlayer: { lastPlaybackRate: number; isLastPlaybackRateActive?: boolean };
  mediaViewer: { lastPlaybackRate: number };
  isAppUpdateAvailable: boolean;
  isElectronUpdateAvailable: boolean;
  shouldShowContextMenuHint: boolean;
  leftColumnWidth?: number;
  lastIsChatInfoShown?: boolean;
  /** The number of unread messages when the window lost its focus. */
  initialUnreadNotifications?: number;

  byTabId: Record<number, TabState>;
}
