/*
 * Signs in to a freshly started local server and checks who is signed in, at which data centre,
 * and which errors turned up on the way. Each case supplies only the callbacks for the steps it
 * expects; the rest reject. A second table sends requests twice to imitate lost answers. The cases
 * share one server, so each new account needs a number of its own.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { ParlevoxClient } from '../src/api/kordex/client/client';
import type { SignInParameters } from '../src/api/kordex/client/signIn';
import { CallbackSession } from '../src/api/kordex/session';
import { type LocalServer, startLocalServer } from '.';
import { Api } from './schema';

const CLARA = '12025550103';
const DEV = '12025550104';

let server: LocalServer;
beforeAll(async () => {
  server = await startLocalServer({ log: () => undefined });
  Object.assign(globalThis, { __SERVER_PROFILE__: server.profile, WebSocket });
});
afterAll(() => server.stop());

/** Gives the answers of a user who is wrong the first time. */
const inTurn =
  <Value>(...answers: Value[]) =>
  () =>
    Promise.resolve(answers.length > 1 ? answers.shift()! : answers[0]);

/** Confirms the QR code, as if somebody had scanned it with a phone. */
const scannedBy = (phone: string) => async () => {
  // The confirmation comes 50 ms after the callback has been asked, so the callback returns first.
  setTimeout(() => server.control.acceptLoginToken({ phone }), 50);
};

type Options = { deviceModel?: string; isLosingAnswers?: boolean };

async function signIn(parameters: Partial<SignInParameters>, { deviceModel, isLosingAnswers = false }: Options = {}) {
  const { apiId, apiHash } = server.profile;
  // Starts without a stored session and saves nothing, so no case inherits a login from another.
  const session = new CallbackSession(undefined, () => undefined);
  const client = new ParlevoxClient(session, apiId, apiHash, { baseLogger: 'error', deviceModel });
  if (isLosingAnswers) {
    const { invoke } = client;
    client.invoke = async (...args) => {
      // The first answer, even an error, is thrown away and the same request is sent again, so the
      // server has to cope with seeing it twice.
      await invoke.apply(client, args).catch(() => undefined);
      return invoke.apply(client, args) as never;
    };
  }
  const errors: string[] = [];
  // Cases replace these through `parameters`, which is spread last.
  const never = () => Promise.reject(new Error('Nobody should be asked.'));
  await client.start({
    phoneNumber: never,
    phoneCode: never,
    password: never,
    firstAndLastNames: never,
    qrCode: never,
    onError: ({ message }) => errors.push(message),
    ...parameters,
  });
  return { client, errors };
}

// The right code is the last five digits of the number, as 50104 for Dev. A mistyped case gives
// its wrong answer once and then the right one, so exactly one error is expected.
test.each<[string, Partial<SignInParameters>, { name: string; dcId: number; errors?: string[] }]>([
  [
    'a code, mistyped once',
    { phoneNumber: '+1 202 555 0101', phoneCode: inTurn('00000', '50101') },
    { name: 'Ada', dcId: 2, errors: ['PHONE_CODE_INVALID'] },
  ],
  [
    'a code and a password, mistyped once',
    { phoneNumber: CLARA, phoneCode: inTurn('50103'), password: inTurn('candle', 'lantern') },
    { name: 'Clara', dcId: 2, errors: ['PASSWORD_HASH_INVALID'] },
  ],
  ['a code, at another data centre', { phoneNumber: DEV, phoneCode: inTurn('50104') }, { name: 'Dev', dcId: 4 }],
  [
    'a number that nobody has yet',
    {
      phoneNumber: '12025559900',
      phoneCode: inTurn('59900'),
      firstAndLastNames: inTurn<[string, string]>(['Zoe', '']),
    },
    { name: 'Zoe', dcId: 2 },
  ],
  [
    'a QR code, then a password',
    { initialMethod: 'qrCode', qrCode: scannedBy(CLARA), password: inTurn('lantern') },
    { name: 'Clara', dcId: 2 },
  ],
  ['a QR code, at another data centre', { initialMethod: 'qrCode', qrCode: scannedBy(DEV) }, { name: 'Dev', dcId: 4 }],
])('signs in with %s', async (_title, parameters, { name, dcId, errors = [] }) => {
  const { client, errors: met } = await signIn(parameters);
  expect(((await client.getMe()) as Api.User).firstName).toBe(name);
  // Dev's cases expect 4 and the others 2, so the client must follow the account and not stay at a
  // fixed centre.
  expect(client.mainDcId).toBe(dcId);
  expect(met).toEqual(errors);
  client.destroy();
});

// The title serves as the device model too, which tells this login from others of the same
// account.
test.each<[string, Partial<SignInParameters>]>([
  [
    'a new account',
    {
      phoneNumber: '12025559901',
      phoneCode: inTurn('59901'),
      firstAndLastNames: inTurn<[string, string]>(['Yan', '']),
    },
  ],
  ['a QR code and a password', { initialMethod: 'qrCode', qrCode: scannedBy(CLARA), password: inTurn('lantern') }],
  ['a QR code, at another data centre', { initialMethod: 'qrCode', qrCode: scannedBy(DEV) }],
])('a client that loses each answer once still signs in, and only once, with %s', async (deviceModel, parameters) => {
  const { client, errors } = await signIn(parameters, { deviceModel, isLosingAnswers: true });
  expect(errors).toEqual([]);
  const { authorizations } = await client.invoke(new Api.account.GetAuthorizations());
  // A repeated last step must not leave a second login behind.
  expect(authorizations.filter((one) => one.deviceModel === deviceModel)).toHaveLength(1);
  client.destroy();
});
