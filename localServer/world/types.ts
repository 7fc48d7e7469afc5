import type { CardToken } from '../payments/cards';
import type { Api } from '../schema';

/** The id of a user, basic group or channel as text, such as "user:5", so that it can be the key of a map. */
export type PeerKey = `${'user' | 'chat' | 'channel'}:${bigint}`;

/** Message ids are counted in boxes. Each channel has one, and each user has one for private chats and basic groups. */
export type BoxKey = PeerKey;

export type UserRow = {
  id: bigint;
  accessHash: bigint;
  /** The data centre where the user has to sign in. */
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
  /** Whether the account answers every message by itself. */
  isChatty?: boolean;
  /** Whether the user is online without a device, such as somebody who speaks in a voice chat by themselves. */
  isAlwaysOnline?: boolean;
  botInfo?: Api.BotInfo;
  /** The placeholder in the message input after somebody has typed the name of an inline bot. */
  inlinePlaceholder?: string;
  emojiStatus?: Api.TypeEmojiStatus;
  color?: number;
  /** 0 while the user is online. */
  lastSeen: number;
};

export type UsernameRow = { name: string; isActive: boolean; isEditable: boolean };

/** Data that only the user's own devices see. */
export type AccountRow = {
  userId: bigint;
  password?: PasswordRow;
  contacts: Map<bigint, { firstName: string; lastName: string; photoId?: bigint }>;
  /** Contacts without an account, by phone number. */
  awaited?: Map<string, { firstName: string; lastName: string }>;
  closeFriends: Set<bigint>;
  blocked: Map<PeerKey, number>;
  blockedFromStories: Map<PeerKey, number>;
  privacy: Map<string, Api.TypePrivacyRule[]>;
  /** The keys are "users", "chats", "broadcasts", a peer, or a peer with one of its topics. */
  notify: Map<string, Api.PeerNotifySettings>;
  folders: FolderRow[];
  installedSets: bigint[];
  favedStickers: bigint[];
  recentStickers: bigint[];
  savedGifs: bigint[];
  /** Emoji, or ids of custom emoji. */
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
  /** The shipping details of the latest order. */
  orderInfo?: Api.PaymentRequestedInfo;
  savedCards?: SavedCardRow[];
  websites?: WebsiteRow[];
  /** By bot: whether the user has added it to the menus or removed it. */
  attachBots?: Map<bigint, boolean>;
  /** The documents of the wallpapers that the user has uploaded, by name. */
  wallPapers?: Map<string, bigint>;
};

/** A website where the user has signed in by way of a bot. */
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

/** `null` stands for the list of all chats, which users can move among their folders. */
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

/** A basic group, supergroup or channel. */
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
  /** Whether somebody is in the voice chat. */
  hasCallers?: boolean;
  pinnedTopics: number[];
};

export type BallotRow = {
  votes: Map<bigint, { options: Uint8Array[]; date: number }>;
  /** The options that are right. Only quizzes have any. */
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

/** What somebody ordered by an invoice. */
export type OrderRow = {
  prices: Api.LabeledPrice[];
  currency: string;
  info?: Api.PaymentRequestedInfo;
  shipping?: Api.ShippingOption;
  tipAmount: bigint;
  cardTitle: string;
};

/** A message. It is stored once, even if it is in many boxes. */
export type MessageRow = {
  uid: number;
  /** The group or channel, or the user who gets the message in a private chat. */
  to: PeerKey;
  /** The author who is shown: a user or a channel. */
  from: PeerKey;
  senderId: bigint;
  date: number;
  text: string;
  entities?: Api.TypeMessageEntity[];
  media?: Api.TypeMessageMedia;
  ballot?: BallotRow;
  action?: Api.TypeMessageAction;
  /** The goods of an invoice, by their name in the shop. */
  goods?: string;
  /** Media that is shown after the invoice was paid. */
  hiddenMedia?: Api.TypeMessageMedia;
  /** The order of a receipt. */
  order?: OrderRow;
  replyToUid?: number;
  quote?: { text: string; entities?: Api.TypeMessageEntity[] };
  storyReply?: { userId: bigint; storyId: number };
  /** The first message of the thread: the one that began a chain of replies, or that opened the forum topic. */
  threadUid?: number;
  forward?: Api.MessageFwdHeader;
  viaBotId?: bigint;
  markup?: Api.TypeReplyMarkup;
  groupedId?: bigint;
  editDate?: number;
  postAuthor?: string;
  views?: number;
  /** People who have seen the post. Each counts once. */
  viewers?: Set<bigint>;
  forwards?: number;
  isPinned?: boolean;
  /** People who have pinned the message only for themselves in a private chat. */
  pinnedAloneBy?: Set<bigint>;
  isSilent?: boolean;
  fromScheduled?: boolean;
  reactions: ReactionRow[];
  mentioned: Set<bigint>;
  /** People who have not yet played the voice message, or not yet seen that the message mentions them. */
  unreadContent: Set<bigint>;
  ids: Map<BoxKey, number>;
  /** The copy of this channel post in the discussion group. */
  discussionUid?: number;
  /** The channel post of which this message in a discussion group is a copy. */
  postUid?: number;
};

export type MessagePlaces = Pick<MessageRow, 'to' | 'ids'>;

export type ScheduledRow = { id: number; userId: bigint; message: MessageRow; sendAt: number };

export type DialogRow = {
  userId: bigint;
  peer: PeerKey;
  readInbox: number;
  readOutbox: number;
  /** When the user has read up to which message. Small groups show this to their members. */
  readings?: { maxId: number; date: number }[];
  isPinned?: boolean;
  /** Pinned chats are sorted by this number, highest first. */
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
  /** The location of a made-up device, which only appears in the list of devices. */
  place?: { ip: string; country: string; region: string };
};

/** `pts` is the latest place in the sequence of the box. */
export type BoxRow = { lastId: number; pts: number };

/**
 * A change with a place in a sequence, stored for devices that are offline. It refers to messages by id, since each
 * reader sees them differently.
 */
export type EventRow = { box: BoxKey; pts: number; ptsCount: number; date: number; change: Change };

export type Change = { kind: 'new' | 'edit'; uid: number } | { kind: 'other'; update: Api.TypeUpdate };

export type StickerSetRow = {
  set: Api.StickerSet;
  packs: Api.StickerPack[];
  documentIds: bigint[];
  /** The purpose by which clients ask for the set, such as "AnimatedEmoji". */
  purpose?: string;
  /** Still pictures of reactions, by emoji. */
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
  /** Whether lists contain the story only in outline, without its media. */
  isSkipped?: boolean;
  isEdited?: boolean;
  /** Whether forwarding is forbidden. */
  isProtected?: boolean;
  forward?: Api.StoryFwdHeader;
  privacy: Api.TypePrivacyRule[];
  views: Map<bigint, { date: number; reaction?: Api.TypeReaction }>;
};

/** A folder that its owner has shared by a link. */
export type ChatlistRow = { slug: string; ownerId: bigint; folderId: number; title: string; peers: PeerKey[] };

export type GiftCodeRow = {
  months: number;
  date: number;
  from: PeerKey;
  /** The only person who can use the code, if there is one. */
  toId?: bigint;
  usedAt?: number;
  /** For a gift code that somebody has won: the message of the giveaway, in the chat that gave it. */
  giveawayMessageId?: number;
};
