/*
 * Keeps the state of hooks by the position of their calls. A hook takes the next cursor of its
 * kind from `rendering` and finds its slot in the matching array of the rendering instance,
 * creating it on the first render. A component must therefore call the same hooks in the same
 * order on every render. State setters and effects change nothing on the page themselves: they
 * hand the instance or the slot to the update pass.
 */
import { arraysEqual } from '../../shared/collections';
import { IS_DEBUG, IS_DEBUG_MORE } from '../../shared/constants';
import { logDebug } from '../debug/log';
import { recordMemoCall } from '../debug/statistics';
import { hasSignalMark } from '../signals';
import {
  type ComponentInstance,
  type Effect,
  type EffectCleanup,
  type EffectSlot,
  getDebugName,
  MountState,
  rendering,
  type StateSlot,
} from './componentInstance';
import { scheduleEffect, scheduleRender } from './updatePass';

/**
 * A function is always taken as an updater. To store a function as the state, pass one that
 * returns it.
 */
export type StateSetter<Value> = (next: Value | ((current: Value) => Value)) => void;
export type Ref<Value> = { current: Value };
export type Dependencies = readonly unknown[];

/** The value changes with the next frame. A function as initial value is stored, not called. */
export function useState<Value>(): [Value | undefined, StateSetter<Value | undefined>];
export function useState<Value>(initial: Value, debugLabel?: string): [Value, StateSetter<Value>];
export function useState(initial?: unknown, debugLabel?: string): [unknown, StateSetter<unknown>] {
  const instance = getRenderingInstance();
  const cursor = rendering.stateCursor++;
  instance.states ??= [];
  // The initial value counts only on the first render; later ones are ignored.
  instance.states[cursor] ??= createStateSlot(instance, cursor, initial, debugLabel);

  const { value, setter } = instance.states[cursor];
  return [value, setter];
}

function createStateSlot(instance: ComponentInstance, cursor: number, initial: unknown, debugLabel?: string) {
  // Renders read `value`, setters write `nextValue`, and the update pass copies the second to the
  // first. Until then all renders see the old state.
  const slot: StateSlot = { value: initial, nextValue: initial, setter };

  function setter(next: unknown) {
    if (instance.mountState === MountState.Unmounted) return;

    // The updater gets the pending value, so two calls of `count + 1` starting at 0 give 2 and not
    // 1.
    const nextValue = typeof next === 'function' ? next(slot.nextValue) : next;
    // Compares by identity, so an object that was changed in place causes no render. Going from 0
    // to 1 and back before the pass still renders, since the instance is already pending.
    if (nextValue === slot.nextValue) return;

    slot.nextValue = nextValue;
    scheduleRender(instance);

    if (IS_DEBUG_MORE) {
      const label = debugLabel ? ` (${debugLabel})` : '';
      const name = getDebugName(instance.Component);
      logDebug('[Vexel.useState]', name, `State update at cursor #${cursor}${label}, next value: `, nextValue);
    }
  }

  return slot;
}

export function useMemo<Value>(
  factory: () => Value,
  dependencies: Dependencies,
  debugLabel?: string,
  statisticsKey?: string,
): Value {
  const instance = getRenderingInstance();
  const cursor = rendering.memoCursor++;
  instance.memos ??= [];

  const slot = instance.memos[cursor];
  const isHit = slot !== undefined && arraysEqual(slot.dependencies, dependencies);
  if (IS_DEBUG && statisticsKey) recordMemoCall(`${statisticsKey}#${instance.id}`, isHit);
  if (isHit) return slot.value as Value;

  if (IS_DEBUG && debugLabel) {
    logMemoUpdate(instance.Component.name, debugLabel, slot?.dependencies, dependencies);
  }

  // Must not call hooks: it is skipped on a hit, which would shift the cursors of all later ones.
  // If it throws, the old slot stays and the next render tries again.
  const value = factory();
  instance.memos[cursor] = { value, dependencies };
  return value;
}

/** Returns the same callback until the dependencies change. */
export function useMemoizedCallback<Callback extends (...args: never[]) => unknown>(
  callback: Callback,
  dependencies: Dependencies,
  debugLabel?: string,
): Callback {
  // On a hit the new callback is dropped, and the old one still sees the values of the render that
  // created it. Whatever it reads should be among the dependencies.
  return useMemo(() => callback, dependencies, debugLabel);
}

/** The same record on every render. As the `ref` of an element it holds the element's node while that is in the page. */
export function usePersistentRef<Value>(): Ref<Value | undefined>;
export function usePersistentRef<Value>(initial: Value): Ref<Value>;
export function usePersistentRef(initial?: unknown): Ref<unknown> {
  const instance = getRenderingInstance();
  const cursor = rendering.refCursor++;
  instance.refs ??= [];
  instance.refs[cursor] ??= { current: initial };
  return instance.refs[cursor];
}

/** Runs after the page shows the change. For everything that need not happen before the user sees it. */
export function useDeferredEffect(effect: Effect, dependencies?: Dependencies, debugLabel?: string) {
  useEffect(false, effect, dependencies, debugLabel);
}

/** Runs after the page's nodes have changed and before the user sees them. */
export function useMutatePhaseEffect(effect: Effect, dependencies?: Dependencies, debugLabel?: string) {
  useEffect(true, effect, dependencies, debugLabel);
}

/**
 * Runs when the component leaves the page, even before its first effects have run.
 * Only the clean-up of the first render counts.
 */
export function useUnmountCleanup(cleanup: EffectCleanup) {
  const instance = getRenderingInstance();
  const cursor = rendering.effectCursor++;
  instance.effects ??= [];
  // The slot shares the array and the cursor with the effects, but it is never scheduled. Its
  // clean-up is there from the start instead of being returned by a run.
  instance.effects[cursor] ??= {
    instance,
    cursor,
    effect: cleanup,
    dependencies: undefined,
    cleanup,
    releaseSignals: undefined,
  };
}

/**
 * The first render always schedules the effect. Later, a missing list schedules it on every render
 * and an empty one never does; a change from [1, 2] to [1, 3] does so because of position 1.
 */
function useEffect(isMutatePhase: boolean, effect: Effect, dependencies?: Dependencies, debugLabel?: string) {
  const instance = getRenderingInstance();
  const cursor = rendering.effectCursor++;
  instance.effects ??= [];

  let slot = instance.effects[cursor];
  if (!slot) {
    slot = { instance, cursor, effect, dependencies, cleanup: undefined, releaseSignals: undefined };
    instance.effects[cursor] = slot;
    if (dependencies) watchSignals(slot, dependencies, isMutatePhase, debugLabel);
    if (IS_DEBUG && debugLabel) logDebug(`[Vexel] Effect "${debugLabel}" caused by missing dependencies.`);
    scheduleEffect(slot, isMutatePhase);
    return;
  }

  const oldDependencies = slot.dependencies;
  // Stored even when the effect isn't scheduled below, so a run caused by a signal uses the
  // function of the latest render.
  slot.effect = effect;
  slot.dependencies = dependencies;

  // Compares only the positions of the new list, so a list that has merely become shorter doesn't run the effect.
  if (dependencies && oldDependencies && dependencies.every((value, i) => value === oldDependencies[i])) return;

  if (IS_DEBUG && debugLabel) logEffectCause(debugLabel, oldDependencies, dependencies);
  scheduleEffect(slot, isMutatePhase);
}

/** Runs the effect again when a signal among its dependencies changes, without a render. */
function watchSignals(slot: EffectSlot, dependencies: Dependencies, isMutatePhase: boolean, debugLabel?: string) {
  // Dependencies that aren't signals add nothing, while `i` remains the position in the whole list
  // for the log.
  const unsubscribers = dependencies.flatMap((signal, i) => {
    if (!hasSignalMark(signal)) return [];

    return signal.subscribe(() => {
      if (IS_DEBUG && debugLabel) {
        logDebug(`[Vexel] Effect "${debugLabel}" caused by signal #${i} new value:`, signal());
      }
      // Several signals that change before the pass lead to one run, because the set holds the
      // slot once.
      scheduleEffect(slot, isMutatePhase);
    });
  });
  if (!unsubscribers.length) return;

  slot.releaseSignals = () => {
    for (const unsubscribe of unsubscribers) unsubscribe();
  };
}

/**
 * The hooks call this before they move a cursor, so a call outside of a component leaves the
 * cursors as they were.
 */
function getRenderingInstance() {
  if (!rendering.instance) throw new Error('[Vexel] A hook was called outside of a component');
  return rendering.instance;
}

function logMemoUpdate(name: string, label: string, old: Dependencies | undefined, current: Dependencies) {
  const message = `[Vexel.useMemo] ${name} (${label}): Update is caused by:`;
  if (!old) {
    logDebug(`${message} [first render]`);
  } else if (old.length !== current.length) {
    logDebug(`${message} LENGTH`);
  } else {
    for (const change of describeChanges(old, current)) logDebug(message, `${label} ${change}`);
  }
}

function logEffectCause(label: string, old: Dependencies | undefined, current: Dependencies | undefined) {
  if (!old || !current) {
    logDebug(`[Vexel] Effect "${label}" caused by missing dependencies.`);
  } else {
    logDebug(`[Vexel] Effect "${label}" caused by dependencies.`, describeChanges(old, current).join(', '));
  }
}

/**
 * Lists the changed positions of the current list: [1, 2] and [1, 3] give `1: 2 => 3`. `String`
 * also accepts symbols, on which a bare template would throw.
 */
function describeChanges(old: Dependencies, current: Dependencies) {
  return current.flatMap((value, i) => (value === old[i] ? [] : [`${i}: ${String(old[i])} => ${String(value)}`]));
}
