import { Api } from '../../../kordex';
import { toProtocolEmojiStatus } from '../../builders/input/inputObjects';
import { invokeRequest } from '../../client';
import { addEntitiesToLocalDb } from '../../localDb';

/** Changes the account's profile. Texts that are left out become empty. */
export async function updateProfile({
  firstName,
  lastName,
  about,
}: {
  firstName?: string;
  lastName?: string;
  about?: string;
}) {
  const answer = await invokeRequest(new Api.account.UpdateProfile({ firstName, lastName, about }));
  if (!answer) return undefined;

  addEntitiesToLocalDb([answer]);
  return true;
}

/** Sets the emoji status. `expires` is the Unix time, in seconds, at which it ends. */
export function updateEmojiStatus(emojiStatus: { id: string }, expires?: number) {
  const request = new Api.account.UpdateEmojiStatus({ emojiStatus: toProtocolEmojiStatus(emojiStatus, expires) });
  return invokeRequest(request, { shouldReturnTrue: true });
}

export async function updateIsOnline(isOnline: boolean) {
  await invokeRequest(new Api.account.UpdateStatus({ offline: !isOnline }), { shouldIgnoreErrors: true });
}

/** Returns the two-letter code of the country that the account seems to be in. */
export async function fetchNearestCountry() {
  const answer = await invokeRequest(new Api.help.GetNearestDc());
  return answer?.country;
}
