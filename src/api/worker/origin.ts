import type { MessageFromWorker } from './pageCalls';

/** The page that started this worker. */
export type Origin = { postMessage(message: MessageFromWorker, transfer: ArrayBuffer[]): void };

let origin: Origin | undefined;

export function connectOrigin(newOrigin: Origin) {
  origin = newOrigin;
}

/** `buffer` is passed without copying, so it can't be used here afterwards. */
export function sendToOrigin(message: MessageFromWorker, buffer?: ArrayBuffer) {
  origin?.postMessage(message, buffer ? [buffer] : []);
}
