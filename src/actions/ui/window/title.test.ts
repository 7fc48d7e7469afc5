/*
 * Checks the page's title and icon in a stubbed document while focus, chat, lock and sign-in
 * change. Time is simulated because the title depends on the clock, and the number of
 * notifications comes from `counts`. Some tests call `updatePageTitle` themselves, others change
 * the global state and wait for the listener to do so.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { makeChat, makeGlobal, makeTab } from '../../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../../global';
import { updatePasscodeSettings } from '../../../global/reducers';
import './title';

/**
 * Calls of `vi.mock` are moved above the imports, so a value that their factories use is created
 * with `vi.hoisted`.
 */
const counts = vi.hoisted(() => ({ notifications: 2 }));
vi.mock('../../../global/folderManager', () => ({ getAllNotificationsCount: () => counts.notifications }));
vi.mock('../../../app/localization', () => ({ getTranslateFunction: () => (key: string) => key }));

const actions = getActions();
const icon = {
  href: '/favicon.svg',
  getAttribute: () => icon.href,
  setAttribute(_name: string, href: string) {
    icon.href = href;
  },
};
/**
 * Has just the title and the icon lookup that these tests need.
 */
const page = { title: '', querySelectorAll: () => [icon] };

const forum = makeChat({ title: 'Crew', isForum: true, topics: { 7: { id: 7, title: 'Sails' } as never } });

function show(threadId: number) {
  const tab = makeTab({ messageLists: [{ chatId: forum.id, threadId, type: 'thread' }] });
  setGlobal(makeGlobal({ chats: [forum], byTabId: { [tab.id]: tab } }));
}

/** Returns the page's title and icon after one and after two seconds. */
function watchTitle() {
  // The first reading falls on an odd second, which shows the chat, and the second on an even one,
  // which shows the count.
  return [0, 1].map(() => {
    vi.advanceTimersByTime(1000);
    return [page.title, icon.href];
  });
}

beforeEach(() => {
  // The title alternates each second, so the test starts at an even one.
  vi.useFakeTimers({ now: 1_700_000_000_000 });
  vi.stubGlobal('document', page);
  counts.notifications = 2;
  show(-1);
});

test.each([
  [3, 2, '3 notifications'],
  [1, 0, '1 notification'],
])(
  'without focus, the title alternates between the chat and %i new messages (after %i old ones)',
  (newCount, oldCount, text) => {
    // The old count must be set before the focus is lost, since that moment fixes the baseline.
    // With 2 old and 3 new messages, the title shows 5 - 2 = 3.
    counts.notifications = oldCount;
    actions.onTabFocusChange({ isBlurred: true });
    counts.notifications += newCount;
    expect(watchTitle()).toEqual([
      ['Crew', '/favicon.svg'],
      [text, '/favicon-unread.svg'],
    ]);

    actions.onTabFocusChange({ isBlurred: false });
    // Regaining the focus only stops the timer, so the title is updated explicitly.
    actions.updatePageTitle();
    expect(watchTitle()).toEqual([
      ['Crew', '/favicon.svg'],
      ['Crew', '/favicon.svg'],
    ]);
  },
);

test('no messages are counted in the tab with the focus, even if the other tab reports its loss later', () => {
  // The baseline of 1 against a count of 2 would give one new message, but this tab isn't blurred.
  setGlobal({ ...getGlobal(), initialUnreadNotifications: 1 });
  actions.updatePageTitle();
  vi.advanceTimersByTime(200);
  expect(page.title).toBe('Crew');
});

test('the title contains a topic and its group, but nothing while the screen is locked or nobody is signed in', async () => {
  show(7);
  actions.updatePageTitle();
  vi.advanceTimersByTime(200);
  expect(page.title).toBe('Crew › Sails');

  show(-1);
  // Requests the chat's title just before the lock; it must not appear afterwards, although it is
  // set with a delay.
  actions.updatePageTitle();
  setGlobal(updatePasscodeSettings(getGlobal(), { isScreenLocked: true }));
  // Lets the global listener run, which reacts to the changed state.
  await Promise.resolve();
  vi.advanceTimersByTime(200);
  expect(page.title).toBe('Parlevox');

  // If the page was opened by the chat's address, the chat is only known after the list has loaded.
  show(-1);
  const { chats } = getGlobal();
  // Removes the chat but leaves the message list open, then restores it, as if it had loaded late.
  setGlobal({ ...getGlobal(), chats: { ...chats, byId: {} } });
  await Promise.resolve();
  setGlobal({ ...getGlobal(), chats });
  await Promise.resolve();
  vi.advanceTimersByTime(200);
  expect(page.title).toBe('Crew');
  setGlobal(makeGlobal());
  await Promise.resolve();
  expect(page.title).toBe('Parlevox');
});
