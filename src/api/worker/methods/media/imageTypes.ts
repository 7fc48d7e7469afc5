/**
 * Recognizes a picture's type by looking up its first four bytes as lowercase hex; short or
 * unknown data gets the default type.
 */
const SIGNATURES: Record<string, string> = {
  '89504e47': 'image/png',
  '47494638': 'image/gif',
  ffd8ffe0: 'image/jpeg',
  ffd8ffe1: 'image/jpeg',
  ffd8ffe2: 'image/jpeg',
  ffd8ffe3: 'image/jpeg',
  ffd8ffe8: 'image/jpeg',
  '52494646': 'image/webp',
};
const SIGNATURE_LENGTH = 4;

/** Tells the type of a picture from its first bytes. */
export function sniffImageMimeType(bytes: Uint8Array, defaultType = 'image/jpeg'): string {
  if (bytes.length < SIGNATURE_LENGTH) return defaultType;
  // Padding keeps two digits per byte: 10 becomes `0a`, not `a`.
  const signature = Array.from(bytes.subarray(0, SIGNATURE_LENGTH), (byte) => byte.toString(16).padStart(2, '0'));
  return SIGNATURES[signature.join('')] ?? defaultType;
}
