import { DH_GENERATOR, DH_LENGTH, DH_PRIME } from '../../protocol/group';
import { writeBigEndian } from '../../protocol/numbers';
import { Api } from '../../schema';
import { userView } from '../../views/peerViews';
import { SERVICE_USER_ID, userKey } from '../../world/peers';
import { post } from '../../world/posting';
import type { News } from '../../world/sequence';
import type { AuthorizationRow, UserRow } from '../../world/types';
import type { World } from '../../world/world';
import { badRequest, RequestFailure } from '../failure';
import { deleteCopies } from '../messages/moderation';
import type { Call } from '../registry';

const BROWSERS = [
  ['Edg', 'Edge'],
  ['OPR', 'Opera'],
  ['Firefox', 'Firefox'],
  ['Chrome', 'Chrome'],
  ['Version', 'Safari'],
];

/** Ties the client's key to the user. From now on, requests with this key are the user's. */
export function signIn(call: Call, user: UserRow): Api.auth.Authorization {
  if (signedInUser(call)?.id !== user.id) authorize(call, user);
  return new Api.auth.Authorization({ user: userView(call.world, user.id, user) });
}

/** The user who is signed in with the caller's key. */
export function signedInUser({ world, caller }: Call): UserRow | undefined {
  const { authorizationId } = caller.key;
  const authorization = authorizationId === undefined ? undefined : world.authorizations.get(authorizationId);
  return authorization && world.user(authorization.userId);
}

function authorize(call: Call, user: UserRow): void {
  const { world, caller, news } = call;
  const { device } = caller.key;
  const now = world.now();
  const others = authorizationsOf(world, user.id).filter(({ place }) => !place);
  const authorization: AuthorizationRow = {
    id: world.nextNumber('authorization'),
    userId: user.id,
    hash: world.randomLong(),
    dateCreated: now,
    dateActive: now,
    // The user's other devices ask whether this sign-in was really theirs.
    isUnconfirmed: others.length > 0 || undefined,
    device: {
      model: nameDevice(device?.deviceModel ?? ''),
      platform: 'Web',
      systemVersion: device?.systemVersion ?? '',
      appVersion: device?.appVersion ?? '',
    },
  };
  world.authorizations.set(authorization.id, authorization);
  caller.key.authorizationId = authorization.id;
  caller.key.pendingUserId = undefined;
  world.keys.changed(`${caller.dc.id}/${caller.key.id}`);

  if (others.length) {
    news.tell(
      user.id,
      new Api.UpdateNewAuthorization({
        hash: authorization.hash,
        date: now,
        device: authorization.device.model,
        location: call.write('thisMachine'),
        unconfirmed: true,
      }),
    );
    tellByService(
      world,
      news,
      user.id,
      call.write('newSignIn', authorization.device.model || call.write('unknownDevice')),
    );
  }
}

/** Finds the name of the browser. Its description also names other browsers, for compatibility. */
function nameDevice(model: string): string {
  for (const [mark, name] of BROWSERS) {
    const version = model.split(`${mark}/`)[1];
    if (version) return `${name} ${Number.parseInt(version, 10)}`;
  }
  return model;
}

/** Signs the user in unless the account has a password. Then the password has to follow. */
export function signInUnlessGuarded(call: Call, user: UserRow): Api.auth.Authorization {
  if (signedInUser(call)?.id === user.id || !call.world.account(user.id).password) return signIn(call, user);
  call.caller.key.pendingUserId = user.id;
  throw new RequestFailure(401, 'SESSION_PASSWORD_NEEDED');
}

export function authorizationsOf(world: World, userId: bigint): AuthorizationRow[] {
  return [...world.authorizations.values()].filter((authorization) => authorization.userId === userId);
}

export function endAuthorization(call: Call, { id }: AuthorizationRow): void {
  const { world } = call;
  world.authorizations.delete(id);
  for (const [name, key] of world.keys.entries()) {
    if (key.authorizationId !== id) continue;
    key.authorizationId = undefined;
    world.keys.changed(name);
  }
}

/**
 * Sends a message of the service account. A repeated text replaces the earlier message, since some users sign in often.
 */
export function tellByService(world: World, news: News, userId: bigint, text: string): void {
  if (!world.user(SERVICE_USER_ID)) return;
  const box = userKey(userId);
  const notes = world.messagesAt(box, world.histories.idsOf(box, userKey(SERVICE_USER_ID)));
  const same = notes.filter((note) => note.text === text);
  deleteCopies({ world, news, userId }, same, ({ ids }) => [...ids.keys()]);
  post(world, news, { to: box, senderId: SERVICE_USER_ID, text });
}

export function passwordAlgorithm(salt1: Uint8Array, salt2: Uint8Array) {
  return new Api.PasswordKdfAlgoSHA256SHA256PBKDF2HMACSHA512iter100000SHA256ModPow({
    salt1,
    salt2,
    g: DH_GENERATOR,
    p: writeBigEndian(DH_PRIME, DH_LENGTH),
  });
}

export function checkApi(call: Call, apiId: number, apiHash: string): void {
  const { options } = call.server;
  if (apiId !== options.apiId || apiHash !== options.apiHash) throw badRequest('API_ID_INVALID');
}
