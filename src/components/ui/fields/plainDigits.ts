const DIGIT = /\p{Nd}/u;
/** Keyboards with wide digits have a wide plus sign, too. */
const OTHER_SIGNS = /(?![0-9])\p{Nd}|＋/gu;

/** Returns the text with the digits of all scripts as 0 to 9. */
export function toPlainDigits(text: string) {
  return text.replace(OTHER_SIGNS, (digit) => {
    const plain = digit.normalize('NFKC');
    if (plain !== digit) return plain;
    // The ten digits of a script follow each other, and other characters are around them.
    const code = digit.codePointAt(0)!;
    let value = 0;
    while (DIGIT.test(String.fromCodePoint(code - value - 1))) value++;
    return String(value);
  });
}

/** Makes the digits of other keyboards readable for everything that expects a number. */
export function showPlainDigits(input: HTMLInputElement) {
  const { value, selectionEnd } = input;
  const plain = toPlainDigits(value);
  if (plain === value) return;
  input.value = plain;
  input.setSelectionRange(selectionEnd, selectionEnd);
}
