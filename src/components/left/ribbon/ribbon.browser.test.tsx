/*
 * Renders the story button and the chat folders in a page and checks two ways into the row of
 * people with stories: the keyboard and the mouse wheel. Before a test, a fresh global state with
 * five users and fifty chats is set and then drawn, in that order, so that the first rendering
 * already has its data. The tests poll the page after they act, because the row appears and leaves
 * some time after the key or the wheel.
 */
import '../../../styles/index.scss';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeChat, makeGlobal, makeMessage, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import '../../../actions/stories';
import Vexel, { attachEscHandler } from '../../../framework';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import { initFolderManager } from '../../../global/folderManager';
import { addStories, replaceChatListIds, updateLastReadStoryForPeer } from '../../../global/reducers';
import { sortPeersWithStories } from '../../../global/reducers/storyPeers';
import { CHAT_HEIGHT_PX } from '../../../shared/constants';
import '../../ui/focus/focusPlaces';
import ChatFolders from '../folders/ChatFolders';
import StoryToggler from './StoryToggler';

const watchedIds: string[] = [];
addActionHandler('openStoryViewer', (_global, _actions, { peerId }) => {
  watchedIds.push(peerId);
});
addActionHandler('loadChatFolders', () => {});

beforeAll(async () => {
  await setUpTexts(false);
  initFolderManager();
});

let container: HTMLElement;
/**
 * A row with the class `closing` can still be in the page, but it counts as closed here.
 */
const getRibbon = () => container.querySelector('.StoryRibbon:not(.closing)');
const getToggler = () => container.querySelector<HTMLElement>('.StoryToggler.open')!;
const getList = () => container.querySelector<HTMLElement>('.chat-list')!;
const getPeerIds = (selector: string) =>
  Array.from(container.querySelectorAll<HTMLElement>(selector), ({ dataset }) => dataset.peerId);

beforeEach(async () => {
  // The action handler above keeps this very array, so it is emptied in place.
  watchedIds.length = 0;
  const users = ['1', '2', '3', '4', '5'].map((id) => makeUser({ id, isContact: true }));
  // The dates fall by one second per chat, so `-1` is the newest and `-50` the oldest.
  const chats = Array.from({ length: 50 }, (_, i) =>
    makeChat({ id: `-${i + 1}`, isListed: true, lastMessage: makeMessage({ date: 1_700_000_000 - i }) }),
  );
  const global = makeGlobal({ users, chats, currentUserId: '1' });
  const withChats = replaceChatListIds(
    global,
    'active',
    chats.map(({ id }) => id),
  );
  const story = { id: 7, date: 5, expireDate: Date.now() / 1000 + 100, content: {} };
  // User 1 was updated at 9 and user 5 at 5, so the row, with the newest first, has the order 1 to
  // 5.
  const stories = users.map(({ id: peerId }) => [
    peerId,
    { byId: { 7: { ...story, peerId } }, orderedIds: [7], pinnedIds: [], lastUpdatedAt: 10 - Number(peerId) },
  ]);
  setGlobal(addStories(withChats, Object.fromEntries(stories)));
  container = renderInPage(
    <div style="width: 320px">
      <StoryToggler canShow />
      <div style="height: 600px">
        <ChatFolders isActive onLeftColumnContentChange={() => {}} />
      </div>
    </div>,
  );
  await expect.poll(() => container.querySelectorAll('.Chat').length).toBeGreaterThan(5);
  // From now on, the list handles the mouse wheel.
  await pageUpdated();
});

test('the small button shows the first people with stories, and opens the row of all of them', async () => {
  // Closes an open chat, but only while the focus is outside of the row.
  const releaseEscape = attachEscHandler(() => {});
  // The current user, 1, is left out. The next three people, 2, 3 and 4, stand in the page in
  // reverse order.
  expect(getPeerIds('.StoryToggler .Avatar')).toEqual(['4', '3', '2']);
  getToggler().focus();
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => getPeerIds('.RibbonPeer')).toEqual(['1', '2', '3', '4', '5']);

  await expect.poll(() => document.activeElement?.matches('.RibbonPeer')).toBe(true);
  // The row is a single stop of the Tab key, in both directions.
  await userEvent.keyboard('{ArrowRight}{Home}{End}{ArrowLeft}{ArrowLeft}{ArrowLeft}{Tab}{Shift>}{Tab}{/Shift}{Enter}');
  // From 1, the focus goes to 2, back to 1, to 5, and then over 4 and 3 to 2. Tab leaves the row,
  // Shift+Tab returns to 2, and Enter opens it.
  expect(watchedIds).toEqual(['2']);

  // People whose stories are read move to the end of the row, and keep the focus.
  setGlobal(sortPeersWithStories(updateLastReadStoryForPeer(getGlobal(), '2', 7), []));
  await expect.poll(() => getPeerIds('.RibbonPeer')).toEqual(['1', '3', '4', '5', '2']);
  await pageUpdated();
  expect((document.activeElement as HTMLElement).dataset.peerId).toBe('2');
  await userEvent.keyboard('{Escape}');
  await expect.poll(getRibbon).toBeNull();
  releaseEscape();
});

test('scrolling up at the top of the list opens the row, but scrolling to the top does not', async () => {
  const list = getList();
  const scrollTo = async (top: number) => {
    // The listener must be added before the position changes. Scrolling to the current position
    // would fire no event, and the promise would never resolve.
    const scrolled = new Promise((resolve) => {
      list.addEventListener('scroll', resolve, { once: true });
    });
    list.scrollTop = top;
    await scrolled;
  };
  const turnWheel = (deltaY: number) => list.dispatchEvent(new WheelEvent('wheel', { deltaY }));

  const now = performance.now();
  // The clock stands still, so the first turn of the wheel comes 0 ms after the scrolling, however
  // slow the machine is. That is no pause, and the row stays closed.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(now);
  await scrollTo(10 * CHAT_HEIGHT_PX);
  await scrollTo(0);
  turnWheel(-100);
  await pageUpdated();
  expect(getRibbon()).toBeNull();
  clock.mockReturnValue(now + 60_000);
  turnWheel(-100);
  clock.mockRestore();
  await expect.poll(getRibbon).not.toBeNull();

  await scrollTo(CHAT_HEIGHT_PX);
  await expect.poll(getRibbon).toBeNull();
  await expect.poll(getToggler).not.toBeNull();
});
