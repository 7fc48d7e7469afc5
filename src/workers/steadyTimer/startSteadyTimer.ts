import { startWorker } from '../startWorker';
import workerUrl from './worker?worker&url';

/**
 * Calls back every `ms` and returns a function that stops this. The timer runs in a worker, because browsers slow down
 * the timers of pages that have been hidden for some minutes.
 */
export function startSteadyTimer(callback: () => void, ms: number) {
  const worker = startWorker(workerUrl);
  worker.onmessage = callback;
  worker.postMessage(ms);
  return () => worker.terminate();
}
