/*
 * Tests which new messages lead to a notification, with which texts, and whether a sound plays.
 * `beforeEach` signs in a user with one listed chat and replaces the browser's notifications and
 * audio with fakes that record what happens. Most tests change the global state first and then
 * call `arrive`, which delivers a message and returns what was shown and how often the sound
 * played. The state of the tested modules lasts from test to test, so the setup also has to clear
 * what the previous test left behind.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { answerCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeMessage, makeTab, makeUser } from '../../../test/makers';
import { getGlobal, setGlobal } from '../../global';
import {
  addNotifyException,
  replaceChatListIds,
  replaceSettings,
  updateChatEntry,
  updatePasscodeSettings,
  writeTabState,
} from '../../global/reducers';
import type { GlobalState } from '../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import type { AppDefaultNotifySettings, AppMessage } from '../../shared/types';
import { showNewMessageNotification } from '.';

/**
 * Vitest moves `vi.mock` calls to the top of the file, so a variable that a mock uses has to be
 * hoisted as well.
 */
const device = vi.hoisted(() => ({ isPhone: false }));
vi.mock('../../framework', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  // As a getter, this is read anew on each use, so a test can switch to a phone after the modules
  // have loaded.
  get HAS_COARSE_POINTER() {
    return device.isPhone;
  },
}));
vi.mock('../callApi', () => import('../../../test/actions'));
// Texts stay equal to their keys, so the tests can expect 'New message' as it stands in the code.
vi.mock('../localization', () => {
  const translate = (key: string) => key;
  return { translate, getTranslateFunction: () => translate };
});

/**
 * Unlike `onScreen`, this list keeps notifications that were closed or replaced, until the next
 * `arrive` empties it.
 */
const shown: { title: string; body: string }[] = [];
/** The notifications that are on the screen, by their tags. */
const onScreen = new Map<string, FakeNotification>();
const play = vi.fn(async () => {});

class FakeNotification {
  static permission = 'granted';
  static requestPermission = async () => FakeNotification.permission;

  onshow?: () => void;

  constructor(
    title: string,
    private options: { body: string; tag: string },
  ) {
    const { body, tag } = options;
    shown.push({ title, body });
    onScreen.set(tag, this);
    // The handler is only assigned after the constructor has returned, so the event has to come
    // later, from a timer.
    setTimeout(() => this.onshow?.());
  }

  close() {
    onScreen.delete(this.options.tag);
  }
}

const friend = makeUser({ id: '2', firstName: 'Ada' });
const chat = makeChat({ title: 'Crew' });
const settings = { hasGroupNotifications: true, hasGroupMessagePreview: true } as AppDefaultNotifySettings;

async function arrive(fields: Partial<AppMessage> = {}) {
  const message = makeMessage({
    chatId: chat.id,
    senderId: friend.id,
    content: { text: { text: 'Land!' } },
    ...fields,
  });
  shown.length = 0;
  play.mockClear();
  await showNewMessageNotification({ message });
  // Fires the timer of `onshow`, without which the sound of a shown notification wouldn't be
  // counted yet.
  await vi.advanceTimersByTimeAsync(0);
  return { shown: [...shown], soundCount: play.mock.calls.length };
}

// The fake timers stay for all tests, because the timers of sounds outlive a test.
vi.useFakeTimers();

beforeEach(async () => {
  // The page has no focus by default, because on a computer a focused page suppresses the
  // notification.
  vi.stubGlobal('document', { hasFocus: () => false });
  vi.stubGlobal('window', globalThis);
  vi.stubGlobal('navigator', {});
  vi.stubGlobal('Notification', FakeNotification);
  vi.stubGlobal(
    'Audio',
    class {
      volume = 1;
      play = play;
      setAttribute() {}
    },
  );
  answerCalls({ fetchNotificationSettings: async () => settings, fetchNotificationExceptions: async () => undefined });

  // Signs out as if in another window, and signs in again
  setGlobal(makeGlobal());
  // Gives the global listeners a turn while nobody is signed in, which is when remembered messages
  // of unlisted chats are dropped.
  await Promise.resolve();
  const global = makeGlobal({ currentUserId: '1', chats: [chat], users: [friend] });
  setGlobal({ ...global, chats: { ...global.chats, listIds: { active: [chat.id] } } });
  // Ends the timers of sounds from the previous test
  vi.advanceTimersByTime(5000);
});

test('there are no notifications before the settings have loaded', async () => {
  answerCalls({ fetchNotificationSettings: async () => false as const });
  expect(await arrive()).toEqual({ shown: [], soundCount: 0 });
});

const plain = { title: 'Crew', body: 'Ada: Land!' };

test('the first message of a new chat causes a notification when the chat is in the list', async () => {
  const { chats } = getGlobal();
  // Without its chat, the message is remembered instead of shown. Putting the chats back makes the
  // listener deliver it, with no second call of `arrive`.
  setGlobal({ ...getGlobal(), chats: makeGlobal().chats });
  expect(await arrive()).toEqual({ shown: [], soundCount: 0 });
  setGlobal({ ...getGlobal(), chats });
  await vi.waitFor(() => expect(shown).toEqual([plain]));
});

const action = { type: 'other', text: '%action_origin% left' } as const;

// Each row has a name, a change of the global state, the fields of the message, the expected
// notification and the number of sounds. The last two are independent: a silent message is shown
// without a sound, and with web notifications turned off the sound plays alone.
test.each<[string, (global: GlobalState) => GlobalState, Partial<AppMessage>, object | undefined, number]>([
  ['a message', (global) => global, {}, plain, 1],
  ['in a muted chat', mute, {}, undefined, 0],
  ['that mentions the user in a muted chat', mute, { isMentioned: true }, plain, 1],
  [
    'that was read on another device',
    (global) => updateChatEntry(global, chat.id, { lastReadInboxMessageId: 1 }),
    {},
    undefined,
    0,
  ],
  ['while another window has the focus', (global) => openSecondWindow(global, false), {}, undefined, 0],
  ['while no window has the focus', (global) => openSecondWindow(global, true), {}, plain, 1],
  ['in a chat that is in no list', (global) => replaceChatListIds(global, 'active', []), {}, undefined, 0],
  ['without sound', (global) => global, { isSilent: true }, { ...plain, title: 'Crew 🔕' }, 0],
  ['of the service', (global) => global, { content: { action } }, { title: 'Crew', body: 'Ada left' }, 1],
  ['where previews are hidden', hidePreviews, {}, { title: 'Crew', body: 'New message' }, 1],
  ['behind the lock', lock, {}, { title: 'Parlevox', body: 'New message' }, 1],
  [
    'in a browser without permission',
    (global) => replaceSettings(global, { hasWebNotifications: false }),
    {},
    undefined,
    1,
  ],
])('%s', async (_what, change, fields, notification, soundCount) => {
  setGlobal(change(getGlobal()));
  expect(await arrive(fields)).toEqual({ shown: notification ? [notification] : [], soundCount });
});

// Both messages use the chat's id as their tag, so the second replaces the first. Reading up to 1
// leaves message 2 unread, as 2 > 1, and reading up to 2 closes it.
test('only the latest message of a chat stays on the screen, until it is read', async () => {
  await arrive();
  await arrive({ id: 2 });
  const countAfterReading = async (lastReadInboxMessageId: number) => {
    setGlobal(updateChatEntry(getGlobal(), chat.id, { lastReadInboxMessageId }));
    await Promise.resolve();
    return onScreen.size;
  };
  expect(await countAfterReading(1)).toBe(1);
  expect(await countAfterReading(2)).toBe(0);
});

test("the notification appears without its picture if that doesn't load", async () => {
  // This download never ends, so only the limit of two seconds in `loadAvatar` lets the
  // notification go on.
  answerCalls({ fetchNotificationSettings: async () => settings, downloadMedia: () => new Promise(() => {}) });
  setGlobal(updateChatEntry(getGlobal(), chat.id, { avatarHash: 'slow' }));
  // Awaiting this right away would block the test, since the limit only passes when the fake clock
  // is advanced below.
  const arrival = arrive();
  await vi.advanceTimersByTimeAsync(5000);
  expect((await arrival).shown).toEqual([plain]);
});

function openSecondWindow(global: GlobalState, isBlurred: boolean): GlobalState {
  // Only an `isBlurred` of exactly false counts as a window in use.
  return { ...global, byTabId: { ...global.byTabId, 2: makeTab({ id: 2, isBlurred }) } };
}

function mute(global: GlobalState) {
  return updateChatEntry(global, chat.id, { isMuted: true });
}

function hidePreviews(global: GlobalState) {
  // The exception for this chat has to win over the default settings, which allow previews in
  // groups.
  return addNotifyException(global, chat.id, { shouldShowPreviews: false });
}

function lock(global: GlobalState) {
  return updatePasscodeSettings(global, { isScreenLocked: true });
}

// The columns after the name are whether the page is hidden, the open chat, the open thread and
// the number of notifications.
test.each([
  ['another chat is open', false, '3', CHAT_MAIN_THREAD_ID, 1],
  ['its chat is open', false, chat.id, CHAT_MAIN_THREAD_ID, 0],
  ['another thread of its chat is open', false, chat.id, 7, 1],
  ['its chat is open, but the page is hidden', true, chat.id, CHAT_MAIN_THREAD_ID, 1],
])('notifications on a phone while %s', async (_what, hidden, openChatId, threadId, count) => {
  device.isPhone = true;
  // Runs even if the test fails, so that later tests don't stay on a phone.
  onTestFinished(() => {
    device.isPhone = false;
  });
  // A visible page has the focus here, and yet the first and third rows expect a notification: on
  // phones, the open thread decides.
  vi.stubGlobal('document', { hasFocus: () => !hidden, hidden });
  setGlobal(writeTabState(getGlobal(), { messageLists: [{ chatId: openChatId, threadId, type: 'thread' }] }));
  expect((await arrive()).shown).toHaveLength(count);
});

test('the sound plays once for a repeated message and for many messages together', async () => {
  const soundCounts: number[] = [];
  // Pairs of a message id and the pause after it. The messages arrive at 0, 500, 2000 and 4000 ms,
  // and only the first and the last are heard.
  for (const [id, pause] of [
    [1, 500],
    [2, 1500],
    [1, 2000],
    [1, 0],
  ]) {
    soundCounts.push((await arrive({ id })).soundCount);
    vi.advanceTimersByTime(pause);
  }
  expect(soundCounts).toEqual([1, 0, 0, 1]);
});
