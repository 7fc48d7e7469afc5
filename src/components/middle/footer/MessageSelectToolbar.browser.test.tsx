/*
 * Renders the toolbar in a browser page on top of a made-up global state and drives it as a user
 * would, with key events and clicks. Each test starts from openToolbar, which stores a selection
 * before rendering, and then checks what came of it: the text and buttons of the delete dialog,
 * the calls recorded for deletion, the select mode in the global state, or the writes to the
 * clipboard. State changes reach the page later, so the tests wait for an update before they look.
 */
import '../../../styles/index.scss';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getActions, getGlobal, setGlobal } from '../../../global';
import '../../../actions/messages';
import '../../../actions/ui/toastsAndDialogs';
import { selectIsInSelectMode } from '../../../global/selectors';
import type { MessageListType } from '../../../global/types';
import type { AppChat, AppUser } from '../../../shared/types';
import MessageSelectToolbar from './MessageSelectToolbar';

const GROUP_ID = '-5';

beforeAll(() => setUpTexts(false));
beforeEach(() => answerCalls());

type Options = { type?: MessageListType; chat?: Partial<AppChat>; user?: Partial<AppUser> };

/** Opens the toolbar with messages 1 and 2 selected. Both are from another person. */
async function openToolbar(chatId: string, { type = 'thread', chat, user }: Options = {}) {
  // The ids are stored as 2, 1 rather than in ascending order. The deletion test expects the same
  // order in its call.
  const tab = makeTab({
    isMasterTab: true,
    messageLists: [{ chatId, threadId: -1, type }],
    selectedMessages: { chatId, messageIds: [2, 1] },
  });
  // One set of messages serves both as the history and as the scheduled messages, so the same
  // selected ids exist whichever list type a test opens.
  const byId = Object.fromEntries([1, 2].map((id) => [id, makeMessage({ id, chatId, senderId: '2' })]));
  setGlobal(
    makeGlobal({
      currentUserId: '1',
      users: [makeUser({ id: '1' }), makeUser({ id: '2', firstName: 'Ben', ...user })],
      chats: [makeChat({ id: chatId, ...chat })],
      messages: makeHistory(chatId, Object.values(byId)),
      scheduledMessages: { byChatId: { [chatId]: { byId, hash: 0 } } },
      byTabId: { [tab.id]: tab },
    }),
  );
  // The input stands beside the toolbar as a field that does not belong to it. The test of the
  // delete key in another field sends its key there.
  const page = renderInPage(
    <div>
      <input />
      <MessageSelectToolbar chatId={chatId} threadId={-1} messageListType={type} canPost />
    </div>,
  );
  // The toolbar attaches its key handlers in a deferred effect. Without this wait, a key pressed
  // right after opening could come too early.
  await pageUpdated();
  return page;
}

async function press(key: string, target: Element = document.body, options?: KeyboardEventInit) {
  // The event has to bubble, because it may be sent to the input while the handlers listen further
  // up in the page.
  target.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true, ...options }));
  await pageUpdated();
}

const readDialog = () => document.querySelector('.Modal.delete .modal-content');
/**
 * Gives an empty array while no dialog is open, so a missing dialog shows up as a difference in
 * the list of choices.
 */
const readChoices = () => Array.from(readDialog()?.querySelectorAll('.Button') ?? [], (button) => button.textContent);

test.each<[string, string, Options, string[], string]>([
  ['a partner', '2', {}, ['Delete for Me and Ben', 'Delete Just for Me', 'Cancel'], ''],
  ['a bot', '2', { user: { type: 'userTypeBot' } }, ['Delete', 'Cancel'], 'just for you'],
  ['oneself', '1', {}, ['Delete', 'Cancel'], ''],
  ['a small group of others', GROUP_ID, { chat: { type: 'chatTypeBasicGroup' } }, ['Delete', 'Cancel'], 'just for you'],
  ['a large group', '-1005', { chat: { isCreator: true } }, ['Delete', 'Cancel'], 'for everyone'],
  ['a partner, with scheduled messages', '2', { type: 'scheduled' }, ['Delete', 'Cancel'], ''],
])('the dialog tells for whom messages are deleted: chat with %s', async (_, chatId, options, choices, hint) => {
  await openToolbar(chatId, options);
  await press('Delete');
  expect(readChoices()).toEqual(choices);
  // The first div of the dialog holds the text that is checked. A row with a hint, such as 'for
  // everyone', needs both the general sentence and that hint in it.
  const text = readDialog()!.querySelector('div')!.textContent!;
  expect(text.includes('This will delete them')).toBe(Boolean(hint));
  expect(text).toContain(hint);
});

test('the selected messages are deleted for both, and the selection ends', async () => {
  await openToolbar('2');
  await press('Backspace');
  // The first button is the one that deletes for both sides, as the row for a partner in the table
  // above shows. This is why shouldDeleteForAll is expected to be true.
  readDialog()!.querySelector<HTMLElement>('.Button')!.click();
  await vi.waitFor(() => expect(selectIsInSelectMode(getGlobal())).toBe(false));
  await vi.waitFor(() =>
    expect(getCalls('deleteMessages')).toMatchObject([[{ messageIds: [2, 1], shouldDeleteForAll: true }]]),
  );
});

test('a delete dialog closes with the selection and does not return with the next one', async () => {
  await openToolbar('2');
  await press('Delete');
  expect(readDialog()).not.toBe(null);
  getActions().exitMessageSelectMode();
  await vi.waitFor(() => expect(readDialog()).toBe(null));
  // The first selection has ended, so toggling a single message starts a new one and makes the
  // toolbar active again.
  getActions().toggleMessageSelection({ messageId: 1 });
  // Waiting for two updates gives a dialog that was left open time to come back. A check made at
  // once could pass before it appeared.
  await pageUpdated();
  await pageUpdated();
  expect(readDialog()).toBe(null);
});

test('the delete key in another field deletes no messages, and Escape ends the selection', async () => {
  const page = await openToolbar('2');
  await press('Backspace', page.querySelector('input')!);
  expect(readDialog()).toBe(null);
  await press('Escape');
  expect(selectIsInSelectMode(getGlobal())).toBe(false);
});

test.each([
  [false, 1],
  [true, 0],
])('the shortcut copies the messages unless they are protected (protected: %s)', async (isProtected, count) => {
  // Replacing the method keeps the test away from the real clipboard. The calls are cleared
  // because both rows spy on the same method and compare an exact number.
  const write = vi.spyOn(navigator.clipboard, 'write').mockClear().mockResolvedValue();
  const page = await openToolbar('2', { chat: { isProtected } });
  // The count stands for two things: how many copy buttons there are, and how often the shortcut
  // writes. It is 1 for an open chat and 0 for a protected one.
  expect(page.querySelectorAll('.icon-copy')).toHaveLength(count);
  await press('c', document.body, { ctrlKey: true });
  expect(write).toHaveBeenCalledTimes(count);
});
