/*
 * Asks for the new passcode a second time and passes the submitted value to the setPasscode
 * action. The loading state comes back from the global state into the form.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';
import PasswordForm from '../password/PasswordForm';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'screen' | 'isActive'>;
type StateProps = { isLoading?: boolean };

const ConfirmPasscode = ({ screen, isActive, isLoading }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // This component serves more than one screen. Only the one compared here gets the "Continue"
  // label and the first placeholder, and any other value of screen gets the second placeholder and
  // no label of its own.
  const isFirst = screen === SettingsScreens.PasscodeNewPasscodeConfirm;

  const save = useStableCallback((passcode: string) => getActions().setPasscode({ passcode }));

  return (
    <PasswordForm
      isActive={isActive}
      shouldDisablePasswordManager
      isRepetition
      placeholder={translate(isFirst ? 'ReEnterYourPasscode' : 'PasscodeController.ReEnterPasscode.Placeholder')}
      submitLabel={isFirst ? translate('Continue') : undefined}
      isLoading={isLoading}
      onSubmit={save}
    />
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ isLoading: global.passcode.isLoading }))(ConfirmPasscode),
);
