import { readBigIntFromBuffer } from '../bytes';
import { InvalidDataError, TypeNotFoundError } from '../errors';
import { toHex } from '../hex';
import { FALSE_ID, TRUE_ID, tlobjects, VECTOR_ID } from './classes';
import { coreObjects } from './coreObjects';

// `ignoreBOM` keeps a byte order mark as part of the text.
const decoder = new TextDecoder('utf-8', { ignoreBOM: true });

const LONG_PREFIX = 254;
const LARGE_CONTENTS = 32 * 1024;
const SHOWN_BYTES = 32;

/** The fewest bytes that an element of a vector takes in a packet. */
const MIN_ELEMENT_SIZE = 4;

/** Estimated memory of values beside their contents, in bytes. */
const LIST_MEMORY = 48;
const LIST_ELEMENT_MEMORY = 8;
const LONG_MEMORY = 24;
const STRING_MEMORY = 32;
const BYTES_MEMORY = 240;

/**
 * Limits the memory that one packet can take. An empty object has 4 bytes in the packet but some hundred in memory, and
 * a few compressed bytes can unpack to gigabytes.
 */
export class ReadingLimits {
  private memory = 32 * 1024 * 1024;
  private depth = 100;

  claim(bytes: number): void {
    this.memory -= bytes;
    if (this.memory < 0) throw new InvalidDataError('A packet that would take up too much memory');
  }

  /** Nested objects take room on the stack, so their depth has a limit, too. */
  enter(): void {
    if (!this.depth) throw new InvalidDataError('Objects nested too deeply');
    this.depth--;
  }

  leave(): void {
    this.depth++;
  }
}

/** Reads the protocol's values from received bytes. For any bytes, each method returns a value or throws. */
export class BinaryReader {
  offset = 0;
  private view: DataView;
  private last?: Uint8Array;

  constructor(
    public stream: Uint8Array,
    readonly limits = new ReadingLimits(),
  ) {
    this.view = new DataView(stream.buffer, stream.byteOffset, stream.length);
  }

  readByte(): number {
    return this.view.getUint8(this.advance(1));
  }

  readInt(signed = true): number {
    const start = this.advance(4);
    return signed ? this.view.getInt32(start, true) : this.view.getUint32(start, true);
  }

  readLong(signed = true): bigint {
    this.limits.claim(LONG_MEMORY);
    const start = this.advance(8);
    return signed ? this.view.getBigInt64(start, true) : this.view.getBigUint64(start, true);
  }

  readLargeInt(bits: number, signed = true): bigint {
    return readBigIntFromBuffer(this.read(Math.floor(bits / 8)), true, signed);
  }

  readFloat(): number {
    return this.view.getFloat32(this.advance(4), true);
  }

  readDouble(): number {
    return this.view.getFloat64(this.advance(8), true);
  }

  /** Returns the next bytes without copying them. Without a `length`, returns all that are left. */
  read(length = -1): Uint8Array {
    const end = length < 0 ? this.stream.length : this.offset + length;
    const chunk = this.stream.subarray(this.offset, end);
    this.offset = end;
    if (length >= 0 && chunk.length !== length) {
      throw new InvalidDataError(
        `No more data left to read (need ${length}, got ${chunk.length}: ${describe(chunk)}); last read ${describe(this.last)}`,
      );
    }
    this.last = chunk;
    return chunk;
  }

  getBuffer(): Uint8Array {
    return this.stream;
  }

  close(): void {
    this.stream = new Uint8Array();
    this.view = new DataView(this.stream.buffer);
    this.last = undefined;
  }

  tellPosition(): number {
    return this.offset;
  }

  setPosition(position: number): void {
    this.offset = position;
  }

  seek(delta: number): void {
    this.offset += delta;
  }

  /**
   * Returns the bytes in memory of their own, so that passing their buffer to another thread doesn't
   * pass the rest of the packet. Only large contents share the packet's memory: they are parts of files
   * and get copied when the file is put together.
   */
  tgReadBytes(): Uint8Array<ArrayBuffer> {
    const contents = this.readContents();
    this.limits.claim(BYTES_MEMORY + contents.length);
    return (contents.length < LARGE_CONTENTS ? contents.slice() : contents) as Uint8Array<ArrayBuffer>;
  }

  tgReadString(): string {
    const contents = this.readContents();
    this.limits.claim(STRING_MEMORY + 2 * contents.length);
    return decoder.decode(contents);
  }

  tgReadBool(): boolean {
    const word = this.readInt(false);
    if (word === TRUE_ID) return true;
    if (word === FALSE_ID) return false;
    throw new InvalidDataError(`Invalid boolean code ${word.toString(16)}`);
  }

  /** Reads an object of the schema, a core object, a boolean or a list. */
  tgReadObject(): unknown {
    this.limits.enter();
    try {
      return this.readBoxed();
    } finally {
      this.limits.leave();
    }
  }

  tgReadVector(): unknown[] {
    if (this.readInt(false) !== VECTOR_ID) throw new InvalidDataError('Invalid constructor code, vector was expected');
    return this.readElements(readObject);
  }

  /** Reads a vector, which begins with the number of its elements. */
  readElements<Element>(readElement: (reader: BinaryReader) => Element): Element[] {
    const count = Math.max(0, this.readInt());
    if (count * MIN_ELEMENT_SIZE > this.stream.length - this.offset) {
      throw new InvalidDataError(`A vector of ${count} elements does not fit into the rest of the data`);
    }
    this.limits.claim(LIST_MEMORY + count * LIST_ELEMENT_MEMORY);
    const elements: Element[] = [];
    for (let i = 0; i < count; i++) elements.push(readElement(this));
    return elements;
  }

  private readBoxed(): unknown {
    const constructorId = this.readInt(false);
    const found = tlobjects.get(constructorId);
    if (found) return found.fromReader(this);
    if (constructorId === TRUE_ID) return true;
    if (constructorId === FALSE_ID) return false;
    if (constructorId === VECTOR_ID) return this.readElements(readObject);
    const core = coreObjects.get(constructorId);
    if (core) return core.fromReader(this);

    this.seek(-4);
    throw new TypeNotFoundError(constructorId, this.stream.subarray(this.offset));
  }

  private readContents(): Uint8Array {
    const first = this.readByte();
    const isLong = first === LONG_PREFIX;
    const length = isLong ? this.readByte() | (this.readByte() << 8) | (this.readByte() << 16) : first;
    const contents = this.read(length);
    const padding = -(length + (isLong ? 0 : 1)) & 3;
    if (padding) this.read(padding);
    return contents;
  }

  private advance(count: number): number {
    const start = this.offset;
    if (start < 0 || start + count > this.stream.length) {
      throw new InvalidDataError(`No more data left to read (need ${count}, got ${this.stream.length - start})`);
    }
    this.offset = start + count;
    return start;
  }
}

function readObject(reader: BinaryReader): unknown {
  return reader.tgReadObject();
}

function describe(bytes?: Uint8Array): string {
  if (!bytes) return 'nothing';
  const shown = toHex(bytes.subarray(0, SHOWN_BYTES));
  return bytes.length > SHOWN_BYTES ? `${shown}…` : shown;
}
