type Options = {
  bucketCount: number;
  /** In letters. */
  minLength: number;
  maxLength: number;
  /** The rows of the parts stand behind those of the words. */
  firstId: number;
  /** The rows that are left, by the numbers that they had. */
  prunedIds: ReadonlyMap<number, number>;
};

export const NO_WORD = -1;

const encoder = new TextEncoder();

/** Finds the rows for the parts of a word. They tell the language of words that the model has never seen. */
export function makeSubwordIds({ bucketCount, minLength, maxLength, firstId, prunedIds }: Options) {
  return (word: string) => {
    // The marks tell a beginning and an end from what stands within.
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

/** The bytes count as numbers with a sign. */
function addToHash(hash: number, bytes: Uint8Array) {
  return new Int8Array(bytes.buffer, bytes.byteOffset, bytes.length).reduce(
    (current, byte) => Math.imul(current ^ byte, HASH_FACTOR),
    hash,
  );
}
