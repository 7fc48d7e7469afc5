/*
 * Shows a range input with a separately drawn filled track, for a numeric range or for a list of
 * named steps. The input and the clickable step names both report a number through onChange. No
 * value is stored here, so the parent must pass the new one back for the track and the active step
 * to follow.
 */
import Vexel, { type ElementEvent, memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import './RangeSlider.scss';

type OwnProps = {
  /** Labels of the steps. If they are set, the value is an index of this list. */
  options?: readonly string[];
  min?: number;
  max?: number;
  step?: number;
  label?: string;
  /** The name of the slider for screen readers. */
  ariaLabel?: string;
  value: number;
  disabled?: boolean;
  bold?: boolean;
  className?: string;
  renderValue?: (value: number) => string;
  onChange: (value: number) => void;
};

/**
 * The order of the parameters matters, because max reads options and ariaLabel reads label. Four
 * options without a max give the range 0 to 3, and without options it is 0 to 100.
 */
const RangeSlider = ({
  options,
  min = 0,
  max = options ? options.length - 1 : 100,
  step = 1,
  label,
  ariaLabel = label,
  value,
  disabled,
  bold,
  className,
  renderValue,
  onChange,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const handleChange = useStableCallback((event: ElementEvent<HTMLInputElement>) =>
    onChange(Number(event.currentTarget.value)),
  );

  // Index 1 of five options fills 1 / 4 = 25%, and 15 between 10 and 20 fills 5 / 10 = 50%.
  const filledShare = options ? value / (options.length - 1) : (value - min) / (max - min);
  // This is undefined if there are neither options nor renderValue. The top row then shows the
  // plain number, and aria-valuetext isn't set.
  const valueText = options ? options[value] : renderValue?.(value);

  return (
    <div className={joinClassNames(className, 'RangeSlider', disabled && 'disabled', bold && 'bold')}>
      {label && (
        <div className="slider-top-row" dir={translate.isRtl ? 'rtl' : undefined}>
          <span className="label">{label}</span>
          {!options && <bdi className="value">{valueText ?? value}</bdi>}
        </div>
      )}
      <div className="slider-main">
        <div className="slider-fill-track" style={`width: ${filledShare * 100}%`} />
        <input
          className="RangeSlider__input"
          type="range"
          min={String(min)}
          max={String(max)}
          step={String(step)}
          value={value}
          disabled={disabled}
          aria-label={ariaLabel}
          aria-valuetext={valueText}
          onChange={handleChange}
        />
        {options && (
          <div className="slider-options" aria-hidden>
            {options.map((option, index) => (
              // biome-ignore lint/a11y: keyboard users operate the input
              <div
                className={joinClassNames('slider-option', index === value && 'active')}
                onClick={() => onChange(index)}
              >
                <bdi>{option}</bdi>
              </div>
            ))}
          </div>
        )}
      </div>
    </div>
  );
};

export default memo(RangeSlider);
