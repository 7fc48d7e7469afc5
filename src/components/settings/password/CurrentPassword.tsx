/*
 * Asks for the account password before a change, a new recovery e-mail or turning it off. The
 * password goes into the draft for the later steps and into a request, and the next screen opens
 * only when that request succeeds.
 */
import Vexel, { memo, useStableCallback } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import type { TwoFaSettings } from '../../../global/types';
import { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';
import { draft } from './draft';
import PasswordForm from './PasswordForm';
import { usePasswordRequest } from './usePasswordRequest';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'screen' | 'isActive' | 'isOpen' | 'onScreenSelect'>;

/**
 * Must have an entry for every screen that renders this component, because the lookup below
 * asserts that there is one.
 */
const NEXT_SCREENS: Partial<Record<SettingsScreens, SettingsScreens>> = {
  [SettingsScreens.TwoFaChangePasswordCurrent]: SettingsScreens.TwoFaChangePasswordNew,
  [SettingsScreens.TwoFaRecoveryEmailCurrentPassword]: SettingsScreens.TwoFaRecoveryEmail,
  [SettingsScreens.TwoFaTurnOff]: SettingsScreens.Privacy,
};

/** Asks for the password before it can be changed or turned off. */
const CurrentPassword = ({ screen, isActive, isOpen, onScreenSelect, ...settings }: OwnProps & TwoFaSettings) => {
  const { begin, isLoading, error } = usePasswordRequest({ isActive, isOpen }, settings, () =>
    onScreenSelect(NEXT_SCREENS[screen]!),
  );

  const submit = useStableCallback((currentPassword: string) => {
    const { checkPassword, clearPassword } = getActions();
    // Stored before the answer is known. After a refusal the next attempt overwrites it, and the
    // following screens open only after a success.
    draft.currentPassword = currentPassword;
    // Turning off needs no separate check, since clearPassword receives the password itself.
    const ask = screen === SettingsScreens.TwoFaTurnOff ? clearPassword : checkPassword;
    // begin() runs while the argument is built, so before the action is called.
    ask({ currentPassword, onSuccess: begin() });
  });

  return (
    <PasswordForm
      isActive={isActive}
      hint={settings.hint}
      isLoading={isLoading}
      error={error}
      clearError={getActions().clearTwoFaError}
      onSubmit={submit}
    />
  );
};

export default memo(withGlobal<OwnProps>((global): TwoFaSettings => global.twoFaSettings)(CurrentPassword));
