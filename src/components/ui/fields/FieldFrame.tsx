import Vexel, { useDeferredEffect, useTranslateFunction, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { announce } from '../helpers/announce';

export type FieldTexts = {
  className?: string;
  value?: string;
  label?: string;
  error?: string;
  success?: string;
};

/** Attributes that text fields pass on to their `<input>` or `<textarea>`. */
export type TextFieldAttribute =
  | 'id'
  | 'disabled'
  | 'readOnly'
  | 'placeholder'
  | 'autoComplete'
  | 'inputMode'
  | 'maxLength'
  | 'tabIndex'
  | 'onChange'
  | 'onInput'
  | 'onKeyPress'
  | 'onKeyDown'
  | 'onFocus'
  | 'onBlur'
  | 'onPaste';

type OwnProps = FieldTexts & {
  fieldId?: string;
  disabled?: boolean;
  isLabelHidden?: boolean;
  children: VexelNode;
};

/** The frame and label of a field. An error or a success message replaces the label. */
const FieldFrame = ({
  className,
  fieldId,
  label,
  value,
  error,
  success,
  disabled,
  isLabelHidden,
  children,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const outcome = error || success;
  const labelText = outcome || label;
  useSpokenOutcome(outcome);

  return (
    <div
      className={joinClassNames(
        'input-group',
        value && 'touched',
        error ? 'error' : success && 'success',
        disabled && 'disabled',
        labelText && 'with-label',
        className,
      )}
      dir={translate.isRtl ? 'rtl' : undefined}
    >
      {children}
      {labelText && !isLabelHidden && (
        <label htmlFor={fieldId}>
          <bdi>{labelText}</bdi>
        </label>
      )}
    </div>
  );
};

/** Screen readers don't notice when the description of a field changes, so the new text is announced. */
export function useSpokenOutcome(outcome?: string) {
  useDeferredEffect(() => {
    if (outcome) announce(outcome);
  }, [outcome]);
}

export default FieldFrame;
