/*
 * Asks for the passcode and unlocks the app by decrypting the stored session with it. A submitted
 * passcode goes to decryptSessionByPasscode: its result is passed to unlockScreen, while a failure
 * is logged as an invalid attempt. The global passcode state returns the number of attempts and a
 * possible timeout, which control the error text and block further tries. Signing out is the other
 * way off this screen, after a confirmation.
 */
import { decryptSessionByPasscode } from '../app/session/passcode';
import lockPicture from '../assets/pictures/lock.png';
import Vexel, {
  memo,
  useDeferredEffect,
  useDelayedCall,
  useOpenCloseTransition,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../framework';
import { getActions, withGlobal } from '../global';
import type { PasscodeState } from '../global/types';
import { joinClassNames } from '../shared/classNames';
import Button from './ui/Button';
import ConfirmPrompt from './ui/ConfirmPrompt';
import Link from './ui/Link';
import './LockScreen.scss';

type OwnProps = { isLocked: boolean };
type StateProps = { passcodeSettings: PasscodeState };

/** Covers the app until the user has typed the passcode. */
const LockScreen = ({ isLocked, passcodeSettings }: OwnProps & StateProps) => {
  const { timeoutUntil, invalidAttemptsCount, isLoading } = passcodeSettings;
  const translate = useTranslateFunction();
  const inputRef = usePersistentRef<HTMLInputElement>();
  const [error, setError] = useState('');
  const [isSigningOut, setIsSigningOut] = useState(false);
  // Rendering depends on shouldRender instead of isLocked, so that the closing transition can
  // still be seen after unlocking.
  const { shouldRender, transitionClassNames } = useOpenCloseTransition(isLocked);

  // Resets the attempts when the timeout ends. With 5 seconds left the delay is 5000, a time
  // already past gives 0, and without a timeout there is no delay to wait for.
  useDelayedCall(
    () => getActions().resetInvalidUnlockAttempts(),
    timeoutUntil ? Math.max(timeoutUntil - Date.now(), 0) : undefined,
  );

  // Shows the timeout even if it began without a submit here, and clears the text once the
  // attempts are reset. With failed attempts but no timeout, it leaves the message about the wrong
  // passcode alone.
  useDeferredEffect(() => {
    if (timeoutUntil) setError(translate('FloodWait'));
    else if (!invalidAttemptsCount) setError('');
  }, [timeoutUntil, translate, invalidAttemptsCount]);

  const handleSubmit = useStableCallback(async (event: SubmitEvent) => {
    // Otherwise, the browser would submit the form and reload the page.
    event.preventDefault();
    // No decryption is tried while a timeout is set. The check doesn't compare times, so the block
    // lasts until the state is cleared.
    if (timeoutUntil) {
      setError(translate('FloodWait'));
      return;
    }

    setError('');
    const { unlockScreen, logInvalidUnlockAttempt } = getActions();
    try {
      // The passcode is read from the input only now and isn't kept in the component's state. A
      // wrong one is noticed by the rejected promise, which leads to the catch block.
      unlockScreen(await decryptSessionByPasscode(inputRef.current!.value));
    } catch {
      logInvalidUnlockAttempt();
      setError(translate('lng_passcode_wrong'));
    }
  });

  const handleSignOutAsked = useStableCallback(() => setIsSigningOut(true));
  const handleSignOutDropped = useStableCallback(() => setIsSigningOut(false));
  // Closes the prompt first, because this component may stay mounted while signing out goes on.
  const handleSignOut = useStableCallback(() => {
    setIsSigningOut(false);
    getActions().signOut({ forceInitApi: true });
  });

  // Has to come after all hooks, which must run in the same order in each render.
  if (!shouldRender) return undefined;

  return (
    <div id="LockScreen" className={joinClassNames('custom-scroll', transitionClassNames)}>
      <div className="container">
        <img src={lockPicture} alt="" width={160} height={160} />
        <form onSubmit={handleSubmit}>
          <input
            ref={inputRef}
            className="form-control"
            type="password"
            autoComplete="off"
            placeholder={translate('Passcode.EnterPasscodePlaceholder')}
          />
          <p className="error">{error}</p>
          <Button type="submit" isLoading={isLoading}>
            {translate('Next')}
          </Button>
        </form>
        <p>
          <Link onClick={handleSignOutAsked}>Log out</Link> if you don't remember your passcode.
        </p>
        <Button isText size="tiny" onClick={handleSignOutAsked}>
          {translate('AccountSettings.Logout')}
        </Button>
      </div>
      <ConfirmPrompt
        isOpen={isSigningOut}
        text={translate('lng_sure_logout')}
        confirmLabel={translate('AccountSettings.Logout')}
        confirmIsDestructive
        confirmHandler={handleSignOut}
        onClose={handleSignOutDropped}
      />
    </div>
  );
};

export default memo(withGlobal<OwnProps>(({ passcode }): StateProps => ({ passcodeSettings: passcode }))(LockScreen));
