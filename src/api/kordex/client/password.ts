/*
 * Computes the client's side of SRP-6a and uses it to change, check or borrow on the account's
 * password. `updateTwoFaSettings` and `getTmpPassword` first fetch the password state, because a
 * proof is tied to the `srp_B` and `srpId` in it, and then send the proof from `computeCheck` with
 * the request it supports. `computeDigest` makes the verifier for a new password from the same
 * password hash. Numbers enter the hashes as 256 big-endian bytes, which both sides must do alike.
 */
import { bigIntMod, bufferXor, concatBytes, fromBigEndianBuffer, modExp, toBigEndianBuffer } from '../bytes';
import { sha256Sync } from '../crypto/hashes';
import { pbkdf2 } from '../crypto/service';
import { EmailUnconfirmedError } from '../errors';
import { isKnownGroup, isSafeGroupValue } from '../keyExchange/groupPrime';
import { type Random, realSurroundings } from '../surroundings';
import { type AnswerOf, Api, type TlRequest } from '../tl';

type Algorithm = Api.PasswordKdfAlgoSHA256SHA256PBKDF2HMACSHA512iter100000SHA256ModPow;

export type PasswordClient = { invoke<Request extends TlRequest>(request: Request): Promise<AnswerOf<Request>> };

export type TwoFaSettings = {
  /** Changes nothing, but proves the current password as a step of signing in. */
  isCheckPassword?: boolean;
  /**
   * Not used if the account has no password yet.
   */
  currentPassword?: string;
  /**
   * If it is missing or empty, the current password is removed, unless `isCheckPassword` is set.
   */
  newPassword?: string;
  hint?: string;
  email?: string;
  emailCodeCallback?: (codeLength: number) => Promise<string>;
  /**
   * Also receives errors of `emailCodeCallback` itself and the one for an empty code.
   */
  onEmailCodeError?: (error: Error) => void;
};

const NUMBER_BYTES = 256;
const ROUNDS = 100000;
const NEW_SALT_BYTES = 32;

/** Proves that the user knows the password without telling it to the server (SRP-6a). */
export async function computeCheck(
  state: Api.account.Password,
  password: string,
  { randomBytes }: Random = realSurroundings,
): Promise<Api.InputCheckPasswordSRP> {
  const algorithm = requireSupported(state.currentAlgo);
  const { g, salt1, salt2 } = algorithm;
  const x = await computePasswordHash(algorithm, password);
  if (!isKnownGroup(algorithm)) throw new Error('bad /g in password');
  const p = fromBigEndianBuffer(algorithm.p);
  const serverValue = fromBigEndianBuffer(state.srp_B ?? new Uint8Array());
  // Accepts 1 to p - 1, so zero, p itself and anything larger end the attempt before a proof
  // exists.
  if (serverValue <= 0n || serverValue >= p) throw new Error('bad b in check');

  const pBytes = toNumberBytes(p);
  const gBytes = toNumberBytes(BigInt(g));
  const serverBytes = toNumberBytes(serverValue);
  const k = hashToNumber(pBytes, gBytes);
  // The share of the verifier in the server's value. Subtracting it below leaves g^b, but only if
  // the password is right.
  const hiddenVerifier = (k * modExp(BigInt(g), x, p)) % p;

  let a: bigint;
  let ownValue: bigint;
  let u: bigint;
  // Draws a new secret if the public value is unsuitable or u is 0, since with u = 0 the password
  // hash would drop out of the exponent `a + u * x`.
  do {
    a = fromBigEndianBuffer(randomBytes(NUMBER_BYTES));
    ownValue = modExp(BigInt(g), a, p);
    u = isSafeGroupValue(ownValue) ? hashToNumber(toNumberBytes(ownValue), serverBytes) : 0n;
  } while (u === 0n);

  // The difference can be negative, and `%` would keep the sign. With p = 23, a server value of 5
  // and a hidden verifier of 9, -4 becomes 19.
  const base = bigIntMod(serverValue - hiddenVerifier, p);
  if (!isSafeGroupValue(base)) throw new Error('bad gB');
  // The server reaches the same number from A, the verifier and its own secret, so neither side
  // has to send it.
  const secret = sha256Sync(toNumberBytes(modExp(base, a + u * x, p)));

  const A = toNumberBytes(ownValue);
  const group = bufferXor(sha256Sync(pBytes), sha256Sync(gBytes));
  // The server hashes the same parts in the same order; any change here makes correct passwords
  // fail.
  const M1 = hash(group, sha256Sync(salt1), sha256Sync(salt2), A, serverBytes, secret);
  return new Api.InputCheckPasswordSRP({ srpId: state.srpId, A, M1 });
}

/** Computes what the server stores in order to check the new password later. */
export async function computeDigest(algorithm: Algorithm, password: string): Promise<Uint8Array<ArrayBuffer>> {
  if (!isKnownGroup(algorithm)) throw new Error('bad p/g in password');
  const x = await computePasswordHash(algorithm, password);
  return toNumberBytes(modExp(BigInt(algorithm.g), x, fromBigEndianBuffer(algorithm.p)));
}

/** Sets, changes, removes or checks the account's password. */
export async function updateTwoFaSettings(
  client: PasswordClient,
  settings: TwoFaSettings,
  random: Random = realSurroundings,
): Promise<void> {
  const { isCheckPassword, currentPassword, newPassword, hint = '', email } = settings;
  const { emailCodeCallback, onEmailCodeError } = settings;
  if (!currentPassword && !newPassword) {
    throw new Error('Neither `currentPassword` nor `newPassword` is present');
  }
  if (email && !(emailCodeCallback && onEmailCodeError)) {
    throw new Error('`email` present without `emailCodeCallback` and `onEmailCodeError`');
  }

  const state = await client.invoke(new Api.account.GetPassword());
  const { newAlgo } = state;
  if (!(newAlgo instanceof Api.PasswordKdfAlgoUnknown)) {
    // Changed in place, so the same longer salt goes into the digest and into the settings sent to
    // the server. Without it there, the server's salt would not fit the verifier.
    newAlgo.salt1 = concatBytes(newAlgo.salt1, random.randomBytes(NEW_SALT_BYTES));
  }
  const password =
    currentPassword && state.hasPassword
      ? await computeCheck(state, currentPassword, random)
      : new Api.InputCheckPasswordEmpty();
  if (isCheckPassword) {
    await client.invoke(new Api.auth.CheckPassword({ password }));
    return;
  }

  // The algorithm is checked only when a password is set; removing one works without a supported
  // `newAlgo`.
  const newPasswordHash = newPassword ? await computeDigest(requireSupported(newAlgo), newPassword) : new Uint8Array();
  const newSettings = new Api.account.PasswordInputSettings({ newAlgo, newPasswordHash, hint, email });
  try {
    await client.invoke(new Api.account.UpdatePasswordSettings({ password, newSettings }));
  } catch (error) {
    // This error asks for the e-mail code, which completes the change. Anything else goes to the
    // caller.
    if (!(error instanceof EmailUnconfirmedError) || !emailCodeCallback) throw error;
    await confirmEmail(client, error.codeLength, emailCodeCallback, onEmailCodeError);
  }
}

async function confirmEmail(
  client: PasswordClient,
  codeLength: number,
  askForCode: NonNullable<TwoFaSettings['emailCodeCallback']>,
  onError: TwoFaSettings['onEmailCodeError'],
) {
  // Ends when a code is accepted. Every failure is reported and the question repeated; only an
  // error thrown by `onError` leaves the loop early.
  for (;;) {
    try {
      const code = await askForCode(codeLength);
      if (!code) throw new Error('Code is empty');
      await client.invoke(new Api.account.ConfirmPasswordEmail({ code }));
      return;
    } catch (error) {
      onError?.(error as Error);
    }
  }
}

/** Asks for a temporary password, which payments need. It is valid for `period` seconds. */
export async function getTmpPassword(
  client: PasswordClient,
  currentPassword: string,
  period = 60,
  random: Random = realSurroundings,
): Promise<Api.account.TypeTmpPassword | { error: string } | undefined> {
  const state = await client.invoke(new Api.account.GetPassword());
  if (!state) return undefined;
  // Stands outside the try, so an unsupported algorithm or bad server values reject instead of
  // becoming an `{ error }` answer.
  const password = await computeCheck(state, currentPassword, random);
  try {
    return await client.invoke(new Api.account.GetTmpPassword({ password, period }));
  } catch (error) {
    if (error instanceof Error && error.message === 'PASSWORD_HASH_INVALID') return { error: error.message };
    throw error;
  }
}

function requireSupported(algorithm: Api.TypePasswordKdfAlgo | undefined): Algorithm {
  if (algorithm instanceof Api.PasswordKdfAlgoSHA256SHA256PBKDF2HMACSHA512iter100000SHA256ModPow) return algorithm;
  throw new Error(`Unsupported password algorithm ${algorithm?.className}`);
}

async function computePasswordHash({ salt1, salt2 }: Algorithm, password: string): Promise<bigint> {
  // The password is enclosed in `salt1`, then the result in `salt2`. This order is part of the
  // algorithm, and changing it would invalidate stored verifiers.
  const salted = hash(salt2, hash(salt1, new TextEncoder().encode(password), salt1), salt2);
  return hashToNumber(salt2, await pbkdf2(salted, salt1, ROUNDS), salt2);
}

function hash(...parts: Uint8Array[]): Uint8Array {
  return sha256Sync(concatBytes(...parts));
}

function hashToNumber(...parts: Uint8Array[]): bigint {
  return fromBigEndianBuffer(hash(...parts));
}

/**
 * Fixes the width: 3 becomes 255 zero bytes and a 3. Shorter forms would give other hashes than
 * the server's.
 */
function toNumberBytes(value: bigint): Uint8Array<ArrayBuffer> {
  return toBigEndianBuffer(value, NUMBER_BYTES);
}
