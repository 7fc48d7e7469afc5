/*
 * Describes the settings part of the state as plain types, with no runtime code. `SettingsState`
 * joins the pieces: one flat object of user options, a look for each theme, switches for
 * animations and effects, privacy rules, and the notification exceptions of chats. Optional fields
 * and `Partial` mark values that may be absent, so readers have to handle undefined there.
 */
import type {
  AppDefaultNotifySettings,
  AppLanguage,
  AppPrivacyKey,
  AppPrivacyRules,
  AppWallpaper,
} from '../../shared/types';

export type ThemeKey = 'light' | 'dark';
export type TimeFormat = '12h' | '24h';

export interface PerformanceSettings {
  animatedEmoji: boolean;
  autoplayGifs: boolean;
  autoplayVideos: boolean;
  contextMenuAnimations: boolean;
  contextMenuBlur: boolean;
  loopAnimatedStickers: boolean;
  mediaViewerAnimations: boolean;
  messageComposerAnimations: boolean;
  messageSendingAnimations: boolean;
  pageTransitions: boolean;
  reactionEffects: boolean;
  rightColumnAnimations: boolean;
  stickerEffects: boolean;
  storyRibbonAnimations: boolean;
}

export interface ThemeSettings {
  /** The slug of a wallpaper. Its image is stored on this device. */
  background?: string;
  backgroundColor?: string;
  patternColor?: string;
  isBlurred?: boolean;
}

type AutoLoadSource = 'FromContacts' | 'InPrivateChats' | 'InGroups' | 'InChannels';
/**
 * Combines three kinds of media with four sources into twelve names, such as
 * `canAutoLoadPhotoInGroups`. A new member in either union adds names that `UserSettings` then
 * requires.
 */
export type AutoLoadSettingName = `canAutoLoad${'Photo' | 'Video' | 'File'}${AutoLoadSource}`;

/** The default notification settings by type of chat. Empty until the server's settings have loaded. */
export type NotificationSettings = Partial<AppDefaultNotifySettings>;

/**
 * The `Record` makes all twelve auto-load switches mandatory, while the inherited notification
 * settings stay optional.
 */
export interface UserSettings extends NotificationSettings, Record<AutoLoadSettingName, boolean> {
  theme: ThemeKey;
  shouldUseSystemTheme: boolean;
  messageTextSize: number;
  animationLevel: number;
  messageSendKeyCombo: 'enter' | 'ctrl-enter';
  autoLoadFileMaxSizeMb: number;
  hasWebNotifications: boolean;
  hasPushNotifications: boolean;
  notificationSoundVolume: number;
  shouldSuggestStickers: boolean;
  shouldSuggestCustomEmoji: boolean;
  shouldUpdateStickerSetOrder: boolean;
  language: string;
  languages?: AppLanguage[];
  timeFormat: TimeFormat;
  wasTimeFormatSetManually: boolean;
  isConnectionStatusMinimized: boolean;
  shouldArchiveAndMuteNewNonContact: boolean;
  canTranslate: boolean;
  canTranslateChats: boolean;
  translationLanguage?: string;
  doNotTranslate: string[];
  canDisplayChatInTitle: boolean;
  shouldAllowHttpTransport: boolean;
  shouldForceHttpTransport?: boolean;
  shouldWarnAboutSvg: boolean;
  shouldShowLoginCodeInChatList?: boolean;
  shouldCollectDebugLogs?: boolean;
  shouldDebugExportedSenders?: boolean;
  hasPassword?: boolean;
  isSensitiveEnabled?: boolean;
  canChangeSensitive?: boolean;
}

/** The settings of a chat that differ from the defaults for its type. */
export interface NotifyException {
  isMuted?: boolean;
  isSilent?: boolean;
  shouldShowPreviews?: boolean;
  muteUntil?: number;
}

export interface SettingsState {
  byKey: UserSettings;
  /**
   * Both themes need an entry, but it may be an empty object, since every field of `ThemeSettings`
   * is optional.
   */
  themes: Record<ThemeKey, ThemeSettings>;
  performance: PerformanceSettings;
  privacy: Partial<Record<AppPrivacyKey, AppPrivacyRules>>;
  /**
   * A lookup with an unknown key gives undefined at runtime, which the type shows only under
   * `noUncheckedIndexedAccess`.
   */
  notifyExceptions: Record<string, NotifyException>;
  loadedWallpapers?: AppWallpaper[];
}
