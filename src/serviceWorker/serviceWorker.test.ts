/*
 * Loads the service worker script against a fake `self`, fires its events by hand and checks the
 * notifications, window messages and responses that result. Loading the script fills `listeners`;
 * `dispatch` then calls one of them and waits for the work it starts. The fake registration keeps
 * its notifications in `shown`, and the fake windows record what is posted to them. Before each
 * test this state is reset and the script is loaded afresh, because its modules remember things
 * between events. The clock stands still until a test advances it, which decides whether
 * notifications belong to one burst.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type {
  MessageFromServiceWorker,
  MessageToServiceWorker,
  NotifiedMessage,
} from '../shared/serviceWorkerMessages';

const SCOPE = 'https://app.example/a/';

type FakeNotification = { title: string; tag: string; data: NotifiedMessage; close: () => void };

/**
 * Holds one listener per event type, so a script that is loaded again takes the place of the
 * earlier one.
 */
let listeners: Record<string, (event: object) => void>;
let shown: FakeNotification[];
let windows: FakeWindow[];
let isAllowed: boolean;
const openWindow = vi.fn(async () => {});

class FakeWindow {
  focused = false;
  received: MessageFromServiceWorker[] = [];

  constructor(readonly id = '') {}

  postMessage(message: MessageFromServiceWorker) {
    this.received.push(message);
  }

  async focus() {
    for (const one of windows) one.focused = one === this;
  }
}

const worker = {
  addEventListener(type: string, listener: (event: object) => void) {
    listeners[type] = listener;
  },
  registration: {
    scope: SCOPE,
    // Rejects without permission, as browsers do. A notification with a known tag replaces the old
    // one and moves to the end, so `shown` is ordered by when each was last shown.
    async showNotification(title: string, { tag, data }: { tag: string; data: NotifiedMessage }) {
      if (!isAllowed) throw new TypeError('No notification permission has been granted for this origin.');
      const notification = {
        title,
        tag,
        data,
        close() {
          shown = shown.filter((one) => one !== notification);
        },
      };
      shown = [...shown.filter((one) => one.tag !== tag), notification];
    },
    /** Like Chromium, this forgets notifications that appear in the meantime. */
    async getNotifications() {
      // The list is taken before the wait. Whatever is added to `shown` during the wait isn't in
      // it and is dropped, so a test fails if the worker shows a notification while it lists the
      // others.
      const listed = shown;
      await new Promise(process.nextTick); // all other promises go on first
      shown = shown.filter((one) => listed.includes(one));
      return listed;
    },
  },
  clients: {
    matchAll: async () => windows,
    get: async (id: string) => windows.find((one) => one.id === id),
    openWindow,
  },
};

/** Returns the worker's answer when all promises that it has passed to `waitUntil` are settled. */
async function dispatch(type: string, event: object = {}) {
  const pending: Promise<unknown>[] = [];
  let answer: Promise<Response> | undefined;
  listeners[type]({
    ...event,
    waitUntil: (promise: Promise<unknown>) => pending.push(promise),
    respondWith: (promise: Promise<Response>) => {
      answer = promise;
    },
  });
  // The answer has to come first: `takeShare` calls `waitUntil` only after it has read the form.
  // `Promise.all` would miss a promise that is added to `pending` after it was called.
  const response = await answer;
  await Promise.all(pending);
  return response;
}

const tell = (data: MessageToServiceWorker, source = windows[0]) => dispatch('message', { data, source });
/**
 * The text is parsed only when the worker calls `json()`, so broken JSON throws inside the
 * worker's own `try`.
 */
const push = (text: string) => dispatch('push', { data: { json: () => JSON.parse(text) as unknown } });
const pushMessage = (custom: object, fields: object = {}) =>
  push(JSON.stringify({ title: 'Crew', description: 'Land!', ...fields, custom }));
const show = (message: object) =>
  tell({ type: 'showMessageNotification', payload: { title: 'Crew', chatId: '-1', messageId: 5, ...message } });
const readShown = () => shown.map(({ tag, data }) => [tag, data.messageId]);

// `self` must be stubbed before `start`, since the script adds its listeners while it loads. The
// second that passes afterwards keeps the tests out of the burst that begins with the start: 1000
// ms is no longer less than `BURST_MS`, so notifications get the tag of their chat instead of "0".
beforeEach(async () => {
  vi.useFakeTimers();
  listeners = {};
  shown = [];
  windows = [];
  isAllowed = true;
  openWindow.mockClear();
  vi.stubGlobal('self', worker);
  await start();
  vi.advanceTimersByTime(1000);
});

/**
 * Imitates a browser that starts the worker again. Without `resetModules`, the import would return
 * the loaded module, and `startTime`, `lastSyncTime` and the remembered messages would stay.
 */
async function start() {
  vi.resetModules();
  await import('./serviceWorker');
}

// Each row has the ids of the push, its other fields, and the expected title, tag and message id.
// `JSON.stringify` leaves out a title that is `undefined`, so the worker falls back to its
// default. Without a chat, the tag is "0" even outside of a burst.
test.each([
  ['from a user', { from_id: '2', msg_id: '15' }, {}, ['Crew', '2', 15]],
  ['in a group', { chat_id: '42', msg_id: '15' }, {}, ['Crew', '-42', 15]],
  ['in a channel', { channel_id: '1234567890', msg_id: '15' }, {}, ['Crew', '-1001234567890', 15]],
  ['that is silent', { from_id: '2', silent: '1' }, {}, ['Crew 🔕', '2', undefined]],
  ['without a title or a chat', {}, { title: undefined }, ['Parlevox A', '0', undefined]],
  ['that is muted', { from_id: '2' }, { mute: '1' }, undefined],
])('a push %s', async (_what, custom, fields, expected) => {
  await pushMessage(custom, fields);
  expect(shown.map(({ title, tag, data }) => [title, tag, data.messageId])).toEqual(expected ? [expected] : []);
});

test('a push that nobody can read shows nothing', async () => {
  await push('{"title": "Cr');
  await dispatch('push', { data: null });
  expect(shown).toEqual([]);
});

// No time passes between a start and its push. The tag is still that of the chat, because `show`
// computes it before it sets `lastSyncTime` to the start time.
test('without an open page, each chat keeps its notification, although the browser starts the script each time', async () => {
  for (const id of ['2', '3', '4']) {
    await start();
    await pushMessage({ from_id: id, msg_id: id });
    vi.advanceTimersByTime(60_000);
  }
  expect(readShown()).toEqual([
    ['2', 2],
    ['3', 3],
    ['4', 4],
  ]);
});

test('of messages that arrive together only the latest is shown, otherwise the latest of each chat', async () => {
  await dispatch('sync');
  await pushMessage({ from_id: '2', msg_id: '1' });
  await pushMessage({ from_id: '3', msg_id: '2' });
  expect(readShown()).toEqual([['0', 2]]);

  // Exactly 1000 ms after the sync the burst is over. Message 3 gets the tag "3", so it doesn't
  // replace the notification with the tag "0". That one disappears because `takePlace` closes
  // those of the same chat with another tag. Message 5 then replaces message 4 by its tag.
  vi.advanceTimersByTime(1000);
  for (const [chatId, messageId] of [
    ['3', 3],
    ['4', 4],
    ['4', 5],
  ])
    await show({ chatId, messageId });
  expect(readShown()).toEqual([
    ['3', 3],
    ['4', 5],
  ]);
});

test('the push of a message that a page has shown is ignored, but not that of another channel with the same id', async () => {
  await show({ chatId: '-1001', messageId: 15 });
  // Removes the page's notification, so that what is listed below can only come from a push.
  shown = [];
  await pushMessage({ channel_id: '2', msg_id: '15' });
  await pushMessage({ channel_id: '1', msg_id: '15' });
  expect(readShown()).toEqual([['-1002', 15]]);
  // The push before used up the remembered key "-1001_15", so the same push is shown this time.
  await pushMessage({ channel_id: '1', msg_id: '15' });
  expect(readShown()).toEqual([
    ['-1002', 15],
    ['-1001', 15],
  ]);
});

test('a notification is closed when its message is read, also one for messages that arrived together', async () => {
  await show({ chatId: '-1', messageId: 15 });
  await show({ chatId: '-2', messageId: 3 });
  const read = (lastReadInboxMessageId: number) =>
    tell({ type: 'closeMessageNotifications', payload: { chatId: '-1', lastReadInboxMessageId } });
  await read(14);
  expect(readShown()).toEqual([
    ['-1', 15],
    ['-2', 3],
  ]);

  // The sync gives the next notification the tag "0". It is closed by reading chat "-1", although
  // it belongs to "-3", since a burst may stand for messages of several chats. Message 15 is
  // closed too, as the last read id is included.
  await dispatch('sync');
  await show({ chatId: '-3', messageId: 1 });
  await read(15);
  expect(readShown()).toEqual([['-2', 3]]);
});

// Both messages are sent without waiting. If the closing didn't wait its turn, it would find an
// empty list, and the notification would appear afterwards and stay.
test('a notification is closed even if its message was read before the browser had shown it', async () => {
  await Promise.all([
    show({ chatId: '-1', messageId: 15 }),
    tell({ type: 'closeMessageNotifications', payload: { chatId: '-1', lastReadInboxMessageId: 15 } }),
  ]);
  expect(readShown()).toEqual([]);
});

test('the browser forgets no notification that appears while others are closed', async () => {
  await Promise.all([
    tell({ type: 'closeMessageNotifications', payload: { chatId: '-1', lastReadInboxMessageId: 15 } }),
    pushMessage({ from_id: '2', msg_id: '16' }),
  ]);
  expect(readShown()).toEqual([['2', 16]]);

  // The screen is locked while a notification still loads its picture.
  await Promise.all([show({ chatId: '3' }), tell({ type: 'closeAllNotifications' })]);
  expect(readShown()).toEqual([]);
});

test('one window plays the sound, also where notifications are forbidden', async () => {
  windows = [new FakeWindow(), new FakeWindow()];
  await show({ isSilent: true });
  await show({ reaction: { emoticon: '❤' } });
  // `showNotification` now rejects, but the sound is asked for independently of it. Only message 7
  // is heard: the first was silent and the second is a reaction.
  isAllowed = false;
  await show({ messageId: 7 });
  expect(windows.map(({ received }) => received)).toEqual([
    [{ type: 'playNotificationSound', payload: { id: '7' } }],
    [],
  ]);
});

test('a click leads every open window to the message once, or the one that it opens', async () => {
  const click = (messageId: number) =>
    dispatch('notificationclick', { notification: { close() {}, data: { chatId: '-1', messageId } } });
  const readFocused = () =>
    windows.map(({ received }) =>
      received.map((message) => message.type === 'focusMessage' && message.payload.messageId),
    );

  await click(5);
  expect(openWindow).toHaveBeenCalledExactlyOnceWith(SCOPE);
  windows = [new FakeWindow(), new FakeWindow()];
  // Each window reports twice, as after a reload. The first report takes message 5 and clears it,
  // so the other three get nothing.
  for (const window of [...windows, ...windows]) await tell({ type: 'clientReady' }, window);
  expect(readFocused()).toEqual([[5], []]);

  await click(6);
  // The click on message 6 already reached both windows, so nothing is left for a window that
  // reports later.
  for (const window of windows) await tell({ type: 'clientReady' }, window);
  expect(readFocused()).toEqual([[5, 6], [6]]);
  expect(openWindow).toHaveBeenCalledOnce();
});

test("content shared by another app reaches the page that it opens, unless it can't be read", async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // `Response.redirect` of Node doesn't accept relative URLs.
  vi.spyOn(Response, 'redirect').mockImplementation((url) => new Response(url as string));
  windows = [new FakeWindow('other'), new FakeWindow('new')];
  const share = async (init?: RequestInit) => {
    const request = new Request(`${SCOPE}share/`, init);
    const response = await dispatch('fetch', { request, resultingClientId: 'new' });
    expect(await response?.text()).toBe('.');
  };

  // The first three requests carry nothing to share: one is no POST, one has no readable form and
  // one has an empty form. They are still redirected, but no window gets a message.
  await share();
  await share({ method: 'POST', body: 'no form' });
  await share({ method: 'POST', body: new FormData() });
  const form = new FormData();
  form.set('text', 'Look');
  // `append` keeps both files under one name, where `set` would leave only the last.
  for (const name of ['a.txt', 'b.txt']) form.append('files', new File([name], name));
  await share({ method: 'POST', body: form });

  expect(windows[0].received).toEqual([]);
  expect(windows[1].received).toMatchObject([
    { type: 'share', payload: { text: 'Look', files: [{ name: 'a.txt' }, { name: 'b.txt' }] } },
  ]);
});
