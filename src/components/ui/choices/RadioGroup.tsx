import Vexel, { type ElementEvent, memo, useStableCallback, type VexelNode } from '../../../framework';
import Radio from './Radio';

export type RadioGroupProps<Value extends string> = {
  id?: string;
  /** The `name` of all inputs in the group. It must be unique on the page. */
  name: string;
  options: readonly { label: VexelNode; subLabel?: string; value: Value; hidden?: boolean }[];
  selected?: Value;
  disabled?: boolean;
  /** Value of the option that is being saved. */
  loadingOption?: Value;
  onChange?: (value: Value, event: ElementEvent<HTMLInputElement>) => void;
};

const RadioGroup = <Value extends string>({
  id,
  name,
  options,
  selected,
  disabled,
  loadingOption,
  onChange,
}: RadioGroupProps<Value>) => {
  const handleChange = useStableCallback((event: ElementEvent<HTMLInputElement>) => {
    const radio = event.currentTarget;
    onChange?.(radio.value as Value, event);
    // The parent may reject the choice, so the old one is restored. If the parent accepts it, the next render shows it.
    const radios = radio.closest('.radio-group')!.querySelectorAll('input');
    const selectedRadio = Array.from(radios).find(({ value }) => value === selected);
    if (selectedRadio) selectedRadio.checked = true;
  });

  return (
    <div id={id} className="radio-group" role="radiogroup">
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

export default memo(RadioGroup);
