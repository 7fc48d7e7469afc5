import { expect, test } from 'vitest';
import { makeChat, makeGlobal, makeUser } from '../../../../test/makers';
import type { AppChat, AppUser } from '../../../shared/types';
import { getProfileTabs, selectProfileKind } from './profileTabs';

const SHARED = ['media', 'documents', 'links', 'audio'];
const MAIN = -1;

const users: AppUser[] = [
  makeUser({ id: '1', isSelf: true }),
  makeUser({ id: '2' }),
  makeUser({ id: '3', type: 'userTypeBot' }),
];
const channel: Partial<AppChat> = { id: '-1005', type: 'chatTypeChannel' };

test.each<[string, string, string[], Partial<AppChat>?, number?]>([
  ['somebody', '2', [...SHARED, 'voice', 'commonChats']],
  ['a bot', '3', [...SHARED, 'voice']],
  ['oneself', '1', [...SHARED, 'voice']],
  ['a group', '-1005', ['members', ...SHARED, 'voice'], { id: '-1005', type: 'chatTypeSuperGroup' }],
  ['a topic', '-1005', SHARED, { id: '-1005', type: 'chatTypeSuperGroup', isForum: true }, 7],
  ['a channel to read', '-1005', [...SHARED, 'voice', 'similarChannels'], channel],
  [
    'a channel that one looks after',
    '-1005',
    ['members', ...SHARED, 'voice', 'similarChannels'],
    { ...channel, adminRights: { postMessages: true } },
  ],
])('the profile of %s', (_whose, chatId, types, chat, threadId = MAIN) => {
  const global = makeGlobal({ currentUserId: '1', users, chats: chat && [makeChat(chat)] });
  const { chats } = global;
  const withSimilar = { ...global, chats: { ...chats, similarChannelsById: { '-1005': ['-1006'] } } };
  expect(getProfileTabs(selectProfileKind(withSimilar, chatId, threadId)).map(({ type }) => type)).toEqual(types);
});
