/*
 * Checks bot commands by the messages that reach the worker and by what remains in the global. The
 * setup opens a chat with a bot that is blocked and has a draft replying to message 5, which
 * serves both tests.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, callsAnswered, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeTab, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectDraft, selectIsUserBlocked } from '../../global/selectors';
import '.';
import '../messages';

vi.mock('../../app/callApi', () => import('../../../test/actions'));

const BOT_ID = '2';

beforeEach(() => {
  const tab = makeTab({ isMasterTab: true, messageLists: [{ chatId: BOT_ID, threadId: -1, type: 'thread' }] });
  const { users, ...global } = makeGlobal({
    currentUserId: '1',
    users: [makeUser({ id: BOT_ID, type: 'userTypeBot' })],
    chats: [makeChat({ id: BOT_ID })],
    messages: makeHistory(BOT_ID, [], { [-1]: { draft: { replyInfo: { type: 'message', replyToMsgId: 5 } } } }),
    byTabId: { [tab.id]: tab },
  });
  setGlobal({ ...global, users: { ...users, fullInfoById: { [BOT_ID]: { isBlocked: true } } } });
});

// Without an answer to the unblocking, nothing may be sent and the bot must still count as
// blocked.
test.each([
  [true, ['/start']],
  [undefined, []],
])('the start command is only sent after the bot was unblocked (%s)', async (answer, texts) => {
  answerCalls({ unblockUser: () => answer });
  getActions().restartBot({ chatId: BOT_ID });
  await vi.waitFor(() => expect(getCalls('unblockUser')).toHaveLength(1));
  // Waits for actions that run after the answer.
  await callsAnswered();
  // An empty list matches at once, so without the wait above, a start command that is wrongly sent
  // a little later would go unnoticed.
  await vi.waitFor(() => expect(getCalls('sendMessage').map(([{ text }]) => text)).toEqual(texts));
  expect(Boolean(selectIsUserBlocked(getGlobal(), BOT_ID))).toBe(!answer);
});

test('a command replies to the message in the draft', async () => {
  answerCalls();
  getActions().sendBotCommand({ command: '/today' });
  await vi.waitFor(() =>
    expect(getCalls('sendMessage')[0]?.[0]).toMatchObject({ text: '/today', replyInfo: { replyToMsgId: 5 } }),
  );
  // The draft held nothing but the reply, so it disappears as a whole once the command has used
  // it.
  expect(selectDraft(getGlobal(), BOT_ID, -1)).toBeUndefined();
});
