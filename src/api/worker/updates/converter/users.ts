/*
 * Converts the server's updates about people into app updates for the page. Most converters only
 * map ids and fields. Two decide more: a change of names depends on the user's record in
 * `localDb`, and new settings of a peer also draw on the entities that came along with the update.
 */
import type { AppUpdate } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppChatSettings, toAppUsernames } from '../../builders/chats';
import { toAppName } from '../../builders/names';
import { toAppEmojiStatus } from '../../builders/peers';
import { toAppUser, toAppUserStatus } from '../../builders/users';
import { localDb } from '../../localDb';
import { peerIdOf, peerIdOfPeer } from '../../peerIds';
import type { Converters } from './types';

export const userConverters: Converters = {
  UpdateUser: ({ userId }) => ({ '@type': 'updateRequestUserUpdate', id: peerIdOf(userId, 'user') }),

  UpdateUserStatus: ({ userId, status }) => ({
    '@type': 'updateUserStatus',
    userId: peerIdOf(userId, 'user'),
    status: toAppUserStatus(status),
  }),

  UpdateUserEmojiStatus: ({ userId, emojiStatus }) => ({
    '@type': 'updateUserEmojiStatus',
    userId: peerIdOf(userId, 'user'),
    emojiStatus: toAppEmojiStatus(emojiStatus),
  }),

  UpdateUserName({ userId, firstName, lastName, usernames }) {
    const id = peerIdOf(userId, 'user');
    // A user without a record counts as no contact, so the names from the server are taken.
    const stored = localDb.users[id];
    // Contacts keep the names that the account gave them.
    const hasOwnNames = stored?.contact && !stored.self;
    // For contacts both name keys are absent, whereas an empty name from the server becomes an
    // undefined value. The usernames are sent in either case.
    return {
      '@type': 'updateUser',
      id,
      user: {
        ...(!hasOwnNames && {
          firstName: toAppName(firstName) || undefined,
          lastName: toAppName(lastName) || undefined,
        }),
        usernames: toAppUsernames({ usernames }),
      },
    };
  },

  UpdateUserPhone: ({ userId, phone }) => ({
    '@type': 'updateUser',
    id: peerIdOf(userId, 'user'),
    user: { phoneNumber: phone },
  }),

  // Without entities nothing is sent. Otherwise the peer's own full record, if it came along, goes
  // first and the settings follow.
  UpdatePeerSettings: ({ peer, settings }, entities) =>
    entities && [
      // The records of other people came with other updates, and a reduced one doesn't tell who is a contact.
      ...entities
        .filter((entity) => entity instanceof Api.User)
        .filter(({ id, min }) => !min && peerIdOf(id, 'user') === peerIdOfPeer(peer))
        .map(toContactUpdate),
      // `settings` decides which bar is shown above the messages. It is stored with the chat, also for private chats.
      {
        '@type': 'updateChat',
        id: peerIdOfPeer(peer),
        chat: { settings: toAppChatSettings(settings) },
        noTopChatsRequest: true,
      },
    ],

  UpdatePeerBlocked: ({ peerId, blocked, blockedMyStoriesFrom }) => ({
    '@type': 'updatePeerBlocked',
    id: peerIdOfPeer(peerId),
    isBlocked: Boolean(blocked),
    isBlockedFromStories: Boolean(blockedMyStoriesFrom),
  }),

  UpdateContactsReset: () => ({ '@type': 'updateResetContactList' }),
};

/**
 * The fresh record tells whether the user is a contact. If not, the page gets just the id with
 * `deleteContact`, not the other fields.
 */
function toContactUpdate(entity: Api.User): AppUpdate {
  const user = toAppUser(entity);
  const { id } = user;
  return user.isContact ? { '@type': 'updateUser', id, user } : { '@type': 'deleteContact', id };
}
