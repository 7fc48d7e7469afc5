/*
 * Checks how pages, logins and games of bots open, with the server's answers given by
 * `answerCalls` and with small stubs for `window` and `navigator`. The tests call actions and then
 * look at the calls that reached the server, the tab's state and the addresses passed to `open`.
 * The state starts with a group in which a bot that isn't trusted yet has written message 1.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, callsAnswered, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import '../chats';
import '../messages/content/links';
import '../messages/drafts';
import './attachBotList';
import './attachMenu';
import './buttons';
import './games';
import './trust';
import './urlAuth';
import './webApps';

// The handlers and the tests share this module, so `answerCalls` and `getCalls` work on the calls
// that the handlers make.
vi.mock('../../app/callApi', () => import('../../../test/actions'));
vi.mock('../../app/theme/themeParams', () => ({ extractCurrentThemeParams: () => ({}) }));

const BOT = '2';
const GROUP = '-5';
const SITE = 'https://site.example/';
const actions = getActions();
const tab = () => selectTabRecord(getGlobal());
const open = vi.fn();
/**
 * A login test switches this off to act as a press that lies too far back, and `beforeEach`
 * switches it on again.
 */
const userActivation = { isActive: true };

beforeEach(() => {
  open.mockClear();
  userActivation.isActive = true;
  vi.stubGlobal('window', { open, location: { origin: 'https://client.example' } });
  vi.stubGlobal('navigator', { userActivation });
  const ownTab = makeTab({ messageLists: [{ chatId: GROUP, threadId: -1, type: 'thread' }] });
  setGlobal(
    makeGlobal({
      users: [makeUser({ id: BOT, type: 'userTypeBot' })],
      chats: [makeChat({ id: GROUP }), makeChat({ id: BOT })],
      messages: makeHistory(GROUP, [makeMessage({ id: 1, chatId: GROUP, senderId: BOT })]),
      byTabId: { [ownTab.id]: ownTab },
    }),
  );
});
afterEach(() => void vi.unstubAllGlobals());

test('the page of an unverified bot opens after the user has confirmed it, for the original chat', async () => {
  answerCalls({ requestWebView: () => ({ url: SITE, queryId: '9' }) });
  actions.requestWebView({ botId: BOT, peerId: GROUP, threadId: 7 });
  // The handler stores the trust request and stops before it calls the server, so this holds
  // without waiting.
  expect(getCalls('requestWebView')).toEqual([]);
  expect(tab().botTrustRequest).toMatchObject({ botId: BOT, type: 'webApp' });

  // In the meantime, a notification has opened another chat.
  const { id } = tab();
  // With no chat open, the page can only get its chat from the payload stored in the trust
  // request.
  setGlobal({ ...getGlobal(), byTabId: { [id]: { ...tab(), messageLists: [] } } });
  actions.markBotTrusted({ botId: BOT });
  await vi.waitFor(() => expect(tab().webApp).toMatchObject({ url: SITE, peerId: GROUP, threadId: 7, queryId: '9' }));
  expect(getCalls('requestWebView')).toMatchObject([[{ peer: { id: GROUP }, replyInfo: { replyToTopId: 7 } }]]);

  actions.apiUpdate({ '@type': 'updateWebViewResultSent', queryId: '8' });
  expect(tab().webApp).toBeDefined();
  actions.apiUpdate({ '@type': 'updateWebViewResultSent', queryId: '9' });
  expect(tab().webApp).toBeUndefined();
});

test('of two requested pages the later one opens, whichever loads first', async () => {
  const answers = new Map<string, (url: string) => void>();
  answerCalls({ requestSimpleWebView: ({ url }) => new Promise((resolve) => answers.set(url!, resolve)) });
  // Without trust, neither request would reach the server and `answers` would stay empty.
  actions.markBotTrusted({ botId: BOT });
  for (const url of ['a', 'b']) actions.requestSimpleWebView({ botId: BOT, url });
  answers.get('b')!(`${SITE}b`);
  await vi.waitFor(() => expect(tab().webApp?.url).toBe(`${SITE}b`));
  answers.get('a')!(`${SITE}a`);
  // Lets the late answer to the first request run through. Its opening id is 1 lower than the
  // latest one, so it is dropped.
  await callsAnswered();
  expect(tab().webApp?.url).toBe(`${SITE}b`);
});

test('a bot is added to the menu before its page opens', async () => {
  answerCalls({ toggleAttachBot: () => true, requestWebView: () => ({ url: SITE, queryId: '9' }) });
  const bot = { id: BOT, shortName: 'Robot', icons: [] };
  actions.callAttachBot({ bot, chatId: GROUP });
  expect(tab().requestedAttachBotInstall?.bot).toBe(bot);
  actions.confirmAttachBotInstall({});
  // The trust question would have stopped `requestWebView` before its call, so this also shows
  // that a bot added to the menu counts as trusted.
  await vi.waitFor(() => expect(getCalls('requestWebView')).toHaveLength(1));
  expect(getCalls('toggleAttachBot')).toMatchObject([[{ isEnabled: true }]]);
  expect(tab().requestedAttachBotInstall).toBeUndefined();
});

const accepted = (url: string) => ({ type: 'accepted', url }) as const;

// The columns after the title are the server's result, whether the press still counts, the
// addresses opened and the address the user is asked about. The type `default` opens the button's
// own address, while `tel:1` is dropped because only http and https pass.
test.each([
  ['a site that needs no login', { type: 'default' } as const, true, [SITE], undefined],
  ['a signed address', accepted(`${SITE}?hash=1`), true, [`${SITE}?hash=1`], undefined],
  ['an address that came too late for the browser', accepted(`${SITE}?hash=1`), false, [], `${SITE}?hash=1`],
  ['a script', accepted('tel:1'), true, [], undefined],
  ['nothing after a failure', undefined, true, [], undefined],
])('signing in on a website opens %s', async (_, result, isActive, opened, asked) => {
  userActivation.isActive = isActive;
  answerCalls({ requestBotUrlAuth: () => result });
  actions.requestBotUrlAuth({ chatId: GROUP, messageId: 1, buttonId: 1, url: SITE });
  await callsAnswered();
  expect(open.mock.calls.map(([url]) => url as string)).toEqual(opened);
  expect(tab().safeLinkModalUrl).toBe(asked);
  expect(tab().urlAuth).toBeUndefined();
});

test('signing in opens the website, although the dialog has closed', async () => {
  const bot = makeUser({ id: BOT });
  answerCalls({
    requestLinkUrlAuth: () => ({ type: 'request', domain: 'site.example', bot }),
    acceptLinkUrlAuth: () => accepted(`${SITE}?hash=1`),
  });
  actions.requestLinkUrlAuth({ url: SITE });
  await vi.waitFor(() => expect(tab().urlAuth?.request).toMatchObject({ domain: 'site.example', botId: BOT }));
  actions.acceptLinkUrlAuth({});
  // Closes the dialog while the server's answer is pending. Closing removes the address from the
  // tab, so the handler must have read it before it began to wait.
  actions.closeUrlAuthModal();
  await vi.waitFor(() => expect(open).toHaveBeenCalledWith(`${SITE}?hash=1`, '_blank', 'noopener'));
});

test("there is no question about the bot of a game that can't be opened", async () => {
  // The address has to be refused before the trust question, or the user would be asked about a
  // game that never opens.
  answerCalls({ answerCallbackButton: () => ({ url: 'javascript:alert(1)' }) as never });
  actions.clickBotInlineButton({ messageId: 1, button: { type: 'game', text: 'Play' } });
  await callsAnswered();
  expect(tab().botTrustRequest).toBeUndefined();
});

// The second address holds the first one's host only in its query, so a search through the whole
// text would let it pass.
test.each([
  ['https://prizes.games.example/1', true],
  ['https://evil.example/?https://prizes.games.example/', false],
])('the game at %s gets a window of its own without asking: %s', async (url, isPopup) => {
  const popup = { location: { href: '' }, opener: {}, focus: vi.fn() };
  open.mockReturnValueOnce(popup);
  answerCalls({ answerCallbackButton: () => ({ url }) as never });
  actions.clickBotInlineButton({ messageId: 1, button: { type: 'game', text: 'Play' } });
  await vi.waitFor(() => expect(Boolean(popup.location.href || tab().botTrustRequest)).toBe(true));
  expect(popup.location.href).toBe(isPopup ? url : '');
  if (isPopup) expect(popup.opener).toBeNull();
  // The second game only leads to a question and can leave the popup queued. `mockClear` forgets
  // the calls but not queued return values, so the next test could receive it.
  open.mockReset();
});
