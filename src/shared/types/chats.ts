/*
 * Describes chats, and what belongs to them, as plain data without behaviour. `AppChat` is the
 * centre: it embeds rights, settings, the last message and forum topics, while members, invite
 * links and folders name users and chats by text ids that have to be looked up elsewhere. One
 * `AppChat` is filled from several sources, namely its basic data, the chat list and the page, so
 * a field that is absent may simply not have arrived yet.
 */
import type { AppBotCommand } from './bots';
import type { AppPhoto, AppStickerSet } from './media';
import type { AppMessage } from './messages';
import type { AppEmojiStatus, AppFakeType, AppPeerColor, AppUsername } from './peers';
import type { AppChatReactions } from './reactions';

/**
 * Private chats count as chats too, with the user's id as chat id. `AppChat` is a single interface
 * and no union, so checking its `type` doesn't narrow the other fields.
 */
export type AppChatType = 'chatTypePrivate' | 'chatTypeBasicGroup' | 'chatTypeSuperGroup' | 'chatTypeChannel';

/**
 * Each flag grants an action, the reverse of `AppChatBannedRights`. The two types share names:
 * `pinMessages: true` allows pinning here and forbids it there. Because all their fields are
 * optional and some overlap, the compiler accepts a variable of one type where the other is
 * expected.
 */
export interface AppChatAdminRights {
  changeInfo?: boolean;
  postMessages?: boolean;
  editMessages?: boolean;
  deleteMessages?: boolean;
  banUsers?: boolean;
  inviteUsers?: boolean;
  pinMessages?: boolean;
  addAdmins?: boolean;
  anonymous?: boolean;
  manageCall?: boolean;
  other?: boolean;
  manageTopics?: boolean;
  postStories?: boolean;
  editStories?: boolean;
  deleteStories?: boolean;
}

/** Each flag forbids an action. */
export interface AppChatBannedRights {
  viewMessages?: boolean;
  sendMessages?: boolean;
  sendMedia?: boolean;
  sendStickers?: boolean;
  sendGifs?: boolean;
  sendGames?: boolean;
  sendInline?: boolean;
  embedLinks?: boolean;
  sendPolls?: boolean;
  changeInfo?: boolean;
  inviteUsers?: boolean;
  pinMessages?: boolean;
  manageTopics?: boolean;
  sendPhotos?: boolean;
  sendVideos?: boolean;
  sendRoundvideos?: boolean;
  sendAudios?: boolean;
  sendVoices?: boolean;
  sendDocs?: boolean;
  sendPlain?: boolean;
  /**
   * The one member that isn't a flag, so code that loops over the keys as prohibitions has to skip
   * it.
   */
  untilDate?: number;
}

export interface AppRestrictionReason {
  reason: string;
  text: string;
}

export interface AppChatSettings {
  isAutoArchived: boolean;
  canReportSpam: boolean;
  canAddContact: boolean;
  canBlockContact: boolean;
}

/**
 * Records from the worker lack the fields that the page sets. A newly arrived record therefore has
 * to be merged into the stored one; putting it in its place would drop `topics`, `joinRequests`
 * and the like.
 */
export interface AppChat {
  id: string;
  type: AppChatType;
  title: string;
  isMin: boolean;
  hasPrivateLink: boolean;
  isSignaturesShown: boolean;
  usernames?: AppUsername[];
  accessHash?: string;
  hasVideoAvatar?: boolean;
  avatarHash?: string;
  isVerified?: boolean;
  isCallActive?: boolean;
  isCallNotEmpty?: boolean;
  creationDate?: number;
  membersCount?: number;
  isProtected?: boolean;
  /**
   * The type allows only `true`, so "no" is expressed by leaving the field out.
   */
  isSupport?: true;
  adminRights?: AppChatAdminRights;
  /**
   * Separate from `defaultBannedRights`, which applies to ordinary members in general. Both need
   * checking: `sendPolls` in the default set bars polls even if this one is absent.
   */
  currentUserBannedRights?: AppChatBannedRights;
  defaultBannedRights?: AppChatBannedRights;
  isCreator?: boolean;
  isForbidden?: true;
  isRestricted?: boolean;
  restrictionReason?: AppRestrictionReason;
  isNotJoined?: boolean;
  /**
   * The forward half of a link between two chats. The way back is `migratedFrom`, which is in
   * `AppChatFullInfo` and so may not be loaded.
   */
  migratedTo?: { chatId: string; accessHash?: string };
  fakeType?: AppFakeType;
  color?: AppPeerColor;
  isJoinToSend: boolean;
  isJoinRequest: boolean;
  isForum: boolean;
  areStoriesHidden: boolean;
  maxStoryId?: number;
  hasStories: boolean;
  emojiStatus?: AppEmojiStatus;

  // These fields come with the chat list.

  folderId?: number;
  /**
   * Own messages up to and including this id have been read by the other side: with 40, message 41
   * is still unread. `lastReadInboxMessageId` does the same for incoming messages and the current
   * user.
   */
  lastReadOutboxMessageId?: number;
  lastReadInboxMessageId?: number;
  unreadCount?: number;
  unreadMentionsCount?: number;
  unreadReactionsCount?: number;
  isMuted?: boolean;
  muteUntil?: number;
  /**
   * Independent of the count: a chat can be marked as unread while `unreadCount` is 0, so a check
   * for unread chats needs both.
   */
  hasUnreadMark?: boolean;
  draftDate?: number;
  isForumAsMessages?: boolean;
  lastMessage?: AppMessage;
  isListed?: boolean;
  settings?: AppChatSettings;

  // Only the page sets the following fields. Records from the worker don't have them.

  photos?: AppPhoto[];
  detectedLanguage?: string;
  hasUnreadStories?: boolean;
  /** Ids of messages. */
  unreadReactions?: number[];
  /** Ids of messages. */
  unreadMentions?: number[];
  /**
   * Object keys are texts at runtime, so ids taken from `Object.keys` must be turned back into
   * numbers.
   */
  topics?: Record<number, AppTopic>;
  topicsCount?: number;
  /**
   * The order has to be kept in a list, because an object goes through whole-number keys in
   * ascending order: topics added as 7, 3 come out of `topics` as 3, 7.
   */
  listedTopicIds?: number[];
  orderedPinnedTopicIds?: number[];
  /** The peers as which the current user can send messages in this chat. */
  sendAsPeerIds?: AppSendAsPeer[];
  joinRequests?: AppInviteImporter[];
}

export interface AppChatMember {
  userId: string;
  inviterId?: string;
  joinedDate?: number;
  kickedByUserId?: string;
  promotedByUserId?: string;
  bannedRights?: AppChatBannedRights;
  adminRights?: AppChatAdminRights;
  customTitle?: string;
  isAdmin?: true;
  isOwner?: true;
}

/**
 * Contains no chat id, so whoever stores or passes it must keep the id beside it.
 */
export interface AppChatFullInfo {
  profilePhoto?: AppPhoto;
  about?: string;
  onlineCount?: number;
  inviteLink?: string;
  slowMode?: { seconds: number; nextSendDate?: number };
  migratedFrom?: { chatId: string; maxMessageId?: number };
  canViewMembers?: boolean;
  canViewStatistics?: boolean;
  isPreHistoryHidden?: boolean;
  members?: AppChatMember[];
  kickedMembers?: AppChatMember[];
  /**
   * Keyed by user id, for lookup without a search. An administrator can also be in `members` as a
   * record of its own, so a change of rights may concern both places.
   */
  adminMembersById?: Record<string, AppChatMember>;
  groupCallId?: string;
  linkedChatId?: string;
  botCommands?: AppBotCommand[];
  enabledReactions?: AppChatReactions;
  sendAsId?: string;
  requestsPending?: number;
  recentRequesterIds?: string[];
  statisticsDcId?: number;
  stickerSet?: AppStickerSet;
  areParticipantsHidden?: boolean;
  isTranslationDisabled?: boolean;
  hasPinnedStories?: boolean;
}

export interface AppTypingStatus {
  /** A language key, or the text itself for actions without a key. */
  action: string;
  emoji?: string;
  /** Absent in private chats, where `chatId` is the id of the user. */
  userId?: string;
  /** In milliseconds of the server's clock. */
  timestamp: number;
}

/**
 * The flags from `contacts` to `bots` take in whole kinds of chats, those from `excludeMuted` to
 * `excludeArchived` take some out again, and the id lists decide about single chats. With `groups`
 * and `excludeMuted`, a muted group stays out unless it is listed by id.
 */
export interface AppChatFolder {
  id: number;
  title: string;
  emoticon?: string;
  description?: string;
  contacts?: boolean;
  nonContacts?: boolean;
  groups?: boolean;
  channels?: boolean;
  bots?: boolean;
  excludeMuted?: boolean;
  excludeRead?: boolean;
  excludeArchived?: boolean;
  pinnedChatIds?: string[];
  includedChatIds: string[];
  excludedChatIds: string[];
  hasMyInvites?: boolean;
  isChatList?: true;
}

/**
 * Has no chat id: a topic's `id` identifies it only within the chat whose `topics` hold it.
 */
export interface AppTopic {
  id: number;
  isClosed?: boolean;
  isPinned?: boolean;
  isHidden?: boolean;
  isOwner?: boolean;
  isMin?: boolean;
  date: number;
  title: string;
  iconColor: number;
  iconEmojiId?: string;
  lastMessageId: number;
  unreadCount: number;
  unreadMentionsCount: number;
  unreadReactionsCount: number;
  fromId: string;
  isMuted?: boolean;
  muteUntil?: number;
}

export interface AppInviteLink {
  isRevoked?: boolean;
  date: number;
  expireDate?: number;
  link: string;
  isPermanent?: boolean;
  startDate?: number;
  /**
   * Counts against `usageLimit`: 3 with a limit of 10 leaves 7 uses.
   */
  usage?: number;
  usageLimit?: number;
  isRequestNeeded?: boolean;
  requested?: number;
  title?: string;
  adminId: string;
}

/**
 * An object, although the field of `AppChat` that lists these is named `sendAsPeerIds`; compare by
 * `id`.
 */
export interface AppSendAsPeer {
  id: string;
  isPremium?: boolean;
}

/** The last chat of a page of the chat list, with its last message. The next page starts after it. */
export interface AppChatListOffset {
  /**
   * Several chats can have the same date, so the date alone doesn't fix a position in the list.
   * All three values must come from the same chat and message.
   */
  offsetDate: number;
  offsetPeer: Pick<AppChat, 'id' | 'accessHash'>;
  offsetId: number;
}

/** A link that shares a chat folder. */
export interface AppChatlistInvite {
  title: string;
  url: string;
  peerIds: string[];
}

/** The chat of an invite link, before the user joins it. */
export interface AppInvitePreview {
  title: string;
  about?: string;
  hash: string;
  participantsCount?: number;
  isChannel?: boolean;
  isRequestNeeded?: boolean;
  photo?: AppPhoto;
}

/** The content of a link to a shared folder. */
export type AppChatlistPreview =
  | { slug: string; title: string; emoticon?: string; peerIds: string[]; folderId?: undefined }
  | { slug: string; folderId: number; missingPeerIds: string[]; alreadyPeerIds: string[] };

export interface AppInviteImporter {
  userId: string;
  date: number;
  about?: string;
  isRequested?: boolean;
  isFromChatList?: boolean;
}
