// In low power mode, an iPhone may keep the page at half its frame
// rate until an element of the size of the screen has moved.
import { isWindowUnfocused, queueMutateTask } from '../../framework';

const SAMPLE_COUNT = 10;
const MAX_LOW_RATE = 35;
const CHECK_INTERVAL_MS = 5000;
const MIN_FOCUS_PAUSE_MS = 100;
const TRICK_DURATION_MS = 100;

let isTrickDone = false;
let interval: ReturnType<typeof setInterval> | undefined;

export function startFrameRateProbe() {
  let lastFocusAt = 0;

  function watch() {
    // The check runs across several frames, so at the first start `isTrickDone` is still false
    // below. The interval is then set, and the check clears it if it finds a low rate.
    void checkLowFrameRate();
    clearInterval(interval);
    if (!isTrickDone) interval = setInterval(checkLowFrameRate, CHECK_INTERVAL_MS);
  }

  if (!isWindowUnfocused()) watch();
  window.addEventListener('blur', () => clearInterval(interval));
  window.addEventListener('focus', () => {
    const now = Date.now();
    if (now - lastFocusAt >= MIN_FOCUS_PAUSE_MS) watch();
    // Also set for a focus that was ignored, so a quick series of them starts no further checks.
    lastFocusAt = now;
  });
}

async function checkLowFrameRate() {
  const frameTimes: number[] = [];
  // Eleven times give ten durations between frames.
  for (let index = 0; index <= SAMPLE_COUNT; index++) frameTimes.push(await waitForFrame());

  const durations = frameTimes.slice(1).map((time, index) => time - frameTimes[index]);
  // The median ignores a few slow frames. Durations of 33.3 ms give a rate of 30, which is low;
  // 16.7 ms give 60, and the check ends.
  const median = durations.sort((a, b) => a - b)[SAMPLE_COUNT / 2];
  if (Math.round(1000 / median) > MAX_LOW_RATE) return;

  isTrickDone = true;
  clearInterval(interval);
  queueMutateTask(moveLargeElement);
}

function waitForFrame() {
  return new Promise<number>((resolve) => requestAnimationFrame(resolve));
}

function moveLargeElement() {
  const frame = document.createElement('div');
  frame.style.cssText = 'position: absolute; top: 0; left: 0; width: 0; height: 100%; overflow: hidden;';
  const mover = frame.appendChild(document.createElement('div'));
  mover.style.cssText = `width: 0; height: ${window.screen.height * 1.5}px; transform: translateX(100%);
    transition: transform ${TRICK_DURATION_MS}ms;`;
  mover.textContent = '\u00A0';
  mover.addEventListener('transitionend', () => frame.remove(), { once: true });
  document.body.appendChild(frame);

  // The start position has to be applied first. Without a change between two states there is no
  // transition, and `transitionend` would not remove the elements.
  requestAnimationFrame(() => {
    mover.style.transform = '';
  });
}
