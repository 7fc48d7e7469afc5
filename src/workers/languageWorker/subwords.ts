type Options = {
  bucketCount: number;
  /** The shortest and the longest subword, in letters. */
  minLength: number;
  maxLength: number;
  /** The first row for subwords. It follows those of the words. */
  firstId: number;
  /** The new ids of the subwords that the model still contains, by their original ids. */
  prunedIds: ReadonlyMap<number, number>;
};

export const NO_WORD = -1;

const encoder = new TextEncoder();

/**
 * Returns a function that finds the ids of a word's subwords. With these, the
 * model can judge words that it doesn't contain.
 */
export function makeSubwordIds({ bucketCount, minLength, maxLength, firstId, prunedIds }: Options) {
  return (word: string) => {
    // Marks the start and the end of the word, so that subwords there differ from those in the middle.
    const letters = Array.from(`<${word}>`, (letter) => encoder.encode(letter));
    const ids: number[] = [];
    for (let start = 0; start < letters.length; start++) {
      let hash = HASH_START;
      for (let length = 1; length <= maxLength && start + length <= letters.length; length++) {
        hash = addToHash(hash, letters[start + length - 1]);
        const isMark = length === 1 && (start === 0 || start + length === letters.length);
        if (length < minLength || isMark) continue;
        const id = prunedIds.get((hash >>> 0) % bucketCount);
        if (id !== undefined) ids.push(firstId + id);
      }
    }
    return ids;
  };
}

const HASH_START = 2166136261;
const HASH_FACTOR = 16777619;

/** Adds the bytes as signed numbers, like fastText, whose subwords the model contains. */
function addToHash(hash: number, bytes: Uint8Array) {
  return new Int8Array(bytes.buffer, bytes.byteOffset, bytes.length).reduce(
    (current, byte) => Math.imul(current ^ byte, HASH_FACTOR),
    hash,
  );
}
