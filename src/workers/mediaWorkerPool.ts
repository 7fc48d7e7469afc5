import { IS_TEST } from '../shared/constants';
import { type ConnectorTarget, connectWorker, type WorkerConnector } from './connectWorker';
import type { MediaWorkerMethods } from './mediaWorker/worker';
import workerUrl from './mediaWorker/worker?worker&url';
import type { MessageToWorker } from './messages';
import { startWorker } from './startWorker';

export type MediaWorkerPoolEntry = { worker: ConnectorTarget; connector: WorkerConnector<MediaWorkerMethods> };

const MAX_WORKERS = 4;
/** Doubles with each worker that was given up: over a slow line one may only need longer. */
const MIN_START_WAIT_MS = 10_000;

let pool: MediaWorkerPoolEntry[] | undefined;

/** Equal workers that draw animated stickers and previews. Whoever needs several takes them in turn. */
export function getMediaWorkerPool() {
  pool ??= Array.from({ length: IS_TEST ? 0 : countWorkers() }, () => {
    const worker = startReliably(() => startWorker(workerUrl));
    return { worker, connector: connectWorker<MediaWorkerMethods>(worker) };
  });
  return pool;
}

function countWorkers() {
  return Math.min(navigator.hardwareConcurrency || MAX_WORKERS, MAX_WORKERS);
}

/**
 * The browser may lose the script of a worker without telling the page. One that has never answered is replaced, and the
 * next one gets all that it was sent.
 */
function startReliably(start: () => Worker): ConnectorTarget {
  const listeners = new Set<Parameters<ConnectorTarget['addEventListener']>[1]>();
  let worker = open();
  let unanswered: MessageToWorker[] | undefined = [];
  let waitMs = MIN_START_WAIT_MS;

  function open() {
    const opened = start();
    opened.addEventListener('message', (event) => {
      unanswered = undefined;
      for (const listener of listeners) listener(event);
    });
    return opened;
  }

  function replaceIfLost() {
    if (!unanswered) return;
    worker.terminate();
    worker = open();
    for (const message of unanswered) worker.postMessage(message);
    waitMs *= 2;
    setTimeout(replaceIfLost, waitMs);
  }

  return {
    postMessage(message) {
      if (unanswered?.push(message) === 1) setTimeout(replaceIfLost, waitMs);
      worker.postMessage(message);
    },
    addEventListener: (_type, listener) => listeners.add(listener),
    removeEventListener: (_type, listener) => listeners.delete(listener),
  };
}
