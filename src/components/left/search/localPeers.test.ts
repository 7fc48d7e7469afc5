/*
 * Checks which peers a query finds locally and in what order, using a small store with the user, a
 * contact, a private chat and a channel. The list is built once and then searched with different
 * queries.
 */
import { expect, test } from 'vitest';
import { makeChat, makeGlobal, makeMessage, makeUser } from '../../../../test/makers';
import { setGlobal } from '../../../global';
import type { TranslateFunction } from '../../../shared/translateFunction';
import { findLocalPeerIds, listLocalPeers } from './localPeers';

/**
 * Any other key comes back unchanged.
 */
const translate = ((key: string) => (key === 'SavedMessages' ? 'Saved Messages' : key)) as unknown as TranslateFunction;
const username = (name: string) => [{ username: name, isActive: true as const, isEditable: true as const }];

test('chats and contacts are found by the start of their names, latest first, then those from the server', () => {
  // The date of the last message decides the order: 9 for the channel comes before 5 for Ben.
  const write = (date: number) => ({ lastMessage: makeMessage({ date }) });
  const global = makeGlobal({
    currentUserId: '1',
    users: [
      makeUser({ id: '1', isSelf: true, firstName: 'Ada', lastName: 'Winter' }),
      makeUser({ id: '2', firstName: 'Ben', lastName: 'Harbor' }),
      makeUser({ id: '3', firstName: 'Clara', usernames: username('harpist') }),
    ],
    chats: [
      makeChat({ id: '2', title: 'Ben Harbor', ...write(5) }),
      makeChat({ id: '-1001', title: '⚓ Harbour News', ...write(9) }),
    ],
    contactList: { userIds: ['3'] },
  });
  global.chats.listIds = { active: ['2', '-1001'] };
  // Must come before `listLocalPeers`, which reads the global state itself.
  setGlobal(global);
  const peers = listLocalPeers(translate);
  const find = (query: string, accountIds: string[] = []) => findLocalPeerIds(peers, query, accountIds);

  // Clara has no chat, so she comes last, found by her username.
  expect(find('HAR')).toEqual(['-1001', '2', '3']);
  expect(find('harb b')).toEqual(['2']);
  // Ben matches locally, so he leads and isn't repeated; the other two ids only come from the
  // server.
  expect(find('harb b', ['-1001', '2', '7'])).toEqual(['2', '-1001', '7']);
  expect(find('@harp')).toEqual(['3']);
  expect(find('saved')).toEqual(['1']);
  expect(find('wint')).toEqual(['1']);
  for (const query of ['', '@']) expect(find(query, ['3'])).toEqual([]);
  // The first query starts inside a word, and the second has its words in two different names.
  for (const query of ['arbor', 'har clara']) expect(find(query)).toEqual([]);
});
