/*
 * Renders the password field with its animated monkey for the password and passcode screens, and
 * hands the submitted text to the parent. For a repetition it first compares the text with the
 * draft and keeps a mismatch to itself. Errors therefore have two sources, the local mismatch and
 * the parent's error prop, of which the mismatch is shown first.
 */
import Vexel, { memo, useDeferredEffect, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import PasswordMonkey from '../../common/monkey/PasswordMonkey';
import PasswordInput from '../../common/PasswordInput';
import { draft } from './draft';
import './PasswordForm.scss';

type OwnProps = {
  isActive: boolean;
  error?: string;
  isLoading?: boolean;
  /** Keeps the browser from saving the password. Used for the passcode, which doesn't belong to the account. */
  shouldDisablePasswordManager?: boolean;
  /** The user enters the new password for the second time. */
  isRepetition?: boolean;
  placeholder?: string;
  hint?: string;
  submitLabel?: string;
  clearError?: () => void;
  onSubmit: (password: string) => void;
};

/** A screen that asks for a password or passcode. */
const PasswordForm = ({
  isActive,
  error,
  isLoading,
  shouldDisablePasswordManager,
  isRepetition,
  placeholder,
  hint,
  submitLabel,
  clearError,
  onSubmit,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const [isPasswordVisible, setIsPasswordVisible] = useState(false);
  // Already translated text; an empty string means that there is no mismatch.
  const [mismatch, setMismatch] = useState('');

  // Runs when the screen is shown and also when it is left, so a password made visible is hidden
  // again in both cases.
  useDeferredEffect(() => {
    setMismatch('');
    setIsPasswordVisible(false);
  }, [isActive]);

  // The field shows one error and can't tell where it came from, so both sources are cleared.
  const handleErrorCleared = useStableCallback(() => {
    setMismatch('');
    clearError?.();
  });
  const submit = useStableCallback((password: string) => {
    // On a mismatch the parent isn't called, so a screen with isRepetition can go on without
    // comparing again.
    if (isRepetition && password !== draft.password) setMismatch(translate('Passwords Should Be Equal'));
    else onSubmit(password);
  });

  return (
    <div className="PasswordForm custom-scroll">
      <PasswordMonkey isBig isPasswordVisible={isPasswordVisible} />
      <PasswordInput
        error={mismatch || error}
        hint={hint}
        placeholder={placeholder ?? translate('Current Password')}
        submitLabel={submitLabel ?? translate('Next')}
        isLoading={isLoading}
        isPasswordVisible={isPasswordVisible}
        shouldDisablePasswordManager={shouldDisablePasswordManager}
        shouldResetValue={isActive}
        clearError={handleErrorCleared}
        onChangePasswordVisibility={setIsPasswordVisible}
        onSubmit={submit}
      />
    </div>
  );
};

export default memo(PasswordForm);
