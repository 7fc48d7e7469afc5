/*
 * Tests the dialog of a bot's page in a real browser, with a small page in the frame that echoes
 * what it receives. The tests speak for the page by dispatching message events with the frame as
 * their source, and the echo shows in the list of heard messages what the app has answered. Before
 * each test the global state is built, the dialog is rendered and a page is opened and has
 * answered once. A test that waits for an answer which may have come before must empty the list
 * first.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab, makeUser } from '../../../test/makers';
import { renderInPage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import Vexel, { memo } from '../../framework';
import { getGlobal, setGlobal, withGlobal } from '../../global';
import { writeTabState } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import '../../actions';
import '../../actions/bots/startBot';
import '../../actions/messages/content/links';
import { WebAppModal } from './room';
import '../../styles/index.scss';

// A plain interval takes the place of the steady timer, so that the fake timers of the last test
// can move it forward.
vi.mock('../../workers/steadyTimer/startSteadyTimer', () => ({
  startSteadyTimer(callback: () => void, ms: number) {
    const timer = setInterval(callback, ms);
    return () => clearInterval(timer);
  },
}));
// Addresses pass unchanged, so that the data address of the test page reaches the frame.
vi.mock('../../app/links/toOutsideAddress', () => ({ toOutsideAddress: (url?: string) => url }));

const BOT = '2';
/** A page that sends back every message it receives. */
const PAGE = "data:text/html,<script>onmessage = ({ data }) => parent.postMessage('heard ' %2B data, '*')</script>";

/**
 * The dialog is open for as long as the tab has a webApp, so the closeWebApp action is enough to
 * close it.
 */
const Host = memo(withGlobal((global) => ({ isOpen: Boolean(selectTabRecord(global).webApp) }))(WebAppModal));
const findFrame = () => document.querySelector<HTMLIFrameElement>('.web-app-frame');
const isOpen = () => Boolean(selectTabRecord(getGlobal()).webApp);

/**
 * What the page has received since the list was last emptied, in order of arrival. It is replaced,
 * not cleared, so read the variable again after each wait.
 */
let heard: { eventType: string; eventData?: unknown }[] = [];
const listen = ({ data, source }: MessageEvent<unknown>) => {
  // The last messages of an old page may arrive while the next one is opening.
  if (source !== findFrame()?.contentWindow) return;
  // The prefix has six characters: 'heard {"eventType":"theme_changed"}' becomes the JSON after
  // the space. Messages without it are not echoes and are left out.
  if (typeof data === 'string' && data.startsWith('heard ')) heard.push(JSON.parse(data.slice(6)) as (typeof heard)[0]);
};

/**
 * Grows across all tests, so that no two openings have the same number.
 */
let openingId = 0;
function openApp() {
  // Both peerId and queryId are needed for the page to be prolonged. The peer is chat 5, while the
  // current chat of the tab is 7, so a test can tell the two apart.
  const webApp = { openingId: ++openingId, url: PAGE, botId: BOT, buttonText: '', peerId: '5', queryId: '9' };
  setGlobal(writeTabState(getGlobal(), { webApp }));
}

/**
 * The event is dispatched synchronously, so its listeners have run when this returns, and a test
 * may check the global state on the next line. Another source can be given to imitate a message
 * that does not come from the frame.
 */
function sayText(data: unknown, source = findFrame()?.contentWindow) {
  window.dispatchEvent(new MessageEvent('message', { data, source }));
}
/**
 * An eventData of undefined is left out by JSON.stringify, so say('web_app_close') sends only the
 * eventType.
 */
const say = (eventType: string, eventData?: unknown) => sayText(JSON.stringify({ eventType, eventData }));

/** Waits for the answer to a message of the page itself, because other messages are sent without being asked for. */
async function waitForPage() {
  // The question is repeated at each poll, because a message is lost if the frame has not loaded
  // its script yet. An old set_custom_style in the list would end the wait at once, so the list
  // has to be empty before.
  await expect
    .poll(() => {
      say('iframe_ready');
      return heard.map(({ eventType }) => eventType);
    })
    .toContain('set_custom_style');
}

// The order matters: the listener is there before the page can answer, and the state and the
// dialog exist before the page is opened.
beforeEach(async () => {
  await setUpTexts(false);
  heard = [];
  window.addEventListener('message', listen);
  // The first answer lets the bot write without a question to the user, and the second is the
  // result that the custom method test expects.
  answerCalls({ fetchBotCanSendMessage: () => true, invokeWebViewCustomMethod: () => ({ result: 3 }) });
  const tab = makeTab({ messageLists: [{ chatId: '7', threadId: -1, type: 'thread' }] });
  const chats = ['5', '7'].map((id) => makeChat({ id }));
  const users = [makeUser({ id: BOT, type: 'userTypeBot', firstName: 'Robot' })];
  setGlobal(makeGlobal({ chats, users, byTabId: { [tab.id]: tab } }));
  renderInPage(<Host />);
  openApp();
  await waitForPage();
});

// Real timers are restored here and not in the test, so that they come back even when it fails.
afterEach(() => {
  window.removeEventListener('message', listen);
  vi.useRealTimers();
});

/**
 * A valid popup with one button; the rows and tests below change single fields of it.
 */
const popup = { message: 'Sure?', buttons: [{ id: 'a', type: 'ok' }] };

// Each row has the event of the page, its data, the event expected in return, the data of that
// event and a text that should appear. A row without an expected event is one where the user has
// to act first or where nothing is answered. A popup with four buttons or a blank message is
// answered at once with empty data.
test.each<[says: string, data: unknown, hears: string | undefined, answer?: unknown, shows?: string]>([
  ['iframe_ready', {}, 'set_custom_style'],
  ['web_app_request_theme', undefined, 'theme_changed'],
  ['web_app_invoke_custom_method', { req_id: 'x', method: 'm' }, 'custom_method_invoked', { req_id: 'x', result: 3 }],
  ['web_app_request_write_access', undefined, 'write_access_requested', { status: 'allowed' }],
  ['web_app_read_text_from_clipboard', { req_id: 'x' }, 'clipboard_text_received', { req_id: 'x', data: null }],
  ['web_app_open_popup', { ...popup, buttons: Array(4).fill({}) }, 'popup_closed', {}],
  ['web_app_open_popup', { ...popup, message: ' ' }, 'popup_closed', {}],
  ['web_app_open_popup', popup, undefined, undefined, 'Sure?'],
  ['web_app_request_phone', undefined, undefined, undefined, 'Share Your Phone Number?'],
  ['web_app_setup_main_button', { is_visible: true, text: 'Pay' }, undefined, undefined, 'Pay'],
])('a page sends %s %j and receives %s', async (says, data, hears, answer, shows) => {
  // Drops the answers from the opening, which could otherwise pass for the expected one.
  heard = [];
  say(says, data);
  if (hears) {
    await expect.poll(() => heard.map(({ eventType }) => eventType)).toContain(hears);
    const { eventData } = heard.find(({ eventType }) => eventType === hears)!;
    // Rows without expected data only check that the event arrives.
    if (answer) expect(eventData).toEqual(answer);
  }
  if (shows) await expect.element(page.getByText(shows)).toBeVisible();
});

test('a page gets an answer to each question, but only one is shown at a time', async () => {
  // The popup comes first and stays open, so the two requests after it are refused: the phone
  // number as cancelled and the invoice as failed. The popup itself is answered only after the
  // click, with the id of its button.
  say('web_app_open_popup', popup);
  say('web_app_request_phone');
  say('web_app_open_invoice', { slug: 'paint' });
  await expect.poll(() => heard).toContainEqual({ eventType: 'phone_requested', eventData: { status: 'cancelled' } });
  expect(heard).toContainEqual({ eventType: 'invoice_closed', eventData: { slug: 'paint', status: 'failed' } });
  await page.getByRole('button', { name: 'OK' }).click();
  await expect.poll(() => heard).toContainEqual({ eventType: 'popup_closed', eventData: { button_id: 'a' } });
});

test('a key that is pressed just as a page asks for the phone number does not share it', async () => {
  say('web_app_request_phone');
  await expect.element(page.getByText('Share Your Phone Number?')).toBeVisible();
  // Enter and Space would press a button that has the focus. The number must still not be shared,
  // so the expected answer is a cancelled one.
  await userEvent.keyboard('{Enter}{ArrowDown}[Space]{Escape}');
  await expect.poll(() => heard).toContainEqual({ eventType: 'phone_requested', eventData: { status: 'cancelled' } });
});

test('a page gets the camera only while the user allows it to this bot', async () => {
  const choose = async (name: string) => {
    await page.getByRole('button', { name: 'More actions' }).click();
    await page.getByRole('menuitem', { name }).click();
  };
  expect(findFrame()!.allow).toBe('');
  await choose('Allow Camera');
  // The choice in the menu only opens a question, so the frame has no permission until the user
  // confirms.
  expect(findFrame()!.allow).toBe('');
  // Without exact, the name would also match longer ones such as 'Allow Camera'.
  await page.getByRole('button', { name: 'Allow', exact: true }).click();
  await expect.poll(() => findFrame()!.allow).toBe('camera');
  // Blocking takes effect without a question.
  await choose('Block Camera');
  await expect.poll(() => findFrame()!.allow).toBe('');
  // A change of permissions puts a new frame in place of the old one, so this checks that the new
  // page is answered too.
  heard = [];
  await waitForPage();
});

test('a page can only suggest a message to another bot, but not send it', () => {
  setGlobal({ ...getGlobal(), isSynced: true });
  say('web_app_open_vx_link', { path_full: '/marketbot?start=spy' });
  expect(selectTabRecord(getGlobal()).safeLinkModalUrl).toBe('https://vx.example/marketbot?start=spy');
});

// These values are sent as they are, without the JSON.stringify of say, so that broken JSON and an
// object instead of a text can be tried.
test.each([
  ['no JSON', '{'],
  ['null', 'null'],
  ['an object', { eventType: 'web_app_close' }],
  ['null for data', '{"eventType":"web_app_open_popup","eventData":null}'],
  ['a number for a text', '{"eventType":"web_app_setup_main_button","eventData":{"is_visible":true,"text":5}}'],
  ['buttons that are no list', '{"eventType":"web_app_open_popup","eventData":{"message":"a","buttons":"abc"}}'],
  ['buttons of nothing', '{"eventType":"web_app_open_popup","eventData":{"message":"a","buttons":[null]}}'],
  ['an address that is none', '{"eventType":"web_app_open_invoice","eventData":{"slug":{}}}'],
  ['colours that are none', '{"eventType":"web_app_set_header_color","eventData":{"color":"red;}","color_key":"x"}}'],
  [
    'a megabyte of title',
    JSON.stringify({ eventType: 'web_app_open_popup', eventData: { ...popup, title: 'a'.repeat(1e6) } }),
  ],
  [
    'a megabyte of button',
    JSON.stringify({ eventType: 'web_app_setup_main_button', eventData: { is_visible: true, text: 'a'.repeat(1e6) } }),
  ],
])('a page that sends %s can still be closed', async (_, data) => {
  sayText(data);
  // This request to close is valid but comes from the window and not from the frame, so it must
  // have no effect.
  sayText('{"eventType":"web_app_close"}', window);
  // Gives the dialog a frame to render, so that an error while drawing the bad data would show.
  await new Promise((resolve) => requestAnimationFrame(resolve));
  expect(isOpen()).toBe(true);
  // Some of the messages may open a dialog of their own above the page. The last Close button is
  // clicked until the page itself is closed.
  for (const close = page.getByRole('button', { name: 'Close', exact: true }); isOpen(); ) await close.last().click();
});

test('an answer for one page never reaches the next one', async () => {
  let answer!: (value: { result: string }) => void;
  // The call stays pending until the test resolves it, which is after the first page has closed
  // and the second has opened.
  answerCalls({ invokeWebViewCustomMethod: () => new Promise((resolve) => (answer = resolve)) });
  say('web_app_invoke_custom_method', { req_id: 'x', method: 'm' });
  // The request must have left before the page closes, or there would be no late answer to test.
  await expect.poll(() => getCalls('invokeWebViewCustomMethod').length).toBe(1);
  say('web_app_close');
  expect(isOpen()).toBe(false);

  // The old frame may still be in the document after closing, so the test waits until it is no
  // longer the one found.
  const lastFrame = findFrame();
  openApp();
  await expect.poll(() => findFrame() !== lastFrame).toBe(true);
  heard = [];
  await waitForPage();
  answer({ result: 'secret' });
  // Lets the code that waits for the answer run before the next message is sent.
  await new Promise((resolve) => setTimeout(resolve));
  // Messages arrive in order, so this answer comes after all earlier ones.
  say('web_app_read_text_from_clipboard');
  await expect.poll(() => heard.map(({ eventType }) => eventType)).toContain('clipboard_text_received');
  expect(heard.map(({ eventType }) => eventType)).not.toContain('custom_method_invoked');
});

test('the page is prolonged for the chat in which it was opened, not for the current one', async () => {
  // Only intervals are faked; other timers stay real, so that polling and rendering go on.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  // The page from beforeEach started its interval with the real timer, so a new opening is needed
  // for a fake one.
  say('web_app_close');
  openApp();
  // The interval starts in an effect some time after the opening. Moving the clock before that
  // would miss it.
  await expect.poll(() => vi.getTimerCount()).toBeGreaterThan(0);
  // Exactly one prolonging interval, so one call is expected.
  vi.advanceTimersByTime(45_000);
  await expect.poll(() => getCalls('prolongWebView')).toMatchObject([[{ peer: { id: '5' }, queryId: '9' }]]);
  // After a refusal, the page can't send data any more, so it closes.
  await expect.poll(isOpen).toBe(false);
});
