import type { Connection } from '../connection/connection';
import { InvalidBufferError, SecurityError, TypeNotFoundError } from '../errors';
import type { Logger } from '../logger';
import { MessagePacker } from '../messages/messagePacker';
import type { EncryptionState } from '../messages/messageState';
import { PendingRequest } from '../messages/pendingRequest';
import { ResolvablePromise } from '../resolvablePromise';
import { pause, type Surroundings } from '../surroundings';
import { Api } from '../tl';
import type { IncomingMessages } from './incomingMessages';
import { SenderDroppedError } from './senderDroppedError';

/** What the successive links of a sender share. */
type LinkHost = {
  readonly surroundings: Surroundings;
  readonly logger: Logger;
  readonly state: EncryptionState;
  readonly sendQueue: MessagePacker;
  readonly incoming: IncomingMessages;
  /** Called when the connection has closed or can no longer be used. */
  onBreak(): void;
  /** The server doesn't know the key. */
  onBadAuthKey(): void;
};

/** Even on a slow network, the largest file part arrives in this time. */
const MAX_SILENCE_MS = 60_000;
const LONG_POLL = { maxDelay: 500, waitAfter: 150, maxWait: 3000 };
const SHORT_POLL = { maxDelay: 0, waitAfter: 0, maxWait: 0 };

/** Runs one open connection. Its loops end with it, so that those of an old and a new connection never mix. */
export class Link {
  readonly #host: LinkHost;

  readonly #longPollQueue: MessagePacker;

  /** Resolved by the server's first message. */
  readonly #firstAnswer = new ResolvablePromise();

  readonly #end = new AbortController();

  #isSendingLongPoll = false;

  constructor(
    readonly connection: Connection,
    host: LinkHost,
  ) {
    this.#host = host;
    this.#longPollQueue = new MessagePacker(host.state, host.logger);
  }

  get isAlive() {
    return !this.#end.signal.aborted;
  }

  /**
   * Resolves when the server has answered, and rejects if the link ends before. An open connection alone means little,
   * since some proxies let it open and then pass no data.
   */
  async run(): Promise<void> {
    void this.#runReceiveLoop();
    await Promise.all([this.#firstAnswer.promise, this.#greet()]);
    void this.#runSendLoop();
    if (!this.connection.shouldLongPoll) return;
    void this.#runLongPollLoop();
    this.#checkLongPoll();
  }

  end() {
    const reason = new SenderDroppedError();
    this.#end.abort(reason);
    this.#firstAnswer.reject(reason);
    // Wakes up loops that wait for something to send, so that they notice the end.
    this.#host.sendQueue.append(undefined);
    this.#longPollQueue.append(undefined);
  }

  /**
   * Sends a ping, which is answered soon. With a wrong salt, the server refuses the first message and tells the right
   * one. A ping is cheaper to repeat than a file part.
   */
  async #greet(): Promise<void> {
    const ping = new PendingRequest(new Api.Ping({ pingId: 0n }));
    await this.#transmit([ping], this.#host.sendQueue.getBeacon(ping)!);
  }

  /** Over HTTP the server can only answer. So an `HttpWait` is always left open, which the server may answer late. */
  #checkLongPoll() {
    if (!this.connection.shouldLongPoll || this.#isSendingLongPoll) return;
    this.#isSendingLongPoll = true;
    this.#longPollQueue.append(new PendingRequest(new Api.HttpWait(LONG_POLL)));
  }

  /** For connections without pings, since these can fail without closing, too. */
  async watchSilence(): Promise<void> {
    const { surroundings, incoming, onBreak } = this.#host;
    while (this.isAlive) {
      const { receivedPieces } = this.connection;
      const wasExpecting = incoming.isExpectingAnswers;
      await pause(surroundings, MAX_SILENCE_MS);
      if (this.isAlive && wasExpecting && this.connection.receivedPieces === receivedPieces) onBreak();
    }
  }

  async #runSendLoop(): Promise<void> {
    const { sendQueue, incoming, logger } = this.#host;
    while (this.isAlive) {
      incoming.flushAcknowledgements();
      logger.debug('Waiting for messages to send...');
      await sendQueue.wait();
      if (!this.isAlive) return;

      if (this.connection.shouldLongPoll) sendQueue.append(new PendingRequest(new Api.HttpWait(SHORT_POLL)));
      incoming.flushAcknowledgements();
      const packed = sendQueue.get();
      if (!packed) continue;

      const { batch, data } = packed;
      logger.debug(`Got ${batch.length} message(s) to send`);
      for (const pending of batch) {
        if (pending.request.classType === 'request') incoming.expectAnswer(pending);
      }
      if (!(await this.#transmit(batch, data))) return;
    }
  }

  async #runLongPollLoop(): Promise<void> {
    while (this.isAlive) {
      await this.#longPollQueue.wait();
      if (!this.isAlive) return;
      const packed = this.#longPollQueue.get();
      if (!packed) continue;
      if (!(await this.#transmit(packed.batch, packed.data))) return;
      this.#isSendingLongPoll = false;
      this.#checkLongPoll();
    }
  }

  /** Returns false if the link broke. The requests of the batch are then sent again over the next one. */
  async #transmit(batch: PendingRequest[], data: Uint8Array): Promise<boolean> {
    const { logger, state, onBreak } = this.#host;
    logger.debug(`Encrypting ${batch.length} message(s) in ${data.length} bytes for sending`);
    try {
      const packet = await state.encryptMessageData(data, this.#end.signal);
      await this.connection.send(packet);
    } catch (error) {
      if (this.isAlive) {
        logger.error(String(error));
        logger.info('Connection closed while sending data');
        onBreak();
      }
      return false;
    }
    logger.debug('Encrypted messages put in a queue to be sent');
    return this.isAlive;
  }

  async #runReceiveLoop(): Promise<void> {
    const { logger, onBreak } = this.#host;
    while (this.isAlive) {
      logger.debug('Receiving items from the network...');
      let packet: Uint8Array<ArrayBuffer>;
      try {
        packet = await this.connection.recv();
      } catch (error) {
        if (!this.isAlive) return;
        logger.error(String(error));
        logger.warn('Connection closed while receiving data');
        onBreak();
        return;
      }
      if (!this.isAlive) return;
      if (!(await this.#takeIn(packet))) return;
      this.#checkLongPoll();
    }
  }

  /** Returns false when the link can't be used any longer. */
  async #takeIn(packet: Uint8Array<ArrayBuffer>): Promise<boolean> {
    const { logger, state, incoming, onBreak, onBadAuthKey } = this.#host;
    try {
      const message = await state.decryptMessageData(packet);
      incoming.process(message);
      this.#firstAnswer.resolve();
      return true;
    } catch (error) {
      if (error instanceof TypeNotFoundError) {
        logger.info(`Type ${error.invalidConstructorId} not found, remaining data ${error.remaining.length} bytes`);
        return true;
      }
      if (error instanceof SecurityError) {
        logger.warn(`Security error while unpacking a received message: ${error}`);
        return true;
      }
      if (error instanceof InvalidBufferError && error.code === 404) {
        onBadAuthKey();
        // Otherwise `receivedPieces` would keep growing with packets that
        // no code reads, as if the connection were alive.
        void this.connection.disconnect();
        return false;
      }
      if (error instanceof InvalidBufferError)
        logger.warn(`Invalid buffer ${error.code} for dc ${this.connection._dcId}`);
      else logger.error(`Unhandled error while receiving data: ${error}`);
      onBreak();
      return false;
    }
  }
}
