/*
 * Sets up the page once a tab asks for it and keeps the matching state current afterwards. A
 * global listener waits for the tab's `shouldInit`, clears it and stores what `setUpPage` returns,
 * which applies language, text size, body classes and theme on the way. Later theme changes of the
 * system reach the settings through a callback. The action handlers store flags of a tab, and two
 * of them also remove body classes, which happens in queued mutate tasks.
 */
import { setLanguage } from '../../app/localization';
import { applyPerformanceSettings } from '../../app/page/performanceClasses';
import { hasStoredSession } from '../../app/session/sessionStorage';
import { applyMessageTextSize } from '../../app/theme/messageTextSize';
import { getSystemTheme, setSystemThemeChangeCallback } from '../../app/theme/systemTheme';
import { switchTheme } from '../../app/theme/theme';
import {
  BROWSER_IS_SAFARI,
  HAS_COARSE_POINTER,
  IS_DESKTOP_SHELL,
  PLATFORM_NAME,
  queueMutateTask,
} from '../../framework';
import { addActionHandler, addGlobalListener, getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import { replaceSettings, writeTabState } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import type { GlobalState, TabState } from '../../global/types';
import { DEFAULT_LANG_CODE } from '../../shared/constants';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    setInstallPrompt: { canInstall: boolean; tabId?: number };
    setIsUiReady: { uiReadyState: TabState['uiReadyState']; tabId?: number };
    /** Called when the system's own swipe gesture animates the page. */
    disableHistoryAnimations: { tabId?: number } | undefined;
  }
}

const HISTORY_ANIMATIONS_OFF_MS = 450;

addGlobalListener((global) => {
  const tab = selectTabRecord(global, readCurrentTabId());
  // The flag is cleared in the same write that stores the result, so the next call of the listener
  // doesn't set the page up again.
  if (tab?.shouldInit) setGlobal(setUpPage(writeTabState(getGlobal(), { shouldInit: false })));
});

setSystemThemeChangeCallback((theme) => {
  const global = getGlobal();
  if (global.settings.byKey.shouldUseSystemTheme) setGlobal(replaceSettings(global, { theme }));
});

function setUpPage(global: GlobalState): GlobalState {
  const { byKey, performance } = global.settings;
  const { messageTextSize, language, shouldUseSystemTheme } = byKey;
  const theme = shouldUseSystemTheme ? getSystemTheme() : byKey.theme;

  // A passcode without a stored session also counts as signed in.
  const isSignIn = !hasStoredSession(true) && !global.passcode.hasPasscode;
  // Only a sign-in page in the default language skips this. The result isn't awaited, so the rest
  // of the set-up doesn't wait for the language.
  if (!isSignIn || language !== DEFAULT_LANG_CODE) void setLanguage(language, undefined, true);
  queueMutateTask(() => {
    applyMessageTextSize(messageTextSize);
    document.body.classList.add('initial', ...getEnvironmentClasses());
    applyPerformanceSettings(performance);
  });
  switchTheme(theme, performance.pageTransitions);

  // Stores the theme in use, which differs from the stored one if the system's theme has changed
  // since.
  return replaceSettings(global, { theme });
}

function getEnvironmentClasses() {
  return [
    HAS_COARSE_POINTER ? 'is-touch-env' : 'is-pointer-env',
    ...(PLATFORM_NAME ? [`is-${PLATFORM_NAME.toLowerCase()}`] : []),
    ...(BROWSER_IS_SAFARI ? ['is-safari'] : []),
    ...(IS_DESKTOP_SHELL ? ['is-desktop-shell'] : []),
  ];
}

addActionHandler('setInstallPrompt', (global, _actions, { canInstall, tabId }) =>
  writeTabState(global, { canInstall }, tabId),
);

addActionHandler('setIsUiReady', (global, _actions, { uiReadyState, tabId }) => {
  // The class `initial` from the set-up stays until state 2; other values are only stored.
  if (uiReadyState === 2) queueMutateTask(() => document.body.classList.remove('initial'));
  return writeTabState(global, { uiReadyState }, tabId);
});

addActionHandler('disableHistoryAnimations', (global, _actions, payload) => {
  const tabId = payload?.tabId;
  setTimeout(() => {
    // Reads the state anew, because writing the `global` from before the delay would undo all
    // changes made in between.
    setGlobal(writeTabState(getGlobal(), { shouldSkipHistoryAnimations: undefined }, tabId));
    queueMutateTask(() => document.body.classList.remove('no-animate'));
  }, HISTORY_ANIMATIONS_OFF_MS);

  setGlobal(writeTabState(global, { shouldSkipHistoryAnimations: true }, tabId), { forceSyncOnIOs: true });
});
