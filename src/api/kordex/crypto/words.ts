/** The first byte of a number in memory tells the byte order of this machine. */
export const isBigEndian = new Uint8Array(new Uint32Array([0x01020304]).buffer)[0] === 1;

/** Words to bytes, the most significant byte of each word first. */
export const i2ab = isBigEndian ? i2abBig : i2abLow;

/** Bytes to words, the most significant byte of each word first. */
export const ab2i = isBigEndian ? ab2iBig : ab2iLow;

export function i2abBig(words: Uint32Array): Uint8Array<ArrayBuffer> {
  return new Uint8Array(words.slice().buffer);
}

export function ab2iBig(bytes: Uint8Array): Uint32Array<ArrayBuffer> {
  return new Uint32Array(bytes.slice().buffer);
}

export function i2abLow(words: Uint32Array): Uint8Array<ArrayBuffer> {
  const view = new DataView(new ArrayBuffer(words.length * 4));
  words.forEach((word, i) => {
    view.setUint32(i * 4, word);
  });
  return new Uint8Array(view.buffer);
}

export function ab2iLow(bytes: Uint8Array): Uint32Array<ArrayBuffer> {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length);
  return Uint32Array.from({ length: bytes.length / 4 }, (_, i) => view.getUint32(i * 4));
}
