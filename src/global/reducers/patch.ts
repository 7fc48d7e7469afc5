import { arraysEqual, compareNumbersDescending } from '../../shared/collections';
import { valuesDeepEqual } from '../../shared/equality';

/**
 * Returns a copy of the record with the changes. If they change nothing, the record itself is returned, so that
 * comparisons by identity see no change. With nested calls, only the records on the path to a change are copied.
 */
export function patch<Value extends object>(record: Value, changes: NoInfer<Partial<Value>>): Value;
export function patch<Value extends object>(record: Value | undefined, changes: NoInfer<Partial<Value>>): Value;
export function patch<Value extends object>(record: Value | undefined, changes: Partial<Value>): Value {
  if (!record) return { ...changes } as Value;

  for (const key in changes) {
    if (changes[key] !== record[key]) return { ...record, ...changes };
  }
  return record;
}

/** For maps by id. Sets many entries in a single copy. */
export function patchEntries<Value>(
  map: Record<string, Value>,
  entries: ReadonlyMap<string | number, Value>,
): Record<string, Value> {
  let result = map;
  for (const [key, value] of entries) {
    if (map[key] === value) continue;
    if (result === map) result = { ...map };
    result[key] = value;
  }
  return result;
}

/** Takes equal values from the stored record, so that components that use only these don't render again. */
export function keepEqualFields<Value extends object>(stored: Value | undefined, record: Value): Value {
  if (!stored) return record;

  const result = { ...record };
  for (const key in record) if (valuesDeepEqual(stored[key], record[key])) result[key] = stored[key];
  return result;
}

/** Returns a copy without the entry, or the map itself if it has no such entry. */
export function omitEntry<Value>(map: Record<string, Value>, key: string | number): Record<string, Value> {
  if (!(key in map)) return map;
  const result = { ...map };
  delete result[key];
  return result;
}

export function keepListIfEqual<Item>(stored: Item[] | undefined, list: Item[]): Item[] {
  return stored && arraysEqual(stored, list) ? stored : list;
}

export function withoutItem<Item>(list: Item[], item: Item): Item[] {
  return list.includes(item) ? list.filter((current) => current !== item) : list;
}

export function withoutItems<Item>(list: Item[], items: ReadonlySet<Item>): Item[] {
  const result = list.filter((item) => !items.has(item));
  return result.length === list.length ? list : result;
}

/** Appends the items that are missing in the list. */
export function appendNew<Item>(list: Item[] | undefined, items: readonly Item[]): Item[] {
  const known = new Set(list);
  const size = known.size;
  for (const item of items) known.add(item);
  return list && known.size === size ? list : Array.from(known);
}

/** Like `appendNew`, for lists in descending order. */
export function appendNewDescending(list: number[] | undefined, items: readonly number[]): number[] {
  return keepListIfEqual(list, [...appendNew(list, items)].sort(compareNumbersDescending));
}
