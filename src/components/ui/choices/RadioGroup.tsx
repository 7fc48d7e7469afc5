import Vexel, { type ElementEvent, memo, useStableCallback, type VexelNode } from '../../../framework';
import Radio from './Radio';

export type RadioGroupProps<Value extends string> = {
  id?: string;
  /** The same for all its buttons and for no others on the page. */
  name: string;
  options: readonly { label: VexelNode; subLabel?: string; value: Value; hidden?: boolean }[];
  selected?: Value;
  disabled?: boolean;
  /** The arrow keys only lead from one to the next: for choices that others may see at once. */
  isDeliberate?: boolean;
  /** The value of the option that is being saved. */
  loadingOption?: Value;
  onChange?: (value: Value, event: ElementEvent<HTMLInputElement>) => void;
};

const RadioGroup = <Value extends string>({
  id,
  name,
  options,
  selected,
  disabled,
  isDeliberate,
  loadingOption,
  onChange,
}: RadioGroupProps<Value>) => {
  const handleChange = useStableCallback((event: ElementEvent<HTMLInputElement>) => {
    const radio = event.currentTarget;
    onChange?.(radio.value as Value, event);
    // The owner may refuse the choice. Otherwise the next render shows it.
    const radios = radio.closest('.radio-group')!.querySelectorAll('input');
    const selectedRadio = Array.from(radios).find(({ value }) => value === selected);
    if (selectedRadio) selectedRadio.checked = true;
  });

  return (
    <div id={id} className="radio-group" role="radiogroup" onKeyDown={isDeliberate ? handleDeliberateKey : undefined}>
      {options.map((option) => (
        <Radio
          key={option.value}
          name={name}
          label={option.label}
          subLabel={option.subLabel}
          value={option.value}
          checked={option.value === selected}
          hidden={option.hidden}
          disabled={disabled}
          isLoading={option.value === loadingOption}
          onChange={handleChange}
        />
      ))}
    </div>
  );
};

const ARROW_STEPS: Record<string, number> = { ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1 };

function handleDeliberateKey(event: ElementEvent<HTMLElement, KeyboardEvent>) {
  const { target, currentTarget, key } = event;
  const step = ARROW_STEPS[key];
  if (!(target instanceof HTMLInputElement) || (!step && key !== 'Enter')) return;

  event.preventDefault();
  if (!step) {
    target.click();
    return;
  }
  const inputs = Array.from(currentTarget.querySelectorAll<HTMLInputElement>('input:enabled'));
  inputs.at((inputs.indexOf(target) + step) % inputs.length)!.focus();
}

export default memo(RadioGroup);
