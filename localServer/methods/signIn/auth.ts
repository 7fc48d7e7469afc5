import { Api } from '../../schema';
import { userView } from '../../views/peerViews';
import { greetNewcomer } from '../../world/chattyContact';
import { SERVICE_USER_ID, userKey } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import type { UserRow } from '../../world/types';
import { badRequest, RequestFailure } from '../failure';
import type { Call, On } from '../registry';
import {
  authorizationsOf,
  checkApi,
  endAuthorization,
  signedInUser,
  signInUnlessGuarded,
  tellByService,
} from './signIn';

const CODE_DIGITS = 5;
const TOKEN_SECONDS = 30;

/**
 * Signing in by code, by QR code, or with the authorisation of another data centre. A client that has lost the answer
 * asks again under the same key, and gets it although its code or token was used up.
 */
export function addAuthMethods(on: On): void {
  on(Api.auth.SendCode, ({ phoneNumber, apiId, apiHash }, call) => {
    checkApi(call, apiId, apiHash);
    return sendCode(call, readPhone(phoneNumber));
  });

  on(Api.auth.ResendCode, ({ phoneNumber, phoneCodeHash }, call) => {
    const phone = readPhone(phoneNumber);
    codeBy(call, phoneCodeHash, phone);
    showCode(call, phone);
    return new Api.auth.SentCode({ type: new Api.auth.SentCodeTypeSms(), phoneCodeHash });
  });

  on(Api.auth.SignIn, ({ phoneNumber, phoneCodeHash, phoneCode }, call) => {
    const phone = readPhone(phoneNumber);
    const code = codeBy(call, phoneCodeHash, phone);
    if (phoneCode !== codeFor(phone)) throw badRequest('PHONE_CODE_INVALID');

    const user = call.world.findByPhone(phone);
    if (user) return signInUnlessGuarded(call, user);
    code.isEntered = true;
    const terms = new Api.help.TermsOfService({ id: new Api.DataJSON({ data: '{"terms":1}' }) });
    return new Api.auth.AuthorizationSignUpRequired({ termsOfService: terms });
  });

  on(Api.auth.SignUp, ({ phoneNumber, phoneCodeHash, firstName, lastName }, call) => {
    const phone = readPhone(phoneNumber);
    if (!codeBy(call, phoneCodeHash, phone).isEntered) throw badRequest('PHONE_CODE_INVALID');
    if (!firstName.trim()) throw badRequest('FIRSTNAME_INVALID');
    const user = call.world.findByPhone(phone) ?? createUser(call, phone, firstName.trim(), lastName.trim());
    return signInUnlessGuarded(call, user);
  });

  on(Api.auth.LogOut, (_request, call) => {
    const { authorizationId } = call.caller.key;
    const authorization = authorizationId === undefined ? undefined : call.world.authorizations.get(authorizationId);
    if (authorization) endAuthorization(call, authorization);
    return new Api.auth.LoggedOut();
  });

  on(Api.auth.ExportAuthorization, ({ dcId }, call) => {
    const id = call.userId;
    if (!call.server.dataCentres.has(dcId) || dcId === call.caller.dc.id) throw badRequest('DC_ID_INVALID');
    const bytes = call.server.options.surroundings.randomBytes(32);
    call.server.exports.set(Buffer.from(bytes).toString('hex'), {
      dcId,
      userId: id,
      authorizationId: call.caller.key.authorizationId!,
    });
    return new Api.auth.ExportedAuthorization({ id, bytes });
  });

  on(Api.auth.ImportAuthorization, ({ id, bytes }, call) => {
    const name = Buffer.from(bytes).toString('hex');
    const exported = call.server.exports.get(name);
    if (exported?.userId !== id || exported.dcId !== call.caller.dc.id) throw badRequest('AUTH_BYTES_INVALID');
    call.server.exports.delete(name);
    call.caller.key.authorizationId = exported.authorizationId;
    call.world.keys.changed(`${call.caller.dc.id}/${call.caller.key.id}`);
    return new Api.auth.Authorization({ user: userView(call.world, id, call.user) });
  });

  on(Api.auth.ExportLoginToken, ({ apiId, apiHash }, call) => {
    checkApi(call, apiId, apiHash);
    const { key, dc } = call.caller;
    const accepted = [...call.server.loginTokens].find(([, token]) => token.keyId === key.id && token.acceptedBy);
    const user = accepted ? call.world.user(accepted[1].acceptedBy!) : signedInUser(call);
    if (!user) return createLoginToken(call);

    if (accepted && user.dcId !== dc.id) {
      return new Api.auth.LoginTokenMigrateTo({ dcId: user.dcId, token: Buffer.from(accepted[0], 'base64url') });
    }
    const authorization = signInUnlessGuarded(call, user);
    if (accepted) call.server.loginTokens.delete(accepted[0]);
    return new Api.auth.LoginTokenSuccess({ authorization });
  });

  on(Api.auth.ImportLoginToken, ({ token }, call) => {
    const name = Buffer.from(token).toString('base64url');
    const userId = call.server.loginTokens.get(name)?.acceptedBy ?? signedInUser(call)?.id;
    if (userId === undefined) throw badRequest('AUTH_TOKEN_INVALID');
    const authorization = signInUnlessGuarded(call, call.world.user(userId)!);
    call.server.loginTokens.delete(name);
    return new Api.auth.LoginTokenSuccess({ authorization });
  });

  on(Api.auth.ImportWebTokenAuthorization, ({ apiId, apiHash, webAuthToken }, call) => {
    checkApi(call, apiId, apiHash);
    const userId = call.server.webTokens.get(webAuthToken) ?? signedInUser(call)?.id;
    if (userId === undefined) throw badRequest('AUTH_TOKEN_INVALID');
    const user = call.world.user(userId)!;
    if (user.dcId !== call.caller.dc.id) throw new RequestFailure(303, `USER_MIGRATE_${user.dcId}`);
    const authorization = signInUnlessGuarded(call, user);
    call.server.webTokens.delete(webAuthToken);
    return authorization;
  });

  on(Api.auth.ImportBotAuthorization, () => {
    throw badRequest('ACCESS_TOKEN_INVALID');
  });
}

/** The server can't send text messages, so the code is simply the last digits of the phone number. */
export function codeFor(phone: string): string {
  return phone.slice(-CODE_DIGITS);
}

function sendCode(call: Call, phone: string): Api.auth.SentCode {
  const user = call.world.findByPhone(phone);
  if (user && user.dcId !== call.caller.dc.id) throw new RequestFailure(303, `PHONE_MIGRATE_${user.dcId}`);

  const phoneCodeHash = call.world.randomText(9);
  call.server.codes.set(phoneCodeHash, { phone });
  showCode(call, phone);
  const isOnline = Boolean(user && authorizationsOf(call.world, user.id).length);
  if (user && isOnline) tellByService(call.world, call.news, user.id, call.write('signInCode', codeFor(phone)));
  return new Api.auth.SentCode({
    type: isOnline ? new Api.auth.SentCodeTypeApp() : new Api.auth.SentCodeTypeSms(),
    phoneCodeHash,
  });
}

function codeBy({ server }: Call, hash: string, phone: string) {
  const code = server.codes.get(hash);
  if (code?.phone !== phone) throw badRequest('PHONE_CODE_EXPIRED');
  return code;
}

function showCode(call: Call, phone: string): void {
  call.server.options.showCode(phone, codeFor(phone));
}

function readPhone(text: string): string {
  const digits = text.replace(/\D/g, '');
  if (digits.length < 8 || digits.length > 15) throw badRequest('PHONE_NUMBER_INVALID');
  return digits;
}

function createLoginToken(call: Call): Api.auth.LoginToken {
  const { world, caller } = call;
  const token = call.server.options.surroundings.randomBytes(32);
  call.server.loginTokens.set(Buffer.from(token).toString('base64url'), { keyId: caller.key.id, dcId: caller.dc.id });
  return new Api.auth.LoginToken({ token, expires: world.now() + TOKEN_SECONDS });
}

function createUser(call: Call, phone: string, firstName: string, lastName: string): UserRow {
  const { world, news } = call;
  const user: UserRow = {
    id: BigInt(500_000_000 + world.nextNumber('signUp')),
    accessHash: world.randomLong(),
    dcId: call.caller.dc.id,
    phone,
    firstName,
    lastName,
    about: '',
    usernames: [],
    photoIds: [],
    lastSeen: world.now(),
  };
  world.users.set(user.id, user);
  for (const account of [...world.accounts.values()]) {
    const names = account.awaited?.get(phone);
    if (!names) continue;
    account.awaited!.delete(phone);
    account.contacts.set(user.id, names);
    world.accounts.changed(account.userId);
    if (account.isSilentOnSignUp) continue;
    serviceMessage({ world, news, userId: user.id }, userKey(account.userId), new Api.MessageActionContactSignUp());
  }
  if (world.user(SERVICE_USER_ID)) tellByService(world, news, user.id, `Welcome, ${firstName}.`);
  greetNewcomer(world, news, user);
  return user;
}
