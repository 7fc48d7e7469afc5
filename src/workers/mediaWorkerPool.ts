import { IS_TEST } from '../shared/constants';
import type { MediaPartResponse } from '../shared/media/mediaParts';
import { type ConnectorTarget, connectWorker, type WorkerConnector } from './connectWorker';
import type { MediaWorkerMethods } from './mediaWorker/worker';
import workerUrl from './mediaWorker/worker?worker&url';
import type { MessageFromWorker, MessageToWorker } from './messages';
import { startWorker } from './startWorker';

/** A worker that gets calls, and the parts of files that it requests. */
type MediaWorker = ConnectorTarget & {
  postMessage(message: MessageToWorker | MediaPartResponse<unknown>, transfer?: Transferable[]): void;
};

export type MediaWorkerPoolEntry = {
  worker: MediaWorker;
  connector: WorkerConnector<MediaWorkerMethods>;
  /** Called when the worker was replaced. The new one hasn't loaded anything yet. */
  restartListeners: Set<() => void>;
};

const MAX_WORKERS = 4;
/** Doubled each time a worker is replaced before it has answered: a slow connection may just need longer. */
const MIN_START_WAIT_MS = 10_000;
const WORK_CHECK_MS = 1000;
/** The time is counted in checks, so that it doesn't include time in which the whole computer slept or was busy. */
const MAX_SILENT_CHECKS = 4;

let pool: MediaWorkerPoolEntry[] | undefined;

/** The workers that draw stickers and video previews. All are equal, so callers with much work use several of them. */
export function getMediaWorkerPool() {
  pool ??= Array.from({ length: IS_TEST ? 0 : countWorkers() }, () => {
    const restartListeners = new Set<() => void>();
    const worker = startReliably(
      () => startWorker(workerUrl),
      (fileInWork) => {
        connector.abandonCalls();
        void connector.request({ name: 'refuseFile', args: [fileInWork] });
        for (const restart of Array.from(restartListeners)) restart();
      },
    );
    const connector = connectWorker<MediaWorkerMethods>(worker);
    return { worker, connector, restartListeners };
  });
  return pool;
}

function countWorkers() {
  return Math.min(navigator.hardwareConcurrency || MAX_WORKERS, MAX_WORKERS);
}

/**
 * Starts a worker and replaces it if necessary. If it never answers, the browser may have failed to load its script,
 * and the new worker gets all messages again. If it doesn't finish a file, it is replaced as well, because damaged
 * files can take for ever.
 */
function startReliably(start: () => Worker, onStuck: (fileInWork: string) => void): MediaWorker {
  const listeners = new Set<Parameters<ConnectorTarget['addEventListener']>[1]>();
  let worker = open();
  let unanswered: MessageToWorker[] | undefined = [];
  let waitMs = MIN_START_WAIT_MS;
  /** The file that the worker is processing, according to its last message. */
  let fileInWork: string | undefined;
  let silentChecks = 0;
  let workTimer: ReturnType<typeof setInterval> | undefined;

  function open() {
    const opened = start();
    opened.addEventListener('message', (event) => {
      unanswered = undefined;
      noteWork(event.data);
      for (const listener of listeners) listener(event);
    });
    return opened;
  }

  function replace() {
    worker.terminate();
    worker = open();
  }

  function noteWork(message: MessageFromWorker) {
    fileInWork = message.type === 'update' ? (message.update as string) : undefined;
    silentChecks = 0;
    if (fileInWork) workTimer ??= setInterval(replaceIfStuck, WORK_CHECK_MS);
  }

  function replaceIfStuck() {
    if (fileInWork && ++silentChecks <= MAX_SILENT_CHECKS) return;
    clearInterval(workTimer);
    workTimer = undefined;
    if (!fileInWork) return;

    const file = fileInWork;
    fileInWork = undefined;
    unanswered = [];
    waitMs = MIN_START_WAIT_MS;
    replace();
    onStuck(file);
  }

  function replaceIfLost() {
    if (!unanswered) return;
    replace();
    for (const message of unanswered) worker.postMessage(message);
    waitMs *= 2;
    setTimeout(replaceIfLost, waitMs);
  }

  return {
    postMessage(message, transfer: Transferable[] = []) {
      // Parts of files are not sent again, since a new worker hasn't requested them.
      if (message.type !== 'partResponse' && unanswered?.push(message) === 1) setTimeout(replaceIfLost, waitMs);
      worker.postMessage(message, transfer);
    },
    addEventListener: (_type, listener) => listeners.add(listener),
    removeEventListener: (_type, listener) => listeners.delete(listener),
  };
}
