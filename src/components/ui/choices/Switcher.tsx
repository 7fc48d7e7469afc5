import Vexel, { type ElementEvent, type HtmlProps, memo, useStableCallback } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import './Switcher.scss';

type InputProps = HtmlProps<HTMLInputElement>;

type OwnProps = Pick<InputProps, 'id' | 'name' | 'checked' | 'disabled' | 'onChange'> & {
  value?: string;
  /** Its name for screen readers, and its title. */
  label: string;
  /** Only shows its state, as in a row that is a button itself. */
  inactive?: boolean;
  /** The row around it is what is pressed, and tells screen readers the same. */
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
      // An inert name would still become a part of the row's.
      aria-hidden={isDecorative || undefined}
    >
      <input
        type="checkbox"
        // biome-ignore lint/a11y/useAriaPropsForRole: the browser tells whether a native box is checked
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
