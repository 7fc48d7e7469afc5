/*
 * Takes a recovery address, either as the last input for a first password or as a change to an
 * existing one. A submit sends the request, after which two things can happen: a code length
 * appears in the settings and the code screen opens, or the request succeeds and the final screen
 * opens.
 */
import Vexel, { memo, useEffectWithPrevious, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import type { TwoFaSettings } from '../../../global/types';
import { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';
import { draft } from './draft';
import SkippableField from './SkippableField';
import { usePasswordRequest } from './usePasswordRequest';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'screen' | 'isActive' | 'isOpen' | 'onScreenSelect'>;

/**
 * Asks for an e-mail address with which a forgotten password can be reset. The address must be confirmed with a code.
 */
const RecoveryEmail = ({ screen, isActive, isOpen, onScreenSelect, ...settings }: OwnProps & TwoFaSettings) => {
  const translate = useTranslateFunction();
  const { waitingEmailCodeLength } = settings;
  const isNewPassword = screen === SettingsScreens.TwoFaNewPasswordEmail;
  const { begin, isLoading, error } = usePasswordRequest({ isActive, isOpen }, settings, () =>
    onScreenSelect(SettingsScreens.TwoFaCongratulations),
  );

  // Reacts only when a code starts to be awaited. A length going from undefined to 6 opens the
  // code screen; one going from 6 to another number, or back to undefined, doesn't.
  useEffectWithPrevious(
    ([previousLength]) => {
      if (!isActive || previousLength || !waitingEmailCodeLength) return;
      onScreenSelect(
        isNewPassword ? SettingsScreens.TwoFaNewPasswordEmailCode : SettingsScreens.TwoFaRecoveryEmailCode,
      );
    },
    [waitingEmailCodeLength],
  );

  const submit = useStableCallback((email: string) => {
    const { updatePassword, updateRecoveryEmail } = getActions();
    // The e-mail is optional here, but the password isn't saved until this call. A skipped address
    // is therefore still sent, as an empty string, together with the draft.
    if (isNewPassword) updatePassword({ ...draft, email, onSuccess: begin() });
    else if (email) updateRecoveryEmail({ currentPassword: draft.currentPassword, email, onSuccess: begin() });
    else onScreenSelect(SettingsScreens.TwoFaEnabled);
  });

  return (
    <SkippableField
      isActive={isActive}
      isOpen={isOpen}
      emoji="💌"
      label={translate('RecoveryEmailTitle')}
      inputMode="email"
      isLoading={isLoading}
      error={error}
      shouldConfirmSkip={isNewPassword}
      clearError={getActions().clearTwoFaError}
      onSubmit={submit}
    />
  );
};

export default memo(withGlobal<OwnProps>((global): TwoFaSettings => global.twoFaSettings)(RecoveryEmail));
