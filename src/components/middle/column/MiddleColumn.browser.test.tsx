/*
 * Renders the middle column in a real browser, with a chat of 50 messages in the global state, and
 * checks how it reacts to input and to changes of the state. Tests start with openChat, directly
 * or through askToBlock, then act through DOM events, actions or setGlobal. They read the outcome
 * from the page, the state or the recorded API calls. Since rendering follows later, most outcomes
 * are polled, and a check that something did not happen comes after a wait for something that did.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { page as browserPage, cdp, userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { loadBundle } from '../../../app/bundles';
import { followLink } from '../../../app/links/processDeepLink';
import Vexel, { attachEscHandler, enterOverlayLayer, leaveOverlayLayer } from '../../../framework';
import { getActions, getGlobal, setGlobal } from '../../../global';
import '../../../actions';
import '../../../actions/signedIn';
import { replaceThreadParam, updateChatEntry } from '../../../global/reducers';
import { selectTabRecord } from '../../../global/selectors';
import type { MessageListType, ThreadState } from '../../../global/types';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppChat } from '../../../shared/types';
import MiddleColumn from './MiddleColumn';
import '../../../styles/index.scss';
import '../../main/Main.scss';
import '../../main/bundles';

/**
 * The same id serves for the user, the chat and the sender, which makes this a private chat with
 * messages from the partner.
 */
const CHAT_ID = '7';
const IDS = Array.from({ length: 50 }, (_, index) => index + 1);

/**
 * The fields given by a test are spread last and so replace the defaults, such as the last read
 * message 50. Messages named in pinnedIds also get the isPinned flag, so that the thread and its
 * messages agree at the start.
 */
async function openChat(chatFields: Partial<AppChat> = {}, thread: ThreadState = {}, type: MessageListType = 'thread') {
  const makeOne = (id: number) =>
    makeMessage({ id, chatId: CHAT_ID, senderId: CHAT_ID, isPinned: thread.pinnedIds?.includes(id) });
  const byId = Object.fromEntries(IDS.map((id) => [id, makeOne(id)]));
  const tab = makeTab({
    messageLists: [{ chatId: CHAT_ID, threadId: -1, type }],
    tabThreads: { [CHAT_ID]: { [-1]: { viewportIds: IDS } } },
  });
  setGlobal(
    makeGlobal({
      users: [makeUser({ id: CHAT_ID, firstName: 'Mallory' })],
      chats: [makeChat({ id: CHAT_ID, lastMessage: byId[50], lastReadInboxMessageId: 50, ...chatFields })],
      messages: makeHistory(CHAT_ID, Object.values(byId), { [-1]: { listedIds: IDS, ...thread } }),
      byTabId: { [tab.id]: tab },
    }),
  );
  const page = renderInPage(
    <div style="display: flex; height: 400px">
      <MiddleColumn leftColumnRef={{ current: document.createElement('div') }} isMobile={false} />
    </div>,
  );
  await pageUpdated();
  return page;
}

/**
 * The non-null assertion has no effect at run time, so a missing element throws here and fails the
 * test instead of skipping the press.
 */
const press = (element: Element | null | undefined, options?: MouseEventInit) =>
  element!.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, cancelable: true, ...options }));

beforeAll(() => loadBundle('chat'));
beforeEach(() => answerCalls());
// Fake timers are undone here and not at the end of the test that sets them, so a failed
// expectation can't leave them to the next test.
afterEach(() => void vi.useRealTimers());

test('clicks on the bar lead from new to old pinned messages, and with Shift the other way', async () => {
  // Pinned ids run from new to old, while the numbers in the bar count from the oldest: 10 is #1
  // and 40 is #4.
  const page = await openChat({}, { pinnedIds: [50, 40, 30, 20, 10] });
  const bar = page.querySelector('.HeaderPinnedMessage');
  const readFocusedId = () => selectTabRecord(getGlobal()).focusedMessage?.messageId;

  press(bar);
  expect(readFocusedId()).toBe(50);
  await vi.waitFor(() => expect(bar?.querySelector('.Transition_slide-active')?.textContent).toContain('#4Message 40'));

  // The last jump went to 50, the newest, so a step in the other direction wraps around to the
  // oldest, 10.
  press(bar, { shiftKey: true });
  expect(readFocusedId()).toBe(10);
});

test('a jump by keyboard moves the focus to the message', async () => {
  await openChat({}, { pinnedIds: [30] });
  // The number of tab stops before the bar doesn't matter. If the bar couldn't be reached by
  // keyboard, the loop would go on until the test times out.
  while (!document.activeElement!.closest('.HeaderPinnedMessage')) await userEvent.keyboard('{Tab}');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => document.activeElement!.id).toBe('message30');
});

test('opening the pinned messages by keyboard moves the focus to none of the buttons beside', async () => {
  const page = await openChat({}, { pinnedIds: [30, 20] });
  const button = page.querySelector('.icon-pin-list')!.closest('button');
  // Goes backwards through the tab stops until the button itself, not just something within the
  // header, has the focus.
  while (document.activeElement !== button) await userEvent.keyboard('{Shift>}{Tab}{/Shift}');
  await userEvent.keyboard('{Enter}');
  await expect.poll(() => document.activeElement!.className).toBe('MiddleHeader');
});

test('after a jump over pinned messages, the bar shows the next one above the view', async () => {
  // With message 20 at the lower edge, 50 and 30 lie below the view. The next pinned message above
  // is 5, the oldest, hence #1.
  const page = await openChat({}, { pinnedIds: [50, 30, 5] });
  const shown = () => page.querySelector('.HeaderPinnedMessage .Transition_slide-active')?.textContent;
  await vi.waitFor(() => expect(shown()).toContain('Message 50'));

  const message = await vi.waitUntil(() => page.querySelector('#message20'));
  message.scrollIntoView({ block: 'end' });
  await vi.waitFor(() => expect(shown()).toContain('#1Message 5'));
});

test('after a flight, messages have the times and days of the new place', async () => {
  const browser = cdp() as unknown as { send(command: string, options: { timezoneId: string }): Promise<void> };
  const moveTo = (timezoneId: string) => browser.send('Emulation.setTimezoneOverride', { timezoneId });
  // The zone is set before the chat is rendered, so the first reading is in New York time. In
  // November, Tokyo is 14 hours ahead: 17:13 on the 14th becomes 07:13 on the 15th.
  await moveTo('America/New_York');
  const page = await openChat();
  const read = () => ['.sticky-date', '.message-time'].map((part) => page.querySelector(part)?.textContent);
  expect(read()).toEqual(['November 14, 2023', '17:13']);

  await moveTo('Asia/Tokyo');
  // The override changes nothing on the page by itself; the focus event gives the app an occasion
  // to notice the new zone.
  window.dispatchEvent(new Event('focus'));
  await expect.poll(read).toEqual(['November 15, 2023', '07:13']);
  await moveTo('');
});

test('the open chat is loaded anew as soon as a restriction of the user ends', async () => {
  // The restriction ends one second from now by server time. The check for no calls must come
  // right after opening, before that second is over.
  await openChat({ currentUserBannedRights: { sendMessages: true, untilDate: serverNowSeconds() + 1 } });
  expect(getCalls('requestChatUpdate')).toHaveLength(0);
  await expect.poll(() => getCalls('requestChatUpdate')).toHaveLength(1);
});

test('the bar shows the last message as soon as it is pinned', async () => {
  const page = await openChat({}, { pinnedIds: [30] });
  const shown = () => page.querySelector('.HeaderPinnedMessage .Transition_slide-active')?.textContent;
  await vi.waitFor(() => expect(shown()).toContain('Message 30'));

  // Only the list of the thread changes here. Message 50 was made without the isPinned flag, so
  // the bar has to follow pinnedIds.
  setGlobal(replaceThreadParam(getGlobal(), CHAT_ID, -1, 'pinnedIds', [50, 30]));
  await vi.waitFor(() => expect(shown()).toContain('Message 50'));
});

test('a page that opens with the list of pinned messages loads these messages', async () => {
  const message = makeMessage({ id: 30, chatId: CHAT_ID, isPinned: true });
  // The answer is registered before the chat opens, so that no request can come before it.
  answerCalls({ fetchPinnedMessages: () => ({ messages: [message], users: [], chats: [] }) });
  const page = await openChat({}, {}, 'pinned');
  // The list is already on the page when isSynced is set, so the loading has to work from this
  // change too.
  setGlobal({ ...getGlobal(), isSynced: true });
  await vi.waitFor(() => expect(page.querySelectorAll('.Message')).toHaveLength(1));
});

test('in a chat that opens in the middle, the bar shows the nearest pinned message without an animation', async () => {
  // The chat opens at message 20, the last one read, with the 30 messages up to 50 unread. The
  // nearest pinned message above is therefore 10, although 50 is newer.
  const page = await openChat({ lastReadInboxMessageId: 20, unreadCount: 30 }, { pinnedIds: [50, 10] });
  const bar = page.querySelector('.HeaderPinnedMessage');
  await vi.waitFor(() => expect(bar?.textContent).toContain('Message 10'));
  // This check doesn't wait: message 10 must already be in the active slide when the bar first
  // shows it.
  expect(bar?.querySelector('.Transition_slide-active')?.textContent).toContain('Message 10');
});

test('an empty list hides the scroll button, and the chat behind it shows the button again', async () => {
  const page = await openChat();
  const { settings, ...global } = getGlobal();
  const performance = { ...settings.performance, pageTransitions: false };
  setGlobal({ ...global, settings: { ...settings, performance } });
  // Counts within the active slide only, since a button in the slide of the other list would
  // distort the result.
  const countButtons = () => page.querySelectorAll('.Transition_slide-active .FloatingActionButtons.revealed').length;

  const message = await vi.waitUntil(() => page.querySelector('#message5'));
  message.scrollIntoView();
  await vi.waitFor(() => expect(countButtons()).toBe(1));
  // The state has no scheduled messages, so this list shows the loading indicator and has nothing
  // to scroll.
  getActions().openThread({ chatId: CHAT_ID, threadId: -1, type: 'scheduled' });
  await vi.waitFor(() => expect(page.querySelector('.Transition_slide-active .Loading')).not.toBeNull());
  await vi.waitFor(() => expect(countButtons()).toBe(0));
  getActions().openPreviousChat();
  await vi.waitFor(() => expect(countButtons()).toBe(1));
});

/**
 * Opens the chat with the settings of a stranger and clicks the report action, but leaves the
 * confirmation to the test.
 */
async function askToBlock() {
  const settings = { isAutoArchived: false, canReportSpam: true, canAddContact: true, canBlockContact: true };
  const page = await openChat({ settings });
  page.querySelector<HTMLElement>('.report-action')!.click();
  await pageUpdated();
}

test('a stranger is blocked and reported, and the messages are deleted for the user only', async () => {
  await askToBlock();
  document.querySelector<HTMLElement>('.confirm-dialog-button')!.click();
  // The outer array stands for the calls and the inner one for the arguments, so this also
  // requires that there was exactly one call.
  await vi.waitFor(() => expect(getCalls('deleteHistory')).toMatchObject([[{ shouldDeleteForAll: false }]]));
  expect(getCalls('blockUser')).toHaveLength(1);
  expect(getCalls('reportSpam')).toHaveLength(1);
  expect(getCalls('deleteChat')).toHaveLength(0);
});

test('a stranger is only blocked if the other options are unchecked right before the confirmation', async () => {
  await askToBlock();
  // The boxes start out checked, as the test before relies on, so one click on each clears it. No
  // update of the page is awaited before the confirmation, which must still see the new values.
  for (const box of document.querySelectorAll<HTMLElement>('.Modal [type=checkbox]')) box.click();
  await userEvent.click(document.querySelector('.confirm-dialog-button')!);
  await vi.waitFor(() => expect(getCalls('blockUser')).toHaveLength(1));
  expect(getCalls('reportSpam')).toHaveLength(0);
  expect(getCalls('deleteHistory')).toHaveLength(0);
});

test('Escape first closes an open dialog, and then a chat that has opened behind it', async () => {
  // The callback names detach before its declaration below. This works because it runs only on
  // Escape, when the constant has its value.
  const closeDialog = vi.fn(() => {
    detach();
    leaveOverlayLayer();
  });
  const detach = attachEscHandler(closeDialog);
  // The layer is entered before the chat is rendered, so the chat comes later than the dialog and
  // still must not get the first Escape.
  enterOverlayLayer();
  await openChat();
  const isChatOpen = () => selectTabRecord(getGlobal()).messageLists.length > 0;

  await userEvent.keyboard('{Escape}');
  expect(closeDialog).toHaveBeenCalledOnce();
  expect(isChatOpen()).toBe(true);
  await userEvent.keyboard('{Escape}');
  await vi.waitFor(() => expect(isChatOpen()).toBe(false));
});

test('the composer appears when the chat is known', async () => {
  const page = await openChat();
  const { chats } = getGlobal();
  const countInputs = () => page.querySelectorAll('.MessageInput').length;
  // Only the chat entry goes away, while the open message list and the messages stay. The saved
  // chats object then brings the same entry back.
  setGlobal({ ...getGlobal(), chats: { ...chats, byId: {} } });
  await vi.waitFor(() => expect(countInputs()).toBe(0));
  setGlobal({ ...getGlobal(), chats });
  await vi.waitFor(() => expect(countInputs()).toBe(1));
});

test('a double click on the border of the chat list resets its width', async () => {
  await browserPage.viewport(1000, 700);
  const page = await openChat();
  // Without a width set beforehand, the value could be undefined from the start and the test would
  // prove nothing.
  getActions().setLeftColumnWidth({ leftColumnWidth: 300 });

  await userEvent.dblClick(page.querySelector('.resize-handle')!, { position: { x: 6, y: 100 } });
  expect(getGlobal().leftColumnWidth).toBeUndefined();
});

// The last column is the number of joins after a press right after opening. It is 0 for a link
// from outside, where the press must be ignored, and 1 for the user's own action, where it counts.
test.each([
  ['a link from outside', () => followLink('vx://resolve?domain=strangers'), 0],
  ['the user', () => getActions().openChatByUsername({ username: 'strangers' }), 1],
])('quick clicks join no group that has just been opened by %s', async (_opener, open, expectedCount) => {
  const page = await openChat();
  const usernames = [{ username: 'strangers', isActive: true as const }];
  const group = makeChat({ id: '-1009', accessHash: '9', type: 'chatTypeSuperGroup', isNotJoined: true, usernames });
  setGlobal({ ...updateChatEntry(getGlobal(), group.id, group), isSynced: true });
  const findButton = () => page.querySelector('.join-subscribe-button');
  // Faked before the group opens, so a timeout started by the opening can't run out while the test
  // waits for the button. Only timeouts stand still; Date and animation frames go on.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });

  open();
  await expect.poll(findButton).not.toBeNull();
  press(findButton());
  expect(getCalls('joinChannel')).toHaveLength(expectedCount);
  // After this second a press counts in both cases, which makes 0 + 1 = 1 join for the link and 1
  // + 1 = 2 for the user.
  vi.advanceTimersByTime(1000);
  await pageUpdated();
  press(findButton());
  expect(getCalls('joinChannel')).toHaveLength(expectedCount + 1);
});

test('screen readers announce messages of others, even equal ones, but not those of the user', async () => {
  await openChat();
  const heard: (string | null)[] = [];
  // Collects each added node instead of reading the region's text, since two equal announcements
  // could not be told apart from one by the text alone.
  new MutationObserver((records) => {
    for (const { addedNodes } of records) for (const { textContent } of addedNodes) heard.push(textContent);
  }).observe(document.querySelector('[role=log]')!, { childList: true });

  const write = (id: number, isOutgoing: boolean) => {
    // Rounded up to a full second, so the date doesn't fall before the opening of the chat, which
    // would make the message old for the announcer.
    const date = Math.ceil(Date.now() / 1000);
    const content = { text: { text: 'Yes' } };
    const message = makeMessage({ id, chatId: CHAT_ID, senderId: CHAT_ID, isOutgoing, date, content });
    getActions().apiUpdate({ '@type': 'newMessage', id, chatId: CHAT_ID, message });
  };
  write(51, false);
  // The announcer looks only at the last message of the list, so 51 must be heard before 52 takes
  // its place.
  await expect.poll(() => heard).toHaveLength(1);
  write(52, false);
  await expect.poll(() => heard).toEqual(['Mallory: Yes', 'Mallory: Yes']);
  write(53, true);
  // Silence can't be polled for, so the page gets time to update before the count is checked
  // again.
  await pageUpdated();
  expect(heard).toHaveLength(2);
});
