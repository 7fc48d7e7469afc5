/*
 * Measures the ring by spying on the canvas method `arc` and turning its angles back into a share
 * of the circle. The faked clock moves only when `drawAfter` advances it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { pageUpdated } from '../../../../test/page';
import Vexel, { render } from '../../../framework';
import ProgressSpinner from './ProgressSpinner';

const container = document.body.appendChild(document.createElement('div'));
const arc = vi.spyOn(CanvasRenderingContext2D.prototype, 'arc');

afterEach(() => {
  vi.useRealTimers();
  render(undefined, container);
});

async function show(progress: number) {
  render(<ProgressSpinner progress={progress} />, container);
  await pageUpdated();
}

async function drawAfter(ms: number) {
  vi.advanceTimersByTime(ms);
  // Drops earlier frames, so the last call belongs to the new time.
  arc.mockClear();
  await pageUpdated();
  const [, , , startAngle, endAngle] = arc.mock.lastCall ?? [0, 0, 0, 0, 0];
  return (endAngle - startAngle) / (2 * Math.PI);
}

test('the arc grows to its new length, stops when it is full, and starts again for new progress', async () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  await show(0.2);
  expect(await drawAfter(600)).toBeCloseTo(0.2);

  await show(0.8);
  // Halfway through the 600 ms, the quadratic ease-out stands at 0.75: 0.2 + 0.6 * 0.75 = 0.65.
  expect(await drawAfter(300)).toBeCloseTo(0.65);

  await show(1);
  expect(await drawAfter(600)).toBeCloseTo(1);
  await drawAfter(100);
  expect(arc).not.toHaveBeenCalled();

  await show(0.1);
  expect(await drawAfter(600)).toBeCloseTo(0.1);
});
