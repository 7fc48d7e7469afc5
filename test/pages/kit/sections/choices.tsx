/*
 * Shows checkboxes, radio buttons, switches and sliders in their various forms. Apart from two
 * sliders that keep their value in state, the controls get fixed values and either no handler or
 * one that does nothing, so the page looks the same on every screenshot.
 */
import Checkbox from '../../../../src/components/ui/choices/Checkbox';
import CheckboxGroup from '../../../../src/components/ui/choices/CheckboxGroup';
import RadioGroup from '../../../../src/components/ui/choices/RadioGroup';
import RangeSlider from '../../../../src/components/ui/choices/RangeSlider';
import Switcher from '../../../../src/components/ui/choices/Switcher';
import Toggle from '../../../../src/components/ui/choices/Toggle';
import Vexel, { useState } from '../../../../src/framework';
import type { KitSection } from '../section';

/**
 * For components that are given an `onChange` while their value is meant to stay as it is.
 */
const ignore = () => undefined;

/**
 * The first two sliders pass their new value back through state, so they can be dragged. Volume
 * and Locked keep receiving 30 and 60, whatever is done to them.
 */
const Sliders = () => {
  // Must lie within the `min` and `max` given below, 12 to 20; 16 puts the handle in the middle.
  const [size, setSize] = useState(16);
  // A number, not one of the option texts, although the options themselves are strings.
  const [days, setDays] = useState(2);

  return (
    <div className="column">
      <RangeSlider label="Message text size" min={12} max={20} value={size} onChange={setSize} />
      <RangeSlider
        label="Keep media"
        options={['3 days', '1 week', '1 month', 'Forever']}
        value={days}
        onChange={setDays}
      />
      <RangeSlider label="Volume" bold value={30} renderValue={(value) => `${value} %`} onChange={ignore} />
      <RangeSlider label="Locked" disabled value={60} onChange={ignore} />
    </div>
  );
};

/**
 * In the groups, `selected` and `loadingOption` refer to options by `value`, not by label, so they
 * must be changed together with the options. The radio group has contacts selected while nobody is
 * being saved, which shows both marks at once, and one option is passed as `hidden`.
 */
export default {
  title: 'Choices',
  examples: {
    // Covers each flag on its own, with a label too long for one line to show how the text wraps
    // beside the box.
    Checkboxes: () => (
      <div className="column">
        <Checkbox label="Off" />
        <Checkbox label="On" subLabel="With a line below that says more" checked />
        <Checkbox label="A text that is too long for a single line and goes on in the next one" checked />
        <Checkbox label="Round" round checked />
        <Checkbox label="Forbidden" blocking />
        <Checkbox label="Being saved" isLoading checked />
        <Checkbox label="Not for you" rightIcon="lock" disabled checked />
      </div>
    ),
    'Groups: of checkboxes, of radio buttons, one of them being saved, one without its circle': () => (
      <div className="column">
        <CheckboxGroup
          options={[
            { label: 'Photos', value: 'photos' },
            { label: 'Videos', value: 'videos', subLabel: 'Up to 2 GB each' },
          ]}
          selected={['photos']}
          onChange={ignore}
        />
        <br />
        <RadioGroup
          name="kit-visibility"
          options={[
            { label: 'Everybody', value: 'everybody' },
            { label: 'My contacts', value: 'contacts', subLabel: 'And whom you add below' },
            { label: 'Nobody', value: 'nobody' },
            { label: 'Only in groups', value: 'groups', hidden: true },
          ]}
          selected="contacts"
          loadingOption="nobody"
          onChange={ignore}
        />
      </div>
    ),
    'Switches: off, on, disabled; of three states': () => (
      <div className="row">
        <Switcher label="Sound" />
        <Switcher label="Sound" checked />
        <Switcher label="Sound" checked disabled />
        <Toggle value="min" />
        <Toggle value="mid" />
        <Toggle value="max" />
      </div>
    ),
    Sliders,
  },
} satisfies KitSection;
