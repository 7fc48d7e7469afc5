/*
 * Runs `authFlow` from start to end against a scripted server and a scripted user, so each test
 * checks one path through the sign-in dialogue. `makeScene` hands out prepared answers by the name
 * of the request or question and answers an unprepared one with an error, which makes the length
 * of a script part of the test. It also records requests, data centre switches and reported errors
 * in the order they happen. Tests about QR codes and flood waits start the flow, move a simulated
 * clock, and only then await the result.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SimulatedTime } from '../../../../test/simulation/simulatedTime';
import { FloodWaitError, RPCError } from '../errors';
import { Logger } from '../logger';
import { realSurroundings } from '../surroundings';
import { Api, type TlRequest } from '../tl';
import type { ParlevoxClient } from './client';
import { authFlow, type SignInParameters } from './signIn';

// Password states here are as bare as `{}`, so the proof is replaced by the password itself and no
// cryptography runs on them.
vi.mock('./password', () => ({ computeCheck: async (_state: unknown, password: string) => ({ password }) }));

const USER = new Api.User({ id: 1n, firstName: 'Ada' });
const SIGNED_IN = new Api.auth.Authorization({ user: USER });
const SENT_CODE = new Api.auth.SentCode({ type: new Api.auth.SentCodeTypeApp(), phoneCodeHash: 'hash' });
const CREDENTIALS = { apiId: 1, apiHash: 'hash' };

const refusal = (text: string) => new RPCError(text);
const loginToken = (byte: number) => new Api.auth.LoginToken({ expires: 0, token: Uint8Array.of(byte) });

beforeEach(() => {
  Logger.setLevel('error');
  vi.spyOn(console, 'log').mockReturnValue();
});

afterEach(() => {
  vi.restoreAllMocks();
});

/** A server and a user who both give prepared answers in turn. */
function makeScene(answers: Record<string, unknown[]>, user: Record<string, unknown[]>) {
  const time = new SimulatedTime();
  const asked: string[] = [];
  const errors: string[] = [];
  const handlers: ((update: unknown) => void)[] = [];

  // Takes the first answer off the named script. An `Error` is thrown, as a refusal by the server
  // or a choice of the user. A promise is passed on, so one that never settles leaves the request
  // open. A missing or used-up script throws too.
  const takeTurn = async (script: Record<string, unknown[]>, name: string) => {
    if (!script[name]?.length) throw new Error(`Nobody expected ${name}`);
    const next = script[name].shift();
    if (next instanceof Error) throw next;
    return next;
  };
  const client = {
    surroundings: { ...realSurroundings, ...time },
    logger: new Logger(),
    // Names are noted before the answer is taken, so refused and unanswered requests are in
    // `asked` as well.
    invoke(request: TlRequest) {
      asked.push(request.className);
      return takeTurn(answers, request.className);
    },
    addEventHandler: (handler: (update: unknown) => void) => handlers.push(handler),
    // Goes into the same list as the requests, so a test can check that the switch comes between
    // two of them.
    async _switchDC(dcId: number) {
      asked.push(`switch to ${dcId}`);
    },
  } as unknown as ParlevoxClient;

  const ask = (name: string) => async () => (await takeTurn(user, name)) as never;
  const parameters: SignInParameters = {
    phoneNumber: ask('phoneNumber'),
    phoneCode: ask('phoneCode'),
    password: ask('password'),
    firstAndLastNames: ask('firstAndLastNames'),
    qrCode: ask('qrCode'),
    onError: (error) => errors.push(error.message),
  };
  const accept = () => {
    for (const handler of handlers) handler(new Api.UpdateLoginToken());
  };
  return { client, parameters, time, asked, errors, accept };
}

// `AUTH_RESTART` is repeated inside the flow, so one phone number is enough for two
// `auth.SendCode` requests. Code '1' is refused and reported, code '2' leads to the password, and
// the password state is fetched anew for 'cat' and for 'dog'. Neither `AUTH_RESTART` nor
// `SESSION_PASSWORD_NEEDED` is reported to the user as an error.
test('a wrong code is asked again, and a password after the right one', async () => {
  const { client, parameters, asked, errors } = makeScene(
    {
      'auth.SendCode': [refusal('AUTH_RESTART'), SENT_CODE],
      'auth.SignIn': [refusal('PHONE_CODE_INVALID'), refusal('SESSION_PASSWORD_NEEDED')],
      'account.GetPassword': [{ hint: 'pet' }, { hint: 'pet' }],
      'auth.CheckPassword': [refusal('PASSWORD_HASH_INVALID'), SIGNED_IN],
    },
    { phoneNumber: ['+1'], phoneCode: ['1', '2'], password: ['cat', 'dog'] },
  );
  await expect(authFlow(client, CREDENTIALS, parameters)).resolves.toBe(USER);
  expect(errors).toEqual(['PHONE_CODE_INVALID', 'PASSWORD_HASH_INVALID']);
  expect(asked.filter((name) => name === 'auth.SendCode')).toHaveLength(2);
});

test('a request for the password hint is repeated only after the flood wait', async () => {
  const { client, parameters, time, asked } = makeScene(
    {
      'auth.SendCode': [SENT_CODE],
      'auth.SignIn': [refusal('SESSION_PASSWORD_NEEDED')],
      'account.GetPassword': [new FloodWaitError({ capture: 300 }), {}],
      'auth.CheckPassword': [SIGNED_IN],
    },
    { phoneNumber: ['+1'], phoneCode: ['1'], password: ['dog'] },
  );
  const signedIn = authFlow(client, CREDENTIALS, parameters);
  await time.pass(299_000);
  // One second before the 300 seconds are over. A repeated request would have been answered, and
  // `auth.CheckPassword` would then be the last name in the list.
  expect(asked.at(-1)).toBe('account.GetPassword');
  await time.pass(2000);
  await expect(signedIn).resolves.toBe(USER);
});

test.each([
  ['accepts the terms', true],
  ['is signed in although the answer to the terms got lost', refusal('INTERNAL')],
])('a new user gives a name and %s', async (_, termsAnswer) => {
  const termsOfService = new Api.help.TermsOfService({
    id: new Api.DataJSON({ data: '1' }),
  });
  // The empty first name is refused before a request goes out, so a single `auth.SignUp` answer is
  // enough. A refusal of the terms is only logged and doesn't show up in `errors`.
  const { client, parameters, asked, errors } = makeScene(
    {
      'auth.SendCode': [SENT_CODE],
      'auth.SignIn': [new Api.auth.AuthorizationSignUpRequired({ termsOfService })],
      'auth.SignUp': [SIGNED_IN],
      'help.AcceptTermsOfService': [termsAnswer],
    },
    { phoneNumber: ['+1'], phoneCode: ['1'], firstAndLastNames: [[''], ['Ada']] },
  );
  await expect(authFlow(client, CREDENTIALS, parameters)).resolves.toBe(USER);
  expect(errors).toEqual(['First name is required']);
  expect(asked.at(-1)).toBe('help.AcceptTermsOfService');
});

test('the user may go from the number and its code to the QR code, and back', async () => {
  const toNumber = new Error('RESTART_AUTH');
  const toQrCode = new Error('RESTART_AUTH_WITH_QR');
  // The path is: number to QR code, back to '+1', restart at its code, '+2', to the QR code from
  // there, back to '+3', and then code '1'. That takes three sent codes and two login tokens.
  const { client, parameters } = makeScene(
    {
      'auth.ExportLoginToken': [loginToken(1), loginToken(2)],
      'auth.SendCode': [SENT_CODE, SENT_CODE, SENT_CODE],
      'auth.SignIn': [SIGNED_IN],
    },
    {
      phoneNumber: [toQrCode, '+1', '+2', '+3'],
      qrCode: [toNumber, toNumber],
      phoneCode: [toNumber, toQrCode, '1'],
    },
  );
  await expect(authFlow(client, CREDENTIALS, parameters)).resolves.toBe(USER);
});

test('the user can leave a QR code while the server keeps the next one waiting', async () => {
  const { client, parameters, time } = makeScene(
    {
      'auth.ExportLoginToken': [loginToken(1), new Promise(() => undefined)],
      'auth.SendCode': [SENT_CODE],
      'auth.SignIn': [SIGNED_IN],
    },
    { phoneNumber: ['+1'], phoneCode: ['1'] },
  );
  let leave = (_error: Error) => {};
  parameters.initialMethod = 'qrCode';
  parameters.qrCode = () =>
    new Promise((_resolve, reject) => {
      leave = reject;
    });
  const signedIn = authFlow(client, CREDENTIALS, parameters);
  // After 30 seconds the second token is requested and stays open, so the user leaves while the
  // flow waits for the server, not for the pause.
  await time.pass(31_000);
  leave(new Error('RESTART_AUTH'));
  await expect(signedIn).resolves.toBe(USER);
});

test('a QR code is renewed until it is accepted, here for an account of another data centre', async () => {
  const { client, parameters, time, asked, accept } = makeScene(
    {
      'auth.ExportLoginToken': [
        loginToken(1),
        loginToken(2),
        new Api.auth.LoginTokenMigrateTo({ dcId: 4, token: Uint8Array.of(3) }),
      ],
      'auth.ImportLoginToken': [new Api.auth.LoginTokenSuccess({ authorization: SIGNED_IN })],
    },
    {},
  );
  const shown: number[] = [];
  parameters.initialMethod = 'qrCode';
  parameters.qrCode = ({ token }) => {
    shown.push(token[0]);
    return new Promise(() => undefined);
  };
  const signedIn = authFlow(client, CREDENTIALS, parameters);
  await time.pass(31_000);
  expect(shown).toEqual([1, 2]);
  accept();
  await expect(signedIn).resolves.toBe(USER);
  // The update came after token 2 was loaded, so the flow asks once more and learns the data
  // centre. The import has to follow the switch.
  expect(asked.slice(-3)).toEqual(['auth.ExportLoginToken', 'switch to 4', 'auth.ImportLoginToken']);
});

test.each([
  ['success', new Api.auth.LoginTokenSuccess({ authorization: SIGNED_IN })],
  ['the wish for a password', refusal('SESSION_PASSWORD_NEEDED')],
])('an accepted QR code whose update was lost is noticed at the next renewal, by %s', async (_, outcome) => {
  // `accept` isn't called here: the second export, after 30 seconds, brings the outcome, either as
  // an answer or as a refusal that leads to the password.
  const { client, parameters, time } = makeScene(
    {
      'auth.ExportLoginToken': [loginToken(1), outcome],
      'account.GetPassword': [{}],
      'auth.CheckPassword': [SIGNED_IN],
    },
    { password: ['dog'] },
  );
  parameters.initialMethod = 'qrCode';
  parameters.qrCode = () => new Promise(() => undefined);
  const signedIn = authFlow(client, CREDENTIALS, parameters);
  await time.pass(31_000);
  await expect(signedIn).resolves.toBe(USER);
});

test('a refused web token is reported and leads to the usual way', async () => {
  const { client, parameters } = makeScene(
    {
      'auth.ImportWebTokenAuthorization': [refusal('TOKEN_INVALID')],
      'auth.SendCode': [SENT_CODE],
      'auth.SignIn': [SIGNED_IN],
    },
    { phoneNumber: ['+1'], phoneCode: ['1'] },
  );
  const webAuthTokenFailed = vi.fn();
  const signedIn = authFlow(client, CREDENTIALS, { ...parameters, webAuthToken: 'token', webAuthTokenFailed });
  await expect(signedIn).resolves.toBe(USER);
  expect(webAuthTokenFailed).toHaveBeenCalledOnce();
});
