/*
 * Shows the sign-in step that matches the authorization state and fades between the steps.
 * chooseScreen maps the state to a screen, whose number is also the key of the transition, and
 * renderScreen draws it. Stepping back in the history leads to the first screen, which differs
 * between phones and other devices. A prompt for signing in by link lies beside the steps and
 * opens if the initial address carried a token.
 */
import { Bundles } from '../../app/bundles';
import { lateComponent } from '../../app/lateComponent';
import { parseInitialLocationHash } from '../../app/page/locationHash';
import Vexel, {
  PLATFORM_IS_MOBILE,
  useDesktopWindowDrag,
  useHistoryLayer,
  usePersistentRef,
  usePreviousWhileEmpty,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import type { GlobalState } from '../../global/types';
import Loading from '../ui/placeholders/Loading';
import Transition from '../ui/transitions/Transition';
import AuthPhoneNumber from './AuthPhoneNumber';
import AuthQrCode from './AuthQrCode';
import './Auth.scss';

/**
 * The phone number and QR code screens are imported directly, since one of them comes first. The
 * later steps can load when they are needed and show a placeholder until then.
 */
const AuthCode = lateComponent(Bundles.Auth, 'AuthCode', Loading);
const AuthPassword = lateComponent(Bundles.Auth, 'AuthPassword', Loading);
const AuthRegister = lateComponent(Bundles.Auth, 'AuthRegister', Loading);
/**
 * Has no placeholder, because it lies above a screen that is already visible.
 */
const LinkSignInPrompt = lateComponent(Bundles.Auth, 'LinkSignInPrompt');

type StateProps = Pick<GlobalState, 'authState'>;

/**
 * The numbers serve as keys of the transition, so each screen needs a different one.
 */
enum Screen {
  Code = 0,
  Password = 1,
  Registration = 2,
  PhoneNumber = 3,
  QrCode = 4,
}

// On phones, the first screen asks for the phone number, because a phone can't scan its own screen.
const FIRST_SCREEN = PLATFORM_IS_MOBILE ? Screen.PhoneNumber : Screen.QrCode;
/**
 * The method that isn't offered first: the QR code on phones, the phone number elsewhere. Going
 * back from it returns to the first screen.
 */
const SECOND_METHOD_STATE = PLATFORM_IS_MOBILE ? 'authorizationStateWaitQrCode' : 'authorizationStateWaitPhoneNumber';

const Auth = ({ authState }: StateProps) => {
  const { returnToAuthPhoneNumber, goToAuthQrCode } = getActions();
  const rootRef = usePersistentRef<HTMLDivElement>();
  useDesktopWindowDrag(rootRef);

  useHistoryLayer({
    // The phone number keeps its entry in the history while the code
    // is shown. So two quick steps back lead to the first screen.
    isActive: authState === SECOND_METHOD_STATE || (!PLATFORM_IS_MOBILE && authState === 'authorizationStateWaitCode'),
    // Calls the action for the first screen of the platform, so it has to agree with FIRST_SCREEN.
    onBack: () => (PLATFORM_IS_MOBILE ? returnToAuthPhoneNumber() : goToAuthQrCode()),
  });

  // The last screen stays visible while the page fades to the chats.
  const shownState = usePreviousWhileEmpty(authState === 'authorizationStateReady' ? undefined : authState, true);
  // While the state is ready, shownState still holds the step before it. Without this, the default
  // case would flash the first screen during the fade.
  const screen = chooseScreen(shownState);

  function renderScreen() {
    switch (screen) {
      case Screen.Code:
        return <AuthCode />;
      case Screen.Password:
        return <AuthPassword />;
      case Screen.Registration:
        return <AuthRegister />;
      case Screen.PhoneNumber:
        return <AuthPhoneNumber />;
      case Screen.QrCode:
        return <AuthQrCode />;
    }
  }

  return (
    <>
      <Transition ref={rootRef} name="fade" activeKey={screen} shouldCleanup className="Auth">
        {renderScreen()}
      </Transition>
      <LinkSignInPrompt isOpen={Boolean(parseInitialLocationHash()?.vxWebAuthToken)} />
    </>
  );
};

/**
 * Several states can lead to one screen, but each state leads to exactly one.
 */
function chooseScreen(authState: GlobalState['authState']) {
  switch (authState) {
    case 'authorizationStateWaitCode':
      return Screen.Code;
    case 'authorizationStateWaitPassword':
      return Screen.Password;
    case 'authorizationStateWaitRegistration':
      return Screen.Registration;
    case 'authorizationStateWaitPhoneNumber':
      return Screen.PhoneNumber;
    case 'authorizationStateWaitQrCode':
      return Screen.QrCode;
    // Covers an undefined state, as before the first answer, and any state without a screen of its
    // own.
    default:
      return FIRST_SCREEN;
  }
}

export default withGlobal(({ authState }): StateProps => ({ authState }))(Auth);
