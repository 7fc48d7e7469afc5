/*
 * Renders the right column in a browser page over a made-up global state, and checks how its
 * contents open, give way to each other and close. Each test starts with `show`, which puts the
 * results of a poll into the state of the tab, and then acts through clicks, keys, history, the
 * window's size, actions or direct writes to the state. Most effects arrive later, so the checks
 * poll until they hold. The tests share one browser history, so a test has to leave the column
 * closed for the next `show` to get past its first wait.
 */
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeMessage, makeTab, makeUser } from '../../../test/makers';
import { getStepsBack, renderInPage, resizePage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import Vexel from '../../framework';
import { getActions, getGlobal, setGlobal } from '../../global';
import { updateChatMessage, writeTabState } from '../../global/reducers';
import { selectCurrentMessageList, selectRightColumnContent, selectTabRecord } from '../../global/selectors';
import { RightColumnContent } from '../../shared/enums';
import '../../actions/signedIn';
import '../../actions/chats/topics/topicChanges';
import '../../actions/search/chatMessages';
import '../../actions/stickers/customEmojiSets';
import { RightColumn } from './room';
import '../../styles/index.scss';

const CHAT = '-1001';

/**
 * The index of a count is also its option, so `makePoll([3, 4])` has the options '0' and '1' with
 * 3 and 4 voters, and a total of 7.
 */
function makePoll(counts: number[]) {
  const answers = counts.map((_, index) => ({ text: `Answer ${index}`, option: String(index) }));
  const results = counts.map((votersCount, index) => ({ votersCount, option: String(index) }));
  const totalVoters = counts.reduce((sum, count) => sum + count, 0);
  return { poll: { id: '1', summary: { question: 'Which?', answers }, results: { results, totalVoters } } };
}

/**
 * Resolves only when the question is visible and the column has its history entry, so a test can
 * go back or close at once. With `isChatInfoShown`, the profile lies below the poll.
 */
async function show(counts = [3, 4], isChatInfoShown = false) {
  // The browser needs a moment to step back in history after the previous test has closed the column.
  await expect.poll(getStepsBack).toBe(0);
  // The id has to match `messageId` in `pollResults` and the key in `byId`, or the column wouldn't
  // find the poll.
  const message = makeMessage({ id: 7, chatId: CHAT, content: makePoll(counts) });
  const tab = makeTab({
    messageLists: [{ chatId: CHAT, threadId: -1, type: 'thread' }],
    pollResults: { chatId: CHAT, messageId: 7, voters: {} },
    isChatInfoShown,
  });
  // The names count from 0 and the ids from 1, so 'Voter 1' is the user with the id '2'.
  const users = Array.from({ length: 6 }, (_, index) =>
    makeUser({ id: String(index + 1), firstName: `Voter ${index}` }),
  );
  const messages = { byChatId: { [CHAT]: { byId: { 7: message }, threadsById: {} } }, sponsoredByChatId: {} };
  setGlobal(makeGlobal({ users, chats: [makeChat({ id: CHAT })], messages, byTabId: { [tab.id]: tab } }));
  renderInPage(<RightColumn isMobile={false} />);
  await expect.element(page.getByText('Which?')).toBeVisible();
  // The history entry that the browser's Back returns to.
  await expect.poll(getStepsBack).toBe(1);
}

// At a width of 1400 the column is beside the chat. Tests that need it over the chat shrink the
// window to 1000.
beforeEach(async () => {
  await setUpTexts(false);
  await resizePage(1400, 800);
  // Only option '1' has voters. Its first page has four ids and, with a limit of 4, the next
  // offset 'after 4'. A call with an offset gets the last two ids and no further offset.
  answerCalls({
    loadPollOptionResults: ({ option, offset, limit = 0 }) => ({
      count: 6,
      votes: option === '1' ? (offset ? ['5', '6'] : ['1', '2', '3', '4']).map((peerId) => ({ peerId, date: 1 })) : [],
      nextOffset: offset ? undefined : `after ${limit}`,
      shouldResetVoters: undefined,
      users: [],
      chats: [],
    }),
  });
});

// Each row is a name and a way to close. All of them must both empty `pollResults` and, once the
// column has slid out, remove the content from the page.
test.each([
  ['the header', () => userEvent.click(page.getByRole('button', { name: 'Close' }))],
  ['Escape', () => userEvent.keyboard('{Escape}')],
  ["the browser's button", async () => history.back()],
  ['a window that gets too narrow for it', () => page.viewport(1000, 800)],
])('%s closes the column', async (_name, close) => {
  await show();
  await close();
  await expect.poll(() => selectTabRecord(getGlobal()).pollResults).toEqual({});
  await expect.element(page.getByText('Which?')).not.toBeInTheDocument();
});

test('the editor of the chat opens in place of the results of a poll and of a search', async () => {
  await show();
  // Opens the editor and returns what the selector picks right afterwards, without waiting for a
  // render.
  const edit = () => {
    getActions().toggleManagement({ force: true });
    return selectRightColumnContent(getGlobal());
  };
  expect(edit()).toBe(RightColumnContent.Management);
  getActions().openLocalTextSearch();
  expect(edit()).toBe(RightColumnContent.Management);
  getActions().toggleManagement({ force: false });
});

test('when the window gets too narrow, the profile below the poll closes as well', async () => {
  // `undefined` keeps the default counts. Closing the poll only uncovers the profile, so the
  // column has to close a second time before the flag turns false.
  await show(undefined, true);
  await page.viewport(1000, 800);
  await expect.poll(() => selectTabRecord(getGlobal()).isChatInfoShown).toBe(false);
});

test('while the column slides out, it keeps its content, even if another chat opens', async () => {
  await show();
  // Collects only nodes that are added. The removal of the old content is expected, but drawing
  // anything for the new chat would show up here.
  const added: Node[] = [];
  const observer = new MutationObserver((records) =>
    added.push(...records.flatMap((record) => [...record.addedNodes])),
  );
  observer.observe(document.querySelector('#RightColumn')!, { childList: true, subtree: true });

  const messageLists = [{ chatId: '-1002', threadId: -1, type: 'thread' as const }];
  // A single write switches the chat and empties the results, so the column learns of both at once
  // and could wrongly draw the new chat while it slides out.
  setGlobal(writeTabState(getGlobal(), { messageLists, pollResults: {} }));
  await expect.element(page.getByText('Which?')).not.toBeInTheDocument();
  observer.disconnect();
  expect(added).toEqual([]);
});

test('where the column covers the chat, a click on a voter opens their chat and closes the column', async () => {
  // The window shrinks before the column is rendered, because shrinking it later would close the
  // column by itself.
  await resizePage(1000, 800);
  await show([0, 6], true);
  await page.getByText('Voter 1').click();
  await expect.poll(() => selectCurrentMessageList(getGlobal())?.chatId).toBe('2');
  expect(selectRightColumnContent(getGlobal())).toBeUndefined();
});

test('the voters of a poll load in pages, and again when somebody votes', async () => {
  // All 6 votes are for option '1', which gives 100%. The first page brings 4 voters, so the
  // button offers the other 2.
  await show([0, 6]);
  await expect.element(page.getByText('100%')).toBeVisible();
  await page.getByText('Show 2 more voters').click();
  await expect.element(page.getByText('Voter 5')).toBeVisible();

  // One new vote for option '0' makes it 1 of 7, which rounds to 14%.
  setGlobal(updateChatMessage(getGlobal(), CHAT, 7, { content: makePoll([1, 6]) }));
  await expect.element(page.getByText('14%')).toBeVisible();
  // Both answers load their first page, then '1' loads its second. After the vote only '0' loads
  // again, because the count of '1' is still 6.
  await expect
    .poll(() => getCalls('loadPollOptionResults').map(([{ option, offset }]) => [option, offset]))
    .toEqual([
      ['0', undefined],
      ['1', undefined],
      ['1', 'after 4'],
      ['0', undefined],
    ]);
  getActions().closePollResults();
});

test('a search in the chat has no results only once the answer says so', async () => {
  await show();
  // Gets replaced by the function that resolves the request, so the test decides when the answer
  // arrives. It must not be called before the search has been requested.
  let answer = () => {};
  const noMessages = { messages: [], users: [], chats: [], totalCount: 0, nextOffsetId: undefined };
  answerCalls({
    searchMessagesLocal: () =>
      new Promise((resolve) => {
        answer = () => resolve(noMessages);
      }),
  });
  getActions().openLocalTextSearch();
  await page.getByRole('textbox', { name: 'Search' }).fill('fog');
  await expect.poll(() => getCalls('searchMessagesLocal').length).toBe(1);
  const status = page.getByRole('status');
  // The status is already in the page but empty, since the request is still pending.
  await expect.element(status).toHaveTextContent(/^$/);

  answer();
  await expect.element(status).toHaveTextContent('No results');
});

test('a new topic belongs to the forum it was asked for, not to the open chat', async () => {
  await show();
  const forum = makeChat({ id: '-1002', isForum: true });
  const { byId } = getGlobal().chats;
  // The forum is added to the known chats only. The message list still shows `CHAT`, so the two
  // ids differ and a mix-up would be noticed.
  setGlobal({ ...getGlobal(), chats: { ...getGlobal().chats, byId: { ...byId, [forum.id]: forum } } });
  setGlobal(writeTabState(getGlobal(), { pollResults: {}, createTopicPanel: { chatId: forum.id } }));
  await userEvent.type(page.getByLabelText('Topic name'), 'Plans{Enter}');
  // `toMatchObject` ignores the other fields of the chat, but the outer list must still hold
  // exactly one call.
  await expect.poll(() => getCalls('createTopic')).toMatchObject([[{ chat: { id: forum.id }, title: 'Plans' }]]);
  setGlobal(writeTabState(getGlobal(), { createTopicPanel: undefined }));
});
