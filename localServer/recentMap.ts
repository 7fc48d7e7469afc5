/** Forgets the oldest entries, so that a server that runs for weeks does not grow. */
export class RecentMap<Key, Value> {
  private entries = new Map<Key, Value>();

  constructor(private limit: number) {}

  get(key: Key): Value | undefined {
    return this.entries.get(key);
  }

  delete(key: Key): void {
    this.entries.delete(key);
  }

  set(key: Key, value: Value): void {
    this.entries.set(key, value);
    if (this.entries.size > this.limit) this.entries.delete(this.entries.keys().next().value!);
  }
}
