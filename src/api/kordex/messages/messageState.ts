import { fromSignedLittleBuffer } from '../bytes';
import { IgeCipher } from '../crypto/ige';
import { InvalidBufferError, SecurityError } from '../errors';
import type { AuthKey } from '../keyExchange/authKey';
import type { Logger } from '../logger';
import { realSurroundings, type Surroundings } from '../surroundings';
import { Api, BinaryReader, BinaryWriter, GZIPPacked, TLMessage } from '../tl';
import { calcKey, HashedPlaintext } from './messageKey';

/** The unencrypted header: key id and message key. */
const HEADER_BYTES = 24;
const MESSAGE_KEY_OFFSET = 8;
/** Each message begins with the salt and the session id. */
const SESSION_BYTES = 16;
/** `SESSION_BYTES` and the message's id, sequence number and length. */
const MIN_PLAIN_BYTES = 32;
const BLOCK_BYTES = 16;
const MIN_PADDING_BYTES = 12;
const MAX_PADDING_BYTES = 1024;

/**
 * Added to ids after each correction of the clock, so that they differ from earlier ones. The clock gives whole
 * milliseconds, which leaves this room.
 */
const CORRECTION_STEP = 4000n;
const MAX_CORRECTIONS = 1000n;

/**
 * Rounding makes the offset vary by one second. For a difference this
 * small the ids keep rising, as the server requires.
 */
const ROUNDING_SECONDS = 1;

const MAX_KNOWN_IDS = 500;
const MAX_SECONDS_AHEAD = 30;
const MAX_SECONDS_BEHIND = 300;

const CLIENT_KEY_OFFSET = 0;
const SERVER_KEY_OFFSET = 8;

/** Numbers, encrypts and decrypts the messages of one session. */
export class EncryptionState {
  /** Seconds that the server's clock is ahead of this one. */
  timeOffset = 0;

  salt = 0n;

  /** The session's id. */
  id = 0n;

  _sequence = 0;

  _lastMsgId = 0n;

  #corrections = 0n;

  /** Lately received messages, the oldest first. */
  readonly msgIds = new Set<bigint>();

  /** The newest id that has been removed from `msgIds`. */
  #lastForgottenId = 0n;

  constructor(
    readonly authKey: AuthKey,
    readonly _log?: Logger,
    private readonly surroundings: Surroundings = realSurroundings,
  ) {
    this.reset();
  }

  /** Begins a new session. */
  reset() {
    this.id = fromSignedLittleBuffer(this.surroundings.randomBytes(8));
    this._sequence = 0;
    this._lastMsgId = 0n;
    this.msgIds.clear();
    this.#lastForgottenId = 0n;
  }

  /** Writes the message and returns its id. With `afterMsgId`, the server runs it after that message. */
  writeDataAsMessage(writer: BinaryWriter, data: Uint8Array, isContentRelated: boolean, afterMsgId?: bigint): bigint {
    const msgId = this._getNewMsgId();
    const sequence = this._getSeqNo(isContentRelated);
    const wrapped = afterMsgId === undefined ? data : wrapInInvokeAfter(data, afterMsgId);
    const body = GZIPPacked.gzipIfSmaller(isContentRelated, wrapped);
    writer.writeLong(msgId);
    writer.writeInt(sequence);
    writer.writeInt(body.length);
    writer.write(body);
    return msgId;
  }

  /** Waits until there is a key or the signal aborts. */
  async encryptMessageData(data: Uint8Array, signal?: AbortSignal): Promise<Uint8Array<ArrayBuffer>> {
    await this.authKey.waitForKey(signal);
    const keyId = this.authKey.keyId!;
    const key = this.authKey.getKey()!;
    const paddingStart = SESSION_BYTES + data.length;
    const size = Math.ceil((paddingStart + MIN_PADDING_BYTES) / BLOCK_BYTES) * BLOCK_BYTES;

    const plain = new HashedPlaintext(key, CLIENT_KEY_OFFSET, size);
    const { content } = plain;
    const view = new DataView(content.buffer, content.byteOffset);
    view.setBigInt64(0, this.salt, true);
    view.setBigInt64(8, this.id, true);
    content.set(data, SESSION_BYTES);
    content.set(this.surroundings.randomBytes(size - paddingStart), paddingStart);

    const messageKey = await plain.computeMessageKey();
    const { aesKey, iv } = calcKey(key, messageKey, CLIENT_KEY_OFFSET);
    new IgeCipher(aesKey, iv).encryptInto(content, content);
    const packet = plain.openPacket(HEADER_BYTES);
    new DataView(packet.buffer, packet.byteOffset).setBigUint64(0, keyId, true);
    packet.set(messageKey, MESSAGE_KEY_OFFSET);
    return packet;
  }

  async decryptMessageData(packet: Uint8Array): Promise<TLMessage> {
    if (packet.length < 8) throw new InvalidBufferError(packet);
    if (packet.length % 4) throw new SecurityError('Server replied with length not divisible by 4');
    const key = this.authKey.getKey();
    const view = new DataView(packet.buffer, packet.byteOffset, packet.length);
    if (!key || view.getBigUint64(0, true) !== this.authKey.keyId) {
      throw new SecurityError('Server replied with an invalid auth key');
    }

    const encrypted = packet.subarray(HEADER_BYTES);
    if (encrypted.length < MIN_PLAIN_BYTES || encrypted.length % BLOCK_BYTES) {
      throw new SecurityError('Server replied with an incomplete message');
    }
    const messageKey = packet.subarray(MESSAGE_KEY_OFFSET, HEADER_BYTES);
    const { aesKey, iv } = calcKey(key, messageKey, SERVER_KEY_OFFSET);
    const plain = new HashedPlaintext(key, SERVER_KEY_OFFSET, encrypted.length);
    new IgeCipher(aesKey, iv).decryptInto(encrypted, plain.content);
    await plain.checkMessageKey(messageKey);
    return this.#readMessage(plain.content);
  }

  #readMessage(plain: Uint8Array): TLMessage {
    const reader = new BinaryReader(plain);
    reader.readLong(); // The server's salt. It is not used: only `BadServerSalt` and `NewSessionCreated` change ours.
    if (reader.readLong() !== this.id) throw new SecurityError('Server replied with a wrong session ID');

    const msgId = reader.readLong();
    // Ids that are older than all in `msgIds` may have been received already, so their messages are refused.
    if (this.msgIds.has(msgId) || msgId <= this.#lastForgottenId) throw new SecurityError('Duplicate msgIds');

    const sequence = reader.readInt();
    const restBytes = plain.length - reader.readInt();
    if (restBytes < MIN_PADDING_BYTES || restBytes > MAX_PADDING_BYTES) {
      throw new SecurityError('Server replied with the wrong message padding');
    }

    const content: unknown = reader.tgReadObject();
    if (isUpdate(content)) this.#checkTime(msgId);
    // The server may send the same error notice twice under one id.
    if (!isErrorNotice(content)) this.#remember(msgId);
    return new TLMessage(msgId, sequence, content);
  }

  #remember(msgId: bigint) {
    this.msgIds.add(msgId);
    if (this.msgIds.size <= MAX_KNOWN_IDS) return;
    const [oldest] = this.msgIds;
    this.msgIds.delete(oldest);
    if (oldest > this.#lastForgottenId) this.#lastForgottenId = oldest;
  }

  #checkTime(msgId: bigint) {
    const sentAt = this.getMsgIdTimeLocal(msgId);
    if (sentAt === false) return;
    const secondsAhead = sentAt - Math.floor(this.surroundings.now() / 1000);
    if (secondsAhead > MAX_SECONDS_AHEAD || secondsAhead < -MAX_SECONDS_BEHIND) {
      throw new SecurityError('The message time is incorrect.');
    }
  }

  _getNewMsgId(): bigint {
    const now = this.surroundings.now();
    const seconds = Math.floor(now / 1000);
    const nanoseconds = Math.floor((now - seconds * 1000) * 1e6);
    const second = BigInt(seconds + this.timeOffset) << 32n;
    const fromClock = second + BigInt(nanoseconds * 4) + this.#corrections * CORRECTION_STEP;
    this._lastMsgId = this._lastMsgId >= fromClock ? this._lastMsgId + 4n : fromClock;
    return this._lastMsgId;
  }

  _getSeqNo(isContentRelated: boolean): number {
    return isContentRelated ? this._sequence++ * 2 + 1 : this._sequence * 2;
  }

  /** Gives a new id to a request that is sent again. */
  updateMessageId(request: { msgId?: bigint }) {
    request.msgId = this._getNewMsgId();
  }

  /** Takes the server's time from an id that the server has made. */
  updateTimeOffset(correctMsgId: bigint): number {
    const bad = this._getNewMsgId();
    const old = this.timeOffset;
    this.timeOffset = Number(correctMsgId >> 32n) - Math.floor(this.surroundings.now() / 1000);
    if (Math.abs(this.timeOffset - old) > ROUNDING_SECONDS) {
      this._lastMsgId = 0n;
      // After the correction, the clock may repeat earlier times, but no id may be used twice.
      this.#corrections = (this.#corrections + 1n) % MAX_CORRECTIONS;
      this._log?.debug(
        `Updated time offset (old offset ${old}, bad ${bad}, good ${correctMsgId}, new ${this.timeOffset})`,
      );
    }
    return this.timeOffset;
  }

  /** Returns when the message was made, in seconds of this machine's clock, or false before any message was sent. */
  getMsgIdTimeLocal(msgId: bigint): number | false {
    return this._lastMsgId === 0n ? false : Number(msgId >> 32n) - this.timeOffset;
  }
}

function wrapInInvokeAfter(data: Uint8Array, msgId: bigint): Uint8Array {
  const writer = new BinaryWriter();
  writer.writeInt(Api.InvokeAfterMsg.CONSTRUCTOR_ID);
  writer.writeLong(msgId);
  writer.write(data);
  return writer.getValue();
}

function isUpdate(content: unknown): boolean {
  return hasMember(content, 'className') && String(content.className).startsWith('Update');
}

function isErrorNotice(content: unknown): boolean {
  return hasMember(content, 'errorCode');
}

function hasMember<Name extends string>(value: unknown, name: Name): value is Record<Name, unknown> {
  return typeof value === 'object' && value !== null && name in value;
}
