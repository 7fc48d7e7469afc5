/*
 * Tests forwarding from the chosen messages to the calls that reach the API. The real actions run
 * on a global state built by `prepare`, while API calls, translations and notifications are
 * mocked. Sending is delayed by timers and promises, so the tests call `later` before they look at
 * the calls.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, callApi, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../../global';
import { replaceSelectedMessages, replaceThreadParam } from '../../../global/reducers';
import { selectCurrentMessageList, selectTabRecord } from '../../../global/selectors';
import type { ForwardMessages } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../../shared/constants';
import type { AppChat, AppMessage } from '../../../shared/types';
import '..';
import '../../chats';
import '../../ui/mediaViewer';
import '../../ui/toastsAndDialogs';

// The mock is the same module from which this test imports `callApi` and `getCalls`, so both see
// the calls made by the actions.
vi.mock('../../../app/callApi', () => import('../../../../test/actions'));
// Returns the key and the name instead of a translation, which lets a test expect
// `VoiceMessagesRestrictedByPrivacy Ann`.
vi.mock('../../../app/localization', () => ({ translate: (key: string, name = '') => `${key} ${name}`.trim() }));
vi.mock('../../../app/notifications', () => ({ showNewMessageNotification: vi.fn() }));

const actions = getActions();
const self = makeChat({ id: '1' });
const friend = makeChat({ id: '5' });
const ann = makeUser({ id: '5', firstName: 'Ann' });
const group = makeChat({ id: '-1001' });
const forum = makeChat({ id: '-1002', isForum: true });

/**
 * Replaces the whole state, so further changes must come after it. At least one message is needed,
 * and all must be from the same chat, because the first one determines the source.
 */
function prepare(messages: AppMessage[], forwardMessages: ForwardMessages, targets: AppChat[] = []) {
  const source = makeChat({ id: messages[0].chatId });
  const tab = makeTab({
    isMasterTab: true,
    forwardMessages: { fromChatId: source.id, messageIds: messages.map(({ id }) => id), ...forwardMessages },
  });
  setGlobal(
    makeGlobal({
      currentUserId: self.id,
      users: [ann],
      chats: [self, friend, group, forum, source, ...targets],
      messages: makeHistory(source.id, messages),
      byTabId: { [tab.id]: tab },
    }),
  );
}

const readTab = () => selectTabRecord(getGlobal());
/**
 * The async variant also lets promise callbacks run between the timers, which the chains of
 * awaited calls need.
 */
const later = () => vi.advanceTimersByTimeAsync(1000);

beforeEach(() => {
  vi.useFakeTimers();
  answerCalls();
});
afterEach(() => void vi.useRealTimers());

test('forwarded messages are sent once, in their order, and after an earlier reply', async () => {
  // Out of order on purpose, and `10.000001` is the id of an unsent local message. Sorting gives
  // 10, 10.000001, 12, and dropping the local one leaves 10 and 12.
  const ids = [12, 10.000001, 10];
  prepare(
    ids.map((id) => makeMessage({ id })),
    { toChatId: group.id, noAuthors: true },
  );
  const draft = { replyInfo: { type: 'message', replyToMsgId: 3 } as const };
  setGlobal(replaceThreadParam(getGlobal(), group.id, CHAT_MAIN_THREAD_ID, 'draft', draft));
  const messageList = { chatId: group.id, threadId: CHAT_MAIN_THREAD_ID, type: 'thread' } as const;
  actions.sendMessage({ messageList, text: 'Look at this' });
  actions.forwardMessages({});
  // The first call has already cleared the forwarding data, so this one finds no messages and
  // sends nothing.
  actions.forwardMessages({});
  await later();

  // Other API calls are left out, so only the order of sending and forwarding matters.
  const sent = callApi.mock.calls.map(([name]) => name).filter((name) => /^(send|forward)Message/.test(name));
  expect(sent).toEqual(['sendMessage', 'forwardMessages']);
  const [[forwarding]] = getCalls('forwardMessages');
  expect(forwarding.messages.map(({ id }) => id)).toEqual([10, 12]);
  expect(forwarding).toMatchObject({ toThreadId: CHAT_MAIN_THREAD_ID, noAuthors: true });
});

test('a long selection is forwarded in requests that servers accept', async () => {
  const messages = Array.from({ length: 150 }, (_, index) => makeMessage({ id: index + 1 }));
  prepare(messages, { toChatId: group.id });
  actions.forwardMessages({});
  await later();
  // The 150 messages need two requests, so the queue gets a second round of time.
  await later();
  expect(getCalls('forwardMessages').map(([forwarding]) => forwarding.messages.length)).toEqual([100, 50]);
});

test("the app's own notes are sent as new messages", async () => {
  const chatId = SERVICE_NOTIFICATIONS_USER_ID;
  // The fractional id marks the note as local, whereas message 7 of the same chat is known to the
  // server. One goes out as a new message, the other is forwarded.
  const note = makeMessage({ id: 7.000001, chatId, content: { text: { text: 'Note', entities: [] } } });
  prepare([note, makeMessage({ id: 7, chatId })], { toChatId: forum.id, toThreadId: 4 });
  actions.forwardMessages({ isSilent: true });
  await later();
  expect(getCalls('forwardMessages')).toMatchObject([[{ messages: [{ id: 7 }], toThreadId: 4 }]]);
  // A new message reaches topic 4 through its reply info, while the forwarding names the topic in
  // `toThreadId`.
  const expected = { text: 'Note', chat: forum, isSilent: true, replyInfo: { replyToMsgId: 4, replyToTopId: 4 } };
  expect(getCalls('sendMessage')).toMatchObject([[expected, undefined]]);
});

test('messages can still be saved after the recipient was changed', async () => {
  prepare([makeMessage()], { toChatId: forum.id, toThreadId: 4 });
  setGlobal(replaceSelectedMessages(getGlobal(), makeMessage().chatId, 1));
  // Clears the forum and topic 4 but keeps the messages, so the next action can send them to the
  // user's own chat.
  actions.changeForwardRecipient();
  actions.forwardToSavedMessages();
  await later();
  expect(getCalls('forwardMessages')).toMatchObject([[{ toChat: self, isSilent: true }]]);
  expect(readTab().forwardMessages).toEqual({});
  expect(readTab().selectedMessages).toBeUndefined();
});

const voice = makeMessage({ content: { voice: { id: '1', duration: 1 } } });
const withoutPhotos = makeChat({ id: '-1003', defaultBannedRights: { sendPhotos: true } });
const photo = makeMessage({ content: { photo: { id: '1', sizes: [] } } });

// The two cases fail at different checks: the first at the privacy setting loaded for the user,
// the second at the rights of the group. `place` names the part of the tab state where the reason
// shows up.
test.each([
  ['a user who takes no voice messages', friend.id, voice, 'dialogs', 'VoiceMessagesRestrictedByPrivacy Ann'],
  ['a group without photos', withoutPhotos.id, photo, 'notifications', expect.stringContaining('SendAllowed')],
] as const)('%s is refused as recipient, and another one can be chosen', async (_, chatId, message, place, reason) => {
  const fullInfo = { noVoiceMessages: true };
  answerCalls({ fetchFullUser: () => ({ user: ann, fullInfo }) });
  prepare([message], { isModalShown: true }, [withoutPhotos]);
  actions.setForwardChatOrTopic({ chatId });
  await later();
  expect(readTab()[place]).toMatchObject([{ message: reason }]);
  // After the refusal the messages are still there and the dialog stays open, which makes the
  // second choice below possible.
  expect(readTab().forwardMessages).toMatchObject({ messageIds: [message.id], isModalShown: true });

  actions.setForwardChatOrTopic({ chatId: group.id });
  await later();
  expect(readTab().forwardMessages).toMatchObject({ toChatId: group.id, isModalShown: false });
  expect(selectCurrentMessageList(getGlobal())?.chatId).toBe(group.id);
});

test('captions can only be removed together with authors', () => {
  prepare([makeMessage()], {});
  actions.setForwardNoCaptions({ noCaptions: true });
  expect(readTab().forwardMessages).toMatchObject({ noAuthors: true, noCaptions: true });
  // Showing the authors again must also bring back the captions, although only `noAuthors` is
  // passed.
  actions.setForwardNoAuthors({ noAuthors: false });
  expect(readTab().forwardMessages).toMatchObject({ noAuthors: false, noCaptions: false });
});
