import { valuesDeepEqual } from './equality';

/**
 * Whatever has changed since a request left, here or on another device, is newer than its answer. Returns the answer
 * with these fields as they are `now`. `known` are the values when the request left, and those of older answers.
 */
export function keepChanges<Answer extends object>(
  answer: Answer,
  now: NoInfer<Partial<Answer>> | undefined,
  ...known: readonly (NoInfer<Partial<Answer>> | undefined)[]
): Answer {
  if (!now || known.includes(now)) return answer;
  const kept = { ...answer };
  for (const name of Object.keys({ ...known[0], ...now }) as (keyof Answer)[]) {
    const isKnown = known.some((record) => valuesDeepEqual(record?.[name], now[name]));
    if (!isKnown) kept[name] = now[name] as Answer[typeof name];
  }
  return kept;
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
