/*
 * Pages by reporting the new id first and then sliding the new item in from its side. The moving
 * state ends through one shared timer, which each new movement restarts.
 */
import { useMountEffect, usePersistentRef, useStableCallback, useState, viewportTracker } from '../../../framework';
import { SLIDE_GAP } from './makeSlideGestures';
import type { SlideMotion } from './slideMotion';
import { AT_REST } from './transform';

type Options = {
  motion: SlideMotion;
  withAnimation: boolean;
  getNeighbour: (direction: -1 | 1) => number | undefined;
  onPage: (mediaId: number) => void;
};

/** Videos start this long after the last movement. */
const REST_DELAY_MS = 800;

/** Changes to the next or previous slide, and tells whether a slide is moving. */
export function usePaging({ motion, withAnimation, getNeighbour, onPage }: Options) {
  const [isMoving, setIsMoving] = useState(false);
  const restTimerRef = usePersistentRef<ReturnType<typeof setTimeout>>();
  // A pending timer would else set state after the unmount.
  useMountEffect(() => () => clearTimeout(restTimerRef.current));

  const startMoving = useStableCallback(() => {
    clearTimeout(restTimerRef.current);
    setIsMoving(true);
  });

  const endMoving = useStableCallback(() => {
    clearTimeout(restTimerRef.current);
    restTimerRef.current = setTimeout(() => setIsMoving(false), REST_DELAY_MS);
  });

  const page = useStableCallback((direction: -1 | 1) => {
    const newId = getNeighbour(direction);
    if (newId === undefined) return;

    // The timer starts together with the animation and outlasts it: 800 ms against 350 ms.
    startMoving();
    endMoving();
    onPage(newId);

    // The new slide starts where it stood as a neighbour. With a slide width of 440 and a drag to
    // -100, the next one starts at 340.
    const { x } = motion.getTransform();
    const slideWidth = viewportTracker.get().width + SLIDE_GAP;
    if (withAnimation) motion.moveTo(AT_REST, { ...AT_REST, x: x + slideWidth * direction });
    else motion.jumpTo(AT_REST);
  });

  return { isMoving, startMoving, endMoving, page };
}
