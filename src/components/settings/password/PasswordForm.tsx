import Vexel, { memo, useDeferredEffect, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import PasswordMonkey from '../../common/monkey/PasswordMonkey';
import PasswordInput from '../../common/PasswordInput';
import './PasswordForm.scss';

type OwnProps = {
  isActive: boolean;
  error?: string;
  isLoading?: boolean;
  /** For passwords that belong to this device and not to the account. */
  shouldDisablePasswordManager?: boolean;
  /** What has to be typed once more. */
  expectedPassword?: string;
  placeholder?: string;
  hint?: string;
  submitLabel?: string;
  clearError?: () => void;
  onSubmit: (password: string) => void;
};

/** Asks for one secret word, which takes the whole screen. */
const PasswordForm = ({
  isActive,
  error,
  isLoading,
  shouldDisablePasswordManager,
  expectedPassword,
  placeholder,
  hint,
  submitLabel,
  clearError,
  onSubmit,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const [isPasswordVisible, setIsPasswordVisible] = useState(false);
  const [mismatch, setMismatch] = useState('');

  useDeferredEffect(() => {
    setMismatch('');
    setIsPasswordVisible(false);
  }, [isActive]);

  const handleErrorCleared = useStableCallback(() => {
    setMismatch('');
    clearError?.();
  });
  const submit = useStableCallback((password: string) => {
    if (expectedPassword !== undefined && password !== expectedPassword)
      setMismatch(translate('Passwords Should Be Equal'));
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
