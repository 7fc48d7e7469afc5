import { Api } from '../../../kordex';
import { toProtocolEmojiStatus } from '../../builders/input/inputObjects';
import { invokeRequest } from '../../client';
import { addEntitiesToLocalDb } from '../../localDb';

/** A text left out clears its field. */
export async function updateProfile({
  firstName = '',
  lastName = '',
  about = '',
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

/** With a date, in seconds, the status ends by itself. */
export function updateEmojiStatus(emojiStatus: { id: string }, expires?: number) {
  const request = new Api.account.UpdateEmojiStatus({ emojiStatus: toProtocolEmojiStatus(emojiStatus, expires) });
  return invokeRequest(request, { shouldReturnTrue: true });
}

export async function updateIsOnline(isOnline: boolean) {
  await invokeRequest(new Api.account.UpdateStatus({ offline: !isOnline }));
}

/** The two letters of the country that the account seems to be in. */
export async function fetchNearestCountry() {
  const answer = await invokeRequest(new Api.help.GetNearestDc());
  return answer?.country;
}
