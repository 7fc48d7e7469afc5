/** @jsxRuntime classic @jsx Vexel.createElement */
import Vexel, { memo, render, useMutatePhaseEffect, useState, type VirtualElement } from '../../src/framework';

type Item = { id: number; label: string };
/** The rows are kept as elements, so that a change of one row makes one new element. */
type State = { items: Item[]; rows: VirtualElement[]; selectedId: number };

declare const benchRows: (count: number) => Item[];

export function mount(container: HTMLElement) {
  let setState: (change: (state: State) => State) => void;
  let onShown: (() => void) | undefined;

  const Row = memo(({ item, isSelected }: { item: Item; isSelected: boolean }) => (
    <tr className={isSelected ? 'danger' : ''}>
      <td className="id">{item.id}</td>
      <td className="label">
        <a onClick={() => setState((state) => select(state, item.id))}>{item.label}</a>
      </td>
      <td className="x">
        <a onClick={() => setState((state) => remove(state, state.items.indexOf(item)))}>
          <span aria-hidden="true" />
        </a>
      </td>
      <td />
    </tr>
  ));

  function Table() {
    const [state, setTableState] = useState<State>({ items: [], rows: [], selectedId: 0 });
    setState = setTableState;
    useMutatePhaseEffect(() => onShown?.());
    return (
      <table>
        <tbody vexelFastList>{state.rows}</tbody>
      </table>
    );
  }

  const renderRow = (item: Item, isSelected = false) => <Row key={item.id} item={item} isSelected={isSelected} />;

  function select({ items, rows, selectedId }: State, newId: number): State {
    const newRows = rows.slice();
    for (const id of [selectedId, newId]) {
      const index = id ? items.findIndex((item) => item.id === id) : -1;
      if (index !== -1) newRows[index] = renderRow(items[index], id === newId);
    }
    return { items, rows: newRows, selectedId: newId };
  }

  function remove({ items, rows, selectedId }: State, index: number): State {
    return { items: items.toSpliced(index, 1), rows: rows.toSpliced(index, 1), selectedId };
  }

  function change(update: (state: State) => State) {
    return new Promise<void>((resolve) => {
      onShown = resolve;
      setState(update);
    });
  }

  render(<Table />, container);

  return {
    run: (count: number) =>
      change(() => {
        const items = benchRows(count);
        return { items, rows: items.map((item) => renderRow(item)), selectedId: 0 };
      }),
    add: (count: number) =>
      change(({ items, rows, selectedId }) => {
        const added = benchRows(count);
        return { items: items.concat(added), rows: rows.concat(added.map((item) => renderRow(item))), selectedId };
      }),
    update: () =>
      change(({ items, rows, selectedId }) => {
        const newItems = items.slice();
        const newRows = rows.slice();
        for (let i = 0; i < items.length; i += 10) {
          newItems[i] = { id: items[i].id, label: `${items[i].label} !!!` };
          newRows[i] = renderRow(newItems[i], items[i].id === selectedId);
        }
        return { items: newItems, rows: newRows, selectedId };
      }),
    select: (index: number) => change((state) => select(state, state.items[index].id)),
    swapRows: () => change(({ items, rows, selectedId }) => ({ items: swap(items), rows: swap(rows), selectedId })),
    remove: (index: number) => change((state) => remove(state, index)),
    clear: () => change(() => ({ items: [], rows: [], selectedId: 0 })),
  };
}

function swap<Value>(list: Value[]) {
  return list.with(1, list[998]).with(998, list[1]);
}
