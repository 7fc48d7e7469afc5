/*
 * Renders one radio button inside a label, with an optional second line and a spinner. It keeps no
 * state: checked comes from the parent, and a change goes straight to onChange.
 */
import Vexel, { type HtmlProps, memo, useTranslateFunction, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import Spinner from '../placeholders/Spinner';
import './Radio.scss';

type OwnProps = Pick<HtmlProps<HTMLInputElement>, 'id' | 'name' | 'checked' | 'disabled' | 'onChange'> & {
  value: string;
  label: VexelNode;
  subLabel?: string;
  /** Hides the circle, so that only the texts remain. */
  hidden?: boolean;
  isLoading?: boolean;
};

const Radio = ({ id, label, subLabel, value, name, checked, disabled, hidden, isLoading, onChange }: OwnProps) => {
  const { isRtl } = useTranslateFunction();
  // In a right-to-left interface the label is set to rtl, and each text finds its own direction.
  // Otherwise both attributes are left out and the direction is inherited.
  const textDir = isRtl ? 'auto' : undefined;

  // A hidden radio is also disabled, so it can't be focused or chosen.
  return (
    <label
      className={joinClassNames('Radio', disabled && 'disabled', hidden && 'hidden-widget', isLoading && 'loading')}
      dir={isRtl ? 'rtl' : undefined}
    >
      <input
        type="radio"
        name={name}
        value={value}
        id={id}
        checked={checked}
        disabled={disabled || hidden}
        onChange={onChange}
      />
      <div className="Radio-main">
        <span className="label" dir={textDir}>
          {label}
        </span>
        {subLabel && (
          <span className="subLabel" dir={textDir}>
            {subLabel}
          </span>
        )}
      </div>
      {isLoading && <Spinner />}
    </label>
  );
};

export default memo(Radio);
