/*
 * Draws a multi-line text field in a FieldFrame, with the caller holding the text in `value`. An
 * edit first passes through `replaceNewlines`, unless line breaks are kept, and then reaches the
 * caller's `onChange`.
 */
import Vexel, {
  type ElementEvent,
  type HtmlProps,
  memo,
  type Ref,
  usePersistentRef,
  useStableCallback,
} from '../../../framework';
import FieldFrame, { type FieldTexts, type TextFieldAttribute } from './FieldFrame';
import { useHeightOfText } from './useHeightOfText';
import './TextArea.scss';

type FieldProps = Pick<HtmlProps<HTMLTextAreaElement>, TextFieldAttribute>;

type OwnProps = FieldTexts &
  FieldProps & {
    ref?: Ref<HTMLTextAreaElement | undefined>;
    /** Shows how many characters can still be added. */
    maxLengthIndicator?: string;
    /** Keeps line breaks. By default, they are replaced by spaces. */
    noReplaceNewlines?: boolean;
  };

const TextArea = ({
  ref,
  className,
  value,
  label,
  error,
  success,
  maxLengthIndicator,
  noReplaceNewlines,
  onChange,
  ...fieldProps
}: OwnProps) => {
  const ownRef = usePersistentRef<HTMLTextAreaElement>();
  // `useHeightOfText` is given the element's ref even if the caller passes none.
  const fieldRef = ref ?? ownRef;
  useHeightOfText(fieldRef, value);

  const handleChange = useStableCallback((event: ElementEvent<HTMLTextAreaElement>) => {
    // The field is changed in place before `onChange` runs, so a caller that reads its value there
    // gets spaces instead of line breaks.
    if (!noReplaceNewlines) replaceNewlines(event.currentTarget);
    onChange?.(event);
  });

  return (
    <FieldFrame
      className={className}
      fieldId={fieldProps.id}
      label={label}
      value={value}
      error={error}
      success={success}
      disabled={fieldProps.disabled || fieldProps.readOnly}
    >
      <textarea
        {...fieldProps}
        ref={fieldRef}
        className="form-control"
        dir="auto"
        value={value || ''}
        aria-label={label}
        aria-description={error || success}
        aria-invalid={Boolean(error)}
        onChange={handleChange}
      />
      {maxLengthIndicator && <div className="max-length-indicator">{maxLengthIndicator}</div>}
    </FieldFrame>
  );
};

function replaceNewlines(field: HTMLTextAreaElement) {
  if (!field.value.includes('\n')) return;

  // Assigning a changed value moves the caret to the end, so its position is read first and
  // restored afterwards. One space replaces one line break, which keeps offsets valid: a caret at
  // 3 in "ab\ncd" is still at 3 in "ab cd". A selected range collapses to its end.
  const { selectionEnd } = field;
  field.value = field.value.replace(/\n/g, ' ');
  field.setSelectionRange(selectionEnd, selectionEnd);
}

export default memo(TextArea);
