/*
 * Defines the state from which the store starts, the state for a tab, and three presets for
 * animations and effects. The global state holds what is shared, such as users, chats, messages
 * and settings, and begins with an empty `byTabId`. The tab state holds what belongs to one view,
 * such as open lists, searches and players. Both are built once, when the module loads, and the
 * text size is picked for the platform at that moment.
 */
import { PLATFORM_IS_IOS, PLATFORM_IS_MACOS } from '../framework';
import {
  ANIMATION_LEVEL_DEFAULT,
  DARK_THEME_PATTERN_COLOR,
  DEFAULT_LANG_CODE,
  LIGHT_THEME_PATTERN_COLOR,
} from '../shared/constants';
import { NewChatMembersProgress } from '../shared/enums';
import type { GlobalState, PerformanceSettings, TabState } from './types';

/**
 * The full volume, from which both the media viewer and the audio player start.
 */
const DEFAULT_VOLUME = 1;
/**
 * Used twice: as the last rate in the global state and as the current rate in the tab state.
 */
const DEFAULT_PLAYBACK_RATE = 1;
/**
 * The size for platforms other than iOS and macOS. These three sizes must stay above the global
 * state, which reads them through a function while the module loads. Further down, they would not
 * be initialized yet.
 */
const MESSAGE_TEXT_SIZE_DEFAULT = 16;
const MESSAGE_TEXT_SIZE_IOS = 17;
const MESSAGE_TEXT_SIZE_MACOS = 15;

/**
 * This object itself becomes `settings.performance` in the default state. Changing one of its
 * fields in place would alter both the preset and the defaults, so settings have to be replaced by
 * a copy.
 */
export const PERFORMANCE_PRESET_MAX: PerformanceSettings = {
  animatedEmoji: true,
  autoplayGifs: true,
  autoplayVideos: true,
  contextMenuAnimations: true,
  contextMenuBlur: true,
  loopAnimatedStickers: true,
  mediaViewerAnimations: true,
  messageComposerAnimations: true,
  messageSendingAnimations: true,
  pageTransitions: true,
  reactionEffects: true,
  rightColumnAnimations: true,
  stickerEffects: true,
  storyRibbonAnimations: true,
};

/**
 * Differs from the maximum in three effects only. Since the rest is spread from there, a setting
 * added to the maximum is also on here unless it is switched off below.
 */
export const PERFORMANCE_PRESET_MEDIUM: PerformanceSettings = {
  ...PERFORMANCE_PRESET_MAX,
  rightColumnAnimations: false,
  stickerEffects: false,
  storyRibbonAnimations: false,
};

/**
 * Written out in full instead of being derived, so a new setting must be added here as well.
 */
export const PERFORMANCE_PRESET_MIN: PerformanceSettings = {
  animatedEmoji: false,
  autoplayGifs: false,
  autoplayVideos: false,
  contextMenuAnimations: false,
  contextMenuBlur: false,
  loopAnimatedStickers: false,
  mediaViewerAnimations: false,
  messageComposerAnimations: false,
  messageSendingAnimations: false,
  pageTransitions: false,
  reactionEffects: false,
  rightColumnAnimations: false,
  stickerEffects: false,
  storyRibbonAnimations: false,
};

/**
 * The nested maps exist from the start, so that reducers can spread them and selectors can look up
 * an id without checking the parent first. For example, adding a group call spreads
 * `groupCalls.byId` directly. Removing an empty map here would break such code. Photos and videos
 * load automatically in all four kinds of chats, files in none.
 */
export const DEFAULT_GLOBAL_STATE: GlobalState = {
  authRememberMe: true,
  passcode: {},
  twoFaSettings: {},
  activeSessions: { byHash: {}, orderedHashes: [] },
  activeWebSessions: { byHash: {}, orderedHashes: [] },
  countryList: { phoneCodes: [], general: [] },

  users: { byId: {}, statusesById: {}, fullInfoById: {} },
  blocked: { totalCount: 0 },
  chats: {
    listIds: {},
    isFullyLoaded: {},
    nextOffsets: {},
    orderedPinnedIds: {},
    totalCount: {},
    byId: {},
    fullInfoById: {},
    similarChannelsById: {},
  },
  chatFolders: { byId: {}, invites: {} },
  topPeers: {},
  topInlineBots: {},
  trustedBotIds: [],
  pageDevicesByBotId: {},
  attachMenu: { bots: {} },

  messages: { byChatId: {}, sponsoredByChatId: {} },
  scheduledMessages: { byChatId: {} },
  outbox: {},
  readMarks: {},
  fileUploads: { byMessageLocalId: {} },
  transcriptions: {},
  translations: { byChatId: {} },
  serviceNotifications: [],
  stories: {
    byPeerId: {},
    orderedPeerIds: { active: [], archived: [] },
    hasNext: true,
    hasNextInArchive: true,
    stealthMode: {},
  },

  groupCalls: { byId: {} },

  recentEmojis: ['grinning', 'kissing_heart', 'christmas_tree', 'brain', 'trophy', 'duck', 'cherries'],
  recentCustomEmojis: ['5377305978079288312'],
  emojiKeywords: {},
  stickers: {
    setsById: {},
    added: {},
    recent: { stickers: [] },
    favorite: { stickers: [] },
    greeting: { stickers: [] },
    premium: { stickers: [] },
    premiumSet: { stickers: [] },
    featured: { setIds: [] },
    forEmoji: {},
  },
  customEmojis: { lastRendered: [], byId: {}, added: {}, forEmoji: {}, statusRecent: {} },
  gifs: { saved: {} },
  topReactions: [],
  recentReactions: [],

  settings: {
    byKey: {
      theme: 'light',
      shouldUseSystemTheme: true,
      messageTextSize: readDefaultMessageTextSize(),
      animationLevel: ANIMATION_LEVEL_DEFAULT,
      messageSendKeyCombo: 'enter',
      canAutoLoadPhotoFromContacts: true,
      canAutoLoadPhotoInPrivateChats: true,
      canAutoLoadPhotoInGroups: true,
      canAutoLoadPhotoInChannels: true,
      canAutoLoadVideoFromContacts: true,
      canAutoLoadVideoInPrivateChats: true,
      canAutoLoadVideoInGroups: true,
      canAutoLoadVideoInChannels: true,
      canAutoLoadFileFromContacts: false,
      canAutoLoadFileInPrivateChats: false,
      canAutoLoadFileInGroups: false,
      canAutoLoadFileInChannels: false,
      autoLoadFileMaxSizeMb: 10,
      hasWebNotifications: true,
      hasPushNotifications: true,
      notificationSoundVolume: 5,
      shouldSuggestStickers: true,
      shouldSuggestCustomEmoji: true,
      shouldUpdateStickerSetOrder: true,
      language: DEFAULT_LANG_CODE,
      timeFormat: '24h',
      wasTimeFormatSetManually: false,
      isConnectionStatusMinimized: true,
      shouldArchiveAndMuteNewNonContact: false,
      canTranslate: false,
      canTranslateChats: true,
      doNotTranslate: [],
      canDisplayChatInTitle: true,
      shouldAllowHttpTransport: true,
      shouldWarnAboutSvg: true,
    },
    themes: {
      light: { isBlurred: true, patternColor: LIGHT_THEME_PATTERN_COLOR },
      dark: { isBlurred: true, patternColor: DARK_THEME_PATTERN_COLOR },
    },
    performance: PERFORMANCE_PRESET_MAX,
    privacy: {},
    notifyExceptions: {},
  },
  attachmentSettings: { shouldCompress: true, shouldSendGrouped: true },
  archiveSettings: { isMinimized: false, isHidden: false },
  audioPlayer: { lastPlaybackRate: DEFAULT_PLAYBACK_RATE },
  mediaViewer: { lastPlaybackRate: DEFAULT_PLAYBACK_RATE },
  isAppUpdateAvailable: false,
  isElectronUpdateAvailable: false,
  shouldShowContextMenuHint: true,

  byTabId: {},
};

/**
 * The id 0 and `isMasterTab: false` are only starting values. The nested objects are shared by all
 * shallow copies of this state, so they must be replaced on a change and not modified. Stories
 * start muted, unlike the media viewer and the audio player.
 */
export const DEFAULT_TAB_STATE: TabState = {
  id: 0,
  isMasterTab: false,
  shouldInit: true,
  uiReadyState: 0,

  isLeftColumnShown: true,
  isChatInfoShown: false,
  activeChatFolder: 0,

  messageLists: [],
  tabThreads: {},
  forwardMessages: {},
  activeDownloads: { byChatId: {} },
  requestedTranslations: { byChatId: {} },
  activeReactions: {},
  pollResults: {},

  globalSearch: {},
  userSearch: {},
  localTextSearch: { byChatThreadKey: {} },
  localMediaSearch: { byChatThreadKey: {} },
  stickerSearch: {},
  gifSearch: {},
  inlineBots: { isLoading: false, byUsername: {} },

  management: { byChatId: {} },
  newChatMembersProgress: NewChatMembersProgress.Closed,
  statistics: { byChatId: {} },

  storyViewer: { isMuted: true, isRibbonShown: false },
  mediaViewer: { volume: DEFAULT_VOLUME, playbackRate: DEFAULT_PLAYBACK_RATE, isMuted: false },
  audioPlayer: { volume: DEFAULT_VOLUME, playbackRate: DEFAULT_PLAYBACK_RATE, isMuted: false },

  notifications: [],
  dialogs: [],
  payment: {},
  pollModal: { isOpen: false },
};

/**
 * A function declaration can be called further up, as the default state does, whereas an arrow
 * function in a constant would not exist yet. iOS is checked first and would win if both flags
 * were set.
 */
function readDefaultMessageTextSize() {
  if (PLATFORM_IS_IOS) return MESSAGE_TEXT_SIZE_IOS;
  if (PLATFORM_IS_MACOS) return MESSAGE_TEXT_SIZE_MACOS;
  return MESSAGE_TEXT_SIZE_DEFAULT;
}
