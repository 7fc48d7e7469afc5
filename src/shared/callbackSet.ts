export type CallbackSet<Args extends unknown[] = []> = {
  runCallbacks: (...args: Args) => void;
  /** Returns a function that removes the callback. */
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
      // Callbacks may add or remove callbacks: added ones are first
      // called in the next run, removed ones are not called any more.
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
