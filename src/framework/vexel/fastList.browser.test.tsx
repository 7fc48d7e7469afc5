/*
 * Checks which rows a `vexelFastList` inserts, moves or keeps when it changes from one list to
 * another. The fixed cases count the nodes that enter the list, so a result in the right order
 * still fails if it took needless moves. The random rounds check order and node identity over many
 * changes in a row, with each round starting from the list that the last one left.
 */
import { expect, test } from 'vitest';
import { renderInPage } from '../../../test/page';
import { SeededRandom } from '../../../test/simulation/simulatedTime';
import Vexel, { memo, render } from '../index';

type Item = { key?: string; order?: number; version?: number };

const Row = memo(({ item }: { item: Item }) => <li>{`${item.key}${item.version ?? ''}`}</li>);
const List = ({ items }: { items: Item[] }) => (
  <ul vexelFastList>
    {items.map((item) => (item.key ? <Row key={item.key} vexelOrderKey={item.order} item={item} /> : 'text'))}
  </ul>
);

/** Renders one list after the other. Returns the rows that were inserted or moved for the second one. */
function renderChange(oldItems: Item[], items: Item[]) {
  const container = renderInPage(<List items={oldItems} />);
  const observer = new MutationObserver(() => {});
  // Observing starts after the first render, so its insertions don't count. `subtree` is needed
  // because the rows are children of the `ul`, not of the container.
  observer.observe(container, { childList: true, subtree: true });
  render(<List items={items} />, container);
  const added = observer.takeRecords().flatMap(({ addedNodes }) => Array.from(addedNodes, (node) => node.textContent));
  return { texts: Array.from(container.firstChild!.childNodes, (node) => node.textContent), added };
}

const keyed = (keys: string) => Array.from(keys, (key) => ({ key }));

// Each case gives the old list, the new one and the rows that may enter. In CAB the rows had the
// positions 2, 0, 1; A and B still rise, so C alone has to move.
test.each([
  ['the fewest rows move', keyed('ABC'), keyed('CAB'), ['C']],
  ['a row without neighbours in common is not moved for its neighbours', keyed('ABCD'), keyed('XBYD'), ['X', 'Y']],
  ['ends that change places', keyed('ABCDE'), keyed('EBCDA'), ['E', 'A']],
  ['a new list', keyed('AB'), keyed('CD'), ['C', 'D']],
  [
    'only a row with a changed order key moves',
    [
      { key: 'A', order: 3 },
      { key: 'B', order: 2 },
    ],
    [
      { key: 'B', order: 2 },
      { key: 'A', order: 1 },
    ],
    ['A'],
  ],
  [
    'a row whose order key changes in place stays',
    [
      { key: 'A', order: 3 },
      { key: 'B', order: 2 },
    ],
    [
      { key: 'A', order: 4 },
      { key: 'B', order: 2 },
    ],
    [],
  ],
  ['an unkeyed child at another position is a new one', [{}, { key: 'A' }], [{ key: 'A' }, {}], ['text']],
])('%s', (_, oldItems: Item[], items: Item[], expectedAdded: string[]) => {
  const { texts, added } = renderChange(oldItems, items);
  expect(texts).toEqual(items.map(({ key }) => key ?? 'text'));
  // Sorted because the order of the insertions doesn't matter. A row that is moved twice appears
  // twice and fails the case.
  expect(added.toSorted()).toEqual(expectedAdded.toSorted());
});

test('the order is right after any change, with and without order keys, and rows keep their nodes', () => {
  const random = new SeededRandom(7).below;
  for (const hasOrder of [false, true]) {
    let items: Item[] = [];
    const container = renderInPage(<List items={items} />);
    for (let round = 0; round < 1500; round++) {
      const nodes = new Map(items.map(({ key }, i) => [key, container.firstChild!.childNodes[i]]));
      items = items
        .filter(() => random(6))
        .map((item) => (random(3) ? item : { ...item, order: random(9), version: random(2) }));
      // The round is part of the key, so a removed key never comes back. The space at the end
      // keeps key and version apart in the row's text.
      for (let i = random(3); i > 0; i--) items.push({ key: `${round}.${i} `, order: random(9) });
      // With order keys the list has to be sorted by them, since a row with an unchanged key isn't
      // moved. The sort is stable, so rows with equal keys keep their order.
      items = hasOrder ? items.sort((a, b) => a.order! - b.order!) : items.sort(() => random(3) - 1);
      if (!hasOrder) items = items.map((item) => ({ ...item, order: undefined }));

      render(<List items={items} />, container);
      const rows = Array.from(container.firstChild!.childNodes);
      const texts = rows.map((node) => node.textContent);
      const expected = items.map(({ key, version }) => `${key}${version ?? ''}`);
      if (texts.join() !== expected.join()) expect(texts, `round ${round}`).toEqual(expected);
      items.forEach(({ key }, i) => {
        if (nodes.has(key) && nodes.get(key) !== rows[i]) throw new Error(`Row ${key} was made anew in round ${round}`);
      });
    }
  }
});
