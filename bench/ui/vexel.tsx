/** @jsxRuntime classic @jsx Vexel.createElement */
import Vexel, { memo, render, type VirtualElement } from '../../src/framework';

type Item = { id: number; label: string };
/** The state contains finished elements, so that changing a row only creates one new element. */
type State = { items: Item[]; rows: VirtualElement[]; selectedId: number };

/**
 * A global function that the page has to provide. Its ids must be unique and not 0, which stands
 * for no selection.
 */
declare const benchRows: (count: number) => Item[];

export function mount(container: HTMLElement) {
  // Replaced as a whole by `change`, never modified. `items` and `rows` run in parallel: the
  // element at an index shows the item at the same index.
  let state: State = { items: [], rows: [], selectedId: 0 };

  // The handlers read `state` when they are clicked, not when the row is rendered, so an element
  // that was made long ago still acts on the current table.
  const Row = memo(({ item, isSelected }: { item: Item; isSelected: boolean }) => (
    <tr className={isSelected ? 'danger' : ''}>
      <td className="id">{item.id}</td>
      <td className="label">
        <a onClick={() => change(select(state, item.id))}>{item.label}</a>
      </td>
      <td className="x">
        <a onClick={() => change(remove(state, state.items.indexOf(item)))}>
          <span aria-hidden="true" />
        </a>
      </td>
      <td />
    </tr>
  ));

  const Table = ({ rows }: { rows: VirtualElement[] }) => (
    <table>
      <tbody vexelFastList>{rows}</tbody>
    </table>
  );

  const renderRow = (item: Item, isSelected = false) => <Row key={item.id} item={item} isSelected={isSelected} />;

  function select({ items, rows, selectedId }: State, newId: number): State {
    const newRows = rows.slice();
    // Only the row that loses the selection and the one that gains it get new elements. From 3 to
    // 7, row 3 is rendered unselected and row 7 selected. An id of 0 or of a removed row is
    // skipped, and a row that is selected again stays selected.
    for (const id of [selectedId, newId]) {
      const index = id ? items.findIndex((item) => item.id === id) : -1;
      if (index !== -1) newRows[index] = renderRow(items[index], id === newId);
    }
    return { items, rows: newRows, selectedId: newId };
  }

  // The index must exist, as -1 would take away the last row. `selectedId` may still name the
  // removed row, which `select` copes with.
  function remove({ items, rows, selectedId }: State, index: number): State {
    return { items: items.toSpliced(index, 1), rows: rows.toSpliced(index, 1), selectedId };
  }

  /** Rendering from the root happens at once, as in the other adapters. Other updates would wait for the next frame. */
  async function change(newState: State) {
    state = newState;
    // Nothing is awaited before this, so `render` has already been called when the caller gets the
    // promise.
    render(<Table rows={state.rows} />, container);
  }

  render(<Table rows={[]} />, container);

  return {
    run(count: number) {
      const items = benchRows(count);
      return change({ items, rows: items.map((item) => renderRow(item)), selectedId: 0 });
    },
    add(count: number) {
      const added = benchRows(count);
      const rows = state.rows.concat(added.map((item) => renderRow(item)));
      return change({ items: state.items.concat(added), rows, selectedId: state.selectedId });
    },
    update() {
      const items = state.items.slice();
      const rows = state.rows.slice();
      // Indexes 0, 10, 20 and so on get a new item and a new element. All others pass on the
      // element that they had.
      for (let i = 0; i < items.length; i += 10) {
        items[i] = { id: items[i].id, label: `${items[i].label} !!!` };
        rows[i] = renderRow(items[i], items[i].id === state.selectedId);
      }
      return change({ items, rows, selectedId: state.selectedId });
    },
    select: (index: number) => change(select(state, state.items[index].id)),
    swapRows: () => change({ ...state, items: swap(state.items), rows: swap(state.rows) }),
    remove: (index: number) => change(remove(state, index)),
    clear: () => change({ items: [], rows: [], selectedId: 0 }),
  };
}

function swap<Value>(list: Value[]) {
  // Needs at least 999 rows, as `with` throws for an index outside the list. Both values come from
  // the original list.
  return list.with(1, list[998]).with(998, list[1]);
}
