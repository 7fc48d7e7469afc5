import type { LimitName } from '../../shared/constants';
import type {
  AudioOrigin,
  ChatCreationProgress,
  FocusDirection,
  GlobalSearchContent,
  ManagementProgress,
  ManagementScreens,
  MediaViewerOrigin,
  NewChatMembersProgress,
  PaymentStep,
  ProfileEditProgress,
  SettingsScreens,
  StoryViewerOrigin,
} from '../../shared/enums';
import type {
  AppAttachBot,
  AppAttachMenuPeerType,
  AppAttachment,
  AppBoostStatus,
  AppChannelStatistics,
  AppChatFolder,
  AppChatlistPreview,
  AppContact,
  AppGeoPoint,
  AppGiftCodeInfo,
  AppGroupStatistics,
  AppInlineBotResult,
  AppInputReplyInfo,
  AppInviteImporter,
  AppInviteLink,
  AppInvitePreview,
  AppMessageEntity,
  AppMyBoost,
  AppNewPoll,
  AppPaymentForm,
  AppPaymentInvoice,
  AppPaymentReceipt,
  AppPhoneCall,
  AppPostStatistics,
  AppPremiumPromo,
  AppPublicForward,
  AppReaction,
  AppShippingOption,
  AppSticker,
  AppStoryView,
  AppTemporaryPassword,
  AppVideo,
  AppWebDocument,
  AppWebPage,
} from '../../shared/types';
import type { ActionCall } from '../actionPayloads';

export type MessageListType = 'thread' | 'pinned' | 'scheduled';

export interface MessageListEntry {
  chatId: string;
  threadId: number;
  type: MessageListType;
}

/** What one tab alone knows of a thread. */
export interface TabThread {
  /** The ids on screen, ascending. */
  viewportIds?: number[];
  scrollOffset?: number;
  /** Where to return to after jumps to replied messages, the latest last. */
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

/** A message as the composer hands it over for sending. */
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

export interface InlineBotData {
  id: string;
  query: string;
  /** Empty when no further page is known. */
  offset?: string;
  switchPm?: { text: string; startParam: string };
  switchWebview?: { text: string; url: string };
  canLoadMore: boolean;
  results: AppInlineBotResult[];
  /** Milliseconds since the epoch until which the results may be used again. */
  cacheTime: number;
  help?: string;
  isGallery?: boolean;
}

export interface SearchResults<Id> {
  foundIds?: Id[];
  totalCount?: number;
  nextOffsetId?: number;
}

export type SharedMediaType = 'media' | 'documents' | 'links' | 'audio' | 'voice';
export type GlobalSearchType = SharedMediaType | 'text';

export interface FoundPeers {
  chatIds?: string[];
  userIds?: string[];
}

export interface GlobalSearch {
  query?: string;
  date?: number;
  /** Set while only one chat is searched. */
  chatId?: string;
  currentContent?: GlobalSearchContent;
  isClosing?: boolean;
  fetchingStatus?: { chats?: boolean; messages?: boolean };
  localResults?: FoundPeers;
  globalResults?: FoundPeers;
  /** Messages are named by chat id and message id, joined by an underscore. */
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

export interface ManagementState {
  isActive?: boolean;
  nextScreen?: ManagementScreens;
  checkedUsername?: string;
  isUsernameAvailable?: boolean;
  error?: string;
  invites?: AppInviteLink[];
  revokedInvites?: AppInviteLink[];
  editingInvite?: AppInviteLink;
  inviteInfo?: {
    invite: AppInviteLink;
    importers?: AppInviteImporter[];
    requesters?: AppInviteImporter[];
  };
}

export interface StoryViewModal {
  storyId: number;
  views?: AppStoryView[];
  nextOffset?: string;
  isLoading?: boolean;
}

export interface StoryViewerState {
  peerId?: string;
  storyId?: number;
  isSinglePeer?: boolean;
  isSingleStory?: boolean;
  /** Steps through the stories of the profile. */
  isPrivate?: boolean;
  isArchive?: boolean;
  origin?: StoryViewerOrigin;
  isMuted: boolean;
  isRibbonShown: boolean;
  isArchivedRibbonShown?: boolean;
  lastViewedByPeerIds?: Record<string, number>;
  viewModal?: StoryViewModal;
  isPrivacyModalOpen?: boolean;
  isStealthModalOpen?: boolean;
}

export interface MediaViewerState {
  chatId?: string;
  threadId?: number;
  /** A message's id or, beside `avatarOwnerId`, the place of a profile photo. */
  mediaId?: number;
  avatarOwnerId?: string;
  profilePhotoIndex?: number;
  origin?: MediaViewerOrigin;
  isHidden?: boolean;
  volume: number;
  playbackRate: number;
  isMuted: boolean;
}

export interface AudioPlayerState {
  chatId?: string;
  threadId?: number;
  messageId?: number;
  origin?: AudioOrigin;
  volume: number;
  playbackRate: number;
  isPlaybackRateActive?: boolean;
  isMuted: boolean;
}

export type InputInvoice = { isExtendedMedia?: boolean } & (
  | { chatId: string; messageId: number; slug?: undefined }
  | { slug: string; chatId?: undefined; messageId?: undefined }
);

export interface PaymentError {
  message?: string;
  field?: string;
  description?: string;
}

export type PaymentStatus = 'cancelled' | 'pending' | 'paid' | 'failed';

export interface PaymentState extends Partial<AppPaymentForm> {
  inputInvoice?: InputInvoice;
  isPaymentModalOpen?: boolean;
  /** The invoice pays for hidden media of a message. */
  isExtendedMedia?: boolean;
  status?: PaymentStatus;
  step?: PaymentStep;
  invoice?: AppPaymentInvoice;
  requestId?: string;
  shippingOptions?: AppShippingOption[];
  stripeCredentials?: { type: string; id: string };
  smartGlocalCredentials?: { type: string; token: string };
  temporaryPassword?: AppTemporaryPassword;
  confirmPaymentUrl?: string;
  receipt?: AppPaymentReceipt & { photo?: AppWebDocument; text?: string; title?: string };
  error?: PaymentError;
}

/** A toast. */
export interface AppNotification {
  localId: string;
  message: string;
  title?: string;
  className?: string;
  action?: ActionCall | ActionCall[];
  /** Without it the toast has no button. */
  actionText?: string;
  duration?: number;
}

export interface ErrorDialog {
  message: string;
  /** The message is a code of the server, not a text. */
  hasErrorKey?: boolean;
  isSlowMode?: boolean;
  textParams?: Record<string, string>;
}

export interface ContactRequestDialog {
  phoneNumber: string;
  firstName: string;
  lastName?: string;
}

export type AppDialog = ErrorDialog | AppInvitePreview | ContactRequestDialog;

export interface EmojiInteraction {
  id: number;
  animatedEffect: string;
  x?: number;
  y?: number;
  startSize?: number;
  isReversed?: boolean;
  /** Only when the other side started it. */
  messageId?: number;
}

export type ReactionPickerState = { position?: { x: number; y: number } } & (
  | { chatId: string; messageId?: number; storyPeerId?: undefined; storyId?: undefined; sendAsMessage?: undefined }
  | { storyPeerId: string; storyId: number; sendAsMessage?: boolean; chatId?: undefined; messageId?: undefined }
);

export interface PostForwards {
  publicForwards?: number;
  publicForwardsData?: AppPublicForward[];
  nextOffset?: string;
}

export interface PostStatisticsState extends AppPostStatistics, PostForwards {
  viewsCount?: number;
  forwardsCount?: number;
  reactionsCount?: number;
}

export interface StatisticsState {
  byChatId: Record<string, AppChannelStatistics | AppGroupStatistics>;
  currentMessageId?: number;
  currentMessage?: PostStatisticsState;
  currentStoryId?: number;
  currentStory?: PostStatisticsState;
}

export interface ChatTranslationRequest {
  toLanguage?: string;
  /** Languages of single messages, by message id. */
  manualMessages?: Record<number, string>;
}

export type ProfileTabType =
  SharedMediaType | 'stories' | 'storiesArchive' | 'members' | 'commonChats' | 'similarChannels';

/** A step for the folder editor, asked for from outside the settings. */
export type FoldersAction = { type: 'editFolder'; payload: AppChatFolder } | { type: 'setFolderId'; payload: number };

export interface OpenWebApp {
  url: string;
  botId: string;
  buttonText: string;
  queryId?: string;
  replyInfo?: AppInputReplyInfo;
  /** Of the invoice that the application asked to open. */
  slug?: string;
}

/** What belongs to one browser tab or window. */
export interface TabState {
  id: number;
  /** This tab runs the connection to the server. */
  isMasterTab: boolean;
  isInactive?: boolean;
  isBlurred?: boolean;
  shouldInit: boolean;
  canInstall?: boolean;
  uiReadyState: 0 | 1 | 2;
  /** Waits until this tab has become the master. */
  multitabNextAction?: ActionCall;

  // Columns

  isLeftColumnShown: boolean;
  isChatInfoShown: boolean;
  isStatisticsShown?: boolean;
  nextProfileTab?: ProfileTabType;
  nextSettingsScreen?: SettingsScreens;
  nextFoldersAction?: FoldersAction;
  shareFolderScreen?: { folderId: number; isFromSettings?: boolean; url?: string; isLoading?: boolean };
  /** The place of the selected folder's tab; 0 shows all chats. */
  activeChatFolder: number;
  forumPanelChatId?: string;
  createTopicPanel?: { chatId: string; isLoading?: boolean };
  editTopicPanel?: { chatId: string; topicId: number; isLoading?: boolean };
  shouldSkipHistoryAnimations?: boolean;

  // Message lists

  /** A stack: the last one is open. */
  messageLists: MessageListEntry[];
  tabThreads: Record<string, Record<number, TabThread>>;
  loadingThread?: { loadingChatId: string; loadingMessageId: number };
  focusedMessage?: FocusedMessage;
  selectedMessages?: SelectedMessages;
  forwardMessages: ForwardMessages;
  contentToBeScheduled?: OutgoingContent;
  requestedDraft?: { chatId?: string; text: string; files?: File[]; filter?: AppAttachMenuPeerType[] };
  webPagePreview?: AppWebPage;
  activeDownloads: { byChatId: Record<string, ActiveDownloads> };
  requestedTranslations: { byChatId: Record<string, ChatTranslationRequest> };
  /** Reactions whose effect plays, by the key of the message or story that shows it. */
  activeReactions: Record<string, AppReaction[]>;
  activeEmojiInteractions?: EmojiInteraction[];
  reactionPicker?: ReactionPickerState;
  pollResults: {
    chatId?: string;
    messageId?: number;
    voters?: Record<string, string[]>;
    offsets?: Record<string, string>;
  };

  // Search

  globalSearch: GlobalSearch;
  userSearch: { query?: string; fetchingStatus?: boolean; localUserIds?: string[]; globalUserIds?: string[] };
  localTextSearch: { byChatThreadKey: Record<string, LocalTextSearch> };
  localMediaSearch: { byChatThreadKey: Record<string, LocalMediaSearch> };
  stickerSearch: { query?: string; hash?: string; resultIds?: string[] };
  gifSearch: { query?: string; offset?: string; results?: AppVideo[] };
  /** False stands for a name that is known to be no inline bot's. */
  inlineBots: { isLoading: boolean; byUsername: Record<string, InlineBotData | false> };

  // Management and profile

  management: { progress?: ManagementProgress; byChatId: Record<string, ManagementState> };
  profileEdit?: {
    progress: ProfileEditProgress;
    checkedUsername?: string;
    isUsernameAvailable?: boolean;
    error?: string;
  };
  chatCreation?: { progress: ChatCreationProgress; error?: string };
  newChatMembersProgress: NewChatMembersProgress;
  statistics: StatisticsState;
  boostStatistics?: {
    chatId: string;
    boostStatus?: AppBoostStatus;
    /** When each booster's boost ends, by user id. */
    boosters?: Record<string, number>;
    boosterIds?: string[];
    count?: number;
    nextOffset?: string;
    isLoadingBoosters?: boolean;
  };

  // Players, viewers, calls

  storyViewer: StoryViewerState;
  mediaViewer: MediaViewerState;
  audioPlayer: AudioPlayerState;
  isCallPanelVisible?: boolean;
  ratingPhoneCall?: AppPhoneCall;

  // Toasts, dialogs and everything else that opens over the page

  notifications: AppNotification[];
  /** A stack: the last one is shown. */
  dialogs: AppDialog[];
  payment: PaymentState;
  pollModal: { isOpen: boolean; isQuiz?: boolean };
  newContact?: { userId?: string; isByPhoneNumber?: boolean };
  safeLinkModalUrl?: string;
  /** Unix time. */
  historyCalendarSelectedAt?: number;
  mapModal?: { point: AppGeoPoint; zoom?: number };
  reactorModal?: { chatId: string; messageId: number };
  seenByModal?: { chatId: string; messageId: number };
  chatLanguageModal?: { chatId: string; messageId?: number; activeLanguage?: string };
  chatlistModal?: {
    invite?: AppChatlistPreview;
    removal?: { folderId: number; suggestedPeerIds: string[] };
  };
  /** The folder whose deletion has to be confirmed. */
  deleteFolderDialogModal?: number;
  inviteViaLinkModal?: { chatId: string; restrictedUserIds: string[] };
  limitReachedModal?: { limit: LimitName };
  openedStickerSetShortName?: string;
  openedCustomEmojiSetIds?: string[];
  openedGame?: { url: string; chatId: string; messageId: number };
  confetti?: { lastConfettiTime: number; top?: number; left?: number; width?: number; height?: number };
  premiumModal?: {
    isOpen?: boolean;
    isClosing?: boolean;
    promo: AppPremiumPromo;
    initialSection?: string;
    fromUserId?: string;
    toUserId?: string;
    isGift?: boolean;
    monthsAmount?: number;
    isSuccess?: boolean;
  };
  giftPremiumModal?: { isOpen?: boolean; forUserId?: string; monthlyCurrency?: string; monthlyAmount?: string };
  boostModal?: { chatId: string; boostStatus?: AppBoostStatus; myBoosts?: AppMyBoost[] };
  giftCodeModal?: { slug: string; info: AppGiftCodeInfo; message?: { chatId: string; messageId: number } };
  webApp?: OpenWebApp;
  urlAuth?: {
    url: string;
    button?: { chatId: string; messageId: number; buttonId: number };
    request?: { domain: string; botId: string; shouldRequestWriteAccess?: boolean };
  };
  botTrustRequest?: {
    botId: string;
    type: 'game' | 'webApp' | 'botApp';
    shouldRequestWriteAccess?: boolean;
    onConfirm?: ActionCall;
  };
  requestedAttachBotInstall?: { bot: AppAttachBot; onConfirm?: ActionCall };
  requestedAttachBotInChat?: { bot: AppAttachBot; filter: AppAttachMenuPeerType[]; startParam?: string };
}
