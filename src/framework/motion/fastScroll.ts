import { type NoneToVoid, throttleWith } from '../../shared/schedulers';
import { queueMeasureTask } from '../domPhases';

/** In px a millisecond. What passes faster is gone before it has loaded, and would only keep the next ones waiting. */
const FAST_SPEED = 1.8;
const REST_MS = 100;

/** Tells when somebody begins to scroll past things, and when the list is slow enough again to look at them. */
export function watchFastScroll(list: HTMLElement, onStart: NoneToVoid, onEnd: NoneToVoid) {
  let lastTop = list.scrollTop;
  let lastTime = performance.now();
  let restTimer: ReturnType<typeof setTimeout> | undefined;

  const rest = () => {
    restTimer = undefined;
    onEnd();
  };

  const follow = throttleWith(queueMeasureTask, () => {
    const { scrollTop } = list;
    const time = performance.now();
    const isFast = Math.abs(scrollTop - lastTop) > FAST_SPEED * (time - lastTime);
    lastTop = scrollTop;
    lastTime = time;
    if (!isFast) return;

    if (restTimer === undefined) onStart();
    clearTimeout(restTimer);
    restTimer = setTimeout(rest, REST_MS);
  });

  list.addEventListener('scroll', follow, { passive: true });
  return () => {
    list.removeEventListener('scroll', follow);
    clearTimeout(restTimer);
  };
}
