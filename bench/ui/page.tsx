/*
 * Times table operations in three implementations, and changes to a store with many connected
 * cells, all inside the page. `runBenchmark`, set on `window` for the runner, does the tables
 * first and then the store. Each implementation becomes a `Show` that brings its table to a given
 * list, so one loop can drive all three. Only synchronous work is timed: whatever is put off until
 * later would be missing from the figures.
 */
import Vexel, { createStore, memo, render } from '../../src/framework';
import { type Item, mountPlain, mountPreact } from './peers';

type Show = (items: Item[], selectedId: number) => void;
/**
 * Returns the next list, and the id to select if there is one. Items that don't change must stay
 * the same objects, because the memoized rows and the plain DOM code compare them by identity.
 */
type Operation = (items: Item[]) => [items: Item[], selectedId?: number];

const ROUNDS = 25;
const ROW_COUNT = 1000;
const CHANGE_COUNT = 50;

/**
 * Counts up over the whole run, so no two created lists share a key, and 0 is free to mean that
 * nothing is selected.
 */
let lastId = 0;

/**
 * The fixed positions rely on 1,000 rows. Every 10th row means indexes 0 to 990, so 100 new items.
 * In the swap, `items[1]` still reads the original list, as `with` returns a copy.
 */
const operations: Record<string, Operation> = {
  'create 1,000 rows': () => [createItems()],
  'replace all rows': () => [createItems()],
  'change every 10th row': (items) => [
    items.map((item, i) => (i % 10 ? item : { id: item.id, label: `${item.label} !!!` })),
  ],
  'select a row': (items) => [items, items[5].id],
  'swap two rows': (items) => [items.with(1, items[998]).with(998, items[1])],
  'remove a row': (items) => [items.toSpliced(4, 1)],
  'append 1,000 rows': (items) => [items.concat(createItems())],
  'clear all rows': () => [[]],
};

function createItems(): Item[] {
  return Array.from({ length: ROW_COUNT }, () => ({ id: ++lastId, label: `row ${lastId}` }));
}

function mountVexel(container: HTMLElement): Show {
  const Row = memo(({ item, isSelected }: { item: Item; isSelected: boolean }) => (
    <tr className={isSelected ? 'danger' : ''}>
      <td className="id">{item.id}</td>
      <td className="label">
        <a>{item.label}</a>
      </td>
      <td className="x">
        <a>
          <span aria-hidden="true" />
        </a>
      </td>
      <td />
    </tr>
  ));
  return (items, selectedId) =>
    render(
      <table>
        <tbody vexelFastList>
          {items.map((item) => (
            <Row key={item.id} item={item} isSelected={item.id === selectedId} />
          ))}
        </tbody>
      </table>,
      container,
    );
}

/**
 * Median milliseconds by operation and framework. The frameworks take turns, so that other programs slow them down
 * equally.
 */
function compareTables() {
  // Each table is mounted once, so a `show` updates what the one before it left in the same
  // container.
  const shows = Object.entries({ Vexel: mountVexel, Preact: mountPreact, 'plain DOM': mountPlain }).map(
    ([name, mount]) => [name, mount(addContainer())] as const,
  );
  return Object.entries(operations).map(([operation, change]) => {
    const times: Record<string, number[]> = {};
    for (let round = 0; round < ROUNDS; round++) {
      for (const [name, show] of shows) {
        // Creating starts from an empty table, and everything else from 1,000 fresh rows. Showing
        // this start isn't timed.
        const items = operation.startsWith('create') ? [] : createItems();
        show(items, 0);
        const [newItems, selectedId = 0] = change(items);
        times[name] ??= [];
        times[name].push(measure(() => show(newItems, selectedId)));
      }
    }
    return { operation, ...Object.fromEntries(Object.entries(times).map(([name, list]) => [name, getMedian(list)])) };
  });
}

/** Measures how long the store needs to find the one container that a change concerns. */
function measureStore() {
  return [100, 1000, 5000].map((count) => {
    const initial: Record<number, number> = Object.fromEntries(Array.from({ length: count }, (_, i) => [i, 0]));
    const { getGlobal, setGlobal, withGlobal } = createStore<{ values: Record<number, number> }, object>({
      values: initial,
    });
    const Cell = withGlobal(({ values }, { id }: { id: number }) => ({ value: values[id] }))(({ value }) => (
      <i>{value}</i>
    ));
    const container = addContainer();
    render(
      <p>
        {Object.keys(initial).map((id) => (
          <Cell key={id} id={Number(id)} />
        ))}
      </p>,
      container,
    );

    // A single change is faster than the clock can measure, so many are timed together.
    const times = Array.from({ length: ROUNDS }, (_, round) => {
      const { values } = getGlobal();
      // The states are made before the clock starts, so copying up to 5,000 values isn't timed. No
      // earlier round has used the value `round + 1`, so it is always a change.
      const globals = Array.from({ length: CHANGE_COUNT }, (__, id) => ({ values: { ...values, [id]: round + 1 } }));
      return measure(() => {
        for (const global of globals) setGlobal(global, { forceSyncOnIOs: true });
      });
    });
    render(undefined, container);
    // A sample covers 50 changes, so 5 ms in total mean 0.1 ms for one.
    return { containers: count, 'one setGlobal': getMedian(times) / CHANGE_COUNT };
  });
}

function addContainer() {
  return document.querySelector('#app')!.appendChild(document.createElement('div'));
}

function measure(run: () => void) {
  const startedAt = performance.now();
  run();
  return performance.now() - startedAt;
}

/**
 * Sorts a copy, and takes index 12 of 25 rounds, the middle one.
 */
function getMedian(list: number[]) {
  return list.toSorted((a, b) => a - b)[list.length >> 1];
}

Object.assign(window, { runBenchmark: () => ({ tables: compareTables(), store: measureStore() }) });
