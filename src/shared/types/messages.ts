import type { AppBotApp } from './bots';
import type { AppFormattedText, AppMessageEntity } from './formattedText';
import type {
  AppAudio,
  AppDocument,
  AppExtendedMediaPreview,
  AppPhoto,
  AppSticker,
  AppVideo,
  AppVoice,
  AppWebDocument,
} from './media';
import type { AppReactions, AppRecentReaction } from './reactions';

export interface AppContact {
  firstName: string;
  lastName: string;
  phoneNumber: string;
  /** "0" for people without an account. */
  userId: string;
}

export interface AppPollAnswer {
  text: string;
  /** The option's identifier as a text with one character per byte. */
  option: string;
}

export interface AppPollSummary {
  isPublic?: boolean;
  closed?: boolean;
  multipleChoice?: boolean;
  quiz?: boolean;
  question: string;
  closePeriod?: number;
  closeDate?: number;
  answers: AppPollAnswer[];
}

export interface AppPollAnswerVotes {
  isChosen?: boolean;
  isCorrect?: boolean;
  option: string;
  votersCount: number;
}

export interface AppPollResults {
  isMin?: boolean;
  totalVoters?: number;
  recentVoterIds?: string[];
  results?: AppPollAnswerVotes[];
  solution?: string;
  solutionEntities?: AppMessageEntity[];
}

export interface AppPoll {
  id: string;
  summary: AppPollSummary;
  results: AppPollResults;
}

/** A poll from the composer that is to be sent. */
export interface AppNewPoll {
  summary: AppPollSummary;
  quiz?: {
    correctAnswers: string[];
    solution?: string;
    solutionEntities?: AppMessageEntity[];
  };
}

export interface AppWebPage {
  id: number;
  url: string;
  displayUrl: string;
  type?: string;
  siteName?: string;
  title?: string;
  description?: string;
  duration?: number;
  photo?: AppPhoto;
  video?: AppVideo;
  document?: AppDocument;
  story?: { id: number; peerId: string };
}

export interface AppInvoice {
  title: string;
  text: string;
  photo?: AppWebDocument;
  receiptMsgId?: number;
  amount: number;
  currency: string;
  isTest?: boolean;
  extendedMedia?: AppExtendedMediaPreview;
}

export interface AppGeoPoint {
  long: number;
  lat: number;
  accessHash: string;
  accuracyRadius?: number;
}

export type AppLocation =
  | { type: 'geo'; geo: AppGeoPoint }
  | {
      type: 'venue';
      geo: AppGeoPoint;
      title: string;
      provider: string;
      address: string;
      venueId: string;
      venueType: string;
    }
  | { type: 'geoLive'; geo: AppGeoPoint; period: number; heading?: number };

export interface AppGame {
  id: string;
  accessHash: string;
  shortName: string;
  title: string;
  description: string;
  photo?: AppPhoto;
  document?: AppDocument;
}

export interface AppStoryData {
  id: number;
  peerId: string;
  isMention?: boolean;
}

export interface AppGiveaway {
  channelIds: string[];
  months: number;
  quantity: number;
  untilDate: number;
  countries?: string[];
  isOnlyForNewSubscribers?: boolean;
  prizeDescription?: string;
}

export interface AppGiveawayResults {
  months: number;
  untilDate: number;
  isOnlyForNewSubscribers?: boolean;
  launchMessageId: number;
  channelId: string;
  unclaimedCount: number;
  additionalPeersCount?: number;
  isRefunded?: boolean;
  prizeDescription?: string;
  winnerIds: string[];
  winnersCount: number;
}

export type AppMessageActionType =
  'chatCreate' | 'historyClear' | 'contactSignUp' | 'topicCreate' | 'suggestProfilePhoto' | 'other';

export interface AppMessageAction {
  /** A language key, or the whole text if the server has sent one. */
  text: string;
  type: AppMessageActionType;
  targetUserIds?: string[];
  targetChatId?: string;
  photo?: AppPhoto;
  amount?: number;
  currency?: string;
  giftCryptoInfo?: { currency: string; amount: string };
  isGiveaway?: boolean;
  slug?: string;
  translationValues?: string[];
  call?: { id: string; accessHash: string };
  phoneCall?: {
    isOutgoing: boolean;
    isVideo?: boolean;
    duration?: number;
  };
  score?: number;
  months?: number;
  topicEmojiIconId?: string;
  isTopicAction?: boolean;
  isUnclaimed?: boolean;
  pluralValue?: number;
}

/** Contains at most one kind of media (videos may have an alternative version), and a text if the kind allows it. */
export interface AppMessageContent {
  text?: AppFormattedText;
  photo?: AppPhoto;
  video?: AppVideo;
  altVideo?: AppVideo;
  document?: AppDocument;
  audio?: AppAudio;
  voice?: AppVoice;
  sticker?: AppSticker;
  contact?: AppContact;
  poll?: AppPoll;
  webPage?: AppWebPage;
  invoice?: AppInvoice;
  location?: AppLocation;
  game?: AppGame;
  storyData?: AppStoryData;
  giveaway?: AppGiveaway;
  giveawayResults?: AppGiveawayResults;
  action?: AppMessageAction;
}

export type AppKeyboardButton =
  | {
      type: 'command' | 'unsupported' | 'requestPhone' | 'buy' | 'game';
      text: string;
    }
  | { type: 'url' | 'simpleWebView' | 'webView'; text: string; url: string }
  | { type: 'callback'; text: string; data: string }
  | { type: 'requestPoll'; text: string; isQuiz?: boolean }
  | { type: 'receipt'; text: string; receiptMessageId: number }
  | { type: 'switchBotInline'; text: string; query: string; isSamePeer?: boolean }
  | { type: 'userProfile'; text: string; userId: string }
  | { type: 'urlAuth'; text: string; url: string; buttonId: number };

export type AppKeyboardButtons = AppKeyboardButton[][];

export interface AppForwardInfo {
  date: number;
  isImported?: boolean;
  isChannelPost: boolean;
  channelPostId?: number;
  isLinkedChannelPost?: boolean;
  fromChatId?: string;
  fromMessageId?: number;
  senderUserId?: string;
  hiddenUserName?: string;
  postAuthorTitle?: string;
}

export interface AppStoryReplyInfo {
  type: 'story';
  userId: string;
  storyId: number;
}

export interface AppMessageReplyInfo {
  type: 'message';
  replyToMsgId?: number;
  replyToTopId?: number;
  replyToPeerId?: string;
  quoteText?: AppFormattedText;
  isForumTopic?: boolean;
  isQuote?: boolean;
  replyFrom?: AppForwardInfo;
  replyMedia?: AppMessageContent;
}

export type AppReplyInfo = AppStoryReplyInfo | AppMessageReplyInfo;

/** The message or story to which a new message replies. */
export interface AppInputMessageReplyInfo {
  type: 'message';
  replyToMsgId: number;
  replyToTopId?: number;
  replyToPeerId?: string;
  quoteText?: AppFormattedText;
}

export type AppInputReplyInfo = AppStoryReplyInfo | AppInputMessageReplyInfo;

export type AppMessageSendingState = 'messageSendingStatePending' | 'messageSendingStateFailed';

export interface AppMessage {
  /** A whole number from the server, or a number with a fraction for local messages. */
  id: number;
  chatId: string;
  isOutgoing: boolean;
  content: AppMessageContent;
  date: number;
  senderId?: string;
  viewsCount?: number;
  forwardsCount?: number;
  isScheduled?: boolean;
  isFromScheduled?: boolean;
  isSilent?: boolean;
  isPinned?: boolean;
  reactions?: AppReactions;
  emojiOnlyCount?: number;
  replyInfo?: AppReplyInfo;
  forwardInfo?: AppForwardInfo;
  isEdited?: boolean;
  editDate?: number;
  isMediaUnread?: boolean;
  hasUnreadMention?: boolean;
  isMentioned?: boolean;
  /** Messages that were sent together have the same id here. */
  groupedId?: string;
  /** Set for photos and videos that were sent together. Songs and other files have a `groupedId`, but are no album. */
  isInAlbum?: boolean;
  inlineButtons?: AppKeyboardButtons;
  keyboardButtons?: AppKeyboardButtons;
  keyboardPlaceholder?: string;
  isKeyboardSingleUse?: boolean;
  isKeyboardSelective?: boolean;
  shouldHideKeyboardButtons?: boolean;
  isHideKeyboardSelective?: boolean;
  viaBotId?: string;
  postAuthorTitle?: string;
  isProtected?: boolean;
  isForwardingAllowed?: boolean;
  hasComments?: boolean;
  sendingState?: AppMessageSendingState;

  // Only the page sets the following fields. Records from the worker don't have them.

  /** The id of the local message that this one has replaced. */
  previousLocalId?: number;
  isDeleting?: boolean;
  /** Empty while the transcription is being requested. */
  transcriptionId?: string;
  isTranscriptionError?: boolean;
  /** When each member saw the message, by user id. */
  seenByDates?: Record<string, number>;
  /** The people who have reacted, as far as loaded. */
  reactors?: { nextOffset?: string; count: number; reactions: AppRecentReaction[] };
}

interface AppThreadCounters {
  messagesCount?: number;
  /** The newest message that is included in the `messagesCount` of the server. */
  lastCountedMessageId?: number;
  lastMessageId?: number;
  lastReadInboxMessageId?: number;
  lastReadOutboxMessageId?: number;
  recentReplierIds?: string[];
}

/** The comments of a channel post, as they are counted in the record of the post. */
export interface AppCommentsInfo extends AppThreadCounters {
  isCommentsInfo: true;
  /** The discussion group that holds the comments. */
  chatId?: string;
  originChannelId: string;
  originMessageId: number;
  /** Set after the thread was opened once. */
  threadId?: number;
}

/** The counters of a thread, in the chat that contains it. */
export interface AppMessageThreadInfo extends AppThreadCounters {
  isCommentsInfo: false;
  chatId: string;
  threadId: number;
  /** The channel of the post to which the comments belong. */
  fromChannelId?: string;
  fromMessageId?: number;
}

export type AppThreadInfo = AppCommentsInfo | AppMessageThreadInfo;

export interface AppDraft {
  text?: AppFormattedText;
  replyInfo?: AppInputMessageReplyInfo;
  date?: number;
  /** The draft hasn't been saved by the server yet. */
  isLocal?: boolean;
}

export interface AppSponsoredWebPage {
  url: string;
  siteName: string;
  photo?: AppPhoto;
}

export interface AppSponsoredMessage {
  /** Bytes as a text with one character per byte. */
  randomId: string;
  isBot?: boolean;
  text: AppFormattedText;
  expiresAt: number;
  isRecommended?: boolean;
  webPage?: AppSponsoredWebPage;
  isAvatarShown?: boolean;
  chatId?: string;
  chatInviteHash?: string;
  chatInviteTitle?: string;
  startParam?: string;
  channelPostId?: number;
  sponsorInfo?: string;
  additionalInfo?: string;
  buttonText?: string;
  botApp?: AppBotApp;
}
