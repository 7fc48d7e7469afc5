import { arraysEqual, isRecord } from './collections';
import { valuesDeepEqual } from './equality';

/**
 * Whatever has changed since a request left, here or on another device, is newer than its answer. Returns `next`, which
 * has the answer, with everything that differs between `asked`, when the request left, and `now`.
 */
export function keepChanges<Value>(
  next: Value,
  now: NoInfer<Value> | undefined,
  asked: NoInfer<Value> | undefined,
): Value;
export function keepChanges(next: unknown, now: unknown, asked: unknown = {}): unknown {
  if (next === now || now === asked) return next;
  if (isIdList(next) && isIdList(now) && isIdList(asked)) return keepListChanges(next, now, asked);
  if (!isRecord(next) || !isRecord(now) || !isRecord(asked)) return valuesDeepEqual(now, asked) ? next : now;
  // Since the request left, somebody has appeared of whom only a little was known.
  if (now.isMin && !asked.id) return next;
  const isSame = now.id === (asked.id ?? now.id) && now.id === (next.id ?? now.id);
  // The hash of a list stands for the whole list.
  if (!isSame || now.hash) return now;

  const kept = { ...next };
  for (const name of Object.keys({ ...asked, ...now })) {
    if (now[name] === asked[name]) continue;
    if (name in now) kept[name] = keepChanges(next[name], now[name], asked[name]);
    else delete kept[name];
  }
  return kept;
}

/** In a list of ids, each of them may have come or gone since. */
function keepListChanges(next: readonly unknown[], now: readonly unknown[], asked: readonly unknown[]) {
  if (arraysEqual(now, asked)) return next;
  const [known, present, told] = [asked, now, next].map((list) => new Set(list));
  // Only `now` has a new order.
  if (known.size === told.size && next.every((id) => known.has(id))) return now;
  const added = now.filter((id) => !known.has(id) && !told.has(id));
  return [...added, ...next.filter((id) => present.has(id) || !known.has(id))];
}

function isIdList(value: unknown): value is readonly unknown[] {
  return Array.isArray(value) && typeof value[0] !== 'object';
}

/**
 * Tells which request is the latest one with its key. Answers can arrive in another order than their requests, so
 * earlier requests have to stop without any change.
 */
export function makeLatestRequests<Key = void>() {
  const latest = new Map<Key, symbol>();
  return {
    /** Returns a function that tells whether the request is still the latest one. */
    begin(key: Key) {
      const request = Symbol();
      latest.set(key, request);
      return () => latest.get(key) === request;
    },
    has: (key: Key) => latest.has(key),
    /** From now on, no request with this key counts. */
    end: (key: Key) => void latest.delete(key),
    endAll: () => latest.clear(),
  };
}

/** Keeps what is already being loaded from being requested again. */
export function makeRunningRequests<Key>() {
  const running = new Set<Key>();
  return {
    has: (key: Key) => running.has(key),
    async run<Answer>(keys: readonly Key[], request: () => Promise<Answer>): Promise<Answer> {
      for (const key of keys) running.add(key);
      try {
        return await request();
      } finally {
        for (const key of keys) running.delete(key);
      }
    },
  };
}
