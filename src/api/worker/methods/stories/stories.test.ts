/*
 * Runs the story methods against a test server with two signed-in accounts. The first test reads
 * another person's stories through the ribbon, marks one as read and hides that person. The second
 * follows one of ada's own stories from a reaction through privacy and pinning to deletion. The
 * steps within a test build on each other, so their order matters.
 */
import { expect, test } from 'vitest';
import { startAccounts, type WorkerAccount } from '../../../../../test/workerAccount';
import type { AppPeerStories } from '../../../../shared/types';

/**
 * Both tests share these accounts, and changes remain: the first test ends with a person still
 * hidden for ada.
 */
const { ada, ben } = await startAccounts('ada', 'ben');

/**
 * Collects the pages into one record by peer id. The state of each page leads to the next, and its
 * absence marks the first request.
 */
async function fetchRibbon({ methods }: WorkerAccount, isHidden = false) {
  const ribbon: Record<string, AppPeerStories> = {};
  let stateHash: string | undefined;
  for (let hasMore = true; hasMore; ) {
    const page = (await methods.fetchAllStories({ stateHash, isFirstRequest: !stateHash, isHidden }))!;
    // An unchanged list comes without `peerStories`, and there is nothing to merge then.
    if (!('peerStories' in page)) break;
    Object.assign(ribbon, page.peerStories);
    stateHash = page.state;
    hasMore = Boolean(page.hasMore);
  }
  return ribbon;
}

test('the ribbon comes page by page, and hidden people stand apart', async () => {
  const { methods } = ada;
  const peer = await ada.findChat('ben_harbor');
  const ribbon = await fetchRibbon(ada);
  expect(Object.keys(ribbon).length).toBeGreaterThan(4);
  const [first, second] = ribbon[peer.id].orderedIds;

  expect(await methods.markStoryRead({ peer, storyId: first })).toEqual([first]);
  expect(await methods.fetchPeerStories({ peer })).toMatchObject({ lastReadStoryId: first });
  // `first` and `second` are in the server's order, oldest first, so the newest id is `second`.
  // The other chat has no stories and gives 0.
  expect(await methods.fetchStoriesMaxIds({ peers: [peer, await ada.findChat('weatherbot')] })).toEqual([second, 0]);

  await methods.toggleStoriesHidden({ peer, isHidden: true });
  expect(await fetchRibbon(ada)).not.toHaveProperty(peer.id);
  // The hidden list holds this one person, which also shows that nobody else was hidden before.
  expect(Object.keys(await fetchRibbon(ada, true))).toEqual([peer.id]);
});

test('an author sees views and reactions, restricts who can see a story and deletes it', async () => {
  const { methods } = ada;
  const peer = ada.currentUser;
  const { stories } = (await methods.fetchPeerStories({ peer }))!;
  // Integer keys are listed in ascending order, so this is the lowest id. Keys are strings, hence
  // the conversion.
  const storyId = Number(Object.keys(stories)[0]);
  const place = { peer, storyId };

  const reaction = { emoticon: '🔥' };
  expect(await ben.methods.sendStoryReaction({ peer: await ben.findChat('ada_winter'), storyId, reaction })).toBe(true);
  const viewers = (await methods.fetchStoryViewList({ ...place, areReactionsFirst: true }))!;
  const isBen = ({ peerId }: { peerId: string }) => peerId === ben.currentUser.id;
  expect(viewers.views.find(isBen)).toMatchObject({ type: 'user', reaction });
  const second = (await methods.fetchStoryViewList({ ...place, offset: viewers.nextOffset }))!;
  expect(second.views[0].peerId).not.toBe(viewers.views[0].peerId);

  const nobody = { allowedUsers: [], allowedChats: [], blockedUsers: [], blockedChats: [] };
  const privacy = { ...nobody, visibility: 'closeFriends' as const };
  expect(await methods.editStoryPrivacy({ peer, id: storyId, privacy })).toBe(true);
  // Ben is not among the close friends, so narrowing the audience reaches him as a deletion,
  // although the story still exists for ada.
  await ben.take('deleteStory', (update) => update.storyId === storyId);
  expect(await methods.toggleStoryPinned({ ...place, isPinned: true })).toEqual([storyId]);
  expect((await methods.fetchPeerPinnedStories({ peer }))!.stories).toMatchObject({
    [storyId]: { isPinned: true, isForCloseFriends: true, visibility: { visibility: 'closeFriends' } },
  });
  expect(await methods.fetchStoryLink(place)).toContain(`/s/${storyId}`);

  expect(await methods.deleteStory(place)).toEqual([storyId]);
  // The server no longer returns the story, so the record is the one that fetchPeerStoriesByIds
  // fills in for a missing id.
  expect((await methods.fetchPeerStoriesByIds({ peer, ids: [storyId] }))!.stories).toEqual({
    [storyId]: { id: storyId, peerId: peer.id, isDeleted: true },
  });
});
