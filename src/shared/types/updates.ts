import type { AppBotMenuButton } from './bots';
import type {
  AppGroupCall,
  AppGroupCallConnectionData,
  AppGroupCallConnectionState,
  AppGroupCallParticipant,
  AppPhoneCall,
  AppPhoneCallMediaState,
} from './calls';
import type { AppChat, AppChatFolder, AppChatFullInfo, AppChatMember, AppTypingStatus } from './chats';
import type { AppFormattedText } from './formattedText';
import type { AppExtendedMediaPreview, AppPhoto, AppStickerSet } from './media';
import type { AppDraft, AppMessage, AppMessageContent, AppPoll, AppPollResults, AppThreadInfo } from './messages';
import type { AppEmojiStatus } from './peers';
import type { AppReaction, AppReactions } from './reactions';
import type { AppNotifyPeerType, AppPrivacyKey, AppPrivacyRules, SessionData } from './settings';
import type { AppStealthMode, AppStory } from './stories';
import type { AppUser, AppUserFullInfo, AppUserStatus } from './users';

type NoFields = Record<never, never>;

export type AppConnectionState = 'connectionStateConnecting' | 'connectionStateBroken' | 'connectionStateReady';

export type AppAuthorizationState =
  | 'authorizationStateWaitPhoneNumber'
  | 'authorizationStateWaitCode'
  | 'authorizationStateWaitPassword'
  | 'authorizationStateWaitRegistration'
  | 'authorizationStateWaitQrCode'
  | 'authorizationStateReady';

export interface AppError {
  message: string;
  isSlowMode?: boolean;
  /** `message` is a key of the server for which the page has a text. */
  hasErrorKey?: boolean;
}

/** Changes only a read position of a thread: that of the user, or that of the others. */
export interface AppThreadReadMark {
  chatId: string;
  threadId: number;
  lastReadInboxMessageId?: number;
  lastReadOutboxMessageId?: number;
}

interface NotifyException {
  chatId: string;
  isMuted: boolean | undefined;
  isSilent?: boolean;
  shouldShowPreviews?: boolean;
  muteUntil?: number;
}

/**
 * All updates by their names.
 *
 * Partial records are merged into the stored ones: a field with the
 * value `undefined` removes the stored value, a missing field keeps it.
 */
export interface AppUpdatesByName {
  // Connection, session and sign-in

  updateApiReady: NoFields;
  updateConnectionState: { connectionState: AppConnectionState };
  /** This release doesn't know the keys of the servers. */
  updateServerUnknown: NoFields;
  updateSession: { sessionData?: SessionData; userId?: string };
  updateAuthorizationState: {
    authorizationState: AppAuthorizationState;
    isCodeViaApp?: boolean;
    hint?: string;
    noReset?: boolean;
    qrCode?: { token: string; expires: number };
  };
  updateAuthorizationError: { message: string };
  updateWebAuthTokenFailed: NoFields;
  updateCurrentUser: { currentUser: AppUser; currentUserFullInfo?: AppUserFullInfo };
  /** The server's time minus the local time, in seconds. */
  updateServerTimeOffset: { serverTimeOffset: number };
  updateFetchingDifference: { isFetching: boolean };
  requestSync: NoFields;
  /** The unread counts of this chat have to be loaded from the server. */
  requestChatUpdate: { id: string };
  error: { error: AppError };
  updateTwoFaStateWaitCode: { length: number };
  updateTwoFaError: { message: string };

  // Messages

  newMessage: {
    id: number;
    chatId: string;
    message: AppMessage;
    shouldForceReply?: boolean;
    wasDrafted?: boolean;
  };
  updateMessage: { id: number; chatId: string; message: Partial<AppMessage>; shouldForceReply?: boolean };
  newScheduledMessage: { id: number; chatId: string; message: AppMessage; wasDrafted?: boolean };
  updateScheduledMessage: { id: number; chatId: string; message: Partial<AppMessage> };
  updateMessageSendSucceeded: { chatId: string; localId: number; message: AppMessage };
  updateScheduledMessageSendSucceeded: { chatId: string; localId: number; message: AppMessage };
  updateMessageSendFailed: { chatId: string; localId: number; error: string };
  /**
   * Without a `chatId`, the messages are in private chats or basic groups, whose messages share one sequence of ids.
   */
  deleteMessages: { ids: number[]; chatId?: string };
  deleteScheduledMessages: { ids: number[]; chatId: string };
  deleteHistory: { chatId: string };
  deleteProfilePhotos: { ids: string[]; chatId: string };
  updateCommonBoxMessages: { ids: number[]; messageUpdate: Partial<AppMessage> };
  updateChannelMessages: { channelId: string; ids: number[]; messageUpdate: Partial<AppMessage> };
  updateMessageReactions: { id: number; chatId: string; reactions: AppReactions };
  updateMessageExtendedMedia: { id: number; chatId: string } & (
    | { media: AppMessageContent; preview?: undefined }
    | { preview: AppExtendedMediaPreview; media?: undefined }
  );
  updateMessagePoll: { pollId: string; pollUpdate: AppPoll | { results: AppPollResults } };
  updateMessagePollVote: { pollId: string; peerId: string; options: string[] };
  updatePinnedIds: { chatId: string; messageIds: number[]; isPinned?: boolean };
  updateThreadInfos: { threadInfoUpdates: (AppThreadInfo | AppThreadReadMark)[] };
  updateServiceNotification: { message: AppMessage };
  updateTranscribedAudio: { transcriptionId: string; text: string; isPending?: boolean };
  updateMessageTranslations: {
    chatId: string;
    messageIds: number[];
    translations: AppFormattedText[];
    toLanguageCode: string;
  };
  updateStartEmojiInteraction: {
    id: string;
    emoji: string;
    messageId: number;
    interaction: { timestamps: number[] };
  };
  draftMessage: { chatId: string; threadId?: number; draft?: AppDraft };
  resetMessages: { id: string };

  // Chats, folders and notification settings

  updateChat: { id: string; chat: Partial<AppChat>; newProfilePhoto?: AppPhoto; noTopChatsRequest?: boolean };
  updateChatInbox: { id: string; chat: Pick<AppChat, 'lastReadInboxMessageId' | 'unreadCount'> };
  updateChatJoin: { id: string };
  updateChatLeave: { id: string };
  updateChatListType: { id: string; folderId?: number };
  updateChatMembers: { id: string } & (
    | { replacedMembers: AppChatMember[]; addedMember?: undefined; deletedMemberId?: undefined }
    | { addedMember: AppChatMember; replacedMembers?: undefined; deletedMemberId?: undefined }
    | { deletedMemberId: string; replacedMembers?: undefined; addedMember?: undefined }
  );
  updateChatPinned: { id: string; isPinned: boolean };
  updatePinnedChatIds: { ids: string[]; folderId?: number };
  updateChatTypingStatus: { id: string; threadId?: number; typingStatus?: AppTypingStatus };
  updateChatFullInfo: { id: string; fullInfo: Partial<AppChatFullInfo> };
  updatePendingJoinRequests: { chatId: string; recentRequesterIds: string[]; requestsPending: number };
  updateChatFolder: { id: number; folder?: AppChatFolder };
  updateChatFoldersOrder: { orderedIds: number[] };
  updateRecommendedChatFolders: { folders: AppChatFolder[] };
  updateTopic: { chatId: string; topicId: number };
  updateTopics: { chatId: string };
  updatePinnedTopic: { chatId: string; topicId: number; isPinned: boolean };
  updatePinnedTopicsOrder: { chatId: string; order: number[] };
  updateViewForumAsMessages: { chatId: string; isEnabled?: true };
  updateNotifyExceptions: NotifyException;
  updateTopicNotifyExceptions: NotifyException & { topicId: number };
  updateNotifySettings: { peerType: AppNotifyPeerType; isSilent?: boolean; shouldShowPreviews?: boolean };

  // Users, contacts, privacy and account

  updateUser: { id: string; user: Partial<AppUser>; fullInfo?: AppUserFullInfo };
  updateUserStatus: { userId: string; status: AppUserStatus };
  updateUserEmojiStatus: { userId: string; emojiStatus?: AppEmojiStatus };
  updateRequestUserUpdate: { id: string };
  deleteContact: { id: string };
  updateResetContactList: NoFields;
  updatePeerBlocked: { id: string; isBlocked: boolean; isBlockedFromStories: boolean };
  updatePrivacy: { key: AppPrivacyKey; rules: AppPrivacyRules };
  updateNewAuthorization: {
    hash: string;
    date?: number;
    device?: string;
    location?: string;
    isUnconfirmed?: boolean;
  };

  // Stickers, GIFs, reactions, configuration and bots. Updates
  // without fields mean that the list has to be loaded again.

  updateStickerSet: { id: string; stickerSet: Partial<AppStickerSet> };
  updateStickerSets: NoFields;
  updateStickerSetsOrder: { order: string[]; isCustomEmoji?: boolean };
  updateMoveStickerSetToTop: { isCustomEmoji?: boolean; id: string };
  updateFavoriteStickers: NoFields;
  updateRecentStickers: NoFields;
  updateSavedGifs: NoFields;
  updateRecentReactions: NoFields;
  updateRecentEmojiStatuses: NoFields;
  updateConfig: NoFields;
  updateAttachMenuBots: NoFields;
  updateBotMenuButton: { botId: string; button: AppBotMenuButton };
  updateWebViewResultSent: { queryId: string };

  // Calls

  updateGroupCall: { call: AppGroupCall };
  updateGroupCallChatId: { chatId: string; call: Pick<AppGroupCall, 'id' | 'accessHash'> };
  updateGroupCallConnection: { data: AppGroupCallConnectionData; presentation: boolean };
  updateGroupCallParticipants: {
    groupCallId: string;
    participants: AppGroupCallParticipant[];
    nextOffset?: string;
    /** Nobody else is in the voice chat. */
    isWholeList?: boolean;
  };
  updatePhoneCall: { call: AppPhoneCall };
  updatePhoneCallSignalingData: { callId: string; data: number[] };

  // Stories and payments

  updateStory: { peerId: string; story: AppStory };
  deleteStory: { peerId: string; storyId: number };
  updateReadStories: { peerId: string; lastReadId: number };
  updateSentStoryReaction: { peerId: string; storyId: number; reaction?: AppReaction };
  updateStealthMode: { stealthMode: AppStealthMode };
  /** `slug` is only set for invoices from links, `chatId` and `messageId` only for invoices in messages. */
  updatePaymentStateCompleted: { slug?: string; chatId?: string; messageId?: number; amount?: number };
  updatePaymentVerificationNeeded: { url: string };

  // Updates that the page itself creates

  /** Several `newMessage` updates in a row. */
  newMessages: { messages: AppUpdateOf<'newMessage'>[] };
  requestReconnectApi: NoFields;
  updateGroupCallConnectionState: {
    connectionState: AppGroupCallConnectionState;
    /** The user has joined the call on another device, so this client leaves it without a message. */
    isJoinedElsewhere?: boolean;
  };
  updateGroupCallLeavePresentation: NoFields;
  /** The microphone or the camera has stopped without an action of the user. */
  updateGroupCallStreamLost: { kind: 'audio' | 'video' };
  updateGroupCallStreams: {
    userId: string;
    hasAudioStream?: boolean;
    hasVideoStream?: boolean;
    hasPresentationStream?: boolean;
    amplitude?: number;
  };
  updatePhoneCallConnectionState: { connectionState: string };
  updatePhoneCallMediaState: AppPhoneCallMediaState;
}

export type AppUpdateName = keyof AppUpdatesByName;

export type AppUpdateOf<Name extends AppUpdateName> = { '@type': Name } & AppUpdatesByName[Name];

export type AppUpdate = { [Name in AppUpdateName]: AppUpdateOf<Name> }[AppUpdateName];
