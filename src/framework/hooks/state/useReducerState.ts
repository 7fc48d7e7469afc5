import { useMemo, useMemoizedCallback } from '../../vexel/primitiveHooks';
import { useRerender } from './useRerender';

/** `dispatch` returns the new state at once, without waiting for the render. */
export function useReducerState<State, Action>(reducer: (state: State, action: Action) => State, initial: State) {
  const rerender = useRerender();
  // Refs and states are emptied when the component leaves the page, but a late answer may still dispatch.
  const latest = useMemo(() => ({ reducer, state: initial }), []);
  latest.reducer = reducer;

  const dispatch = useMemoizedCallback((action: Action) => {
    latest.state = latest.reducer(latest.state, action);
    rerender();
    return latest.state;
  }, []);

  return [latest.state, dispatch] as const;
}
