/*
 * Checks `DragSortList` together with its rows, from key presses to the new order. In the first
 * test the parent ignores `onSort`, so `ids` stays the same and only the list itself can remember
 * the first move. In the second the parent stores the order, so the rows really change places in
 * the page.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel, { render, useState } from '../../../framework';
import '../focus/focusPlaces';
import DragSortList from './DragSortList';

const container = document.body.appendChild(document.createElement('div'));

beforeAll(() => setUpTexts(false));
afterEach(() => {
  render(undefined, container);
});

test('two rows that are moved before the list renders again both keep their new places', async () => {
  const onSort = vi.fn();
  render(
    <DragSortList ids={['a', 'b', 'c', 'd']} rowHeight={20} renderRow={(id) => <p>{id}</p>} onSort={onSort} />,
    container,
  );
  await pageUpdated();
  // A key moves a row by its measured height, and the list divides that by `rowHeight`: 20 / 20 is
  // one place.
  for (const row of container.querySelectorAll<HTMLElement>('.DragSortItem')) row.style.height = '20px';

  const knobs = container.querySelectorAll('.draggable-knob');
  // Moving `a` down gives b, a, c, d. Moving `c` down must start from there and give b, a, d, c;
  // from the old `ids` it would give a, b, d, c.
  for (const index of [0, 2]) {
    for (const type of ['keydown', 'keyup']) {
      knobs[index].dispatchEvent(new KeyboardEvent(type, { key: 'ArrowDown', bubbles: true }));
    }
  }
  expect(onSort.mock.lastCall).toEqual([['b', 'a', 'd', 'c']]);
});

test('a row that is moved by keyboard keeps the focus, and its new place is announced', async () => {
  const List = () => {
    const [ids, setIds] = useState(['a', 'b', 'c']);
    const renderRow = (id: string) => <p style="height: 20px; margin: 0">{id}</p>;
    return <DragSortList ids={ids} rowHeight={20} renderRow={renderRow} onSort={setIds} />;
  };
  const list = renderInPage(<List />);
  await pageUpdated();

  list.querySelector<HTMLElement>('.draggable-knob')!.focus();
  for (const [key, place, order] of [
    ['ArrowDown', 2, 'bac'],
    ['ArrowDown', 3, 'bca'],
    ['ArrowUp', 2, 'bac'],
  ]) {
    // The keys go to whatever has the focus, so the second and third press work only if the handle
    // of `a` still has it.
    await userEvent.keyboard(`{${key}}`);
    await expect.poll(() => document.querySelector('[role="log"]')!.lastChild?.textContent).toBe(`Place ${place} of 3`);
    expect(Array.from(list.querySelectorAll('p'), ({ textContent }) => textContent).join('')).toBe(order);
    expect(document.activeElement!.closest('.DragSortItem')!.textContent).toBe('a');
  }
});
