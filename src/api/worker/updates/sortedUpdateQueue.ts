/** Keeps updates sorted until they can be processed. Equal ones stay in the order of their arrival. */
export class SortedUpdateQueue<Item> {
  #items: Item[] = [];

  /** Index of the first item. Removing an item only moves this index, not all other items. */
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
