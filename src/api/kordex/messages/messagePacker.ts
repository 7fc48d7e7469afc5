import type { Logger } from '../logger';
import { ResolvablePromise } from '../resolvablePromise';
import { BinaryWriter, MessageContainer } from '../tl';
import type { EncryptionState } from './messageState';
import type { PendingRequest } from './pendingRequest';

/** Message id, sequence number and length in front of each message. */
const MESSAGE_HEADER_BYTES = 16;
/** Id and count in front of all messages of a container. */
const CONTAINER_HEADER_BYTES = 8;

/**
 * A batch of this size takes no further requests. So each file part leaves in a message of its own, and on a slow
 * connection its answer soon shows that the connection is alive.
 */
const FULL_BATCH_BYTES = 128 * 1024;

/** An empty entry only wakes up the loop that waits for requests. */
type Entry = PendingRequest | undefined;

type PackedBatch = { batch: PendingRequest[]; data: Uint8Array };

/** What a sender still has to send, packed into as few messages as the server allows. */
export class MessagePacker {
  readonly #state: EncryptionState;

  readonly #log: Logger;

  #queue: Entry[] = [];

  #wakeUp = new ResolvablePromise();

  constructor(state: EncryptionState, logger: Logger) {
    this.#state = state;
    this.#log = logger;
  }

  append(request: Entry) {
    this.#queue.push(request);
    this.#wake();
  }

  /** Puts the requests before all others and keeps their order. */
  prepend(requests: PendingRequest[]) {
    this.#queue = [...requests, ...this.#queue];
    this.#wake();
  }

  extend(requests: PendingRequest[]) {
    this.#queue.push(...requests);
    this.#wake();
  }

  clear() {
    this.#queue = [];
    this.append(undefined);
  }

  /** Empties the queue and returns its requests. */
  takeAll(): PendingRequest[] {
    const requests = this.#queue.filter((entry) => entry !== undefined);
    this.clear();
    return requests;
  }

  wait(): Promise<void> {
    return this.#queue.length ? Promise.resolve() : this.#wakeUp.promise;
  }

  get(): PackedBatch | undefined {
    if (!this.#queue.at(-1)) {
      this.#queue = this.#queue.filter(Boolean);
      return undefined;
    }

    const batch = this.#takeBatch();
    if (!batch.length) return undefined;
    const size = batch.reduce((sum, request) => sum + measure(request), 0);
    const messages = new BinaryWriter(undefined, size + CONTAINER_HEADER_BYTES);
    if (batch.length > 1) {
      messages.writeInt(MessageContainer.CONSTRUCTOR_ID);
      messages.writeInt(batch.length);
    }
    for (const request of batch) this.#write(messages, request);
    return { batch, data: batch.length > 1 ? this.#packContainer(batch, messages.getValue()) : messages.getValue() };
  }

  #takeBatch(): PendingRequest[] {
    const batch: PendingRequest[] = [];
    let size = 0;
    while (this.#queue.length && batch.length < MessageContainer.MAXIMUM_LENGTH && size < FULL_BATCH_BYTES) {
      const request = this.#queue.shift();
      if (!request) continue;
      if (request.abortSignal?.aborted) {
        request.reject(new Error('Request aborted'));
        continue;
      }
      size += measure(request);
      if (size <= MessageContainer.MAXIMUM_SIZE) {
        batch.push(request);
      } else if (batch.length) {
        this.#queue.unshift(request);
        break;
      } else {
        this.#refuse(request);
        size = 0;
      }
    }
    return batch;
  }

  /** Packs a single request that must leave at once. Returns `undefined` if it is too long. */
  getBeacon(request: PendingRequest): Uint8Array | undefined {
    if (measure(request) > MessageContainer.MAXIMUM_SIZE) {
      this.#refuse(request);
      return undefined;
    }
    const message = new BinaryWriter();
    this.#write(message, request);
    return message.getValue();
  }

  #write(writer: BinaryWriter, pending: PendingRequest) {
    const { request, data, after } = pending;
    const isContentRelated = request.classType === 'request';
    // The server of a new session doesn't know requests that were finished in the last one.
    const afterId = after?.isFinished ? undefined : after?.msgId;
    pending.msgId = this.#state.writeDataAsMessage(writer, data, isContentRelated, afterId);
    pending.containerId = undefined;
    this.#log.debug(`Assigned msgId = ${pending.msgId} to ${request.className}`);
  }

  #packContainer(batch: PendingRequest[], messages: Uint8Array): Uint8Array {
    const container = new BinaryWriter(undefined, MESSAGE_HEADER_BYTES + messages.length);
    const containerId = this.#state.writeDataAsMessage(container, messages, false);
    for (const request of batch) request.containerId = containerId;
    return container.getValue();
  }

  #refuse(pending: PendingRequest) {
    const { request, data } = pending;
    this.#log.warn(`Message payload for ${request.className} is too long ${data.length} and cannot be sent`);
    pending.reject(new Error('Request Payload is too big'));
  }

  #wake() {
    this.#wakeUp.resolve();
    this.#wakeUp = new ResolvablePromise();
  }
}

function measure({ data }: PendingRequest) {
  return data.length + MESSAGE_HEADER_BYTES;
}
