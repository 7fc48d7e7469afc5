import { useMemoizedCallback, usePersistentRef } from '../../vexel/primitiveHooks';
import { useRerender } from './useRerender';
import { useLatestValueRef } from './useStableCallback';

/** `dispatch` returns the new state at once, without waiting for the render. */
export function useReducerState<State, Action>(reducer: (state: State, action: Action) => State, initial: State) {
  const rerender = useRerender();
  const reducerRef = useLatestValueRef(reducer);
  const stateRef = usePersistentRef(initial);

  const dispatch = useMemoizedCallback((action: Action) => {
    stateRef.current = reducerRef.current(stateRef.current, action);
    rerender();
    return stateRef.current;
  }, []);

  return [stateRef.current, dispatch] as const;
}
