/*
 * Draws a one-line text input whose text the caller holds in `value`, within a FieldFrame that
 * shows its label, or an error or success message.
 */
import Vexel, { type HtmlProps, memo, type Ref } from '../../../framework';
import FieldFrame, { type FieldTexts, type TextFieldAttribute } from './FieldFrame';
import { showPlainDigits } from './plainDigits';

type OwnProps = FieldTexts &
  Pick<HtmlProps<HTMLInputElement>, TextFieldAttribute | 'vexelExperimentControlled'> & {
    ref?: Ref<HTMLInputElement | undefined>;
  };

const NUMBER_MODES: OwnProps['inputMode'][] = ['numeric', 'decimal', 'tel'];

/**
 * The remaining props, `ref` among them, are spread first, so the attributes written after them
 * win.
 */
const InputText = ({ className, value, label, error, success, onInput, ...inputProps }: OwnProps) => (
  <FieldFrame
    className={className}
    fieldId={inputProps.id}
    label={label}
    value={value}
    error={error}
    success={success}
    disabled={inputProps.disabled || inputProps.readOnly}
  >
    <input
      {...inputProps}
      className="form-control"
      type="text"
      dir="auto"
      onInput={(event) => {
        // This comes before the caller's handler, which therefore reads the field as
        // `showPlainDigits` leaves it. Without an `inputMode`, the step is skipped.
        if (NUMBER_MODES.includes(inputProps.inputMode)) showPlainDigits(event.currentTarget);
        onInput?.(event);
      }}
      value={value || ''}
      aria-label={label}
      aria-description={error || success}
      aria-invalid={Boolean(error)}
    />
  </FieldFrame>
);

export default memo(InputText);
