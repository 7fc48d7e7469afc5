import Vexel, { type ElementEvent, memo, usePersistentRef, useStableCallback, useState } from '../../../framework';
import { isPressKey } from '../helpers/pressKey';
import RadioGroup, { type RadioGroupProps } from './RadioGroup';

type OwnProps<Value extends string> = Omit<RadioGroupProps<Value>, 'onChange'> & { onChange: (value: Value) => void };

/**
 * A group of radio buttons for choices that take effect at once. The arrow keys
 * only move through the options. An option is chosen by a click, Space or Enter.
 */
const DeliberateRadioGroup = <Value extends string>({ selected, onChange, ...groupProps }: OwnProps<Value>) => {
  const [lookedAt, setLookedAt] = useState<Value>();
  const isLookingRef = usePersistentRef(false);

  function choose({ value }: HTMLInputElement) {
    setLookedAt(undefined);
    onChange(value as Value);
  }

  const handleKeyDown = useStableCallback((event: ElementEvent<HTMLElement, KeyboardEvent>) => {
    isLookingRef.current = event.key.startsWith('Arrow');
    const { target } = event;
    if (!isPressKey(event) || !(target instanceof HTMLInputElement)) return;
    event.preventDefault();
    choose(target);
  });

  // An arrow key doesn't always cause a click. Without this reset, the next click of the mouse would be ignored.
  const handleKeyUp = useStableCallback(() => {
    isLookingRef.current = false;
  });

  const handleClick = useStableCallback(({ target }: MouseEvent) => {
    if (!(target instanceof HTMLInputElement)) return;
    if (isLookingRef.current) setLookedAt(target.value as Value);
    else choose(target);
  });

  const handleBlur = useStableCallback((event: ElementEvent<HTMLElement, FocusEvent>) => {
    if (!event.currentTarget.contains(event.relatedTarget as Node | null)) setLookedAt(undefined);
  });

  return (
    <div onKeyDown={handleKeyDown} onKeyUp={handleKeyUp} onClick={handleClick} onBlur={handleBlur}>
      <RadioGroup {...groupProps} selected={lookedAt ?? selected} />
    </div>
  );
};

export default memo(DeliberateRadioGroup);
