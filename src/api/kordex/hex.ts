/**
 * Converts bytes to lower-case hexadecimal text and back, with two digits for each byte, so 10
 * becomes “0a”.
 */
export function toHex(bytes: Uint8Array): string {
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
}

export function fromHex(text: string): Uint8Array<ArrayBuffer> {
  // Without this check `parseInt` would accept half-valid pairs, reading “1g” as 1. Capital
  // letters are allowed, and an empty text gives an empty array.
  if (text.length % 2 || /[^\da-f]/i.test(text)) throw new Error('Not a hexadecimal text');
  return Uint8Array.from({ length: text.length / 2 }, (_, i) => Number.parseInt(text.slice(i * 2, i * 2 + 2), 16));
}
