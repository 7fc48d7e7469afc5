/*
 * Checks when `OptimizedVideo` calls `play` and `pause` as the window focus, page animations and
 * its props change. Both media methods are replaced by mocks, so no real playback is involved and
 * each test decides how a start ends. Effects run after rendering, so the tests wait for
 * `pageUpdated` before they count calls.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../test/page';
import Vexel, { render, startHeavyAnimation } from '../../framework';
import OptimizedVideo from './OptimizedVideo';

/** Starts a heavy animation that lasts until the test ends it, even on a slow machine. */
const startLongAnimation = () => startHeavyAnimation(600_000);

const container = document.body.appendChild(document.createElement('div'));
const play = vi.spyOn(HTMLMediaElement.prototype, 'play');
const pause = vi.spyOn(HTMLMediaElement.prototype, 'pause');

beforeEach(() => {
  // The component chains `then` onto the result of `play`, so the mock must return a promise again
  // after each reset.
  play.mockReset().mockResolvedValue();
  pause.mockReset();
});

afterEach(async () => {
  render(undefined, container);
  await pageUpdated();
});

/**
 * A second call in the same test updates the mounted video with new props.
 */
async function show(props: Partial<Parameters<typeof OptimizedVideo>[0]> = {}) {
  render(<OptimizedVideo canPlay {...props} />, container);
  await pageUpdated();
}

test('a video that failed to start is started again when the window regains the focus', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  play.mockRejectedValueOnce(new Error('Not now'));
  await show();
  expect(play).toHaveBeenCalledOnce();

  window.dispatchEvent(new Event('blur'));
  expect(pause).toHaveBeenCalledOnce();
  window.dispatchEvent(new Event('focus'));
  await pageUpdated();
  expect(play).toHaveBeenCalledTimes(2);
});

test.each([
  [false, 0],
  [true, 1],
])('during an animation a video with priority %s is started %d times', async (isPriority, startCount) => {
  const endAnimation = startLongAnimation();
  await show({ isPriority });
  // Mounting on a busy page can already pause the video. Clearing the mock limits the last check
  // to the end of the animation.
  pause.mockClear();
  expect(play).toHaveBeenCalledTimes(startCount);

  endAnimation();
  await pageUpdated();
  // The end of the animation resumes both kinds, so the totals go from 0 to 1 and from 1 to 2.
  expect(play).toHaveBeenCalledTimes(startCount + 1);
  expect(pause).not.toHaveBeenCalled();
});

test('a video with sound keeps playing during animations and in a window without focus', async () => {
  await show({ isHeard: true });
  pause.mockClear();
  const endAnimation = startLongAnimation();
  window.dispatchEvent(new Event('blur'));
  await pageUpdated();
  endAnimation();
  window.dispatchEvent(new Event('focus'));
  expect(pause).not.toHaveBeenCalled();
});

test('a pause waits until the video has started, and a video that the browser starts is paused', async () => {
  // The promise below runs its callback at once, so this is assigned before the video is shown.
  let finishStart!: () => void;
  play.mockReturnValueOnce(
    new Promise((resolve) => {
      finishStart = resolve;
    }),
  );
  await show();
  // The start is still pending, so the pause is only remembered. It is carried out when
  // `finishStart` resolves the promise.
  await show({ canPlay: false });
  expect(pause).not.toHaveBeenCalled();

  finishStart();
  await pageUpdated();
  expect(pause).toHaveBeenCalledOnce();

  // Stands for a start by the browser itself. `canPlay` is still false, so the handler pauses a
  // second time.
  container.querySelector('video')!.dispatchEvent(new Event('playing'));
  expect(pause).toHaveBeenCalledTimes(2);
});
