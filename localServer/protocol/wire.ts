/*
 * Turns messages and answers into bytes for the wire and takes containers of messages apart. An
 * answer goes through writeResult to become bytes, then through rpcResult, which puts the
 * request's id before it and can compress it. joinContainer packs several bodies into one, and
 * splitContainer undoes that. Numbers are written with their lowest byte first.
 */
import { gzipSync } from 'node:zlib';
import { BinaryReader } from '../schema';

export type Serializable = { getBytes(): Uint8Array };

const RPC_RESULT = 0xf35c6d01;
const GZIP_PACKED = 0x3072cfa1;
const MSG_CONTAINER = 0x73f1f8dc;
const VECTOR = 0x1cb5c415;
const BOOL_TRUE = 0x997275b5;
const BOOL_FALSE = 0xbc799737;

/** Smaller answers are not compressed, since that would cost more than it saves. */
const GZIP_FROM_BYTES = 4096;

export function readObject(bytes: Uint8Array): unknown {
  return new BinaryReader(bytes).tgReadObject();
}

export type InnerMessage = { msgId: bigint; seqNo: number; body: Buffer };

/** Splits a container into its messages. Each one's length is given, so a damaged message doesn't affect the others. */
export function splitContainer({ msgId, seqNo, body }: InnerMessage): InnerMessage[] {
  // A body that isn't a container comes back as a list of one, so callers can treat both kinds
  // alike.
  if (body.length < 8 || body.readUInt32LE(0) !== MSG_CONTAINER) return [{ msgId, seqNo, body }];

  const inner: InnerMessage[] = [];
  const count = body.readInt32LE(4);
  let offset = 8;
  // The count comes from the message itself, so the loop also ends when fewer than 16 bytes are
  // left for the next head.
  for (let i = 0; i < count && offset + 16 <= body.length; i++) {
    const length = body.readInt32LE(offset + 12);
    const start = offset + 16;
    // A negative length would move the offset backwards. The messages split off so far are still
    // returned.
    if (length < 0 || start + length > body.length) break;
    inner.push({
      msgId: body.readBigInt64LE(offset),
      seqNo: body.readInt32LE(offset + 8),
      body: body.subarray(start, start + length),
    });
    offset = start + length;
  }
  return inner;
}

export function joinContainer(messages: InnerMessage[]): Buffer {
  const parts = [words(MSG_CONTAINER, messages.length)];
  for (const { msgId, seqNo, body } of messages) {
    const head = Buffer.alloc(16);
    head.writeBigInt64LE(msgId, 0);
    head.writeInt32LE(seqNo, 8);
    head.writeInt32LE(body.length, 12);
    parts.push(head, body);
  }
  return Buffer.concat(parts);
}

export function rpcResult(requestId: bigint, result: Uint8Array, isPackable: boolean): Buffer {
  const head = Buffer.alloc(12);
  head.writeUInt32LE(RPC_RESULT, 0);
  head.writeBigInt64LE(requestId, 4);
  return Buffer.concat([head, isPackable && result.length >= GZIP_FROM_BYTES ? gzipPacked(result) : result]);
}

function gzipPacked(bytes: Uint8Array): Buffer {
  const packed = gzipSync(bytes, { level: 1 });
  // Up to 253, the length takes one byte. From 254 on, a byte of 254 comes first and the length
  // follows in three bytes: 1000 gives 254 + 256000, written as fe e8 03 00.
  const prefix = packed.length < 254 ? Buffer.from([packed.length]) : words(254 + packed.length * 256);
  const length = prefix.length + packed.length;
  // Zeros fill prefix and data up to a multiple of four: 1 + 100 bytes get three more.
  return Buffer.concat([words(GZIP_PACKED), prefix, packed, Buffer.alloc((4 - (length % 4)) % 4)]);
}

/** Writes the answer to a request: an object, a boolean, or a list of objects or numbers. */
export function writeResult(value: unknown): Uint8Array {
  if (typeof value === 'boolean') return words(value ? BOOL_TRUE : BOOL_FALSE);
  if (!Array.isArray(value)) return (value as Serializable).getBytes();
  return Buffer.concat([words(VECTOR, value.length), ...value.map(writeElement)]);
}

function writeElement(value: unknown): Uint8Array {
  if (typeof value === 'number') return words(value);
  if (typeof value !== 'bigint') return writeResult(value);
  const bytes = Buffer.alloc(8);
  // Values from 2^63 on wrap to negative ones with the same bits, since writeBigInt64LE throws for
  // them.
  bytes.writeBigInt64LE(BigInt.asIntN(64, value));
  return bytes;
}

function words(...values: number[]): Buffer {
  const bytes = Buffer.alloc(values.length * 4);
  values.forEach((value, i) => {
    // The shift makes negative numbers unsigned, which writeUInt32LE needs: -1 becomes 0xffffffff.
    bytes.writeUInt32LE(value >>> 0, i * 4);
  });
  return bytes;
}
