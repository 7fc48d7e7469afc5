/*
 * Checks a typed passcode by decrypting the session with it, then goes on according to the screen
 * that asked. A submit turns the loading state on, and both outcomes of the decryption end in
 * goOn, which reports the refusal, removes the passcode or opens the screen for a new one. A
 * refusal goes through the global passcode state and comes back as the error prop.
 */
import { decryptSessionByPasscode, UnreadableError } from '../../../app/session/passcode';
import Vexel, {
  memo,
  useBooleanState,
  useDeferredEffect,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';
import PasswordForm from '../password/PasswordForm';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'screen' | 'isActive' | 'onScreenSelect'>;
type StateProps = { error?: string };

/** Asks for the passcode before it can be changed or turned off. */
const CurrentPasscode = ({ screen, isActive, onScreenSelect, error }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isChecking, startChecking, stopChecking] = useBooleanState();

  useDeferredEffect(() => {
    // The error lives in the global state and outlasts a visit, so a new visit starts by dropping
    // it.
    if (isActive) getActions().clearPasscodeError();
  }, [isActive]);

  const goOn = useStableCallback((refusal?: unknown) => {
    // Runs before the isActive check, so that loading also ends after the user has left.
    stopChecking();
    // Checking the passcode takes a moment, in which the user may have left the screen.
    if (!isActive) return;
    if (refusal) {
      const text = refusal instanceof UnreadableError ? refusal.message : 'PasscodeController.Error.Current';
      getActions().setPasscodeError({ error: translate(text) });
    } else if (screen === SettingsScreens.PasscodeTurnOff) {
      getActions().clearPasscode();
      onScreenSelect(SettingsScreens.Privacy);
    } else {
      onScreenSelect(SettingsScreens.PasscodeChangePasscodeNew);
    }
  });
  const submit = useStableCallback((passcode: string) => {
    startChecking();
    // Success passes no argument, because goOn takes any truthy value for a refusal.
    void decryptSessionByPasscode(passcode).then(() => goOn(), goOn);
  });

  return (
    <PasswordForm
      isActive={isActive}
      shouldDisablePasswordManager
      placeholder={translate('PasscodeController.Current.Placeholder')}
      isLoading={isChecking}
      error={isActive ? error : undefined}
      clearError={getActions().clearPasscodeError}
      onSubmit={submit}
    />
  );
};

export default memo(withGlobal<OwnProps>((global): StateProps => ({ error: global.passcode.error }))(CurrentPasscode));
