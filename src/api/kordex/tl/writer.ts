const encoder = new TextEncoder();

const INITIAL_CAPACITY = 256;
const LONG_PREFIX = 254;
const MAX_BYTES_LENGTH = 0xffffff;

/** The types that a number may be given in. Numbers from URLs and stored records are texts. */
export type Numeric = number | bigint | string | undefined;

/** Writes outgoing messages to one piece of memory that grows. */
export class BinaryWriter {
  private bytes: Uint8Array<ArrayBuffer>;
  private view: DataView<ArrayBuffer>;
  private length = 0;

  /** If `capacity` is large enough from the start, the written bytes never have to be moved. */
  constructor(initial?: Uint8Array, capacity = INITIAL_CAPACITY) {
    this.bytes = new Uint8Array(Math.max(capacity, initial?.length ?? 0));
    this.view = new DataView(this.bytes.buffer);
    if (initial) this.write(initial);
  }

  write(bytes: Uint8Array): void {
    const start = this.advance(bytes.length);
    this.bytes.set(bytes, start);
  }

  writeInt(value: Numeric): void {
    const start = this.advance(4);
    this.view.setInt32(start, Number(value ?? 0), true);
  }

  writeLong(value: Numeric): void {
    const start = this.advance(8);
    this.view.setBigInt64(start, BigInt(value ?? 0), true);
  }

  /** Writes a number of several 64-bit words as two's complement, the least significant byte first. */
  writeLargeInt(value: Numeric, bits: number): void {
    let rest = BigInt(value ?? 0);
    for (let written = 0; written < bits; written += 64) {
      this.writeLong(rest);
      rest >>= 64n;
    }
  }

  writeDouble(value: Numeric): void {
    const start = this.advance(8);
    this.view.setFloat64(start, Number(value ?? 0), true);
  }

  /** Writes the length, the contents, and zeros up to the next whole word. */
  writeBytes(value: Uint8Array | string): void {
    if (typeof value !== 'string' && !(value instanceof Uint8Array)) {
      throw new TypeError(`Bytes or str expected, not ${typeNameOf(value)}`);
    }
    const bytes = typeof value === 'string' ? encoder.encode(value) : value;
    const { length } = bytes;
    if (length > MAX_BYTES_LENGTH) throw new RangeError(`${length} bytes do not fit into one byte string`);

    const prefixLength = length < LONG_PREFIX ? 1 : 4;
    const start = this.advance(Math.ceil((prefixLength + length) / 4) * 4);
    if (prefixLength === 1) this.bytes[start] = length;
    else this.view.setUint32(start, (length << 8) | LONG_PREFIX, true);
    this.bytes.set(bytes, start + prefixLength);
  }

  /** Returns everything written so far. Later writes don't change it. */
  getValue(): Uint8Array<ArrayBuffer> {
    return this.bytes.subarray(0, this.length);
  }

  /** Makes room for `count` bytes and returns where it begins. May replace `bytes` and `view`: read them afterwards. */
  private advance(count: number): number {
    const start = this.length;
    this.length += count;
    if (this.length > this.bytes.length) {
      const grown = new Uint8Array(Math.max(this.length, this.bytes.length * 2));
      grown.set(this.bytes.subarray(0, start));
      this.bytes = grown;
      this.view = new DataView(grown.buffer);
    }
    return start;
  }
}

/** Returns a byte string or text in the form that is sent. */
export function serializeBytes(value: Uint8Array | string): Uint8Array<ArrayBuffer> {
  const writer = new BinaryWriter();
  writer.writeBytes(value);
  return writer.getValue();
}

function typeNameOf(value: unknown): string {
  return value instanceof Object ? value.constructor.name : typeof value;
}
