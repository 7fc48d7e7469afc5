/** Keeps what waits for its turn in order. Of equals, the one that came first goes first. */
export class SortedUpdateQueue<Item> {
  #items: Item[] = [];

  /** Where the queue begins: taking an item off the front must not move all the others. */
  #start = 0;

  readonly #compare: (a: Item, b: Item) => number;

  constructor(compare: (a: Item, b: Item) => number) {
    this.#compare = compare;
  }

  get size() {
    return this.#items.length - this.#start;
  }

  get first(): Item | undefined {
    return this.#items[this.#start];
  }

  add(item: Item) {
    let low = this.#start;
    let high = this.#items.length;
    while (low < high) {
      const middle = (low + high) >> 1;
      if (this.#compare(item, this.#items[middle]) < 0) high = middle;
      else low = middle + 1;
    }
    this.#items.splice(low, 0, item);
  }

  pop(): Item | undefined {
    const item = this.first;
    if (this.size) this.#start++;
    if (this.#start * 2 > this.#items.length) {
      this.#items = this.#items.slice(this.#start);
      this.#start = 0;
    }
    return item;
  }
}
