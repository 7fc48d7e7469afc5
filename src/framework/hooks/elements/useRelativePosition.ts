/*
 * Measures where a picture's top left corner lies within a container and keeps the result in
 * state. The first measurement is queued on mount; later ones are throttled and follow changes of
 * the container's size or visibility. They all run the same function, which leaves the last
 * position in place when there is nothing to measure.
 */
import { roundTo } from '../../../shared/numbers';
import { queueMeasureTask } from '../../domPhases';
import { type Ref, useState } from '../../vexel/primitiveHooks';
import { useMountEffect } from '../state/effects';
import { useThrottledFunction } from '../state/rateLimits';
import { useStableCallback } from '../state/useStableCallback';
import { usePerElementIntersectionObserver, useSharedResizeObserver } from './elementObservers';

type Position = { x: number; y: number };

const MEASURE_INTERVAL_MS = 150;
const POSITION_DIGITS = 4;
const MEASURED_CLASS_NAMES = ['sticker-set-cover', 'sticker-reaction'];

/** Returns the position of an element's picture inside the container, as fractions of the container's size. */
export function useRelativePosition(ref: Ref<HTMLElement | undefined>, containerRef: Ref<HTMLElement | undefined>) {
  const [position, setPosition] = useState<Position>();

  const measure = useStableCallback(() => {
    const element = ref.current;
    const container = containerRef.current?.getBoundingClientRect();
    // A container without width or height would lead to a division by zero.
    if (!element || !container?.width || !container.height) return;

    // Elements with one of these classes are measured themselves; others stand for the first image
    // inside them.
    const isMeasuredItself = MEASURED_CLASS_NAMES.some((name) => element.classList.contains(name));
    const target = isMeasuredItself ? element : element.querySelector('img');
    if (!target) return;

    const { left, top } = target.getBoundingClientRect();
    // With the container at 100 px and 400 px wide, a picture at 200 px gives (200 - 100) / 400 =
    // 0.25.
    const x = roundTo((left - container.left) / container.width, POSITION_DIGITS);
    const y = roundTo((top - container.top) / container.height, POSITION_DIGITS);
    // Returning the same object for equal rounded values avoids a render.
    setPosition((current) => (current?.x === x && current.y === y ? current : { x, y }));
  });
  const measureThrottled = useThrottledFunction(measure, [measure], MEASURE_INTERVAL_MS);

  useMountEffect(() => queueMeasureTask(measure));
  useSharedResizeObserver(containerRef, measureThrottled);
  usePerElementIntersectionObserver(containerRef, measureThrottled);

  return position;
}
