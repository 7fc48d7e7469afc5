import type { NoneToVoid } from '../../shared/schedulers';
import { queueMeasureTask } from '../domPhases';
import { addBeforeUnloadCallback } from '../frameScheduler';
import { safeExec } from '../safeExecution';
import { services } from '../services';
import { PLATFORM_IS_IOS } from './environment';

export type HistoryLayer = {
  onBack: NoneToVoid;
  url?: string;
  /** Keeps the history entry after the layer has closed, since another layer usually follows: a menu, then a dialog. */
  isReplaceable?: boolean;
  /** Covers the page, as dialogs and viewers do. */
  isInFront?: boolean;
  /** Opens below the layers in front. For example, a clicked notification opens its chat below an open dialog. */
  isBehind?: boolean;
  isClosed?: boolean;
};

type EntryState = { index: number; historyUniqueSessionId: number } | null;

const SESSION_ID = Date.now();
const IOS_SWIPE_ZONE_PX = 300;
const IOS_SWIPE_END_DELAY_MS = 350;
const LOST_STEP_MS = 250;
/** How long a step back may take. A layer that opens in this time writes its entry before the browser has arrived. */
const LONGEST_STEP_MS = 250;
/** A page that is still there after this time doesn't close: the link that was opened may only have begun a download. */
const LONGEST_UNLOAD_MS = 5000;
/** Browsers keep only this many entries. After that, `history.length` no longer grows with new ones. */
const MAX_ENTRIES = 50;

/** A URL that resolves to the page's address without its hash. Some browsers ignore an empty text here. */
export const URL_WITHOUT_HASH = ' ';

const baseLayer: HistoryLayer = { onBack: () => window.history.back(), url: URL_WITHOUT_HASH };

// `layers` is the history as it should be, `browserEntries` the browser's, up to its current position. A step in the
// browser's history takes time, and layers may open and close during it, so `writeHistory` takes one step at a time.
let layers = [baseLayer];
let browserEntries: (HistoryLayer | undefined)[] = [baseLayer];
let isInstalled = false;
let isWriteQueued = false;
let isWaitingForGo = false;
/** `history.length` without the page's own entries, and with the last of them. Frames add entries of their own. */
let formerLength = 0;
let ownLength = 0;
/**
 * The position in the browser's history before the page last added entries, and the time when it did. A step back that
 * began before that time counts from this position.
 */
let lastPush = { position: 0, time: 0 };
let isRepeatingStep = false;
let lostStepTimer: ReturnType<typeof setTimeout> | undefined;
let unloadTimer: ReturnType<typeof setTimeout> | undefined;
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

/**
 * Calls the handler with the hash when the user edits the address while the page is open.
 * The address then shows the open layers again.
 */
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
  addBeforeUnloadCallback(delaySteps);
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
  // After a step forwards, `writeHistory` leads back again, since the closed layers can't be shown once more.
  writeHistory();
}

/** The browser has added an entry for the new address. A layer that opens because of it gets an entry of its own. */
function followAddress() {
  const hash = window.location.hash.slice(1);
  browserEntries.push(undefined);
  countEntries(browserEntries.length - 2);
  window.history.replaceState(null, '', layers.findLast(({ url }) => url)!.url);
  writeHistory();
  handleAddress?.(hash);
}

/** Calls `onBack` of the top layers. Closed layers don't count, since the user no longer sees them. */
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

/** Some layers close together with the page, such as that of a call. A step back would then cancel the reload. */
function delaySteps() {
  clearTimeout(unloadTimer);
  unloadTimer = setTimeout(() => {
    unloadTimer = undefined;
    writeHistory();
  }, LONGEST_UNLOAD_MS);
}

function writeHistory() {
  if (isWaitingForGo) return;

  let firstChange = 0;
  while (firstChange < layers.length && layers[firstChange] === browserEntries[firstChange]) firstChange++;

  const position = browserEntries.length - 1;
  const target = Math.min(firstChange, layers.length - 1);
  if (position > target) {
    if (unloadTimer) return;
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

/**
 * Updates the expected length of the history after entries were added behind `position`. Frames can only add entries
 * after the page's first layer.
 */
function countEntries(position: number) {
  if (!position) formerLength = window.history.length - browserEntries.length;
  ownLength = formerLength + browserEntries.length;
}

/**
 * Whether the history is full, so that its length no longer shows entries of frames. This is only asked with
 * `navigation`: elsewhere a repeated step could lead too far back when the first was only slow.
 */
function isHistoryFull() {
  return 'navigation' in window && window.history.length >= MAX_ENTRIES;
}

/**
 * Pages in frames add entries to the history, and a step between those doesn't move this page. With `navigation` the
 * page jumps to the entry it wants. Without it, the page repeats the step until it has moved.
 */
async function repeatLostStep(count: number) {
  const { navigation } = window as Partial<Window>;
  const target = navigation?.entries()[navigation.currentEntry!.index - count];
  if (!target) {
    window.history.go(-count);
    lostStepTimer = setTimeout(repeatLostStep, LOST_STEP_MS, count);
    return;
  }

  // If the first step was only slow, this one does nothing. New entries wait for both steps: otherwise the late one
  // would lead back from them.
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
