/*
 * Renders a one-line form whose value may be left out, used for the hint and the recovery e-mail.
 * A submit passes on the trimmed text, or takes the skip path if nothing is left of it, with a
 * prompt in between if the parent wants one. The parent decides what an empty value means and owns
 * the error and loading states.
 */
import Vexel, {
  type ElementEvent,
  memo,
  useBooleanState,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { renderText } from '../../common/helpers/renderText';
import EmojiIcon from '../../common/stickers/EmojiIcon';
import Button from '../../ui/Button';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import InputText from '../../ui/fields/InputText';
import { useFieldFocus } from '../../ui/focus/useFieldFocus';
import './PasswordForm.scss';

type OwnProps = {
  isActive: boolean;
  /** Whether this screen or one of its next steps is shown. The text is kept until then. */
  isOpen: boolean;
  emoji: string;
  label: string;
  inputMode?: 'email';
  error?: string;
  isLoading?: boolean;
  /**
   * Asks before an empty value is submitted. Without it, an empty submit skips at once.
   */
  shouldConfirmSkip?: boolean;
  clearError?: () => void;
  /** If the user skips the step, the text is empty. */
  onSubmit: (value: string) => void;
};

const EMOJI_SIZE = 160;

/** A screen that asks for something optional, such as a hint. */
const SkippableField = ({
  isActive,
  isOpen,
  emoji,
  label,
  inputMode,
  error,
  isLoading,
  shouldConfirmSkip,
  clearError,
  onSubmit,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const fieldRef = usePersistentRef<HTMLInputElement>();
  const [value, setValue] = useState('');
  const [isSkipping, askToSkip, stopAsking] = useBooleanState();
  useFieldFocus(fieldRef, isActive);

  // Depends on isOpen and not on isActive, so the text is still there when the user comes back
  // from a next step.
  useDeferredEffect(() => {
    if (!isOpen) setValue('');
  }, [isOpen]);

  const handleInput = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) => {
    if (error) clearError?.();
    setValue(currentTarget.value);
  });
  // Serves both the confirmed prompt and the direct skip. In the second case the prompt was never
  // open, and closing it changes nothing.
  const skip = useStableCallback(() => {
    stopAsking();
    onSubmit('');
  });
  const submit = useStableCallback((event: SubmitEvent) => {
    event.preventDefault();
    // The form can also be submitted with Enter, so a second request is held back here and not
    // only by the button.
    if (isLoading) return;
    // Text such as "  blue " is passed on as "blue", while spaces alone count as a skip. The
    // button label uses the same trimmed test, so it says beforehand which of the two will happen.
    const typed = value.trim();
    if (typed) onSubmit(typed);
    else if (shouldConfirmSkip) askToSkip();
    else skip();
  });

  return (
    <form className="PasswordForm custom-scroll" autoComplete="off" onSubmit={submit}>
      <EmojiIcon emoji={emoji} size={EMOJI_SIZE} />
      <InputText ref={fieldRef} label={label} value={value} inputMode={inputMode} error={error} onInput={handleInput} />
      <Button type="submit" isText={!value.trim()} isLoading={isLoading}>
        {translate(value.trim() ? 'Continue' : 'YourEmailSkip')}
      </Button>
      {shouldConfirmSkip && (
        <ConfirmPrompt
          isOpen={isSkipping}
          title={translate('YourEmailSkipWarning')}
          textParts={renderText(translate('YourEmailSkipWarningText'), ['br', 'simple_markdown'])}
          confirmLabel={translate('YourEmailSkip')}
          confirmIsDestructive
          confirmHandler={skip}
          onClose={stopAsking}
        />
      )}
    </form>
  );
};

export default memo(SkippableField);
