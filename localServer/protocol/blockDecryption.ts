const ROUNDS = 14;
const KEY_WORDS = 8;

/** Positions in `words`. Before them stand four tables with 256 words, one for each row of the cipher's state. */
const LAST_TABLE = 1024;
const KEYS = 1280;
const LAST_KEYS = KEYS + 4 * ROUNDS;

/**
 * Tables and keys share one array of fixed length, so that the engine needs no bounds checks, which saves a third of
 * the time. The words are signed, since unsigned ones above 2^31 would become floating point numbers.
 */
const words = new Int32Array(2048);

const substitutes = new Uint8Array(256);
fillTables();

/**
 * Decrypts AES-256 in infinite garble extension. Each block needs the plain text of the one before it, so Node's own
 * modes can't decrypt the whole buffer in one call. `chain` holds what comes before the first block: an encrypted
 * block, then a plain one.
 */
export function decryptWords(key: Uint8Array, chain: Int32Array, source: Int32Array, target: Int32Array): void {
  words.set(inverseRoundKeys(key), KEYS);
  let [c0, c1, c2, c3, p0, p1, p2, p3] = chain;
  for (let i = 0; i < source.length; i += 4) {
    let a = source[i] ^ p0 ^ words[KEYS];
    let b = source[i + 1] ^ p1 ^ words[KEYS + 1];
    let c = source[i + 2] ^ p2 ^ words[KEYS + 2];
    let d = source[i + 3] ^ p3 ^ words[KEYS + 3];
    for (let k = KEYS + 4; k < LAST_KEYS; k += 4) {
      const e = mix(a, d, c, b) ^ words[k];
      const f = mix(b, a, d, c) ^ words[k + 1];
      const g = mix(c, b, a, d) ^ words[k + 2];
      d = mix(d, c, b, a) ^ words[k + 3];
      a = e;
      b = f;
      c = g;
    }
    p0 = c0 ^ substituteBack(a, d, c, b) ^ words[LAST_KEYS];
    p1 = c1 ^ substituteBack(b, a, d, c) ^ words[LAST_KEYS + 1];
    p2 = c2 ^ substituteBack(c, b, a, d) ^ words[LAST_KEYS + 2];
    p3 = c3 ^ substituteBack(d, c, b, a) ^ words[LAST_KEYS + 3];
    c0 = source[i];
    c1 = source[i + 1];
    c2 = source[i + 2];
    c3 = source[i + 3];
    target[i] = p0;
    target[i + 1] = p1;
    target[i + 2] = p2;
    target[i + 3] = p3;
  }
}

/** Undoes substitution and column mixing with one look-up for each byte. */
function mix(a: number, b: number, c: number, d: number): number {
  return words[a & 255] ^ words[256 | ((b >>> 8) & 255)] ^ words[512 | ((c >>> 16) & 255)] ^ words[768 | (d >>> 24)];
}

/** Undoes only the substitution, since the last round mixes no columns. */
function substituteBack(a: number, b: number, c: number, d: number): number {
  return (
    words[LAST_TABLE | (a & 255)] |
    (words[LAST_TABLE | ((b >>> 8) & 255)] << 8) |
    (words[LAST_TABLE | ((c >>> 16) & 255)] << 16) |
    (words[LAST_TABLE | (d >>> 24)] << 24)
  );
}

function inverseRoundKeys(key: Uint8Array): Int32Array {
  const keys = new Int32Array(4 * (ROUNDS + 1));
  keys.set(new Int32Array(Uint8Array.from(key).buffer));
  let constant = 1;
  for (let i = KEY_WORDS; i < keys.length; i++) {
    let word = keys[i - 1];
    if (i % KEY_WORDS === 0) {
      word = substitute((word >>> 8) | (word << 24)) ^ constant;
      constant <<= 1;
    } else if (i % KEY_WORDS === 4) {
      word = substitute(word);
    }
    keys[i] = keys[i - KEY_WORDS] ^ word;
  }

  const inverse = new Int32Array(keys.length);
  for (let round = 0; round <= ROUNDS; round++) {
    for (let column = 0; column < 4; column++) {
      const word = keys[4 * (ROUNDS - round) + column];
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
  const substituted = substitute(word);
  return mix(substituted, substituted, substituted, substituted);
}

function fillTables(): void {
  // Visits all field elements but zero, each together with its inverse.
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

  for (let byte = 0; byte < 256; byte++) words[LAST_TABLE + substitutes[byte]] = byte;
  for (let byte = 0; byte < 256; byte++) {
    const s = words[LAST_TABLE + byte];
    const s2 = double(s);
    const s4 = double(s2);
    const s8 = double(s4);
    const s9 = s8 ^ s;
    const word = (s8 ^ s4 ^ s2) | (s9 << 8) | ((s9 ^ s4) << 16) | ((s9 ^ s2) << 24);
    for (let row = 0; row < 4; row++) {
      words[256 * row + byte] = row ? (word << (8 * row)) | (word >>> (32 - 8 * row)) : word;
    }
  }
}

/** Multiplies by two in the finite field of the cipher. */
function double(value: number): number {
  return ((value << 1) ^ (value & 0x80 ? 0x1b : 0)) & 255;
}
