import type { Api } from '../../kordex';
import { toAppUsersAndStatuses } from '../builders/users';
import { addEntitiesToLocalDb } from '../localDb';
import { toPeerRecords } from './messages/answers';

/** Keeps the users of an answer for later requests and gives their records. */
export function takeUsers(users: readonly Api.TypeUser[]) {
  addEntitiesToLocalDb(users);
  return toAppUsersAndStatuses(users).users;
}

export function takePeers(answer: { users: Api.TypeUser[]; chats: Api.TypeChat[] }) {
  addEntitiesToLocalDb([...answer.users, ...answer.chats]);
  return toPeerRecords(answer);
}
