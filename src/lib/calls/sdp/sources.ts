/**
 * Both functions keep the same 32 bits: 4294967294 becomes -2 and back.
 */
export function toSignedSource(source: number | string) {
  return Number(source) | 0;
}

export function toUnsignedSource(source: number | string) {
  return Number(source) >>> 0;
}
