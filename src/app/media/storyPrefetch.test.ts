/*
 * Prefetches one story twice, first without urgency and then urgently, with `fetchMedia` mocked to
 * record the requested hashes.
 */
import { expect, test, vi } from 'vitest';
import { makeGlobal, makeStory } from '../../../test/makers';
import { setGlobal } from '../../global';
import { fetchMedia } from './mediaLoader';
import { prefetchStories } from './storyPrefetch';

vi.mock('./mediaLoader');
// The line never gets free.
vi.mock('../freeLine', () => ({ waitForFreeLine: () => new Promise(() => {}) }));

test('the photo of a story is loaded in a single size, and at once if the user waits for it', async () => {
  const sizes = ['m', 'x', 'y'].map((type) => ({ type, width: 100, height: 100 }));
  const story = makeStory({ id: 3, peerId: '42', content: { photo: { id: '7', sizes } } });
  const stories = { byId: { 3: story }, orderedIds: [3], pinnedIds: [] };
  const global = makeGlobal();
  setGlobal({ ...global, stories: { ...global.stories, byPeerId: { 42: stories } } });

  // The first call can't get past the line that never gets free, so the urgent one has to load the
  // photo despite the earlier call. Together they may request just one hash, of size `y`.
  for (const isUrgent of [false, true]) prefetchStories([{ peerId: '42', storyId: 3 }], isUrgent);
  await expect.poll(() => vi.mocked(fetchMedia).mock.calls.map(([hash]) => hash)).toEqual(['photo7?size=y']);
});
