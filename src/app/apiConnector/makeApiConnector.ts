import type { ApiInitialArgs, ConsoleMethod, MessageFromWorker, MessageToWorker } from '../../api/worker/pageCalls';
import { IS_DEBUG } from '../../shared/constants';
import { type CancelableCallback, PendingCalls } from '../../shared/pendingCalls';
import { sleep } from '../../shared/schedulers';
import type { AppUpdate } from '../../shared/types';
import { makeUniqueId } from '../../shared/uniqueId';
import { CallQueue } from './callQueue';
import { clearRecordStoreMirror, recordStoreMirror, replaceRecordStoreMirror } from './recordStoreMirror';
import { makeWorkerInbox } from './workerInbox';

const HEALTH_CHECK_TIMEOUT_MS = 150;
const SECOND_HEALTH_CHECK_DELAY_MS = 1000;
/** A page that has just started may be too busy to receive the worker's answer in time. */
const MIN_UPTIME_BEFORE_RESTART_MS = 5000;
/**
 * On a slow phone and line, the first worker needs more than ten seconds. Doubles
 * with each worker in a row that didn't start in time.
 */
const MIN_START_WAIT_MS = 40_000;
const MAX_START_WAIT_MS = 80_000;

export type ApiUpdateHandler = (update: AppUpdate) => void;

/** A message from a tab without a worker to the master tab. `token` is the id of the sending tab. */
export type MessageToMaster = { token: number; masterToken?: number } & (
  | { type: 'initApi'; initialArgs: ApiInitialArgs }
  | { type: 'callApi'; messageId: string; name: string; args: unknown[]; withCallback?: true }
  | { type: 'cancelApiProgress'; messageId: string }
);

export type ApiWorker = {
  onmessage: ((event: MessageEvent<MessageFromWorker>) => void) | null;
  postMessage(message: MessageToWorker): void;
  terminate(): void;
};

export type ApiConnectorSurroundings = {
  startWorker(): ApiWorker;
  postToMaster(message: MessageToMaster): void;
  tabId: number;
  addFocusListener(listener: () => void): void;
  addDebugLog(level: ConsoleMethod, ...args: unknown[]): void;
  runInNextTask(run: () => void): void;
};

/** These methods end the present client, so they are never queued: after the next start, they would end the new one. */
const CLIENT_ENDS = new Set(['disconnect', 'destroy']);

/**
 * Sends the page's calls to the only worker that is connected to the servers.
 * In the master tab, that is its own, in other tabs that of the master.
 */
export function makeApiConnector(surroundings: ApiConnectorSurroundings) {
  const { startWorker, postToMaster, tabId: token } = surroundings;
  const loadedAt = Date.now();
  const workerCalls = new PendingCalls();
  const forwardedCalls = new PendingCalls();
  const queuedCalls = new CallQueue();
  const queuedDirectCalls = new CallQueue();

  let isMaster = true;
  let isMasterMissing = false;
  let worker: ApiWorker | undefined;
  /** The state of the worker's client, which belongs to a single account. */
  let client: 'none' | 'starting' | 'ready' = 'none';
  let workerRunId: string | undefined;
  let isWatchingHealth = false;
  let startWaitMs = MIN_START_WAIT_MS;
  let onUpdate: ApiUpdateHandler = () => {};
  const inbox = makeWorkerInbox({
    applyUpdate(update) {
      // Updates from the worker of a former master are ignored.
      // Otherwise, all tabs would believe that the connection is lost.
      if (isMaster) onUpdate(update);
    },
    handleMessage: handleWorkerMessage,
    runInNextTask: surroundings.runInNextTask,
  });

  function setIsMaster(isMasterNow: boolean) {
    // The updates in the inbox are applied now, because the next master doesn't receive them again.
    if (!isMasterNow) inbox.applyAllUpdates();
    // The mirror was not updated while this tab was the master.
    if (!isMasterNow && isMaster) clearRecordStoreMirror();

    // The former master can't answer these calls any more. They
    // are not repeated, because a message could be sent twice.
    forwardedCalls.abandonAll();
    if (!isMasterNow) queuedDirectCalls.abandonAll();
    // The tab may have a worker from an earlier time as master. It needs a new client.
    if (isMasterNow && !isMaster) client = 'none';

    isMaster = isMasterNow;
    isMasterMissing = false;
    if (!isMaster) queuedCalls.replay(callApi, cancelApiProgress);
  }

  /** Until a new master is elected, calls are queued for it. */
  function waitForMaster() {
    forwardedCalls.abandonAll();
    isMasterMissing = true;
  }

  /** Can be called early, since the worker's code takes long to load. */
  function loadWorker() {
    if (worker) return worker;
    if (IS_DEBUG) console.log('>>> START LOAD WORKER');
    worker = startWorker();
    worker.onmessage = ({ data }) => inbox.receive(data);
    return worker;
  }

  async function startApiConnector(updateHandler: ApiUpdateHandler, initialArgs: ApiInitialArgs) {
    if (!isMaster) {
      postToMaster({ type: 'initApi', token, initialArgs });
      return;
    }

    onUpdate = updateHandler;
    // The old client would otherwise stay connected next to the new one.
    if (client !== 'none') void endClient('destroy', [true, true]);
    workerCalls.abandonAll();
    const ownWorker = loadWorker();
    if (initialArgs.platform === 'iOS') watchHealth();

    client = 'starting';
    const { messageId, result } = workerCalls.open();
    ownWorker.postMessage({ type: 'initApi', messageId, args: [initialArgs, recordStoreMirror] });
    workerRunId = makeUniqueId();
    watchStart(ownWorker, result);
    const isStarted = await result;
    if (isStarted) handleStart(); // without a start, the next worker gets the queued calls
  }

  function handleStart() {
    if (client === 'none') return; // the tab is no longer the master

    client = 'ready';
    // If there is no master at this moment, the calls are queued again.
    queuedCalls.replay(callApi, cancelApiProgress);
    queuedDirectCalls.replay(callWorkerDirect, cancelApiProgress);
  }

  function handleWorkerMessage(message: Exclude<MessageFromWorker, { type: 'updates' }>) {
    switch (message.type) {
      case 'methodResponse':
        workerCalls.respond(message);
        break;
      case 'methodCallback':
        workerCalls.reportProgress(message);
        break;
      case 'unhandledError':
        // An error thrown here reaches the page's handler for uncaught errors.
        throw new Error(message.error.message);
      case 'debugLog':
        surroundings.addDebugLog(message.level, ...message.args);
        break;
    }
  }

  function callApi(name: string, ...args: unknown[]) {
    if (isMasterMissing) return queuedCalls.add(name, args);
    if (isMaster) return callOwnWorker(queuedCalls, name, args);

    const { result, ...call } = forwardedCalls.open(args);
    postToMaster({ type: 'callApi', token, name, ...call });
    return result;
  }

  /** Calls this tab's own worker, even if another tab is the master. */
  function callWorkerDirect(name: string, ...args: unknown[]) {
    return callOwnWorker(queuedDirectCalls, name, args);
  }

  function callOwnWorker(queue: CallQueue, name: string, args: unknown[]) {
    if (CLIENT_ENDS.has(name)) return endClient(name, args);
    return client === 'ready' ? postCall(name, args) : queue.add(name, args);
  }

  function postCall(name: string, args: unknown[]) {
    const { result, ...call } = workerCalls.open(args);
    worker!.postMessage({ type: 'callMethod', name, ...call });
    return result;
  }

  /** Waits until the client has ended. All calls that are still running then resolve without an answer. */
  async function endClient(name: string, args: unknown[]) {
    const [shouldStaySignedIn, shouldKeepRecords] = args;
    if (name === 'destroy') {
      // The next account must get neither the records nor the waiting calls of this one.
      if (!shouldKeepRecords) clearRecordStoreMirror();
      if (!shouldStaySignedIn) for (const queue of [queuedCalls, queuedDirectCalls]) queue.abandonAll();
    }
    if (client === 'none') return;

    const endedRunId = workerRunId;
    await postCall(name, args);
    if (workerRunId !== endedRunId) return; // a new client has started
    client = 'none';
    workerCalls.abandonAll();
  }

  function cancelApiProgress(callback: CancelableCallback) {
    callback.isCanceled = true;

    const forwardedId = forwardedCalls.findMessageId(callback);
    if (forwardedId) postToMaster({ type: 'cancelApiProgress', token, messageId: forwardedId });
    const messageId = workerCalls.findMessageId(callback);
    if (messageId) cancelWorkerProgress(messageId);
  }

  function cancelWorkerProgress(messageId: string) {
    worker?.postMessage({ type: 'cancelProgress', messageId });
  }

  /**
   * Replaces a worker that doesn't start. The service worker runs in the process of
   * one of the windows. If that window crashes while the service worker is delivering
   * the script of the new worker, the script never arrives, and there is no error.
   */
  function watchStart(startedWorker: ApiWorker, answer: Promise<unknown>) {
    const timer = setTimeout(() => {
      console.error(new Error('WORKER_START_TIMEOUT'));
      startWaitMs = Math.min(startWaitMs * 2, MAX_START_WAIT_MS);
      replaceWorker(startedWorker);
    }, startWaitMs);
    void answer.then((isStarted) => {
      clearTimeout(timer);
      if (isStarted) startWaitMs = MIN_START_WAIT_MS;
    });
  }

  function replaceWorker(lostWorker: ApiWorker) {
    lostWorker.terminate();
    worker = undefined;
    client = 'none';
    workerCalls.abandonAll();
    if (isMaster) onUpdate({ '@type': 'requestReconnectApi' });
  }

  /** iOS can end the workers of pages in the background without an event. */
  function watchHealth() {
    if (isWatchingHealth) return;
    isWatchingHealth = true;
    surroundings.addFocusListener(() => {
      void checkApiHealth();
      setTimeout(checkApiHealth, SECOND_HEALTH_CHECK_DELAY_MS);
    });
  }

  async function checkApiHealth() {
    const checkedWorker = worker;
    if (!isMaster || !checkedWorker) return;

    const { messageId, result } = workerCalls.open();
    checkedWorker.postMessage({ type: 'ping', messageId });
    const isHealthy = await Promise.race([result.then(() => true), sleep(HEALTH_CHECK_TIMEOUT_MS).then(() => false)]);
    // While the page is still reading the worker's earlier messages, the answer may be among those that follow.
    if (isHealthy || inbox.isReading()) return;

    console.error(new Error('HEALTH_CHECK_TIMEOUT'));
    if (worker !== checkedWorker || Date.now() - loadedAt < MIN_UPTIME_BEFORE_RESTART_MS) return;
    // The page loads everything again. With the old update positions,
    // the worker would report updates again that are already known.
    replaceRecordStoreMirror({ commonBoxState: {}, channelPtsById: {} });
    replaceWorker(checkedWorker);
  }

  return {
    setIsMaster,
    waitForMaster,
    loadWorker,
    startApiConnector,
    callApi,
    callWorkerDirect,
    /** Changes with each start of the worker. Calls from before the last start get no answer. */
    readWorkerRunId: () => workerRunId,
    /** Whether this tab is waiting for data, such as messages or pictures. */
    isWaitingForData: () => !workerCalls.isEmpty || !forwardedCalls.isEmpty,
    cancelApiProgress,
    cancelWorkerProgress,
    toggleWorkerDebugMode(isEnabled: boolean) {
      worker?.postMessage({ type: 'toggleDebugMode', isEnabled });
    },
    tellWorkerOfNetwork(isOnline: boolean) {
      worker?.postMessage({ type: 'networkChange', isOnline });
    },
    /** Receives the master's answers to the calls of this tab. */
    handleWorkerMethodResponse: forwardedCalls.respond.bind(forwardedCalls),
    handleWorkerMethodCallback: forwardedCalls.reportProgress.bind(forwardedCalls),
  };
}
