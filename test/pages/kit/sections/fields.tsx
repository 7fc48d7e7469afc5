/*
 * Shows text fields, search fields and selects when empty, filled, failing, loading or disabled.
 * The values are fixed props and no example keeps state, so what is typed is not stored by this
 * code.
 */
import InputText from '../../../../src/components/ui/fields/InputText';
import SearchInput from '../../../../src/components/ui/fields/SearchInput';
import Select from '../../../../src/components/ui/fields/Select';
import TextArea from '../../../../src/components/ui/fields/TextArea';
import Vexel from '../../../../src/framework';
import type { KitSection } from '../section';

/**
 * The search fields get this for changes and, where they have a value, for resetting it.
 */
const ignore = () => undefined;
/**
 * Long enough to wrap several times, so the height of the text area can be compared with the empty
 * one above it.
 */
const LONG_TEXT =
  'A channel about the garden behind the house: what grows there, what does not, and who ate it in the end. New pictures every Sunday.';

/**
 * The pairs with the same label differ in one respect, such as a value or an error, which makes
 * shifts in the layout easy to spot. The Arabic field has both label and value from right to left.
 * The indicator of 125 is a fixed string and is not counted from the text.
 */
export default {
  title: 'Fields',
  examples: {
    'One line: empty, filled, wrong, right, not to be changed': () => (
      <div className="column">
        <InputText label="First name" placeholder="Ann" />
        <InputText label="First name" value="Ann" />
        <InputText label="Username" value="ann" error="This name is already taken." />
        <InputText label="Username" value="ann_of_the_gables" success="ann_of_the_gables is available." />
        <InputText label="Phone number" value="+1 202 555 0123" disabled />
        <InputText placeholder="No label" />
        <InputText label="اسم المستخدم" value="مرحبا" />
      </div>
    ),
    'Several lines': () => (
      <div className="column">
        <TextArea label="Bio (optional)" />
        <TextArea label="Description" value={LONG_TEXT} maxLengthIndicator="125" />
      </div>
    ),
    'Search: empty, filled, loading': () => (
      <div className="column" style="display: grid; gap: 1rem">
        <SearchInput onChange={ignore} />
        <SearchInput value="garden" onChange={ignore} onReset={ignore} />
        <SearchInput value="garden" isLoading onChange={ignore} onReset={ignore} />
      </div>
    ),
    // The country's `value` must equal that of one of its options. The month has none, so the
    // browser picks its first option, which is empty and leaves the label without a chosen text.
    Choices: () => (
      <div className="column">
        <Select id="kit-country" label="Country" value="nl" hasArrow>
          <option value="nl">Netherlands</option>
          <option value="pt">Portugal</option>
        </Select>
        <Select id="kit-month" label="Month" hasArrow>
          <option value="" />
          <option value="1">January</option>
        </Select>
      </div>
    ),
  },
} satisfies KitSection;
