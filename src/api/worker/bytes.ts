// The bytes are passed as arguments in pieces, since a whole photo would overflow the stack.
const CHUNK_SIZE = 0x2000;

/** Turns bytes into a text with one character per byte. Records contain byte strings in this form. */
export function bytesToText(bytes: Uint8Array): string {
  let text = '';
  for (let start = 0; start < bytes.length; start += CHUNK_SIZE) {
    text += String.fromCharCode(...bytes.subarray(start, start + CHUNK_SIZE));
  }
  return text;
}

export function textToBytes(text: string): Uint8Array {
  return Uint8Array.from(text, (character) => character.charCodeAt(0));
}

export function toDataUrl(bytes: Uint8Array, withoutPrefix = false, mimeType = 'image/jpeg'): string {
  const base64 = btoa(bytesToText(bytes));
  return withoutPrefix ? base64 : `data:${mimeType};base64,${base64}`;
}
