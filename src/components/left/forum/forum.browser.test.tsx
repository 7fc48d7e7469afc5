/*
 * Tests the forum topic list in a real browser page, with the app's styles loaded because
 * scrolling and overlap depend on real layout. Each test puts one forum and one tab into the
 * global state, renders a component and acts on it. The outcome is read from the page, from the
 * global state or from the recorded action calls. Most checks poll, since rendering and state
 * changes may finish later than the press or update that causes them.
 */
import '../../../styles/index.scss';
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeMessage, makeTab } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel, { isMobileLayoutNow } from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import { updateTopicEntry } from '../../../global/reducers';
import { selectCurrentMessageList, selectTabRecord } from '../../../global/selectors';
import { LeftColumnContent } from '../../../shared/enums';
import type { AppChat, AppTopic } from '../../../shared/types';
import '../../../actions/chats';
import '../../../actions/stories/peers';
import '../../main/bundles';
import Chat from '../chatRow/Chat';
import LeftMain from '../LeftMain';
import { ForumPanel } from './room';

beforeAll(() => setUpTexts(false));
beforeEach(() => answerCalls());

const chatId = '-1001234567890';
/**
 * The id also serves as last message id and date, so a higher id means a newer topic unless the
 * fields override it.
 */
const makeTopic = (id: number, fields?: Partial<AppTopic>) =>
  ({ id, title: `Topic ${id}`, lastMessageId: id, unreadCount: 0, date: id, ...fields }) as AppTopic;

/**
 * Ids run from 1 to topicsCount and are listed oldest first. The list under test therefore has to
 * sort them itself to show the newest on top.
 */
function makeForum(topicsCount: number, fields?: Partial<AppChat>) {
  const ids = Array.from({ length: topicsCount }, (_, i) => i + 1);
  const topics = Object.fromEntries(ids.map((id) => [id, makeTopic(id)]));
  const lastMessage = makeMessage({ id: topicsCount, chatId });
  return makeChat({ id: chatId, isForum: true, topics, listedTopicIds: ids, topicsCount, lastMessage, ...fields });
}

/**
 * Replaces the whole global state, so nothing from an earlier test stays in it. Without
 * forumPanelChatId no topic panel is open.
 */
function show(forum: AppChat, forumPanelChatId?: string) {
  const tab = makeTab({ forumPanelChatId });
  setGlobal(makeGlobal({ chats: [forum], byTabId: { [tab.id]: tab } }));
}

test('the topic with the newest message comes first, and the last rows load more topics', async () => {
  // The forum holds 100 topics but claims 120, which leaves 20 for the list to ask for.
  show({ ...makeForum(100), topicsCount: 120 }, chatId);
  const panel = renderInPage(
    <div style="position: relative; width: 320px; height: 600px">
      <ForumPanel isOpen onContentChange={() => {}} />
    </div>,
  );
  const readTitles = () => Array.from(panel.querySelectorAll('.row h3'), (title) => title.textContent);
  await expect.poll(() => readTitles().slice(0, 2)).toEqual(['Topic 100', 'Topic 99']);

  // Message 101 is newer than message 100 of topic 100, so topic 5 has to move from far down to
  // the first place.
  setGlobal(updateTopicEntry(getGlobal(), chatId, 5, { lastMessageId: 101 }));
  await expect.poll(() => readTitles().slice(0, 2)).toEqual(['Topic 5', 'Topic 100']);
  expect(getCalls('fetchTopics')).toEqual([]);

  // The browser limits the value to the end of the list. The last row there is topic 1, which has
  // the oldest message, so the next request must start from it.
  panel.querySelector('.RowList')!.scrollTop = 1e6;
  await expect.poll(() => getCalls('fetchTopics')).toMatchObject([[{ offsetTopicId: 1 }]]);
});

// Each row gives the name, window width, forum, panel open beforehand and expected state. An empty
// expected object means that neither a panel nor a thread is open, because toEqual ignores
// properties that are undefined.
test.each([
  ['lists its topics', 360, makeForum(3), undefined, { panel: chatId }],
  ['closes the list of topics that is open, also that of another forum', 360, makeForum(3), '-7', {}],
  [
    'shows the messages as well when the user wants to see them together',
    1000,
    makeForum(3, { isForumAsMessages: true }),
    undefined,
    { panel: chatId, threadId: -1 },
  ],
  [
    'shows nothing else where there is no room for more',
    360,
    makeForum(3, { isForumAsMessages: true }),
    undefined,
    { threadId: -1 },
  ],
])('a press on a forum %s', async (_what, windowWidth, forum, openPanel, expected) => {
  await page.viewport(windowWidth, 800);
  // The layout follows the resize with a delay. Pressing before it has switched would test the
  // wrong layout: 360 must count as mobile and 1000 must not.
  await expect.poll(isMobileLayoutNow).toBe(windowWidth < 600);
  show(forum, openPanel);
  renderInPage(<Chat chatId={chatId} />);
  await page.getByRole('button').first().click();
  await expect
    .poll(() => ({
      panel: selectTabRecord(getGlobal()).forumPanelChatId,
      threadId: selectCurrentMessageList(getGlobal())?.threadId,
    }))
    .toEqual(expected);
});

test('a press on an unread topic in the row of a forum opens that topic', async () => {
  const forum = makeForum(3);
  // Only topic 3 gets an unread count, and the press goes to its title inside the forum's row
  // rather than to the row as a whole.
  show({ ...forum, topics: { ...forum.topics, 3: makeTopic(3, { unreadCount: 2 }) } });
  renderInPage(<Chat chatId={chatId} />);
  await page.getByText('Topic 3').click();
  await expect.poll(() => selectCurrentMessageList(getGlobal())?.threadId).toBe(3);
});

test('the main menu covers the list of topics', async () => {
  show(makeForum(3), chatId);
  const doNothing = () => {};
  renderInPage(
    <div style="width: 320px; height: 600px">
      <LeftMain
        content={LeftColumnContent.ChatList}
        isActive
        contactsFilter=""
        onSearchQuery={doNothing}
        onContentChange={doNothing}
        onReset={doNothing}
      />
    </div>,
  );
  // Makes sure that the topic list is really on screen first. Otherwise the menu would have
  // nothing to cover and the test would prove little.
  await expect.element(page.getByRole('heading', { name: 'Topic 3' })).toBeVisible();
  await page.getByRole('button', { name: 'Open menu' }).click();
  const item = page.getByRole('menuitem', { name: 'Contacts' });
  const isAtItsEnd = () => {
    const { right, top } = item.element().getBoundingClientRect();
    // elementFromPoint returns the topmost element at a point, here 20 pixels from the item's
    // right edge. If the topic list lay over the menu, that element would not be inside the item.
    // A visibility check alone would not notice this.
    return item.element().contains(document.elementFromPoint(right - 20, top + 5));
  };
  await expect.poll(isAtItsEnd).toBe(true);
});
