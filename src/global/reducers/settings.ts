/*
 * Computes new states for the settings of the user, the exceptions and defaults for notifications,
 * and the settings of passcode and two-step verification. Changes to the settings pass through
 * patchSettings, which merges one group and leaves the others alone. Locking the screen works the
 * other way round: it starts from the default state and copies over the little that has to
 * survive.
 */
import { valuesDeepEqual } from '../../shared/equality';
import type { AppNotifyPeerType } from '../../shared/types';
import { DEFAULT_GLOBAL_STATE, DEFAULT_TAB_STATE } from '../initialState';
import type {
  GlobalState,
  NotificationSettings,
  NotifyException,
  PasscodeState,
  TabState,
  ThemeKey,
  ThemeSettings,
  TwoFaSettings,
  UserSettings,
} from '../types';
import { patch } from './patch';

/**
 * The order within each pair matters, because makeNotifyDefaults takes the first name for
 * notifications and the second for previews.
 */
const NOTIFY_FIELDS = {
  contact: ['hasPrivateChatsNotifications', 'hasPrivateChatsMessagePreview'],
  group: ['hasGroupNotifications', 'hasGroupMessagePreview'],
  broadcast: ['hasBroadcastNotifications', 'hasBroadcastMessagePreview'],
} as const satisfies Record<AppNotifyPeerType, readonly [keyof NotificationSettings, keyof NotificationSettings]>;

export function replaceSettings(global: GlobalState, changes: Partial<UserSettings>): GlobalState {
  return patchSettings(global, { byKey: patch(global.settings.byKey, changes) });
}

export function updateThemeSettings(
  global: GlobalState,
  theme: ThemeKey,
  changes: Partial<ThemeSettings>,
): GlobalState {
  const { themes } = global.settings;
  // Patched on two levels, so that the other theme and the fields not given here keep their
  // values.
  return patchSettings(global, { themes: patch(themes, { [theme]: patch(themes[theme], changes) }) });
}

export function addNotifyException(global: GlobalState, chatId: string, exception: NotifyException): GlobalState {
  // A new exception replaces the former one of the chat as a whole.
  return patchSettings(global, { notifyExceptions: patch(global.settings.notifyExceptions, { [chatId]: exception }) });
}

/** For the whole list of the server. A chat that is missing there follows the general settings again. */
export function replaceNotifyExceptions(
  global: GlobalState,
  exceptions: readonly ({ chatId: string } & NotifyException)[],
): GlobalState {
  // The chat id becomes the key and is left out of the stored exception. If a chat occurs twice,
  // its last entry wins.
  const notifyExceptions = Object.fromEntries(exceptions.map(({ chatId, ...exception }) => [chatId, exception]));
  // The map built above is a new object each time, so only comparing contents can tell that the
  // list is the same and keep the old global.
  const isKnown = valuesDeepEqual(notifyExceptions, global.settings.notifyExceptions);
  return isKnown ? global : patchSettings(global, { notifyExceptions });
}

export function updateNotifyDefaults(
  global: GlobalState,
  peerType: AppNotifyPeerType,
  isMuted?: boolean,
  shouldShowPreviews?: boolean,
): GlobalState {
  return replaceSettings(global, makeNotifyDefaults(peerType, isMuted, shouldShowPreviews));
}

export function makeNotifyDefaults(
  peerType: AppNotifyPeerType,
  isMuted?: boolean,
  shouldShowPreviews?: boolean,
): NotificationSettings {
  const [notificationsField, previewField] = NOTIFY_FIELDS[peerType];
  // An undefined argument adds no key at all, so patching with the result keeps the stored value.
  // The first flag is turned around: isMuted true is stored as false, since the field says whether
  // notifications are on.
  return {
    ...(isMuted !== undefined && { [notificationsField]: !isMuted }),
    ...(shouldShowPreviews !== undefined && { [previewField]: shouldShowPreviews }),
  };
}

export function mergeTwoFaSettings(global: GlobalState, changes: Partial<TwoFaSettings>): GlobalState {
  return patch(global, { twoFaSettings: patch(global.twoFaSettings, changes) });
}

export function updatePasscodeSettings(global: GlobalState, changes: Partial<PasscodeState>): GlobalState {
  return patch(global, { passcode: patch(global.passcode, changes) });
}

export function clearPasscodeSettings(global: GlobalState): GlobalState {
  // A patch would keep fields that aren't named, so the whole object is replaced.
  return patch(global, { passcode: {} });
}

/** Keeps only what a locked screen needs: the passcode settings and the appearance. */
export function clearGlobalForLockScreen(global: GlobalState, withTabs = true): GlobalState {
  const { theme, shouldUseSystemTheme, animationLevel, language } = global.settings.byKey;
  const tabs = withTabs ? Object.values(global.byTabId) : [];
  const byTabId: Record<number, TabState> = {};
  // Each tab keeps its id, its role as master tab and its uiReadyState, and everything else in it
  // returns to the defaults.
  for (const { id, isMasterTab, uiReadyState } of tabs) {
    byTabId[id] = { ...DEFAULT_TAB_STATE, id, isMasterTab, uiReadyState };
  }

  // Whatever isn't listed here, such as the users and the current user, falls back to the default
  // state. A new field that has to survive the lock must be added by hand.
  return {
    ...replaceSettings(DEFAULT_GLOBAL_STATE, { theme, shouldUseSystemTheme, animationLevel, language }),
    passcode: global.passcode,
    byTabId,
  };
}

export function patchSettings(global: GlobalState, changes: Partial<GlobalState['settings']>): GlobalState {
  return patch(global, { settings: patch(global.settings, changes) });
}
