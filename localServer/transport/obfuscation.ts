import { createCipheriv, createDecipheriv } from 'node:crypto';

const HEADER_LENGTH = 64;
const ABRIDGED_TAG = 0xefefefef;

/** Turns incoming bytes into packets, and outgoing packets into bytes. */
export type PacketStream = {
  /** Returns false if the bytes can't come from a client. */
  receive(bytes: Uint8Array): boolean;
  encode(packet: Uint8Array): Uint8Array;
};

/**
 * Handles the encryption that hides the protocol from observers. A header of random-looking bytes carries the keys of
 * two stream ciphers. Inside, each packet begins with its length.
 */
export function createPacketStream(onPacket: (packet: Uint8Array) => void): PacketStream {
  const chunks = new ChunkList();
  let encrypt: ((bytes: Uint8Array) => Buffer) | undefined;
  let decrypt: ((bytes: Uint8Array) => Buffer) | undefined;

  function readHeader(): boolean {
    const header = chunks.take(HEADER_LENGTH);
    const reversed = Buffer.from(header.subarray(8, 56)).reverse();
    const incoming = createDecipheriv('aes-256-ctr', header.subarray(8, 40), header.subarray(40, 56));
    const outgoing = createCipheriv('aes-256-ctr', reversed.subarray(0, 32), reversed.subarray(32));
    decrypt = (bytes) => incoming.update(bytes);
    encrypt = (bytes) => outgoing.update(bytes);
    return decrypt(header).readUInt32LE(56) === ABRIDGED_TAG;
  }

  return {
    receive(bytes) {
      chunks.add(decrypt ? decrypt(bytes) : Buffer.from(bytes));
      if (!decrypt) {
        if (chunks.length < HEADER_LENGTH) return true;
        if (!readHeader()) return false;
        if (chunks.length) chunks.add(decrypt!(chunks.take(chunks.length)));
      }
      for (let packet = takePacket(chunks); packet; packet = takePacket(chunks)) onPacket(packet);
      return true;
    },

    encode(packet) {
      const words = packet.length >> 2;
      const prefix = words < 0x7f ? [words] : [0x7f, words & 0xff, (words >> 8) & 0xff, (words >> 16) & 0xff];
      const framed = Buffer.concat([Uint8Array.from(prefix), packet]);
      return encrypt ? encrypt(framed) : framed;
    },
  };
}

function takePacket(chunks: ChunkList): Buffer | undefined {
  const head = chunks.peek(4);
  if (!head.length) return undefined;
  const isLong = head[0] >= 0x7f;
  if (isLong && head.length < 4) return undefined;

  const prefix = isLong ? 4 : 1;
  const length = (isLong ? head.readUIntLE(1, 3) : head[0]) * 4;
  if (chunks.length < prefix + length) return undefined;
  chunks.take(prefix);
  return chunks.take(length);
}

/**
 * Collects bytes, and joins them only when a whole packet has arrived, since a part of a file comes in hundreds of
 * pieces.
 */
class ChunkList {
  private chunks: Buffer[] = [];
  length = 0;

  add(bytes: Buffer): void {
    if (!bytes.length) return;
    this.chunks.push(bytes);
    this.length += bytes.length;
  }

  peek(count: number): Buffer {
    if ((this.chunks[0]?.length ?? 0) >= count) return this.chunks[0].subarray(0, count);
    const first = this.take(Math.min(count, this.length));
    if (first.length) this.chunks.unshift(first);
    this.length += first.length;
    return first;
  }

  take(count: number): Buffer {
    const taken: Buffer[] = [];
    let missing = count;
    while (missing > 0) {
      const first = this.chunks[0];
      if (first.length <= missing) {
        taken.push(first);
        this.chunks.shift();
        missing -= first.length;
      } else {
        taken.push(first.subarray(0, missing));
        this.chunks[0] = first.subarray(missing);
        missing = 0;
      }
    }
    this.length -= count;
    return taken.length === 1 ? taken[0] : Buffer.concat(taken);
  }
}
