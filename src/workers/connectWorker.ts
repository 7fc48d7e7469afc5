/*
 * Turns calls into messages for a worker and its messages back into settled promises. `request`
 * opens a call in the shared `PendingCalls`, posts what is needed to run it and returns the
 * promise. The worker's answers come through the listener to `onMessage`, which hands results and
 * progress back to the same `PendingCalls`. With a channel set, several connectors can share one
 * target, since each one marks what it sends and skips what carries another mark.
 */
import { type CancelableCallback, PendingCalls } from '../shared/pendingCalls';
import type { MessageFromWorker, MessageToWorker, WorkerMethods } from './messages';

type MessageListener = (event: { data: MessageFromWorker }) => void;

export type ConnectorTarget = {
  postMessage(message: MessageToWorker): void;
  addEventListener(type: 'message', listener: MessageListener): void;
  removeEventListener(type: 'message', listener: MessageListener): void;
};

/** Calls the functions of a worker by their names. */
export class WorkerConnector<Methods extends WorkerMethods = WorkerMethods> {
  readonly #calls = new PendingCalls();

  /**
   * Kept in a field because `removeEventListener` needs the very function that was added.
   */
  readonly #handleEvent: MessageListener = ({ data }) => this.onMessage(data);

  constructor(
    readonly target: ConnectorTarget,
    readonly onUpdate?: (update: unknown) => void,
    readonly channel?: string,
  ) {
    target.addEventListener('message', this.#handleEvent);
  }

  init(...args: unknown[]) {
    this.postMessage({ type: 'init', args });
  }

  /** Rejects with a plain record that has the worker's error message. */
  request<Name extends keyof Methods & string>({
    name,
    args,
  }: {
    name: Name;
    args: Parameters<Methods[Name]>;
  }): Promise<Awaited<ReturnType<Methods[Name]>>> {
    // The promise stays on this side, since it can't be cloned into a message. Everything else
    // that `open` returned is sent.
    const { result, ...call } = this.#calls.open(args);
    this.postMessage({ type: 'callMethod', name, ...call });
    return result as Promise<Awaited<ReturnType<Methods[Name]>>>;
  }

  cancelCallback(callback: CancelableCallback) {
    callback.isCanceled = true;
    const messageId = this.#calls.findMessageId(callback);
    // Without an id there is no call that the worker could be told about, so only the flag is set.
    if (messageId) this.postMessage({ type: 'cancelProgress', messageId });
  }

  onMessage(message: MessageFromWorker) {
    // A connector without a channel accepts only messages that have none either.
    if (message.channel !== this.channel) return;

    switch (message.type) {
      case 'update':
        this.onUpdate?.(message.update);
        break;
      case 'methodResponse':
        this.#calls.respond(message);
        break;
      case 'methodCallback':
        this.#calls.reportProgress(message);
        break;
      case 'unhandledError':
        // The error isn't caught, so it reaches the page's handler of uncaught errors.
        throw new Error(message.error.message);
    }
  }

  postMessage(message: MessageToWorker) {
    this.target.postMessage(this.channel === undefined ? message : { ...message, channel: this.channel });
  }

  /** Ends all open calls. Used when the worker was replaced and can't answer them. */
  abandonCalls() {
    this.#calls.abandonAll();
  }

  destroy() {
    this.target.removeEventListener('message', this.#handleEvent);
  }
}

export function connectWorker<Methods extends WorkerMethods>(
  target: ConnectorTarget,
  onUpdate?: (update: unknown) => void,
  channel?: string,
) {
  return new WorkerConnector<Methods>(target, onUpdate, channel);
}
