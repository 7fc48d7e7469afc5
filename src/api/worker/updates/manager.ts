import {
  Api,
  type DispatchedUpdate,
  type TlRequest,
  UpdateConnectionState,
  UpdateServerTimeOffset,
} from '../../kordex';
import { toInputChannel } from '../builders/input/inputPeers';
import { invokeRequest } from '../client';
import { followConnection } from '../lateChanges';
import { localDb } from '../localDb';
import { isDebugLogEnabled } from '../log';
import { peerIdOfPeer } from '../peerIds';
import { setTimer } from '../surroundings';
import {
  COMMON_BOX_ID,
  compareContainers,
  comparePlaces,
  firstSeqOf,
  forgetStoredPlaces,
  getRequestBoxId,
  getUpdateBoxId,
  hasPts,
  isOwnChange,
  ptsCountOf,
  readPts,
  storeCommonBoxState,
  storePts,
} from './boxes';
import { convertUpdate, forgetAccount, saveEntities } from './converter';
import { DifferenceFetcher } from './differenceFetcher';
import { isOvertaken, noteAnswered } from './latestUpdates';
import { queueUpdate } from './queue';
import { SortedUpdateQueue } from './sortedUpdateQueue';
import type { AnsweredChange, IncomingUpdate, OwnChange, PtsUpdate, ServerUpdate, UpdateContainer } from './types';

type Box = {
  readonly id: string;
  readonly queue: SortedUpdateQueue<PtsUpdate | OwnChange>;
  readonly fetcher: DifferenceFetcher;
  failedFetches: number;
};

type StateReload = {
  isLoading: boolean;
  /** Updates that arrive before the state is known. They may be newer than the state. */
  arrivals: ServerUpdate[];
  cancelRetry?: () => void;
};

/**
 * How many updates are processed in a row. After a long gap there are more, and the worker has to
 * answer the page and the server in between.
 */
const MAX_TOLD_AT_ONCE = 1000;
const RETRY_WAIT_MS = 5000;
const RECOUNT_WAIT_MS = 500;
const MAX_CHANNEL_RETRIES = 8;
const CHANNEL_DIFFERENCE_LIMIT = 1000;
const LOST_SESSION_ERRORS = ['AUTH_KEY_UNREGISTERED', 'SESSION_REVOKED'];

/** Chats whose unread count the page has to request again. */
const uncountedChatIds = new Set<string>();

let sendRequest = invokeRequest;
let isInited = false;
/** Replaced by a new map whenever the sequences start anew. */
let boxes = new Map<string, Box>();
let containers = new SortedUpdateQueue(compareContainers);
/** Set while the server's state has to be loaded again. */
let stateReload: StateReload | undefined;

/**
 * Starts processing updates. `firstState` is the account's state when the client connected. Since the page loads its
 * chats right after that, it needs all updates from that state on.
 */
export async function startUpdatesManager(newSendRequest: typeof invokeRequest, firstState?: Api.updates.State) {
  // Requests of an ended client are never answered, so their queues are discarded.
  forgetQueues();
  sendRequest = newSendRequest;
  const currentBoxes = boxes;
  // If another tab was the master before, its state is already in the store. Updates continue from there, and the page
  // need not load everything again.
  if (!localDb.commonBoxState.date) {
    if (firstState) storeCommonBoxState(firstState);
    else await loadUpdatesState();
  }
  if (boxes !== currentBoxes) return;
  isInited = true;
  getBox(COMMON_BOX_ID).fetcher.schedule();
}

/** Called when the user signs out, so that no state of this account is left for the next one. */
export function resetUpdatesManager() {
  forgetPlaces();
  forgetAccount();
}

function forgetPlaces() {
  forgetQueues();
  forgetStoredPlaces();
}

function forgetQueues() {
  for (const { fetcher } of boxes.values()) fetcher.stop();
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

/** Processes an update of the server. Updates may arrive in any order and are passed on in the right one. */
export function processUpdate(update: IncomingUpdate) {
  if (update instanceof UpdateConnectionState) {
    followConnection(update.state === 'connected');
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

/**
 * Processes the changes in an answer to a request of this account. Some answers only contain the new place in the
 * sequence. Without it, the next update would seem to follow a gap.
 */
export function processAnswer(answer: AnsweredChange, request: TlRequest, requestedAt: number) {
  noteAnswered(answer, requestedAt);
  if (!isOwnChange(answer)) processUpdate(answer);
  else if (localDb.commonBoxState.seq !== undefined) orderInBox(getRequestBoxId(request), answer);
}

function catchUpAfterConnecting() {
  if (stateReload) {
    void reloadState(stateReload);
  } else if (isInited) {
    // Missing updates are not on their way any more, since they were sent on the old connection.
    getBox(COMMON_BOX_ID).fetcher.schedule({ waitMs: 0 });
  }
}

function orderUpdate(update: ServerUpdate) {
  if (update instanceof Api.UpdateShort) {
    orderUpdate(Object.assign(update.update, { _entities: [] }));
  } else if (update instanceof Api.Updates || update instanceof Api.UpdatesCombined) {
    containers.add(update);
    getBox(COMMON_BOX_ID).fetcher.hasArrivals = true;
    drainContainers();
  } else if (update instanceof Api.UpdateChannelTooLong) {
    void getBox(getUpdateBoxId(update)).fetcher.run();
  } else if (hasPts(update)) {
    orderInBox(getUpdateBoxId(update), update);
  } else if (!isOvertaken(update)) {
    convert(update);
  }
}

function orderInBox(boxId: string, change: PtsUpdate | OwnChange) {
  const box = getBox(boxId);
  box.queue.add(change);
  box.fetcher.hasArrivals = true;
  drainQueue(box);
}

function drainContainers(mayFetch = true) {
  const { fetcher } = getBox(COMMON_BOX_ID);
  for (let container = containers.first; container; container = containers.first) {
    const seq = firstSeqOf(container);
    if (seq) {
      if (fetcher.isFetching) return;
      const nextSeq = localDb.commonBoxState.seq! + 1;
      if (seq > nextSeq) {
        if (mayFetch) fetcher.schedule({ isForGap: true });
        return;
      }
      if (seq === nextSeq) {
        fetcher.onGapClosed();
        localDb.commonBoxState.seq = container.seq;
        // If updates are still to be loaded, the old date stays: it tells the server where to begin.
        if (!fetcher.isScheduled) localDb.commonBoxState.date = container.date;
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
  let toldCount = 0;
  for (let update = box.queue.first; update && !box.fetcher.isFetching; update = box.queue.first) {
    if (toldCount++ === MAX_TOLD_AT_ONCE) {
      setTimer(() => {
        if (!box.fetcher.isStopped) drainQueue(box, mayFetch);
      }, 0);
      return;
    }
    const nextPts = readPts(box.id) + ptsCountOf(update);
    if (update.pts > nextPts) {
      // The common difference contains more than the missing update, so it is loaded even if that update still arrives.
      if (mayFetch) box.fetcher.schedule({ isForGap: box.id !== COMMON_BOX_ID });
      return;
    }
    box.queue.pop();
    if (update.pts === nextPts) {
      if (box.id !== COMMON_BOX_ID) box.fetcher.onGapClosed();
      storePts(box.id, update.pts);
      if (!isOwnChange(update)) convert(update);
    } else if (update instanceof Api.UpdateReadChannelInbox) {
      recountLater(box.id);
    }
  }
}

/**
 * Lets the page request the unread count again. Messages were read on another device and new ones have arrived, so only
 * the server knows the count.
 */
function recountLater(chatId: string) {
  if (!uncountedChatIds.size) {
    setTimer(() => {
      for (const id of uncountedChatIds) queueUpdate({ '@type': 'requestChatUpdate', id });
      uncountedChatIds.clear();
    }, RECOUNT_WAIT_MS);
  }
  uncountedChatIds.add(chatId);
}

/** An update that can't be converted must not stop the others. */
function convert(update: IncomingUpdate) {
  try {
    convertUpdate(update);
  } catch (error) {
    console.error(`${update.className} could not be converted`, error);
  }
}

function getBox(id: string): Box {
  const known = boxes.get(id);
  if (known) return known;

  const isCommon = id === COMMON_BOX_ID;
  const fetcher = new DifferenceFetcher({
    fetch: (isQuiet) => (isCommon ? fetchCommonDifference(box, isQuiet) : fetchChannelDifference(box)),
    // If nothing has arrived since the request, a gap that is still there isn't requested again.
    onFetched(hasArrivals) {
      if (isCommon) drainContainers(hasArrivals);
      drainQueue(box, hasArrivals);
    },
  });
  const box: Box = { id, queue: new SortedUpdateQueue(comparePlaces), fetcher, failedFetches: 0 };
  boxes.set(id, box);
  return box;
}

export async function getDifference() {
  if (!isInited) throw new Error('UpdatesManager not initialized');
  await getBox(COMMON_BOX_ID).fetcher.run();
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
  if (box.fetcher.isStopped) return false;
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
      channel: toInputChannel({ id: box.id, accessHash: channel.accessHash.toString() }),
      pts,
      filter: new Api.ChannelMessagesFilterEmpty(),
      limit: CHANNEL_DIFFERENCE_LIMIT,
    }),
  );
  if (box.fetcher.isStopped) return false;
  if (!answer) {
    if (isDebugLogEnabled()) console.warn(`[UpdatesManager] Failed to get ChannelDifference${box.id}`, channel);
    if (box.failedFetches < MAX_CHANNEL_RETRIES) {
      box.fetcher.schedule({ waitMs: RETRY_WAIT_MS * 2 ** box.failedFetches });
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
    // The server's answer leaves out no update of this box. For other boxes, earlier updates may be missing.
    const isOwn = !(update instanceof Api.UpdateChannelTooLong) && hasPts(update) && getUpdateBoxId(update) === box.id;
    if (isOwn) convert(update);
    else orderUpdate(update);
    // This update may have been made before some of the new messages, so its unread count can be wrong.
    if (update instanceof Api.UpdateReadHistoryInbox && newMessages.length) recountLater(peerIdOfPeer(update.peer));
  }
}

/**
 * Starts anew: updates continue from the server's present state, and the page loads everything again. It has to wait for
 * that state, or would miss what happens between its requests and this one.
 */
function forceSync() {
  forgetPlaces();
  stateReload = { isLoading: false, arrivals: [] };
  void reloadState(stateReload);
}

async function reloadState(reload: StateReload) {
  if (reload.isLoading) return;
  reload.cancelRetry?.();
  reload.isLoading = true;
  reload.arrivals = [];
  const isLoaded = await loadUpdatesState();
  reload.isLoading = false;
  if (reload !== stateReload) return;

  if (!isLoaded) {
    reload.cancelRetry = setTimer(() => void reloadState(reload), RETRY_WAIT_MS);
    // The request may have failed because the session was ended on another device.
    void checkSession();
    return;
  }
  stateReload = undefined;
  queueUpdate({ '@type': 'requestSync' });
  for (const update of reload.arrivals) orderUpdate(update);
}

async function loadUpdatesState(): Promise<boolean> {
  const currentBoxes = boxes;
  const state = await sendRequest(new Api.updates.GetState());
  if (!state || boxes !== currentBoxes) return false;
  storeCommonBoxState(state);
  isInited = true;
  return true;
}

/**
 * Loads the missing updates if the state in an answer is ahead of the stored one. Storing that state instead would skip
 * updates that are still on their way.
 */
export function checkCommonBoxState({ seq, pts, qts }: Api.updates.State) {
  const known = localDb.commonBoxState;
  if (known.seq === undefined) return;
  if (seq > known.seq || pts > (known.pts ?? 0) || qts > (known.qts ?? 0)) {
    getBox(COMMON_BOX_ID).fetcher.schedule({ isQuiet: true });
  }
}

/** Loads the missing updates of a channel if its place in an answer is ahead of the stored one. */
export function checkChannelPts(channelId: string, pts: number) {
  if (!(localDb.chats[channelId] instanceof Api.Channel)) {
    if (isDebugLogEnabled()) console.error(`[UpdateManager] Channel ${channelId} not found in localDb`);
    return;
  }
  const knownPts = readPts(channelId);
  if (!knownPts) {
    beginChannel(channelId, pts);
  } else if (knownPts < pts) {
    getBox(channelId).fetcher.schedule();
  } else {
    storePts(channelId, pts);
  }
}

/**
 * Sets the place of a channel for the first time. Updates that arrived earlier have waited for it.
 * Some may be older than the answer with the place, but missing in messages that the page loaded
 * before. So the place is set before the first of them.
 */
function beginChannel(channelId: string, pts: number) {
  const box = boxes.get(channelId);
  const first = box?.queue.first;
  const firstPts = first ? Math.max(first.pts - ptsCountOf(first), 1) : pts;
  storePts(channelId, Math.min(firstPts, pts));
  if (firstPts < pts) recountLater(channelId);
  // Runs after the page has got the answer.
  box?.fetcher.schedule();
}

export function requestChannelDifference(channelId: string) {
  getBox(channelId).fetcher.schedule();
}
