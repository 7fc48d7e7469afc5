/** A map that forgets its oldest entries, so that it doesn't grow while the server runs for weeks. */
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
