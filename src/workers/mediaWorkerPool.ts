import { IS_TEST } from '../shared/constants';
import type { MediaPartResponse } from '../shared/media/mediaParts';
import { type ConnectorTarget, connectWorker, type WorkerConnector } from './connectWorker';
import type { MediaWorkerMethods } from './mediaWorker/worker';
import workerUrl from './mediaWorker/worker?worker&url';
import type { MessageFromWorker, MessageToWorker } from './messages';
import { startWorker } from './startWorker';

/** Apart from calls it gets the parts of files that it asks for. */
type MediaWorker = ConnectorTarget & {
  postMessage(message: MessageToWorker | MediaPartResponse<unknown>, transfer?: Transferable[]): void;
};

export type MediaWorkerPoolEntry = {
  worker: MediaWorker;
  connector: WorkerConnector<MediaWorkerMethods>;
  /** Called when the worker was replaced: the new one knows nothing of what the last one had loaded. */
  restartListeners: Set<() => void>;
};

const MAX_WORKERS = 4;
/** Doubles with each worker that was given up: over a slow line one may only need longer. */
const MIN_START_WAIT_MS = 10_000;
const WORK_CHECK_MS = 1000;
/** Counted in checks: time in which the whole machine slept or was busy is none that a worker has had. */
const MAX_SILENT_CHECKS = 4;

let pool: MediaWorkerPoolEntry[] | undefined;

/** Equal workers that draw animated stickers and previews. Whoever needs several takes them in turn. */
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
 * The browser may lose the script of a worker without telling the page. One that has never answered is replaced, and the
 * next one gets all that it was sent. One that does not come back from a file is replaced, too: strangers send files that
 * take for ever.
 */
function startReliably(start: () => Worker, onStuck: (fileInWork: string) => void): MediaWorker {
  const listeners = new Set<Parameters<ConnectorTarget['addEventListener']>[1]>();
  let worker = open();
  let unanswered: MessageToWorker[] | undefined = [];
  let waitMs = MIN_START_WAIT_MS;
  /** Set while the last that the worker said is that it takes up this file. */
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
      // Another worker has not asked for the part.
      if (message.type !== 'partResponse' && unanswered?.push(message) === 1) setTimeout(replaceIfLost, waitMs);
      worker.postMessage(message, transfer);
    },
    addEventListener: (_type, listener) => listeners.add(listener),
    removeEventListener: (_type, listener) => listeners.delete(listener),
  };
}
