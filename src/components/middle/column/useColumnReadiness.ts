/*
 * Tracks readiness in a ref that is reset during rendering and set again by whichever comes first:
 * the end of the column's own transition, the end of the list's slide, or a timer.
 */
import { type Ref, useDeferredEffect, usePersistentRef, useRerender, useStableCallback } from '../../../framework';
import { ANIMATION_END_DELAY, SLIDE_TRANSITION_DURATION } from '../../../shared/constants';

type ReadinessOptions = {
  columnRef: Ref<HTMLElement | undefined>;
  transitionKey: number;
  withAnimations: boolean;
  isMobile: boolean;
  isChatOpen: boolean;
};

/**
 * Tells whether the message list has finished sliding in. Work that can wait until then would make the animation
 * stutter.
 */
export function useColumnReadiness({
  columnRef,
  transitionKey,
  withAnimations,
  isMobile,
  isChatOpen,
}: ReadinessOptions) {
  const rerender = useRerender();
  const stateRef = usePersistentRef({ isReady: !isMobile, key: transitionKey });
  const state = stateRef.current;

  const setIsReady = useStableCallback((isReady: boolean) => {
    if (state.isReady === isReady) return;
    state.isReady = isReady;
    rerender();
  });

  // Runs while rendering, not in an effect, so that the first render with the new key already
  // reports that it isn't ready.
  if (state.key !== transitionKey) {
    state.key = transitionKey;
    state.isReady = !withAnimations;
  }

  useDeferredEffect(() => {
    if (state.isReady || !isChatOpen) return undefined;
    // If no transition runs, its end is never reported.
    const timer = setTimeout(() => setIsReady(true), SLIDE_TRANSITION_DURATION + ANIMATION_END_DELAY);
    return () => clearTimeout(timer);
  }, [transitionKey, isChatOpen]);

  // Transitions of inner elements bubble up to here and must not count. On a phone, the column
  // also moves when the chat closes, which makes it unready for the next one.
  const handleTransitionEnd = useStableCallback((event: TransitionEvent) => {
    if (event.target !== columnRef.current || event.propertyName !== 'transform') return;
    setIsReady(!isMobile || isChatOpen);
  });
  const handleSlideStop = useStableCallback(() => setIsReady(true));

  return { isReady: !withAnimations || state.isReady, handleTransitionEnd, handleSlideStop };
}
