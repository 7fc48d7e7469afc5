import type { CallProgress, CallResponse, CancelableCallback, OutgoingCall, RemoteError } from './pendingCalls';

type Answer = Omit<CallResponse, 'messageId'>;

type Caller = {
  reportProgress(progress: CallProgress): void;
  /** May throw for a response that cannot travel: the caller then hears of that. */
  respond(response: CallResponse): void;
};

/** The other side of `PendingCalls`. Calls run side by side, so answers leave in the order in which the calls end. */
export class ServedCalls {
  readonly #callbacks = new Map<string, CancelableCallback>();

  /** How to answer each call that still runs. */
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

  /** For when nothing can come of any call, be it one that runs or one that is still to come: they get no answer. */
  end() {
    this.#areOver = true;
    for (const respond of this.#running) respond({});
    this.#running.clear();
    this.#callbacks.clear();
  }

  /** The callback of a call that still runs. To mark it as cancelled tells the call to stop. */
  findCallback(messageId: string) {
    return this.#callbacks.get(messageId);
  }

  cancel(messageId: string) {
    const callback = this.findCallback(messageId);
    if (callback) callback.isCanceled = true;
  }
}

export function callByName(methods: Record<string, (...args: never[]) => unknown>, name: string, args: unknown[]) {
  // Inherited names such as "constructor" are no methods.
  if (!Object.hasOwn(methods, name)) throw new Error(`There is no method named "${name}"`);
  return methods[name](...(args as never[]));
}
