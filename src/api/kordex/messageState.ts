/*
 * Turns outgoing data into encrypted packets and packets back into messages, for a session with
 * the server or for the signalling of a call. In a session, writeDataAsMessage gives a message its
 * id and sequence number, encryptMessageData adds salt, session id and padding, and
 * decryptMessageData undoes this and refuses what doesn't belong to the session. Both forms take a
 * message key from a hash over part of the auth key and the plain text, and derive the cipher's
 * key and IV from it. New ids depend on the clock and timeOffset; received ids are kept to find
 * repeats.
 */
import type { AuthKey } from './authKey';
import { readBigIntFromBuffer } from './bytes';
import { CtrCipher } from './crypto/ctr';
import { sha256, sha256Sync } from './crypto/hashes';
import { IgeCipher } from './crypto/ige';
import { InvalidBufferError, SecurityError } from './errors';
import type { Logger } from './logger';
import { realSurroundings, type Surroundings } from './surroundings';
import { Api, BinaryReader, BinaryWriter, GZIPPacked, TLMessage } from './tl';

const KEY_PART_BYTES = 32;
const HEADER_BYTES = 24;
const MESSAGE_KEY_OFFSET = 8;
const MESSAGE_KEY_BYTES = 16;
/** Salt and session id stand before every message, message id, sequence number and length in it. */
const SESSION_BYTES = 16;
/**
 * The fixed fields alone: salt 8, session id 8, message id 8, sequence number 4 and length 4.
 */
const MIN_PLAIN_BYTES = 32;
const BLOCK_BYTES = 16;

const MAX_KNOWN_IDS = 500;
const MAX_SECONDS_AHEAD = 30;
const MAX_SECONDS_BEHIND = 300;

/**
 * The offsets shift where parts of the auth key are read, so that the two directions use different
 * bytes. The largest, 128 + 8 = 136, puts the hashed part at 88 + 136 = 224 up to 256, the very
 * end of a 256-byte key.
 */
const SERVER_KEY_OFFSET = 8;
const CALL_KEY_OFFSET = 128;
const CALL_SEQUENCE_BYTES = 4;
const CALL_PADDING = 0x20;

/** Numbers, encrypts and decrypts the messages of one session. */
export class EncryptionState {
  /** Seconds that the server's clock is ahead of this one. */
  timeOffset = 0;

  salt = 0n;

  /** The session's id. */
  id = 0n;

  _sequence = 0;

  _lastMsgId = 0n;

  /** Lately received messages, the oldest first. */
  readonly msgIds = new Set<bigint>();

  constructor(
    readonly authKey: AuthKey,
    readonly _log?: Logger,
    private readonly isCall = false,
    private readonly isOutgoing = false,
    private readonly surroundings: Surroundings = realSurroundings,
  ) {
    this.reset();
  }

  /** Begins a new session. */
  reset() {
    // Salt and time offset outlive the session, so they are not touched here.
    this.id = readBigIntFromBuffer(this.surroundings.randomBytes(8), true, true);
    this._sequence = 0;
    this._lastMsgId = 0n;
    this.msgIds.clear();
  }

  /** Gives the id that the message has got. With `afterMsgId` the server runs it after that one. */
  writeDataAsMessage(writer: BinaryWriter, data: Uint8Array, isContentRelated: boolean, afterMsgId?: bigint): bigint {
    const msgId = this._getNewMsgId();
    const sequence = this._getSeqNo(isContentRelated);
    const wrapped = afterMsgId === undefined ? data : wrapInInvokeAfter(data, afterMsgId);
    const body = GZIPPacked.gzipIfSmaller(isContentRelated, wrapped);
    writer.writeLong(msgId);
    writer.writeInt(sequence);
    // The length counts the body after wrapping and packing, not the data handed in.
    writer.writeInt(body.length);
    writer.write(body);
    return msgId;
  }

  /** Waits for the key. The signal ends that wait. */
  async encryptMessageData(data: Uint8Array, signal?: AbortSignal): Promise<Uint8Array<ArrayBuffer>> {
    await this.authKey.waitForKey(signal);
    return this.isCall ? this.#encryptCallData(data) : this.#encryptSessionData(data);
  }

  async #encryptSessionData(data: Uint8Array): Promise<Uint8Array<ArrayBuffer>> {
    const keyId = this.authKey.keyId!;
    const key = this.authKey.getKey()!;
    const plainBytes = SESSION_BYTES + data.length;
    // At least 12 bytes of padding, and as many more as fill the last block. With 40 bytes of
    // data, plainBytes is 56, and 56 + 12 leaves 4 over, so 12 + 12 = 24 bytes are added and the
    // whole makes 80, or five blocks.
    const paddingBytes = ((BLOCK_BYTES - ((plainBytes + 12) % BLOCK_BYTES)) % BLOCK_BYTES) + 12;

    // The part of the key that is hashed along stands in front, so that nothing has to be joined again.
    const hashed = new Uint8Array(KEY_PART_BYTES + plainBytes + paddingBytes);
    const view = new DataView(hashed.buffer);
    hashed.set(key.subarray(88, 88 + KEY_PART_BYTES));
    view.setBigInt64(KEY_PART_BYTES, this.salt, true);
    view.setBigInt64(KEY_PART_BYTES + 8, this.id, true);
    hashed.set(data, KEY_PART_BYTES + SESSION_BYTES);
    hashed.set(this.surroundings.randomBytes(paddingBytes), KEY_PART_BYTES + plainBytes);

    const messageKey = toMessageKey(await sha256(hashed));
    const { aesKey, iv } = calcKey(key, messageKey, 0);
    const packet = new Uint8Array(HEADER_BYTES + plainBytes + paddingBytes);
    new DataView(packet.buffer).setBigUint64(0, keyId, true);
    packet.set(messageKey, MESSAGE_KEY_OFFSET);
    // The key part was there for the hash and must not be sent, so encryption starts behind it.
    new IgeCipher(aesKey, iv).encryptInto(hashed.subarray(KEY_PART_BYTES), packet.subarray(HEADER_BYTES));
    return packet;
  }

  async #encryptCallData(data: Uint8Array): Promise<Uint8Array<ArrayBuffer>> {
    const key = this.authKey.getKey()!;
    const offset = this.#callKeyOffset(true);
    // Rounded up to a multiple of four: 10 bytes of data take 12, and the last two keep the
    // filling byte.
    const hashed = new Uint8Array(KEY_PART_BYTES + Math.ceil(data.length / 4) * 4).fill(CALL_PADDING);
    hashed.set(key.subarray(88 + offset, 88 + offset + KEY_PART_BYTES));
    hashed.set(data, KEY_PART_BYTES);

    const messageKey = toMessageKey(await sha256(hashed));
    const { aesKey, iv } = calcKey(key, messageKey, offset);
    const packet = new Uint8Array(MESSAGE_KEY_BYTES + hashed.length - KEY_PART_BYTES);
    packet.set(messageKey);
    const cipher = new CtrCipher(aesKey, toCallIv(iv));
    cipher.encrypt(hashed.subarray(KEY_PART_BYTES), packet.subarray(MESSAGE_KEY_BYTES));
    return packet;
  }

  /** In a call: the signalling data that the other side has sent. */
  async decryptCallData(packet: Uint8Array): Promise<Uint8Array<ArrayBuffer>> {
    if (packet.length < 8) throw new InvalidBufferError(packet);
    const key = this.authKey.getKey();
    if (!key) throw new SecurityError('There is no auth key');
    const offset = this.#callKeyOffset(false);
    const messageKey = packet.subarray(0, MESSAGE_KEY_BYTES);
    const encrypted = packet.subarray(MESSAGE_KEY_BYTES);
    const { aesKey, iv } = calcKey(key, messageKey, offset);
    const hashed = new Uint8Array(KEY_PART_BYTES + encrypted.length);
    hashed.set(key.subarray(88 + offset, 88 + offset + KEY_PART_BYTES));
    // In counter mode encrypting a second time gives the plain text back, so the same method
    // decrypts.
    new CtrCipher(aesKey, toCallIv(iv)).encrypt(encrypted, hashed.subarray(KEY_PART_BYTES));
    await checkMessageKey(hashed, messageKey);
    // The first four bytes are dropped, while filling bytes at the end stay in the result.
    return hashed.slice(KEY_PART_BYTES + CALL_SEQUENCE_BYTES);
  }

  async decryptMessageData(packet: Uint8Array): Promise<TLMessage> {
    if (packet.length < 8) throw new InvalidBufferError(packet);
    if (packet.length % 4) throw new SecurityError('Server replied with length not divisible by 4');
    const key = this.authKey.getKey();
    const view = new DataView(packet.buffer, packet.byteOffset, packet.length);
    if (!key || view.getBigUint64(0, true) !== this.authKey.keyId) {
      throw new SecurityError('Server replied with an invalid auth key');
    }

    const plainBytes = packet.length - HEADER_BYTES;
    if (plainBytes < MIN_PLAIN_BYTES || plainBytes % BLOCK_BYTES) {
      throw new SecurityError('Server replied with an incomplete message');
    }
    const messageKey = packet.subarray(MESSAGE_KEY_OFFSET, HEADER_BYTES);
    const { aesKey, iv } = calcKey(key, messageKey, SERVER_KEY_OFFSET);
    const hashed = new Uint8Array(KEY_PART_BYTES + plainBytes);
    hashed.set(key.subarray(88 + SERVER_KEY_OFFSET, 88 + SERVER_KEY_OFFSET + KEY_PART_BYTES));
    // A view into hashed: decrypting into it puts the plain text right behind the key part, ready
    // for the hash. Nothing is parsed before that hash agrees.
    const plain = hashed.subarray(KEY_PART_BYTES);
    new IgeCipher(aesKey, iv).decryptInto(packet.subarray(HEADER_BYTES), plain);
    await checkMessageKey(hashed, messageKey);
    return this.#readMessage(plain);
  }

  #readMessage(plain: Uint8Array): TLMessage {
    const reader = new BinaryReader(plain);
    reader.readLong(); // The server's salt, which only its service messages change.
    if (reader.readLong() !== this.id) throw new SecurityError('Server replied with a wrong session ID');

    const msgId = reader.readLong();
    if (this.msgIds.has(msgId)) throw new SecurityError('Duplicate msgIds');
    // A Set keeps the order of insertion, so its first entry is the oldest. The set grows to 501
    // ids at most; an id dropped from it no longer counts as a repeat.
    if (this.msgIds.size > MAX_KNOWN_IDS) {
      const [oldest] = this.msgIds;
      this.msgIds.delete(oldest);
    }

    const sequence = reader.readInt();
    const restBytes = plain.length - reader.readInt();
    if (restBytes < 12 || restBytes > 1024) {
      throw new SecurityError('Server replied with the wrong message padding');
    }

    const content: unknown = reader.tgReadObject();
    if (isUpdate(content)) this.#checkTime(msgId);
    // The server may repeat such a notice under the same id.
    if (!isErrorNotice(content)) this.msgIds.add(msgId);
    return new TLMessage(msgId, sequence, content);
  }

  /**
   * Until an id has been made here there is nothing to judge by, and the check is left out.
   * Otherwise a message may be 30 seconds ahead or 300 behind: with an offset of 60, an id of
   * second 1000 counts as 940, which passes at local second 915 and fails at 909.
   */
  #checkTime(msgId: bigint) {
    const sentAt = this.getMsgIdTimeLocal(msgId);
    if (sentAt === false) return;
    const secondsAhead = sentAt - Math.floor(this.surroundings.now() / 1000);
    if (secondsAhead > MAX_SECONDS_AHEAD || secondsAhead < -MAX_SECONDS_BEHIND) {
      throw new SecurityError('The message time is incorrect.');
    }
  }

  /**
   * The upper bits hold the seconds by the server's clock, the lower 32 four times the
   * nanoseconds, so ids divide by 4. A clock at 5500 ms without an offset gives 5 * 2 ** 32 +
   * 2,000,000,000. If the clock stands still or goes back, the last id plus 4 is taken, so ids
   * keep rising. timeOffset must be whole, since BigInt refuses fractions.
   */
  _getNewMsgId(): bigint {
    const now = this.surroundings.now();
    const seconds = Math.floor(now / 1000);
    const nanoseconds = Math.floor((now - seconds * 1000) * 1e6);
    const fromClock = (BigInt(seconds + this.timeOffset) << 32n) | BigInt(nanoseconds * 4);
    this._lastMsgId = this._lastMsgId >= fromClock ? this._lastMsgId + 4n : fromClock;
    return this._lastMsgId;
  }

  /**
   * Content gets an odd number and raises the counter, other messages get an even one and leave
   * it: two content messages and then another kind get 1, 3 and 4.
   */
  _getSeqNo(isContentRelated: boolean): number {
    return isContentRelated ? this._sequence++ * 2 + 1 : this._sequence * 2;
  }

  /** Gives a request that goes out again a new id. */
  updateMessageId(request: { msgId?: bigint }) {
    request.msgId = this._getNewMsgId();
  }

  /** Takes the server's time from an id that it has made itself. */
  updateTimeOffset(correctMsgId: bigint): number {
    const bad = this._getNewMsgId();
    const old = this.timeOffset;
    this.timeOffset = Number(correctMsgId >> 32n) - Math.floor(this.surroundings.now() / 1000);
    if (this.timeOffset !== old) {
      // Ids made with the old offset may be too high; without this reset, new ones would go on
      // counting from them.
      this._lastMsgId = 0n;
      this._log?.debug(
        `Updated time offset (old offset ${old}, bad ${bad}, good ${correctMsgId}, new ${this.timeOffset})`,
      );
    }
    return this.timeOffset;
  }

  /** When the message was made, in seconds of this machine's clock; not known before the first sent message. */
  getMsgIdTimeLocal(msgId: bigint): number | false {
    return this._lastMsgId === 0n ? false : Number(msgId >> 32n) - this.timeOffset;
  }

  /**
   * Both sides come to the same offset: what the side with isOutgoing sends is written and read at
   * 128, what the other sends at 136.
   */
  #callKeyOffset(isFromThisSide: boolean) {
    return this.isOutgoing === isFromThisSide ? CALL_KEY_OFFSET : CALL_KEY_OFFSET + SERVER_KEY_OFFSET;
  }
}

/**
 * Each hash takes the message key and 36 bytes of the auth key, one from offset on, the other from
 * offset + 40. Mixing them with swapped roles gives a key and an IV of 32 bytes each.
 */
function calcKey(authKey: Uint8Array, messageKey: Uint8Array, offset: number) {
  const forward = new Uint8Array(52);
  forward.set(messageKey);
  forward.set(authKey.subarray(offset, offset + 36), MESSAGE_KEY_BYTES);
  const backward = new Uint8Array(52);
  backward.set(authKey.subarray(offset + 40, offset + 76));
  backward.set(messageKey, 36);
  const a = sha256Sync(forward);
  const b = sha256Sync(backward);
  return { aesKey: interleave(a, b), iv: interleave(b, a) };
}

/**
 * Bytes 0 to 7 and 24 to 31 come from outer, 8 to 23 from inner.
 */
function interleave(outer: Uint8Array, inner: Uint8Array): Uint8Array<ArrayBuffer> {
  const result = new Uint8Array(outer);
  result.set(inner.subarray(8, 24), 8);
  return result;
}

/** Calls use the first 4, 8 and 4 bytes of the three parts that make the longer IV. */
function toCallIv(iv: Uint8Array): Uint8Array<ArrayBuffer> {
  return Uint8Array.of(...iv.subarray(0, 4), ...iv.subarray(8, 16), ...iv.subarray(24, 28));
}

function toMessageKey(hash: Uint8Array) {
  return hash.subarray(8, 24);
}

async function checkMessageKey(hashed: Uint8Array, messageKey: Uint8Array) {
  const expected = toMessageKey(await sha256(hashed));
  if (!expected.every((byte, i) => byte === messageKey[i])) {
    throw new SecurityError("Received msg_key doesn't match with expected one");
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
