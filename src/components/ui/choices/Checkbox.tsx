/*
 * Renders a checkbox inside a label, with an optional second line, icon and spinner. A change of
 * the input goes through handleChange to the parent, which supplies the checked state. A click on
 * the texts reaches onClickLabel first, because the browser passes a label's click on to the input
 * only after the handlers have run.
 */
import Vexel, {
  type ElementEvent,
  type HtmlProps,
  memo,
  stopPropagation,
  useStableCallback,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import type { IconName } from '../../../shared/types';
import { renderEmoji } from '../helpers/emojiPictures';
import Icon from '../Icon';
import Spinner from '../placeholders/Spinner';
import './Checkbox.scss';

type InputProps = HtmlProps<HTMLInputElement>;

type OwnProps = Pick<InputProps, 'id' | 'name' | 'checked' | 'disabled' | 'onChange' | 'vexelExperimentControlled'> & {
  value?: string;
  label: VexelNode;
  subLabel?: string;
  round?: boolean;
  /** Shows a ban sign in place of an empty box, for permissions that are denied. */
  blocking?: boolean;
  isLoading?: boolean;
  className?: string;
  rightIcon?: IconName;
  onCheck?: (isChecked: boolean) => void;
  /** Called for clicks on the label. If the handler cancels the event, the checkbox doesn't change. */
  onClickLabel?: (event: MouseEvent, value?: string) => void;
};

const Checkbox = ({
  id,
  name,
  value,
  label,
  subLabel,
  checked,
  disabled,
  round,
  blocking,
  isLoading,
  className,
  rightIcon,
  vexelExperimentControlled,
  onChange,
  onCheck,
  onClickLabel,
}: OwnProps) => {
  const translate = useTranslateFunction();

  const handleChange = useStableCallback((event: ElementEvent<HTMLInputElement>) => {
    // Nothing is reported while disabled, even if a change event still arrives.
    if (disabled) return;
    // onCheck gets the state that the input has after onChange has run.
    onChange?.(event);
    onCheck?.(event.currentTarget.checked);
  });

  const handleClick = useStableCallback((event: ElementEvent<HTMLLabelElement, MouseEvent>) => {
    // A click on the label's own area, outside its children, has the label as its target and isn't
    // reported.
    if (event.target !== event.currentTarget) onClickLabel?.(event, value);
  });

  // The browser answers a click on the label with a second click on the input. If onClickLabel is
  // set, stopPropagation keeps that second click from bubbling up to the label, so the handler
  // isn't called for it. isLoading adds a class and the spinner but doesn't disable the input.
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: keyboard users operate the input
    <label
      className={joinClassNames(
        'Checkbox',
        disabled && 'disabled',
        round && 'round',
        isLoading && 'loading',
        blocking && 'blocking',
        className,
      )}
      dir={translate.isRtl ? 'rtl' : undefined}
      onClick={onClickLabel && handleClick}
    >
      <input
        type="checkbox"
        id={id}
        name={name}
        value={value}
        checked={checked}
        disabled={disabled}
        vexelExperimentControlled={vexelExperimentControlled}
        onChange={handleChange}
        onClick={onClickLabel && stopPropagation}
      />
      <div className="Checkbox-main">
        <span className="label" dir="auto">
          {renderEmoji(label)}
          {rightIcon && <Icon name={rightIcon} className="right-icon" />}
        </span>
        {subLabel && (
          <span className="subLabel" dir="auto">
            {renderEmoji(subLabel)}
          </span>
        )}
      </div>
      {isLoading && <Spinner />}
    </label>
  );
};

export default memo(Checkbox);
