import Vexel, { type ElementEvent, type HtmlProps, memo, useStableCallback } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import './Switcher.scss';

type InputProps = HtmlProps<HTMLInputElement>;

type OwnProps = Pick<InputProps, 'id' | 'name' | 'checked' | 'disabled' | 'onChange'> & {
  value?: string;
  /** The name of the switch for screen readers, also shown as its tooltip. */
  label: string;
  /** The switch only shows the state of the row around it. Presses and screen readers only reach the row. */
  inactive?: boolean;
  noAnimation?: boolean;
  onCheck?: (isChecked: boolean) => void;
};

const Switcher = ({
  id,
  name,
  value,
  label,
  checked = false,
  disabled,
  inactive,
  noAnimation,
  onChange,
  onCheck,
}: OwnProps) => {
  const handleChange = useStableCallback((event: ElementEvent<HTMLInputElement>) => {
    onChange?.(event);
    onCheck?.(event.currentTarget.checked);
  });

  return (
    <label
      className={joinClassNames(
        'Switcher',
        disabled && 'disabled',
        inactive && 'inactive',
        noAnimation && 'no-animation',
      )}
      title={label}
      inert={inactive}
      // Browsers would add the label of an inert switch to the name of its row.
      aria-hidden={inactive || undefined}
    >
      <input
        type="checkbox"
        // biome-ignore lint/a11y/useAriaPropsForRole: browsers report the state of a native checkbox themselves
        role="switch"
        id={id}
        name={name}
        value={value}
        checked={checked}
        disabled={disabled}
        aria-label={label}
        onChange={handleChange}
      />
      <span className="widget" />
    </label>
  );
};

export default memo(Switcher);
