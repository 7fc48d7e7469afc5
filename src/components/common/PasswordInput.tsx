import Vexel, {
  type ElementEvent,
  memo,
  useDeferredEffect,
  useEffectWithPrevious,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import { MIN_PASSWORD_LENGTH } from '../../shared/constants';
import Button from '../ui/Button';
import { useSpokenOutcome } from '../ui/fields/FieldFrame';
import Icon from '../ui/Icon';
import { useFieldFocus } from './useFieldFocus';
import './PasswordInput.scss';

type OwnProps = {
  isLoading?: boolean;
  isPasswordVisible?: boolean;
  error?: string;
  hint?: string;
  placeholder?: string;
  submitLabel?: string;
  description?: string;
  /** Shows the button, disabled, also while the field is empty. */
  shouldShowSubmit?: boolean;
  /** Each change empties the field. While it is false, the field is out of sight. */
  shouldResetValue?: boolean;
  /** For passwords that belong to this device and not to an account. */
  shouldDisablePasswordManager?: boolean;
  noRipple?: boolean;
  clearError: () => void;
  onChangePasswordVisibility: (isVisible: boolean) => void;
  onInputChange?: (password: string) => void;
  /** Without it there is no button. */
  onSubmit?: (password: string) => void;
};

const MAX_LENGTH = 256;

const PasswordInput = ({
  isLoading = false,
  isPasswordVisible = false,
  error,
  hint,
  placeholder,
  submitLabel,
  description,
  shouldShowSubmit,
  shouldResetValue,
  shouldDisablePasswordManager = false,
  noRipple = false,
  clearError,
  onChangePasswordVisibility,
  onInputChange,
  onSubmit,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const label = hint || placeholder || translate('Password');
  const toggleLabel = translate('Toggle password visibility');
  const inputRef = usePersistentRef<HTMLInputElement>();
  const [password, setPassword] = useState('');
  const canSubmit = password.length >= MIN_PASSWORD_LENGTH;
  const isInSight = shouldResetValue !== false;
  const fieldId = isInSight ? 'sign-in-password' : undefined;

  useFieldFocus(inputRef, isInSight);
  useSpokenOutcome(error);

  useDeferredEffect(() => {
    if (!error) return;
    inputRef.current!.focus();
    inputRef.current!.select();
  }, [error]);

  useEffectWithPrevious(
    (previous) => {
      // A password manager may be faster than the first effect.
      if (previous.length) setPassword('');
    },
    [shouldResetValue],
  );

  const handleInput = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) => {
    if (error) clearError();
    setPassword(currentTarget.value);
    onInputChange?.(currentTarget.value);
  });

  const handleSubmit = useStableCallback((event: SubmitEvent) => {
    event.preventDefault();
    // A form around this one must not take it for its own.
    if (!onSubmit) event.stopPropagation();
    // A password manager fills in the field and sends it off in one go.
    const { value } = inputRef.current!;
    if (!isLoading && value.length >= MIN_PASSWORD_LENGTH) onSubmit?.(value);
  });

  const form = (
    <form className="PasswordInput" autoComplete="off" onSubmit={handleSubmit}>
      <div
        className={joinClassNames('input-group password-input', password && 'touched', error && 'error')}
        dir={translate.isRtl ? 'rtl' : undefined}
      >
        <input
          ref={inputRef}
          className="form-control"
          type={isPasswordVisible ? 'text' : 'password'}
          id={fieldId}
          value={password}
          autoComplete={shouldDisablePasswordManager ? 'one-time-code' : 'current-password'}
          maxLength={MAX_LENGTH}
          dir="auto"
          aria-label={label}
          aria-description={error}
          aria-invalid={Boolean(error)}
          onInput={handleInput}
        />
        <label htmlFor={fieldId}>
          <bdi>{error || label}</bdi>
        </label>
        <button
          type="button"
          className="div-button toggle-password"
          title={toggleLabel}
          aria-label={toggleLabel}
          aria-pressed={isPasswordVisible}
          onMouseDown={keepFocusInField}
          onClick={() => onChangePasswordVisibility(!isPasswordVisible)}
        >
          <Icon name={isPasswordVisible ? 'eye' : 'eye-closed'} />
        </button>
      </div>
      {description && <p className="description">{description}</p>}
      {onSubmit && (canSubmit || shouldShowSubmit) && (
        <Button type="submit" ripple={!noRipple} isLoading={isLoading} disabled={!canSubmit}>
          {submitLabel ?? translate('Next')}
        </Button>
      )}
    </form>
  );
  if (!shouldDisablePasswordManager) return form;

  return (
    <>
      {/* Browsers fill in the first password that they find, and take the text field before it for the user's name. So it
          has a form of its own. In that of the other one it would keep Enter from sending it off while there is no button. */}
      <form className="visually-hidden" aria-hidden>
        <input type="password" id={isInSight ? 'prevent_autofill' : undefined} autoComplete="off" tabIndex={-2} />
      </form>
      {form}
    </>
  );
};

function keepFocusInField(event: MouseEvent) {
  event.preventDefault();
}

export default memo(PasswordInput);
