import { Api } from '../../schema';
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
          hash: row.id === call.caller.key.authorizationId ? 0n : row.hash,
          deviceModel: row.device.model,
          platform: row.device.platform,
          systemVersion: row.device.systemVersion,
          appName: 'Parlevox',
          appVersion: row.device.appVersion,
          dateCreated: row.dateCreated,
          dateActive: row.dateActive,
          ip: '127.0.0.1',
          country: 'This machine',
          region: '',
        }),
    );
    const { authorizationDays } = call.world.account(call.userId);
    return new Api.account.Authorizations({ authorizationTtlDays: authorizationDays, authorizations });
  });

  on(Api.account.ResetAuthorization, ({ hash }, call) => {
    endAuthorization(call, authorizationBy(call, hash));
    return true;
  });

  on(Api.account.ChangeAuthorizationSettings, ({ hash, confirmed, callRequestsDisabled }, call) => {
    const authorization = authorizationBy(call, hash);
    if (confirmed) {
      authorization.isUnconfirmed = undefined;
      call.news.tell(call.userId, new Api.UpdateNewAuthorization({ hash }));
    }
    if (callRequestsDisabled !== undefined) authorization.refusesCalls = callRequestsDisabled;
    call.world.authorizations.changed(authorization.id);
    return true;
  });

  on(Api.account.SetAuthorizationTTL, ({ authorizationTtlDays }, call) =>
    change(call, { authorizationDays: authorizationTtlDays }),
  );

  // No website signs anybody in through this server.
  on(Api.account.GetWebAuthorizations, () => new Api.account.WebAuthorizations({ authorizations: [], users: [] }));

  on(Api.account.ResetWebAuthorization, () => true);

  on(Api.account.ResetWebAuthorizations, () => true);

  on(Api.auth.ResetAuthorizations, (_request, call) => {
    for (const authorization of authorizationsOf(call.world, call.userId)) {
      if (authorization.id !== call.caller.key.authorizationId) endAuthorization(call, authorization);
    }
    return true;
  });
}

function authorizationBy(call: Call, hash: bigint) {
  const found = authorizationsOf(call.world, call.userId).find((authorization) => authorization.hash === hash);
  if (!found) throw badRequest('HASH_INVALID');
  return found;
}
