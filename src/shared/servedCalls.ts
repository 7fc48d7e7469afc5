import type { CallProgress, CallResponse, CancelableCallback, OutgoingCall, RemoteError } from './pendingCalls';

type Answer = Omit<CallResponse, 'messageId'>;

type Caller = {
  reportProgress(progress: CallProgress): void;
  /** Throws if the response can't be sent to the other thread. The caller then gets this error. */
  respond(response: CallResponse): void;
};

/**
 * Runs the calls that `PendingCalls` sends from another thread or
 * tab. They run at the same time, and each is answered when it ends.
 */
export class ServedCalls {
  readonly #callbacks = new Map<string, CancelableCallback>();

  /** A function for each running call that sends its answer. */
  readonly #running = new Set<(answer: Answer) => void>();

  #areOver = false;

  async serve({ messageId, args, withCallback }: OutgoingCall, run: (...args: unknown[]) => unknown, caller: Caller) {
    const respond = (answer: Answer) => caller.respond({ messageId, ...answer });
    if (this.#areOver) {
      respond({});
      return;
    }
    this.#running.add(respond);
    const callArgs = [...args];
    if (withCallback) {
      const callback = (...callbackArgs: unknown[]) => caller.reportProgress({ messageId, callbackArgs });
      this.#callbacks.set(messageId, callback);
      callArgs.push(callback);
    }

    try {
      const response = await run(...callArgs);
      if (this.#running.has(respond)) respond({ response });
    } catch (error) {
      const { message = String(error) } = (error ?? {}) as Partial<RemoteError>;
      if (this.#running.has(respond)) respond({ error: { message } });
    } finally {
      this.#running.delete(respond);
      this.#callbacks.delete(messageId);
    }
  }

  /** Answers all running calls and all later ones with nothing, when their client is destroyed or replaced. */
  end() {
    this.#areOver = true;
    for (const respond of this.#running) respond({});
    this.#running.clear();
    this.#callbacks.clear();
  }

  /** Returns the callback of a running call. Setting its `isCanceled` stops the call. */
  findCallback(messageId: string) {
    return this.#callbacks.get(messageId);
  }

  cancel(messageId: string) {
    const callback = this.findCallback(messageId);
    if (callback) callback.isCanceled = true;
  }
}

export function callByName(methods: Record<string, (...args: never[]) => unknown>, name: string, args: unknown[]) {
  // `methods` inherits properties such as "constructor".
  if (!Object.hasOwn(methods, name)) throw new Error(`There is no method named "${name}"`);
  return methods[name](...(args as never[]));
}
