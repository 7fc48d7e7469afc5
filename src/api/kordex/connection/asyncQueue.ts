type Entry<T> = { value: T; onStored: () => void };

/** A slot for one value between two loops: the giver waits while the last value is still there. */
export class AsyncQueue<T> {
  /** The first is in the slot, the others wait for it. */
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
