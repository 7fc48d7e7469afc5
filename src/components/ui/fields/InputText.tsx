import Vexel, { type HtmlProps, memo, type Ref } from '../../../framework';
import FieldFrame, { type FieldTexts, type TextFieldAttribute } from './FieldFrame';

type OwnProps = FieldTexts &
  Pick<HtmlProps<HTMLInputElement>, TextFieldAttribute | 'vexelExperimentControlled'> & {
    ref?: Ref<HTMLInputElement | undefined>;
  };

const InputText = ({ className, value, label, error, success, ...inputProps }: OwnProps) => (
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
      value={value || ''}
      aria-label={label}
      aria-description={error || success}
      aria-invalid={Boolean(error)}
    />
  </FieldFrame>
);

export default memo(InputText);
