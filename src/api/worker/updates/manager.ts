import { Api, type DispatchedUpdate, UpdateConnectionState, UpdateServerTimeOffset } from '../../kordex';
import { toInputChannel } from '../builders/inputPeers';
import { invokeRequest } from '../client';
import { localDb } from '../localDb';
import { isDebugLogEnabled } from '../log';
import { setTimer } from '../surroundings';
import {
  COMMON_BOX_ID,
  compareContainers,
  comparePtsUpdates,
  firstSeqOf,
  forgetStoredPlaces,
  getUpdateBoxId,
  hasPts,
  ptsCountOf,
  readPts,
  storeCommonBoxState,
  storePts,
} from './boxes';
import { convertUpdate, forgetAccount, saveEntities } from './converter';
import { queueUpdate } from './queue';
import { SortedUpdateQueue } from './sortedUpdateQueue';
import type { IncomingUpdate, PtsUpdate, ServerUpdate, UpdateContainer } from './types';

type FetchOptions = {
  waitMs?: number;
  /** The fetch is dropped when the gap closes by itself. */
  isForGap?: boolean;
  /** The user is not told. */
  isQuiet?: boolean;
};

type PendingFetch = Required<FetchOptions> & { cancel(): void };

type Box = {
  readonly id: string;
  readonly queue: SortedUpdateQueue<PtsUpdate>;
  pendingFetch?: PendingFetch;
  /** A difference is on its way. What arrives meanwhile waits for it, else it would be applied twice. */
  isFetching: boolean;
  isFetchWanted: boolean;
  /** Something came after the last request left, so that the answer may lack what came before it. */
  hasArrivals: boolean;
  failedFetches: number;
};

type StateReload = {
  isLoading: boolean;
  /** The page may have loaded everything before the server told its state, and lack what came between the two. */
  isLate: boolean;
  /** They may be newer than the state that the server is about to tell. */
  arrivals: ServerUpdate[];
  cancelRetry?: () => void;
};

// Updates can overtake each other. A short wait usually brings the missing one and saves a request.
const GAP_WAIT_MS = 500;
const RETRY_WAIT_MS = 5000;
const MAX_CHANNEL_RETRIES = 8;
const CHANNEL_DIFFERENCE_LIMIT = 1000;
const LOST_SESSION_ERRORS = ['AUTH_KEY_UNREGISTERED', 'SESSION_REVOKED'];

let sendRequest = invokeRequest;
let isInited = false;
/** A new map for every new beginning: answers that belong to an old one are recognised by it and ignored. */
let boxes = new Map<string, Box>();
let containers = new SortedUpdateQueue(compareContainers);
/** Set from the moment when everything was forgotten until the server has told its state. */
let stateReload: StateReload | undefined;

export async function startUpdatesManager(newSendRequest: typeof invokeRequest) {
  // A client that was given up left requests behind that nobody answers any more.
  forgetQueues();
  sendRequest = newSendRequest;
  await loadUpdatesState();
  isInited = true;
  scheduleFetch(getBox(COMMON_BOX_ID));
}

/** For a sign-out: the next account must not meet anything of this one. */
export function resetUpdatesManager() {
  forgetPlaces();
  forgetAccount();
}

function forgetPlaces() {
  forgetQueues();
  forgetStoredPlaces();
}

function forgetQueues() {
  for (const box of boxes.values()) box.pendingFetch?.cancel();
  boxes = new Map();
  containers = new SortedUpdateQueue(compareContainers);
  stateReload?.cancelRetry?.();
  stateReload = undefined;
  isInited = false;
}

export function handleClientUpdate(update: DispatchedUpdate) {
  processUpdate(update as IncomingUpdate);
  if (update instanceof Api.UpdatesTooLong) void checkSession();
}

async function checkSession() {
  try {
    await sendRequest(new Api.users.GetFullUser({ id: new Api.InputUserSelf() }), { shouldThrow: true });
  } catch (error) {
    if (!LOST_SESSION_ERRORS.includes((error as Error).message)) return;
    queueUpdate({ '@type': 'updateConnectionState', connectionState: 'connectionStateBroken' });
  }
}

/** Takes everything that the server tells, in whatever order it arrives, and passes it on in the right one. */
export function processUpdate(update: IncomingUpdate) {
  if (update instanceof UpdateConnectionState) {
    if (update.state === 'connected') catchUpAfterConnecting();
    convert(update);
  } else if (update instanceof UpdateServerTimeOffset) {
    convert(update);
  } else if (localDb.commonBoxState.seq !== undefined) {
    orderUpdate(update);
  } else {
    stateReload?.arrivals.push(update);
  }
}

function catchUpAfterConnecting() {
  if (stateReload) {
    stateReload.isLate = true;
    void reloadState(stateReload);
  } else if (isInited) {
    scheduleFetch(getBox(COMMON_BOX_ID));
  }
}

function orderUpdate(update: ServerUpdate) {
  if (update instanceof Api.UpdateShort) {
    orderUpdate(Object.assign(update.update, { _entities: [] }));
  } else if (update instanceof Api.Updates || update instanceof Api.UpdatesCombined) {
    containers.add(update);
    getBox(COMMON_BOX_ID).hasArrivals = true;
    drainContainers();
  } else if (update instanceof Api.UpdateChannelTooLong) {
    void fetchMissing(getBox(getUpdateBoxId(update)));
  } else if (hasPts(update)) {
    const box = getBox(getUpdateBoxId(update));
    box.queue.add(update);
    box.hasArrivals = true;
    drainQueue(box);
  } else {
    convert(update);
  }
}

function drainContainers(mayFetch = true) {
  const commonBox = getBox(COMMON_BOX_ID);
  for (let container = containers.first; container; container = containers.first) {
    const seq = firstSeqOf(container);
    if (seq) {
      if (commonBox.isFetching) return;
      const nextSeq = localDb.commonBoxState.seq! + 1;
      if (seq > nextSeq) {
        if (mayFetch) scheduleFetch(commonBox, { isForGap: true });
        return;
      }
      if (seq === nextSeq) {
        cancelFetchForGap(commonBox);
        localDb.commonBoxState.seq = container.seq;
        // What is to be fetched may be older than this container, and the date tells the server where to begin.
        if (!commonBox.pendingFetch) localDb.commonBoxState.date = container.date;
      } else {
        containers.pop();
        continue;
      }
    }
    containers.pop();
    applyContainer(container);
  }
}

function applyContainer({ updates, users, chats }: UpdateContainer) {
  const entities = [...users, ...chats];
  for (const update of updates) orderUpdate(Object.assign(update, { _entities: entities }));
}

function drainQueue(box: Box, mayFetch = true) {
  for (let update = box.queue.first; update && !box.isFetching; update = box.queue.first) {
    const nextPts = readPts(box.id) + ptsCountOf(update);
    if (update.pts > nextPts) {
      // The common difference brings more than the missing update, so that it is worth asking even if the gap closes.
      if (mayFetch) scheduleFetch(box, { isForGap: box.id !== COMMON_BOX_ID });
      return;
    }
    box.queue.pop();
    if (update.pts === nextPts) {
      if (box.id !== COMMON_BOX_ID) cancelFetchForGap(box);
      storePts(box.id, update.pts);
      convert(update);
    }
  }
}

/** One update that can't be understood must not take the others with it. */
function convert(update: IncomingUpdate) {
  try {
    convertUpdate(update);
  } catch (error) {
    console.error(`${update.className} could not be converted`, error);
  }
}

function getBox(id: string): Box {
  let box = boxes.get(id);
  if (!box) {
    const queue = new SortedUpdateQueue(comparePtsUpdates);
    box = { id, queue, isFetching: false, isFetchWanted: false, hasArrivals: false, failedFetches: 0 };
    boxes.set(id, box);
  }
  return box;
}

const isCurrent = (box: Box) => boxes.get(box.id) === box;

function scheduleFetch(box: Box, { waitMs = GAP_WAIT_MS, isForGap = false, isQuiet = false }: FetchOptions = {}) {
  const pending = box.pendingFetch;
  if (pending) {
    pending.isForGap &&= isForGap;
    pending.isQuiet &&= isQuiet;
    if (pending.waitMs <= waitMs) return;
    pending.cancel();
  }
  const fetch: PendingFetch = {
    waitMs,
    isForGap: pending?.isForGap ?? isForGap,
    isQuiet: pending?.isQuiet ?? isQuiet,
    cancel: setTimer(() => void fetchMissing(box, fetch.isQuiet), waitMs),
  };
  box.pendingFetch = fetch;
}

function cancelFetch(box: Box) {
  box.pendingFetch?.cancel();
  box.pendingFetch = undefined;
}

function cancelFetchForGap(box: Box) {
  if (box.pendingFetch?.isForGap) cancelFetch(box);
}

/** Asks for everything that came after the last known place of the box, until nothing is left. */
async function fetchMissing(box: Box, isQuiet = false) {
  cancelFetch(box);
  box.isFetchWanted = true;
  if (box.isFetching) return;

  box.isFetching = true;
  try {
    while (box.isFetchWanted && isCurrent(box)) {
      box.isFetchWanted = false;
      box.hasArrivals = false;
      const hasMore = await (box.id === COMMON_BOX_ID
        ? fetchCommonDifference(box, isQuiet)
        : fetchChannelDifference(box));
      if (hasMore) box.isFetchWanted = true;
    }
  } finally {
    box.isFetching = false;
  }
  if (!isCurrent(box)) return;

  // A gap that the server left open although it knew of it is not asked for again before something new arrives.
  if (box.id === COMMON_BOX_ID) drainContainers(box.hasArrivals);
  drainQueue(box, box.hasArrivals);
}

export async function getDifference() {
  if (!isInited) throw new Error('UpdatesManager not initialized');
  await fetchMissing(getBox(COMMON_BOX_ID));
}

async function fetchCommonDifference(box: Box, isQuiet: boolean): Promise<boolean> {
  if (!isInited) return false;

  const { pts = 0, date, qts = 0 } = localDb.commonBoxState;
  if (!date) {
    forceSync();
    return false;
  }

  const tellIsFetching = (isFetching: boolean) => {
    if (!isQuiet) queueUpdate({ '@type': 'updateFetchingDifference', isFetching });
  };
  tellIsFetching(true);
  const answer = await sendRequest(new Api.updates.GetDifference({ pts, date, qts }));
  if (!isCurrent(box)) return false;
  if (!answer || answer instanceof Api.updates.DifferenceTooLong) {
    forceSync();
    return false;
  }

  if (answer instanceof Api.updates.DifferenceEmpty) {
    Object.assign(localDb.commonBoxState, { seq: answer.seq, date: answer.date });
  } else {
    applyDifference(answer, box);
    if (answer instanceof Api.updates.DifferenceSlice) {
      storeCommonBoxState(answer.intermediateState);
      return true;
    }
    storeCommonBoxState(answer.state);
  }
  tellIsFetching(false);
  return false;
}

async function fetchChannelDifference(box: Box): Promise<boolean> {
  const channel = localDb.chats[box.id];
  const pts = readPts(box.id);
  if (!(channel instanceof Api.Channel) || channel.accessHash === undefined || !pts) {
    if (isDebugLogEnabled()) console.error(`[UpdateManager] Channel for difference not found${box.id}`, channel);
    return false;
  }

  const answer = await sendRequest(
    new Api.updates.GetChannelDifference({
      channel: toInputChannel(box.id, channel.accessHash.toString()),
      pts,
      filter: new Api.ChannelMessagesFilterEmpty(),
      limit: CHANNEL_DIFFERENCE_LIMIT,
    }),
    { shouldIgnoreErrors: box.failedFetches > 0 },
  );
  if (!isCurrent(box)) return false;
  if (!answer) {
    if (isDebugLogEnabled()) console.warn(`[UpdatesManager] Failed to get ChannelDifference${box.id}`, channel);
    if (box.failedFetches < MAX_CHANNEL_RETRIES) {
      scheduleFetch(box, { waitMs: RETRY_WAIT_MS * 2 ** box.failedFetches });
      box.failedFetches++;
    }
    return false;
  }

  box.failedFetches = 0;
  if (answer instanceof Api.updates.ChannelDifferenceTooLong) {
    forceSync();
    return false;
  }
  if (answer instanceof Api.updates.ChannelDifference) applyDifference(answer, box);
  storePts(box.id, answer.pts);
  return answer instanceof Api.updates.ChannelDifference && !answer.final;
}

type Difference = Api.updates.Difference | Api.updates.DifferenceSlice | Api.updates.ChannelDifference;

function applyDifference({ newMessages, otherUpdates, users, chats }: Difference, box: Box) {
  for (const message of newMessages) convert(new Api.UpdateNewMessage({ message, pts: 0, ptsCount: 0 }));

  const entities = [...users, ...chats];
  saveEntities(entities);
  for (const update of otherUpdates) {
    Object.assign(update, { _entities: entities });
    // The difference is complete for its own box. Another box can lack more than what is told here.
    const isOwn = !(update instanceof Api.UpdateChannelTooLong) && hasPts(update) && getUpdateBoxId(update) === box.id;
    if (isOwn) convert(update);
    else orderUpdate(update);
  }
}

/** Begins anew: the page loads everything again, and updates are taken from the server's present state on. */
function forceSync() {
  forgetPlaces();
  queueUpdate({ '@type': 'requestSync' });
  stateReload = { isLoading: false, isLate: false, arrivals: [] };
  void reloadState(stateReload);
}

async function reloadState(reload: StateReload) {
  if (reload.isLoading) return;
  reload.cancelRetry?.();
  reload.isLoading = true;
  reload.arrivals = [];
  const isLoaded = await loadUpdatesState(true);
  reload.isLoading = false;
  if (reload !== stateReload) return;

  if (!isLoaded) {
    reload.isLate = true;
    reload.cancelRetry = setTimer(() => void reloadState(reload), RETRY_WAIT_MS);
    return;
  }
  stateReload = undefined;
  if (reload.isLate) queueUpdate({ '@type': 'requestSync' });
  for (const update of reload.arrivals) orderUpdate(update);
}

async function loadUpdatesState(shouldIgnoreErrors = false): Promise<boolean> {
  const currentBoxes = boxes;
  const state = await sendRequest(new Api.updates.GetState(), { shouldIgnoreErrors });
  if (!state || boxes !== currentBoxes) return false;
  storeCommonBoxState(state);
  isInited = true;
  return true;
}

/** For answers that tell the account's state by the way. Taking it over would jump over updates still on their way. */
export function checkCommonBoxState({ seq, pts, qts }: Api.updates.State) {
  const known = localDb.commonBoxState;
  if (known.seq === undefined) return;
  if (seq > known.seq || pts > (known.pts ?? 0) || qts > (known.qts ?? 0)) {
    scheduleFetch(getBox(COMMON_BOX_ID), { isQuiet: true });
  }
}

/** For answers that tell how far a channel has come. */
export function checkChannelPts(channelId: string, pts: number) {
  if (!(localDb.chats[channelId] instanceof Api.Channel)) {
    if (isDebugLogEnabled()) console.error(`[UpdateManager] Channel ${channelId} not found in localDb`);
    return;
  }
  const knownPts = readPts(channelId);
  const isBehind = knownPts > 0 && knownPts < pts;
  if (!isBehind) storePts(channelId, pts);
  // What came before the place was known still waits, and may be newer than the answer. The page takes that one first.
  const hasWaited = !knownPts && boxes.has(channelId);
  if (isBehind || hasWaited) scheduleFetch(getBox(channelId));
}

export function requestChannelDifference(channelId: string) {
  scheduleFetch(getBox(channelId));
}
