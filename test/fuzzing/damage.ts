/*
 * Makes bad input for the fuzz tests out of good input. Bytes are damaged in place or by splicing,
 * nested values are damaged on the way down, and text is put together from given pieces. Every
 * choice comes from the `SeededRandom` that the caller passes in.
 */
import type { SeededRandom } from '../simulation/simulatedTime';

/**
 * All of these survive `JSON.stringify` unchanged, unlike `undefined` or `Infinity`. The arrays
 * and objects are shared between results, so callers must not change them.
 */
const EXTREME_VALUES = [null, true, '', 'x', -1, 0, 1e-308, 1e308, [], {}, [[]], { k: 1e9 }];

/** Changes, removes, doubles and swaps some of the bytes. */
export function damageBytes(bytes: Uint8Array<ArrayBuffer>, random: SeededRandom, words: readonly Uint8Array[] = []) {
  // The copy protects the caller's array, because a round below can write into `result` directly.
  let result = bytes.slice();
  for (let count = 1 + random.below(4); count; count--) {
    const place = random.below(result.length + 1);
    const piece = result.subarray(random.below(result.length + 1)).subarray(0, random.below(40));
    const inserted = words.length && random.happens(0.5) ? random.pick(words) : piece;
    // Removing as much as is inserted overwrites in place and keeps later offsets. Removing 0 only
    // inserts. With `place` 8, four inserted bytes and a count of 4, bytes 8 to 11 are replaced.
    const removedCount = random.pick([0, 4, inserted.length, random.below(result.length + 1)]);
    if (random.happens(0.3) && result.length) result[random.below(result.length)] = random.below(256);
    else result = Uint8Array.of(...result.subarray(0, place), ...inserted, ...result.subarray(place + removedCount));
  }
  return result;
}

/** Replaces some values at any depth with extreme ones. */
export function damageValues(value: unknown, random: SeededRandom, chance: number): unknown {
  if (random.happens(chance)) return random.pick(EXTREME_VALUES);
  if (Array.isArray(value)) {
    const items = value.map((item) => damageValues(item, random, chance));
    return random.happens(chance) ? [...items, ...items] : items;
  }
  if (!value || typeof value !== 'object') return value;
  return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, damageValues(item, random, chance)]));
}

/** Joins random pieces of text, and repeats some of them many times. */
export function joinPieces(pieces: readonly string[], random: SeededRandom, maxCount: number) {
  const chosen = Array.from({ length: 1 + random.below(maxCount) }, () =>
    random.pick(pieces).repeat(random.happens(0.05) ? random.below(200) : 1),
  );
  return chosen.join('');
}
