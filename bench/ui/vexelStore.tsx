/** @jsxRuntime classic @jsx Vexel.createElement */
import Vexel, { createStore, memo, queueReflowTask, render } from '../../src/framework';

type Item = { id: number; label: string };
/**
 * `ids` decides which rows are shown and in what order, `byId` what they contain. An item can
 * outlast its row, because removing only shortens `ids`.
 */
type State = { ids: number[]; byId: Record<number, Item>; selectedId: number };
type Payloads = { select: { id: number }; remove: { id: number } };

/**
 * Each call must return new ids, since `add` merges by id: a repeated one would replace the
 * earlier item and give two rows the same key.
 */
declare const benchRows: (count: number) => Item[];

const EMPTY: State = { ids: [], byId: {}, selectedId: 0 };

export function mount(container: HTMLElement) {
  const { getGlobal, setGlobal, getActions, addActionHandler, withGlobal } = createStore<State, Payloads>(EMPTY);

  // The two actions serve clicks in the rows and take ids. The methods returned below use
  // `setGlobal` directly and take positions.
  addActionHandler('select', (global, _, { id }) => ({ ...global, selectedId: id }));
  addActionHandler('remove', (global, _, { id }) => ({ ...global, ids: global.ids.filter((other) => other !== id) }));

  type OwnProps = { id: number };
  type StateProps = { item: Item; isSelected: boolean };

  const Row = memo(
    withGlobal<OwnProps>(({ byId, selectedId }, { id }): StateProps | object => {
      const item = byId[id];
      // After `run` or `clear`, the id of an old row may be gone from `byId`. Its container then
      // gets no `item` at all.
      return item ? { item, isSelected: id === selectedId } : {};
    })(({ item, isSelected }: OwnProps & StateProps) => (
      <tr className={isSelected ? 'danger' : ''}>
        <td className="id">{item.id}</td>
        <td className="label">
          <a onClick={() => getActions().select({ id: item.id })}>{item.label}</a>
        </td>
        <td className="x">
          <a onClick={() => getActions().remove({ id: item.id })}>
            <span aria-hidden="true" />
          </a>
        </td>
        <td />
      </tr>
    )),
  );

  // Depends on `ids` alone. Selecting or relabelling rows keeps that array as it is, so such
  // changes concern only the rows.
  const Table = withGlobal(({ ids }: State) => ({ ids }))(({ ids }) => (
    <table>
      <tbody vexelFastList>
        {ids.map((id) => (
          <Row key={id} id={id} />
        ))}
      </tbody>
    </table>
  ));

  async function change(update: (global: State) => State) {
    setGlobal(update(getGlobal()));
    // Containers react at the end of the tick, and only then request an update of the page.
    await Promise.resolve();
    await new Promise<void>((resolve) => {
      // The task returns `resolve` instead of calling it, so the promise settles only when the
      // queue calls the function that it got back.
      queueReflowTask(() => resolve);
    });
  }

  const index = (items: Item[]) => Object.fromEntries(items.map((item) => [item.id, item]));
  const getIds = (items: Item[]) => items.map(({ id }) => id);

  // The root is rendered only here. All later changes reach the page through the store.
  render(<Table />, container);

  return {
    run: (count: number) =>
      change(() => {
        const items = benchRows(count);
        return { ids: getIds(items), byId: index(items), selectedId: 0 };
      }),
    add: (count: number) =>
      change(({ ids, byId, selectedId }) => {
        const items = benchRows(count);
        return { ids: ids.concat(getIds(items)), byId: { ...byId, ...index(items) }, selectedId };
      }),
    update: () =>
      change((global) => {
        const byId = { ...global.byId };
        // Goes by position in the shown order, not by id. Items in between stay the same objects
        // in the copied `byId`, so their rows get equal props.
        for (let i = 0; i < global.ids.length; i += 10) {
          const item = byId[global.ids[i]];
          byId[item.id] = { id: item.id, label: `${item.label} !!!` };
        }
        return { ...global, byId };
      }),
    select: (position: number) => change((global) => ({ ...global, selectedId: global.ids[position] })),
    swapRows: () => change((global) => ({ ...global, ids: swap(global.ids) })),
    remove: (position: number) => change((global) => ({ ...global, ids: global.ids.toSpliced(position, 1) })),
    clear: () => change(() => ({ ...EMPTY })),
  };
}

function swap<Value>(list: Value[]) {
  // Positions 1 and 998 must exist, so the table needs at least 999 rows.
  return list.with(1, list[998]).with(998, list[1]);
}
