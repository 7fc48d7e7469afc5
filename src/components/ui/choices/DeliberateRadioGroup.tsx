import Vexel, { type ElementEvent, memo, useStableCallback } from '../../../framework';
import RadioGroup, { type RadioGroupProps } from './RadioGroup';

type OwnProps<Value extends string> = Omit<RadioGroupProps<Value>, 'onChange'> & { onChange: (value: Value) => void };

const ARROW_STEPS: Partial<Record<string, -1 | 1>> = { ArrowUp: -1, ArrowLeft: -1, ArrowDown: 1, ArrowRight: 1 };

/**
 * A group of radio buttons for choices that take effect at once. The arrow keys only move the focus, and an option is
 * chosen by a click, Space or Enter. The mark stays at the choice in effect, so that nobody leaves with another belief.
 */
const DeliberateRadioGroup = <Value extends string>({ onChange, ...groupProps }: OwnProps<Value>) => {
  const handleKeyDown = useStableCallback((event: ElementEvent<HTMLElement, KeyboardEvent>) => {
    const { key, target, currentTarget } = event;
    const step = ARROW_STEPS[key];
    if (!(target instanceof HTMLInputElement) || (!step && key !== 'Enter')) return;

    event.preventDefault();
    if (step) {
      const radios = Array.from(currentTarget.querySelectorAll<HTMLInputElement>('input:enabled'));
      radios.at((radios.indexOf(target) + step) % radios.length)!.focus();
    } else {
      target.click();
    }
  });

  const handleClick = useStableCallback(({ target }: MouseEvent) => {
    if (target instanceof HTMLInputElement) onChange(target.value as Value);
  });

  return (
    <div onKeyDown={handleKeyDown} onClick={handleClick}>
      <RadioGroup {...groupProps} />
    </div>
  );
};

export default memo(DeliberateRadioGroup);
