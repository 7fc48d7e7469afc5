/*
 * Signs a bot or a user in and returns the account, asking through the callbacks in
 * `SignInParameters` for whatever the server still wants. `authFlow` picks one way: bot token, web
 * token, phone number or QR code. The phone and QR flows call one another when the user changes
 * the method, a refused web token falls back to one of them, and a password request from any of
 * the user's ways ends in `signInWithPassword`. Server refusals and the user's choices both travel
 * as errors and are told apart by their message.
 */
import { ResolvablePromise } from '../resolvablePromise';
import { pause } from '../surroundings';
import { Api } from '../tl';
import { getDisplayName } from '../utils';
import type { ParlevoxClient } from './client';
import { getTemporaryFailureWaitMs, outlastTemporaryFailures } from './invoke';
import { computeCheck } from './password';

export type ApiCredentials = { apiId: number; apiHash: string };

/**
 * The callbacks steer the flow by how they settle. `phoneNumber` and `phoneCode` may reject with
 * `RESTART_AUTH_WITH_QR` to change to the QR code, `phoneCode` and `qrCode` with `RESTART_AUTH` to
 * go back to the number. These texts are part of the interface and have to match exactly.
 */
export type SignInParameters = {
  /**
   * Takes precedence over the other ways. Even an empty string counts as given here, while an
   * empty `webAuthToken` is passed over.
   */
  botAuthToken?: string;
  webAuthToken?: string;
  webAuthTokenFailed?: () => void;
  initialMethod?: 'phoneNumber' | 'qrCode';
  /**
   * A fixed number can't be corrected, so a failure to send the code to it ends the sign-in. A
   * callback is asked again.
   */
  phoneNumber: string | (() => Promise<string>);
  forceSMS?: boolean;
  phoneCode: (isCodeViaApp?: boolean) => Promise<string>;
  password: (hint?: string, noReset?: boolean) => Promise<string>;
  firstAndLastNames: () => Promise<[string, string?]>;
  /**
   * Should stay pending while the code is on the screen: once it resolves, the next code is
   * requested without the usual 30 seconds.
   */
  qrCode: (qrCode: { token: Uint8Array; expires: number }) => Promise<void>;
  signedIn?: (user: Api.TypeUser) => void;
  onError: (error: Error) => void;
  shouldThrowIfUnauthorized?: boolean;
};

type SentCode = { phoneCodeHash: string; isCodeViaApp: boolean };

/**
 * A shown code is replaced after this time whatever its `expires` says; that value is only handed
 * to the `qrCode` callback.
 */
const QR_CODE_INTERVAL_MS = 30_000;

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error));
const toError = (error: unknown) => (error instanceof Error ? error : new Error(String(error)));

export type FirstState = {
  state: Api.updates.State;
  /**
   * Whether the server was too busy for the first request for the state. It may have answered other
   * requests before the repeated one.
   */
  isLate: boolean;
};

/** Returns the account's state, or nothing if the session isn't signed in. */
export async function checkAuthorization(client: ParlevoxClient, shouldThrow = false): Promise<FirstState | undefined> {
  // Counted before each request: success at the first attempt leaves 1, so `isLate` is false, and
  // success at the third leaves 3.
  let attempts = 0;
  try {
    // If this check fails, the page signs out. So it is repeated while the server is only busy.
    const state = await outlastTemporaryFailures(client.surroundings, () => {
      attempts += 1;
      return client.invoke(new Api.updates.GetState());
    });
    return { state, isLate: attempts > 1 };
  } catch (error) {
    if (shouldThrow) throw error;
    return undefined;
  }
}

/** Signs in; asks the user for whatever is needed, until it succeeds. */
export async function authFlow(
  client: ParlevoxClient,
  credentials: ApiCredentials,
  parameters: SignInParameters,
): Promise<Api.TypeUser> {
  const user = await chooseFlow(client, credentials, parameters);
  parameters.signedIn?.(user);
  client.logger.info(`Signed in successfully as ${getDisplayName(user)}`);
  return user;
}

function chooseFlow(client: ParlevoxClient, credentials: ApiCredentials, parameters: SignInParameters) {
  if (parameters.botAuthToken !== undefined) return signInBot(client, credentials, parameters.botAuthToken);
  if (parameters.webAuthToken) return signInUserWithWebToken(client, credentials, parameters);
  return signInUserWithPreferredMethod(client, credentials, parameters);
}

export function signInUserWithPreferredMethod(
  client: ParlevoxClient,
  credentials: ApiCredentials,
  parameters: SignInParameters,
): Promise<Api.TypeUser> {
  return parameters.initialMethod === 'qrCode'
    ? signInUserWithQrCode(client, credentials, parameters)
    : signInUserWithPhone(client, credentials, parameters);
}

async function signInBot(client: ParlevoxClient, { apiId, apiHash }: ApiCredentials, botAuthToken: string) {
  const answer = await client.invoke(new Api.auth.ImportBotAuthorization({ apiId, apiHash, botAuthToken }));
  return getUser(answer);
}

async function signInUserWithWebToken(
  client: ParlevoxClient,
  credentials: ApiCredentials,
  parameters: SignInParameters,
): Promise<Api.TypeUser> {
  try {
    const { apiId, apiHash } = credentials;
    const webAuthToken = parameters.webAuthToken!;
    const answer = await client.invoke(new Api.auth.ImportWebTokenAuthorization({ webAuthToken, apiId, apiHash }));
    if (answer instanceof Api.auth.Authorization) return answer.user;
    // Thrown inside the `try`, so a token without an account takes the same way as a refused one:
    // it is reported and the preferred method follows. Only the wish for a password continues from
    // the token.
    throw new Error('SIGN_UP_REQUIRED');
  } catch (error) {
    if (messageOf(error) === 'SESSION_PASSWORD_NEEDED') return signInWithPassword(client, parameters, true);
    client.logger.error(`Failed to login with web token: ${error}`);
    parameters.webAuthTokenFailed?.();
    return signInUserWithPreferredMethod(client, credentials, { ...parameters, webAuthToken: undefined });
  }
}

async function signInUserWithPhone(
  client: ParlevoxClient,
  credentials: ApiCredentials,
  parameters: SignInParameters,
): Promise<Api.TypeUser> {
  // A 'restart' from the second stage goes back to the first, which gets a number and sends a new
  // code, because the hash that `enterCode` uses comes from that sending.
  for (;;) {
    const request = await requestCode(client, credentials, parameters);
    if (request === 'qrCode') return signInUserWithQrCode(client, credentials, parameters);

    const outcome = await enterCode(client, request, parameters);
    if (outcome === 'qrCode') return signInUserWithQrCode(client, credentials, parameters);
    if (outcome !== 'restart') return outcome;
  }
}

async function requestCode(
  client: ParlevoxClient,
  credentials: ApiCredentials,
  { phoneNumber: givenNumber, forceSMS, onError }: SignInParameters,
): Promise<(SentCode & { phoneNumber: string }) | 'qrCode'> {
  for (;;) {
    try {
      const phoneNumber = typeof givenNumber === 'string' ? givenNumber : await givenNumber();
      const sentCode = await sendCode(client, credentials, phoneNumber, forceSMS);
      if (typeof sentCode.phoneCodeHash !== 'string') throw new Error('Failed to retrieve phone code hash');
      return { ...sentCode, phoneNumber };
    } catch (error) {
      if (typeof givenNumber === 'string') throw error;
      if (messageOf(error) === 'RESTART_AUTH_WITH_QR') return 'qrCode';
      onError(toError(error));
    }
  }
}

async function enterCode(
  client: ParlevoxClient,
  { phoneNumber, phoneCodeHash, isCodeViaApp }: SentCode & { phoneNumber: string },
  parameters: SignInParameters,
): Promise<Api.TypeUser | 'restart' | 'qrCode'> {
  let phoneCode: string | undefined;
  for (;;) {
    try {
      try {
        phoneCode = await parameters.phoneCode(isCodeViaApp);
      } catch (error) {
        if (messageOf(error) === 'RESTART_AUTH') return 'restart';
        if (messageOf(error) === 'RESTART_AUTH_WITH_QR') return 'qrCode';
      }
      if (!phoneCode) throw new Error('Code is empty');

      const answer = await client.invoke(new Api.auth.SignIn({ phoneNumber, phoneCodeHash, phoneCode }));
      if (!(answer instanceof Api.auth.AuthorizationSignUpRequired)) return answer.user;
      // The server has accepted the code but knows no account for the number. Number and hash are
      // enough for the sign-up; the code isn't sent again.
      return await signUp(client, { phoneNumber, phoneCodeHash }, answer.termsOfService, parameters);
    } catch (error) {
      if (messageOf(error) === 'SESSION_PASSWORD_NEEDED') return signInWithPassword(client, parameters);
      parameters.onError(toError(error));
    }
  }
}

async function signUp(
  client: ParlevoxClient,
  { phoneNumber, phoneCodeHash }: { phoneNumber: string; phoneCodeHash: string },
  terms: Api.help.TypeTermsOfService | undefined,
  { firstAndLastNames, onError }: SignInParameters,
): Promise<Api.TypeUser> {
  for (;;) {
    try {
      // `['Ada']` gives the last name as an empty string, while `['']` fails the next check and
      // leads to the question again.
      const [firstName, lastName = ''] = await firstAndLastNames();
      if (!firstName) throw new Error('First name is required');

      const answer = await client.invoke(new Api.auth.SignUp({ phoneNumber, phoneCodeHash, firstName, lastName }));
      const user = getUser(answer);
      // The account exists now even if this fails, and a second sign-up would be refused.
      if (terms) {
        await client
          .invoke(new Api.help.AcceptTermsOfService({ id: terms.id }))
          .catch((error) => client.logger.warn(`The terms could not be accepted: ${error}`));
      }
      return user;
    } catch (error) {
      onError(toError(error));
    }
  }
}

async function sendCode(
  client: ParlevoxClient,
  { apiId, apiHash }: ApiCredentials,
  phoneNumber: string,
  forceSMS = false,
): Promise<SentCode> {
  // Only `AUTH_RESTART` leads to another round, and that begins with a new `auth.SendCode` even if
  // it was the resend that got refused. Other errors go to `requestCode`, which decides whether to
  // ask for the number again.
  for (;;) {
    try {
      const settings = new Api.CodeSettings({});
      const sent = checkSentCode(await client.invoke(new Api.auth.SendCode({ phoneNumber, apiId, apiHash, settings })));
      if (!forceSMS || sent.type instanceof Api.auth.SentCodeTypeSms) return describeSentCode(sent);

      const { phoneCodeHash } = sent;
      return describeSentCode(
        checkSentCode(await client.invoke(new Api.auth.ResendCode({ phoneNumber, phoneCodeHash }))),
      );
    } catch (error) {
      if (messageOf(error) !== 'AUTH_RESTART') throw error;
    }
  }
}

function checkSentCode(answer: Api.auth.TypeSentCode): Api.auth.SentCode {
  if (answer instanceof Api.auth.SentCode) return answer;
  throw new Error('Unexpected SentCodeSuccess');
}

const describeSentCode = ({ phoneCodeHash, type }: Api.auth.SentCode): SentCode => ({
  phoneCodeHash,
  isCodeViaApp: type instanceof Api.auth.SentCodeTypeApp,
});

async function signInUserWithQrCode(
  client: ParlevoxClient,
  credentials: ApiCredentials,
  parameters: SignInParameters,
): Promise<Api.TypeUser> {
  const accepted = new ResolvablePromise<'accepted'>();
  // Registered before the first code is requested, so no acceptance can come too early for it. The
  // update is only a signal; the result comes from an export.
  client.addEventHandler(
    (update) => {
      if (update instanceof Api.UpdateLoginToken) accepted.resolve('accepted');
    },
    { build: (update) => update },
  );

  let isOver = false;
  let lastExport: Promise<Api.auth.TypeLoginToken> | undefined;
  const showTokens = async (): Promise<Api.auth.TypeLoginToken> => {
    // No code is on the screen yet, so there is nothing to leave: a promise that never settles has
    // no effect on the first race.
    let shown = new Promise<void>(() => undefined);
    while (!isOver) {
      const newExport = exportLoginToken(client, credentials);
      lastExport = newExport;
      // While the next code is loading, the user can still leave this screen: `shown` then rejects.
      const answer = await Promise.race([newExport, shown.then(() => newExport)]);
      // The user may have scanned the last code although the update about it got lost. Then the
      // server sends the result in place of a new code.
      if (!(answer instanceof Api.auth.LoginToken)) return answer;
      // The update may have arrived while this token was loading. Without this check, a new code
      // would appear while the sign-in is being finished.
      if (isOver) break;

      const { token, expires } = answer;
      shown = parameters.qrCode({ token, expires });
      await Promise.race([shown, pause(client.surroundings, QR_CODE_INTERVAL_MS)]);
    }
    // The race below has been decided by then. A promise that never settles leaves the result to
    // the code there.
    return new Promise(() => undefined);
  };

  try {
    // `showTokens` runs up to its first `await` when it is called, so `lastExport` is set before
    // this race can end.
    await Promise.race([showTokens(), accepted.promise]);
    isOver = true;
    // The last request for a QR code may still be open. Its answer can already be the result of the sign-in.
    let answer = await lastExport!;
    // An ordinary token was loaded before the acceptance took effect, so one more request has to
    // bring the outcome.
    if (answer instanceof Api.auth.LoginToken) answer = await exportLoginToken(client, credentials);
    // The `await` matters: without it, a `SESSION_PASSWORD_NEEDED` from the import would pass by
    // the `catch` below.
    return await finishQrSignIn(client, answer);
  } catch (error) {
    isOver = true;
    const message = messageOf(error);
    if (message === 'RESTART_AUTH') return signInUserWithPhone(client, credentials, parameters);
    if (message === 'SESSION_PASSWORD_NEEDED') return signInWithPassword(client, parameters);
    throw error;
  }
}

/** The QR code may be shown for days, so a busy server must not end the sign-in. */
function exportLoginToken(client: ParlevoxClient, { apiId, apiHash }: ApiCredentials) {
  return outlastTemporaryFailures(client.surroundings, () =>
    client.invoke(new Api.auth.ExportLoginToken({ apiId, apiHash, exceptIds: [] })),
  );
}

async function finishQrSignIn(client: ParlevoxClient, answer: Api.auth.TypeLoginToken): Promise<Api.TypeUser> {
  let result = answer;
  if (result instanceof Api.auth.LoginTokenMigrateTo) {
    // Only the account's own data centre can finish the sign-in.
    await client._switchDC(result.dcId);
    result = await client.invoke(new Api.auth.ImportLoginToken({ token: result.token }));
  }
  // Both layers are checked: a success can also wrap a demand for a sign-up, which this flow can't
  // fulfil, so it falls through to the error.
  if (result instanceof Api.auth.LoginTokenSuccess && result.authorization instanceof Api.auth.Authorization) {
    return result.authorization.user;
  }
  throw new Error();
}

async function signInWithPassword(
  client: ParlevoxClient,
  { password: askPassword, onError }: SignInParameters,
  noReset = false,
): Promise<Api.TypeUser> {
  for (;;) {
    let hasUserAnswered = false;
    try {
      const state = await client.invoke(new Api.account.GetPassword());
      const password = await askPassword(state.hint, noReset);
      // Set before the checks below: after a wrong or empty password, typing the next one is pause
      // enough. If the question itself is rejected, the flag stays false and the pause applies.
      hasUserAnswered = true;
      if (!password) throw new Error('Password is empty');

      const proof = await computeCheck(state, password);
      return getUser(await client.invoke(new Api.auth.CheckPassword({ password: proof })));
    } catch (error) {
      onError(toError(error));
      // Without a pause, requests that fail before the user is asked would be repeated at full speed.
      if (!hasUserAnswered) await pause(client.surroundings, getTemporaryFailureWaitMs(error));
    }
  }
}

function getUser(answer: Api.auth.TypeAuthorization): Api.TypeUser {
  if (answer instanceof Api.auth.Authorization) return answer.user;
  throw new Error('SIGN_UP_REQUIRED');
}
