import { readSignInLanguage } from '../../app/localization/signInLanguage';
import { parseLocationHash } from '../../app/page/locationHash';
import { expectOutsideChat } from '../../app/page/outsideQuestions';
import { clearStoredSession } from '../../app/session/sessionStorage';
import { scheduleWebSync } from '../../app/session/webSync';
import { applyPeerColors } from '../../app/theme/peerColors';
import {
  HAS_BROADCAST_CHANNEL,
  isMobileLayoutNow,
  isTabletLayoutNow,
  PREFERS_REDUCED_MOTION,
  scaleWithText,
} from '../../framework';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { loadCachedGlobal } from '../../global/cache';
import { readCurrentTabId } from '../../global/currentTabId';
import { DEFAULT_GLOBAL_STATE, DEFAULT_TAB_STATE, PERFORMANCE_PRESET_MIN } from '../../global/initialState';
import { patchSettings, replaceSettings, updatePasscodeSettings } from '../../global/reducers';
import type { GlobalState, TabState } from '../../global/types';
import { isCacheApiSupported } from '../../shared/cacheStorage';
import { deepClone, mapObjectValues } from '../../shared/collections';
import { ANIMATION_LEVEL_MIN, IS_MOCKED_CLIENT, LARGE_SCREEN_MIN_WIDTH } from '../../shared/constants';
import { restoreViewports } from './restoreViewports';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /**
     * Creates the state that all tabs share, unless another tab has sent it. `isSealed` tells
     * whether the account is protected by a passcode. Without it, the stored state decides.
     * `isLost` tells that the browser has lost the account.
     */
    initShared: { force?: boolean; isSealed?: boolean; isLost?: boolean } | undefined;
    /** Creates the state of one tab. */
    init: { tabId?: number; isMasterTab?: boolean } | undefined;
  }
}

addActionHandler('initShared', (global, _actions, payload) => {
  const shouldForce = payload?.force;
  if (!shouldForce && Object.keys(global.byTabId).length) return undefined;

  const initial = makeInitialGlobal();
  let shared = loadCachedGlobal(initial, payload?.isSealed) ?? { ...initial, isAccountLost: payload?.isLost };
  if (IS_MOCKED_CLIENT) shared = { ...shared, authState: 'authorizationStateReady' };

  // After a reload, the passcode is required again.
  if (shared.passcode.hasPasscode && !shared.passcode.isScreenLocked) {
    shared = updatePasscodeSettings(shared, { isScreenLocked: true });
    clearStoredSession();
  }
  return shouldForce ? { ...shared, byTabId: global.byTabId } : shared;
});

addActionHandler('initShared', scheduleWebSync);

addActionHandler('init', (global, actions, payload) => {
  const { tabId = readCurrentTabId(), isMasterTab } = payload ?? {};
  const { threads, tabThreads } = restoreViewports(global);
  const isOwnTab = tabId === readCurrentTabId();

  const tab: TabState = {
    ...makeTab(global, tabId),
    isMasterTab: isMasterTab || !HAS_BROADCAST_CHANNEL,
    tabThreads,
    ...(isOwnTab && describeStartList()),
  };

  if (isOwnTab) {
    if (!HAS_BROADCAST_CHANNEL) actions.initApi();
    applyPeerColors(global.peerColors?.general ?? {});
    void noteCacheSupport();
  }
  return { ...threads, byTabId: { ...leaveSignInToOneTab(global), [tabId]: tab } };
});

/** Returns the message list from the page's address, or the one that was open when the screen was locked. */
export function describeStartList(): Partial<TabState> | undefined {
  const list = parseLocationHash();
  // Any web page can open such an address.
  if (list) expectOutsideChat();
  // In narrow windows, the chat covers the list.
  return list && { messageLists: [list], isLeftColumnShown: !(isMobileLayoutNow() || isTabletLayoutNow()) };
}

function makeTab({ audioPlayer, mediaViewer, lastIsChatInfoShown, byTabId }: GlobalState, id: number): TabState {
  const tab = deepClone(DEFAULT_TAB_STATE);
  const former = byTabId[id] as TabState | undefined;
  return {
    ...tab,
    id,
    // Stays as it was, because unlocking the screen and signing out don't load the page again.
    uiReadyState: former?.uiReadyState ?? tab.uiReadyState,
    // In narrower windows, the profile would cover the chat.
    isChatInfoShown: Boolean(lastIsChatInfoShown) && window.innerWidth > scaleWithText(LARGE_SCREEN_MIN_WIDTH),
    audioPlayer: {
      ...tab.audioPlayer,
      playbackRate: audioPlayer.lastPlaybackRate,
      isPlaybackRateActive: audioPlayer.isLastPlaybackRateActive,
    },
    mediaViewer: { ...tab.mediaViewer, playbackRate: mediaViewer.lastPlaybackRate },
  };
}

function makeInitialGlobal(): GlobalState {
  const initial = replaceSettings(deepClone(DEFAULT_GLOBAL_STATE), { language: readSignInLanguage() });
  if (!PREFERS_REDUCED_MOTION) return initial;

  // If the system's setting reduces motion, animations are off by default. The user can enable them in the settings.
  const calm = replaceSettings(initial, { animationLevel: ANIMATION_LEVEL_MIN });
  return patchSettings(calm, { performance: PERFORMANCE_PRESET_MIN });
}

/** Only one tab can sign in at a time, because the worker has a single sign-in process. */
function leaveSignInToOneTab({ authState, passcode, byTabId }: GlobalState): GlobalState['byTabId'] {
  const isPastSignIn = authState === 'authorizationStateReady' || passcode.hasPasscode || passcode.isScreenLocked;
  return isPastSignIn ? byTabId : mapObjectValues(byTabId, (tab) => ({ ...tab, isInactive: true }));
}

async function noteCacheSupport() {
  const isSupported = await isCacheApiSupported();
  setGlobal({ ...getGlobal(), isCacheApiSupported: isSupported });
}
