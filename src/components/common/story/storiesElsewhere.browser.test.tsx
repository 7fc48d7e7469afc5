/*
 * Renders story tiles and story messages in a real browser page, with the story actions running
 * against server answers that each test supplies. Stories are put into the global state first, the
 * components then request what is missing, and the tests check both the calls and what appears on
 * the page. The viewer and the notifications are observed through two spies that the tests share.
 */
import '../../../styles/index.scss';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeGlobal, makeUser } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import '../../../actions/stories';
import Vexel from '../../../framework';
import { addActionHandler, setGlobal, withGlobal } from '../../../global';
import { addStoriesForPeer } from '../../../global/reducers';
import { selectPeerStories } from '../../../global/selectors';
import type { AppStory } from '../../../shared/types';
import MessageStory from './MessageStory';
import StoryTile from './StoryTile';

const openStoryViewer = vi.fn();
const showNotification = vi.fn();
addActionHandler('openStoryViewer', (_global, _actions, payload) => openStoryViewer(payload));
addActionHandler('showNotification', (_global, _actions, { message }) => showNotification(message));

beforeAll(() => setUpTexts(false));
// Both tests expect exactly one notification, so calls left over from the first would fail the
// second.
beforeEach(() => {
  openStoryViewer.mockClear();
  showNotification.mockClear();
  answerCalls();
});

/**
 * The empty content object is enough for a tile to treat the story as loaded. The expiry date, in
 * seconds, lies in 2038, so the story counts as running.
 */
const FULL = { date: 5, expireDate: 2 ** 31, content: {} };

/**
 * The tiles read from the global state, so they render again when the loaded stories are stored.
 * Object.values returns integer keys in ascending order, which puts the tile of story 1 first.
 */
const Tiles = withGlobal((global): { byId?: Record<number, AppStory> } => ({
  byId: selectPeerStories(global, '1')?.byId,
}))(({ byId }: { byId?: Record<number, AppStory> }) => (
  <div style="width: 200px">
    {byId && Object.values(byId).map((story) => <StoryTile key={story.id} story={story} />)}
  </div>
));

test('stories with missing data are loaded together, and own ones can be removed from the profile', async () => {
  // With neither content nor a deletion mark, these three count as skipped, and each tile asks for
  // them.
  const skipped = [1, 2, 3].map((id): AppStory => ({ id, peerId: '1', date: 5, expireDate: 2 ** 31 }));
  const global = makeGlobal({ users: [makeUser({ id: '1' })], currentUserId: '1' });
  setGlobal(addStoriesForPeer(global, '1', Object.fromEntries(skipped.map((story) => [story.id, story]))));
  // The answer covers three cases: story 1 is the user's own, story 2 isn't, and story 3 has been
  // deleted.
  answerCalls({
    fetchPeerStoriesByIds: async ({ ids }) => {
      const stories = ids.map(
        (id): AppStory =>
          id === 3
            ? { id, peerId: '1', isDeleted: true }
            : { id, peerId: '1', ...FULL, isOut: id === 1, isPinned: true },
      );
      return { users: [], chats: [], stories: Object.fromEntries(stories.map((story) => [story.id, story])) };
    },
    toggleStoryPinned: async ({ storyId }) => [storyId],
  });

  const container = renderInPage(<Tiles />);
  await expect.poll(() => container.querySelectorAll('.expired').length).toBe(1);
  // The nested arrays must match in length, so this also proves that three tiles led to a single
  // request with all the ids.
  expect(getCalls('fetchPeerStoriesByIds')).toMatchObject([[{ ids: [1, 2, 3] }]]);

  const [own, other] = container.querySelectorAll('.StoryTile');
  // The story that isn't the user's own is clicked first and must open no menu. The single menu
  // found afterwards therefore belongs to story 1.
  await userEvent.click(other, { button: 'right' });
  await userEvent.click(own, { button: 'right' });
  await expect.poll(() => document.querySelectorAll('.story-context-menu').length).toBe(1);
  await userEvent.click(document.querySelector('.story-context-menu [role="menuitem"]')!);
  expect(getCalls('toggleStoryPinned')).toMatchObject([[{ storyId: 1, isPinned: false }]]);
  await expect.poll(() => showNotification).toHaveBeenCalledOnce();
  // Neither the right clicks nor the press on the menu item may count as a press on the tile.
  expect(openStoryViewer).not.toHaveBeenCalled();
});

test('a story in a message opens by itself, and an expired one tells so', async () => {
  const global = makeGlobal({ users: [makeUser({ id: '1' })], connectionState: 'connectionStateReady' });
  setGlobal(addStoriesForPeer(global, '1', { 2: { id: 2, peerId: '1', isDeleted: true } }));
  answerCalls({
    fetchPeerStoriesByIds: async () => ({ users: [], chats: [], stories: { 1: { id: 1, peerId: '1', ...FULL } } }),
  });
  const container = renderInPage(
    <div style="width: 200px">
      <MessageStory peerId="1" storyId={1} />
      <MessageStory peerId="1" storyId={2} />
    </div>,
  );
  await expect.poll(() => container.querySelector('canvas')).not.toBeNull();
  // Story 2 is already known to be deleted, so only story 1 has to be fetched.
  expect(getCalls('fetchPeerStoriesByIds')).toHaveLength(1);

  const [running, expired] = container.querySelectorAll<HTMLElement>('.MessageStory');
  // The expired story is pressed first, while the viewer's spy is still unused, so a wrong opening
  // can't be confused with the one that follows.
  expired.click();
  expect(showNotification).toHaveBeenCalledOnce();
  expect(openStoryViewer).not.toHaveBeenCalled();
  running.click();
  const opening = { peerId: '1', storyId: 1, isSinglePeer: true, isSingleStory: true };
  expect(openStoryViewer).toHaveBeenCalledExactlyOnceWith(opening);
});
