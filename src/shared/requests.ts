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
