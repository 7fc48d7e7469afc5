export type CallbackSet<Args extends unknown[] = []> = {
  runCallbacks: (...args: Args) => void;
  /** Returns the callback's remover. */
  addCallback: (callback: (...args: Args) => void) => () => void;
  removeCallback: (callback: (...args: Args) => void) => void;
  hasCallbacks: () => boolean;
};

export function makeCallbackSet<Args extends unknown[] = []>(): CallbackSet<Args> {
  const callbacks = new Set<(...args: Args) => void>();

  function removeCallback(callback: (...args: Args) => void) {
    callbacks.delete(callback);
  }

  return {
    runCallbacks(...args) {
      // A callback may add or remove others: added ones wait for the next run, removed ones are not called any more.
      for (const callback of Array.from(callbacks)) {
        if (callbacks.has(callback)) callback(...args);
      }
    },
    addCallback(callback) {
      callbacks.add(callback);
      return () => removeCallback(callback);
    },
    removeCallback,
    hasCallbacks: () => callbacks.size > 0,
  };
}
