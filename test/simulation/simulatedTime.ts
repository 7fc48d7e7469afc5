type Timer = { at: number; order: number; run: () => void };

const START = Date.UTC(2027, 0, 1);

/**
 * The largest number of steps of a run. Without a limit, two ends that answer each other at once and forever would
 * never end.
 */
const MAX_STEPS = 100_000;

/** A clock that jumps from one timer to the next, so that hours pass in moments and always in the same order. */
export class SimulatedTime {
  #now = START;

  #order = 0;

  /** A binary heap with the next timer first. */
  readonly #timers: Timer[] = [];

  readonly now = () => this.#now;

  readonly setTimer = (run: () => void, ms: number): (() => void) => {
    const timer: Timer = { at: this.#now + Math.max(0, ms), order: this.#order++, run };
    this.#timers.push(timer);
    this.#rise(this.#timers.length - 1);
    return () => {
      timer.run = () => undefined;
    };
  };

  /** Returns false if the condition has not become true within the time or the number of steps. */
  async runUntil(isDone: () => boolean, maxMs: number): Promise<boolean> {
    const end = this.#now + maxMs;
    for (let step = 0; step < MAX_STEPS; step++) {
      await settle();
      if (isDone()) return true;
      const next = this.#timers[0];
      if (!next || next.at > end) {
        this.#now = end;
        return false;
      }
      this.#takeFirst();
      this.#now = Math.max(this.#now, next.at);
      next.run();
    }
    return false;
  }

  async pass(ms: number): Promise<void> {
    await this.runUntil(() => false, ms);
  }

  #takeFirst() {
    const last = this.#timers.pop()!;
    if (!this.#timers.length) return;
    this.#timers[0] = last;
    this.#sink(0);
  }

  #rise(index: number) {
    const parent = (index - 1) >> 1;
    if (index && this.#isBefore(index, parent)) {
      this.#swap(index, parent);
      this.#rise(parent);
    }
  }

  #sink(index: number) {
    const [left, right] = [2 * index + 1, 2 * index + 2];
    let first = index;
    if (left < this.#timers.length && this.#isBefore(left, first)) first = left;
    if (right < this.#timers.length && this.#isBefore(right, first)) first = right;
    if (first !== index) {
      this.#swap(index, first);
      this.#sink(first);
    }
  }

  #isBefore(a: number, b: number) {
    const [first, second] = [this.#timers[a], this.#timers[b]];
    return first.at - second.at < 0 || (first.at === second.at && first.order < second.order);
  }

  #swap(a: number, b: number) {
    [this.#timers[a], this.#timers[b]] = [this.#timers[b], this.#timers[a]];
  }
}

/** Waits until all code has run that only waits for promises. */
const settle = () => new Promise<void>((resolve) => setImmediate(resolve));

/** Random numbers that can be repeated: the same seed always gives the same ones. */
export class SeededRandom {
  #state: number;

  constructor(seed: number) {
    this.#state = seed;
  }

  /** Returns a number from 0 to below 1. */
  readonly next = (): number => {
    this.#state = (this.#state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(this.#state ^ (this.#state >>> 15), 1 | this.#state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };

  happens(probability: number): boolean {
    return this.next() < probability;
  }

  between(min: number, max: number): number {
    return min + this.next() * (max - min);
  }

  /** Returns a whole number from 0 to below the limit. */
  readonly below = (limit: number): number => Math.floor(this.next() * limit);

  pick<Item>(items: readonly Item[]): Item {
    return items[this.below(items.length)];
  }

  readonly bytes = (count: number): Uint8Array<ArrayBuffer> =>
    Uint8Array.from({ length: count }, () => this.next() * 256);
}
