import type { NoneToVoid } from '../../../shared/schedulers';
import {
  type Dependencies,
  useDeferredEffect,
  useMutatePhaseEffect,
  usePersistentRef,
  useUnmountCleanup,
} from '../../vexel/primitiveHooks';

// biome-ignore lint/suspicious/noConfusingVoidType: an effect returns its clean-up or nothing
type EffectResult = NoneToVoid | void;
/** On the first run `previous` is an empty list. */
type EffectWithPrevious<List extends Dependencies> = (previous: List | readonly []) => EffectResult;

export function useMountEffect(effect: () => EffectResult) {
  useDeferredEffect(effect, []);
}

export function useEffectWithPrevious<const List extends Dependencies>(
  effect: EffectWithPrevious<List>,
  dependencies: List,
  debugLabel?: string,
) {
  useDeferredEffect(usePreviousList(effect, dependencies), dependencies, debugLabel);
}

/** Like `useEffectWithPrevious`, but runs before the new DOM is painted. */
export function useEffectWithPreviousDeps<const List extends Dependencies>(
  effect: EffectWithPrevious<List>,
  dependencies: List,
  debugLabel?: string,
) {
  useMutatePhaseEffect(usePreviousList(effect, dependencies), dependencies, debugLabel);
}

function usePreviousList<List extends Dependencies>(effect: EffectWithPrevious<List>, dependencies: List) {
  const ref = usePersistentRef<List | readonly []>([]);
  return () => {
    const previous = ref.current;
    ref.current = dependencies;
    return effect(previous);
  };
}

/** Runs during the render itself, so that the render already sees what the effect has set. */
export function useImmediateEffect<const List extends Dependencies>(
  effect: EffectWithPrevious<List>,
  dependencies: List,
) {
  const ref = usePersistentRef<{ previous?: List; cleanUp?: EffectResult }>({});
  const state = ref.current;
  const { previous } = state;

  if (!previous || dependencies.some((value, index) => value !== previous[index])) {
    const { cleanUp } = state;
    state.previous = dependencies;
    state.cleanUp = undefined;
    cleanUp?.();
    state.cleanUp = effect(previous ?? []);
  }

  useUnmountCleanup(() => state.cleanUp?.());
}
