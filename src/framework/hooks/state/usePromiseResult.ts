/*
 * Runs a promise factory in a deferred effect and exposes its progress as state. The first render
 * reports loading, along with any initial result.
 */
import { type Dependencies, useDeferredEffect, useState } from '../../vexel/primitiveHooks';

type PromiseState<Result> = { isLoading: boolean; error?: unknown; result?: Result };

/** Returns the state of the promise for the latest dependencies. Results of earlier promises are ignored. */
export function usePromiseResult<Result>(
  factory: () => Promise<Result>,
  dependencies: Dependencies,
  initialResult?: Result,
) {
  const [state, setState] = useState<PromiseState<Result>>({ isLoading: true, result: initialResult });

  useDeferredEffect(() => {
    let isSuperseded = false;
    const update = (next: PromiseState<Result>) => {
      if (!isSuperseded) setState(next);
    };

    // The old result or error stays visible while the next promise loads. Returning the same
    // object avoids a needless change when loading is already set.
    setState((current) => (current.isLoading ? current : { ...current, isLoading: true }));
    factory().then(
      (result) => update({ isLoading: false, result }),
      (error) => update({ isLoading: false, error }),
    );

    // Runs on a change of dependencies and on unmounting; the promise itself goes on, but its
    // outcome is dropped.
    return () => {
      isSuperseded = true;
    };
  }, dependencies);

  return state;
}
