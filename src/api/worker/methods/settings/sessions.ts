import { indexByKey } from '../../../../shared/collections';
import { Api } from '../../../kordex';
import { toAppSession, toAppWebSession } from '../../builders/settings';
import { invokeRequest, reportError } from '../../client';
import { takeUsers } from '../answeredPeers';

export async function fetchAuthorizations() {
  const answer = await invokeRequest(new Api.account.GetAuthorizations());
  return (
    answer && {
      authorizations: indexByKey(answer.authorizations.map(toAppSession), 'hash'),
      ttlDays: answer.authorizationTtlDays,
    }
  );
}

/** Changes the settings of a session. Those that are left out stay as they are. */
export async function changeSessionSettings({
  hash,
  areCallsEnabled,
  areSecretChatsEnabled,
  isConfirmed,
}: {
  hash: string;
  areCallsEnabled?: boolean;
  areSecretChatsEnabled?: boolean;
  isConfirmed?: boolean;
}) {
  return invokeRequest(
    new Api.account.ChangeAuthorizationSettings({
      hash: BigInt(hash),
      callRequestsDisabled: areCallsEnabled === undefined ? undefined : !areCallsEnabled,
      encryptedRequestsDisabled: areSecretChatsEnabled === undefined ? undefined : !areSecretChatsEnabled,
      confirmed: isConfirmed,
    }),
  );
}

/** Sets after how many days without use a session ends. */
export async function changeSessionTtl({ days }: { days: number }) {
  return invokeRequest(new Api.account.SetAuthorizationTTL({ authorizationTtlDays: days }));
}

export async function terminateAuthorization(hash: string) {
  try {
    return await invokeRequest(new Api.account.ResetAuthorization({ hash: BigInt(hash) }), { shouldThrow: true });
  } catch (error) {
    const { message } = error as Error;
    // Another device has already ended the session.
    if (message === 'HASH_INVALID') return true;
    reportError(message);
    return undefined;
  }
}

/** Ends all other sessions. */
export function terminateAllAuthorizations() {
  return invokeRequest(new Api.auth.ResetAuthorizations());
}

/** Loads the websites on which the user has signed in with this account. */
export async function fetchWebAuthorizations() {
  const answer = await invokeRequest(new Api.account.GetWebAuthorizations());
  return (
    answer && {
      users: takeUsers(answer.users),
      webAuthorizations: indexByKey(answer.authorizations.map(toAppWebSession), 'hash'),
    }
  );
}

export function terminateWebAuthorization(hash: string) {
  return invokeRequest(new Api.account.ResetWebAuthorization({ hash: BigInt(hash) }));
}

export function terminateAllWebAuthorizations() {
  return invokeRequest(new Api.account.ResetWebAuthorizations());
}
