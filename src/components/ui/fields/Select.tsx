/*
 * Wraps a native `<select>` in a FieldFrame, with the caller holding the choice in `value` and
 * supplying the options as children.
 */
import Vexel, { type HtmlProps, memo, type Ref, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import FieldFrame from './FieldFrame';
import './Select.scss';

type OwnProps = Pick<HtmlProps<HTMLSelectElement>, 'id' | 'tabIndex' | 'autoComplete' | 'onChange'> & {
  ref?: Ref<HTMLSelectElement | undefined>;
  value?: string;
  /** The label is only shown if the field has an id. */
  label?: string;
  hasArrow?: boolean;
  error?: string;
  /** The `<option>` elements. */
  children: VexelNode;
};

/**
 * A visible `<label>` finds its field through the id, so without one it is left out and
 * `aria-label` names the field instead. An error replaces the label's text in the frame, but
 * `aria-label` keeps it.
 */
const Select = ({ ref, id, value, label, hasArrow, error, tabIndex, autoComplete, onChange, children }: OwnProps) => (
  <FieldFrame
    className={joinClassNames('Select', hasArrow && 'with-arrow')}
    fieldId={id}
    label={label}
    value={value}
    error={error}
    isLabelHidden={!id}
  >
    <select
      ref={ref}
      className="form-control"
      id={id}
      value={value || ''}
      tabIndex={tabIndex}
      autoComplete={autoComplete}
      aria-label={label}
      aria-description={error}
      aria-invalid={Boolean(error)}
      onChange={onChange}
    >
      {children}
    </select>
  </FieldFrame>
);

export default memo(Select);
