/*
 * Renders the modal in a real page, with the server call answered from the local `reactions`
 * array, and follows one path through it: choose the rare reaction, wait for the pages to load,
 * click the person, end up in their chat. The ids, counts and names all derive from the same
 * twelve people, so they have to be changed together.
 */
import '../../../../styles/index.scss';
import { beforeAll, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../../../test/makers';
import { renderInPage } from '../../../../../test/page';
import { setUpTexts } from '../../../../../test/texts';
import Vexel from '../../../../framework';
import { getGlobal, setGlobal } from '../../../../global';
import '../../../../actions/signedIn';
import '../../../../actions/reactions';
import '../../../../actions/reactions/dialogs';
import { selectCurrentMessageList, selectTabRecord } from '../../../../global/selectors';
import ReactorListModal from './ReactorListModal';

const CHAT_ID = '-5';
const PAGE = 5;
/**
 * The ids run from '2' to '13', so the last person is "User 13", the only one with 👎.
 */
const userIds = Array.from({ length: 12 }, (_, index) => `${index + 2}`);
/** Only the last person has a different reaction. */
const reactions = userIds.map((peerId, index) => ({
  peerId,
  reaction: { emoticon: index === userIds.length - 1 ? '👎' : '👍' },
  addedDate: 1000,
}));

beforeAll(() => setUpTexts(false));

test('the filter finds people on pages that are not loaded yet, and a click opens their chat', async () => {
  // The offset is an index in string form. '0' gives people 0 to 4 and the next offset '5', '5'
  // leads to '10', and '10' gives the last two without a next offset, since 15 isn't below 12.
  answerCalls({
    fetchMessageReactionsList: async ({ offset = '0' }) => {
      const end = Number(offset) + PAGE;
      const nextOffset = end < reactions.length ? `${end}` : undefined;
      return { reactions: reactions.slice(Number(offset), end), nextOffset, count: 12, users: [], chats: [] } as never;
    },
  });
  const tab = makeTab({ reactorModal: { chatId: CHAT_ID, messageId: 1 } });
  const results = [
    { reaction: { emoticon: '👍' }, count: 11 },
    { reaction: { emoticon: '👎' }, count: 1 },
  ];
  setGlobal(
    makeGlobal({
      users: userIds.map((id) => makeUser({ id })),
      chats: [CHAT_ID, '13'].map((id) => makeChat({ id })),
      messages: makeHistory(CHAT_ID, [makeMessage({ id: 1, chatId: CHAT_ID, reactions: { results } })]),
      byTabId: { [tab.id]: tab },
    }),
  );
  renderInPage(<ReactorListModal isOpen />);
  await page.getByRole('button', { name: '👎 1' }).click();
  await expect.element(page.getByText('User 13')).toBeInTheDocument();
  expect(document.querySelectorAll('.ReactorListModal .ListItem')).toHaveLength(1);
  // Twelve people in pages of five take three calls, so the limit leaves room for one more but not
  // for endless loading.
  expect(getCalls('fetchMessageReactionsList').length).toBeLessThanOrEqual(4);

  await page.getByText('User 13').click();
  // Polled because the chat only opens when the closing animation has ended.
  await expect.poll(() => selectCurrentMessageList(getGlobal())?.chatId).toBe('13');
  expect(selectTabRecord(getGlobal()).reactorModal).toBeUndefined();
});
