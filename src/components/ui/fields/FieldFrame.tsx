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

/** What fields for texts hand on to their element, whether it has one line or several. */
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

/** What the framed fields share. An error or a success says so in place of the label. */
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

/** Screen readers don't tell by themselves that the description of a field has changed. */
export function useSpokenOutcome(outcome?: string) {
  useDeferredEffect(() => {
    if (outcome) announce(outcome);
  }, [outcome]);
}

export default FieldFrame;
