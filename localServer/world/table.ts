/*
 * Keeps rows in memory and writes their changes to a journal in batches. A table reports the key
 * of each change to its store, which collects the keys by table name and appends the rows together
 * after a short delay. Tables have to be created before `load`, which finds them by name and skips
 * entries of unknown ones.
 */
import type { Journal } from './journal';

const WRITE_DELAY_MS = 200;

/** A table of rows, which are changed in place. `changed` has to be called afterwards, so that the row is stored. */
export class Table<Key, Row> {
  private rows = new Map<Key, Row>();

  constructor(
    readonly name: string,
    private onChange: (key: Key) => void,
  ) {}

  get size(): number {
    return this.rows.size;
  }

  get(key: Key): Row | undefined {
    return this.rows.get(key);
  }

  has(key: Key): boolean {
    return this.rows.has(key);
  }

  values(): IterableIterator<Row> {
    return this.rows.values();
  }

  entries(): IterableIterator<[Key, Row]> {
    return this.rows.entries();
  }

  set(key: Key, row: Row): Row {
    this.rows.set(key, row);
    this.onChange(key);
    return row;
  }

  changed(key: Key): void {
    this.onChange(key);
  }

  delete(key: Key): void {
    if (this.rows.delete(key)) this.onChange(key);
  }

  /**
   * Bypasses `onChange`, so rows read from the journal don't count as new changes.
   */
  restore(key: Key, row: Row | undefined): void {
    if (row === undefined) this.rows.delete(key);
    else this.rows.set(key, row);
  }
}

export class Store {
  private tables = new Map<string, Table<unknown, unknown>>();
  private dirty = new Map<string, Set<unknown>>();
  private cancelWrite?: () => void;
  /** Rises with every change, so that code that keeps a derived value knows when to renew it. */
  revision = 0;

  constructor(
    private journal: Journal,
    private setTimer: (run: () => void, ms: number) => () => void,
  ) {}

  table<Key, Row>(name: string): Table<Key, Row> {
    const table = new Table<Key, Row>(name, (key) => this.noteChange(name, key));
    this.tables.set(name, table as unknown as Table<unknown, unknown>);
    return table;
  }

  load(): void {
    this.journal.load(([name, key, row]) => this.tables.get(name)?.restore(key, row));
    this.journal.rewrite(this.allEntries());
  }

  save(): void {
    // A direct call can come before the timer. Clearing the field lets the next change start a new
    // one.
    this.cancelWrite?.();
    this.cancelWrite = undefined;
    const dirty = this.dirty;
    this.dirty = new Map();
    // Rows are looked up only now: a key changed five times gives one entry with its latest row,
    // and a deleted key gives `undefined`, which `restore` takes as a deletion.
    this.journal.append(
      [...dirty].flatMap(([name, keys]) =>
        [...keys].map((key): [string, unknown, unknown] => [name, key, this.tables.get(name)?.get(key)]),
      ),
    );
  }

  private *allEntries(): Generator<[string, unknown, unknown]> {
    for (const [name, table] of this.tables) {
      for (const [key, row] of table.entries()) yield [name, key, row];
    }
  }

  private noteChange(name: string, key: unknown): void {
    this.revision++;
    const keys = this.dirty.get(name) ?? new Set();
    this.dirty.set(name, keys.add(key));
    // Later changes don't postpone the write: those at 0 and 150 ms are both saved at 200.
    this.cancelWrite ??= this.setTimer(() => this.save(), WRITE_DELAY_MS);
  }
}
