const ROUNDS = 14;
const KEY_WORDS = 8;

const substitutes = new Uint8Array(256);
// Signed words throughout: unsigned ones above 2^31 would turn into floating point numbers.

/** One table for each row of the state: the inverse substitution and column mixing of a byte in one look-up. */
const tables = [new Int32Array(256), new Int32Array(256), new Int32Array(256), new Int32Array(256)];
const inverses = new Uint8Array(256);
fillTables();

/**
 * The inverse of the AES-256 block function over little-endian words. Node offers it only by call,
 * which costs more than the block itself where every block needs the one before.
 * Gives the words of the block into `state`.
 */
export function createBlockDecryption(key: Uint8Array): (state: Int32Array) => void {
  const keys = inverseRoundKeys(key);
  const [t0, t1, t2, t3] = tables;

  return (state) => {
    let a = state[0] ^ keys[0];
    let b = state[1] ^ keys[1];
    let c = state[2] ^ keys[2];
    let d = state[3] ^ keys[3];
    let k = 4;
    for (let round = 1; round < ROUNDS; round++) {
      const e = t0[a & 255] ^ t1[(d >>> 8) & 255] ^ t2[(c >>> 16) & 255] ^ t3[b >>> 24] ^ keys[k];
      const f = t0[b & 255] ^ t1[(a >>> 8) & 255] ^ t2[(d >>> 16) & 255] ^ t3[c >>> 24] ^ keys[k + 1];
      const g = t0[c & 255] ^ t1[(b >>> 8) & 255] ^ t2[(a >>> 16) & 255] ^ t3[d >>> 24] ^ keys[k + 2];
      d = t0[d & 255] ^ t1[(c >>> 8) & 255] ^ t2[(b >>> 16) & 255] ^ t3[a >>> 24] ^ keys[k + 3];
      a = e;
      b = f;
      c = g;
      k += 4;
    }
    state[0] = lastRound(a, d, c, b) ^ keys[k];
    state[1] = lastRound(b, a, d, c) ^ keys[k + 1];
    state[2] = lastRound(c, b, a, d) ^ keys[k + 2];
    state[3] = lastRound(d, c, b, a) ^ keys[k + 3];
  };
}

function lastRound(a: number, b: number, c: number, d: number): number {
  return (
    inverses[a & 255] |
    (inverses[(b >>> 8) & 255] << 8) |
    (inverses[(c >>> 16) & 255] << 16) |
    (inverses[d >>> 24] << 24)
  );
}

function inverseRoundKeys(key: Uint8Array): Int32Array {
  const words = new Int32Array(4 * (ROUNDS + 1));
  words.set(new Int32Array(Uint8Array.from(key).buffer));
  let constant = 1;
  for (let i = KEY_WORDS; i < words.length; i++) {
    let word = words[i - 1];
    if (i % KEY_WORDS === 0) {
      word = substitute((word >>> 8) | (word << 24)) ^ constant;
      constant <<= 1;
    } else if (i % KEY_WORDS === 4) {
      word = substitute(word);
    }
    words[i] = words[i - KEY_WORDS] ^ word;
  }

  const inverse = new Int32Array(words.length);
  for (let round = 0; round <= ROUNDS; round++) {
    for (let column = 0; column < 4; column++) {
      const word = words[4 * (ROUNDS - round) + column];
      inverse[4 * round + column] = round % ROUNDS ? unmix(word) : word;
    }
  }
  return inverse;
}

function substitute(word: number): number {
  return (
    substitutes[word & 255] |
    (substitutes[(word >>> 8) & 255] << 8) |
    (substitutes[(word >>> 16) & 255] << 16) |
    (substitutes[word >>> 24] << 24)
  );
}

function unmix(word: number): number {
  const [t0, t1, t2, t3] = tables;
  const s = substitutes;
  return t0[s[word & 255]] ^ t1[s[(word >>> 8) & 255]] ^ t2[s[(word >>> 16) & 255]] ^ t3[s[word >>> 24]];
}

function fillTables(): void {
  // Walks through all non-zero field elements with a generator and its inverse side by side.
  let element = 1;
  let inverse = 1;
  do {
    element ^= double(element);
    inverse ^= inverse << 1;
    inverse ^= inverse << 2;
    inverse ^= inverse << 4;
    inverse &= 255;
    if (inverse & 0x80) inverse ^= 0x09;
    const spread = inverse * 0x101;
    const value = (inverse ^ (spread >> 7) ^ (spread >> 6) ^ (spread >> 5) ^ (spread >> 4) ^ 0x63) & 255;
    substitutes[element] = value;
  } while (element !== 1);
  substitutes[0] = 0x63;

  for (let byte = 0; byte < 256; byte++) inverses[substitutes[byte]] = byte;
  for (let byte = 0; byte < 256; byte++) {
    const s = inverses[byte];
    const s2 = double(s);
    const s4 = double(s2);
    const s8 = double(s4);
    const s9 = s8 ^ s;
    const word = (s8 ^ s4 ^ s2) | (s9 << 8) | ((s9 ^ s4) << 16) | ((s9 ^ s2) << 24);
    tables.forEach((table, row) => {
      table[byte] = row ? (word << (8 * row)) | (word >>> (32 - 8 * row)) : word;
    });
  }
}

/** Multiplication by two in the field of the cipher. */
function double(value: number): number {
  return ((value << 1) ^ (value & 0x80 ? 0x1b : 0)) & 255;
}
