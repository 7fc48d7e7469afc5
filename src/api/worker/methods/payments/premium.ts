/*
 * Loads the premium offer. The documents of its videos are put into the local database before the
 * answer is converted, and the users it mentions are returned along with it.
 */
import { Api } from '../../../kordex';
import { toAppPremiumPromo } from '../../builders/premium';
import { invokeRequest } from '../../client';
import { addDocumentToLocalDb } from '../../localDb';
import { takeUsers } from '../answeredPeers';

export async function fetchPremiumPromo() {
  const answer = await invokeRequest(new Api.help.GetPremiumPromo(), { isAskedFor: true });
  if (!answer) return undefined;

  answer.videos.forEach(addDocumentToLocalDb);
  return { promo: toAppPremiumPromo(answer), users: takeUsers(answer.users) };
}
