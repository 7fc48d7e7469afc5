/*
 * Runs the chart in a real browser and checks what a user would get from it: colours on the
 * canvas, texts, ARIA values and the reaction to mouse and keyboard. A test builds its data with
 * `makeGraph`, mounts the chart with `show` and then acts on the container. What follows from a
 * frame, an animation or a throttled text is polled, while results of synchronous code are checked
 * at once. The pixel checks depend on the constants for the plot's edges, so they have to change
 * together with the chart's layout.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeGraph } from '../../../test/makers';
import { type ChartOptions, create } from '.';

const WIDTH = 400;
const PLOT_BOTTOM = 290;
const PLOT_TOP = 15;
const RED = '#FF0000';
const GREEN = '#00FF00';

// Leftover charts would push the next one down the page and add stops to its Tab order.
afterEach(() => document.body.replaceChildren());

/**
 * Later spreads win: `options` replaces the empty graph and may replace the title too.
 */
async function show(options: Partial<ChartOptions> & Pick<ChartOptions, 'datasets' | 'labels'>, width = WIDTH) {
  const container = document.body.appendChild(document.createElement('div'));
  container.style.width = `${width}px`;
  create(container, { ...makeGraph([[]]), title: 'Followers', ...options });
  // A width of 0 skips the wait, so a test can have a container in which no canvas has to appear
  // yet.
  if (width) await vi.waitUntil(() => container.querySelector('canvas'));
  return container;
}

/**
 * Needs at least two rows of values, since it colours the first red and the second green for
 * `readPixel`.
 */
const makeShares = (...values: number[][]) => {
  const graph = makeGraph(values, { type: 'area', isPercentage: true });
  graph.datasets[0].color = RED;
  graph.datasets[1].color = GREEN;
  return graph;
};

/** Returns "red", "green" or "blue", or nothing where none of them dominates. */
function readPixel(container: HTMLElement, x: number, y: number) {
  const canvas = container.querySelector('canvas')!;
  // Callers pass CSS pixels, but a canvas may hold more. With 800 canvas pixels across 400 CSS
  // pixels the ratio is 2, so x = 200 reads column 400.
  const ratio = canvas.width / canvas.clientWidth;
  const [red, green, blue, alpha] = canvas.getContext('2d')!.getImageData(x * ratio, y * ratio, 1, 1).data;
  // Empty or faint places count as no colour, whatever their channels hold.
  if (alpha < 100) return undefined;
  const others = (one: number) => red + green + blue - one;
  // A channel dominates when it exceeds twice the sum of the other two: (255, 60, 60) is red since
  // 255 > 240, but (200, 90, 90) is nothing.
  if (red > 2 * others(red)) return 'red';
  if (green > 2 * others(green)) return 'green';
  return undefined;
}

/**
 * The whole text has to match, so a name that merely contains `name` is not found.
 */
const findButton = (container: HTMLElement, name: string) =>
  Array.from(container.querySelectorAll('button')).find(({ textContent }) => textContent === name)!;

test('draws lines where their values belong, until they are switched off', async () => {
  // Label 2 of 5 lies in the middle, at x = 200. The first dataset spans 0 to 100 by itself, so
  // the scale stays the same when the second is hidden.
  const graph = makeGraph([
    [0, 50, 50, 50, 100],
    [25, 25, 25, 25, 25],
  ]);
  graph.datasets[0].color = RED;
  graph.datasets[1].color = GREEN;
  const container = await show(graph);
  // Value 0 lies at 290 and value 100 at 15, so 50 is at 290 - 275 * 50 / 100 = 152.5.
  const toY = (value: number) => PLOT_BOTTOM - ((PLOT_BOTTOM - PLOT_TOP) * value) / 100;

  await expect.poll(() => readPixel(container, WIDTH / 2, toY(50))).toBe('red');
  expect(readPixel(container, WIDTH / 2, toY(25))).toBe('green');
  expect(readPixel(container, WIDTH / 2, toY(75))).toBeUndefined();

  // `click()` replaces a real click, which on a busy machine could last as long as a long press.
  findButton(container, 'Dataset 1').click();
  await expect.poll(() => readPixel(container, WIDTH / 2, toY(25))).toBeUndefined();
  expect(readPixel(container, WIDTH / 2, toY(50))).toBe('red');

  const last = findButton(container, 'Dataset 0');
  last.click();
  // The last dataset that is on cannot be switched off. The click handler runs synchronously, so
  // no polling is needed.
  expect(last.ariaPressed).toBe('true');
});

test('shows the shares of a day as a pie, with the sector under the pointer pulled out, and leads back', async () => {
  const days = Array.from({ length: 30 }, (_, day) => day);
  // On the last day red has 25 of 100, which is exactly the first quarter of the pie. On the other
  // days green fills the whole plot.
  const graph = makeShares(
    days.map((day) => (day === 29 ? 25 : 0)),
    days.map(() => 75),
  );
  const container = await show({ ...graph, zoomOutLabel: 'Back' });
  const plot = container.querySelector('canvas')!.parentElement!;
  await expect.poll(() => readPixel(container, 200, 150)).toBe('green');

  // This close to the right edge, the closest label is the last day, 30 April.
  await userEvent.click(plot, { position: { x: WIDTH - 11, y: 150 } });
  const [centerX, centerY] = [WIDTH / 2, (PLOT_BOTTOM + PLOT_TOP) / 2];
  // With a plot 275 pixels high this is 123.75, so the reads below fall 5 pixels inside and 5
  // pixels outside the edge of the pie.
  const radius = 0.45 * (PLOT_BOTTOM - PLOT_TOP);
  /** Reads the colour in the middle of the first quarter, at this distance from the centre. */
  const readFirstSector = (distance: number) =>
    readPixel(container, centerX + distance * Math.SQRT1_2, centerY - distance * Math.SQRT1_2);
  await expect
    .poll(() => [readFirstSector(radius - 5), readFirstSector(radius + 5), readPixel(container, centerX - 50, centerY)])
    .toEqual(['red', undefined, 'green']);
  await expect.poll(() => container.textContent).toContain('Thursday, 30 Apr 2026');

  // The pie ignores the pointer while it is animated, so the pointer is moved until the pie reacts.
  let shift = 0;
  await expect
    .poll(async () => {
      // Alternates between 1 and 0, because a pointer that stays on the same pixel would not count
      // as moved.
      shift = 1 - shift;
      await userEvent.hover(plot, { position: { x: centerX + 50 + shift, y: centerY - 50 } });
      // This place was empty before. It turns red once the sector has moved outwards.
      return readFirstSector(radius + 5);
    })
    .toBe('red');

  await userEvent.click(findButton(container, 'Back'));
  // Left of the pie
  await expect.poll(() => readPixel(container, 30, 150)).toBe('green');
  await expect.poll(() => container.textContent).toContain('1 Apr 2026 — 30 Apr 2026');
});

test('zooms into the details of a day when they are loaded, and does nothing when there are none', async () => {
  const onZoom = vi.fn<NonNullable<ChartOptions['onZoom']>>();
  const graph = makeGraph([[1, 2, 3, 4, 5]]);
  const container = await show({ ...graph, onZoom });
  const plot = container.querySelector('canvas')!.parentElement!;
  const zoomOut = findButton(container, 'Zoom out');

  // Stands for a day without details: the promise resolves, but to nothing.
  onZoom.mockResolvedValueOnce(undefined);
  await userEvent.click(plot, { position: { x: WIDTH / 2, y: 150 } });
  // Comparing all calls also proves that one click asks once, with the label in the middle as the
  // sole argument.
  await expect.poll(() => onZoom.mock.calls).toEqual([[graph.labels[2]]]);
  expect(container.querySelector('.zestly-chart--state-loading')).toBeNull();
  expect(zoomOut.disabled).toBe(true);

  // The 24 labels span 23 hours, less than a day, so the caption names a single date with its
  // weekday.
  const hours = Array.from({ length: 24 }, (_, hour) => graph.labels[2] + hour * 3_600_000);
  onZoom.mockResolvedValueOnce({ ...makeGraph([hours.map(() => 7)]), labels: hours });
  await userEvent.click(plot, { position: { x: WIDTH / 2, y: 150 } });
  // The button stays disabled for a moment after zooming in, hence the poll.
  await expect.poll(() => zoomOut.disabled).toBe(false);
  await expect.poll(() => container.textContent).toContain('Friday, 3 Apr 2026');

  // The zoom stays when the width changes, as on a phone that is turned.
  container.style.width = '300px';
  // Waiting for the new width first makes sure that the checks below run after the chart has
  // reacted to it.
  await expect.poll(() => container.querySelector('canvas')?.clientWidth).toBe(300);
  expect(zoomOut.disabled).toBe(false);
  expect(container.textContent).toContain('Friday, 3 Apr 2026');
});

test('appears when its container is visible, follows its width, and is replaced by the next chart', async () => {
  const container = await show(makeGraph([[1, 2, 3]]), 0);
  // Created in the same container before the first chart had any width to appear in.
  create(container, { ...makeGraph([[1, 2, 3]]), title: 'Fresh figures' });
  container.style.width = '300px';
  await expect.poll(() => container.querySelector('canvas')?.clientWidth).toBe(300);

  container.style.display = 'none';
  container.style.width = '350px';
  container.style.display = '';
  await expect.poll(() => container.querySelector('canvas')?.clientWidth).toBe(350);
  // One label in the list means that the first chart left no element behind.
  expect(Array.from(container.children, ({ ariaLabel }) => ariaLabel)).toEqual(['Fresh figures']);
});

test('can be read and changed by keyboard', async () => {
  const container = await show(makeGraph([Array.from({ length: 20 }, (_, day) => day)], {}), 390);
  expect(container.firstElementChild).toMatchObject({ role: 'figure', ariaLabel: 'Followers' });
  await expect.poll(() => container.textContent).toContain('1 Apr 2026 — 20 Apr 2026');

  // The order in the document is also the Tab order: the plot, then both handles of the minimap.
  const [plot, begin, end] = container.querySelectorAll<HTMLElement>('[role="slider"]');
  expect([plot, begin, end].map(({ ariaLabel }) => ariaLabel)).toEqual([
    'Followers',
    'Followers, Start',
    'Followers, End',
  ]);
  await userEvent.tab();
  expect(document.activeElement).toBe(plot);
  // Reading starts at the last visible label, index 19, whose value is 19.
  expect(plot.ariaValueText).toBe('20 Apr 2026: Dataset 0 19');
  // Two repeated presses lead from index 19 to 17, which is 18 April.
  await userEvent.keyboard('{ArrowLeft>2/}');
  expect(plot.ariaValueText).toBe('18 Apr 2026: Dataset 0 17');
  await expect.poll(() => container.querySelector('.zestly-chart--tooltip-title')!.textContent).toBe('18 Apr 2026');

  begin.focus();
  await userEvent.keyboard('{ArrowRight>5/}');
  await userEvent.tab();
  expect(document.activeElement).toBe(end);
  await userEvent.keyboard('{ArrowLeft>4/}');

  // Five steps from index 0 reach 5, and four back from 19 reach 15: 6 and 16 April.
  await expect.poll(() => [begin.ariaValueText, end.ariaValueText]).toEqual(['6 Apr', '16 Apr']);
  // The caption also counts the neighbouring labels to which the lines are drawn, so it is a day
  // wider on both sides.
  await expect.poll(() => container.textContent).toContain('5 Apr 2026 — 17 Apr 2026');
});

test('takes what the server names as text, and a colour only if it is one', async () => {
  const graph = makeGraph([
    [1, 2],
    [3, 4],
  ]);
  graph.datasets[0] = { ...graph.datasets[0], name: '<img src="x">', color: 'red; position: fixed' };
  const container = await show({ ...graph, title: '<img src="y">' });
  expect(container.textContent).toContain('<img src="x">');
  expect(container.querySelector('img')).toBeNull();
  // The given string is not a colour, so a six-digit hex colour has to take its place.
  expect(findButton(container, '<img src="x">').style.getPropertyValue('--dataset')).toMatch(/^#[\dA-F]{6}$/);
});
