import { type Ref, useDeferredEffect, usePersistentRef, useRerender, useStableCallback } from '../../../framework';
import { ANIMATION_END_DELAY, SLIDE_TRANSITION_DURATION } from '../../../shared/constants';

type ReadinessOptions = {
  columnRef: Ref<HTMLElement | undefined>;
  transitionKey: number;
  withAnimations: boolean;
  isMobile: boolean;
  isChatOpen: boolean;
};

/** False while a message list slides in: what can wait until then must not make it stutter. */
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

  if (state.key !== transitionKey) {
    state.key = transitionKey;
    state.isReady = !withAnimations;
  }

  useDeferredEffect(() => {
    if (state.isReady || !isChatOpen) return undefined;
    // Should no transition run, none ends either.
    const timer = setTimeout(() => setIsReady(true), SLIDE_TRANSITION_DURATION + ANIMATION_END_DELAY);
    return () => clearTimeout(timer);
  }, [transitionKey, isChatOpen]);

  const handleTransitionEnd = useStableCallback((event: TransitionEvent) => {
    if (event.target !== columnRef.current || event.propertyName !== 'transform') return;
    setIsReady(!isMobile || isChatOpen);
  });
  const handleSlideStop = useStableCallback(() => setIsReady(true));

  return { isReady: !withAnimations || state.isReady, handleTransitionEnd, handleSlideStop };
}
