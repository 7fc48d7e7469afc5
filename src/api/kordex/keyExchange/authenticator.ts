/*
 * Runs a Diffie-Hellman exchange with a server over an unencrypted sender, in three requests that
 * must follow each other in order. The first gets a product to split and the fingerprints of the
 * server's keys, the second sends a secret newNonce under one of those keys and gets the server's
 * half, the third sends the client's half. A cipher key derived from newNonce encrypts both
 * halves. Answers are tied to the exchange by their nonces, and failed checks throw, so a key is
 * returned only once the server has proved that it holds the same one.
 */
import {
  concatBytes,
  fromBigEndianBuffer,
  fromSignedLittleBuffer,
  generateKeyDataFromNonce,
  getByteArray,
  modExp,
  toBigEndianBuffer,
  toSignedLittleBuffer,
} from '../bytes';
import { PqFactorizer } from '../crypto/factorisation';
import { sha1Sync } from '../crypto/hashes';
import { IgeCipher } from '../crypto/ige';
import { encryptForServer } from '../crypto/rsa';
import { SecurityError, UnknownServerError } from '../errors';
import type { Logger } from '../logger';
import { getServerProfile } from '../serverProfile';
import { realSurroundings, type Surroundings } from '../surroundings';
import { Api, BinaryReader, nameOf } from '../tl';
import { AuthKey } from './authKey';
import { GROUP_GENERATOR, GROUP_PRIME, isSafeGroupValue } from './groupPrime';
import type { PlainSender } from './plainSender';

const KEY_BYTES = 256;
const HASH_BYTES = 20;
const MAX_INNER_DATA_BYTES = 144;

type Nonces = { nonce: bigint; serverNonce: bigint };

/**
 * The client encrypts its own half with the same cipherKey that opened this one.
 */
type ServerHalf = { gA: bigint; serverTime: number; cipherKey: { key: Uint8Array; iv: Uint8Array } };

/** Makes a new key with a data centre. The data centre has to prove that it has one of the known private keys. */
export async function doAuthentication(
  sender: Pick<PlainSender, 'send'>,
  log: Logger,
  surroundings: Surroundings = realSurroundings,
): Promise<{ authKey: AuthKey; timeOffset: number }> {
  log.debug('Starting authKey generation step 1');
  const nonce = drawNonce(16, surroundings);
  const newNonce = drawNonce(32, surroundings);
  const offer = await sender.send(new Api.ReqPqMulti({ nonce }));
  if (!(offer instanceof Api.ResPQ)) throw new SecurityError(`Step 1 answer was ${nameOf(offer)}`);
  if (offer.nonce !== nonce) throw new SecurityError('Step 1 invalid nonce from server');
  const nonces: Nonces = { nonce, serverNonce: offer.serverNonce };
  const request = encryptNewNonce(offer, nonces, newNonce, log, surroundings);
  log.debug('Step 2 : Generated a secure aes encrypted data');

  const parameters = await sender.send(request);
  const serverHalf = await readServerHalf(parameters, nonces, newNonce, log);
  // Whole seconds: a serverTime of 65 and a local clock at 5500 ms give 65 - 5 = 60.
  const timeOffset = serverHalf.serverTime - Math.floor(surroundings.now() / 1000);

  const b = fromBigEndianBuffer(surroundings.randomBytes(KEY_BYTES));
  const gB = modExp(BigInt(GROUP_GENERATOR), b, GROUP_PRIME);
  // Both values are checked before a key is made of gA and before gB is sent.
  checkPublicValues(serverHalf.gA, gB);
  const authKey = new AuthKey();
  // The fixed length keeps leading zero bytes, so a smaller result still fills 256 bytes.
  authKey.setKey(toBigEndianBuffer(modExp(serverHalf.gA, b, GROUP_PRIME), KEY_BYTES));

  const ownHalf = new Api.ClientDHInnerData({ ...nonces, retryId: 0n, gB: getByteArray(gB) }).getBytes();
  const { key, iv } = serverHalf.cipherKey;
  const encryptedData = new IgeCipher(key, iv, surroundings).encryptIge(concatBytes(sha1Sync(ownHalf), ownHalf));
  const result = await sender.send(new Api.SetClientDHParams({ ...nonces, encryptedData }));
  // Throws unless the server confirms this very key, so nothing may use authKey earlier.
  checkResult(result, nonces, newNonce, authKey);
  log.debug('Finished authKey generation step 3');
  return { authKey, timeOffset };
}

/** Splits the product that the server has sent, and encrypts the answer with the secret that protects later steps. */
function encryptNewNonce(
  offer: Api.ResPQ,
  nonces: Nonces,
  newNonce: bigint,
  log: Logger,
  surroundings: Surroundings,
): Api.ReqDHParams {
  const factors = PqFactorizer.factorize(fromBigEndianBuffer(offer.pq), surroundings);
  const p = getByteArray(factors.p);
  const q = getByteArray(factors.q);
  log.debug('Finished authKey generation step 1');

  // newNonce leaves the client only inside this data, which is encrypted before it is sent.
  const innerData = new Api.PQInnerData({ ...nonces, newNonce, p, q, pq: getByteArray(factors.p * factors.q) });
  const innerBytes = innerData.getBytes();
  if (innerBytes.length > MAX_INNER_DATA_BYTES) throw new SecurityError('Step 1 invalid nonce from server');

  const { publicKeys } = getServerProfile();
  // The offer has fingerprints as bigints, and a Map finds no bigint under a string, so the
  // profile's are converted. The server's order decides below: if it offers 5 and 9 and just 9 is
  // known, 9 is taken.
  const knownKeys = new Map(publicKeys.map((key) => [BigInt(key.fingerprint), key]));
  const publicKeyFingerprint = offer.serverPublicKeyFingerprints.find((fingerprint) => knownKeys.has(fingerprint));
  if (publicKeyFingerprint === undefined) {
    throw new UnknownServerError('Step 2 could not find a valid key for fingerprints');
  }
  const encryptedData = encryptForServer(innerBytes, knownKeys.get(publicKeyFingerprint)!, surroundings, () => {
    log.debug('Aes key greater than RSA. retrying');
  });
  if (!encryptedData) throw new SecurityError('Step 2 could create a secure encrypted key');
  return new Api.ReqDHParams({ ...nonces, p, q, publicKeyFingerprint, encryptedData });
}

async function readServerHalf(answer: unknown, nonces: Nonces, newNonce: bigint, log: Logger): Promise<ServerHalf> {
  // A refusal is let through at first, because its nonces are checked like those of a success.
  if (!(answer instanceof Api.ServerDHParamsOk) && !(answer instanceof Api.ServerDHParamsFail)) {
    throw new Error(`Step 2.1 answer was ${nameOf(answer)}`);
  }
  if (answer.nonce !== nonces.nonce) throw new SecurityError('Step 2 invalid nonce from server');
  if (answer.serverNonce !== nonces.serverNonce) throw new SecurityError('Step 2 invalid server nonce from server');
  if (answer instanceof Api.ServerDHParamsFail) {
    // A refusal has to prove knowledge of newNonce: it carries the last 16 of the 20 hash bytes as
    // a signed little-endian number. The exchange ends either way, with a SecurityError if the
    // proof is wrong and a plain Error if it is right.
    const hash = sha1Sync(toSignedLittleBuffer(newNonce, 32));
    if (answer.newNonceHash !== fromSignedLittleBuffer(hash.subarray(4, 20))) {
      throw new SecurityError('Step 2 invalid DH fail nonce from server');
    }
    throw new Error(`Step 2.2 answer was ${nameOf(answer)}`);
  }
  log.debug('Finished authKey generation step 2');
  log.debug('Starting authKey generation step 3');

  const cipherKey = await generateKeyDataFromNonce(nonces.serverNonce, newNonce);
  if (answer.encryptedAnswer.length % 16) throw new SecurityError('Step 3 AES block size mismatch');
  const plain = new IgeCipher(cipherKey.key, cipherKey.iv).decryptIge(answer.encryptedAnswer);
  // The decrypted bytes are a hash of 20 bytes, the object, and then filling up to the block size.
  // The object is read first and written out again, which leaves the filling out of the hash
  // below. No field may be used before that hash agrees.
  const inner: unknown = new BinaryReader(plain.subarray(HASH_BYTES)).tgReadObject();
  if (!(inner instanceof Api.ServerDHInnerData)) throw new Error(`Step 3 answer was ${nameOf(inner)}`);

  const hash = sha1Sync(inner.getBytes());
  if (!hash.every((byte, i) => byte === plain[i])) throw new SecurityError('Step 3 Invalid hash answer');
  if (inner.nonce !== nonces.nonce) throw new SecurityError('Step 3 Invalid nonce in encrypted answer');
  if (inner.serverNonce !== nonces.serverNonce) {
    throw new SecurityError('Step 3 Invalid server nonce in encrypted answer');
  }
  if (inner.g !== GROUP_GENERATOR || fromBigEndianBuffer(inner.dhPrime) !== GROUP_PRIME) {
    throw new SecurityError('Step 3 invalid dhPrime or g');
  }
  return { gA: fromBigEndianBuffer(inner.gA), serverTime: inner.serverTime, cipherKey };
}

/** With values near the ends of the group, somebody who listens could compute the key. */
function checkPublicValues(gA: bigint, gB: bigint) {
  // The range check below would refuse these values too; the first three checks give a more exact
  // message.
  if (gA <= 1n) throw new SecurityError('Step 3 failed ga > 1 check');
  if (gB <= 1n) throw new SecurityError('Step 3 failed gb > 1 check');
  if (gA > GROUP_PRIME - 1n) throw new SecurityError('Step 3 failed ga > dh_prime - 1 check');
  if (!isSafeGroupValue(gA)) {
    throw new SecurityError('Step 3 failed dh_prime - 2^{2048-64} < ga < 2^{2048-64} check');
  }
  if (!isSafeGroupValue(gB)) {
    throw new SecurityError('Step 3 failed dh_prime - 2^{2048-64} < gb < 2^{2048-64} check');
  }
}

/**
 * The answer's class decides the number that goes into the hash: 1 for success, 2 for a retry, 3
 * for a failure. All three need the right nonces and hash, and then the last two still end in an
 * error, since no second attempt is made here.
 */
function checkResult(result: unknown, nonces: Nonces, newNonce: bigint, authKey: AuthKey) {
  let number: number;
  let newNonceHash: bigint;
  if (result instanceof Api.DhGenOk) {
    number = 1;
    newNonceHash = result.newNonceHash1;
  } else if (result instanceof Api.DhGenRetry) {
    number = 2;
    newNonceHash = result.newNonceHash2;
  } else if (result instanceof Api.DhGenFail) {
    number = 3;
    newNonceHash = result.newNonceHash3;
  } else {
    throw new Error(`Step 3.1 answer was ${nameOf(result)}`);
  }

  const kind = result.className;
  if (result.nonce !== nonces.nonce) throw new SecurityError(`Step 3 invalid ${kind} nonce from server`);
  if (result.serverNonce !== nonces.serverNonce) {
    throw new SecurityError(`Step 3 invalid ${kind} server nonce from server`);
  }
  if (newNonceHash !== authKey.calcNewNonceHash(newNonce, number)) {
    throw new SecurityError('Step 3 invalid new nonce hash');
  }
  if (number !== 1) throw new Error(`Step 3.2 answer was ${kind}`);
}

/**
 * Read as a signed little-endian number, so it may be negative: 16 bytes of 0xff give -1.
 */
function drawNonce(byteCount: number, { randomBytes }: Surroundings): bigint {
  return fromSignedLittleBuffer(randomBytes(byteCount));
}
