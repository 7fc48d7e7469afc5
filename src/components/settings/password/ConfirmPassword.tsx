/*
 * Asks for the new password a second time and then opens the hint screen that belongs to the first
 * password or to a change.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';
import PasswordForm from './PasswordForm';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'screen' | 'isActive' | 'onScreenSelect'>;

const ConfirmPassword = ({ screen, isActive, onScreenSelect }: OwnProps) => {
  const translate = useTranslateFunction();

  // Ignores the password it is given: with isRepetition set, PasswordForm calls onSubmit only if
  // the text equals draft.password.
  const goOn = useStableCallback(() =>
    onScreenSelect(
      screen === SettingsScreens.TwoFaNewPasswordConfirm
        ? SettingsScreens.TwoFaNewPasswordHint
        : SettingsScreens.TwoFaChangePasswordHint,
    ),
  );

  return (
    <PasswordForm
      isActive={isActive}
      isRepetition
      placeholder={translate('PleaseReEnterPassword')}
      submitLabel={translate('Continue')}
      onSubmit={goOn}
    />
  );
};

export default memo(ConfirmPassword);
