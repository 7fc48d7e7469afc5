import type { CancelableCallback } from '../../shared/pendingCalls';
import { ExposedPromise } from '../../shared/schedulers';

type QueuedCall = { name: string; args: unknown[]; result: ExposedPromise<unknown> };

/** Calls that wait until the worker or the master can answer them. */
export class CallQueue {
  #calls: QueuedCall[] = [];

  add(name: string, args: unknown[]) {
    const result = new ExposedPromise<unknown>();
    this.#calls.push({ name, args, result });
    return result.promise;
  }

  /** Sends the waiting calls. If there is still no master, `send` adds them to this queue again. */
  replay(
    send: (name: string, ...args: unknown[]) => Promise<unknown>,
    cancelProgress: (callback: CancelableCallback) => void,
  ) {
    for (const { name, args, result } of this.#takeAll()) {
      result.resolve(send(name, ...args));
      const callback = args.at(-1) as CancelableCallback | undefined;
      if (typeof callback === 'function' && callback.isCanceled) cancelProgress(callback);
    }
  }

  abandonAll() {
    for (const { result } of this.#takeAll()) result.resolve(undefined);
  }

  #takeAll() {
    const calls = this.#calls;
    this.#calls = [];
    return calls;
  }
}
