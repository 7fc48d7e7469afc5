import { Api, type TlRequest } from '../../../kordex';
import { invokeRequest } from '../../client';
import { peerIdOf } from '../../peerIds';

const REFUSED_BY_ALL = 'USER_PRIVACY_RESTRICTED';
/** An earlier try has brought some in before another one was refused. */
const IS_THERE = 'USER_ALREADY_PARTICIPANT';

/** Gives those who let nobody invite them; other refusals are thrown. */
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

/** A successful answer, too, can name people who let nobody invite them. */
export function refusedInvitationsOf(answer: Api.TypeUpdates): string[] | undefined {
  if (!('updates' in answer)) return undefined;
  const refused = answer.updates.filter((update) => update instanceof Api.UpdateGroupInvitePrivacyForbidden);
  return refused.length ? refused.map(({ userId }) => peerIdOf(userId, 'user')) : undefined;
}
