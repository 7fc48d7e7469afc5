/*
 * Opens the context menu of a message in a real browser and checks its items and what they do.
 * `openMenu` fills the global state, renders the message, lets a test select text and only then
 * renders the menu. After that, `readItems` and `choose` work on the page as a user would see it.
 * Results are read from the global state, the clipboard or the `onClose` mock.
 */
import '../../../../styles/index.scss';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { answerCalls } from '../../../../../test/actions';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../../test/page';
import { setUpTexts } from '../../../../../test/texts';
import Vexel from '../../../../framework';
import { getGlobal, setGlobal } from '../../../../global';
import '../../../../actions/stickers/customEmojis';
import '../../../../actions/messages';
import '../../../../actions/ui/toastsAndDialogs';
import { selectDraft, selectTabRecord } from '../../../../global/selectors';
import type { MessageListType } from '../../../../global/types';
import type { AppChat, AppMessage, AppMessageEntity, AppSticker } from '../../../../shared/types';
import MessageText from '../../../common/formattedText/MessageText';
import ContextMenuContainer from './ContextMenuContainer';
import '../../../main/bundles';

/**
 * Also the id of the user Ben and of the sender, which makes this a private chat.
 */
const CHAT_ID = '2';
/**
 * The id matches `documentId` in `APPLE` below, so the emoji in the text can be found in the
 * global state.
 */
const CUSTOM_EMOJI = { id: '77', emoji: '🍏', stickerSetInfo: { id: '5' } } as AppSticker;
const PHOTO = { id: '7', date: 0, sizes: [], isSpoiler: false } as unknown as AppMessage['content']['photo'];

beforeAll(() => setUpTexts(false));
beforeEach(() => answerCalls());
// The selection belongs to the document and would outlast the test. The next menu could then offer
// a quote nobody asked for.
afterEach(() => getSelection()!.removeAllRanges());

type Options = { type?: MessageListType; chat?: Partial<AppChat> };

/** Opens the menu of a message with the given fields. */
async function openMenu(
  fields: Partial<AppMessage>,
  { type = 'thread', chat }: Options = {},
  mark?: (page: Element) => void,
) {
  // The fields of the test are spread last and can replace any default, even
  // `isForwardingAllowed`.
  const message = makeMessage({ id: 9, chatId: CHAT_ID, senderId: CHAT_ID, isForwardingAllowed: true, ...fields });
  const tab = makeTab({ messageLists: [{ chatId: CHAT_ID, threadId: -1, type }] });
  setGlobal(
    makeGlobal({
      currentUserId: '1',
      users: [makeUser({ id: '1' }), makeUser({ id: CHAT_ID, firstName: 'Ben' })],
      chats: [makeChat({ id: CHAT_ID, ...chat })],
      messages: makeHistory(CHAT_ID, [message]),
      customEmojis: { ...getGlobal().customEmojis, byId: { [CUSTOM_EMOJI.id]: CUSTOM_EMOJI } },
      byTabId: { [tab.id]: tab },
    }),
  );

  // The mock doesn't close anything. The menu stays in the page after an item is chosen, and tests
  // can only see that it asked to be closed.
  const onClose = vi.fn();
  const renderPage = (isMenuOpen: boolean) => (
    <div className="Transition_slide-active">
      <div className="MessageList" style="height: 500px">
        <div className="Message" data-message-id={9}>
          <div className="message-content-wrapper">
            <div className="content-inner">
              <div className="EmbeddedMessage">Hello</div>
              <div className="text-content">
                <MessageText messageOrStory={message} />
                <span data-ignore-on-paste>12:34</span>
              </div>
            </div>
          </div>
        </div>
        <div className="next">The next message</div>
      </div>
      {isMenuOpen && (
        <ContextMenuContainer
          isOpen
          anchor={{ x: 100, y: 100 }}
          message={message}
          threadId={-1}
          messageListType={type}
          onClose={onClose}
          onCloseAnimationEnd={() => {}}
        />
      )}
    </div>
  );
  // The text has to be in the page before `mark` can find its nodes. The menu is then added to the
  // same page, so those nodes and the selection remain.
  const page = renderInPage(renderPage(false));
  await pageUpdated();
  mark?.(page);
  renderInPage(renderPage(true), page);
  await pageUpdated();
  return { onClose };
}

const readItems = () =>
  Array.from(document.querySelectorAll('.MessageContextMenu .MenuItem'), (item) => item.textContent);

/**
 * The title must match exactly, so "Reply" doesn't find "Quote and Reply". If there is no such
 * item, the click throws and the test fails.
 */
async function choose(title: string) {
  const item = Array.from(document.querySelectorAll<HTMLElement>('.MessageContextMenu .MenuItem')).find(
    (item) => item.textContent === title,
  );
  item!.click();
  await pageUpdated();
}

test.each<[string, Partial<AppMessage>, Options, string[]]>([
  ['a text', {}, {}, ['Reply', 'Copy Text', 'Pin', 'Forward', 'Select', 'Delete']],
  ['a pinned message', {}, { type: 'pinned' }, ['Copy Text', 'Pin', 'Forward', 'Select', 'Delete']],
  ['a scheduled one', {}, { type: 'scheduled' }, ['Send Now', 'Reschedule', 'Copy Text', 'Select', 'Delete']],
  [
    'a photo',
    { content: { photo: PHOTO } },
    {},
    ['Reply', 'Copy Image', 'Pin', 'Download', 'Forward', 'Select', 'Delete'],
  ],
  [
    'a photo in a protected chat',
    { content: { photo: PHOTO, text: { text: 'Secret' } } },
    { chat: { isProtected: true } },
    ['Reply', 'Pin', 'Select', 'Delete'],
  ],
])('the menu offers what can be done with %s', async (_, fields, options, expected) => {
  await openMenu(fields, options);
  // Compares the order as well, and fails on an additional item.
  expect(readItems()).toEqual(expected);
});

test('the menu disappears when it opens a dialog', async () => {
  await openMenu({});
  await choose('Pin');
  const item = document.querySelector('.MessageContextMenu .MenuItem')!;
  // The item is still in the page, since nothing unmounts the menu here. That is why its
  // visibility is awaited and not its removal.
  await vi.waitUntil(() => !item.checkVisibility());
});

test('a menu without items closes at once', async () => {
  const { onClose } = await openMenu({}, { chat: { isRestricted: true } });
  expect(readItems()).toEqual([]);
  expect(onClose).toHaveBeenCalled();
});

const TEXT = 'Hello bold world';
/**
 * `TEXT` has 16 characters and a space follows it, so the emoji begins at 17. It takes two UTF-16
 * units, hence the length of 2.
 */
const APPLE = { type: 'MessageEntityCustomEmoji', offset: 17, length: 2, documentId: '77' } as AppMessageEntity;
const BOLD = { type: 'MessageEntityBold', offset: 6, length: 4 } as AppMessageEntity;
/**
 * Searches only inside the text of the message, so "Hello" isn't found in the embedded message
 * above it. The first matching text node is returned, and offsets in `mark` count from the start
 * of that node.
 */
const findText = (page: Element, text: string) => {
  const walker = document.createTreeWalker(page.querySelector('.text-content')!, NodeFilter.SHOW_TEXT);
  while (walker.nextNode()) if ((walker.currentNode as Text).data.includes(text)) return walker.currentNode;
  throw new Error(`No "${text}"`);
};
const mark = (...range: Parameters<Selection['setBaseAndExtent']>) => getSelection()!.setBaseAndExtent(...range);

// Offsets of entities are relative to the quote. In the first row, the quote starts at character
// 3, so the bold word moves from 6 to 3. In the second it starts at 11, and the emoji moves from
// 17 to 6. In the third, the entity is also cut to the two selected letters. The triple click ends
// in the next message and spans the time, neither of which may get into the quote.
test.each<[string, (page: Element) => void, object | undefined]>([
  [
    'a selection that contains bold letters',
    (page) => mark(findText(page, 'Hello'), 3, findText(page, 'world'), 2),
    { text: 'lo bold w', entities: [{ ...BOLD, offset: 3 }] },
  ],
  [
    'a custom emoji between words',
    (page) => mark(findText(page, 'world'), 1, findText(page, 'of'), 3),
    { text: 'world 🍏 of', entities: [{ ...APPLE, offset: 6 }] },
  ],
  [
    'letters inside a bold word',
    (page) => mark(findText(page, 'bold'), 1, findText(page, 'bold'), 3),
    { text: 'ol', entities: [{ ...BOLD, offset: 0, length: 2 }] },
  ],
  [
    'the whole text that a triple click selects',
    (page) => mark(findText(page, 'Hello'), 0, page.querySelector('.next')!, 0),
    { text: `${TEXT} 🍏 of ours`, entities: [BOLD, APPLE] },
  ],
  [
    'nothing if the selection is in the quote of another message',
    (page) => mark(page.querySelector('.EmbeddedMessage')!.firstChild!, 0, page.querySelector('.EmbeddedMessage')!, 1),
    undefined,
  ],
])('a reply quotes %s', async (_, markText, quoteText) => {
  const text = { text: `${TEXT} 🍏 of ours`, entities: [BOLD, APPLE] };
  await openMenu({ content: { text } }, {}, markText);
  // The title of the item depends on whether the selection can be quoted, so this step checks that
  // too.
  await choose(quoteText ? 'Quote and Reply' : 'Reply');
  // The draft is stored for the same chat and thread that `openMenu` uses.
  expect(selectDraft(getGlobal(), CHAT_ID, -1)?.replyInfo).toMatchObject({ replyToMsgId: 9, quoteText });
});

test('a copied text has formatted HTML, and plain text with hidden spoilers', async () => {
  // Replaces the real clipboard, so the test needs no permission and can read what would have been
  // written.
  const write = vi.spyOn(navigator.clipboard, 'write').mockResolvedValue();
  // The spoiler covers "world", the five characters from 11 on.
  const entities = [BOLD, { type: 'MessageEntitySpoiler', offset: 11, length: 5 } as AppMessageEntity];
  await openMenu({ content: { text: { text: TEXT, entities } } });
  await choose('Copy Text');

  // The first argument of the first call is a list of clipboard items. Each type in an item is a
  // blob that has to be awaited before its text can be.
  const [item] = write.mock.calls[0][0];
  expect(await (await item.getType('text/html')).text()).toContain('<b>bold</b>');
  // Five Braille characters stand in for the five letters of the spoiler. The anchors make sure
  // that the hidden word doesn't appear elsewhere in the text.
  expect(await (await item.getType('text/plain')).text()).toMatch(/^Hello bold [⠺⠵⠞⠟]{5}$/);
  expect(selectTabRecord(getGlobal()).notifications).toHaveLength(1);
});

// The photo has no sizes.
test('there is no notification about a copied picture before it has loaded', async () => {
  const { onClose } = await openMenu({ content: { photo: PHOTO } });
  await choose('Copy Image');
  expect(onClose).toHaveBeenCalled();
  // Gives a notification that comes late another chance to appear before the list is checked.
  await pageUpdated();
  expect(selectTabRecord(getGlobal()).notifications).toEqual([]);
});
