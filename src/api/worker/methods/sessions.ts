import { Api } from '../../kordex';
import { invokeRequest } from '../client';

/** What is not given stays as it is. */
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

/** Sessions that were not used for so long end by themselves. */
export async function changeSessionTtl({ days }: { days: number }) {
  return invokeRequest(new Api.account.SetAuthorizationTTL({ authorizationTtlDays: days }));
}
