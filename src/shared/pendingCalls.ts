import { ExposedPromise } from './schedulers';
import { makeUniqueId } from './uniqueId';

/** Receives the progress of a call. `isCanceled` tells the code that runs the call to stop. */
export type CancelableCallback = { (...args: never[]): void; isCanceled?: boolean };

/** An error from another thread. It is sent as a plain record, so it is no `Error`. */
export type RemoteError = { message: string };

export type CallResponse = { messageId: string; response?: unknown; error?: RemoteError };
export type CallProgress = { messageId: string; callbackArgs: unknown[] };

/**
 * The message that starts a call in another thread. Functions can't be sent, so `withCallback` stands for the callback.
 */
export type OutgoingCall = { messageId: string; args: unknown[]; withCallback?: true };

type PendingCall = { messageId: string; result: ExposedPromise<unknown>; callback?: CancelableCallback };

/** Keeps the calls to another thread or tab, and resolves their promises when the answers arrive. */
export class PendingCalls {
  readonly #byId = new Map<string, PendingCall>();

  readonly #byCallback = new Map<CancelableCallback, PendingCall>();

  get isEmpty() {
    return !this.#byId.size;
  }

  /** If the last argument is a function, it is called with the progress. */
  open(allArgs: readonly unknown[] = []): OutgoingCall & { result: Promise<unknown> } {
    const callback = allArgs.at(-1);
    const call: PendingCall = { messageId: makeUniqueId(), result: new ExposedPromise() };
    this.#byId.set(call.messageId, call);
    const { messageId, result } = call;
    if (typeof callback !== 'function') return { messageId, args: [...allArgs], result: result.promise };

    call.callback = callback as CancelableCallback;
    this.#byCallback.set(call.callback, call);
    return { messageId, args: allArgs.slice(0, -1), withCallback: true, result: result.promise };
  }

  /** Ignores answers to calls of other tabs. */
  respond({ messageId, response, error }: CallResponse) {
    const call = this.#byId.get(messageId);
    if (!call) return;
    this.#close(call);
    if (error) call.result.reject(error);
    else call.result.resolve(response);
  }

  reportProgress({ messageId, callbackArgs }: CallProgress) {
    this.#byId.get(messageId)?.callback?.(...(callbackArgs as never[]));
  }

  findMessageId(callback: CancelableCallback) {
    return this.#byCallback.get(callback)?.messageId;
  }

  /**
   * Ends all calls when the other side is gone. Callers get
   * `undefined`, which means that the error has been reported already.
   */
  abandonAll() {
    for (const call of Array.from(this.#byId.values())) {
      this.#close(call);
      call.result.resolve(undefined);
    }
  }

  #close({ messageId, callback }: PendingCall) {
    this.#byId.delete(messageId);
    if (callback && this.#byCallback.get(callback)?.messageId === messageId) this.#byCallback.delete(callback);
  }
}
