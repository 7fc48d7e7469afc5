import { type NoneToVoid, throttleWith } from '../../shared/schedulers';
import { queueMeasureTask } from '../domPhases';

/** In px per ms. At a higher speed, media leaves the screen before it has loaded, and only delays what follows. */
const FAST_SPEED = 1.8;
const REST_MS = 100;

/** Calls `onStart` when the list scrolls too fast to look at things, and `onEnd` when it is slow again. */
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
