/*
 * Checks the password proof, the verifier and the settings flow without a server.
 * `makeServerValue` computes the public value a server would send, `makeState` puts it into a
 * password state, and `makeClient` answers requests with that state after any planned failures.
 * Salts, password and secrets are fixed, so changing one of them changes the expected hashes.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';

import { modExp, readBufferFromBigInt } from '../bytes';
import { EmailUnconfirmedError } from '../errors';
import { fromHex, toHex } from '../hex';
import { GROUP_PRIME, GROUP_PRIME_HEX } from '../keyExchange/groupPrime';
import { Api, type TlRequest } from '../tl';
import { computeCheck, computeDigest, getTmpPassword, type PasswordClient, updateTwoFaSettings } from './password';

/**
 * The `ä` is not ASCII, so the expected hashes also depend on the password being encoded as UTF-8.
 */
const PASSWORD = 'pässword';

/**
 * Builds a new object on each call. Sharing one would let tests disturb each other, because
 * `updateTwoFaSettings` replaces `salt1` of the algorithm it receives.
 */
const makeAlgorithm = (fields: { g?: number; p?: Uint8Array } = {}) =>
  new Api.PasswordKdfAlgoSHA256SHA256PBKDF2HMACSHA512iter100000SHA256ModPow({
    salt1: fromHex('0102030405060708'),
    salt2: fromHex('1112131415161718'),
    g: 3,
    p: fromHex(GROUP_PRIME_HEX),
    ...fields,
  });

const toNumber = (bytes: Uint8Array) => BigInt(`0x${toHex(bytes)}`);
/**
 * Hashes with Node's own SHA-256, so the server's side does not rely on the hash function under
 * test.
 */
const hashNumber = (...parts: Uint8Array[]) => {
  const hash = createHash('sha256');
  for (const part of parts) hash.update(part);
  return toNumber(hash.digest());
};

/** The server's public value for its secret, 256 bytes of 0x22. */
async function makeServerValue() {
  const verifier = toNumber(await computeDigest(makeAlgorithm(), PASSWORD));
  // The generator is padded to 256 bytes before hashing, as in `computeCheck`; otherwise the two
  // sides would get different multipliers.
  const k = hashNumber(fromHex(GROUP_PRIME_HEX), readBufferFromBigInt(3n, 256, false));
  const secret = toNumber(new Uint8Array(256).fill(0x22));
  // The SRP-6a value B = k·v + g^b mod p, with the fixed secret as b.
  return readBufferFromBigInt((k * verifier + modExp(3n, secret, GROUP_PRIME)) % GROUP_PRIME, 256, false);
}

async function makeState(fields: Partial<Api.account.Password> = {}) {
  return new Api.account.Password({
    hasPassword: true,
    currentAlgo: makeAlgorithm(),
    newAlgo: makeAlgorithm(),
    srp_B: await makeServerValue(),
    srpId: 9n,
    ...fields,
  });
}

test('verifier and proof agree with values computed elsewhere', async () => {
  const verifier = await computeDigest(makeAlgorithm(), PASSWORD);
  expect(createHash('sha256').update(verifier).digest('hex')).toBe(
    '331678fe647a3ddc6fabacce573761a1302752b7f5904bc7f42c4de1beb2ec65',
  );
  // Fixed bytes make A and M1 repeatable. They must give an acceptable public value, since
  // `computeCheck` would otherwise draw the same bytes forever.
  const proof = await computeCheck(await makeState(), PASSWORD, { randomBytes: () => new Uint8Array(256).fill(0x11) });
  expect(proof.srpId).toBe(9n);
  expect(proof.A).toHaveLength(256);
  expect(toHex(proof.M1)).toBe('6f2b27fba0ecdd4ab18f22db2ab0acca9e797cc0e811fc97001ad6a101315e97');
});

// Each case spoils one field of a valid state. The public value must lie between 1 and p - 1, so
// zero and the prime itself test both borders. `toThrow` looks for a part of the message, so
// shortened texts are enough.
test.each([
  ['another prime', { currentAlgo: makeAlgorithm({ p: fromHex(GROUP_PRIME_HEX).fill(0xfe, 100, 101) }) }, 'bad /g in'],
  ['a weak generator', { currentAlgo: makeAlgorithm({ g: 2 }) }, 'bad /g in password'],
  ['no public value', { srp_B: new Uint8Array(256) }, 'bad b in check'],
  ['the prime as public value', { srp_B: fromHex(GROUP_PRIME_HEX) }, 'bad b in check'],
  ['no algorithm', { currentAlgo: new Api.PasswordKdfAlgoUnknown() }, 'Unsupported password algorithm PasswordKdfAlgo'],
])('a server that offers %s gets no password proof', async (_, fields, message) => {
  await expect(computeCheck(await makeState(fields), PASSWORD)).rejects.toThrow(message);
});

/** Records all requests. Each first fails with the given errors, then gets the password state or `true`. */
async function makeClient(state: Api.account.Password, failures: Record<string, Error[]> = {}) {
  const requests: TlRequest[] = [];
  const invoke = async (request: TlRequest) => {
    // Recorded before a failure is thrown, so refused requests appear in the list too.
    requests.push(request);
    // `shift` uses up one error per request of that class; once the list is empty, the request
    // succeeds.
    const failure = failures[request.className]?.shift();
    if (failure) throw failure;
    return request instanceof Api.account.GetPassword ? state : true;
  };
  return { requests, client: { invoke } as unknown as PasswordClient };
}

test('a first password needs no proof, lengthens the salt and repeats a wrong e-mail code', async () => {
  const unconfirmed = new EmailUnconfirmedError({ capture: 6 });
  const { client, requests } = await makeClient(await makeState({ hasPassword: false }), {
    'account.UpdatePasswordSettings': [unconfirmed],
    'account.ConfirmPasswordEmail': [new Error('CODE_INVALID')],
  });
  const codes = ['111111', '222222'];
  const errors: string[] = [];
  await updateTwoFaSettings(client, {
    currentPassword: 'ignored',
    newPassword: PASSWORD,
    email: 'a@example.org',
    // The first code meets the planned CODE_INVALID, the second is accepted.
    emailCodeCallback: async () => codes.shift()!,
    onEmailCodeError: ({ message }) => errors.push(message),
  });

  // The skipped first request is GetPassword.
  const [, update, ...confirmations] = requests;
  const { password, newSettings } = update as Api.account.UpdatePasswordSettings;
  expect(password).toBeInstanceOf(Api.InputCheckPasswordEmpty);
  const newAlgo = newSettings.newAlgo as ReturnType<typeof makeAlgorithm>;
  // 8 bytes from the server followed by 32 random ones.
  expect(newAlgo.salt1).toHaveLength(8 + 32);
  // The digest must be made with the lengthened salt that is sent along with it.
  expect(newSettings.newPasswordHash).toEqual(await computeDigest(newAlgo, PASSWORD));
  expect(confirmations).toMatchObject([{ code: '111111' }, { code: '222222' }]);
  expect(errors).toEqual(['CODE_INVALID']);
});

test('removing a password sends an empty verifier', async () => {
  const { client, requests } = await makeClient(await makeState());
  await updateTwoFaSettings(client, { currentPassword: PASSWORD });
  expect(requests[1]).toMatchObject({ newSettings: { newPasswordHash: new Uint8Array() } });
});

test('a wrong password for a temporary one is an answer, not a failure', async () => {
  const { client } = await makeClient(await makeState(), {
    'account.GetTmpPassword': [new Error('PASSWORD_HASH_INVALID')],
  });
  // The promise resolves with the error text. Other failures of this request would still reject.
  await expect(getTmpPassword(client, 'wrong')).resolves.toEqual({ error: 'PASSWORD_HASH_INVALID' });
});
