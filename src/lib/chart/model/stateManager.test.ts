/*
 * Checks when and how often changes of the state are drawn, on a clock that the tests move by
 * hand. start gives the manager a false time and a queue for its frames. Nothing is drawn in an
 * update's test until runFrames advances the time and empties the queue.
 */
import { expect, test, vi } from 'vitest';
import { makeGraph } from '../../../../test/makers';
import { toChartData } from './chartData';
import { type DrawnState, makeStateManager } from './stateManager';

const FRAME_MS = 20;

function start() {
  const data = toChartData(makeGraph([[1, 2, 3, 4, 100]]));
  const frames: (() => void)[] = [];
  const draw = vi.fn<(state: DrawnState) => void>();
  let time = 0;
  const clock = { now: () => time, requestFrame: (frame: () => void) => frames.push(frame) };
  const states = makeStateManager(data, { width: 400, height: 320 }, draw, clock);

  /** Runs all requested frames and returns the states that they have drawn. */
  function runFrames(frameTime = FRAME_MS) {
    draw.mockClear();
    // A frame may request the next one while it runs, so this goes on until the animation is over.
    while (frames.length) {
      time += frameTime;
      frames.shift()!();
    }
    return draw.mock.calls.map(([state]) => state);
  }
  return { states, runFrames, wait: (ms: number) => (time += ms) };
}

test('animates to the latest of several changes and draws once a frame', () => {
  const { states, runFrames } = start();
  states.update({ range: { begin: 0.5, end: 1 } });
  states.update({ range: { begin: 0, end: 0.5 } });

  const drawn = runFrames();
  const ends = drawn.map(({ end }) => end);
  // The animation takes 400 ms, and the second update must not add frames of its own.
  expect(drawn).toHaveLength(400 / FRAME_MS);
  expect(ends).toEqual(ends.toSorted((a, b) => b - a));
  expect(drawn.at(-1)).toMatchObject({ begin: 0, end: 0.5, yMaxViewport: 3 });
  expect(runFrames()).toEqual([]);
});

test('draws a change without animation only once', () => {
  const { states, runFrames } = start();
  states.update({ range: { begin: 0, end: 0.5 } }, true);
  expect(runFrames()).toEqual([expect.objectContaining({ end: 0.5, yMaxViewport: 3 })]);
});

// Frames of 100 ms count as slow, so the next change is drawn at once, in a single frame. After a
// wait of more than 5 seconds, changes are animated again.
test('skips animations for a while on a slow page', () => {
  const { states, runFrames, wait } = start();
  states.update({ range: { begin: 0, end: 0.5 } });
  expect(runFrames(100).at(-1)).toMatchObject({ end: 0.5, yMaxViewport: 3 });
  expect(states.hasAnimations()).toBe(false);

  states.update({ range: { begin: 0, end: 1 } });
  expect(runFrames()).toEqual([expect.objectContaining({ end: 1, yMaxViewport: 100 })]);

  wait(5001);
  states.update({ range: { begin: 0, end: 0.5 } });
  expect(runFrames().length).toBeGreaterThan(5);
});
