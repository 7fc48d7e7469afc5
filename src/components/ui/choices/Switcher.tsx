import Vexel, { type ElementEvent, type HtmlProps, memo, useStableCallback } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import './Switcher.scss';

type InputProps = HtmlProps<HTMLInputElement>;

type OwnProps = Pick<InputProps, 'id' | 'name' | 'checked' | 'disabled' | 'onChange'> & {
  value?: string;
  /** The name of the switch for screen readers, also shown as its tooltip. */
  label: string;
  /** The switch only shows its state and ignores presses, for example in a row that is a button itself. */
  inactive?: boolean;
  /** Hides the switch from screen readers, because the row around it has the same role and state. */
  isDecorative?: boolean;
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
  isDecorative,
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
      inert={isDecorative}
      // Browsers would add the label of an inert switch to the name of its row.
      aria-hidden={isDecorative || undefined}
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
        tabIndex={inactive ? -1 : undefined}
        aria-label={label}
        onChange={handleChange}
      />
      <span className="widget" />
    </label>
  );
};

export default memo(Switcher);
