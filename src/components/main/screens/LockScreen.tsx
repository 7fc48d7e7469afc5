/*
 * Asks for the passcode and tries to decrypt the session with it. `handleSubmit` hands the result
 * to `unlockScreen`, or reports a failed attempt to the global state. From there come the number
 * of failures and `timeoutUntil`, which blocks further attempts until the delayed call resets
 * them. The local state only decides what is displayed, such as whether an error is visible and
 * which one.
 */
import { decryptSessionByPasscode, UnreadableError } from '../../../app/session/passcode';
import { LOCAL_VXS_ANIMATIONS } from '../../../assets/localAnimations';
import lockPicture from '../../../assets/pictures/lock.png';
import Vexel, {
  memo,
  useBooleanState,
  useDelayedCall,
  useOpenCloseTransition,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import type { PasscodeState } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import PasswordInput from '../../common/PasswordInput';
import SignOutPrompt from '../../common/SignOutPrompt';
import AnimatedIcon from '../../common/stickers/AnimatedIcon';
import Button from '../../ui/Button';
import Link from '../../ui/Link';
import './LockScreen.scss';

type OwnProps = { isLocked: boolean };
type StateProps = { passcodeSettings: PasscodeState };

const ICON_SIZE = 160;

/** Covers the app until the user has entered the passcode. */
const LockScreen = ({ isLocked, passcodeSettings }: OwnProps & StateProps) => {
  const { timeoutUntil, invalidAttemptsCount, isLoading } = passcodeSettings;
  const translate = useTranslateFunction();
  // True from the start if a time limit is already running, so that its message shows before the
  // first submit.
  const [isRefused, setIsRefused] = useState(Boolean(timeoutUntil));
  const [refusal, setRefusal] = useState('lng_passcode_wrong');
  const [isChecking, startChecking, stopChecking] = useBooleanState();
  const [isPasscodeVisible, setIsPasscodeVisible] = useState(false);
  const [isIconLoaded, setIsIconLoaded] = useState(false);
  const [isSigningOut, askToSignOut, stopAsking] = useBooleanState();
  const { shouldRender, transitionClassNames } = useOpenCloseTransition(isLocked);

  // A limit that ends in 30 seconds gives a delay of 30,000 ms. One that has already passed gives
  // 0, so the reset still happens.
  useDelayedCall(
    () => getActions().resetInvalidUnlockAttempts(),
    timeoutUntil ? Math.max(timeoutUntil - Date.now(), 0) : undefined,
  );

  const handleSubmit = useStableCallback(async (passcode: string) => {
    // Removes the error of the previous attempt, or shows the time limit again. While that is
    // running, the passcode is neither tried nor counted.
    setIsRefused(Boolean(timeoutUntil));
    if (timeoutUntil) return;

    const { unlockScreen, logInvalidUnlockAttempt } = getActions();
    startChecking();
    try {
      unlockScreen(await decryptSessionByPasscode(passcode));
    } catch (error) {
      // Unreadable data counts as a failed attempt too, but shows its own text: the message of an
      // `UnreadableError` is used as a key for `translate`.
      logInvalidUnlockAttempt();
      setIsRefused(true);
      setRefusal(error instanceof UnreadableError ? error.message : 'lng_passcode_wrong');
    }
    // Reached after a success and after a failure, because the error is caught above. Otherwise
    // the input would keep showing that it is loading.
    stopChecking();
  });

  // Only hides the message. The count and the time limit stay in the global state.
  const clearError = useStableCallback(() => setIsRefused(false));

  // The time limit goes before the reason of the last failure. Without counted attempts there is
  // no text, even if `isRefused` is still true.
  function describeError() {
    if (timeoutUntil) return translate('FloodWait');
    return invalidAttemptsCount ? translate(refusal) : undefined;
  }

  // Stays after all the hooks, which must run in the same order in each render. `shouldRender` and
  // not `isLocked` is checked, so that the screen can fade out after unlocking.
  if (!shouldRender) return undefined;

  return (
    <div id="LockScreen" className={joinClassNames('custom-scroll', transitionClassNames)}>
      <div className="container">
        <div className="lock-icon">
          {!isIconLoaded && <img src={lockPicture} alt="" />}
          <AnimatedIcon
            vxsUrl={LOCAL_VXS_ANIMATIONS.Lock}
            size={ICON_SIZE}
            noTransition
            onLoad={() => setIsIconLoaded(true)}
          />
        </div>
        <PasswordInput
          placeholder={translate('Passcode.EnterPasscodePlaceholder')}
          submitLabel={translate('Next')}
          error={isRefused ? describeError() : undefined}
          isLoading={isLoading || isChecking}
          isPasswordVisible={isPasscodeVisible}
          shouldDisablePasswordManager
          noRipple
          clearError={clearError}
          onChangePasswordVisibility={setIsPasscodeVisible}
          onSubmit={handleSubmit}
        />
        <p>
          <Link isPrimary onClick={askToSignOut}>
            {translate('Log out')}
          </Link>{' '}
          {translate("if you don't remember your passcode.")}
        </p>
        <Button isText size="tiny" onClick={askToSignOut}>
          {translate('AccountSettings.Logout')}
        </Button>
      </div>
      <SignOutPrompt isOpen={isSigningOut} onClose={stopAsking} />
    </div>
  );
};

export default memo(withGlobal<OwnProps>(({ passcode }): StateProps => ({ passcodeSettings: passcode }))(LockScreen));
