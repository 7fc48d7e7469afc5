import { dropFalsy } from '../../../shared/collections';
import type { Api } from '../../kordex';
import { toAppChat } from '../builders/chats';
import { toAppUsersAndStatuses } from '../builders/users';
import { addEntitiesToLocalDb } from '../localDb';

/** Stores the users of an answer for later requests and returns their records. */
export function takeUsers(users: readonly Api.TypeUser[]) {
  addEntitiesToLocalDb(users);
  return toAppUsersAndStatuses(users).users;
}

export function takePeers({ users, chats }: { users: Api.TypeUser[]; chats: Api.TypeChat[] }) {
  addEntitiesToLocalDb(chats);
  return { users: takeUsers(users), chats: dropFalsy(chats.map((chat) => toAppChat(chat))) };
}
