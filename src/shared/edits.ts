import { isRecord, mapObjectValues, selectKeys } from './collections';
import { valuesDeepEqual } from './equality';

/**
 * Returns `now` with what the user has changed in a form, which is the difference between `opened` and `edited`. Saving
 * `edited` itself would undo what somebody else has changed while the form was open. Lists are merged as sets, such as
 * those of people.
 */
export function applyEdits<Value>(now: Value, opened: NoInfer<Value>, edited: NoInfer<Value>): Value;
export function applyEdits(now: unknown, opened: unknown, edited: unknown): unknown {
  if (valuesDeepEqual(opened, edited) || valuesDeepEqual(now, edited)) return now;

  if (isList(now) && isList(opened) && isList(edited)) {
    const kept = now.filter((item) => edited.includes(item) || !opened.includes(item));
    const added = edited.filter((item) => !opened.includes(item) && !now.includes(item));
    return added.length || kept.length < now.length ? [...kept, ...added] : now;
  }
  if (isRecord(now) && isRecord(opened) && isRecord(edited)) {
    const fields = mapObjectValues({ ...opened, ...edited }, (_value, name) =>
      applyEdits(now[name], opened[name], edited[name]),
    );
    return Object.keys(fields).some((name) => fields[name] !== now[name]) ? { ...now, ...fields } : now;
  }
  return edited;
}

const isList = (value: unknown): value is readonly unknown[] => Array.isArray(value);

/** Returns the edited fields that differ from the stored ones. */
export function selectEdits<Fields extends object>(stored: Fields, edited: Fields): Partial<Fields> {
  const names = Object.keys(edited) as (keyof Fields)[];
  return selectKeys(
    edited,
    names.filter((name) => !valuesDeepEqual(stored[name], edited[name])),
  );
}
