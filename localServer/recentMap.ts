/** Forgets the oldest entries, so that a server that runs for weeks does not grow. */
export class RecentMap<Key, Value> extends Map<Key, Value> {
  constructor(private limit: number) {
    super();
  }

  override set(key: Key, value: Value): this {
    super.set(key, value);
    if (this.size > this.limit) this.delete(this.keys().next().value!);
    return this;
  }
}
