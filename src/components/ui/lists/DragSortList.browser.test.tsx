import { afterEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../../test/page';
import Vexel, { render } from '../../../framework';
import DragSortList from './DragSortList';

const container = document.body.appendChild(document.createElement('div'));

afterEach(() => {
  render(undefined, container);
});

test('two rows that are moved before the list is drawn anew both keep their new places', async () => {
  const onSort = vi.fn();
  render(
    <DragSortList ids={['a', 'b', 'c', 'd']} rowHeight={20} renderRow={(id) => <p>{id}</p>} onSort={onSort} />,
    container,
  );
  await pageUpdated();
  for (const row of container.querySelectorAll<HTMLElement>('.DragSortItem')) row.style.height = '20px';

  const knobs = container.querySelectorAll('.draggable-knob');
  for (const index of [0, 2]) {
    for (const type of ['keydown', 'keyup']) {
      knobs[index].dispatchEvent(new KeyboardEvent(type, { key: 'ArrowDown', bubbles: true }));
    }
  }
  expect(onSort.mock.lastCall).toEqual([['b', 'a', 'd', 'c']]);
});
