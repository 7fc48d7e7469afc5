/*
 * Reports which elements are in sight within a scrolled root, through one intersection observer
 * and a rate-limited flush. The observer's entries collect in a pool kept across renders, and a
 * flush hands them first to the callbacks of their targets and then to the root callback. While
 * the pool is frozen, a flush is only noted, and the last unfreeze runs it. The smaller hooks
 * connect a single element to the `observe` function that the pool returns.
 */
import { type CallbackSet, makeCallbackSet } from '../../../shared/callbackSet';
import { debounce, type NoneToVoid, type Scheduler, throttle, throttleWith } from '../../../shared/schedulers';
import { queueMeasureTask } from '../../domPhases';
import { type Ref, useDeferredEffect, usePersistentRef, useState } from '../../vexel/primitiveHooks';
import { useHeavyAnimationCallbacks } from '../page/pageFlagHooks';
import { useStableCallback } from '../state/useStableCallback';

export type TargetCallback = (entry: IntersectionObserverEntry, allEntries: IntersectionObserverEntry[]) => void;
type RootCallback = (entries: IntersectionObserverEntry[]) => void;
/** Returns the function that ends the observation. */
export type ObserveFn = (element: HTMLElement, callback?: TargetCallback) => NoneToVoid;

type PoolOptions = {
  rootRef: Ref<HTMLElement | undefined>;
  throttleMs?: number;
  throttleScheduler?: Scheduler;
  debounceMs?: number;
  shouldSkipFirst?: boolean;
  /** Grows the root by this many px on every side. */
  margin?: number;
  threshold?: number | number[];
  isDisabled?: boolean;
};

type Pool = {
  observer?: IntersectionObserver;
  callbacksByTarget: Map<Element, CallbackSet<Parameters<TargetCallback>>>;
  /**
   * Holds the latest entry of a target since the last flush. An element that enters and leaves
   * between two flushes is reported with its final state alone.
   */
  entriesByTarget: Map<Element, IntersectionObserverEntry>;
  /**
   * A count, not a flag, since a heavy animation and a caller may freeze the pool at the same
   * time.
   */
  freezeCount: number;
  hasHeldFlush: boolean;
};

/** Observes all elements inside a scrolled root with one observer. During a heavy animation, the callbacks wait. */
export function useIntersectionPool(options: PoolOptions, rootCallback?: RootCallback) {
  const { isDisabled = false } = options;
  const poolRef = usePersistentRef<Pool>();
  poolRef.current ??= {
    callbacksByTarget: new Map(),
    entriesByTarget: new Map(),
    freezeCount: 0,
    hasHeldFlush: false,
  };
  const pool = poolRef.current;
  const stableRootCallback = useStableCallback(rootCallback);

  function flush() {
    if (pool.freezeCount > 0) {
      pool.hasHeldFlush = true;
      return;
    }

    // Copied before the map is cleared, so entries that arrive later belong to the next flush and
    // each callback sees the complete batch.
    const entries = Array.from(pool.entriesByTarget.values());
    if (!entries.length) return;

    pool.entriesByTarget.clear();
    for (const entry of entries) {
      // The target may have lost its callbacks during this loop, when an earlier callback ended
      // its observation.
      pool.callbacksByTarget.get(entry.target)?.runCallbacks(entry, entries);
    }
    stableRootCallback(entries);
  }

  // Creates the observer on first need and does nothing if one exists. The root, margin, threshold
  // and rate limits are those of this moment; later changes to them wait until the observer is
  // created anew.
  const connect = useStableCallback(() => {
    if (pool.observer || isDisabled) return;

    const { rootRef, margin, threshold } = options;
    // Made once per observer, because the limiter has to keep its timing between batches.
    const requestFlush = limitRate(flush, options);
    pool.observer = new IntersectionObserver(
      (entries) => {
        for (const entry of entries) pool.entriesByTarget.set(entry.target, entry);
        requestFlush();
      },
      { root: rootRef.current, rootMargin: margin === undefined ? undefined : `${margin}px`, threshold },
    );
    // Elements registered while the pool was disabled are still in the map and get observed now.
    for (const target of pool.callbacksByTarget.keys()) pool.observer.observe(target);
  });

  const observe: ObserveFn = useStableCallback((element: HTMLElement, callback?: TargetCallback) => {
    connect();

    const callbacks = pool.callbacksByTarget.get(element) ?? makeCallbackSet<Parameters<TargetCallback>>();
    // A fresh wrapper per call lets two calls with the same callback be removed separately, and
    // keeps an element without a callback registered for the root callback.
    const ownCallback: TargetCallback = (entry, entries) => callback?.(entry, entries);
    callbacks.addCallback(ownCallback);
    pool.callbacksByTarget.set(element, callbacks);
    // Observing an element a second time has no effect, so several callbacks can share a target.
    pool.observer?.observe(element);

    return () => {
      callbacks.removeCallback(ownCallback);
      if (callbacks.hasCallbacks()) return;
      pool.callbacksByTarget.delete(element);
      // Drops a waiting entry too, so the root callback does not hear of an element that is no
      // longer observed.
      pool.entriesByTarget.delete(element);
      pool.observer?.unobserve(element);
    };
  });

  const freeze = useStableCallback(() => {
    pool.freezeCount++;
  });

  const unfreeze = useStableCallback(() => {
    // An unfreeze without a matching freeze must not push the count below zero, or the next freeze
    // would not hold.
    if (!pool.freezeCount) return;
    pool.freezeCount--;
    // After two freezes the first unfreeze leaves a count of 1 and the flush stays held; the
    // second reaches 0 and queues it.
    if (pool.freezeCount || !pool.hasHeldFlush) return;
    pool.hasHeldFlush = false;
    // Animations end in the mutate phase, but the callbacks may read the layout.
    queueMeasureTask(flush);
  });

  useHeavyAnimationCallbacks(freeze, unfreeze);

  // Disabling drops the observer and its waiting entries but keeps the registered callbacks, so
  // enabling again resumes with the same elements.
  useDeferredEffect(() => {
    if (isDisabled) return undefined;

    if (pool.callbacksByTarget.size) connect();
    return () => {
      pool.observer?.disconnect();
      pool.observer = undefined;
      pool.entriesByTarget.clear();
    };
  }, [isDisabled]);

  return { observe, freeze, unfreeze };
}

/**
 * The first option that is set wins: scheduler, then throttle, then debounce. `shouldSkipFirst`
 * plays no part with a scheduler, and without any of the three each batch is flushed at once.
 */
function limitRate(flush: NoneToVoid, { throttleScheduler, throttleMs, debounceMs, shouldSkipFirst }: PoolOptions) {
  if (throttleScheduler) return throttleWith(throttleScheduler, flush);
  if (throttleMs) return throttle(flush, throttleMs, !shouldSkipFirst);
  if (debounceMs) return debounce(flush, debounceMs, !shouldSkipFirst);
  return flush;
}

export function useIntersectionCallback(
  ref: Ref<HTMLElement | undefined>,
  observe?: ObserveFn,
  callback?: TargetCallback,
) {
  const stableCallback = useStableCallback(callback);

  useDeferredEffect(() => (observe && ref.current ? observe(ref.current, stableCallback) : undefined), [observe, ref]);
}

/** Whether the element is in sight; without an observe function it always counts as seen. */
export function useIntersectionFlag(ref: Ref<HTMLElement | undefined>, observe?: ObserveFn, callback?: TargetCallback) {
  // With an observe function the element counts as out of sight until its first entry arrives.
  const [isIntersecting, setIsIntersecting] = useState(!observe);

  useIntersectionCallback(ref, observe, (entry, entries) => {
    setIsIntersecting(entry.isIntersecting);
    callback?.(entry, entries);
  });

  return isIntersecting;
}
