// The same table in Preact and in plain DOM code. Each adapter changes the page before its call returns.
import { createElement as h, memo, render } from 'preact/compat';

export type Item = { id: number; label: string };

const SELECTED = 'danger';

export function mountPreact(container: HTMLElement) {
  // Memoized like the row in Vexel, so rows with the same item and selection can be skipped.
  const Row = memo(({ item, isSelected }: { item: Item; isSelected: boolean }) =>
    h(
      'tr',
      { className: isSelected ? SELECTED : '' },
      h('td', { className: 'id' }, item.id),
      h('td', { className: 'label' }, h('a', null, item.label)),
      h('td', { className: 'x' }, h('a', null, h('span', { 'aria-hidden': 'true' }))),
      h('td', null),
    ),
  );
  return (items: Item[], selectedId: number) => {
    const rows = items.map((item) => h(Row, { key: item.id, item, isSelected: item.id === selectedId }));
    render(h('table', null, h('tbody', null, rows)), container);
  };
}

/** Finds by hand what a framework would find: it keeps an element for each item, and changes only what differs. */
export function mountPlain(container: HTMLElement) {
  const template = document.createElement('template');
  template.innerHTML =
    '<tr><td class="id"></td><td class="label"><a></a></td><td class="x"><a><span aria-hidden="true"></span></a></td><td></td></tr>';
  const body = container.appendChild(document.createElement('table')).appendChild(document.createElement('tbody'));
  // The rows now on the page by item id, each with the item that it shows.
  let rows = new Map<number, { node: HTMLElement; item: Item }>();

  return (items: Item[], selectedId: number) => {
    const newRows: typeof rows = new Map();
    for (const item of items) {
      // A new row isn't added to `rows` here, so `rows.has` below still tells new rows from kept
      // ones.
      const row = rows.get(item.id) ?? {
        node: template.content.firstElementChild!.cloneNode(true) as HTMLElement,
        item,
      };
      if (!rows.has(item.id)) row.node.firstElementChild!.textContent = String(item.id);
      // Items are compared by identity, so a changed label needs a new object.
      if (!rows.has(item.id) || row.item !== item) row.node.querySelector('a')!.textContent = item.label;
      row.item = item;
      const className = item.id === selectedId ? SELECTED : '';
      if (row.node.className !== className) row.node.className = className;
      newRows.set(item.id, row);
    }

    // Comes before the ordering, so that no outdated row stands between two neighbours that are
    // compared there.
    for (const [id, { node }] of rows) if (!newRows.has(id)) node.remove();
    let before: Node | null = null;
    // Goes from the end, so that the node after each row is already in its place. From 1, 2, 3 to
    // 3, 2, 1: row 1 moves to the end, row 2 moves before it, and row 3 then stands right without
    // a move.
    for (const { node } of Array.from(newRows.values()).reverse()) {
      if (node.parentNode !== body || node.nextSibling !== before) body.insertBefore(node, before);
      before = node;
    }
    rows = newRows;
  };
}
