import { IS_TEST } from '../shared/constants';
import { connectWorker, type WorkerConnector } from './connectWorker';
import type { MediaWorkerMethods } from './mediaWorker/worker';

export type MediaWorkerPoolEntry = { worker: Worker; connector: WorkerConnector<MediaWorkerMethods> };

const MAX_WORKERS = 4;

let pool: MediaWorkerPoolEntry[] | undefined;

/** Equal workers that draw animated stickers and previews. Whoever needs several takes them in turn. */
export function getMediaWorkerPool() {
  pool ??= Array.from({ length: IS_TEST ? 0 : countWorkers() }, () => {
    const worker = new Worker(new URL('./mediaWorker/worker.ts', import.meta.url), { type: 'module' });
    return { worker, connector: connectWorker<MediaWorkerMethods>(worker) };
  });
  return pool;
}

function countWorkers() {
  return Math.min(navigator.hardwareConcurrency || MAX_WORKERS, MAX_WORKERS);
}
