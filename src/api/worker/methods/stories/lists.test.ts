/*
 * Runs fetchAllStories against a stub client that records requests and gives back one prepared
 * answer. The test covers who reaches the ribbon, how stories are summed up and which paging
 * fields are sent.
 */
import { expect, test } from 'vitest';
import { Api, type ParlevoxClient } from '../../../kordex';
import { setClient } from '../../client';
import { fetchAllStories } from './lists';

const requests: object[] = [];

function answerWith(peerStories: Api.PeerStories[]) {
  const answer = new Api.stories.AllStories({
    state: 'next',
    peerStories,
    chats: [],
    users: [],
    stealthMode: new Api.StoriesStealthMode(),
  });
  // `push` returns the new length, which is at least 1, so `&&` goes on to the answer.
  setClient({ invoke: async (request: object) => requests.push(request) && answer } as unknown as ParlevoxClient);
}

const deleted = (id: number) => new Api.StoryItemDeleted({ id });
const skipped = (id: number, date: number) => new Api.StoryItemSkipped({ id, date, expireDate: date + 9 });
const peerStories = (userId: bigint, stories: Api.TypeStoryItem[]) =>
  new Api.PeerStories({ peer: new Api.PeerUser({ userId }), stories });

test('people whose stories are all deleted leave the ribbon', async () => {
  // Person 5 has nothing left to show. For person 6, story 2 stays in `byId` but leaves the order,
  // giving [3, 1] with 30 as the later date.
  answerWith([peerStories(5n, [deleted(1)]), peerStories(6n, [skipped(3, 30), deleted(2), skipped(1, 10)])]);
  const { peerStories: ribbon } = (await fetchAllStories({ isFirstRequest: true, isHidden: true })) as {
    peerStories: object;
  };
  expect(ribbon).toMatchObject({ 6: { orderedIds: [3, 1], lastUpdatedAt: 30, byId: { 2: { isDeleted: true } } } });
  expect(ribbon).not.toHaveProperty('5');
  await fetchAllStories({ stateHash: 'next', isHidden: true });
  const [first, second] = requests;
  expect(first).not.toHaveProperty('state');
  expect(second).toMatchObject({ hidden: true, state: 'next', next: true });
});
