/*
 * Shows the picker in working order, with selecting and searching, and its chips by themselves.
 * Example holds the selection and the search text, narrows the sample people by that text, and
 * passes the result to Picker, whose callbacks update the state again.
 */
import Picker from '../../../../src/components/common/picker/Picker';
import PickerSelectedItem from '../../../../src/components/common/picker/PickerSelectedItem';
import Vexel, { useState } from '../../../../src/framework';
import { people } from '../people';
import type { KitSection } from '../section';

type PickerProps = Parameters<typeof Picker>[0];

const IDS = Object.values(people).map(({ id }) => id);
const ignore = () => undefined;

/**
 * The given selection only sets the starting state; from then on the picker's own changes count.
 */
const Example = ({ selectedIds: initialIds, ...props }: Partial<PickerProps>) => {
  const [selectedIds, setSelectedIds] = useState(initialIds ?? []);
  const [filterValue, setFilterValue] = useState('');
  const itemIds = IDS.filter((id) => {
    const peer = people[Object.keys(people).find((name) => people[name as keyof typeof people].id === id) as 'ada'];
    // Searches the peer's whole JSON, so ids and even property names match, not just what is
    // visible. An empty filter matches everybody.
    return JSON.stringify(peer).toLowerCase().includes(filterValue.toLowerCase());
  });

  // The props are spread last and override the values above them, even with undefined. That is how
  // itemIds={undefined} shows a picker whose list has not arrived, while an empty array shows one
  // without results.
  return (
    <div className="column" style="height: 26rem; border: 1px solid var(--color-borders)">
      <Picker
        itemIds={itemIds}
        selectedIds={selectedIds}
        filterValue={filterValue}
        isSearchable
        onSelectedIdsChange={setSelectedIds}
        onFilterChange={setFilterValue}
        {...props}
      />
    </div>
  );
};

/**
 * The literal ids must exist among the sample people.
 */
export default {
  title: 'Pickers',
  examples: {
    'Some selected': () => <Example selectedIds={['2', '7', people.forum.id, '1']} />,
    'Many selected, two for good': () => (
      <Example selectedIds={IDS} lockedIds={['3', '8']} isRoundCheckbox forceShowSelf onDisabledClick={ignore} />
    ),
    'None there': () => (
      <div className="row" style="align-items: start">
        <Example itemIds={[]} />
        <Example itemIds={undefined} isSearchable={false} />
      </div>
    ),
    'Chips by themselves': () => (
      <>
        <div className="row">
          <PickerSelectedItem icon="calendar" title="Last week" fluid canClose onClick={ignore} />
          <PickerSelectedItem peerId="2" fluid />
          <PickerSelectedItem peerId="3" fluid withPeerColors onClick={ignore} />
          <PickerSelectedItem peerId={people.forum.id} fluid withPeerColors onClick={ignore} />
          <PickerSelectedItem peerId="5" fluid onClick={ignore} />
          <PickerSelectedItem peerId="1" fluid onClick={ignore} />
        </div>
        <div className="row">
          <div data-state="hover">
            <PickerSelectedItem peerId="2" fluid onClick={ignore} />
          </div>
          <div data-state="hover">
            <PickerSelectedItem peerId="2" fluid canClose onClick={ignore} />
          </div>
          <div data-state="focus focus-visible">
            <PickerSelectedItem peerId={people.forum.id} fluid canClose onClick={ignore} />
          </div>
          <div data-state="focus focus-visible">
            <PickerSelectedItem peerId="8" isMinimized canClose onClick={ignore} />
          </div>
        </div>
      </>
    ),
  },
} satisfies KitSection;
