/*
 * Takes an optional hint and either passes it on or finishes the change of the password. For a
 * first password it is only stored, and the e-mail step sends it; for a change, the whole draft is
 * sent from here and the final screen opens on success.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import type { TwoFaSettings } from '../../../global/types';
import { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';
import { draft } from './draft';
import SkippableField from './SkippableField';
import { usePasswordRequest } from './usePasswordRequest';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'screen' | 'isActive' | 'isOpen' | 'onScreenSelect'>;

/**
 * Asks for a hint for the new password. This is the last step,
 * but after the first password, the recovery e-mail follows.
 */
const PasswordHint = ({ screen, isActive, isOpen, onScreenSelect, ...settings }: OwnProps & TwoFaSettings) => {
  const translate = useTranslateFunction();
  const { begin, isLoading, error } = usePasswordRequest({ isActive, isOpen }, settings, () =>
    onScreenSelect(SettingsScreens.TwoFaCongratulations),
  );

  const submit = useStableCallback((hint: string) => {
    // A skipped hint arrives as an empty string and is stored as well, replacing a hint from an
    // earlier pass through this step.
    draft.hint = hint;
    // The spread copies the draft into the request, so clearing the draft later doesn't alter what
    // was sent.
    if (screen === SettingsScreens.TwoFaNewPasswordHint) onScreenSelect(SettingsScreens.TwoFaNewPasswordEmail);
    else getActions().updatePassword({ ...draft, onSuccess: begin() });
  });

  return (
    <SkippableField
      isActive={isActive}
      isOpen={isOpen}
      emoji="💡"
      label={translate('PasswordHintPlaceholder')}
      isLoading={isLoading}
      error={error}
      clearError={getActions().clearTwoFaError}
      onSubmit={submit}
    />
  );
};

export default memo(withGlobal<OwnProps>((global): TwoFaSettings => global.twoFaSettings)(PasswordHint));
