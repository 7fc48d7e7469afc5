// Imported first, so that errors in the other modules are caught as well.
import './app/errors/errorHandler';
import './app/page/olderBrowsers';
// The API connector has to know whether this tab is the master before the modules that then call the API.
import { loadWorker } from './app/apiConnector';
import { checkStoredAccount } from './app/session';
import './actions';
import './styles/index.scss';
import { addLangChangeListener, getTranslateFunction } from './app/localization';
import { fetchMedia, getMediaFromMemory, holdMedia } from './app/media';
import { reloadBrokenEmojiWhenConnected } from './app/page/brokenEmoji';
import { startFrameRateProbe } from './app/page/frameRateProbe';
import { linkServiceWorker } from './app/page/serviceWorkerLink';
import { checkWebVersionRedirect } from './app/page/webEdition';
import { addMasterRoleCallback, joinOtherTabs, startMasterElection } from './app/tabs';
import { replaceRefusedIcons } from './app/theme/refusedIcons';
import App from './components/main/App';
import Vexel, {
  configureFramework,
  enableLayoutReadGuard,
  PLATFORM_IS_IOS,
  PLATFORM_IS_MACOS,
  queueMutateTask,
  render,
} from './framework';
import { getActions, getGlobal } from './global';
import { selectIsPageTransitionEnabled, selectTabRecord } from './global/selectors';
import { IS_DEBUG } from './shared/constants';

declare global {
  interface Window {
    /**
     * Set by the page's first script if the browser is recent enough,
     * and no page of another origin shows this one in a frame.
     */
    isCompatTestPassed?: boolean;
    /** Tells the page's first script that the others have loaded and run. Otherwise it says that something is wrong. */
    hasClientLoaded?: boolean;
    /** Replaces the page by a sentence about what to do. */
    showStartFailure?: () => void;
  }
}

window.hasClientLoaded = true;
configureFramework({
  getTranslateFunction,
  addLangChangeListener,
  getMediaFromMemory,
  fetchMedia,
  holdMedia,
  arePageTransitionsEnabled: () => selectIsPageTransitionEnabled(getGlobal()),
  disableHistoryAnimations: () => getActions().disableHistoryAnimations(),
});
linkServiceWorker();
reloadBrokenEmojiWhenConnected();
replaceRefusedIcons();
if (IS_DEBUG) enableLayoutReadGuard();
if (window.isCompatTestPassed) void start();

async function start() {
  if (IS_DEBUG) console.log('>>> INIT');
  checkWebVersionRedirect();
  // The desktop host restores the `localStorage` of the last run. Everything below reads it.
  await window.desktopBridge?.restoreLocalStorage();
  await joinOtherTabs();
  // Without other tabs, this one becomes the master. Its worker loads while the page draws the first screen.
  if (!Object.keys(getGlobal().byTabId).length) loadWorker();
  const storedAccount = await checkStoredAccount();

  const actions = getActions();
  actions.initShared(storedAccount);
  actions.init();
  actions.updateShouldEnableDebugLog();
  actions.updateShouldDebugExportedSenders();
  addMasterRoleCallback((isMasterTab) => actions.switchMultitabRole({ isMasterTab }, { forceSyncOnIOs: true }));
  startMasterElection();

  if (IS_DEBUG) console.log('>>> START INITIAL RENDER');
  queueMutateTask(() => {
    if (PLATFORM_IS_MACOS) linkAppleManifest();
    render(<App />, document.getElementById('root')!);
    if (PLATFORM_IS_IOS) startFrameRateProbe();
  });
  if (IS_DEBUG) {
    console.log('>>> FINISH INITIAL RENDER');
    document.addEventListener('dblclick', () => {
      console.warn('TAB STATE', selectTabRecord(getGlobal()));
      console.warn('GLOBAL STATE', getGlobal());
    });
  }
}

/** macOS gets a manifest of its own, since it rounds the corners of app icons itself. */
function linkAppleManifest() {
  const link = document.getElementById('the-manifest-placeholder') as HTMLLinkElement;
  link.href = IS_DEBUG ? 'site_apple_dev.webmanifest' : 'site_apple.webmanifest';
}
