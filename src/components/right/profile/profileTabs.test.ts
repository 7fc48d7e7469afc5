/*
 * Checks which tabs a profile gets, and in which order, for different people and chats. Each row
 * of the table gives an id, the expected types and, where needed, a chat and a thread. The state
 * built from it goes through both functions that the profile page uses.
 */
import { expect, test } from 'vitest';
import { makeChat, makeGlobal, makeUser } from '../../../../test/makers';
import type { AppChat, AppUser } from '../../../shared/types';
import { getProfileTabs, selectProfileKind } from './profileTabs';

/**
 * Voice messages aren't part of this, because a topic has no such tab.
 */
const SHARED = ['media', 'documents', 'links', 'audio'];
const MAIN = -1;

/**
 * Persons 4 and 5 both get pinned stories below, so only the hidden flag explains their different
 * tabs.
 */
const users: AppUser[] = [
  makeUser({ id: '1', isSelf: true }),
  makeUser({ id: '2' }),
  makeUser({ id: '3', type: 'userTypeBot' }),
  makeUser({ id: '4' }),
  makeUser({ id: '5', areStoriesHidden: true }),
];
const channel: Partial<AppChat> = { id: '-1005', type: 'chatTypeChannel' };

test.each<[string, string, string[], Partial<AppChat>?, number?]>([
  ['somebody', '2', [...SHARED, 'voice', 'commonChats']],
  ['somebody with stories', '4', ['stories', ...SHARED, 'voice', 'commonChats']],
  ['somebody whose stories are hidden', '5', [...SHARED, 'voice', 'commonChats']],
  ['a bot', '3', [...SHARED, 'voice']],
  ['oneself', '1', ['stories', 'storiesArchive', ...SHARED, 'voice']],
  ['a group', '-1005', ['members', ...SHARED, 'voice'], { id: '-1005', type: 'chatTypeSuperGroup' }],
  ['a topic', '-1005', SHARED, { id: '-1005', type: 'chatTypeSuperGroup', isForum: true }, 7],
  ['a channel that the user only reads', '-1005', [...SHARED, 'voice', 'similarChannels'], channel],
  [
    'a channel of which the user is an admin',
    '-1005',
    ['members', ...SHARED, 'voice', 'similarChannels'],
    { ...channel, adminRights: { postMessages: true } },
  ],
])('the profile of %s has the right tabs', (_whose, chatId, types, chat, threadId = MAIN) => {
  const global = makeGlobal({ currentUserId: '1', users, chats: chat && [makeChat(chat)] });
  // Every row gets this extra data, even where it must have no effect: the group has similar
  // channels here too, but no tab for them.
  const withMore = {
    ...global,
    chats: { ...global.chats, similarChannelsById: { '-1005': ['-1006'] } },
    users: { ...global.users, fullInfoById: { 4: { hasPinnedStories: true }, 5: { hasPinnedStories: true } } },
  };
  expect(getProfileTabs(selectProfileKind(withMore, chatId, threadId)).map(({ type }) => type)).toEqual(types);
});
