/** Received bytes in arrival order. Joins chunks only where a read crosses them. */
export class ChunkList {
  readonly #chunks: Uint8Array<ArrayBuffer>[] = [];

  #first = 0;

  #firstOffset = 0;

  #length = 0;

  get length() {
    return this.#length;
  }

  append(chunk: Uint8Array<ArrayBuffer>) {
    if (!chunk.length) return;
    this.#chunks.push(chunk);
    this.#length += chunk.length;
  }

  /** The next bytes, which belong to the caller from now on. There must be as many. */
  take(count: number): Uint8Array<ArrayBuffer> {
    if (!count) return new Uint8Array();
    const first = this.#chunks[this.#first];
    if (first.length - this.#firstOffset >= count) return this.#takeFromFirst(count);

    const joined = new Uint8Array(count);
    let filled = 0;
    while (filled < count) {
      const available = this.#chunks[this.#first].length - this.#firstOffset;
      const piece = this.#takeFromFirst(Math.min(available, count - filled));
      joined.set(piece, filled);
      filled += piece.length;
    }
    return joined;
  }

  #takeFromFirst(count: number): Uint8Array<ArrayBuffer> {
    const chunk = this.#chunks[this.#first];
    const end = this.#firstOffset + count;
    const piece = chunk.subarray(this.#firstOffset, end);
    this.#length -= count;
    if (end < chunk.length) {
      this.#firstOffset = end;
      return piece;
    }
    this.#firstOffset = 0;
    this.#first++;
    if (this.#first === this.#chunks.length || this.#first > 1000) {
      this.#chunks.splice(0, this.#first);
      this.#first = 0;
    }
    return piece;
  }
}
