import { BadMessageError, RPCMessageToError } from '../errors';
import type { Logger } from '../logger';
import type { MessagePacker } from '../messages/messagePacker';
import type { EncryptionState } from '../messages/messageState';
import { PendingRequest, PendingRequestMap } from '../messages/pendingRequest';
import type { Surroundings } from '../surroundings';
import { Api, GZIPPacked, MessageContainer, nameOf, RPCResult, type TLMessage, type TlObject } from '../tl';

type IncomingMessagesHost = {
  readonly surroundings: Surroundings;
  readonly state: EncryptionState;
  readonly sendQueue: MessagePacker;
  readonly logger: Logger;
  /** Whether the server can send only in answer to a request. Then acknowledgements should leave at once. */
  isLongPolling(): boolean;
  onUpdate(update: TlObject): void;
  onTimeOffset(timeOffset: number): void;
  onAuthorizationLost(): void;
  /** Called when the server has started a new session on an open connection. Updates in between may be lost. */
  onSessionLost(): void;
};

const UPDATES_TYPE_ID = 0x8af52aac;
/**
 * Enough for the acknowledgements that are under way on a slow connection before the server refuses one
 * because of its salt.
 */
const MAX_REMEMBERED_ACKS = 100;
const SEQUENCE_TOO_LOW_STEP = 64;
const SEQUENCE_TOO_HIGH_STEP = 16;
/** A message may arrive this long after a later one. */
const OVERTAKING_MS = 5000;
/** After this time, a request without an answer is sent again. Ids count seconds from their 33rd bit on. */
const ANSWER_PATIENCE = 10n << 32n;
const LOST_AUTHORIZATION = new Set(['AUTH_KEY_UNREGISTERED', 'SESSION_REVOKED']);

/** Keeps the requests that wait for an answer, and handles every message of the server. */
export class IncomingMessages {
  readonly #host: IncomingMessagesHost;

  /** Sent requests by the id of their message. */
  readonly #pending = new PendingRequestMap();

  /** The ids of received messages that still have to be acknowledged. */
  readonly #unacknowledged = new Set<bigint>();

  readonly #lastAcks: PendingRequest[] = [];

  /** The id of the last session whose start the server has announced. */
  #announcedSessionId?: bigint;

  constructor(host: IncomingMessagesHost) {
    this.#host = host;
  }

  get isExpectingAnswers(): boolean {
    return this.#pending.size > 0;
  }

  expectAnswer(request: PendingRequest) {
    this.#pending.set(request.msgId!, request);
  }

  /** Removes and returns the requests that were sent but not answered. */
  takePending(): PendingRequest[] {
    const requests = this.#pending.values();
    this.#pending.clear();
    return requests;
  }

  flushAcknowledgements() {
    if (!this.#unacknowledged.size) return;
    const acknowledgement = new PendingRequest(new Api.MsgsAck({ msgIds: [...this.#unacknowledged] }));
    this.#unacknowledged.clear();
    this.#host.sendQueue.append(acknowledgement);
    if (this.#lastAcks.length === MAX_REMEMBERED_ACKS) this.#lastAcks.shift();
    this.#lastAcks.push(acknowledgement);
  }

  /** Never throws: an error in one message must not keep later ones from being handled. */
  process({ msgId, obj }: TLMessage) {
    if (obj instanceof Api.MsgsAck) return;
    this.#host.logger.debug(`Process message ${nameOf(obj)}`);
    this.#unacknowledged.add(msgId);
    if (this.#host.isLongPolling()) this.#host.sendQueue.append(undefined);
    try {
      this.#handle(msgId, obj);
    } catch (error) {
      this.#host.logger.error(`Unhandled error while receiving data: ${error}`);
    }
  }

  #handle(msgId: bigint, obj: unknown) {
    if (obj instanceof RPCResult) this.#handleRPCResult(obj);
    else if (obj instanceof MessageContainer) this.#handleContainer(obj);
    else if (obj instanceof GZIPPacked) this.#handleGzipPacked(msgId, obj);
    else if (obj instanceof Api.Pong) this.#handlePong(msgId, obj);
    else if (obj instanceof Api.BadServerSalt) this.#handleBadServerSalt(obj);
    else if (obj instanceof Api.BadMsgNotification) this.#handleBadNotification(msgId, obj);
    else if (obj instanceof Api.MsgDetailedInfo) this.#handleDetailedInfo(obj, 'detailed info');
    else if (obj instanceof Api.MsgNewDetailedInfo) this.#handleDetailedInfo(obj, 'new detailed info');
    else if (obj instanceof Api.NewSessionCreated) this.#handleNewSessionCreated(msgId, obj);
    else if (obj instanceof Api.FutureSalts) this.#handleFutureSalts(msgId, obj);
    else if (obj instanceof Api.MsgsStateReq || obj instanceof Api.MsgResendReq) this.#handleStateForgotten(msgId, obj);
    else if (!(obj instanceof Api.MsgsAllInfo)) this.#handleUpdate(obj);
  }

  /** Removes and returns the requests that a notice is about: a single one, all of a container, or acknowledgements. */
  #popStates(msgId: bigint): PendingRequest[] {
    const single = this.#pending.getAndDelete(msgId);
    if (single) return [single];

    const contained = this.#pending.values().filter(({ containerId }) => containerId === msgId);
    for (const { msgId: containedId } of contained) this.#pending.delete(containedId!);

    const acks = this.#lastAcks.filter((ack) => ack.msgId === msgId || ack.containerId === msgId);
    return [...contained, ...acks];
  }

  #handleRPCResult(result: RPCResult) {
    const { logger, sendQueue } = this.#host;
    const { reqMsgId, error } = result;
    logger.debug(`Handling RPC result for message ${reqMsgId}`);
    const pending = this.#pending.getAndDelete(reqMsgId);

    if (error) {
      if (!pending) return;
      sendQueue.append(new PendingRequest(new Api.MsgsAck({ msgIds: [reqMsgId] })));
      pending.reject(RPCMessageToError(error, pending.request));
      if (LOST_AUTHORIZATION.has(error.errorMessage)) this.#host.onAuthorizationLost();
      return;
    }
    if (!pending) {
      // A file part that arrives after its request was given up is normal on slow connections and not worth a log line.
      const isFilePart = result.openBody().readInt(false) === Api.upload.File.CONSTRUCTOR_ID;
      if (!isFilePart) logger.info(`Received response without parent request: ${reqMsgId}`);
      return;
    }
    try {
      pending.resolve(pending.readResult(result.openBody()));
    } catch (readError) {
      pending.reject(readError);
      throw readError;
    }
  }

  #handleContainer({ messages, unreadable }: MessageContainer) {
    this.#host.logger.debug('Handling container');
    for (const { error } of unreadable) this.#host.logger.info(`Skipping a message: ${error.message}`);
    for (const message of messages) this.process(message);
  }

  #handleGzipPacked(msgId: bigint, packed: GZIPPacked) {
    this.#host.logger.debug('Handling gzipped data');
    this.#handle(msgId, packed.readObject());
  }

  #handleUpdate(update: unknown) {
    const { logger } = this.#host;
    if (!isUpdates(update)) {
      logger.warn(`Note: ${nameOf(update)} is not an update, not dispatching it`);
      return;
    }
    logger.debug(`Handling update ${nameOf(update)}`);
    this.#host.onUpdate(update);
  }

  #handlePong(msgId: bigint, pong: Api.Pong) {
    this.#correctTimeOffset(msgId);
    this.#host.logger.debug(`Handling pong for message ${pong.msgId}`);
    this.#pending.getAndDelete(pong.msgId)?.resolve(pong);
    this.#repeatUnansweredSince(pong.msgId);
  }

  /**
   * A server can lose a request while the connection lives on. A ping that was sent long after the request and has been
   * answered shows that the connection isn't just slow. The patience grows, so that a slow answer is in time once.
   */
  #repeatUnansweredSince(pingMsgId: bigint) {
    const unanswered = this.#pending
      .values()
      .filter(
        ({ isRepeatable, msgId, repeats }) => isRepeatable && pingMsgId - msgId! > ANSWER_PATIENCE << BigInt(repeats),
      );
    for (const request of unanswered) {
      this.#pending.delete(request.msgId!);
      request.repeats++;
    }
    this.#host.sendQueue.prepend(unanswered);
  }

  #handleBadServerSalt({ badMsgId, newServerSalt }: Api.BadServerSalt) {
    const { logger, state, sendQueue } = this.#host;
    logger.debug(`Handling bad salt for message ${badMsgId}`);
    state.salt = newServerSalt;
    const refused = this.#popStates(badMsgId);
    sendQueue.extend(refused);
    logger.debug(`${refused.length} message(s) will be resent`);
  }

  #handleBadNotification(msgId: bigint, { badMsgId, errorCode }: Api.BadMsgNotification) {
    const { logger, state, sendQueue } = this.#host;
    const refused = this.#popStates(badMsgId);
    logger.debug(`Handling bad msg ${badMsgId} with code ${errorCode}`);
    switch (errorCode) {
      case 16:
      case 17:
        logger.info(`System clock is wrong, set time offset to ${this.#correctTimeOffset(msgId)}s`);
        break;
      case 32:
        state._sequence += SEQUENCE_TOO_LOW_STEP;
        break;
      case 33:
        state._sequence -= SEQUENCE_TOO_HIGH_STEP;
        break;
      default:
        for (const request of refused) request.reject(new BadMessageError(request.request, errorCode));
        return;
    }
    sendQueue.extend(refused);
    logger.debug(`${refused.length} messages will be resent due to bad msg`);
  }

  #handleDetailedInfo({ answerMsgId }: { answerMsgId: bigint }, kind: string) {
    this.#host.logger.debug(`Handling ${kind} for message ${answerMsgId}`);
    this.#unacknowledged.add(answerMsgId);
  }

  #handleNewSessionCreated(msgId: bigint, { serverSalt, firstMsgId }: Api.NewSessionCreated) {
    const { logger, state, onSessionLost } = this.#host;
    logger.debug('Handling new session created');
    // Updates may follow at once, and are refused if their time seems wrong.
    this.#correctTimeOffset(msgId);
    state.salt = serverSalt;
    this.#repeatSentBefore(firstMsgId);
    if (this.#announcedSessionId === state.id) onSessionLost();
    this.#announcedSessionId = state.id;
  }

  /**
   * The new session doesn't know requests sent before its first message. They are sent again after a
   * pause, in which answers that are still under way may arrive.
   */
  #repeatSentBefore(firstMsgId: bigint) {
    const { surroundings, sendQueue } = this.#host;
    const earlier = this.#pending.values().filter(({ containerId, msgId }) => (containerId ?? msgId!) < firstMsgId);
    const ids = earlier.map(({ msgId }) => msgId!);
    surroundings.setTimer(() => {
      sendQueue.prepend(ids.flatMap((id) => this.#pending.getAndDelete(id) ?? []));
    }, OVERTAKING_MS);
  }

  #handleFutureSalts(msgId: bigint, salts: Api.FutureSalts) {
    this.#host.logger.debug(`Handling future salts for message ${msgId}`);
    this.#pending.getAndDelete(salts.reqMsgId)?.resolve(salts);
  }

  #handleStateForgotten(msgId: bigint, { msgIds }: { msgIds: bigint[] }) {
    const info = new Uint8Array(msgIds.length).fill(1);
    this.#host.sendQueue.append(new PendingRequest(new Api.MsgsStateInfo({ reqMsgId: msgId, info })));
  }

  #correctTimeOffset(msgId: bigint): number {
    const timeOffset = this.#host.state.updateTimeOffset(msgId);
    this.#host.onTimeOffset(timeOffset);
    return timeOffset;
  }
}

const isUpdates = (value: unknown): value is TlObject =>
  typeof value === 'object' && (value as TlObject | null)?.SUBCLASS_OF_ID === UPDATES_TYPE_ID;
