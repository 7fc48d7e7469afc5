/*
 * Takes a new passcode, keeps it in the shared draft and opens the matching confirmation screen.
 * It serves both the first passcode and a change, and tells them apart by the screen prop.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';
import { draft } from '../password/draft';
import PasswordForm from '../password/PasswordForm';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'screen' | 'isActive' | 'onScreenSelect'>;

const NewPasscode = ({ screen, isActive, onScreenSelect }: OwnProps) => {
  const translate = useTranslateFunction();
  // Any screen other than PasscodeNewPasscode counts as a change, so a further screen using this
  // component would get the texts and the next step of a change.
  const isFirst = screen === SettingsScreens.PasscodeNewPasscode;

  const submit = useStableCallback((passcode: string) => {
    // Written before the next screen opens, because PasswordForm compares a repetition with
    // draft.password.
    draft.password = passcode;
    onScreenSelect(
      isFirst ? SettingsScreens.PasscodeNewPasscodeConfirm : SettingsScreens.PasscodeChangePasscodeConfirm,
    );
  });

  return (
    <PasswordForm
      isActive={isActive}
      shouldDisablePasswordManager
      placeholder={translate(isFirst ? 'EnterNewPasscode' : 'PleaseEnterNewFirstPassword')}
      submitLabel={isFirst ? translate('Continue') : undefined}
      onSubmit={submit}
    />
  );
};

export default memo(NewPasscode);
