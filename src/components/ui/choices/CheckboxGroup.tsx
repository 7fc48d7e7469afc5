/*
 * Shows a list of checkboxes and reports the whole new selection after a change. The selection in
 * use lives in chosenRef, which follows the selected prop only when the content of that prop
 * changes.
 */
import Vexel, {
  type ElementEvent,
  memo,
  usePersistentRef,
  useRerender,
  useStableCallback,
  type VexelNode,
} from '../../../framework';
import { valuesDeepEqual } from '../../../shared/equality';
import Checkbox from './Checkbox';

type OwnProps = {
  id?: string;
  options: readonly { label: VexelNode; subLabel?: string; value: string; disabled?: boolean }[];
  selected?: readonly string[];
  disabled?: boolean;
  round?: boolean;
  /** Values of the options that are being saved. */
  loadingOptions?: readonly string[];
  onChange: (selected: string[]) => void;
};

const NOTHING: readonly string[] = [];

const CheckboxGroup = ({ id, options, selected = NOTHING, disabled, round, loadingOptions, onChange }: OwnProps) => {
  // The parent may not store the selection, or only pass the new one after another checkbox has been clicked.
  const rerender = useRerender();
  const chosenRef = usePersistentRef(selected);
  const lastSelectedRef = usePersistentRef(selected);
  // With ['a'] passed and 'b' ticked, chosenRef holds ['a', 'b']. Another render with ['a'] keeps
  // that, even if the array is a new one, and a render with ['c'] replaces it.
  if (!valuesDeepEqual(selected, lastSelectedRef.current)) chosenRef.current = selected;
  lastSelectedRef.current = selected;

  const handleChange = useStableCallback((event: ElementEvent<HTMLInputElement>) => {
    const { value, checked } = event.currentTarget;
    // The value is taken out first, so ticking can't add it twice. A ticked value goes to the end,
    // so the list has the order of ticking, not that of the options.
    const others = chosenRef.current.filter((chosen) => chosen !== value);
    const chosen = checked ? [...others, value] : others;
    // This is set before onChange, so that a second click builds on this one even without a render
    // in between. Writing to a ref draws nothing, hence the rerender.
    chosenRef.current = chosen;
    rerender();
    onChange(chosen);
  });

  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset has default styles and a special layout
    <div id={id} className="radio-group" role="group">
      {options.map((option) => (
        <Checkbox
          key={option.value}
          label={option.label}
          subLabel={option.subLabel}
          value={option.value}
          checked={chosenRef.current.includes(option.value)}
          disabled={option.disabled || disabled}
          round={round}
          isLoading={loadingOptions?.includes(option.value)}
          onChange={handleChange}
        />
      ))}
    </div>
  );
};

export default memo(CheckboxGroup);
