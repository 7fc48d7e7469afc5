import { ExposedPromise } from './schedulers';
import { makeUniqueId } from './uniqueId';

/** Hears of a call's progress. The mark tells whoever works for the call that nobody waits for it any more. */
export type CancelableCallback = { (...args: never[]): void; isCanceled?: boolean };

/** Arrives as a copy from another thread, so it is a plain record and no `Error`. */
export type RemoteError = { message: string };

export type CallResponse = { messageId: string; response?: unknown; error?: RemoteError };
export type CallProgress = { messageId: string; callbackArgs: unknown[] };

/** What the other side needs to know of a call. A function cannot travel: its place is taken by a mark. */
export type OutgoingCall = { messageId: string; args: unknown[]; withCallback?: true };

type PendingCall = { messageId: string; result: ExposedPromise<unknown>; callback?: CancelableCallback };

/** Matches the answers that come from another thread or tab to the calls that wait for them. */
export class PendingCalls {
  readonly #byId = new Map<string, PendingCall>();

  readonly #byCallback = new Map<CancelableCallback, PendingCall>();

  /** A function at the end of the arguments hears of the progress. */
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

  /** Answers to calls of others pass by here too. */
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

  /** For when nobody is left to answer. Callers take no answer for a failure that was reported. */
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
