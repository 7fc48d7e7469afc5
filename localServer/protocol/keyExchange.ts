/*
 * A key is agreed in three steps, which `answer` tells apart by the type of the request. `begin`
 * opens an exchange under a fresh server nonce, `sendParameters` adds the client's secret nonce
 * and the server's exponent to it, and `finish` computes the shared key and hands it to `onKey`.
 * Each later step finds the exchange by the server nonce and gives nothing if the client's nonce
 * or the data don't fit.
 */
import { checkPrimeSync, constants, privateDecrypt } from 'node:crypto';
import { RecentMap } from '../recentMap';
import { Api } from '../schema';
import type { ServerSurroundings } from '../surroundings';
import { newNonceHash, sha1, sha256 } from './authKey';
import { DH_GENERATOR, DH_LENGTH, DH_PRIME } from './group';
import { decryptIge, encryptIge } from './ige';
import { raiseModulo, readBigEndian, readLittleEndianSigned, writeBigEndian, writeLittleEndian } from './numbers';
import type { ServerIdentity } from './serverIdentity';
import { readObject } from './wire';

type Exchange = {
  nonce: bigint;
  serverNonce: bigint;
  p: bigint;
  q: bigint;
  /**
   * Missing until `sendParameters` has run, and `finish` refuses an exchange without it.
   */
  newNonce?: bigint;
  /** The server's secret exponent. */
  a?: bigint;
};

const MAX_OPEN_EXCHANGES = 1000;
const PADDED_INNER_LENGTH = 192;

/** The unencrypted messages by which a client and a data centre agree on a key. */
export class KeyExchanges {
  private open = new RecentMap<bigint, Exchange>(MAX_OPEN_EXCHANGES);

  constructor(
    private identity: ServerIdentity,
    private surroundings: ServerSurroundings,
    private onKey: (key: Uint8Array) => void,
  ) {}

  /** Returns nothing for a request that belongs to no step. */
  answer(request: unknown): { getBytes(): Uint8Array } | undefined {
    if (request instanceof Api.ReqPqMulti) return this.begin(request);
    if (request instanceof Api.ReqDHParams) return this.sendParameters(request);
    if (request instanceof Api.SetClientDHParams) return this.finish(request);
    return undefined;
  }

  private begin({ nonce }: InstanceType<typeof Api.ReqPqMulti>) {
    const serverNonce = this.randomNumber(16);
    const [p, q] = this.twoPrimes();
    this.open.set(serverNonce, { nonce, serverNonce, p, q });

    return new Api.ResPQ({
      nonce,
      serverNonce,
      pq: writeBigEndian(p * q),
      serverPublicKeyFingerprints: [this.identity.fingerprint],
    });
  }

  private sendParameters(request: InstanceType<typeof Api.ReqDHParams>) {
    const exchange = this.open.get(request.serverNonce);
    // Also covers an unknown server nonce, since a missing exchange gives undefined here, which
    // equals no nonce.
    if (exchange?.nonce !== request.nonce) return undefined;
    if (readBigEndian(request.p) !== exchange.p || readBigEndian(request.q) !== exchange.q) return undefined;

    const inner = this.openInnerData(request.encryptedData);
    // The nonces inside the encrypted part must match too, which ties it to this exchange.
    if (!inner || inner.nonce !== exchange.nonce || inner.serverNonce !== exchange.serverNonce) return undefined;

    exchange.newNonce = inner.newNonce;
    exchange.a = readBigEndian(this.surroundings.randomBytes(DH_LENGTH));
    const parameters = new Api.ServerDHInnerData({
      nonce: exchange.nonce,
      serverNonce: exchange.serverNonce,
      g: DH_GENERATOR,
      dhPrime: writeBigEndian(DH_PRIME, DH_LENGTH),
      gA: writeBigEndian(raiseModulo(BigInt(DH_GENERATOR), exchange.a, DH_PRIME), DH_LENGTH),
      serverTime: Math.floor(this.surroundings.now() / 1000),
    }).getBytes();

    // The new nonce came encrypted with the server's public key, so someone who only listens can't
    // derive this key.
    const { key, iv } = temporaryKey(exchange.serverNonce, inner.newNonce);
    return new Api.ServerDHParamsOk({
      nonce: exchange.nonce,
      serverNonce: exchange.serverNonce,
      encryptedAnswer: encryptIge(key, iv, this.padToBlock(Buffer.concat([sha1(parameters), parameters]))),
    });
  }

  private finish(request: InstanceType<typeof Api.SetClientDHParams>) {
    const exchange = this.open.get(request.serverNonce);
    if (exchange?.nonce !== request.nonce || !exchange.newNonce || !exchange.a) return undefined;

    const { key: cipherKey, iv } = temporaryKey(exchange.serverNonce, exchange.newNonce);
    const plain = decryptIge(cipherKey, iv, request.encryptedData);
    const inner = readObject(plain.subarray(20));
    if (!(inner instanceof Api.ClientDHInnerData)) return undefined;
    // The length of the client's padding isn't known, so the hash is taken over the object written
    // out again, not over the rest of the plain bytes.
    if (!sha1(inner.getBytes()).equals(plain.subarray(0, 20))) return undefined;

    const gB = readBigEndian(inner.gB);
    // With 0, 1 or the prime less one, the shared key could be guessed whatever the server's
    // exponent is.
    if (gB <= 1n || gB >= DH_PRIME - 1n) return undefined;

    const key = writeBigEndian(raiseModulo(gB, exchange.a, DH_PRIME), DH_LENGTH);
    // An exchange yields one key at most: a repeated request finds nothing here.
    this.open.delete(exchange.serverNonce);
    this.onKey(key);
    return new Api.DhGenOk({
      nonce: exchange.nonce,
      serverNonce: exchange.serverNonce,
      newNonceHash1: readLittleEndianSigned(newNonceHash(key, exchange.newNonce, 1)),
    });
  }

  /**
   * Removes the client's padding. It hides the data with a key that is used only once and stands in the same RSA block.
   */
  private openInnerData(encrypted: Uint8Array) {
    const block = privateDecrypt({ key: this.identity.privateKey, padding: constants.RSA_NO_PADDING }, encrypted);
    // The first 32 bytes are the masked key. The rest must be 224 bytes long: 192 of padded data
    // and a hash of 32.
    const hidden = block.subarray(32);
    const mask = sha256(hidden);
    // The mask is a hash of the hidden part, so a change to any of its bytes also spoils the key.
    const oneTimeKey = Buffer.from(block.subarray(0, 32).map((byte, i) => byte ^ mask[i]));
    const opened = decryptIge(oneTimeKey, Buffer.alloc(32), hidden);
    // The data travels back to front, while the hash below covers it in its proper order.
    const data = Buffer.from(opened.subarray(0, PADDED_INNER_LENGTH)).reverse();
    if (!sha256(oneTimeKey, data).equals(opened.subarray(PADDED_INNER_LENGTH))) return undefined;

    const inner = readObject(data);
    return inner instanceof Api.PQInnerData ? inner : undefined;
  }

  /**
   * Adds nothing to whole blocks: 600 bytes get 8 more, 608 get none.
   */
  private padToBlock(bytes: Buffer): Buffer {
    return Buffer.concat([bytes, this.surroundings.randomBytes((16 - (bytes.length % 16)) % 16)]);
  }

  /**
   * The number may be negative. `writeLittleEndian` turns it back into the same bytes.
   */
  private randomNumber(length: number): bigint {
    return readLittleEndianSigned(Buffer.from(this.surroundings.randomBytes(length)));
  }

  /**
   * The primes must differ, and the smaller comes first, because `sendParameters` compares each
   * with its own field.
   */
  private twoPrimes(): [bigint, bigint] {
    const first = this.randomPrime();
    let second = this.randomPrime();
    while (second === first) second = this.randomPrime();
    return first < second ? [first, second] : [second, first];
  }

  private randomPrime(): bigint {
    // Leaves 31 bits with the highest and lowest set, so the number is odd and at least 2^30. The
    // search ends at 2^31 - 1 at the latest, which is prime, so the product fits into eight bytes.
    let candidate = (readBigEndian(this.surroundings.randomBytes(4)) >> 1n) | 0x40000001n;
    while (!checkPrimeSync(candidate)) candidate += 2n;
    return candidate;
  }
}

/**
 * Both ends derive this from the two nonces alone. The pieces add up to 32 bytes each: 20 + 12 for
 * the key, 8 + 20 + 4 for the vector.
 */
function temporaryKey(serverNonce: bigint, newNonce: bigint): { key: Buffer; iv: Buffer } {
  const n = writeLittleEndian(newNonce, 32);
  const s = writeLittleEndian(serverNonce, 16);
  const crossed = sha1(s, n);
  return {
    key: Buffer.concat([sha1(n, s), crossed.subarray(0, 12)]),
    iv: Buffer.concat([crossed.subarray(12), sha1(n, n), n.subarray(0, 4)]),
  };
}
