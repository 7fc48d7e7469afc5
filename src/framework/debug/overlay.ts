// A small panel over the page that shows which components work the most.

const REDRAW_MS = 500;
/**
 * A counter must exceed its limit to be listed: 5 renders stay hidden, 6 are shown.
 */
const MIN_RENDERS = 5;
const MIN_DURATION_MS = 2;
/**
 * Must match the name that `recordRender` builds, `Button` plus ` renders`. The duration of
 * buttons is still counted.
 */
const HIDDEN_COUNTER = 'Button renders';

type Counter = { value: number; updatedAt: number };

const counters = new Map<string, Counter>();
let panel: HTMLElement | undefined;
let redrawTimer: ReturnType<typeof setTimeout> | undefined;

export function countInOverlay(name: string, amount: number) {
  if (name === HIDDEN_COUNTER) return;

  const value = (counters.get(name)?.value ?? 0) + amount;
  counters.set(name, { value, updatedAt: Date.now() });
  // A pending timer is not restarted, so steady counting can't put the redraw off, and a burst of
  // counts costs one redraw.
  if (redrawTimer === undefined) redrawTimer = setTimeout(redraw, REDRAW_MS);
}

function redraw() {
  redrawTimer = undefined;
  panel ??= createPanel();

  const shown = Array.from(counters)
    .filter(([name, { value }]) => value > (name.endsWith(' duration') ? MIN_DURATION_MS : MIN_RENDERS))
    .sort(([, a], [, b]) => b.updatedAt - a.updatedAt);
  // With no lines to show this is -Infinity, but then no line uses it.
  const largest = Math.max(...shown.map(([, { value }]) => value));

  panel.replaceChildren(
    createResetButton(),
    ...shown.map(([name, { value, updatedAt }]) => {
      const line = document.createElement('div');
      line.textContent = `${Math.round(value)} ${name}`;
      // The largest value is fully red and the others fade in proportion: 10 next to a largest of
      // 40 gives an opacity of 0.25. Counts and milliseconds share this scale.
      line.style.background = `rgba(255, 0, 0, ${value / largest})`;
      line.style.fontWeight = Date.now() - updatedAt < REDRAW_MS ? 'bold' : '';
      return line;
    }),
  );
}

function createPanel() {
  const element = document.createElement('div');
  element.style.cssText =
    'position:fixed;left:0;bottom:0;z-index:99999;width:260px;height:200px;overflow:auto;font:11px monospace;background:#fffc;color:#000';
  return document.body.appendChild(element);
}

function createResetButton() {
  const button = document.createElement('button');
  button.textContent = '↻';
  button.style.cssText = 'position:sticky;top:0;float:right';
  button.addEventListener('click', () => {
    counters.clear();
    redraw();
  });
  return button;
}
