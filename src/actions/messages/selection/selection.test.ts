/*
 * Runs the actions for selecting, copying and downloading against a real state; only the worker,
 * notifications, translations and the clipboard are replaced. Each test fills the state with
 * `open`, calls actions as the interface would, and then reads the selection, the downloads or the
 * arguments of the mocked clipboard function. The last two imports are there for their side
 * effects: they register the handlers behind the actions.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../../test/makers';
import { range } from '../../../../test/range';
import { writeHtmlToClipboard } from '../../../framework';
import { getActions, getGlobal, setGlobal } from '../../../global';
import { safeReplaceViewportIds, updateThread } from '../../../global/reducers';
import { selectActiveDownloads, selectChatMessages, selectTabRecord } from '../../../global/selectors';
import type { ThreadState } from '../../../global/types';
import { ApiMessageEntityTypes, CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import type { AppChat, AppMessage } from '../../../shared/types';
import '..';
import '../../ui/toastsAndDialogs';

vi.mock('../../../app/callApi', () => import('../../../../test/actions'));
vi.mock('../../../app/notifications', () => ({ showNewMessageNotification: vi.fn() }));
vi.mock('../../../app/localization', () => {
  const translate = (key: string) => key;
  return { translate, getTranslateFunction: () => translate };
});
// The rest of the framework stays real. The mock receives the HTML first and the plain text
// second.
vi.mock('../../../framework', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  writeHtmlToClipboard: vi.fn(),
}));

const actions = getActions();
const chatId = '-1001';
const users = [makeUser({ id: '1', firstName: 'Ann' }), makeUser({ id: '2', firstName: '<b>Bob' })];

/**
 * Replaces the whole state, so no selection survives from an earlier call. All ids are both in
 * view and in the listed run, so ranges have no gaps unless a test makes some.
 */
function open(messages: AppMessage[], chatFields: Partial<AppChat> = {}) {
  const thread = { chatId, threadId: CHAT_MAIN_THREAD_ID };
  const ids = messages.map(({ id }) => id);
  const tab = makeTab({
    messageLists: [{ ...thread, type: 'thread' }],
    tabThreads: { [chatId]: { [CHAT_MAIN_THREAD_ID]: { viewportIds: ids } } },
  });
  setGlobal(
    makeGlobal({
      users,
      chats: [makeChat({ id: chatId, ...chatFields })],
      messages: makeHistory(
        chatId,
        messages.map((message) => ({ ...message, chatId })),
        { [CHAT_MAIN_THREAD_ID]: { listedIds: ids } },
      ),
      byTabId: { [tab.id]: tab },
    }),
  );
}

const readSelection = () => selectTabRecord(getGlobal()).selectedMessages?.messageIds;

beforeEach(() => vi.mocked(writeHtmlToClipboard).mockClear());

/** This style keeps blanks and line breaks when the text is pasted. */
const asWritten = (html: string) => `<span style="white-space: pre-wrap">${html}</span>`;

const { Bold, Spoiler } = ApiMessageEntityTypes;
const bold = { type: Bold, offset: 0, length: 2 } as const;
const spoiler = { type: Spoiler, offset: 3, length: 1 } as const;
const hello = makeMessage({ id: 10, senderId: '1', content: { text: { text: 'hello' } } });
/**
 * Bold covers only the first two characters, `hi`. The `<b` after it is ordinary text and has to
 * come out escaped.
 */
const hi = makeMessage({ id: 12, senderId: '2', content: { text: { text: 'hi <b', entities: [bold] } } });

test('selected messages are copied in their order, with their authors and formats', () => {
  open([hello, hi]);
  // Selected as 12, then 10, but copied as 10, then 12: the order of the chat counts, not that of
  // the clicks.
  actions.toggleMessageSelection({ messageId: 12 });
  actions.toggleMessageSelection({ messageId: 10 });
  actions.copySelectedMessages();
  expect(writeHtmlToClipboard).toHaveBeenCalledExactlyOnceWith(
    `&gt; Ann:<br>${asWritten('hello')}<br><br>&gt; &lt;b&gt;Bob:<br>${asWritten('<b>hi</b> &lt;b')}<br>`,
    '> Ann:\nhello\n\n> <b>Bob:\nhi <b\n',
  );
});

test('file names are escaped in copied HTML, and copied plain text hides spoilers', () => {
  const document = { id: '1', fileName: '<i>.txt', mimeType: 'text/plain', size: 1 };
  // Two spoilers side by side, over the blank at offset 3 and the `x` at offset 4. The blank has
  // to be hidden, too.
  const text = { text: 'see x', entities: [spoiler, { type: Spoiler, offset: 4, length: 1 } as const] };
  open([makeMessage({ id: 1, senderId: '1', content: { document, text } })]);
  actions.copyMessagesByIds({ messageIds: [1] });
  const [[html, plainText]] = vi.mocked(writeHtmlToClipboard).mock.calls;
  const hide = (letter: string) => `<span data-entity-type="MessageEntitySpoiler">${letter}</span>`;
  expect(html).toContain(`<br>📎 &lt;i&gt;.txt<br>${asWritten(`see${hide(' ')}${hide('x')}`)}`);
  // The signs that replace hidden letters may vary within this set, so only their number is fixed:
  // two.
  expect(plainText).toMatch(/^> Ann:\n📎 <i>\.txt\nsee[⠺⠵⠞⠟]{2}\n$/u);
});

test('protected messages can be neither copied nor saved', () => {
  open([hello, { ...hi, isProtected: true }]);
  actions.copyMessagesByIds({ messageIds: [10, 12] });
  expect(vi.mocked(writeHtmlToClipboard).mock.calls.map(([, plainText]) => plainText)).toEqual(['> Ann:\nhello\n']);
  for (const message of Object.values(selectChatMessages(getGlobal(), chatId)!))
    actions.downloadMessageMedia({ message });
  expect(selectActiveDownloads(getGlobal(), chatId)?.ids).toEqual([10]);

  vi.mocked(writeHtmlToClipboard).mockClear();
  // Now the chat is protected instead of a message. The clipboard must not be touched at all, not
  // even with an empty text.
  open([hello, hi], { isProtected: true });
  actions.copyMessagesByIds({ messageIds: [10, 12] });
  expect(writeHtmlToClipboard).not.toHaveBeenCalled();
});

test('albums are selected as a whole, ranges in both directions, and deselecting the last message ends the selection', () => {
  const albumItems = [2, 3].map((id) => makeMessage({ id, groupedId: 'a' }));
  open([makeMessage({ id: 1 }), ...albumItems, makeMessage({ id: 4 }), makeMessage({ id: 5 })]);
  actions.toggleMessageSelection({ messageId: 2, groupedId: 'a' });
  expect(readSelection()).toEqual([2, 3]);
  actions.toggleMessageSelection({ messageId: 5, withShift: true });
  expect(readSelection()).toEqual([2, 3, 4, 5]);
  actions.toggleMessageSelection({ messageId: 1, withShift: true });
  // The range back from 5 to 1 meets 2, 3 and 4 again. They are not added twice; only 1 is
  // appended, so the ids are in the order of selection.
  expect(readSelection()).toEqual([2, 3, 4, 5, 1]);
  // Any item stands for its album: it was selected through 2 and is deselected through 3.
  actions.toggleMessageSelection({ messageId: 3, groupedId: 'a' });
  for (const messageId of [1, 4, 5]) actions.toggleMessageSelection({ messageId });
  expect(readSelection()).toBeUndefined();
  // Every toggle above changed the selection, so this one notification is the context menu hint,
  // shown once for seven toggles.
  expect(selectTabRecord(getGlobal()).notifications).toHaveLength(1);
});

test('a long range has no holes: it is selected once all of its messages have loaded, and not only those in view', () => {
  open(range(1, 200).map((id) => makeMessage({ id })));
  // Changes what is in view and which runs of ids count as loaded without gaps. All 200 messages
  // stay in the store.
  const show = (viewportIds: number[], runs: ThreadState) => {
    const shown = safeReplaceViewportIds(getGlobal(), chatId, CHAT_MAIN_THREAD_ID, viewportIds);
    setGlobal(updateThread(shown, chatId, CHAT_MAIN_THREAD_ID, runs));
  };
  show(range(1, 60), { listedIds: range(150, 200), outlyingLists: [range(1, 110)] });
  actions.toggleMessageSelection({ messageId: 100 });
  actions.toggleMessageSelection({ messageId: 10, withShift: true });
  // Message 100 is out of view, but 10 and 100 both lie in the run from 1 to 110, so the range is
  // complete. 100 comes first because it was selected first.
  expect(readSelection()).toEqual([100, ...range(10, 99)]);

  show(range(150, 200), {});
  const { notifications } = selectTabRecord(getGlobal());
  // Between the last selected message and 160, the ids 111 to 149 belong to no loaded run. The
  // selection keeps its 91 messages, and one notification is added.
  actions.toggleMessageSelection({ messageId: 160, withShift: true });
  expect(readSelection()).toHaveLength(91);
  expect(selectTabRecord(getGlobal()).notifications).toHaveLength(notifications.length + 1);
});
