import { allocateForCounter } from '../crypto/ctr';
import { InvalidDataError } from '../errors';

/** Far above the largest packets of the servers, which carry a part of a file. */
const MAX_PACKET_BYTES = 8 * 1024 * 1024;

export function checkPacketSize(size: number) {
  if (size > MAX_PACKET_BYTES) throw new InvalidDataError(`A packet of ${size} bytes`);
}

/** What a codec reads from. It returns exactly as many bytes as requested. */
export type ByteSource = { readExactly(count: number): Promise<Uint8Array<ArrayBuffer>> };

/** Marks the borders of packets within a stream of bytes. */
export abstract class PacketCodec {
  /** Tells the server, at the start of a plain stream, which codec follows. */
  readonly tag?: Uint8Array;

  /** Tells the server the codec in the header of an obfuscated stream. */
  readonly obfuscateTag?: Uint8Array;

  encodePacket(_packet: Uint8Array): Uint8Array<ArrayBuffer> {
    throw new Error('Not Implemented');
  }

  readPacket(_source: ByteSource): Promise<Uint8Array<ArrayBuffer>> {
    throw new Error('Not Implemented');
  }
}

const LONG_LENGTH_MARK = 0x7f;

/** Lengths are counted in words of 4 bytes: one byte for short packets, a mark and three bytes for others. */
export class AbridgedPacketCodec extends PacketCodec {
  override readonly tag = Uint8Array.of(0xef);

  override readonly obfuscateTag = Uint8Array.of(0xef, 0xef, 0xef, 0xef);

  override encodePacket(packet: Uint8Array): Uint8Array<ArrayBuffer> {
    const words = packet.length >> 2;
    const prefix =
      words < LONG_LENGTH_MARK ? [words] : [LONG_LENGTH_MARK, words & 0xff, (words >> 8) & 0xff, words >> 16];
    const encoded = allocateForCounter(prefix.length + packet.length);
    encoded.set(prefix);
    encoded.set(packet, prefix.length);
    return encoded;
  }

  override async readPacket(source: ByteSource): Promise<Uint8Array<ArrayBuffer>> {
    let [words] = await source.readExactly(1);
    if (words >= LONG_LENGTH_MARK) {
      const [low, middle, high] = await source.readExactly(3);
      words = low + (middle << 8) + (high << 16);
    }
    checkPacketSize(words * 4);
    return source.readExactly(words * 4);
  }
}
