/*
 * Loads, imports, renames and deletes contacts, and replaces the close friends. Requests are built
 * from app ids and access hashes. Entities of an answer go to the local store, which later
 * requests rely on, while changes for the page travel through the update queue and not only
 * through the return value.
 */
import { dropFalsy } from '../../../../shared/collections';
import { Api } from '../../../kordex';
import { toAppChat } from '../../builders/chats';
import { toInputPhoneContact } from '../../builders/input/inputObjects';
import { type PeerReference, toInputUser } from '../../builders/input/inputPeers';
import { toAppUsersAndStatuses } from '../../builders/users';
import { invokeRequest } from '../../client';
import { addEntitiesToLocalDb } from '../../localDb';
import { peerIdOf, peerKindOf, protocolIdOf } from '../../peerIds';
import { saveEntities } from '../../updates/converter';
import { flushUpdates, queueUpdate } from '../../updates/queue';

export async function fetchContactList() {
  const answer = await invokeRequest(new Api.contacts.GetContacts({ hash: 0n }));
  // The answer can also say that nothing was modified, and then it has no users. That case and a
  // failed request both give undefined, not an empty list.
  if (!(answer instanceof Api.contacts.Contacts)) return undefined;

  addEntitiesToLocalDb(answer.users);
  return {
    ...toAppUsersAndStatuses(answer.users),
    chats: dropFalsy(answer.users.map((user) => toAppChat(user))),
  };
}

/** Adds a contact by phone number. If the result has no `userId`, no account has this number. */
export async function importContact({
  phone = '',
  firstName = '',
  lastName = '',
}: {
  phone?: string;
  firstName?: string;
  lastName?: string;
}): Promise<{ userId?: string } | undefined> {
  const contact = toInputPhoneContact({ phone, firstName, lastName });
  const answer = await invokeRequest(new Api.contacts.ImportContacts({ contacts: [contact] }));
  // Callers can tell two outcomes apart: undefined means that the request failed, an empty object
  // that it succeeded without finding an account.
  if (!answer?.imported.length) return answer && {};

  const userId = peerIdOf(answer.imported[0].userId, 'user');
  // The page may not know the user yet.
  saveEntities(answer.users);
  // One contact was sent, so the first user of the answer is taken as the imported one.
  const chat = toAppChat(answer.users[0]);
  if (chat) queueUpdate({ '@type': 'updateChat', id: userId, chat, noTopChatsRequest: true });
  // Flushing comes after queueing, so the new chat is sent out before the caller gets the id.
  flushUpdates();
  return { userId };
}

/** Adds a contact or changes its name. */
export async function updateContact({
  id,
  accessHash,
  phoneNumber = '',
  firstName = '',
  lastName = '',
  shouldSharePhoneNumber = false,
}: PeerReference & {
  phoneNumber?: string;
  firstName?: string;
  lastName?: string;
  shouldSharePhoneNumber?: boolean;
}) {
  // Names that the caller leaves out are sent as empty strings, so a rename has to pass both parts
  // of the name.
  const request = new Api.contacts.AddContact({
    id: toInputUser({ id, accessHash }),
    firstName,
    lastName,
    phone: phoneNumber,
    addPhonePrivacyException: shouldSharePhoneNumber,
  });
  const isDone = await invokeRequest(request, { shouldReturnTrue: true });
  // Runs after the request, so that updates queued by its answer don't wait any longer.
  flushUpdates();
  return isDone;
}

export async function deleteContact({ id, accessHash }: PeerReference) {
  // Ids of groups and channels end here without a request, since only users can be contacts.
  if (peerKindOf(id) !== 'user') return undefined;

  const request = new Api.contacts.DeleteContacts({ id: [toInputUser({ id, accessHash })] });
  return invokeRequest(request, { shouldReturnTrue: true });
}

/** Replaces the list of close friends. */
export function saveCloseFriends(userIds: string[]) {
  // The kind is given, so it isn't derived from each id. The list has to be complete: whoever is
  // missing from it stops being a close friend, and an empty array clears the list.
  const id = userIds.map((userId) => protocolIdOf(userId, 'user'));
  return invokeRequest(new Api.contacts.EditCloseFriends({ id }), { shouldReturnTrue: true });
}
