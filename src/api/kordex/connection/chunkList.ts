/** Received bytes in arrival order. Joins chunks only where a read crosses them. */
export class ChunkList {
  readonly #chunks: Uint8Array<ArrayBuffer>[] = [];

  #length = 0;

  get length() {
    return this.#length;
  }

  append(chunk: Uint8Array<ArrayBuffer>) {
    if (!chunk.length) return;
    this.#chunks.push(chunk);
    this.#length += chunk.length;
  }

  /** Takes the next `count` bytes out of the list, which must have as many. They belong to the caller. */
  take(count: number): Uint8Array<ArrayBuffer> {
    if (!count) return new Uint8Array();
    if (this.#chunks[0].length >= count) return this.#takeFromFirst(count);

    const joined = new Uint8Array(count);
    for (let filled = 0; filled < count; ) {
      const piece = this.#takeFromFirst(Math.min(this.#chunks[0].length, count - filled));
      joined.set(piece, filled);
      filled += piece.length;
    }
    return joined;
  }

  #takeFromFirst(count: number): Uint8Array<ArrayBuffer> {
    const chunk = this.#chunks[0];
    if (count === chunk.length) this.#chunks.shift();
    else this.#chunks[0] = chunk.subarray(count);
    this.#length -= count;
    return chunk.subarray(0, count);
  }
}
