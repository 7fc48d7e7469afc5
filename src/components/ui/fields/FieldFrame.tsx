import Vexel, { useTranslateFunction, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';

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
  const labelText = error || success || label;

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

export default FieldFrame;
