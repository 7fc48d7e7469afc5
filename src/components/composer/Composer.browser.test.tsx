/*
 * Runs the composer in a browser page with real key presses and checks the input, the global state
 * and the recorded server calls. `show` builds a state with two chats, opens the first and waits
 * until its composer has the focus. The tests then act through `type`, `paste`, `request` and
 * `openChat`, or call actions directly. Small readers such as `readInput` and `readDraft` fetch
 * the outcome, and polling is used where it arrives later.
 */
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../test/makers';
import { pageUpdated, renderInPage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import { Bundles, loadBundle } from '../../app/bundles';
import { linkServiceWorker } from '../../app/page/serviceWorkerLink';
import Vexel, { startHeavyAnimation } from '../../framework';
import { getActions, getGlobal, setGlobal, withGlobal } from '../../global';
import '../../actions';
import '../../actions/signedIn';
import { replaceThreadParam, writeTabState } from '../../global/reducers';
import {
  selectCurrentMessageList,
  selectDraft,
  selectEditingId,
  selectTabRecord,
  selectThreadParam,
} from '../../global/selectors';
import type { GlobalState, RequestedDraft, ThreadState } from '../../global/types';
import { SCHEDULED_WHEN_ONLINE } from '../../shared/constants';
import { ExposedPromise } from '../../shared/schedulers';
import { serverNowSeconds } from '../../shared/serverTime';
import type { AppChatFullInfo, AppMessage } from '../../shared/types';
import DraftRecipientPicker from '../modals/DraftRecipientPicker';
import { DropAreaState } from './attachments/dropAreaState';
import Composer from './Composer';
import '../../styles/index.scss';
import '../main/bundles';

/**
 * Lets a test delay the loading of the attachments module. `vi.mock` is moved above the imports,
 * so its factory can only use values that `vi.hoisted` has created before. The promise is read
 * when the module is first loaded, so it must be replaced before then.
 */
const line = vi.hoisted(() => ({ isFree: Promise.resolve() }));
vi.mock('./attachments/room', async (load) => {
  await line.isFree;
  return load();
});

const CHAT = '-1001';
const OTHER_CHAT = '-1002';
const actions = getActions();

/** Like the middle column, this renders a separate composer for each message list. */
const OpenChat = withGlobal((global) => ({ chatId: selectCurrentMessageList(global)?.chatId }))(
  ({ chatId }: { chatId?: string }) =>
    chatId && (
      <Composer
        key={chatId}
        chatId={chatId}
        threadId={-1}
        messageListType="thread"
        isReady
        dropAreaState={DropAreaState.None}
        onDropHide={() => {}}
      />
    ),
);

/**
 * Open while a requested draft has no chat yet, that is, while the user still has to choose one.
 */
const Picker = withGlobal((global) => {
  const { requestedDraft } = selectTabRecord(global);
  return { isOpen: Boolean(requestedDraft && !requestedDraft.chatId) };
})(DraftRecipientPicker);

type Fields = {
  thread?: ThreadState;
  messages?: AppMessage[];
  fullInfo?: AppChatFullInfo;
  statusesById?: GlobalState['users']['statusesById'];
};

/**
 * Puts a fresh state in place, so nothing from an earlier test's state is left. The same message
 * ids are listed in the thread and in the tab's viewport. `thread` is spread last and can override
 * the list.
 */
async function show({ thread = {}, messages = [], fullInfo, statusesById = {} }: Fields = {}) {
  const ids = messages.map(({ id }) => id);
  const tab = makeTab({ isMasterTab: true, tabThreads: { [CHAT]: { [-1]: { viewportIds: ids } } } });
  const global = makeGlobal({
    users: [makeUser({ id: '1' })],
    chats: [CHAT, OTHER_CHAT].map((id) => makeChat({ id })),
    currentUserId: '1',
    messages: makeHistory(CHAT, messages, { [-1]: { listedIds: ids, ...thread } }),
    byTabId: { [tab.id]: tab },
  });
  setGlobal({
    ...global,
    users: { ...global.users, statusesById },
    chats: { ...global.chats, fullInfoById: fullInfo ? { [CHAT]: fullInfo } : {} },
  });
  // The chat has to be open before the render, since `OpenChat` shows no composer without one.
  openChat(CHAT);
  renderInPage(
    <main style="width: 600px; padding-top: 200px">
      <OpenChat />
    </main>,
  );
  // Key presses go to the focused element, so typing any earlier would miss the input.
  await expect.poll(() => document.activeElement?.id).toBe('editable-message-text');
}

/**
 * Writes the list of open chats directly. The `key` in `OpenChat` then removes the old composer
 * and creates a new one, so a text only survives if it was stored in the state.
 */
function openChat(chatId: string) {
  setGlobal(writeTabState(getGlobal(), { messageLists: [{ chatId, threadId: -1, type: 'thread' }] }));
}

/**
 * Imitates a text that comes from a link, a bot or another app. `draft` is spread last, so it
 * could name another chat.
 */
async function request(draft: RequestedDraft) {
  setGlobal(writeTabState(getGlobal(), { requestedDraft: { chatId: CHAT, ...draft } }));
  await pageUpdated();
}

const makeOwn = (id: number, text = `Message ${id}`) =>
  makeMessage({
    id,
    chatId: CHAT,
    senderId: '1',
    isOutgoing: true,
    date: serverNowSeconds(),
    content: { text: { text } },
  });
/**
 * Non-breaking spaces are turned into plain ones, and spaces at the ends are lost. Where a final
 * space matters, `readDraft` has to be used.
 */
const readInput = () =>
  document
    .getElementById('editable-message-text')!
    .textContent.trim()
    .replace(/\u00A0/g, ' ');
const readDraft = () => selectDraft(getGlobal(), CHAT, -1);
const readSentTexts = () => getCalls('sendMessage').map(([{ text }]) => text);

/**
 * Waits for the page to update, so that the input and the state can be read right away.
 */
async function type(keys: string) {
  await userEvent.keyboard(keys);
  await pageUpdated();
}

/**
 * A browser inserts nothing for a paste event that a script creates. Text that appears must
 * therefore come from the composer's own handler. `cancelable` lets that handler call
 * `preventDefault` as usual.
 */
async function paste(text: string, html = '') {
  const clipboardData = new DataTransfer();
  clipboardData.setData('text/plain', text);
  clipboardData.setData('text/html', html);
  document.activeElement!.dispatchEvent(
    new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }),
  );
  await pageUpdated();
}

beforeAll(async () => {
  await setUpTexts(false);
  // On a busy machine, loading this code during a test takes longer than the test waits.
  await loadBundle(Bundles.Extra);
});
beforeEach(() => answerCalls({ saveDraft: async () => true }));

test('an unsent text stays in its chat until it is sent', async () => {
  await show();
  await type('**half** a thought ');
  openChat(OTHER_CHAT);
  await pageUpdated();
  expect(readInput()).toBe('');
  // The asterisks have been read as bold formatting, and the space at the end is kept.
  expect(readDraft()?.text?.text).toBe('half a thought ');

  openChat(CHAT);
  await pageUpdated();
  expect(readInput()).toBe('half a thought');
  // The stored space separates the words: "half a thought " and "more" are joined without typing
  // another one.
  await type('more{Enter}');
  expect(readSentTexts()).toEqual(['half a thought more']);
  expect(readInput()).toBe('');
  expect(readDraft()).toBeUndefined();
  // Leaving the chat saved the draft once. Sending removes it without another such call.
  expect(getCalls('saveDraft')).toHaveLength(1);
});

test('an unsent text is saved when the screen is locked', async () => {
  await show();
  await type('half a thought');
  // There is no wait between locking and reading, so the text has to be stored during the action
  // itself.
  actions.lockScreen();
  expect(readDraft()?.text?.text).toBe('half a thought');
});

test('saving the draft of a reply does not move the focus', async () => {
  await show({ messages: [makeOwn(5)] });
  actions.updateDraftReplyInfo({ replyToMsgId: 5 });
  await type('half a thought');
  const button = document.getElementById('attach-menu-button')!;
  button.focus();
  // Imitates a switch to another window, which saves the draft. The button has the focus by then,
  // so a jump back to the input would be noticed.
  window.dispatchEvent(new FocusEvent('blur'));
  await pageUpdated();
  expect(readDraft()?.text?.text).toBe('half a thought');
  expect(document.activeElement).toBe(button);
});

test('letters typed right after Enter belong to the next message', async () => {
  await show();
  await type('one');
  const input = document.activeElement!;
  input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }));
  // Runs in the same task as the Enter event, before any waiting. The composer must have taken
  // "one" out by then, or both words would end up in one message.
  document.execCommand('insertText', false, 'two');
  await type('{Enter}');
  expect(readSentTexts()).toEqual(['one', 'two']);
});

test('a draft from another device only replaces a text that has not been changed', async () => {
  await show({ thread: { draft: { text: { text: 'one' } } } });
  // Changes the draft in the state as an update from the server would; undefined stands for a
  // deleted draft.
  const receive = async (text: string | undefined) => {
    setGlobal(replaceThreadParam(getGlobal(), CHAT, -1, 'draft', text ? { text: { text } } : undefined));
    await pageUpdated();
  };
  await receive('two');
  expect(readInput()).toBe('two');
  await receive(undefined);
  expect(readInput()).toBe('');

  // From the typed "!" on, the text belongs to the user. Neither the new draft nor the deletion
  // may touch it.
  await receive('two');
  await type('!');
  await receive('three');
  await receive(undefined);
  expect(readInput()).toBe('two!');
});

test('an empty draft is deleted at once, but its reply stays', async () => {
  const draft = { text: { text: 'a' }, replyInfo: { type: 'message', replyToMsgId: 5 } } as const;
  await show({ thread: { draft }, messages: [makeOwn(5)] });
  await type('{Backspace}');
  // Deleting the only letter removes the text from the draft, but the draft itself remains for the
  // sake of the reply.
  expect(readDraft()).toMatchObject({ replyInfo: draft.replyInfo });
  expect(readDraft()?.text).toBeUndefined();
});

test('editing a message keeps the draft, continues after another chat or a reply, and ends with Escape', async () => {
  await show({ messages: [makeOwn(5), makeOwn(6, 'six')], thread: { draft: { text: { text: 'draft' } } } });
  actions.editLastMessage();
  await pageUpdated();
  // Reads the newest entry of the live region, where screen readers are told what the composer is
  // doing.
  const readAnnounced = () => document.querySelector('[role="log"]')!.lastElementChild?.textContent;
  expect(readAnnounced()).toBe('Edit Message: six');
  await type('!');
  openChat(OTHER_CHAT);
  await pageUpdated();
  openChat(CHAT);
  await pageUpdated();
  // The changed text was stored when the chat was left, and the edit goes on with it instead of
  // the draft.
  expect(readInput()).toBe('six!');

  const draftReply = { replyToMsgId: 5 };
  // A reply belongs to a new message, so it interrupts the edit and brings the draft back. After
  // that message is sent, the edit returns with "six!".
  actions.updateDraftReplyInfo(draftReply);
  await pageUpdated();
  expect(readInput()).toBe('draft');
  expect(readAnnounced()).toMatch(/^Reply: /);
  await type('{Enter}');
  await expect.poll(() => getCalls('sendMessage')[0]?.[0]).toMatchObject({ text: 'draft', replyInfo: draftReply });
  expect(readInput()).toBe('six!');

  // Ending the edit leaves the input empty, since the draft has been sent. Both the id and the
  // stored text of the edit must be gone, or the edit would come back later.
  await type('{Escape}');
  expect(readInput()).toBe('');
  expect(selectEditingId(getGlobal(), CHAT, -1)).toBeUndefined();
  expect(selectThreadParam(getGlobal(), CHAT, -1, 'editingDraft')).toBeUndefined();
});

test('an edit that the server refuses returns to the input, and the text typed since then stays', async () => {
  await show({ messages: [makeOwn(6, 'six')] });
  // Replaced when the edit arrives. Until the test calls it, the request stays unanswered, which
  // leaves time to type "next".
  let refuse = () => {};
  answerCalls({
    editMessage: () =>
      new Promise((resolve) => {
        refuse = () => resolve('refused');
      }),
  });
  await type('{ArrowUp}');
  await type('!{Enter}');
  await type('next');
  expect(readInput()).toBe('next');

  refuse();
  // The refused edit takes the input over again. "next" is set aside meanwhile and reappears once
  // Escape has ended the edit.
  await expect.poll(readInput).toBe('six!');
  await pageUpdated();
  await type('{Escape}');
  await expect.poll(readInput).toBe('next');
});

test('an unfinished edit does not appear in the next edited message', async () => {
  await show({ messages: [makeOwn(4), makeOwn(5, 'five'), makeOwn(6, 'six')] });
  await type('{ArrowUp}');
  await type('!');
  // The reply interrupts the edit of message 6 with "six!" unfinished. Message 5 is edited next
  // and must start from its own text.
  actions.updateDraftReplyInfo({ replyToMsgId: 4 });
  await pageUpdated();
  actions.setEditingId({ messageId: 5 });
  await pageUpdated();
  expect(readInput()).toBe('five');
});

test('editing begins and ends at once, even during a heavy animation', async () => {
  await show({ messages: [makeOwn(6, 'six')] });
  // Updates can be put off while a heavy animation runs. The function returned here ends it, so it
  // has to be called before the test is over.
  const endAnimation = startHeavyAnimation();
  await type('{ArrowUp}');
  await type('!');
  expect(readInput()).toBe('six!');
  await type('{Escape}');
  expect(readInput()).toBe('');
  endAnimation();
});

test('editing a message keeps a shared text and the link preview of the draft', async () => {
  // The entity covers the whole text: "example.org" has 11 characters.
  const url = { type: 'MessageEntityUrl', offset: 0, length: 11 } as const;
  const text = { text: 'example.org', entities: [url] };
  await show({ messages: [{ ...makeOwn(6), content: { text } }], thread: { draft: { text } } });
  actions.editLastMessage();
  await pageUpdated();
  // Arrives during the edit, but belongs to the draft. It must not appear in the edited message.
  await request({ text: 'shared example.net' });
  await type('!{Enter}');
  // The message has a link but no preview, so the edit keeps it without one. That choice must not
  // spread to the draft, whose `noWebPage` is still undefined when it's sent.
  expect(getCalls('editMessage')).toMatchObject([[{ text: 'example.org!', noWebPage: true }]]);

  await expect.poll(readInput).toContain('shared example.net');
  await type('{Enter}');
  await expect.poll(readSentTexts).toEqual(['example.org\nshared example.net']);
  expect(getCalls('sendMessage')[0][0].noWebPage).toBeUndefined();
});

test('a text from a link or a bot joins the one that the user has not sent yet', async () => {
  await show();
  await type('half a thought');
  await request({ text: 'shared' });
  await request({ text: '@gif cats', isInlineQuery: true });
  // A second query replaces the first, so "cats" disappears. The plain text "shared" stays on its
  // own line, as does the text typed before it.
  await request({ text: '@gif dogs', isInlineQuery: true });
  await type('!{Enter}');
  expect(readSentTexts()).toEqual(['half a thought\nshared\n@gif dogs!']);
});

test('a shared text asks no bot before the user has changed it, unlike the button of a bot', async () => {
  const readAskedBots = () => getCalls('fetchInlineBot').map(([{ username }]) => username);
  await show();
  // The button of a bot sets `isInlineQuery`, so the bot is asked without a key press.
  await request({ text: '@finder cats:', isInlineQuery: true });
  await expect.poll(readAskedBots).toEqual(['finder']);

  await type('{Control>}a{/Control}{Backspace}');
  await request({ text: '@stranger cats:' });
  // Going to another chat and back creates the composer anew from the stored draft. Even then, the
  // untouched text must not trigger a request.
  openChat(OTHER_CHAT);
  await pageUpdated();
  openChat(CHAT);
  await pageUpdated();
  expect(readInput()).toBe('@stranger cats:');
  expect(readAskedBots()).toEqual(['finder']);
  // The first change by the user makes the text count as typed, and now the bot is asked.
  await type('!');
  await expect.poll(readAskedBots).toEqual(['finder', 'stranger']);
});

test('the key that is pressed just as a text comes from outside does not send it', async () => {
  await show();
  // With faked timers, the short period in which Enter is ignored can't run out on a slow machine.
  // It ends when the test moves the clock.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  await request({ text: 'shared', isFromOutside: true });
  await type('{Enter}');
  expect(readSentTexts()).toEqual([]);
  vi.advanceTimersByTime(1000);
  await pageUpdated();
  await type('{Enter}');
  expect(readSentTexts()).toEqual(['shared']);
});

test('on a slow line, a caption can be typed before the dialog for pasted files has loaded', async () => {
  const loaded = new ExposedPromise();
  // Has to happen before the dialog's module is first loaded. After that the module is cached, and
  // the promise has no effect.
  line.isFree = loaded.promise;
  await show();
  const clipboardData = new DataTransfer();
  clipboardData.items.add(new File(['a'], 'a.txt'));
  document.activeElement!.dispatchEvent(
    new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }),
  );
  const readFields = () => Array.from(document.querySelectorAll('[role="textbox"]'), (field) => field.textContent);
  // The page updates after each letter, so a focus lost along the way would show up as missing
  // letters.
  for (const letter of 'A list') {
    await userEvent.keyboard(letter);
    await pageUpdated();
  }
  // A single text field means that the dialog isn't there yet and the letters went to the
  // composer.
  expect(readFields()).toEqual(['A list']);
  // Enter sends "A list" without the file, since the dialog isn't open. "More" is still in the
  // input when the dialog arrives and becomes its caption.
  await userEvent.keyboard('{Enter}More');
  loaded.resolve();
  await expect.poll(readFields).toEqual(['More', '']);
  await userEvent.keyboard('{Enter}');
  await expect
    .poll(() => getCalls('sendMessage').map(([{ text, attachment }]) => [text, attachment?.filename]))
    .toEqual([
      ['A list', undefined],
      ['More', 'a.txt'],
    ]);
});

test('files that a web page shares are only sent by a press that comes after their dialog could be read', async () => {
  await show();
  const { chats, ...global } = getGlobal();
  setGlobal({ ...global, isSynced: true, chats: { ...chats, listIds: { active: [CHAT] } } });
  renderInPage(<Picker />);
  // Loads the code for both dialogs before the timers are faked, so the test doesn't wait for it
  // later.
  await Promise.all([loadBundle(Bundles.Main), loadBundle('attachments')]);
  linkServiceWorker();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const files = [new File(['MZ'], 'Holiday.exe')];
  navigator.serviceWorker.dispatchEvent(new MessageEvent('message', { data: { type: 'share', payload: { files } } }));

  // The same check runs for two controls in turn: the row of the recipient, then the button that
  // sends the files. The click at the end of the first round leads to the second dialog.
  for (const selector of ['.ChatOrUserPicker .ListItem-button', '.attachment-send']) {
    const findControl = () => document.querySelector(selector);
    // Finds out what a press in the middle of the control would hit. If something covers the
    // control or it ignores the pointer, another element is found.
    const isInReach = () => {
      const { x, y, width, height } = findControl()!.getBoundingClientRect();
      return findControl()!.contains(document.elementFromPoint(x + width / 2, y + height / 2));
    };
    await expect.poll(findControl).not.toBeNull();
    // Comes too early and must do nothing. Only after the clock has moved on does the control
    // become reachable, and still nothing has been sent.
    await userEvent.keyboard('{Enter}');
    expect(isInReach()).toBe(false);
    vi.advanceTimersByTime(1000);
    await pageUpdated();
    expect(isInReach()).toBe(true);
    expect(getCalls('sendMessage')).toHaveLength(0);
    await userEvent.click(findControl()!);
  }
  await expect.poll(() => getCalls('sendMessage')).toHaveLength(1);
});

test('an edited message is saved, and a dialog asks before an empty one is deleted', async () => {
  await show({ messages: [makeOwn(6, 'six')] });
  await type('{ArrowUp}');
  // Empties the edited message and confirms. This must not save an empty text but open the dialog
  // about deletion.
  await type('{Control>}a{/Control}{Backspace}{Enter}');
  expect(getCalls('editMessage')).toHaveLength(0);
  await vi.waitFor(() => expect(document.querySelector('.Modal.open')?.textContent).toContain('Do you want to delete'));
  // Closes the dialog but not the edit, so the next text is still saved to message 6.
  await type('{Escape}');

  await type('seven{Enter}');
  expect(getCalls('editMessage')).toMatchObject([[{ text: 'seven', message: { id: 6 } }]]);
});

// The first case has no formatting to keep in its HTML, so the plain text counts: `<b>` stays
// literal, both spaces remain and `\r\n` becomes `\n`. In the second case the HTML supplies the
// italic entity.
test.each([
  ['plain text', 'a <b>\r\n  c 😀', '<h1>a</h1><img src="https://example.org/">', { text: 'a <b>\n  c 😀' }],
  [
    'formatted text',
    'a b',
    '<i>a</i> b',
    { text: 'a b', entities: [{ type: 'MessageEntityItalic', offset: 0, length: 1 }] },
  ],
])('pasted text is sent like typed text: %s', async (_case, text, html, sent) => {
  await show();
  await paste(text, html);
  await type('{Enter}');
  expect(getCalls('sendMessage')[0][0]).toMatchObject(sent);
});

// `closeTo` with a precision of -4 accepts differences below 5000 seconds, since the expected time
// is computed when the file loads, not when the test runs.
test.each([
  ['Send Without Sound', { isSilent: true, scheduledAt: undefined }],
  ['Send When Online', { isSilent: undefined, scheduledAt: SCHEDULED_WHEN_ONLINE }],
  // The calendar opens with the present minute, which is over when the message arrives.
  ['Schedule Message', { isSilent: undefined, scheduledAt: expect.closeTo(serverNowSeconds() + 60, -4) }],
])('the menu of the send button offers "%s"', async (item, expected) => {
  await show({ statusesById: { [CHAT]: { type: 'userStatusOffline', wasOnline: 1 } } });
  await type('one');
  await page.getByRole('button', { name: 'Send' }).click({ button: 'right' });
  await page.getByRole('menuitem', { name: item }).click();
  // Only this item opens a calendar first. Enter accepts the time it proposes.
  if (item === 'Schedule Message') {
    await expect.poll(() => document.querySelector('.Modal.open [role="radiogroup"]')).not.toBeNull();
    await type('{Enter}');
  }
  await expect.poll(() => getCalls('sendMessage')[0]?.[0]).toMatchObject({ text: 'one', ...expected });
  expect(readInput()).toBe('');
});

test.each<[string, (button: HTMLElement) => Promise<void>]>([
  [
    'the keyboard',
    async (button) => {
      button.focus();
      await type('{ContextMenu}');
    },
  ],
  ['a mouse that rests on the button', (button) => userEvent.click(button, { button: 'right' })],
])('the menu of the send button stays open for %s', async (_user, open) => {
  await show();
  await type('one');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  await open(document.querySelector<HTMLElement>('.CustomSendMenu button')!);
  // A menu that closes after a delay would be gone by now.
  vi.advanceTimersByTime(1000);
  await pageUpdated();
  expect(document.querySelector('.CustomSendMenu .bubble.open')!.textContent).toContain('Send Without Sound');
});

test('a pasted text that is too long stays in the input as a whole', async () => {
  await show();
  // One character over the limit of 4096, so the dialog names 1 extra character and the plural
  // ending is empty.
  await paste('a'.repeat(4097));
  await type('{Enter}');
  expect(selectTabRecord(getGlobal()).dialogs).toMatchObject([
    { textParams: { '{EXTRA_CHARS_COUNT}': '1', '{PLURAL_S}': '' } },
  ]);
  // Removing one character is enough. This also proves that the refused text was still complete.
  await type('{Backspace}{Enter}');
  expect(readSentTexts()).toEqual(['a'.repeat(4096)]);
});

test.each([
  ['the last message from this device', {}, ['one']],
  ['the date from the server', { nextSendDate: serverNowSeconds() + 600 }, []],
])('slow mode counts from %s', async (_case, slowMode, sentTexts) => {
  // Without `nextSendDate`, "one" is sent and starts the 30 seconds that hold back "two". With a
  // date ten minutes ahead, "one" is refused too and stays in front of "two", which is why the
  // input is only searched for "two".
  await show({ fullInfo: { slowMode: { seconds: 30, ...slowMode } } });
  await type('one{Enter}');
  document.getElementById('editable-message-text')!.focus();
  await type('two{Enter}');
  expect(readSentTexts()).toEqual(sentTexts);
  expect(readInput()).toContain('two');
  expect(selectTabRecord(getGlobal()).dialogs[0]).toMatchObject({ isSlowMode: true });
});

test('in slow mode, a text with forwarded messages stays in the composer, since they need two messages', async () => {
  await show({ messages: [makeOwn(6)], fullInfo: { slowMode: { seconds: 30 } } });
  const forwardMessages = { fromChatId: CHAT, toChatId: CHAT, messageIds: [6] };
  setGlobal(writeTabState(getGlobal(), { forwardMessages }));
  await pageUpdated();
  await type('look{Enter}');
  // Nothing may even be queued: sending the text alone would use up the turn, and the forwarded
  // messages would be held back.
  expect(getGlobal().outbox).toEqual({});
  expect(readInput()).toBe('look');
  expect(selectTabRecord(getGlobal())).toMatchObject({ forwardMessages, dialogs: [{ isSlowMode: true }] });
});

test('a comment on forwarded messages is sent before them', async () => {
  answerCalls();
  await show({ messages: [makeOwn(6)] });
  setGlobal(writeTabState(getGlobal(), { forwardMessages: { fromChatId: CHAT, toChatId: CHAT, messageIds: [6] } }));
  await pageUpdated();
  await type('look{Enter}');
  await expect.poll(() => getCalls('forwardMessages')).toHaveLength(1);
  // Read as soon as the forwarding call exists. The comment must already be among the sent texts,
  // which shows the order.
  expect(readSentTexts()).toEqual(['look']);
  expect(selectTabRecord(getGlobal()).forwardMessages).toEqual({});
});

test('in the little room above the keyboard of a phone in landscape, a long text can be scrolled', async () => {
  await page.viewport(900, 190);
  // `--vh` is one percent of the height, so 190 px gives 1.9 px.
  document.documentElement.style.setProperty('--vh', '1.9px');
  await show({ thread: { draft: { text: { text: 'line\n'.repeat(20) } } } });
  const wrapper = document.querySelector('.composer-wrapper')!;
  const scroller = document.querySelector('.input-scroller')!;
  // Makes sure that the 20 lines are far higher than the window. Otherwise the checks below would
  // prove nothing.
  await expect.poll(() => scroller.scrollHeight).toBeGreaterThan(400);
  // The header takes the rest of the height.
  await expect.poll(() => wrapper.clientHeight).toBeLessThan(190 - 56);
  // A scroller taller than its wrapper would put part of the text out of reach.
  expect(scroller.clientHeight).toBeLessThanOrEqual(wrapper.clientHeight);
  expect(getComputedStyle(scroller).overflowY).toBe('auto');
});
