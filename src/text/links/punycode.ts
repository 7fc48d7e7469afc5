// The parameters of the punycode algorithm in RFC 3492.
const BASE = 36;
const MIN_THRESHOLD = 1;
const MAX_THRESHOLD = 26;
const SKEW = 38;
const DAMP = 700;
const INITIAL_BIAS = 72;
const INITIAL_CODE_POINT = 128;
const MAX_INTEGER = 2 ** 31 - 1;

/** Decodes a label of a host name, given without its "xn--". Throws if the label is invalid. */
export function decodePunycode(label: string) {
  // What precedes the last hyphen is plain text; the rest encodes the characters to insert.
  // `bcher-kva` gives `bcher` and `kva`.
  const basicLength = Math.max(label.lastIndexOf('-'), 0);
  const codePoints = Array.from(label.slice(0, basicLength), (character) => character.codePointAt(0)!);
  if (codePoints.some((codePoint) => codePoint >= INITIAL_CODE_POINT)) throw new RangeError('Not a basic character');

  let codePoint = INITIAL_CODE_POINT;
  let position = 0;
  let bias = INITIAL_BIAS;
  // Skips the hyphen only if plain characters precede it.
  let index = basicLength && basicLength + 1;
  while (index < label.length) {
    const oldPosition = position;
    let weight = 1;
    // A digit below its threshold ends the number. If the label ends first, `readDigit` gets
    // `undefined` and throws.
    for (let k = BASE; ; k += BASE) {
      const digit = readDigit(label[index++]);
      position = checkInteger(position + digit * weight);
      const threshold = Math.min(Math.max(k - bias, MIN_THRESHOLD), MAX_THRESHOLD);
      if (digit < threshold) break;
      weight = checkInteger(weight * (BASE - threshold));
    }

    const newLength = codePoints.length + 1;
    bias = adaptBias(position - oldPosition, newLength, oldPosition === 0);
    // One number holds both character and place: `kva` gives 745, and with 6 characters 745 / 6
    // adds 124 to 128, which is "ü" (252), while the remainder 1 puts it after the "b".
    codePoint = checkInteger(codePoint + Math.floor(position / newLength));
    // `String.fromCodePoint` would accept these values, so they are rejected here.
    if (codePoint >= 0xd800 && codePoint <= 0xdfff) throw new RangeError('Half a character');
    position %= newLength;
    // The next number counts from behind the inserted character.
    codePoints.splice(position++, 0, codePoint);
  }
  return String.fromCodePoint(...codePoints);
}

function readDigit(character = '') {
  if (/^[a-z]$/i.test(character)) return character.toLowerCase().charCodeAt(0) - 'a'.charCodeAt(0);
  if (/^\d$/.test(character)) return Number(character) + 26;
  throw new RangeError('Not a digit');
}

/**
 * The limit also keeps the products in `decodePunycode` exact, as they stay far below 2 ** 53.
 */
function checkInteger(value: number) {
  if (value > MAX_INTEGER) throw new RangeError('Too large a number');
  return value;
}

function adaptBias(distance: number, length: number, isFirst: boolean) {
  let delta = Math.floor(distance / (isFirst ? DAMP : 2));
  delta += Math.floor(delta / length);
  let k = 0;
  for (; delta > ((BASE - MIN_THRESHOLD) * MAX_THRESHOLD) / 2; k += BASE) {
    delta = Math.floor(delta / (BASE - MIN_THRESHOLD));
  }
  return k + Math.floor(((BASE - MIN_THRESHOLD + 1) * delta) / (delta + SKEW));
}
