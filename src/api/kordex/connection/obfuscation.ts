import { CtrCipher } from '../crypto/ctr';
import { type Random, realSurroundings } from '../surroundings';
import type { ByteSource } from './packetCodec';

const HEADER_BYTES = 64;

/** First words by which a server would take the stream for another protocol. */
const FORBIDDEN_STARTS = [
  [0x50, 0x56, 0x72, 0x47],
  [0x50, 0x4f, 0x53, 0x54],
  [0xee, 0xee, 0xee, 0xee],
  [0x47, 0x45, 0x54],
  [0xef],
];

type Stream = ByteSource & { write(bytes: Uint8Array): void };

/** Hides the protocol from simple filters: the stream looks random from its first byte. */
export class ObfuscatedIO implements ByteSource {
  /** Has to be written to the stream first, without encryption. */
  readonly header: Uint8Array;

  readonly #stream: Stream;

  readonly #encryptor: CtrCipher;

  readonly #decryptor: CtrCipher;

  #lastWrite = Promise.resolve();

  constructor(stream: Stream, codecTag: Uint8Array, surroundings: Random = realSurroundings) {
    this.#stream = stream;
    const header = drawHeader(surroundings);
    const reversed = header.slice(8, 56).reverse();
    this.#encryptor = new CtrCipher(header.slice(8, 40), header.slice(40, 56));
    this.#decryptor = new CtrCipher(reversed.slice(0, 32), reversed.slice(32));

    header.set(codecTag, 56);
    header.set(this.#encryptor.encrypt(header).subarray(56), 56);
    this.header = header;
  }

  /** Encrypts the bytes in place, so the caller must not use them again. They are sent in the order of the calls. */
  write(bytes: Uint8Array<ArrayBuffer>): Promise<void> {
    const earlier = this.#lastWrite;
    const encrypted = this.#encryptor.encryptLong(bytes);
    const write = async () => {
      await earlier.catch(() => undefined);
      this.#stream.write(await encrypted);
    };
    this.#lastWrite = write();
    return this.#lastWrite;
  }

  async readExactly(count: number): Promise<Uint8Array<ArrayBuffer>> {
    const bytes = await this.#stream.readExactly(count);
    // The platform's cipher would copy the bytes to new memory and return them later.
    return this.#decryptor.encrypt(bytes, bytes);
  }
}

function drawHeader({ randomBytes }: Random): Uint8Array<ArrayBuffer> {
  for (;;) {
    const header = randomBytes(HEADER_BYTES);
    const isMistakable = FORBIDDEN_STARTS.some((start) => start.every((byte, i) => header[i] === byte));
    if (!isMistakable && header.subarray(4, 8).some(Boolean)) return header;
  }
}
