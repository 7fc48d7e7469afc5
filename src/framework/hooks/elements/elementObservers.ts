/*
 * Watches elements for changes of size and visibility, and shares one browser observer among the
 * callbacks of the same element. The two observe functions come from one factory, each with its
 * own map from element to observer and callback set. A first subscription creates the observer,
 * later ones join its set, and the remover of the last one disconnects it. The hooks subscribe in
 * an effect and hand that remover back as the cleanup.
 */
import { type CallbackSet, makeCallbackSet } from '../../../shared/callbackSet';
import { type Ref, useDeferredEffect } from '../../vexel/primitiveHooks';
import { useStableCallback } from '../state/useStableCallback';

type Observer = { observe: (element: HTMLElement) => void; disconnect: () => void };
type Observation<Entry> = { observer: Observer; callbacks: CallbackSet<[Entry]> };

/**
 * An observer here watches a single element, so a batch holds one entry and taking the first loses
 * nothing.
 */
export const observeResize = makeSharedObserver<ResizeObserverEntry>(
  (onEntry) =>
    new ResizeObserver(([entry]) => {
      // A hidden element reports a size of 0, which no callback wants.
      if (entry.contentRect.width !== 0 || entry.contentRect.height !== 0) onEntry(entry);
    }),
);

const observeIntersection = makeSharedObserver<IntersectionObserverEntry>(
  (onEntry) =>
    new IntersectionObserver((entries) => {
      for (const entry of entries) {
        const { offsetWidth, offsetHeight } = entry.target as HTMLElement;
        if (offsetWidth && offsetHeight) onEntry(entry);
      }
    }),
);

/** Uses one observer for each element, however many callbacks it has. Without callbacks the observer ends. */
function makeSharedObserver<Entry>(createObserver: (onEntry: (entry: Entry) => void) => Observer) {
  const observations = new Map<HTMLElement, Observation<Entry>>();

  return (element: HTMLElement, callback: (entry: Entry) => void) => {
    let observation = observations.get(element);
    if (!observation) {
      const callbacks = makeCallbackSet<[Entry]>();
      observation = { observer: createObserver(callbacks.runCallbacks), callbacks };
      observations.set(element, observation);
      observation.observer.observe(element);
    }

    const { observer, callbacks } = observation;
    // The browser reports once when observation begins. A callback that joins a running observer
    // gets no such first report and waits for the next change.
    callbacks.addCallback(callback);

    return () => {
      callbacks.removeCallback(callback);
      if (callbacks.hasCallbacks()) return;
      observer.disconnect();
      observations.delete(element);
    };
  };
}

export function useSharedResizeObserver(
  ref: Ref<HTMLElement | undefined> | undefined,
  callback: (entry: ResizeObserverEntry) => void,
  isDisabled = false,
) {
  const stableCallback = useStableCallback(callback);

  useDeferredEffect(() => {
    const element = ref?.current;
    // The callback is not a dependency, so a new function from a render does not restart the
    // observation.
    return !element || isDisabled ? undefined : observeResize(element, stableCallback);
  }, [ref, isDisabled]);
}

export function usePerElementIntersectionObserver(
  refOrElement: Ref<HTMLElement | undefined> | HTMLElement | undefined,
  callback: (entry: IntersectionObserverEntry) => void,
  isDisabled = false,
) {
  const stableCallback = useStableCallback(callback);

  useDeferredEffect(() => {
    // DOM elements have no `current` property, which tells a ref from an element.
    const element = refOrElement && 'current' in refOrElement ? refOrElement.current : refOrElement;
    return !element || isDisabled ? undefined : observeIntersection(element, stableCallback);
  }, [refOrElement, isDisabled]);
}
