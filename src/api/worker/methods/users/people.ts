/*
 * Loads users in full or in short form, and the chats shared with one of them. Answers are
 * converted to app data for the caller, while the raw entities, photos and documents go to the
 * local store, where later requests and downloads can find them.
 */
import { Api } from '../../../kordex';
import { type PeerReference, toInputUser } from '../../builders/input/inputPeers';
import { toAppUser, toAppUserFullInfo, toAppUsersAndStatuses } from '../../builders/users';
import { invokeRequest } from '../../client';
import { addDocumentToLocalDb, addEntitiesToLocalDb, addPhotoToLocalDb } from '../../localDb';
import { peerIdOf, peerKindOf, protocolIdOf } from '../../peerIds';
import { takePeers } from '../answeredPeers';

/**
 * Serves as the limit of the request and as the test for the last page. An answer with 100 chats
 * means that more may follow, one with 99 that the list is complete. With exactly 100 shared
 * chats, one more page is needed to find that out.
 */
const COMMON_CHATS_PAGE = 100;

export async function fetchFullUser({ id, accessHash }: PeerReference) {
  if (peerKindOf(id) !== 'user') return undefined;

  const answer = await invokeRequest(new Api.users.GetFullUser({ id: toInputUser({ id, accessHash }) }));
  const user = answer && toAppUser(answer.users[0]);
  // Nothing has been stored at this point, so a failed request or an unusable user leaves the
  // local store as it was.
  if (!user) return undefined;

  addEntitiesToLocalDb([...answer.users, ...answer.chats]);
  addFullUserMediaToLocalDb(answer.fullUser);
  return { user, fullInfo: toAppUserFullInfo(answer) };
}

function addFullUserMediaToLocalDb({ id, profilePhoto, personalPhoto, fallbackPhoto, botInfo }: Api.UserFull) {
  // Only the profile photo is stored together with the peer id of its user. The other photos are
  // stored by themselves.
  addPhotoToLocalDb(profilePhoto, peerIdOf(id, 'user'));
  for (const photo of [personalPhoto, fallbackPhoto, botInfo?.descriptionPhoto]) addPhotoToLocalDb(photo);
  addDocumentToLocalDb(botInfo?.descriptionDocument);
}

export async function fetchUsers({ users }: { users: PeerReference[] }) {
  const id = users.map(toInputUser);
  const answer = await invokeRequest(new Api.users.GetUsers({ id }));
  // An empty answer is treated like a failed request.
  if (!answer?.length) return undefined;

  addEntitiesToLocalDb(answer);
  return toAppUsersAndStatuses(answer);
}

/** Loads the groups shared with a user. `maxId` is the last chat of the previous page. */
export async function fetchCommonChats(userId: string, accessHash?: string, maxId?: string) {
  // The server expects the bare id, so a maxId of '-123' is sent as 123n. Without maxId, 0n asks
  // for the first page.
  const answer = await invokeRequest(
    new Api.messages.GetCommonChats({
      userId: toInputUser({ id: userId, accessHash }),
      maxId: maxId ? protocolIdOf(maxId) : 0n,
      limit: COMMON_CHATS_PAGE,
    }),
  );
  if (!answer) return undefined;

  // Only chats are wanted here, so takePeers gets an empty list of users.
  const { chats } = takePeers({ users: [], chats: answer.chats });
  return {
    chats,
    chatIds: chats.map(({ id }) => id),
    isFullyLoaded: answer.chats.length < COMMON_CHATS_PAGE,
  };
}
