import { Api } from '../../schema';
import { userView } from '../../views/peerViews';
import type { AuthorizationRow } from '../../world/types';
import { badRequest } from '../failure';
import type { Call, On } from '../registry';
import { authorizationsOf, endAuthorization } from '../signIn/signIn';
import { change } from './privacy';

/** The devices on which the user is signed in. */
export function addSessionMethods(on: On): void {
  on(Api.account.GetAuthorizations, (_request, call) => {
    const authorizations = authorizationsOf(call.world, call.userId).map(
      (row) =>
        new Api.Authorization({
          current: row.id === call.caller.key.authorizationId,
          officialApp: true,
          unconfirmed: row.isUnconfirmed,
          callRequestsDisabled: row.refusesCalls,
          encryptedRequestsDisabled: row.refusesSecretChats,
          hash: row.id === call.caller.key.authorizationId ? 0n : row.hash,
          deviceModel: row.device.model,
          platform: row.device.platform,
          systemVersion: row.device.systemVersion,
          appName: 'Parlevox',
          appVersion: row.device.appVersion,
          dateCreated: row.dateCreated,
          dateActive: row.dateActive,
          ...(row.place ?? { ip: '127.0.0.1', country: call.write('thisMachine'), region: '' }),
        }),
    );
    const { authorizationDays } = call.world.account(call.userId);
    return new Api.account.Authorizations({ authorizationTtlDays: authorizationDays, authorizations });
  });

  on(Api.account.ResetAuthorization, ({ hash }, call) => {
    throwOut(call, authorizationBy(call, hash));
    return true;
  });

  on(Api.account.ChangeAuthorizationSettings, (request, call) => {
    const { hash, confirmed, callRequestsDisabled, encryptedRequestsDisabled } = request;
    const authorization = authorizationBy(call, hash);
    if (confirmed) {
      authorization.isUnconfirmed = undefined;
      call.news.tell(call.userId, new Api.UpdateNewAuthorization({ hash }));
    }
    if (callRequestsDisabled !== undefined) authorization.refusesCalls = callRequestsDisabled;
    if (encryptedRequestsDisabled !== undefined) authorization.refusesSecretChats = encryptedRequestsDisabled;
    call.world.authorizations.changed(authorization.id);
    return true;
  });

  on(Api.account.SetAuthorizationTTL, ({ authorizationTtlDays }, call) =>
    change(call, { authorizationDays: authorizationTtlDays }),
  );

  on(Api.account.GetWebAuthorizations, (_request, { world, userId }) => {
    const { websites = [] } = world.account(userId);
    return new Api.account.WebAuthorizations({
      authorizations: websites.map((website) => new Api.WebAuthorization(website)),
      users: websites.map(({ botId }) => userView(world, userId, world.user(botId)!)),
    });
  });

  on(Api.account.ResetWebAuthorization, ({ hash }, call) => {
    const { websites = [] } = call.world.account(call.userId);
    if (!websites.some((website) => website.hash === hash)) throw badRequest('HASH_INVALID');
    return change(call, { websites: websites.filter((website) => website.hash !== hash) });
  });

  on(Api.account.ResetWebAuthorizations, (_request, call) => change(call, { websites: [] }));

  on(Api.auth.ResetAuthorizations, (_request, call) => {
    for (const authorization of authorizationsOf(call.world, call.userId)) {
      if (authorization.id !== call.caller.key.authorizationId) throwOut(call, authorization);
    }
    return true;
  });
}

/** Signs a device out. `UpdatesTooLong` makes it ask for missed updates, and so it learns that it was signed out. */
function throwOut(call: Call, authorization: AuthorizationRow) {
  const sessions = call.server.devices
    .sessionsOf(call.userId)
    .filter(({ key }) => key.authorizationId === authorization.id);
  endAuthorization(call, authorization);
  for (const session of sessions) {
    session.queueObject(new Api.UpdatesTooLong(), true);
    session.flush();
  }
}

function authorizationBy(call: Call, hash: bigint) {
  const found = authorizationsOf(call.world, call.userId).find((authorization) => authorization.hash === hash);
  if (!found) throw badRequest('HASH_INVALID');
  return found;
}
