import Vexel, { type HtmlProps, memo, type Ref } from '../../../framework';
import FieldFrame from './FieldFrame';

type InputProps = HtmlProps<HTMLInputElement>;

type OwnProps = Pick<
  InputProps,
  | 'id'
  | 'disabled'
  | 'readOnly'
  | 'placeholder'
  | 'autoComplete'
  | 'inputMode'
  | 'maxLength'
  | 'tabIndex'
  | 'vexelExperimentControlled'
  | 'onChange'
  | 'onInput'
  | 'onKeyPress'
  | 'onKeyDown'
  | 'onBlur'
  | 'onPaste'
> & {
  ref?: Ref<HTMLInputElement | undefined>;
  className?: string;
  value?: string;
  label?: string;
  error?: string;
  success?: string;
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
      aria-label={error || success || label}
      aria-invalid={Boolean(error)}
    />
  </FieldFrame>
);

export default memo(InputText);
