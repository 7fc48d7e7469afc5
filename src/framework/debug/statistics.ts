// Counts renders and memo hits while debugging. A double-click on the page prints them.
import { IS_DEBUG, IS_DEBUG_MORE } from '../../shared/constants';
import { logDebug, logTable, logWarning } from './log';
import { countInOverlay } from './overlay';

const SLOW_RENDER_MS = 7;
const MIN_MEMO_CALLS = 20;
const LOW_HIT_RATE = 0.25;
/**
 * Silences the console line only; the overlay still receives these components.
 */
const SILENT_COMPONENTS = new Set(['Button', 'ListItem', 'MenuItem']);

const rendersByName = new Map<string, { renders: number; duration: number }>();
const memosByKey = new Map<string, { calls: number; misses: number }>();

export function recordRender(name: string, duration: number) {
  // Each render is also added to a common record, so the `TOTAL` row gives the sum and the average
  // over all components.
  for (const key of [name, 'TOTAL']) {
    const record = rendersByName.get(key) ?? { renders: 0, duration: 0 };
    record.renders++;
    record.duration += duration;
    rendersByName.set(key, record);
  }

  if (duration > SLOW_RENDER_MS) {
    logWarning(`[Vexel] Slow component render: ${name}, ${Math.round(duration)} ms`);
  }

  if (IS_DEBUG_MORE) {
    // A wrapper and the component inside it render together, so they count as one.
    const innerName = name.split('>').at(-1)!;
    if (!SILENT_COMPONENTS.has(innerName)) logDebug(`[Vexel] Render ${name}`);
    // The overlay adds up by the part after the last `>`, while `rendersByName` keeps the full
    // name apart: `A>List` and `List` share one line here but have two rows in the table.
    countInOverlay(`${innerName} renders`, 1);
    countInOverlay(`${innerName} duration`, duration);
  }
}

export function recordMemoCall(key: string, isHit: boolean) {
  const record = memosByKey.get(key) ?? { calls: 0, misses: 0 };
  record.calls++;
  if (!isHit) record.misses++;
  memosByKey.set(key, record);

  const hitRate = getHitRate(record);
  // The rate covers all calls so far and is looked at on every tenth call from the 20th on. At 20
  // calls, 16 misses give 0.20 and a warning, while 15 misses give 0.25 and none.
  if (record.calls >= MIN_MEMO_CALLS && record.calls % 10 === 0 && hitRate < LOW_HIT_RATE) {
    logWarning(`[Vexel] ${key}: Hit rate is ${hitRate.toFixed(2)} for ${record.calls} calls`);
  }
}

/**
 * `calls` must be above zero. `recordMemoCall` raises it before asking for the rate.
 */
function getHitRate({ calls, misses }: { calls: number; misses: number }) {
  return (calls - misses) / calls;
}

function printStats() {
  const components = Array.from(rendersByName, ([name, { renders, duration }]) => ({
    name,
    renders,
    averageTime: (duration / renders).toFixed(2),
  }));
  logTable(
    'COMPONENTS',
    components.sort((a, b) => b.renders - a.renders),
  );

  // The worst hit rates come first. Memos with fewer than 20 calls are left out, as their rate
  // says little yet.
  const memos = Array.from(memosByKey, ([key, record]) => ({ key, ...record, hitRate: getHitRate(record) }));
  logTable(
    'MEMOS',
    memos.filter(({ calls }) => calls >= MIN_MEMO_CALLS).sort((a, b) => a.hitRate - b.hitRate),
  );
}

if (IS_DEBUG && typeof document !== 'undefined') document.addEventListener('dblclick', printStats);
