import { createPrivateKey, createPublicKey, generateKeyPairSync, type KeyObject } from 'node:crypto';
import { sha1 } from './authKey';
import { readBigEndian } from './numbers';

/** The server's own key pair, with which every key exchange begins. */
export type ServerIdentity = {
  privateKey: KeyObject;
  /** In hexadecimal digits, like `n` in the client's `ServerPublicKey`. */
  modulus: string;
  exponent: number;
  fingerprint: bigint;
};

export function createIdentityText(): string {
  const { privateKey } = generateKeyPairSync('rsa', { modulusLength: 2048 });
  return privateKey.export({ type: 'pkcs1', format: 'pem' }) as string;
}

export function readIdentity(text: string): ServerIdentity {
  const privateKey = createPrivateKey(text);
  const { n = '', e = '' } = createPublicKey(privateKey).export({ format: 'jwk' });
  const modulus = Buffer.from(n, 'base64url');
  return {
    privateKey,
    modulus: modulus.toString('hex'),
    exponent: Number(readBigEndian(Buffer.from(e, 'base64url'))),
    fingerprint: sha1(modulus).readBigInt64LE(12),
  };
}
