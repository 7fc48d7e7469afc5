import { create } from '../../src/lib/chart';
import { makeGraph } from '../../test/makers';

const LINES = 12;
const POINTS = 2000;

const root = document.getElementById('root')!;

/** An empty canvas that can be dragged over, to compare the chart with. */
function showEmptyCanvas() {
  const canvas = root.appendChild(document.createElement('canvas'));
  canvas.id = 'empty';
  canvas.width = 400;
  canvas.height = 320;
  const context = canvas.getContext('2d')!;
  document.addEventListener('pointermove', () => {
    requestAnimationFrame(() => context.clearRect(0, 0, canvas.width, canvas.height));
  });
}

function showChart() {
  const values = Array.from({ length: LINES }, (_, line) =>
    Array.from({ length: POINTS }, (_, day) =>
      // Slow changes, and a weekly pattern
      Math.round(1000 + 400 * Math.sin(day / 90 + line) + 60 * Math.sin((day * 2 * Math.PI) / 7)),
    ),
  );
  create(root, { ...makeGraph(values), title: 'Twelve lines', minimapRange: { begin: 0.2, end: 0.7 } });
}

/** Collects the times between frames until the page asks for them. */
function countFrames() {
  const times: number[] = [];
  let last = performance.now();
  requestAnimationFrame(function note(time) {
    times.push(time - last);
    last = time;
    requestAnimationFrame(note);
  });
  return times;
}

if (location.search === '?empty') showEmptyCanvas();
else showChart();

Object.assign(window, { countFrames });
