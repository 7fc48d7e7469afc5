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
import { useFieldFocus } from '../ui/focus/useFieldFocus';
import Icon from '../ui/Icon';
import './PasswordInput.scss';

type OwnProps = {
  isLoading?: boolean;
  isPasswordVisible?: boolean;
  error?: string;
  hint?: string;
  placeholder?: string;
  submitLabel?: string;
  description?: string;
  /** Shows a disabled button while the field is empty, instead of none. */
  shouldShowSubmit?: boolean;
  /** Each change clears the field. While the value is false, the field isn't visible. */
  shouldResetValue?: boolean;
  /** For passwords that belong to this device and not to an account. */
  shouldDisablePasswordManager?: boolean;
  noRipple?: boolean;
  clearError: () => void;
  onChangePasswordVisibility: (isVisible: boolean) => void;
  onInputChange?: (password: string) => void;
  /** If it's missing, there is no submit button. */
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
      // The first run must not clear a password that a password manager has already filled in.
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
    // Without a handler, the event must not reach a form around this one.
    if (!onSubmit) event.stopPropagation();
    // Password managers fill in the field and submit the form at once, before the state is updated.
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
      {/* Browsers fill in the first password field of a page, and take the text field before it for the user name.
          This hidden field catches that. It has its own form, since in the other one it would keep Enter from
          submitting. */}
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
