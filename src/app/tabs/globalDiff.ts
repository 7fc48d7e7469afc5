import { valuesDeepEqual } from '../../shared/equality';

type PlainRecord = Record<string, unknown>;

/** A symbol, because `undefined` stands for a field that was cleared. */
export const NO_CHANGE = Symbol('noChange');

/**
 * Returns the changes from the old value to the new one. For records,
 * these are only the fields that differ, otherwise the whole new value.
 */
export function diffGlobals(oldValue: unknown, newValue: unknown): unknown {
  if (oldValue === newValue) return NO_CHANGE;
  if (!isPlainRecord(oldValue) || !isPlainRecord(newValue)) {
    return valuesDeepEqual(oldValue, newValue) ? NO_CHANGE : newValue;
  }

  const diff: PlainRecord = {};
  let keptCount = 0;
  for (const key in newValue) {
    const [before, after] = [oldValue[key], newValue[key]];
    // Most fields are unchanged, for example thousands of chats, and the first comparison is enough for them.
    const isKept = (before === after && after !== undefined) || Object.hasOwn(oldValue, key);
    if (isKept) keptCount++;
    if (isKept && before === after) continue;

    const change = isKept ? diffGlobals(before, after) : after;
    if (change !== NO_CHANGE) diff[key] = change;
  }

  const oldKeys = Object.keys(oldValue);
  if (oldKeys.length > keptCount) {
    for (const key of oldKeys) if (!Object.hasOwn(newValue, key)) diff[key] = { __delete: true };
  }
  return Object.keys(diff).length ? diff : NO_CHANGE;
}

/**
 * Copies only the records on the path to a change. All others stay the same objects, so that nothing renders for them.
 */
export function applyGlobalDiff<Value>(current: Value, diff: unknown): Value;
export function applyGlobalDiff(current: unknown, diff: unknown): unknown {
  if (!isPlainRecord(diff)) return diff;
  // The record to which the diff belongs may have been removed.
  if (!isPlainRecord(current)) return withoutMarks(diff);

  let result = current;
  for (const key in diff) {
    const isKnown = Object.hasOwn(current, key);
    const isRemoved = isRemovalMark(diff[key]);
    const value = isRemoved ? undefined : applyGlobalDiff(current[key], diff[key]);
    if (isRemoved ? !isKnown : isKnown && value === current[key]) continue;

    if (result === current) result = { ...current };
    if (isRemoved) delete result[key];
    else result[key] = value;
  }
  return result;
}

function withoutMarks(record: PlainRecord): PlainRecord {
  let result = record;
  for (const key in record) {
    const value = record[key];
    if (!isPlainRecord(value)) continue;

    const cleanValue = isRemovalMark(value) ? undefined : withoutMarks(value);
    if (cleanValue === value) continue;
    if (result === record) result = { ...record };
    if (cleanValue) result[key] = cleanValue;
    else delete result[key];
  }
  return result;
}

function isRemovalMark(value: unknown) {
  return isPlainRecord(value) && value.__delete === true;
}

function isPlainRecord(value: unknown): value is PlainRecord {
  return typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;
}
