import { startWorker } from '../startWorker';
import workerUrl from './worker?worker&url';

/**
 * Calls back every `ms`, and returns what ends that. Browsers slow the timers of a page down that has been out of sight for
 * some minutes, but not those of its workers.
 */
export function startSteadyTimer(callback: () => void, ms: number) {
  const worker = startWorker(workerUrl);
  worker.onmessage = callback;
  worker.postMessage(ms);
  return () => worker.terminate();
}
