/*
 * Checks in a real browser what happens when the server answers a press on a bot's button after
 * the user has turned to something else. Presses are made by calling actions, while real clicks
 * and keys go to the page, and the tests control when an answer arrives. A late answer has to show
 * up as a notice and leave the view alone. Calling `openLateAnswer` with the notice's payload then
 * brings up what was asked for.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { answerCalls, callsAnswered, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import type { AppKeyboardButton } from '../../shared/types';
import '../calls';
import '../chats';
import '../messages/content/links';
import '../ui/beginWaiting';
import '../ui/toastsAndDialogs';
import './buttons';
import './games';
import './trust';
import './urlAuth';

const BOT = '2';
const FRIEND = '3';
const actions = getActions();
const tab = () => selectTabRecord(getGlobal())!;
const field = document.body.appendChild(document.createElement('textarea'));

/** What the user would see, without the notices. */
const readView = () => {
  const { messageLists, openedGame, urlAuth, dialogs, safeLinkModalUrl } = tab();
  return { chatId: messageLists.at(-1)?.chatId, openedGame, urlAuth, dialogs, safeLinkModalUrl };
};

beforeEach(async () => {
  await userEvent.click(field);
  const ownTab = makeTab({ messageLists: [{ chatId: BOT, threadId: -1, type: 'thread' }] });
  // The bot is trusted from the start, so the game isn't held up by the question that an untrusted
  // bot's game leads to.
  setGlobal({
    ...makeGlobal({
      users: [makeUser({ id: BOT, type: 'userTypeBot' }), makeUser({ id: FRIEND })],
      chats: [makeChat({ id: BOT }), makeChat({ id: FRIEND })],
      messages: makeHistory(BOT, [makeMessage({ id: 1, chatId: BOT, senderId: BOT })]),
      byTabId: { [ownTab.id]: ownTab },
    }),
    trustedBotIds: [BOT],
  });
});

const callback: AppKeyboardButton = { type: 'callback', text: 'Go', data: 'x' };
const game: AppKeyboardButton = { type: 'game', text: 'Play' };
const login: AppKeyboardButton = { type: 'urlAuth', text: 'Sign in', buttonId: 1, url: 'https://site.example/' };
const question = { type: 'request', domain: 'site.example', bot: makeUser({ id: BOT }) };
const invite = { title: 'Strangers', hash: 'x' };

// The last column is compared with the view after the press on the notice. For the voice chat and
// the bot with a start parameter, even that press only fills `safeLinkModalUrl`, and the user
// stays in the chat with the friend.
test.each<[string, AppKeyboardButton, answer: object, opened: object]>([
  ['a link to a person', callback, { url: 'https://vx.example/eve' }, { chatId: '0' }],
  ['a game', game, { url: 'https://game.example/' }, { openedGame: { url: 'https://game.example/' } }],
  [
    'a voice chat',
    callback,
    { url: 'https://vx.example/eve?voicechat' },
    { chatId: FRIEND, safeLinkModalUrl: 'https://vx.example/eve?voicechat' },
  ],
  [
    'a message to another bot',
    callback,
    { url: 'https://vx.example/evebot?start=spy' },
    { chatId: FRIEND, safeLinkModalUrl: 'https://vx.example/evebot?start=spy' },
  ],
  ['a login', login, question, { urlAuth: { request: { domain: 'site.example' } } }],
  ['an invitation', callback, { url: 'https://vx.example/+x' }, { dialogs: [invite] }],
])('%s that arrives while the user writes elsewhere only opens when it is asked for', async (...given) => {
  const [, button, answer, opened] = given;
  let send!: (answer: never) => void;
  // The executor runs at once, so `send` is set before its first use. The press stays unanswered
  // until the test calls it.
  const held = new Promise<never>((resolve) => (send = resolve));
  answerCalls({
    answerCallbackButton: () => held,
    requestBotUrlAuth: () => held,
    openChatByInvite: () => ({ invite }) as never,
    getChatByUsername: () => new Promise(() => {}),
  });
  actions.clickBotInlineButton({ messageId: 1, button });
  actions.openChat({ id: FRIEND });
  await userEvent.keyboard('The key is 4471');
  const view = readView();
  send(answer as never);
  // Waiting for the notice proves that the answer has been handled. Without this, the comparison
  // below would also pass if nothing had happened yet.
  await vi.waitFor(() => expect(tab().notifications).toHaveLength(1));
  expect(readView()).toEqual(view);

  const { action, actionText } = tab().notifications[0];
  expect(actionText).toBe('Open');
  // Stands for the press on the notice.
  await userEvent.click(field);
  actions.openLateAnswer((action as { payload: { localId: string } }).payload);
  await vi.waitFor(() => expect(readView()).toMatchObject(opened));
  await callsAnswered();
  // The link with `?start=spy` must not start the bot, not even after the notice was pressed.
  expect(getCalls('startBot')).toEqual([]);
});

test('an answer does not open by itself if the user began to write while the code for the button was loading', async () => {
  answerCalls({
    answerCallbackButton: () => ({ url: 'https://vx.example/+x' }) as never,
    openChatByInvite: () => ({ invite }) as never,
  });
  // The keys come before the action and the answer isn't held back, so the user's last input is
  // typing and not a press.
  await userEvent.keyboard('The key');
  actions.clickBotInlineButton({ messageId: 1, button: callback });
  await vi.waitFor(() => expect(tab().notifications).toHaveLength(1));
  expect(tab().dialogs).toEqual([]);
});

test('a second press of the same button takes the place of the first one', async () => {
  // Collects one function per request in the order of the presses, so `answers[0]` settles the
  // first press and `answers[2]` the third.
  const answers: (() => void)[] = [];
  answerCalls({ openChatByInvite: () => new Promise((resolve) => answers.push(() => resolve({ invite } as never))) });
  const press = async () => {
    await userEvent.click(field);
    actions.openChatByInvite({ hash: 'x' });
    await callsAnswered();
  };
  await press();
  await press();
  answers[0]();
  await callsAnswered();
  expect(tab()).toMatchObject({ notifications: [], dialogs: [] });

  // The user has gone on to something else, and then comes back to the button.
  await userEvent.click(document.body);
  answers[1]();
  await vi.waitFor(() => expect(tab().notifications).toHaveLength(1));
  // The third press removes the notice left by the second answer. Its own answer opens the dialog
  // directly, as the user does nothing else in between.
  await press();
  expect(tab().notifications).toEqual([]);
  answers[2]();
  await vi.waitFor(() => expect(tab().dialogs).toEqual([invite]));
});
