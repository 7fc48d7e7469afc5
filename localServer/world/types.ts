import type { CardToken } from '../payments/cards';
import type { OrderRow } from '../payments/orders';
import type { Api } from '../schema';

/** A user, basic group or channel, as text such as "user:5", so that it can be a key. */
export type PeerKey = `${'user' | 'chat' | 'channel'}:${bigint}`;

/** Message ids count per box: one for everything private of a user, one for each channel. */
export type BoxKey = PeerKey;

export type UserRow = {
  id: bigint;
  accessHash: bigint;
  /** The data centre where the user signs in. */
  dcId: number;
  phone: string;
  firstName: string;
  lastName: string;
  about: string;
  usernames: UsernameRow[];
  photoIds: bigint[];
  fallbackPhotoId?: bigint;
  isBot?: boolean;
  isVerified?: boolean;
  isPremium?: boolean;
  isSupport?: boolean;
  /** Answers every message by itself. */
  isChatty?: boolean;
  botInfo?: Api.BotInfo;
  /** What stands in the input behind the name of a bot that offers results. */
  inlinePlaceholder?: string;
  emojiStatus?: Api.TypeEmojiStatus;
  color?: number;
  /** 0 while online. */
  lastSeen: number;
};

export type UsernameRow = { name: string; isActive: boolean; isEditable: boolean };

/** What only the user's own clients see. */
export type AccountRow = {
  userId: bigint;
  password?: PasswordRow;
  contacts: Map<bigint, { firstName: string; lastName: string; photoId?: bigint }>;
  /** Contacts who have no account yet, by phone number. */
  awaited?: Map<string, { firstName: string; lastName: string }>;
  closeFriends: Set<bigint>;
  blocked: Map<PeerKey, number>;
  blockedFromStories: Map<PeerKey, number>;
  privacy: Map<string, Api.TypePrivacyRule[]>;
  /** By "users", "chats", "broadcasts", a peer, or a peer and its topic. */
  notify: Map<string, Api.PeerNotifySettings>;
  folders: FolderRow[];
  installedSets: bigint[];
  favedStickers: bigint[];
  recentStickers: bigint[];
  savedGifs: bigint[];
  /** Emoji, and custom emoji by their ids. */
  recentReactions: string[];
  recentStatuses?: bigint[];
  defaultReaction: string;
  archivesNewChats: boolean;
  showsSensitive: boolean;
  isSilentOnSignUp: boolean;
  authorizationDays: number;
  hiddenSettingsBars: Set<PeerKey>;
  untranslated: Set<PeerKey>;
  hiddenStories: Set<PeerKey>;
  readStories: Map<PeerKey, number>;
  stealth: { activeUntil?: number; cooldownUntil?: number };
  /** Where the last order went. */
  orderInfo?: Api.PaymentRequestedInfo;
  savedCards?: SavedCardRow[];
  websites?: WebsiteRow[];
  /** Which bots the user has put into the menus, or taken out. */
  attachBots?: Map<bigint, boolean>;
};

/** Where the user has signed in with the account, through a bot. */
export type WebsiteRow = {
  hash: bigint;
  botId: bigint;
  domain: string;
  browser: string;
  platform: string;
  dateCreated: number;
  dateActive: number;
  ip: string;
  region: string;
};

export type SavedCardRow = { id: string } & CardToken;

export type PasswordRow = {
  salt1: Uint8Array;
  salt2: Uint8Array;
  verifier: Uint8Array;
  hint: string;
  email?: string;
};

/** Null stands for the place of the list of all chats. */
export type FolderRow = Api.DialogFilter | Api.DialogFilterChatlist | null;

export type MemberRow = {
  userId: bigint;
  date: number;
  inviterId?: bigint;
  promotedBy?: bigint;
  adminRights?: Api.ChatAdminRights;
  rank?: string;
};

export type BanRow = { peer: PeerKey; by: bigint; date: number; rights: Api.ChatBannedRights; hasLeft: boolean };

export type InviteRow = {
  hash: string;
  adminId: bigint;
  date: number;
  title?: string;
  expireDate?: number;
  usageLimit?: number;
  needsRequest?: boolean;
  isPermanent?: boolean;
  isRevoked?: boolean;
  users: Map<bigint, number>;
};

/** Basic groups, supergroups and channels. */
export type GroupRow = {
  key: PeerKey;
  id: bigint;
  accessHash: bigint;
  isChannel: boolean;
  isBroadcast: boolean;
  isForum: boolean;
  title: string;
  about: string;
  date: number;
  creatorId: bigint;
  photoIds: bigint[];
  usernames: UsernameRow[];
  members: Map<bigint, MemberRow>;
  bans: Map<PeerKey, BanRow>;
  requests: Map<bigint, { date: number; link?: string }>;
  invites: InviteRow[];
  defaultRights?: Api.ChatBannedRights;
  reactions: Api.TypeChatReactions;
  linkedId?: bigint;
  migratedTo?: bigint;
  migratedFrom?: { chatId: bigint; maxId: number };
  hasSignatures?: boolean;
  hidesPrehistory?: boolean;
  hidesMembers?: boolean;
  needsJoinToSend?: boolean;
  needsJoinRequest?: boolean;
  protectsContent?: boolean;
  isVerified?: boolean;
  slowModeSeconds?: number;
  callId?: bigint;
  /** Somebody is in that call. */
  hasCallers?: boolean;
  pinnedTopics: number[];
};

export type BallotRow = {
  votes: Map<bigint, { options: Uint8Array[]; date: number }>;
  /** Only a quiz has right answers. */
  correct: Uint8Array[];
  solution?: string;
  solutionEntities?: Api.TypeMessageEntity[];
};

export type ReactionRow = {
  peer: PeerKey;
  reaction: Api.TypeReaction;
  date: number;
  isBig: boolean;
  isUnread: boolean;
};

/** One message, whatever number of boxes it lies in. */
export type MessageRow = {
  uid: number;
  /** The group or channel; in a private chat the user it was sent to. */
  to: PeerKey;
  /** Who is shown as its author: a user, or a channel that speaks for itself. */
  from: PeerKey;
  senderId: bigint;
  date: number;
  text: string;
  entities?: Api.TypeMessageEntity[];
  media?: Api.TypeMessageMedia;
  ballot?: BallotRow;
  action?: Api.TypeMessageAction;
  /** What a bill is for, by its name in the shop. */
  goods?: string;
  /** Shown once the bill has been paid. */
  hiddenMedia?: Api.TypeMessageMedia;
  /** What a receipt is for. */
  order?: OrderRow;
  replyToUid?: number;
  quote?: { text: string; entities?: Api.TypeMessageEntity[] };
  storyReply?: { userId: bigint; storyId: number };
  /** The message that began the thread: the first of a chain of replies, or the one that opened the forum topic. */
  threadUid?: number;
  forward?: Api.MessageFwdHeader;
  viaBotId?: bigint;
  markup?: Api.TypeReplyMarkup;
  groupedId?: bigint;
  editDate?: number;
  postAuthor?: string;
  views?: number;
  /** Whoever comes again counts once. */
  viewers?: Set<bigint>;
  forwards?: number;
  isPinned?: boolean;
  /** Who has pinned it in a private chat without the other. */
  pinnedAloneBy?: Set<bigint>;
  isSilent?: boolean;
  fromScheduled?: boolean;
  reactions: ReactionRow[];
  mentioned: Set<bigint>;
  /** Who has not yet listened, or not yet seen being mentioned. */
  unreadContent: Set<bigint>;
  ids: Map<BoxKey, number>;
  /** The copy of a channel post in its discussion group. */
  discussionUid?: number;
  /** The channel post that a message of a discussion group copies. */
  postUid?: number;
};

export type MessagePlaces = Pick<MessageRow, 'to' | 'ids'>;

export type ScheduledRow = { id: number; userId: bigint; message: MessageRow; sendAt: number };

export type DialogRow = {
  userId: bigint;
  peer: PeerKey;
  readInbox: number;
  readOutbox: number;
  /** When the reader got how far, in groups that tell their members. */
  readings?: { maxId: number; date: number }[];
  isPinned?: boolean;
  /** Pinned chats stand in the order of this number, highest first. */
  pinOrder?: number;
  isMarkedUnread?: boolean;
  folderId: number;
  draft?: Api.DraftMessage;
  topicDrafts: Map<number, Api.DraftMessage>;
  topicReads: Map<number, number>;
  showsForumAsMessages?: boolean;
  sendAs?: PeerKey;
};

export type TopicRow = {
  id: number;
  channelId: bigint;
  title: string;
  iconColor: number;
  iconEmojiId?: bigint;
  date: number;
  from: PeerKey;
  isClosed?: boolean;
  isHidden?: boolean;
};

export type AuthorizationRow = {
  id: number;
  userId: bigint;
  hash: bigint;
  dateCreated: number;
  dateActive: number;
  isUnconfirmed?: boolean;
  refusesCalls?: boolean;
  refusesSecretChats?: boolean;
  device: { model: string; platform: string; systemVersion: string; appVersion: string };
  /** For devices that are only made up, and listed like the others. */
  place?: { ip: string; country: string; region: string };
};

/** The box's place in its sequence. */
export type BoxRow = { lastId: number; pts: number };

/** A change that moved the sequence on, kept for those who were away. Messages look different to each reader. */
export type EventRow = { box: BoxKey; pts: number; ptsCount: number; date: number; change: Change };

export type Change = { kind: 'new' | 'edit'; uid: number } | { kind: 'other'; update: Api.TypeUpdate };

export type StickerSetRow = {
  set: Api.StickerSet;
  packs: Api.StickerPack[];
  documentIds: bigint[];
  /** Sets that clients ask for by purpose, such as "AnimatedEmoji". */
  purpose?: string;
  /** Still pictures by emoji, where the stickers stand for reactions. */
  stills?: Record<string, bigint>;
};

export type StoryRow = {
  id: number;
  peer: PeerKey;
  date: number;
  expireDate: number;
  caption?: string;
  media: Api.TypeMessageMedia;
  areas?: Api.TypeMediaArea[];
  isPinned?: boolean;
  isDeleted?: boolean;
  /** Travels without its contents until somebody opens it. */
  isSkipped?: boolean;
  isEdited?: boolean;
  /** Nobody may pass it on. */
  isProtected?: boolean;
  forward?: Api.StoryFwdHeader;
  privacy: Api.TypePrivacyRule[];
  views: Map<bigint, { date: number; reaction?: Api.TypeReaction }>;
};

/** A folder that its owner shares by a link. */
export type ChatlistRow = { slug: string; ownerId: bigint; folderId: number; title: string; peers: PeerKey[] };

export type GiftCodeRow = {
  months: number;
  date: number;
  from: PeerKey;
  /** Nobody else can use it. */
  toId?: bigint;
  usedAt?: number;
  /** It was won: where the giveaway stands in the chat of the giver. */
  giveawayMessageId?: number;
};
