type Entry<T> = { value: T; onStored: () => void };

/** Passes values from one loop to another, one at a time: `push` waits while the last value has not been taken. */
export class AsyncQueue<T> {
  /** The first entry is ready to be taken. The others wait in `push`. */
  readonly #entries: Entry<T>[] = [];

  readonly #takers: ((value: T) => void)[] = [];

  get isEmpty() {
    return !this.#entries.length;
  }

  push(value: T): Promise<void> {
    return new Promise((onStored) => {
      this.#entries.push({ value, onStored });
      if (this.#entries.length === 1) onStored();
      this.#handOver();
    });
  }

  pop(): Promise<T> {
    return new Promise((take) => {
      this.#takers.push(take);
      this.#handOver();
    });
  }

  #handOver() {
    while (this.#entries.length && this.#takers.length) {
      const take = this.#takers.shift()!;
      take(this.#entries.shift()!.value);
      this.#entries[0]?.onStored();
    }
  }
}
