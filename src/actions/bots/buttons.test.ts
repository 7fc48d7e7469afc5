/*
 * Tests what happens after a press on a bot button or the start of a bot, with the worker calls
 * replaced. The tests call actions and then look at the tab state, the outbox or the recorded
 * calls. The setup shows a group topic with messages from two different bots, so that a test can
 * tell which bot was picked.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectIsUserBlocked, selectTabRecord, selectUser } from '../../global/selectors';
import './buttons';
import './startBot';
import '../chats';
import '../ui/toastsAndDialogs';

// The same module provides `answerCalls` and `getCalls`, so the tests control and read the very
// `callApi` that the actions use.
vi.mock('../../app/callApi', () => import('../../../test/actions'));

const GROUP_ID = '-5';
const TOPIC_ID = 7;
const CALLBACK = { type: 'callback', text: 'Ask', data: 'x' } as const;
const actions = getActions();
/**
 * Reads the record anew at each use, since a record taken before an action would be outdated.
 */
const tab = () => selectTabRecord(getGlobal());

// Message 1 was sent by bot 2 itself, message 2 by user 1 through bot 3. For the second, taking
// the sender before `viaBotId` would miss the bot.
beforeEach(() => {
  const ownTab = makeTab({ messageLists: [{ chatId: GROUP_ID, threadId: TOPIC_ID, type: 'thread' }] });
  const names = { '2': 'sender', '3': 'finder' };
  setGlobal(
    makeGlobal({
      users: Object.entries(names).map(([id, username]) =>
        makeUser({ id, type: 'userTypeBot', usernames: [{ username, isActive: true }] }),
      ),
      chats: [makeChat({ id: GROUP_ID })],
      messages: makeHistory(GROUP_ID, [
        makeMessage({ id: 1, chatId: GROUP_ID, senderId: '2' }),
        makeMessage({ id: 2, chatId: GROUP_ID, senderId: '1', viaBotId: '3' }),
      ]),
      byTabId: { [ownTab.id]: ownTab },
    }),
  );
});

// An alert without text falls back to 'Error'. In the last case the message wins, and the handler
// returns before it gets to the address.
test.each([
  [{ alert: true }, ['Error'], []],
  [{ alert: true, message: 'No' }, ['No'], []],
  [{ message: 'Done', url: 'https://example.org' }, [], ['Done']],
])('only the most important part of the answer %j is shown', async (answer, dialogs, toasts) => {
  answerCalls({ answerCallbackButton: () => answer as never });
  actions.clickBotInlineButton({ messageId: 1, button: CALLBACK });
  // A sum of one means that a dialog or a notification has appeared. The checks below tell which.
  await vi.waitFor(() => expect(tab().dialogs.length + tab().notifications.length).toBe(1));
  expect(tab().dialogs).toEqual(dialogs.map((message) => ({ message })));
  expect(tab().notifications.map(({ message }) => message)).toEqual(toasts);
});

test.each([
  [1, '@sender cats'],
  [2, '@finder cats'],
])('the inline query goes to the bot of message %i in the open topic', (messageId, text) => {
  // `isSamePeer` makes the open message list the target, including its thread. Otherwise the draft
  // would have no chat.
  const button = { type: 'switchBotInline', text: 'Find', query: 'cats', isSamePeer: true } as const;
  actions.clickBotInlineButton({ messageId, button });
  expect(tab().requestedDraft).toMatchObject({ chatId: GROUP_ID, text });
  expect(tab().messageLists.at(-1)).toMatchObject({ chatId: GROUP_ID, threadId: TOPIC_ID });
});

test('a web app without an open chat lets the user choose one for the inline query', () => {
  const ownTab = makeTab();
  // Replaces the tab of the setup with one made without message lists.
  setGlobal({ ...getGlobal(), byTabId: { [ownTab.id]: ownTab } });
  actions.switchBotInline({ botId: '2', query: 'cats', filter: ['users'] });
  expect(tab().requestedDraft).toMatchObject({ text: '@sender cats', filter: ['users'] });
});

test('a blocked bot is unblocked before it is started', async () => {
  const user = selectUser(getGlobal(), '2')!;
  answerCalls({ fetchFullUser: () => ({ user, fullInfo: { isBlocked: true } }), unblockUser: () => true });
  actions.startBot({ botId: '2', param: 'abc' });
  // The checks below don't wait, so they rely on the unblocking being finished by the time of the
  // start.
  await vi.waitFor(() => expect(getCalls('startBot')).toMatchObject([[{ startParam: 'abc' }]]));
  expect(getCalls('unblockUser')).toHaveLength(1);
  expect(selectIsUserBlocked(getGlobal(), '2')).toBeFalsy();
});

test('the phone number can be sent to a bot without a chat', async () => {
  answerCalls({ fetchChat: () => ({ chat: makeChat({ id: '2' }), user: makeUser({ id: '2' }) }) });
  // The setup adds users 2 and 3, so one of them becomes the current user, whose record can then
  // be found.
  setGlobal({ ...getGlobal(), currentUserId: '2' });
  actions.sharePhoneWithBot({ botId: '2' });
  await vi.waitFor(() =>
    expect(Object.values(getGlobal().outbox)).toMatchObject([{ chatId: '2', message: { contact: {} } }]),
  );
});
