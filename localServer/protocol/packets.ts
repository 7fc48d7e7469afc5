/*
 * Messages are sealed into packets for the client and opened from packets that it sent. A packet
 * holds eight bytes of key id, 16 of message key and then the cipher text. The message key is a
 * hash of the padded plain text and part of the shared key. It yields the cipher's key and vector,
 * and lets the receiver check the result.
 */
import { sha256 } from './authKey';
import { decryptIge, encryptIge } from './ige';

const MIN_PADDING = 12;
const BLOCK = 16;
const HEADER_LENGTH = 32;

export type ClientMessage = {
  salt: bigint;
  sessionId: bigint;
  msgId: bigint;
  seqNo: number;
  body: Buffer;
};

export type ServerMessage = ClientMessage;

/**
 * Each direction uses other parts of the shared key, so that nobody can send a packet back to the end that it came
 * from.
 */
const FROM_CLIENT = 0;
const FROM_SERVER = 8;

export function encryptPacket(
  authKey: Uint8Array,
  keyId: bigint,
  message: ServerMessage,
  randomBytes: (count: number) => Uint8Array,
): Buffer {
  const length = HEADER_LENGTH + message.body.length;
  // Fills the last block with 12 to 27 bytes. A body of 20 bytes makes 52 with the header and gets
  // 12, while one of 24 makes 56 and gets 24.
  const padding = MIN_PADDING + ((BLOCK - ((length + MIN_PADDING) % BLOCK)) % BLOCK);
  // The memory isn't cleared, so header, body and padding together must overwrite every byte.
  const plain = Buffer.allocUnsafe(length + padding);
  plain.writeBigInt64LE(BigInt.asIntN(64, message.salt), 0);
  plain.writeBigInt64LE(BigInt.asIntN(64, message.sessionId), 8);
  plain.writeBigInt64LE(message.msgId, 16);
  plain.writeInt32LE(message.seqNo, 24);
  plain.writeInt32LE(message.body.length, 28);
  message.body.copy(plain, HEADER_LENGTH);
  plain.set(randomBytes(padding), length);

  // Must come after the padding is written, since the hash covers it.
  const messageKey = messageKeyOf(authKey, plain, FROM_SERVER);
  const { key, iv } = cipherKeys(authKey, messageKey, FROM_SERVER);
  const head = Buffer.alloc(24);
  head.writeBigUInt64LE(keyId, 0);
  messageKey.copy(head, 8);
  return Buffer.concat([head, encryptIge(key, iv, plain)]);
}

/** Returns nothing for a packet that was not encrypted with this key. */
export function decryptPacket(authKey: Uint8Array, packet: Uint8Array): ClientMessage | undefined {
  const encrypted = packet.subarray(24);
  if (encrypted.length < HEADER_LENGTH || encrypted.length % BLOCK !== 0) return undefined;

  const messageKey = Buffer.from(packet.subarray(8, 24));
  const { key, iv } = cipherKeys(authKey, messageKey, FROM_CLIENT);
  const plain = decryptIge(key, iv, encrypted);
  // The hash can be compared only after decryption. It fails for another key and for altered
  // bytes, so the fields below are read only from intact data.
  if (!messageKeyOf(authKey, plain, FROM_CLIENT).equals(messageKey)) return undefined;

  const bodyLength = plain.readInt32LE(28);
  // A body length beyond the packet makes this too small or negative, so the check below catches
  // it as well.
  const padding = plain.length - HEADER_LENGTH - bodyLength;
  if (bodyLength < 0 || padding < MIN_PADDING || padding > 1024) return undefined;

  return {
    salt: plain.readBigInt64LE(0),
    sessionId: plain.readBigInt64LE(8),
    msgId: plain.readBigInt64LE(16),
    seqNo: plain.readInt32LE(24),
    body: plain.subarray(HEADER_LENGTH, HEADER_LENGTH + bodyLength),
  };
}

function messageKeyOf(authKey: Uint8Array, plain: Uint8Array, x: number): Buffer {
  return sha256(authKey.subarray(88 + x, 120 + x), plain).subarray(8, 24);
}

/**
 * `x` shifts every range: the client's direction reads bytes 0 to 35 and 40 to 75, the server's 8
 * to 43 and 48 to 83.
 */
function cipherKeys(authKey: Uint8Array, messageKey: Uint8Array, x: number): { key: Buffer; iv: Buffer } {
  const a = sha256(messageKey, authKey.subarray(x, x + 36));
  const b = sha256(authKey.subarray(x + 40, x + 76), messageKey);
  return {
    key: Buffer.concat([a.subarray(0, 8), b.subarray(8, 24), a.subarray(24, 32)]),
    iv: Buffer.concat([b.subarray(0, 8), a.subarray(8, 24), b.subarray(24, 32)]),
  };
}
