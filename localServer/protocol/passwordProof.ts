/*
 * A password is checked without being sent, by the Secure Remote Password scheme. `createVerifier`
 * makes the stored value, `createChallenge` mixes it into a public number, and `isProofRight`
 * repeats the client's calculation from the secret of that same challenge.
 */
import { pbkdf2Sync } from 'node:crypto';
import { sha256 } from './authKey';
import { DH_GENERATOR, DH_LENGTH, DH_PRIME } from './group';
import { modulo, raiseModulo, readBigEndian, writeBigEndian } from './numbers';

const GENERATOR = BigInt(DH_GENERATOR);
const ITERATIONS = 100_000;

export type PasswordSalts = { salt1: Uint8Array; salt2: Uint8Array };

/** Makes the value that the server stores in place of a password. */
export function createVerifier(password: string, { salt1, salt2 }: PasswordSalts): Buffer {
  const text = Buffer.from(password, 'utf8');
  const inner = sha256(salt2, sha256(salt1, text, salt1), salt2);
  // Deliberately slow, so that trying many passwords against a stolen verifier costs much time.
  const stretched = pbkdf2Sync(inner, salt1, ITERATIONS, 64, 'sha512');
  const x = readBigEndian(sha256(salt2, stretched, salt2));
  return padded(raiseModulo(GENERATOR, x, DH_PRIME));
}

/**
 * A question that only a client with the right password can answer. A wrong answer ends it. The right one may be
 * repeated, since a client can lose the server's reply.
 */
export type PasswordChallenge = { id: bigint; secret: bigint; b: Buffer };

export function createChallenge(verifier: Uint8Array, randomBytes: (count: number) => Uint8Array): PasswordChallenge {
  const secret = readBigEndian(randomBytes(DH_LENGTH));
  const k = readBigEndian(sha256(padded(DH_PRIME), padded(GENERATOR)));
  // The client must subtract the verifier's share again, which it can only do by deriving it from
  // the password.
  const value = modulo(k * readBigEndian(verifier) + raiseModulo(GENERATOR, secret, DH_PRIME), DH_PRIME);
  return { id: Buffer.from(randomBytes(8)).readBigInt64LE(0), secret, b: padded(value) };
}

export function isProofRight(
  { secret, b }: PasswordChallenge,
  { salt1, salt2, verifier }: PasswordSalts & { verifier: Uint8Array },
  a: Uint8Array,
  proof: Uint8Array,
): boolean {
  const clientPublic = readBigEndian(a);
  // Zero would make the shared value zero for every password, so values at the edges of the group
  // are refused.
  if (clientPublic <= 1n || clientPublic >= DH_PRIME - 1n) return false;

  // Hashes need numbers at full length, or leading zeros would change the result.
  const aBytes = padded(clientPublic);
  const u = readBigEndian(sha256(aBytes, b));
  // Equals what the client gets from its own exponent and the password, though neither is known
  // here.
  const shared = raiseModulo(
    (clientPublic * raiseModulo(readBigEndian(verifier), u, DH_PRIME)) % DH_PRIME,
    secret,
    DH_PRIME,
  );
  const groupMark = Buffer.from(sha256(padded(GENERATOR)).map((byte, i) => byte ^ groupHash[i]));
  const expected = sha256(groupMark, sha256(salt1), sha256(salt2), aBytes, b, sha256(padded(shared)));
  return expected.equals(proof);
}

const groupHash = sha256(padded(DH_PRIME));

function padded(value: bigint): Buffer {
  return writeBigEndian(value, DH_LENGTH);
}
