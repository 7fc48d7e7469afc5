/*
 * Takes a new password, keeps it in the shared draft and opens the confirmation for a first
 * password or for a change.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';
import { draft } from './draft';
import PasswordForm from './PasswordForm';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'screen' | 'isActive' | 'onScreenSelect'>;

const NewPassword = ({ screen, isActive, onScreenSelect }: OwnProps) => {
  const translate = useTranslateFunction();
  const isFirst = screen === SettingsScreens.TwoFaNewPassword;

  const submit = useStableCallback((password: string) => {
    // No request is made yet. PasswordForm compares the repetition with this value, and the hint
    // or e-mail step later sends it with the rest of the draft.
    draft.password = password;
    onScreenSelect(isFirst ? SettingsScreens.TwoFaNewPasswordConfirm : SettingsScreens.TwoFaChangePasswordConfirm);
  });

  return (
    <PasswordForm
      isActive={isActive}
      placeholder={translate(isFirst ? 'PleaseEnterPassword' : 'PleaseEnterNewFirstPassword')}
      submitLabel={translate('Continue')}
      onSubmit={submit}
    />
  );
};

export default memo(NewPassword);
