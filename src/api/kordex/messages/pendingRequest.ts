import { ResolvablePromise } from '../resolvablePromise';
import type { BinaryReader, TlObject, TlRequest } from '../tl';

/** A request, or another object for the server, from the first attempt until its answer has arrived. */
export class PendingRequest {
  readonly data: Uint8Array;

  /** The id under which it was last sent, alone or in a container. */
  msgId?: bigint;

  containerId?: bigint;

  /** The request that the server has to run before this one. */
  after?: PendingRequest;

  isFinished = false;

  /** How often it was sent again because the server didn't answer. */
  repeats = 0;

  readonly finished = new ResolvablePromise();

  #answer = makeAnswer();

  constructor(
    readonly request: TlObject,
    readonly abortSignal?: AbortSignal,
    /** The server does no harm if it runs the request twice. */
    readonly isRepeatable = false,
  ) {
    this.data = request.getBytes();
  }

  get promise(): Promise<unknown> {
    return this.#answer.promise;
  }

  resolve(answer: unknown) {
    this.#answer.resolve(answer);
  }

  reject(reason?: unknown) {
    this.#answer.reject(reason);
  }

  /** Prepares the next attempt. */
  resetPromise() {
    this.#answer.reject();
    this.#answer = makeAnswer();
  }

  /** Called when no further attempt will follow. Requests that wait for this one may then be sent. */
  finish() {
    this.isFinished = true;
    this.after = undefined;
    this.finished.resolve();
  }

  isReady(): true | Promise<void> {
    return this.after ? this.after.finished.promise : true;
  }

  readResult(reader: BinaryReader): unknown {
    return (this.request as TlRequest).readResult(reader);
  }
}

function makeAnswer() {
  const answer = new ResolvablePromise<unknown>();
  // The answers to acknowledgements and to cancelled requests have no other handler.
  answer.promise.catch(() => undefined);
  return answer;
}

/** Sent requests by the id of their message. */
export class PendingRequestMap {
  readonly #requests = new Map<bigint, PendingRequest>();

  get size() {
    return this.#requests.size;
  }

  set(msgId: bigint, request: PendingRequest) {
    this.#requests.set(msgId, request);
  }

  get(msgId: bigint) {
    return this.#requests.get(msgId);
  }

  getAndDelete(msgId: bigint) {
    const request = this.#requests.get(msgId);
    this.#requests.delete(msgId);
    return request;
  }

  values() {
    return [...this.#requests.values()];
  }

  delete(msgId: bigint) {
    this.#requests.delete(msgId);
  }

  clear() {
    this.#requests.clear();
  }
}
