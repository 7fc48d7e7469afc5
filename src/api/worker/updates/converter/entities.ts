import { Api } from '../../../kordex';
import { toAppChat } from '../../builders/chats';
import { toAppUser } from '../../builders/users';
import { addEntitiesToLocalDb } from '../../localDb';
import { queueUpdate } from '../queue';
import type { Entities } from '../types';

/** The users and chats that were already sent to the page. All updates of one container share the same list. */
const savedLists = new WeakSet<Entities>();

export function saveEntities(entities: Entities) {
  if (savedLists.has(entities)) return;
  savedLists.add(entities);
  addEntitiesToLocalDb(entities);
  emitEntityUpdates(entities);
}

export function emitEntityUpdates(entities: Entities) {
  for (const entity of entities) {
    if (entity instanceof Api.User || entity instanceof Api.UserEmpty) {
      const user = toAppUser(entity);
      if (user) queueUpdate({ '@type': 'updateUser', id: user.id, user });
    } else {
      const chat = toAppChat(entity);
      if (chat) queueUpdate({ '@type': 'updateChat', id: chat.id, chat });
    }
  }
}
