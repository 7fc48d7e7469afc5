import type { NoneToVoid } from '../../shared/schedulers';
import { queueMeasureTask } from '../domPhases';
import { safeExec } from '../safeExecution';
import { services } from '../services';
import { PLATFORM_IS_IOS } from './environment';

export type HistoryLayer = {
  onBack: NoneToVoid;
  url?: string;
  /** Its entry stays after it has closed, for the layer that usually follows: a menu, then the dialog it opens. */
  isReplaceable?: boolean;
  /** Lies over the page, as dialogs and viewers do. */
  isInFront?: boolean;
  /** Opens below what is in front: a clicked notification leads to its chat, whatever dialog is open. */
  isBehind?: boolean;
  isClosed?: boolean;
};

type EntryState = { index: number; historyUniqueSessionId: number } | null;

const SESSION_ID = Date.now();
const IOS_SWIPE_ZONE_PX = 300;
const IOS_SWIPE_END_DELAY_MS = 350;
const LOST_STEP_MS = 250;
/** Browsers take their time for a step back, and what opens meanwhile is written to the history before they arrive. */
const LONGEST_STEP_MS = 250;
/** Of more entries browsers forget the oldest, and their number tells nothing of new ones. */
const MAX_ENTRIES = 50;

/** Resolves to the page's address without its hash. An empty text would leave the address alone in some browsers. */
export const URL_WITHOUT_HASH = ' ';

const baseLayer: HistoryLayer = { onBack: () => window.history.back(), url: URL_WITHOUT_HASH };

// Two stacks: the layers as they should be, and the entries that the browser has up to its position. Changing the
// browser's takes time, and more layers may come and go meanwhile, so one step at a time brings it nearer to ours.
let layers = [baseLayer];
let browserEntries: (HistoryLayer | undefined)[] = [baseLayer];
let isInstalled = false;
let isWriteQueued = false;
let isWaitingForGo = false;
/** How many entries the browser has before ours, and with the last of ours. Pages in a frame add their own. */
let formerLength = 0;
let ownLength = 0;
/** Where the browser was before the last new entries, and when they came. */
let lastPush = { position: 0, time: 0 };
let isRepeatingStep = false;
let lostStepTimer: ReturnType<typeof setTimeout> | undefined;
let isSystemSwipe = false;
let handleAddress: ((hash: string) => void) | undefined;

export function openHistoryLayer(layer: HistoryLayer) {
  if (!isInstalled) install();

  const frontIndex = layer.isBehind ? layers.findIndex(({ isInFront, isClosed }) => isInFront && !isClosed) : -1;
  if (frontIndex > 0) {
    layers.splice(frontIndex, 0, layer);
  } else {
    if (layers[layers.length - 1].isReplaceable) layers.pop();
    layers.push(layer);
  }
  queueWrite();
}

export function closeHistoryLayer(layer: HistoryLayer) {
  layer.isClosed = true;
  if (layer.isReplaceable) return;

  dropClosedLayers();
  queueWrite();
}

/** Tells of the addresses that the user enters while the page is open. The page itself shows what is open again. */
export function watchAddress(handler: (hash: string) => void) {
  if (!isInstalled) install();
  handleAddress = handler;
  return () => {
    handleAddress = undefined;
  };
}

function install() {
  isInstalled = true;
  installBase();
  window.addEventListener('popstate', handlePopState);
  if (PLATFORM_IS_IOS) watchSystemSwipe();
}

function installBase() {
  layers = [baseLayer];
  browserEntries = [baseLayer];
  isWaitingForGo = false;
  clearTimeout(lostStepTimer);
  window.history.replaceState(makeState(0), '', baseLayer.url);
}

function makeState(index: number): EntryState {
  return { index, historyUniqueSessionId: SESSION_ID };
}

function handlePopState({ state }: PopStateEvent) {
  const entry = state as EntryState;
  if (!entry) {
    followAddress();
    return;
  }
  if (entry.historyUniqueSessionId !== SESSION_ID) {
    // An entry from before a reload.
    closeLayers(layers.filter(({ isClosed }) => !isClosed).length - 1);
    installBase();
    return;
  }

  const isCrossing = entry.index < lastPush.position && Date.now() - lastPush.time < LONGEST_STEP_MS;
  const steps = (isCrossing ? lastPush.position : browserEntries.length - 1) - entry.index;
  browserEntries.length = entry.index + 1;

  if (isWaitingForGo) {
    clearTimeout(lostStepTimer);
    isWaitingForGo = isRepeatingStep;
  } else if (steps > 0) {
    closeLayers(steps);
  }
  // After a step forwards this leads back again: what was closed there is gone.
  writeHistory();
}

/** The browser has made an entry for it. What it leads to gets another one, as all that opens. */
function followAddress() {
  const hash = window.location.hash.slice(1);
  browserEntries.push(undefined);
  countEntries(browserEntries.length - 2);
  window.history.replaceState(null, '', layers.findLast(({ url }) => url)!.url);
  writeHistory();
  handleAddress?.(hash);
}

/** Closed layers have nothing to show for a step back, so they do not count as one. */
function closeLayers(count: number) {
  let remaining = count;
  while (remaining > 0 && layers.length > 1) {
    const layer = layers.pop()!;
    if (layer.isClosed) continue;

    remaining--;
    if (isSystemSwipe) {
      isSystemSwipe = false;
      services.disableHistoryAnimations();
    }
    safeExec(layer.onBack);
  }

  dropClosedLayers();
  if (remaining > 0) baseLayer.onBack();
}

function dropClosedLayers() {
  while (layers[layers.length - 1].isClosed) layers.pop();
}

function queueWrite() {
  if (isWriteQueued) return;
  isWriteQueued = true;
  queueMeasureTask(() => {
    isWriteQueued = false;
    writeHistory();
  });
}

function writeHistory() {
  if (isWaitingForGo) return;

  let firstChange = 0;
  while (firstChange < layers.length && layers[firstChange] === browserEntries[firstChange]) firstChange++;

  const position = browserEntries.length - 1;
  const target = Math.min(firstChange, layers.length - 1);
  if (position > target) {
    isWaitingForGo = true;
    window.history.go(target - position);
    if (window.history.length > ownLength || isHistoryFull()) {
      lostStepTimer = setTimeout(repeatLostStep, LOST_STEP_MS, position - target);
    }
    return;
  }

  for (let index = firstChange; index < layers.length; index++) {
    const layer = layers[index];
    const method = index <= position ? 'replaceState' : 'pushState';
    window.history[method](makeState(index), '', layer.url);
    browserEntries[index] = layer;
  }
  if (layers.length - 1 === position) return;

  countEntries(position);
  lastPush = { position, time: Date.now() };
}

/** For when new entries have come after the given position. Below the first of ours, no page in a frame has left any. */
function countEntries(position: number) {
  if (!position) formerLength = window.history.length - browserEntries.length;
  ownLength = formerLength + browserEntries.length;
}

/** Counts only where a second step is harmless: elsewhere it could lead too far back when the first was merely slow. */
function isHistoryFull() {
  return 'navigation' in window && window.history.length >= MAX_ENTRIES;
}

/**
 * Pages in a frame leave entries of their own, and steps between these bring this page nowhere. It is led past them to the
 * entry it wants; a browser that can't tell its entries apart goes step by step.
 */
async function repeatLostStep(count: number) {
  const { navigation } = window as Partial<Window>;
  const target = navigation?.entries()[navigation.currentEntry!.index - count];
  if (!target) {
    window.history.go(-count);
    lostStepTimer = setTimeout(repeatLostStep, LOST_STEP_MS, count);
    return;
  }

  // The first step may only have been slow, and then this one leads nowhere. New entries have to wait for both, or it
  // would lead back from these.
  isRepeatingStep = true;
  const { committed, finished } = navigation!.traverseTo(target.key);
  await Promise.allSettled([committed, finished]);
  await new Promise((resolve) => setTimeout(resolve));
  isRepeatingStep = false;
  isWaitingForGo = false;
  writeHistory();
}

function watchSystemSwipe() {
  let clearTimer: ReturnType<typeof setTimeout> | undefined;

  function clearLater() {
    clearTimeout(clearTimer);
    clearTimer = setTimeout(() => {
      isSystemSwipe = false;
    }, IOS_SWIPE_END_DELAY_MS);
  }

  window.addEventListener(
    'touchstart',
    ({ touches }) => {
      const { pageX } = touches[0];
      if (pageX > IOS_SWIPE_ZONE_PX && pageX < window.innerWidth - IOS_SWIPE_ZONE_PX) return;
      clearTimeout(clearTimer);
      isSystemSwipe = true;
    },
    { passive: true },
  );
  window.addEventListener('touchend', clearLater);
  window.addEventListener('popstate', clearLater);
}
