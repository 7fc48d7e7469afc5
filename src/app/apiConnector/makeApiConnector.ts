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
/** A page that has just started may be busy for longer than a healthy worker needs. */
const MIN_UPTIME_BEFORE_RESTART_MS = 5000;
/** Doubles with each worker in a row that was given up: over a slow line one may only need longer. */
const MIN_START_WAIT_MS = 10_000;
const MAX_START_WAIT_MS = 80_000;

export type ApiUpdateHandler = (update: AppUpdate) => void;

/** What a tab without a worker asks of the master tab. Its token names the tab. */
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
  sendBeacon(url: string, data: Uint8Array): void;
  addDebugLog(level: ConsoleMethod, ...args: unknown[]): void;
  runInNextTask(run: () => void): void;
};

/** These end the client that there is. Kept back until a start is answered, they would end the next one. */
const CLIENT_ENDS = new Set(['disconnect', 'destroy']);

/** The page's road to the one worker that talks to the servers: its own in the master tab, the master's elsewhere. */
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
  /** The worker's part that follows one account. */
  let client: 'none' | 'starting' | 'ready' = 'none';
  let workerRunId: string | undefined;
  let isWatchingHealth = false;
  let startWaitMs = MIN_START_WAIT_MS;
  let onUpdate: ApiUpdateHandler = () => {};
  const inbox = makeWorkerInbox({
    applyUpdate(update) {
      // All tabs would believe a former master that its connection has closed, and wait for ever.
      if (isMaster) onUpdate(update);
    },
    handleMessage: handleWorkerMessage,
    runInNextTask: surroundings.runInNextTask,
  });

  function setIsMaster(isMasterNow: boolean) {
    // The next master does not hear these again.
    if (!isMasterNow) inbox.applyAllUpdates();
    // It was not kept up while this tab had the lead.
    if (!isMasterNow && isMaster) clearRecordStoreMirror();

    // Whoever was to answer these leads no more, and a second try could send a message twice.
    forwardedCalls.abandonAll();
    if (!isMasterNow) queuedDirectCalls.abandonAll();
    // A worker from an earlier time in the lead has no client until it is started again.
    if (isMasterNow && !isMaster) client = 'none';

    isMaster = isMasterNow;
    isMasterMissing = false;
    if (!isMaster) queuedCalls.replay(callApi, cancelApiProgress);
  }

  /** Calls made while the tabs elect their master are for the next one. */
  function waitForMaster() {
    forwardedCalls.abandonAll();
    isMasterMissing = true;
  }

  async function startApiConnector(updateHandler: ApiUpdateHandler, initialArgs: ApiInitialArgs) {
    if (!isMaster) {
      postToMaster({ type: 'initApi', token, initialArgs });
      return;
    }

    onUpdate = updateHandler;
    // One that nobody ends would stay connected beside the next.
    if (client !== 'none') void endClient('destroy', [true, true]);
    workerCalls.abandonAll();
    if (!worker) {
      if (IS_DEBUG) console.log('>>> START LOAD WORKER');
      worker = startWorker();
      worker.onmessage = ({ data }) => inbox.receive(data);
      if (initialArgs.platform === 'iOS') watchHealth();
    }

    client = 'starting';
    const { messageId, result } = workerCalls.open();
    worker.postMessage({ type: 'initApi', messageId, args: [initialArgs, recordStoreMirror] });
    workerRunId = makeUniqueId();
    watchStart(worker, result);
    const isStarted = await result;
    if (isStarted) handleStart(); // else the worker has been given up, and the next one gets what is queued
  }

  function handleStart() {
    if (client === 'none') return; // it was left behind with the lead

    client = 'ready';
    // The master may be missing by now, and then these go back to their queue.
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
        // From here it reaches the page's own handler of uncaught errors.
        throw new Error(message.error.message);
      case 'sendBeacon':
        surroundings.sendBeacon(message.url, message.data);
        break;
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

  /** For what concerns the worker of this very tab, whoever is the master. */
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

  /** The client answers for as long as it can. Whoever still waits then gets no answer any more. */
  async function endClient(name: string, args: unknown[]) {
    const [shouldStaySignedIn, shouldKeepRecords] = args;
    if (name === 'destroy') {
      // The next account must neither start with the records of this one nor be asked for its chats.
      if (!shouldKeepRecords) clearRecordStoreMirror();
      if (!shouldStaySignedIn) for (const queue of [queuedCalls, queuedDirectCalls]) queue.abandonAll();
    }
    if (client === 'none') return;

    const endedRunId = workerRunId;
    await postCall(name, args);
    if (workerRunId !== endedRunId) return; // the next one is at work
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
   * The service worker runs inside one of the windows. When that one crashes, the browser loses the script that the next
   * master's worker was about to get from there, and tells nobody.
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

  /** This system ends workers of pages in the background without telling the page. */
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
    // Its answer may be among what waits here.
    if (isHealthy || inbox.isReading()) return;

    console.error(new Error('HEALTH_CHECK_TIMEOUT'));
    if (worker !== checkedWorker || Date.now() - loadedAt < MIN_UPTIME_BEFORE_RESTART_MS) return;
    // The page loads everything again. What was new when this tab took the lead must not come as news once more.
    replaceRecordStoreMirror({ commonBoxState: {}, channelPtsById: {} });
    replaceWorker(checkedWorker);
  }

  return {
    setIsMaster,
    waitForMaster,
    startApiConnector,
    callApi,
    callWorkerDirect,
    /** Another one tells that nobody is at earlier calls any more. */
    readWorkerRunId: () => workerRunId,
    cancelApiProgress,
    cancelWorkerProgress,
    toggleWorkerDebugMode(isEnabled: boolean) {
      worker?.postMessage({ type: 'toggleDebugMode', isEnabled });
    },
    tellWorkerOfNetwork(isOnline: boolean) {
      worker?.postMessage({ type: 'networkChange', isOnline });
    },
    /** The master's answers to the calls of this tab. */
    handleWorkerMethodResponse: forwardedCalls.respond.bind(forwardedCalls),
    handleWorkerMethodCallback: forwardedCalls.reportProgress.bind(forwardedCalls),
  };
}
