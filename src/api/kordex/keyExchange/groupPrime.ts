import { equalBytes } from '../bytes';
import { fromHex } from '../hex';

/** Generator of the group in which keys are exchanged. */
export const GROUP_GENERATOR = 3;

/**
 * The one prime accepted for key exchange and password proof, 2048 bits (group 14 of RFC 3526).
 * A server could choose another so that it can work out the keys.
 */
export const GROUP_PRIME_HEX =
  'ffffffffffffffffc90fdaa22168c234c4c6628b80dc1cd129024e088a67cc74020bbea63b139b22514a08798e3404dd' +
  'ef9519b3cd3a431b302b0a6df25f14374fe1356d6d51c245e485b576625e7ec6f44c42e9a637ed6b0bff5cb6f406b7ed' +
  'ee386bfb5a899fa5ae9f24117c4b1fe649286651ece45b3dc2007cb8a163bf0598da48361c55d39a69163fa8fd24cf5f' +
  '83655d23dca3ad961c62f356208552bb9ed529077096966d670c354e4abc9804f1746c08ca18217c32905e462e36ce3b' +
  'e39e772c180e86039b2783a2ec07a28fb5c55df06f4c52c9de2bcbf6955817183995497cea956ae515d2261898fa0510' +
  '15728e5a8aacaa68ffffffffffffffff';

export const GROUP_PRIME = BigInt(`0x${GROUP_PRIME_HEX}`);

/** The generators that a password proof or a phone call may use with the prime. */
const GENERATORS = [3, 4, 5, 7];

export function isKnownGroup({ p, g }: { p: Uint8Array; g: number }): boolean {
  return GENERATORS.includes(g) && equalBytes(p, fromHex(GROUP_PRIME_HEX));
}

const MIN_DISTANCE = 2n ** 1984n;

/** Whether a public value is far enough from both ends of the group for its exponent to stay hidden. */
export function isSafeGroupValue(value: bigint): boolean {
  return value >= MIN_DISTANCE && value <= GROUP_PRIME - MIN_DISTANCE;
}
