/*
 * Drives the picker in a real browser page, with an owner component that holds the selection and
 * the search text as the picker expects. Tests press rows and chips or type on the keyboard, wait
 * for the page to update, then compare the owner's latest state with the focus and the rendered
 * elements. The last test renders the picker directly, to change its items between two searches.
 */
import '../../../styles/index.scss';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeGlobal, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { range } from '../../../../test/range';
import { setUpTexts } from '../../../../test/texts';
import Vexel, { useState } from '../../../framework';
import { setGlobal } from '../../../global';
import Picker from './Picker';

const IDS = Array.from({ length: 12 }, (_, index) => String(index + 1));

beforeAll(() => setUpTexts(false));
// Recreates the users for each test, because the last test replaces them with 300 others.
beforeEach(() => setGlobal(makeGlobal({ users: IDS.map((id) => makeUser({ id })) })));

function showPicker(initialIds: string[], lockedIds?: string[]) {
  const onDisabledClick = vi.fn();
  // The owner copies its state into this object on each render, which lets a test read it from
  // outside. It's current only after the page has updated.
  const latest = { selectedIds: initialIds, filterValue: 'us' };

  const Owner = () => {
    const [selectedIds, setSelectedIds] = useState(initialIds);
    const [filterValue, setFilterValue] = useState('us');
    Object.assign(latest, { selectedIds, filterValue });
    return (
      <Picker
        itemIds={IDS}
        selectedIds={selectedIds}
        lockedIds={lockedIds}
        filterValue={filterValue}
        isSearchable
        onSelectedIdsChange={setSelectedIds}
        onFilterChange={setFilterValue}
        onDisabledClick={onDisabledClick}
      />
    );
  };

  const container = renderInPage(<Owner />);
  // Takes the first element that contains the name. "User 1" is also part of "User 10", so the
  // result relies on the lower number coming first.
  const findByName = (selector: string, name: string) =>
    Array.from(container.querySelectorAll<HTMLElement>(selector)).find((element) =>
      element.textContent.includes(name),
    )!;
  return {
    latest,
    onDisabledClick,
    search: container.querySelector<HTMLInputElement>('input[type="text"]')!,
    // Queried again on each call, since chips come and go with the selection.
    getChips: () => Array.from(container.querySelectorAll<HTMLElement>('.PickerSelectedItem')),
    getRow: (name: string) => findByName('.ListItem-button', name),
  };
}

/**
 * Returns false if a handler prevented the default action. For mousedown that action includes
 * moving the focus, so false means that the search field keeps it.
 */
function press(element: HTMLElement) {
  return element.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, cancelable: true }));
}

test('choosing a person clears the search field, which keeps the focus', async () => {
  const { latest, getRow } = showPicker(['3']);
  const isFocusMoved = press(getRow('User 2'));
  await pageUpdated();
  expect(latest).toEqual({ selectedIds: ['3', '2'], filterValue: '' });
  expect(isFocusMoved).toBe(false);
  expect(getRow('User 2').ariaChecked).toBe('true');

  // A second press on a chosen person removes them, and the order of the others stays.
  press(getRow('User 3'));
  await pageUpdated();
  expect(latest.selectedIds).toEqual(['2']);
});

test('Enter chooses the first person that was found, and arrow keys move through the list', async () => {
  const { latest, search, getRow } = showPicker([]);
  // The field gets its focus some time after rendering, and keys pressed earlier would go
  // elsewhere.
  await expect.poll(() => document.activeElement).toBe(search);
  await userEvent.keyboard('{Enter}');
  await pageUpdated();
  expect(latest).toEqual({ selectedIds: ['1'], filterValue: '' });

  // This Enter has no effect because the search is empty now; otherwise it would deselect user 1
  // again. The first arrow key goes from the field to the first row, the second one to User 2.
  await userEvent.keyboard('{Enter}{ArrowDown}{ArrowDown}');
  expect(document.activeElement).toBe(getRow('User 2'));
  await userEvent.keyboard('{Enter}');
  await pageUpdated();
  expect(latest.selectedIds).toEqual(['1', '2']);

  // The next name can be typed at once.
  await userEvent.keyboard('5');
  expect(latest.filterValue).toBe('5');
});

test('a locked person can not be deselected', async () => {
  const { latest, getRow, getChips, onDisabledClick } = showPicker(['3', '5'], ['5']);
  // The locked chip comes first although it was selected last, and its label doesn't offer
  // removal.
  expect(getChips().map((chip) => chip.ariaLabel)).toEqual(['User 5', 'User 3, Remove']);
  press(getRow('User 5'));
  await pageUpdated();
  expect(onDisabledClick).toHaveBeenCalledExactlyOnceWith('5');
  // The search text stays as well, because the picker returns before it reports any change.
  expect(latest).toEqual({ selectedIds: ['3', '5'], filterValue: 'us' });
});

test('only the last five of many chips have names, and removing one focuses the search field', async () => {
  const { latest, getChips, search } = showPicker(IDS);
  // There are 12 chips, more than the 10 that may all have names. The first 12 - 5 = 7 are
  // minimized and have no name element.
  expect(getChips().map((chip) => chip.querySelector('.item-name')?.textContent)).toEqual([
    ...Array(7).fill(undefined),
    ...['User 8', 'User 9', 'User 10', 'User 11', 'User 12'],
  ]);

  // The focus matters: the picker moves it to the search field only if a chip had it.
  getChips()[0].focus();
  getChips()[0].dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }));
  await pageUpdated();
  expect(latest.selectedIds).toEqual(IDS.slice(1));
  expect(document.activeElement).toBe(search);
});

test('a search shows its first results, and the others while the user scrolls', async () => {
  const ids = range(1, 300).map(String);
  setGlobal(makeGlobal({ users: ids.map((id) => makeUser({ id })) }));
  // Both searches are rendered into the same container, so the second one updates the existing
  // picker with its scroll position instead of creating a new one.
  const container = document.body.appendChild(document.createElement('div'));
  const show = async (itemIds: string[], filterValue: string) => {
    renderInPage(<Picker itemIds={itemIds} selectedIds={[]} filterValue={filterValue} isSearchable />, container);
    await pageUpdated();
  };
  await show(ids, '');
  const list = container.querySelector<HTMLElement>('.picker-list')!;
  // Without a limited height the list would grow with its rows and there would be nothing to
  // scroll.
  list.style.maxHeight = '20rem';
  const getRows = () => Array.from(list.querySelectorAll('.ListItem'), (row) => row.textContent);
  const scrollToEnd = async () => {
    // Scrolls until the last row no longer changes, which means that no further rows were added.
    for (let previous = ''; previous !== getRows().at(-1); ) {
      previous = getRows().at(-1)!;
      list.scrollTop = list.scrollHeight;
      await pageUpdated();
      await pageUpdated();
    }
  };
  await scrollToEnd();

  // Leaves users 101 to 300. Fewer than 100 of these 200 may be rendered at first, and the list
  // has to be back at the top despite the earlier scrolling.
  await show(ids.slice(100), 'us');
  expect(getRows().length).toBeLessThan(100);
  expect(getRows()[0]).toContain('User 101');
  expect(list.scrollTop).toBe(0);
  await scrollToEnd();
  expect(getRows().at(-1)).toContain('User 300');
});
