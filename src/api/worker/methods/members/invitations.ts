import { Api, type TlRequest } from '../../../kordex';
import { invokeRequest } from '../../client';
import { peerIdOf } from '../../peerIds';

const REFUSED_BY_ALL = 'USER_PRIVACY_RESTRICTED';
/** An earlier attempt may have added some of the users before it failed. */
const IS_THERE = 'USER_ALREADY_PARTICIPANT';

/** Sends the request. Returns the users whose privacy settings don't let anybody add them, and throws other errors. */
export async function invite(request: TlRequest<Api.TypeUpdates>, invitedIds: string[]) {
  try {
    return refusedInvitationsOf(await invokeRequest(request, { shouldThrow: true })) ?? [];
  } catch (error) {
    const { message } = error as Error;
    if (message === REFUSED_BY_ALL) return invitedIds;
    if (message === IS_THERE) return [];
    throw error;
  }
}

/** Returns the users whose privacy settings don't let anybody add them. A successful answer may name some, too. */
export function refusedInvitationsOf(answer: Api.TypeUpdates): string[] | undefined {
  if (!('updates' in answer)) return undefined;
  const refused = answer.updates.filter((update) => update instanceof Api.UpdateGroupInvitePrivacyForbidden);
  return refused.length ? refused.map(({ userId }) => peerIdOf(userId, 'user')) : undefined;
}
