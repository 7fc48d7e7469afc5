/** A shared empty list, so that comparisons by identity see no change. */
export const EMPTY_LIST = Object.freeze([]) as unknown as never[];

type Absent = undefined | null;
type Falsy = Absent | false | 0 | '' | 0n;

export type SortOrder = 'asc' | 'desc';
type SortField<Item> = keyof Item | ((item: Item) => unknown);

/** If several items have the same key, the last one is used. */
export function indexByKey<Item extends object, Key extends keyof Item>(
  list: readonly Item[],
  key: Key,
): Record<Item[Key] & PropertyKey, Item> {
  const result = {} as Record<PropertyKey, Item>;
  for (const item of list) {
    result[item[key] as PropertyKey] = item;
  }
  return result as Record<Item[Key] & PropertyKey, Item>;
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

export function mapObjectValues<Key extends PropertyKey, Value, Result>(
  object: Record<Key, Value>,
  fn: (value: Value, key: string, index: number, object: Record<Key, Value>) => Result,
): Record<Key, Result> {
  const result = {} as Record<string, Result>;
  Object.keys(object).forEach((key, index) => {
    result[key] = fn((object as Record<string, Value>)[key], key, index, object);
  });
  return result as Record<Key, Result>;
}

export function selectKeys<Source extends object, Key extends keyof Source>(
  object: Source,
  keys: readonly Key[],
): Pick<Source, Key> {
  const result = {} as Pick<Source, Key>;
  for (const key of keys) {
    if (key in object) result[key] = object[key];
  }
  return result;
}

export function selectTruthyKeys<Source extends object, Key extends keyof Source>(
  object: Source,
  keys: readonly Key[],
): Pick<Source, Key> {
  const result = {} as Pick<Source, Key>;
  for (const key of keys) {
    if (object[key]) result[key] = object[key];
  }
  return result;
}

export function dropKeys<Source extends object, Key extends keyof Source>(
  object: Source,
  keys: readonly Key[],
): Omit<Source, Key> {
  const result = { ...object };
  for (const key of keys) {
    delete result[key];
  }
  return result;
}

/**
 * Returns a copy without empty fields. Takes time for each field,
 * so fields that always have a value are better added afterwards.
 */
export function omitAbsentFields<Source extends object>(object: Source): Source {
  // Objects whose fields were deleted are slow in engines, and take
  // several times the memory. So the copy is built up field by field.
  const result = {} as Source;
  for (const key in object) {
    if (object[key] !== undefined && object[key] !== null) result[key] = object[key];
  }
  return result;
}

/**
 * Sorts the list in place. Missing values count as 0. The second
 * field decides between items that are equal in the first.
 */
export function sortByField<Item>(
  list: Item[],
  field: SortField<Item> | readonly [SortField<Item>, SortField<Item>],
  order: SortOrder | readonly [SortOrder, SortOrder] = 'asc',
): Item[] {
  const fields = Array.isArray(field) ? (field as readonly SortField<Item>[]) : [field as SortField<Item>];
  const signs = fields.map((_, index) => ((typeof order === 'string' ? order : order[index]) === 'asc' ? 1 : -1));

  return list.sort((a, b) => {
    for (const [index, current] of fields.entries()) {
      const difference = compareAscending(readSortValue(a, current), readSortValue(b, current));
      if (difference) return difference * signs[index];
    }
    return 0;
  });
}

function readSortValue<Item>(item: Item, field: SortField<Item>) {
  return ((typeof field === 'function' ? field(item) : item[field]) ?? 0) as number | string;
}

function compareAscending(a: number | string, b: number | string) {
  if (a === b) return 0;
  return a > b ? 1 : -1;
}

export function dedupe<Item>(list: readonly Item[]): Item[] {
  return Array.from(new Set(list));
}

/** Keeps the last item with each value of the field, in the place of the first one. */
export function dedupeByField<Item>(list: readonly Item[], field: keyof Item): Item[] {
  return Array.from(new Map(list.map((item) => [item[field], item])).values());
}

export function dropFalsy<Item>(list: readonly (Item | Falsy)[]): Exclude<Item, Falsy>[] {
  return list.filter(Boolean) as Exclude<Item, Falsy>[];
}

export function arraysEqual(a: readonly unknown[], b: readonly unknown[]) {
  return a === b || (a.length === b.length && a.every((item, index) => item === b[index]));
}

/** Both lists have to be in ascending order. */
export function sortedRangesOverlap(a: readonly number[], b: readonly number[]) {
  return a[0] <= b[b.length - 1] && a[a.length - 1] >= b[0];
}

export function keepInSet<Item>(list: readonly Item[], set: ReadonlySet<Item>): Item[] {
  return list.filter((item) => set.has(item));
}

/** Removes the items of `subset`, which have to be in the same order as in the list. Needs only a single pass. */
export function removeOrderedSubset<List extends readonly unknown[] | undefined>(
  list: List,
  subset: readonly unknown[] | undefined,
): List {
  if (!list?.length || !subset?.length) return list;

  let position = 0;
  return list.filter((item) => {
    const isRemoved = position < subset.length && item === subset[position];
    if (isRemoved) position++;
    return !isRemoved;
  }) as unknown as List;
}

export function splitByPredicate<Item, Accepted extends Item>(
  list: readonly Item[],
  predicate: (item: Item, index: number) => item is Accepted,
): [Accepted[], Exclude<Item, Accepted>[]];
export function splitByPredicate<Item>(
  list: readonly Item[],
  predicate: (item: Item, index: number) => unknown,
): [Item[], Item[]];
export function splitByPredicate<Item>(list: readonly Item[], predicate: (item: Item, index: number) => unknown) {
  const accepted: Item[] = [];
  const rejected: Item[] = [];
  list.forEach((item, index) => {
    (predicate(item, index) ? accepted : rejected).push(item);
  });
  return [accepted, rejected];
}

export function splitIntoChunks<Item>(list: readonly Item[], size: number): Item[][] {
  const chunks: Item[][] = [];
  for (let start = 0; start < list.length; start += size) {
    chunks.push(list.slice(start, start + size));
  }
  return chunks;
}

/** Copies nested plain objects and lists. Other values, such as blobs, are shared with the original. */
export function deepClone<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.map(deepClone) as Value;
  if (!isPlainObject(value)) return value;
  return mapObjectValues(value, deepClone) as Value;
}

function isPlainObject(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false;
  const prototype = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}

export function findFromEnd<Item>(
  list: readonly Item[],
  predicate: (item: Item, index: number) => unknown,
): Item | undefined {
  for (let index = list.length - 1; index >= 0; index--) {
    if (predicate(list[index], index)) return list[index];
  }
  return undefined;
}

export function compareNumbersDescending(a: number | string, b: number | string) {
  return Number(b) - Number(a);
}
