/** Writes a formatted number into the field, and keeps the caret behind the same digit. */
export function showNumber(input: HTMLInputElement, number: string) {
  const { value, selectionEnd } = input;
  if (value === number) return;

  const caret = selectionEnd ?? value.length;
  input.value = number;
  if (caret < value.length) {
    const position = findEndOfDigits(number, countDigits(value.slice(0, caret)));
    input.setSelectionRange(position, position);
  }
}

export function countDigits(text: string) {
  return text.replace(/\D/g, '').length;
}

function findEndOfDigits(text: string, digitCount: number) {
  let end = 0;
  while (countDigits(text.slice(0, end)) < digitCount) end++;
  return end;
}
