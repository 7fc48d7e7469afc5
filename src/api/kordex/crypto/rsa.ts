import { bufferXor, concatBytes, fromBigEndianBuffer, modExp, toBigEndianBuffer } from '../bytes';
import type { ServerPublicKey } from '../serverProfile';
import type { Random } from '../surroundings';
import { sha256Sync } from './hashes';
import { IgeCipher } from './ige';

const MODULUS_BYTES = 256;
const PADDED_BYTES = 192;
const MAX_ATTEMPTS = 20;

/**
 * Encrypts up to 144 bytes so that only the owner of the server's private key can read or change them.
 * Returns `undefined` if no random value fits below the modulus, which practically never happens.
 */
export function encryptForServer(
  data: Uint8Array,
  { n, e }: ServerPublicKey,
  { randomBytes }: Random,
  onRetry: () => void,
): Uint8Array<ArrayBuffer> | undefined {
  const modulus = BigInt(`0x${n}`);
  const padded = concatBytes(data, randomBytes(PADDED_BYTES - data.length));
  const reversed = padded.slice().reverse();
  for (let attempt = 0; attempt < MAX_ATTEMPTS; attempt++) {
    const key = randomBytes(32);
    const withHash = concatBytes(reversed, sha256Sync(concatBytes(key, padded)));
    const encrypted = new IgeCipher(key, new Uint8Array(32)).encryptIge(withHash);
    const hiddenKey = bufferXor(key, sha256Sync(encrypted));
    const value = fromBigEndianBuffer(concatBytes(hiddenKey, encrypted));
    if (value < modulus) return toBigEndianBuffer(modExp(value, BigInt(e), modulus), MODULUS_BYTES);
    onRetry();
  }
  return undefined;
}
