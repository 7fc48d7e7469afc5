/*
 * Chooses which of four full screens the tab shows: sign-in, main, lock or inactive. The choice is
 * worked out anew on each render from the global state and one local flag, and also names what the
 * loader should prepare. The result drives the loading of the screens' modules, the fade between
 * them and the rendering itself. Effects keep the title and the background colour in step, and a
 * single setup on mount connects the tab and the page to browser events.
 */
import { Bundles } from '../../app/bundles';
import { useBundleModule } from '../../app/hooks/useBundleModule';
import { setupInstallPrompt } from '../../app/page/installPrompt';
import { setPageTitle } from '../../app/page/pageTitle';
import { hasStoredSession } from '../../app/session/sessionStorage';
import { setInactiveTabCallback } from '../../app/tabs/activeTabFallback';
import Vexel, {
  HAS_BROADCAST_CHANNEL,
  HAS_INSTALL_PROMPT,
  PLATFORM_IS_MOBILE,
  updateViewportHeightVar,
  useLayoutFlags,
  useMountEffect,
  useMutatePhaseEffect,
  usePreviousValue,
  useState,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectTabRecord, selectTheme } from '../../global/selectors';
import type { GlobalState, ThemeKey } from '../../global/types';
import { joinClassNames } from '../../shared/classNames';
import { INACTIVE_MARKER, PAGE_TITLE } from '../../shared/constants';
import Auth from '../auth/Auth';
// Must be imported early, because it follows the focus from the first screen on.
import '../ui/focus/focusPlaces';
import Transition from '../ui/transitions/Transition';
import AppInactive from './screens/AppInactive';
import UiLoader, { type LoaderKey } from './UiLoader';
import './bundles';
import './App.scss';

const LIGHT_THEME_BG_COLOR = '#99BA92';
const DARK_THEME_BG_COLOR = '#0F0F0F';

/**
 * The numbers serve as keys of the transition, so they must stay distinct and below `PAGE_COUNT`,
 * which has to grow with a new page.
 */
enum AppPage {
  Auth = 0,
  Main = 1,
  Lock = 2,
  Inactive = 3,
}

const PAGE_COUNT = 4;

/**
 * Without a loader key, `UiLoader` gets undefined as its page.
 */
type Choice = [page: AppPage, loaderKey?: LoaderKey];

/**
 * The `Record` type makes the compiler demand an entry for each state, so a lookup can't miss a
 * known one.
 */
const CHOICES_BY_AUTH_STATE: Record<NonNullable<GlobalState['authState']>, Choice> = {
  authorizationStateWaitPhoneNumber: [AppPage.Auth, 'authPhoneNumber'],
  authorizationStateWaitCode: [AppPage.Auth, 'authCode'],
  authorizationStateWaitPassword: [AppPage.Auth, 'authPassword'],
  authorizationStateWaitRegistration: [AppPage.Auth],
  authorizationStateWaitQrCode: [AppPage.Auth, 'authQrCode'],
  authorizationStateReady: [AppPage.Main, 'main'],
};

/**
 * Only shows the frame of the page, because the user's chats are
 * unknown until the server has accepted the token of the link.
 */
const SIGNING_IN_BY_LINK: Choice = [AppPage.Main, 'main'];

type StateProps = {
  authState?: GlobalState['authState'];
  isScreenLocked?: boolean;
  hasPasscode?: boolean;
  isInactiveAuth?: boolean;
  isSigningInByLink?: boolean;
  theme: ThemeKey;
};

const App = ({
  authState,
  isScreenLocked,
  hasPasscode,
  isInactiveAuth = false,
  isSigningInByLink,
  theme,
}: StateProps) => {
  const { isMobile } = useLayoutFlags();
  // Without `BroadcastChannel`, the state isn't shared between tabs,
  // so this tab must remember that a newer one has replaced it.
  const [isReplaced, setIsReplaced] = useState(false);
  // Either source is enough: the local flag, or the mark in this tab's record in the global state.
  const isInactive = isReplaced || isInactiveAuth;

  // The function is declared further down but hoisted. It reads `isInactive`, so this call must
  // stay below that constant.
  const choice = choosePage();
  const [page, loaderKey] = choice;
  const previousPage = usePreviousValue(page);
  // Stays undefined until the module is there, which `renderPage` has to check. While signing in
  // by link, the page is already `Main`, so the module can be fetched before it is rendered.
  const Main = useBundleModule(Bundles.Main, 'Main', page !== AppPage.Main);
  const LockScreen = useBundleModule(Bundles.Main, 'LockScreen', !isScreenLocked);

  useMountEffect(() => {
    if (HAS_INSTALL_PROMPT) setupInstallPrompt((canInstall) => getActions().setInstallPrompt({ canInstall }));
    // Only registered without the channel; otherwise the record in the global state tells that the
    // tab is inactive.
    if (!HAS_BROADCAST_CHANNEL) {
      setInactiveTabCallback(() => {
        getActions().disconnect();
        setIsReplaced(true);
      });
    }
    updateViewportHeightVar();
    keepDroppedFilesOffThePage();
  });

  useMutatePhaseEffect(() => {
    setPageTitle(isInactive ? `${PAGE_TITLE} ${INACTIVE_MARKER}` : PAGE_TITLE);
  }, [isInactive]);

  useMutatePhaseEffect(() => {
    document.body.classList.add('chat-background');
    // Any theme other than "dark" gets the light colour.
    const color = theme === 'dark' ? DARK_THEME_BG_COLOR : LIGHT_THEME_BG_COLOR;
    document.body.style.setProperty('--theme-background-color', color);
  }, [theme]);

  function choosePage(): Choice {
    // The order is the priority: an inactive tab shows neither the lock nor the chats, and a
    // locked screen hides whatever the sign-in state would show.
    if (isInactive) return [AppPage.Inactive];
    if (isScreenLocked) return [AppPage.Lock, 'lock'];

    const usualChoice = authState ? CHOICES_BY_AUTH_STATE[authState] : guessPage();
    // The link only replaces the sign-in page. If the state or the guess leads to the main or lock
    // page, that choice stands.
    return usualChoice[0] === AppPage.Auth && isSigningInByLink ? SIGNING_IN_BY_LINK : usualChoice;
  }

  /** Guesses the page from the stored session, because the worker needs a moment to report the real state. */
  function guessPage(): Choice {
    // A stored session wins over a passcode, and only without both is the sign-in page guessed.
    if (hasStoredSession(true)) return [AppPage.Main, 'main'];
    if (hasPasscode) return [AppPage.Lock];
    return [AppPage.Auth, PLATFORM_IS_MOBILE ? 'authPhoneNumber' : 'authQrCode'];
  }

  function renderPage() {
    switch (page) {
      case AppPage.Auth:
        return <Auth />;
      case AppPage.Main:
        // Compares the object itself, because its contents equal those of the entry for the ready
        // state. A copy of the constant would pass this check and render `Main` too early.
        return Main && choice !== SIGNING_IN_BY_LINK && <Main isMobile={isMobile} />;
      case AppPage.Lock:
        return LockScreen && <LockScreen isLocked={Boolean(isScreenLocked)} />;
      case AppPage.Inactive:
        return <AppInactive />;
    }
  }

  // Also true just after leaving the sign-in page, so that the class remains while that page gives
  // way to the next.
  const isAuthShown = page === AppPage.Auth || previousPage === AppPage.Auth;

  return (
    <UiLoader page={loaderKey} isMobile={isMobile}>
      <Transition
        name="fade"
        activeKey={page}
        shouldCleanup
        className={joinClassNames('full-height', isAuthShown && 'is-auth')}
        renderCount={PAGE_COUNT}
      >
        {renderPage()}
      </Transition>
    </UiLoader>
  );
};

/** Without these handlers, the browser would open a file that is dropped beside a drop zone, and leave the page. */
function keepDroppedFilesOffThePage() {
  function handleDrag(event: DragEvent) {
    event.preventDefault();
    // The target of an event needn't be an element, and only elements have `closest`.
    const isOverDropZone = event.target instanceof Element && event.target.closest('[data-dropzone]');
    if (event.dataTransfer) event.dataTransfer.dropEffect = isOverDropZone ? 'copy' : 'none';
  }

  // Cancelling these two events lets the page take part in the drag and set the cursor's effect;
  // cancelling the drop keeps the browser from opening the file. The listeners are never removed,
  // so this must run only once, as the mount effect ensures.
  document.body.addEventListener('dragover', handleDrag);
  document.body.addEventListener('dragenter', handleDrag);
  document.body.addEventListener('drop', (event) => event.preventDefault());
}

/**
 * The passcode fields are flattened into plain booleans here, so `App` depends on these values and
 * not on the whole passcode object.
 */
export default withGlobal((global): StateProps => {
  const { authState, passcode, isSigningInByLink } = global;
  return {
    authState,
    isScreenLocked: passcode.isScreenLocked,
    hasPasscode: passcode.hasPasscode,
    isInactiveAuth: selectTabRecord(global).isInactive,
    isSigningInByLink,
    theme: selectTheme(global),
  };
})(App);
