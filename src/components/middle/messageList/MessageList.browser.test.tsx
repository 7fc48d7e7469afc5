/*
 * Checks in a rendered page where the message list scrolls when messages arrive, grow, disappear
 * or are focused, and what it requests or marks as read. openList fills the global state, renders
 * the list and returns its element, and showIds later changes the shown ids in that state. readTop
 * and readDistance measure positions in px, which the tests compare before and after a change. The
 * global state is shared by all tests, so a measurement needs a finished page update or a polling
 * check before it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeSticker, makeTab } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { range } from '../../../../test/range';
import Vexel, { getScrollAim, isHeavyAnimationRunning, queueReflowTask, render } from '../../../framework';
import { addGlobalListener, getActions, getGlobal, removeGlobalListener, setGlobal } from '../../../global';
import '../../../actions';
import '../../../actions/signedIn';
import { DEFAULT_GLOBAL_STATE } from '../../../global/initialState';
import { replaceTabThreadParam } from '../../../global/reducers';
import { selectReadingPlace, selectViewportIds } from '../../../global/selectors';
import { FocusDirection } from '../../../shared/enums';
import { isLocalMessageId } from '../../../shared/messageIds';
import type { AppChat, AppMessage } from '../../../shared/types';
import MessageList from './MessageList';
import '../../../styles/index.scss';
import '../../main/bundles';

const THREAD_ID = -1;
const VIEW_HEIGHT = 400;
const ignore = () => {};

/** Each test opens another chat, since the scroll position of a chat is stored. */
let chatId = '-1001234567890';

/**
 * The number of words follows from the id: message 100 gets 20 words and message 101 gets 27.
 * Changes are applied last and replace whole fields, so a changed content also removes the
 * generated text.
 */
function makeMessages(ids: readonly number[], changes: Record<number, Partial<AppMessage>> = {}) {
  return Object.fromEntries<AppMessage>(
    ids.map((id) => {
      // The messages have different heights.
      const text = `Message ${id} ${'word '.repeat((id * 7) % 40)}`;
      return [id, makeMessage({ id, chatId, senderId: '7', content: { text: { text } }, ...changes[id] })];
    }),
  );
}

/**
 * The layout has a fixed height, so positions can be compared with VIEW_HEIGHT. Some tests find it
 * by its class and shrink it, to imitate a bar or a keyboard.
 */
const TestedList = () => (
  <div className="messages-layout" style={`display: flex; width: 500px; height: ${VIEW_HEIGHT}px`}>
    <MessageList
      chatId={chatId}
      threadId={THREAD_ID}
      type="thread"
      isComments={false}
      canPost
      hasTools={false}
      isReady
      withBottomShift={false}
      withDefaultBg
      onFabToggle={ignore}
      onNotchToggle={ignore}
      onPinnedIntersectionChange={ignore}
      getForceNextPinnedInHeader={() => false}
    />
  </div>
);

type ListOptions = { changes?: Record<number, Partial<AppMessage>>; loadedIds?: number[]; focusedId?: number };

/**
 * The ids are those in the viewport, while loadedIds are those known for the thread. By default
 * they are the same, and the newest one is read, so nothing is unread unless chatFields say
 * otherwise.
 */
async function openList(
  ids: number[],
  chatFields: Partial<AppChat> = {},
  { changes, loadedIds = ids, focusedId }: ListOptions = {},
) {
  const newestId = ids.at(-1)!;
  const chat = makeChat({
    id: chatId,
    lastMessage: makeMessage({ id: newestId }),
    lastReadInboxMessageId: newestId,
    unreadCount: 0,
    ...chatFields,
  });
  const threadsById = { [THREAD_ID]: { listedIds: loadedIds } };
  const { settings } = DEFAULT_GLOBAL_STATE;
  const tab = makeTab({
    messageLists: [{ chatId: chatId, threadId: THREAD_ID, type: 'thread' }],
    tabThreads: { [chatId]: { [THREAD_ID]: { viewportIds: ids } } },
    focusedMessage: focusedId
      ? { chatId, threadId: THREAD_ID, messageId: focusedId, direction: FocusDirection.Static }
      : undefined,
  });
  // The sending animations are off here, so positions can be measured right after an update. Tests
  // about scroll animations turn them on with slideMessagesIn once the list is open.
  setGlobal(
    makeGlobal({
      chats: [chat],
      messages: makeHistory(chatId, Object.values(makeMessages(loadedIds, changes)), threadsById),
      byTabId: { [tab.id]: tab },
      settings: { ...settings, performance: { ...settings.performance, messageSendingAnimations: false } },
    }),
  );

  const page = renderInPage(<TestedList />);
  await pageUpdated();
  return page.querySelector<HTMLElement>('.MessageList')!;
}

/** Shows the messages with these ids, as after a load or an update. */
async function showIds(ids: number[], changes?: Record<number, Partial<AppMessage>>) {
  // Messages that are already known keep their objects, so the changes only apply to ids that are
  // new.
  const global = getGlobal();
  const { byChatId } = global.messages;
  const byId = {
    ...byChatId[chatId].byId,
    ...makeMessages(
      ids.filter((id) => !byChatId[chatId].byId[id]),
      changes,
    ),
  };
  const lastMessage = (byId as Record<number, AppMessage>)[ids.at(-1)!];
  // A local id is only used until the message is sent, so it must not stay among the known ids.
  const { threadsById } = byChatId[chatId];
  const thread = threadsById[THREAD_ID];
  const formerIds = thread.listedIds!.filter((id) => !isLocalMessageId(id));
  // If 80 to 120 are listed and 90 to 160 are shown, the result is 80 to 160, with no id twice.
  // The sort is numeric, since the default one would put 100 before 99.
  const listedIds = [...new Set([...formerIds, ...ids])].sort((a, b) => a - b);
  setGlobal(
    replaceTabThreadParam(
      {
        ...global,
        chats: { ...global.chats, byId: { [chatId]: { ...global.chats.byId[chatId], lastMessage } } },
        messages: {
          ...global.messages,
          byChatId: {
            [chatId]: { byId, threadsById: { ...threadsById, [THREAD_ID]: { ...thread, listedIds } } },
          },
        },
      },
      chatId,
      THREAD_ID,
      'viewportIds',
      ids,
    ),
  );
  await pageUpdated();
}

const readTop = (list: HTMLElement, selector: string) =>
  list.querySelector(selector)!.getBoundingClientRect().top - list.getBoundingClientRect().top;
/**
 * This is 0 at the end and grows as the user scrolls up. It includes everything below the
 * messages, such as an ad.
 */
const readDistance = (list: HTMLElement) => list.scrollHeight - list.scrollTop - list.offsetHeight;

function slideMessagesIn() {
  const { settings } = getGlobal();
  const performance = { ...settings.performance, messageSendingAnimations: true };
  setGlobal({ ...getGlobal(), settings: { ...settings, performance } });
}

beforeEach(async () => {
  // The list isn't updated during a heavy animation.
  await vi.waitUntil(() => !isHeavyAnimationRunning());
  answerCalls();
  // The first test gets -1001234567891. A test that needs another kind of chat can set its own id,
  // from which the next test counts down.
  chatId = String(Number(chatId) - 1);
});

test.each([
  ['older messages are added above', range(40, 120)],
  ['the oldest ones are removed for newer ones', range(90, 160)],
  ['a message above is deleted', range(80, 120).filter((id) => id !== 85)],
  ['the message at the top of the view is deleted', range(80, 120).filter((id) => id !== 100)],
])('visible messages stay in place when %s', async (_, ids) => {
  const list = await openList(range(80, 120));
  // Message 100 now begins 5 px above the view, so it is the one at the top edge that the last
  // case deletes.
  list.scrollTop += readTop(list, '#message100') + 5;
  await pageUpdated();

  const top = readTop(list, '#message102');
  await showIds(ids);
  // With 0 digits, toBeCloseTo accepts a difference below half a pixel. The second check, after
  // another update, notices a position that is right at first but then changes.
  expect(readTop(list, '#message102')).toBeCloseTo(top, 0);
  await pageUpdated();
  expect(readTop(list, '#message102')).toBeCloseTo(top, 0);
});

test('at its end, the list follows new messages, and stays there while the last one grows', async () => {
  const list = await openList(range(80, 120));
  expect(readDistance(list)).toBeCloseTo(0, 0);

  await showIds(range(80, 121));
  expect(readDistance(list)).toBeCloseTo(0, 0);

  // This runs between two frames, so that the message has grown before the list handles the last scroll event.
  await new Promise((resolve) => setTimeout(resolve));
  list.dispatchEvent(new Event('scroll'));
  list.querySelector<HTMLElement>('#message121')!.style.paddingBottom = '150px';
  // The list is still scrolling to the place where the message ended before it grew. It has to scroll on to the new
  // end.
  await expect.poll(() => readDistance(list)).toBeCloseTo(0, 0);
});

test('at its end, the list follows a new message even if another one has grown in the same frame', async () => {
  const list = await openList(range(80, 120));
  // This runs between two frames, so that the list doesn't know that a message has grown when the new one arrives.
  await new Promise((resolve) => setTimeout(resolve));
  list.querySelector<HTMLElement>('#message120')!.style.paddingBottom = '150px';
  await showIds(range(80, 121));
  expect(readDistance(list)).toBeCloseTo(0, 0);
});

/**
 * Only the count changes here. The id of the last read message stays at the one that openList has
 * set.
 */
function countUnread(unreadCount: number) {
  const { chats } = getGlobal();
  const chat = { ...chats.byId[chatId], unreadCount };
  setGlobal({ ...getGlobal(), chats: { ...chats, byId: { [chatId]: chat } } });
}

test('at its end, the list follows a single message that is higher than the view', async () => {
  const list = await openList(range(80, 120));
  countUnread(1);
  // The text has 60 lines, which exceed the 400 px of the view as soon as a line takes 7 px. With
  // a single unread message, the list is still expected to go to the end.
  await showIds(range(80, 121), { 121: { content: { text: { text: 'Line\n'.repeat(60) } } } });
  expect(readDistance(list)).toBeCloseTo(0, 0);
});

test('after an absence, the list stops at the first of many new messages', async () => {
  const list = await openList(range(80, 120));
  // Here 40 messages are unread, from 121 to 160. Unlike with a single one, going to the end would
  // skip most of them.
  countUnread(40);
  await showIds(range(80, 160));
  // The first new message has to begin within the upper quarter of the view, which is between 0
  // and 100 px from its top.
  expect(readTop(list, '#message121')).toBeGreaterThan(0);
  expect(readTop(list, '#message121')).toBeLessThan(VIEW_HEIGHT / 4);
});

test.each([
  ['stays in place if the user has just left its end', 300, 120],
  ['follows if it is less than 50 px above its end', 30, 121],
])('when a message arrives, a full list %s', async (_, distance, lastId) => {
  const list = await openList(range(41, 120));
  // The oldest messages are drawn some time after the opening. Scrolling waits for them, so that
  // the list has its full height by then.
  await vi.waitFor(() => expect(list.querySelector('#message41')).not.toBeNull());
  list.scrollTop -= distance;
  await pageUpdated();
  const message = makeMessage({ id: 121, chatId, senderId: '7' });
  // The message comes in as an update from the API and not through showIds, so the code under test
  // decides itself whether the viewport takes it in. The last id then stays 120 or becomes 121.
  getActions().apiUpdate({ '@type': 'newMessage', chatId, id: 121, message });
  expect(selectViewportIds(getGlobal(), chatId, THREAD_ID)?.at(-1)).toBe(lastId);
});

test('an ad appears below the end of the list, which still follows new posts', async () => {
  const list = await openList(range(80, 120), { type: 'chatTypeChannel' });
  // Measures where the messages end, not where the scrollable content ends, since the ad lies
  // between the two.
  const readEnd = () => list.querySelector('.messages-container')!.getBoundingClientRect().bottom;
  const viewEnd = list.getBoundingClientRect().bottom;
  // The expiry date is as far away as possible, so the ad can't expire while the test runs.
  const ad = { randomId: 'a', text: { text: 'One small trick a day' }, expiresAt: Number.MAX_SAFE_INTEGER };
  const global = getGlobal();
  const messages = { ...global.messages, sponsoredByChatId: { [chatId]: ad } };
  setGlobal({ ...global, isSynced: true, messages });
  await pageUpdated();
  expect(list.textContent).toContain('One small trick');
  expect(readEnd()).toBeCloseTo(viewEnd, 0);

  await showIds(range(80, 121));
  // The end of the messages may lie above the lower edge of the view, but not below it, apart from
  // 1 px for rounding. The next check shows that the ad still takes up room underneath.
  expect(readEnd()).toBeLessThan(viewEnd + 1);
  expect(readDistance(list)).toBeGreaterThan(50);

  // A user who has scrolled down to the ad can read it to its end.
  list.scrollTop = list.scrollHeight;
  await pageUpdated();
  list.querySelector<HTMLElement>('#message121')!.style.paddingBottom = '150px';
  await pageUpdated();
  expect(readDistance(list)).toBeCloseTo(0, 0);
});

test('the message about a new contact is marked as read, and the greeting is always the same sticker', async () => {
  chatId = '2000000001';
  const action = { type: 'contactSignUp', text: 'Notification.Joined' } as const;
  await openList(
    [1],
    { type: 'chatTypePrivate', lastReadInboxMessageId: 0 },
    { changes: { 1: { content: { action } } } },
  );
  const stickers = ['a', 'b', 'c'].map((id) => makeSticker({ id, emoji: '👋' }));
  const global = getGlobal();
  // The stickers and the connection only appear after the list has been opened, so both the
  // greeting and the read mark have to respond to a later change of the state.
  setGlobal({
    ...global,
    currentUserId: '3000000001',
    connectionState: 'connectionStateReady',
    stickers: { ...global.stickers, greeting: { stickers } },
  });
  await pageUpdated();
  await vi.waitFor(() => expect(getCalls('markMessageListRead')).toMatchObject([[{ maxId: 1 }]]));
  document.querySelector<HTMLElement>('.ContactGreeting [role=button]')!.click();
  // The sticker that was sent is read from the outbox. Since 'b' is in the middle of the three,
  // code that simply takes the first or the last one would fail here.
  expect(Object.values(getGlobal().outbox)).toMatchObject([{ message: { sticker: { id: 'b' } } }]);
});

test('at its end, the list follows messages that arrive in consecutive frames', async () => {
  const list = await openList(range(80, 120));
  slideMessagesIn();
  const content = { text: { text: 'word '.repeat(60) } };
  for (let id = 121; id < 125; id++) {
    // The update isn't awaited, so the next message arrives after a single frame. Waiting for it
    // would let the list settle between the messages, and they would no longer be consecutive.
    void showIds(range(80, id), { [id]: { content } });
    await new Promise(requestAnimationFrame);
  }
  await vi.waitFor(() => {
    expect(list.querySelector('#message124')).not.toBeNull();
    expect(readDistance(list)).toBeCloseTo(0, 0);
  });
});

test('the list stays at its end when a bar appears above it in the last frame of the scroll animation', async () => {
  const list = await openList(range(80, 120));
  slideMessagesIn();
  const { scrollTop } = list;
  void showIds(range(80, 121), { 121: { content: { text: { text: 'word '.repeat(200) } } } });
  // The position changes once the scroll animation has begun. Only then may the clock be moved, so
  // that the jump falls into the running animation.
  while (list.scrollTop === scrollTop) await new Promise(requestAnimationFrame);

  // Simulates a busy machine, which draws the rest of the scroll animation as one step.
  const now = performance.now.bind(performance);
  // The clock is now a minute ahead, so the next step of the animation is its last one. In the
  // same update the view shrinks by 48 px, from 400 to 352.
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => now() + 60_000);
  queueReflowTask(() => () => {
    list.closest<HTMLElement>('.messages-layout')!.style.height = `${VIEW_HEIGHT - 48}px`;
  });
  await pageUpdated();
  // The clock is only restored when the list no longer has a scroll aim. Otherwise time would run
  // backwards during an animation.
  await vi.waitUntil(() => !getScrollAim(list));
  clock.mockRestore();
  expect(readDistance(list)).toBeCloseTo(0, 0);
});

test('after a bar has appeared above the list, a new message is fully visible', async () => {
  const list = await openList(range(80, 120));
  const bar = document.createElement('div');
  // The 48 px are a height only because the layout is turned into a column below. The list is then
  // left with 352 px.
  bar.style.cssText = 'flex: 0 0 48px';
  const layout = list.closest<HTMLElement>('.messages-layout')!;
  layout.style.flexDirection = 'column';
  layout.prepend(bar);
  await pageUpdated();
  await pageUpdated();

  slideMessagesIn();
  await showIds(range(80, 121));
  await vi.waitUntil(() => !getScrollAim(list));
  expect(readDistance(list)).toBeCloseTo(0, 0);
});

test('a chat that is closed while it scrolls to its end opens at its end again', async () => {
  const list = await openList(range(80, 120));
  slideMessagesIn();
  // Slows the animation down, since a busy machine could draw it as one step.
  const now = performance.now.bind(performance);
  const startedAt = now();
  // Time passes at a hundredth of its speed: one second after the start, the clock has moved by 10
  // ms.
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => startedAt + (now() - startedAt) / 100);
  const { scrollTop } = list;
  void showIds(range(80, 121), { 121: { content: { text: { text: 'word '.repeat(200) } } } });
  while (list.scrollTop === scrollTop) await new Promise(requestAnimationFrame);
  await pageUpdated();
  // Makes sure that the list is still on its way. If it had already arrived, the test would say
  // nothing about closing it in between.
  expect(readDistance(list)).toBeGreaterThan(50);

  // Rendering undefined removes the list from the page, which is how the tests close a chat.
  render(undefined, list.closest<HTMLElement>('body > div')!);
  clock.mockRestore();
  expect(selectReadingPlace(getGlobal(), chatId, THREAD_ID)).toBe('end');
});

test('a chat that was left further up opens with the same messages in view, although others have arrived', async () => {
  const list = await openList(range(80, 120));
  // Message 100 now begins 30 px below the top of the view.
  list.scrollTop += readTop(list, '#message100') - 30;
  await pageUpdated();
  const top = readTop(list, '#message102');
  const container = list.closest<HTMLElement>('body > div')!;
  render(undefined, container);
  // The state changes while no list is rendered, so the new list finds messages up to 144 and has
  // only the stored position to go by.
  await showIds(range(80, 144));

  render(<TestedList />, container);
  await pageUpdated();
  // The former element is no longer in the page, so the list has to be looked up again.
  expect(readTop(container.querySelector<HTMLElement>('.MessageList')!, '#message102')).toBeCloseTo(top, 0);
});

test('a jump to an older message works even if a new message arrives at the same time', async () => {
  const list = await openList(range(80, 120));
  slideMessagesIn();
  // Nothing is awaited between the jump and the new message, so the list has to deal with both at
  // once. The jump has to win, although the list was at its end.
  getActions().focusMessage({ chatId, messageId: 100 });
  void showIds(range(80, 121));

  await vi.waitFor(() => {
    expect(list.querySelector('#message121')).not.toBeNull();
    expect(readTop(list, '#message100')).toBeGreaterThan(0);
    expect(readTop(list, '#message100')).toBeLessThan(VIEW_HEIGHT / 2);
  });
});

test('a sent message stays visible when its link preview appears later', async () => {
  const list = await openList(range(80, 120));
  slideMessagesIn();
  // The local id of a message that is being sent is a fraction, which sorts it after 120 and
  // before 121. In the id of its element, the dot becomes a hyphen.
  const id = 120.001;
  await showIds([...range(80, 120), id], { [id]: { isOutgoing: true } });
  getActions().focusMessage({ chatId, messageId: id, noHighlight: true });
  await pageUpdated();
  await vi.waitUntil(() => !getScrollAim(list));
  expect(readDistance(list)).toBeCloseTo(0, 0);

  list.querySelector<HTMLElement>('#message120-001')!.style.paddingBottom = '150px';
  await vi.waitFor(() => expect(readDistance(list)).toBeCloseTo(0, 0));
});

test('a message that was just sent is visible above the keyboard of a phone', async () => {
  const list = await openList(range(80, 120));
  slideMessagesIn();
  // The keyboard leaves 200 of the 400 px. The view shrinks first and the message is added
  // afterwards, so its end has to be found for the smaller height.
  list.closest<HTMLElement>('.messages-layout')!.style.height = `${VIEW_HEIGHT / 2}px`;
  await pageUpdated();
  const id = 120.001;
  await showIds([...range(80, 120), id], { [id]: { isOutgoing: true } });
  getActions().focusMessage({ chatId, messageId: id, noHighlight: true, isResizingContainer: true });
  await pageUpdated();
  await vi.waitUntil(() => !getScrollAim(list));
  expect(readDistance(list)).toBeCloseTo(0, 0);
});

test('a chat opens at its first unread message, and the divider above it stays after reading', async () => {
  // The first unread message is 96, but it forms an album with 97, and the element of the album
  // bears the id 97. So the divider is expected above that element and not inside the album.
  const album = { groupedId: 'a', isInAlbum: true };
  const list = await openList(
    range(80, 120),
    { lastReadInboxMessageId: 95, unreadCount: 25 },
    { changes: { 96: { ...album, content: {} }, 97: album } },
  );
  const divider = list.querySelector('.unread-divider')!;
  expect(readTop(list, '.unread-divider')).toBeCloseTo(10, 0);
  expect(divider.nextElementSibling?.id).toBe('message97');

  const global = getGlobal();
  const chat = { ...global.chats.byId[chatId], lastReadInboxMessageId: 120, unreadCount: 0 };
  setGlobal({ ...global, chats: { ...global.chats, byId: { [chatId]: chat } } });
  await showIds(range(80, 121));
  // This compares the element itself, so a divider that was removed and drawn again would fail,
  // even if it looked the same.
  expect(list.querySelector('.unread-divider')).toBe(divider);
});

test.each([
  ['requests new messages of a group without being a member', true],
  ['does not request them as a member', false],
])('a reader %s', async (_what, isNotJoined) => {
  // Only intervals are faked, so frames and timeouts go on and the page can still be updated. It
  // has to happen before the list opens, since an interval that is already running would not
  // follow the fake clock.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  await openList(range(1, 5), { type: 'chatTypeSuperGroup', isNotJoined });
  vi.advanceTimersByTime(3000);
  vi.useRealTimers();
  // For a reader who hasn't joined, exactly one request is expected within the 3 seconds. For a
  // member, there is none.
  expect(getCalls('requestChannelDifference')).toEqual(isNotJoined ? [[chatId]] : []);
});

test('a chat opens with the visible messages, which do not move while older ones are added', async () => {
  const list = await openList(range(1, 120));
  expect(list.querySelector('#message1')).toBeNull();
  const top = readTop(list, '#message119');
  // The older messages are drawn over several frames. The position is measured in each of them,
  // since a jump that is corrected one frame later would be visible too.
  while (!list.querySelector('#message1')) {
    await new Promise(requestAnimationFrame);
    expect(readTop(list, '#message119')).toBeCloseTo(top, 0);
  }
  expect(readDistance(list)).toBeCloseTo(0, 0);
});

test('a chat that opens at a read message also shows the unread divider', async () => {
  const list = await openList(range(80, 120), { lastReadInboxMessageId: 110, unreadCount: 10 }, { focusedId: 85 });
  // The 10 unread messages are 111 to 120, so the divider belongs above 111, although the chat
  // opens at 85.
  expect(list.querySelector('.unread-divider')?.nextElementSibling?.id).toBe('message111');
});

test('a chat that opens at a message stays there even if others grow in the same frame', async () => {
  // The opening isn't awaited yet. openList runs up to its first await, so the list is already
  // rendered when the task is queued, and message 118 grows during the same update.
  const opening = openList(range(80, 120), {}, { focusedId: 100 });
  queueReflowTask(() => () => {
    document.querySelector<HTMLElement>('#message118')!.style.paddingBottom = '150px';
  });
  const list = await opening;
  await vi.waitUntil(() => !getScrollAim(list));
  expect(readTop(list, '#message100')).toBeGreaterThan(0);
  expect(readTop(list, '#message100')).toBeLessThan(VIEW_HEIGHT / 2);
});

test('a message keeps its element when it has been sent', async () => {
  const list = await openList([1, 2], {}, { changes: { 2: { isOutgoing: true } } });
  await showIds([1, 2, 2.001], { 2.001: { isOutgoing: true, sendingState: 'messageSendingStatePending' } });
  const element = list.querySelector('#message2-001');
  // The sent message has the new id 3, and previousLocalId connects it with the local one. Without
  // this connection, it would look like another message.
  await showIds([1, 2, 3], { 3: { isOutgoing: true, previousLocalId: 2.001 } });
  // If neither element were found, the comparison below would still succeed, since null equals
  // null.
  expect(element).not.toBeNull();
  expect(list.querySelector('#message3')).toBe(element);
});

test('scrolling moves the list by one slice, which only moves back when the user scrolls back', async () => {
  const ids = range(1, 200);
  const short = Object.fromEntries(ids.map((id) => [id, { content: { text: { text: 'Hi' } } }]));
  const list = await openList(range(121, 200), {}, { changes: short, loadedIds: ids });
  const firstIds: number[] = [];
  const noteFirstId = () => {
    const [id] = selectViewportIds(getGlobal(), chatId, THREAD_ID)!;
    // The listener runs on every change of the state, so an id is only noted if it differs from
    // the last one. The comparison starts with 121, the first id when the chat opens.
    if (id !== (firstIds.at(-1) ?? 121)) firstIds.push(id);
  };
  addGlobalListener(noteFirstId);

  await vi.waitFor(() => expect(list.querySelector('#message121')).not.toBeNull());
  list.scrollTop = 600;
  // The first id goes from 121 to 81, so one slice has 40 messages.
  await vi.waitFor(() => expect(firstIds).toEqual([81]));
  // Ten more updates give the list the chance to load another slice without any scrolling, which
  // it must not do. Only the jump to the end brings back 121.
  for (let i = 0; i < 10; i++) await pageUpdated();
  expect(firstIds).toEqual([81]);
  list.scrollTop = list.scrollHeight;
  await vi.waitFor(() => expect(firstIds).toEqual([81, 121]));
  removeGlobalListener(noteFirstId);
});
