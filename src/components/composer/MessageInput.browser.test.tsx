/*
 * Drives the editor with real keys and clicks in a browser, and checks the text signal, the focus,
 * the calls of `onSend` and the dispatched actions. Typing writes to the signal through
 * `onUpdate`, while tests can also set it from outside, as a draft would. The signal, the mocks
 * and the global state are shared by the tests and reset before each one. Formatted results are
 * compared as text with entities rather than as markup, so the tests don't depend on the exact
 * tags.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeGlobal } from '../../../test/makers';
import { MESSAGE_INPUT_PROPS } from '../../../test/messageInput';
import { pageUpdated, renderInPage } from '../../../test/page';
import { setUpTexts } from '../../../test/texts';
import '../../styles/index.scss';
import Vexel, { makeSignal, queueReflowTask, useState } from '../../framework';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { EDITABLE_INPUT_ID } from '../../shared/constants';
import { formattedTextFromHtml } from '../../text/formattedTextFromHtml';
import { formattedTextToEditorHtml } from '../common/formattedText/editorHtml';
import { SEARCH_TYPING } from '../ui/focus/searchTyping';
import Menu from '../ui/menus/Menu';
import MenuItem from '../ui/menus/MenuItem';
import MessageInput from './MessageInput';

const [getHtml, setHtml] = makeSignal('');
const onSend = vi.fn();
const dispatched = vi.fn();

// Both actions report to the same mock, so a test can compare their order in one list: `edit` for
// the last message, or the delta for a reply.
addActionHandler('editLastMessage', () => dispatched('edit'));
addActionHandler('replyToNextMessage', (_global, _actions, { targetIndexDelta }) => dispatched(targetIndexDelta));

beforeAll(() => setUpTexts(false));

beforeEach(() => {
  setGlobal(makeGlobal({}));
  setHtml('');
  vi.clearAllMocks();
});

/**
 * Given the container of an earlier call, it renders there again, so the mounted input gets new
 * props and keeps its element. The button and the text area come before the input in the page and
 * compete with it for the focus.
 */
async function show(props: Partial<Parameters<typeof MessageInput>[0]> = {}, container?: HTMLElement) {
  renderInPage(
    <main style="width: 600px; padding-top: 100px">
      <button type="button">Elsewhere</button>
      <textarea />
      <MessageInput {...MESSAGE_INPUT_PROPS} getHtml={getHtml} onUpdate={setHtml} onSend={onSend} {...props} />
    </main>,
    container,
  );
  await pageUpdated();
  return document.getElementById(EDITABLE_INPUT_ID)!;
}

function setSendKey(messageSendKeyCombo: 'enter' | 'ctrl-enter') {
  const global = getGlobal();
  const { settings } = global;
  setGlobal({ ...global, settings: { ...settings, byKey: { ...settings.byKey, messageSendKeyCombo } } });
}

/** Returns the text that would be sent. */
const readText = () => formattedTextFromHtml(getHtml());

/**
 * The toolbar doesn't open at once after a selection, so its class is polled.
 */
async function openFormatter() {
  await expect.poll(() => document.querySelector('.TextFormatter.open')).toBeTruthy();
}

async function press(label: string) {
  await userEvent.click(document.querySelector(`.TextFormatter [aria-label="${label}"]`)!);
  await pageUpdated();
}

// Each row holds the setting, the keys typed after "a", the expected number of sends and the
// remaining text. The text stays after sending because the mocked `onSend` doesn't clear the
// signal.
test.each([
  ['enter', '{Enter}', 1, 'a'],
  ['enter', '{Shift>}{Enter}{/Shift}b', 0, 'a\nb'],
  ['ctrl-enter', '{Enter}b{Enter}{Enter}c', 0, 'a\nb\n\nc'],
  ['ctrl-enter', '{Control>}{Enter}{/Control}', 1, 'a'],
] as const)('with the send key %j, the keys %s send or break lines', async (combo, keys, sendCount, text) => {
  setSendKey(combo);
  await show();
  await userEvent.keyboard(`a${keys}`);
  expect(onSend).toHaveBeenCalledTimes(sendCount);
  expect(readText().text).toBe(text);
});

test('arrow keys lead to earlier messages only from an empty input, and not from a caption', async () => {
  await show();
  await userEvent.keyboard('{ArrowUp}{Control>}{ArrowUp}{ArrowDown}{/Control}');
  // Plain ArrowUp edits, Ctrl+ArrowUp gives -1 and Ctrl+ArrowDown gives 1.
  expect(dispatched.mock.calls).toEqual([['edit'], [-1], [1]]);

  await userEvent.keyboard('a{ArrowUp}{Control>}{ArrowUp}{/Control}');
  // The text is emptied so that only the caption flag can hold the arrow keys back. The count of 3
  // below then covers both the filled input and the caption.
  setHtml('');
  await show({ isAttachmentModalInput: true });
  await userEvent.keyboard('{ArrowUp}{Control>}{ArrowUp}{/Control}');
  expect(dispatched).toHaveBeenCalledTimes(3);
});

test('typed letters go into the input, unless another field or control needs them', async () => {
  const input = await show({ canAutoFocus: false });
  const button = document.querySelector('button')!;
  await userEvent.keyboard('ab');
  expect(getHtml()).toBe('ab');

  button.focus();
  // Space presses a focused button and Shift+F10 opens a context menu, so neither counts as
  // typing. The letter "c" means nothing to a button and moves on to the input.
  await userEvent.keyboard(' {Shift>}{F10}{/Shift}');
  expect(document.activeElement).toBe(button);
  await userEvent.keyboard('c');
  expect(document.activeElement).toBe(input);

  document.querySelector('textarea')!.focus();
  await userEvent.keyboard('d');
  // The "d" went into the text area, so the signal still holds the earlier letters.
  expect(getHtml()).toBe('abc');
});

test('keys that a slider or a menu needs do not move the focus to the input', async () => {
  await show({ canAutoFocus: false });
  // Rendered beside the input, which stays mounted and could take these keys.
  const places = renderInPage(
    <>
      <div role="slider" tabIndex={0} aria-valuenow={1} />
      <Menu isOpen ariaLabel="More">
        <MenuItem>Copy</MenuItem>
      </Menu>
    </>,
  );
  await pageUpdated();
  for (const [selector, keys] of [
    ['[role="slider"]', '{ArrowLeft}{ArrowRight}{Home}{End}'],
    ['[role="menuitem"]', 'a{Home} '],
  ]) {
    const place = places.querySelector<HTMLElement>(selector)!;
    place.focus();
    await userEvent.keyboard(keys);
    expect(document.activeElement).toBe(place);
  }
  expect(getHtml()).toBe('');
});

// The focus is on a button inside the marked element, and the letters go to the search field there
// rather than to the message input.
test('letters typed in a list go on with its search', async () => {
  await show({ canAutoFocus: false });
  const page = renderInPage(
    <div {...SEARCH_TYPING}>
      <input type="text" />
      <button type="button">Ada</button>
    </div>,
  );
  page.querySelector('button')!.focus();
  await userEvent.keyboard('ben');
  expect(page.querySelector('input')!.value).toBe('ben');
  expect(getHtml()).toBe('');
});

test('a letter typed right after an item of a menu was chosen goes into the input', async () => {
  await show({ canAutoFocus: false });
  const ClosingMenu = () => {
    const [isOpen, setIsOpen] = useState(true);
    return (
      <Menu isOpen={isOpen} autoClose onClose={() => setIsOpen(false)}>
        <div role="menu">
          <MenuItem onClick={() => {}}>Reply</MenuItem>
        </div>
      </Menu>
    );
  };
  const place = renderInPage(<ClosingMenu />);
  await pageUpdated();
  place.querySelector<HTMLElement>('[role="menuitem"]')!.focus();
  // Both keys are sent without waiting for a page update, so the letter can arrive while the menu
  // is still closing.
  await userEvent.keyboard('{Enter}a');
  expect(getHtml()).toBe('a');
});

test('Tab leads to the first control while the input is out of reach, as during a selection', async () => {
  const input = await show({ canAutoFocus: false });
  // An inert element can't be focused, so Tab has to follow the normal order of the page, which
  // begins with the button.
  input.parentElement!.inert = true;
  await userEvent.keyboard('{Tab}');
  expect(document.activeElement).toBe(document.querySelector('button'));
});

test('the focus never jumps from another field to the input by itself', async () => {
  const input = await show({ canAutoFocus: false });
  // With nothing focused, Tab goes straight to the input, although two other controls precede it.
  await userEvent.keyboard('{Tab}');
  await pageUpdated();
  expect(document.activeElement).toBe(input);

  const field = document.querySelector('textarea')!;
  field.focus();
  // Allowing auto focus on the mounted input must not take the focus from a field in use.
  await show({ canAutoFocus: true }, input.closest('main')!.parentElement!);
  expect(document.activeElement).toBe(field);
  document.querySelector('button')!.focus();
  // From a focused control, Tab keeps its usual meaning and reaches the next one, the text area.
  await userEvent.keyboard('{Tab}');
  await pageUpdated();
  expect(document.activeElement).toBe(field);
});

test('a chat that opens in the middle of a word typed elsewhere leaves the focus there', async () => {
  const input = await show({ canAutoFocus: true });
  const page = input.closest('main')!.parentElement!;
  const field = document.querySelector('textarea')!;
  field.focus();
  await userEvent.keyboard('Clar');
  await show({ canAutoFocus: true, chatId: '77' }, page);
  expect(document.activeElement).toBe(field);
  // Enter ends the word, so the next change of chat may move the focus to the input.
  await userEvent.keyboard('a{Enter}');
  await show({ canAutoFocus: true, chatId: '78' }, page);
  expect(document.activeElement).toBe(input);
});

test('formats only apply to the selected text', async () => {
  await show();
  // Three steps to the left select "two", which starts at offset 4 and has length 3.
  await userEvent.keyboard('one two{Shift>}{ArrowLeft}{ArrowLeft}{ArrowLeft}{/Shift}');
  await openFormatter();
  await press('Italic text');
  await press('Bold text');
  expect(readText().entities?.map(({ type }) => type)).toEqual(['MessageEntityItalic', 'MessageEntityBold']);
  expect(document.querySelector('[aria-label="Monospace text"]')!.classList).toContain('disabled');

  // Pressing both again removes them, which leaves room for the spoiler alone. The text typed
  // afterwards must not extend it, so its length stays 3.
  await press('Italic text');
  await press('Bold text');
  await press('Spoiler text');
  await userEvent.keyboard(' three');
  expect(readText()).toEqual({
    text: 'one two three',
    entities: [{ type: 'MessageEntitySpoiler', offset: 4, length: 3 }],
  });

  await userEvent.keyboard('{Control>}a{/Control}');
  await openFormatter();
  await userEvent.keyboard('{Control>}p{/Control}');
  await pageUpdated();
  // Ctrl+P makes the whole text a spoiler. The one inside is absorbed, which leaves one entity
  // over all 13 characters instead of two.
  expect(readText().entities).toEqual([{ type: 'MessageEntitySpoiler', offset: 0, length: 13 }]);
});

test('the shortcuts for formats and links work before the toolbar opens', async () => {
  await show();
  // There is no wait for the toolbar here: Ctrl+S follows directly on Ctrl+A. The text typed next
  // is not struck through, so that entity keeps length 3.
  await userEvent.keyboard('one{Control>}as{/Control} two{Shift>}{ArrowLeft}{ArrowLeft}{ArrowLeft}{/Shift}');
  await userEvent.keyboard('{Control>}k{/Control}');
  await pageUpdated();
  await userEvent.keyboard('a.org{Enter}');
  await pageUpdated();
  expect(readText()).toEqual({
    text: 'one two',
    entities: [
      { type: 'MessageEntityStrike', offset: 0, length: 3 },
      { type: 'MessageEntityTextUrl', offset: 4, length: 3, url: 'https://a.org/' },
    ],
  });
});

test('removing a format keeps the emoji inside', async () => {
  // The emoji is an image whose character is only in `alt`, so it would be lost if the format were
  // removed by copying plain text.
  setHtml('<del>a <img class="emoji" alt="😀"></del>');
  await show();
  await userEvent.keyboard('{Control>}a{/Control}');
  await openFormatter();
  await press('Strikethrough text');
  expect(readText()).toEqual({ text: 'a 😀' });
});

test('the selected text can become a link', async () => {
  const input = await show();
  await userEvent.keyboard('here{Control>}a{/Control}');
  await openFormatter();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await userEvent.keyboard('{Control>}k{/Control}');
  // The formatter reacts to the released key with a delay.
  vi.runAllTimers();
  vi.useRealTimers();
  await pageUpdated();
  await userEvent.keyboard('a.org/50%25 ö"{Enter}');
  await pageUpdated();
  expect(document.activeElement).toBe(input);
  await userEvent.keyboard(' and there');
  // The typed `%25` stays as it is, while the space becomes `%20`, "ö" becomes `%C3%B6` and the
  // quotation mark becomes `%22`.
  const url = 'https://a.org/50%25%20%C3%B6%22';
  expect(readText()).toEqual({
    text: 'here and there',
    entities: [{ type: 'MessageEntityTextUrl', offset: 0, length: 4, url }],
  });
});

test('text typed after code is not code, unless it replaces the end of the code', async () => {
  const code = { type: 'MessageEntityCode', offset: 0, length: 3 } as const;
  setHtml(formattedTextToEditorHtml({ text: 'one', entities: [code] }));
  await show();
  await userEvent.keyboard(' b');
  expect(readText()).toEqual({ text: 'one b', entities: [code] });
  // The first two Backspaces delete "b" and the space, the third deletes the "e" of the code. The
  // caret is then inside shortened code, so "ce" continues it and the length becomes 4.
  await userEvent.keyboard('{Backspace}{Backspace}{Backspace}ce');
  expect(readText()).toEqual({ text: 'once', entities: [{ ...code, length: 4 }] });
});

test('deleting the whole text also removes its formats and lines', async () => {
  const input = await show();
  await userEvent.keyboard('{Control>}b{/Control}bold{Shift>}{Enter}{/Shift}{Control>}a{/Control}{Backspace}');
  expect(getHtml()).toBe('');
  await pageUpdated();
  expect(input.textContent).toBe('');
  // Bold was switched on before the deleted text was typed. Typing again shows that it doesn't
  // come back.
  await userEvent.keyboard('plain');
  expect(readText()).toEqual({ text: 'plain' });
});

test('the input grows with its lines up to a limit', async () => {
  await show({ isStoryInput: true });
  const scroller = document.querySelector<HTMLElement>('.input-scroller')!;
  const getHeight = () => Number.parseInt(scroller.style.height, 10);
  const emptyHeight = getHeight();

  setHtml('a<br>b');
  await pageUpdated();
  // An empty input already has the height of one line, so two lines add only one line height of 24
  // px.
  expect(getHeight()).toBe(emptyHeight + 24);
  expect(scroller.classList).not.toContain('overflown');

  // Twenty lines of 24 px would need far more than the 128 px allowed for a story input.
  setHtml('a<br>'.repeat(20));
  await pageUpdated();
  expect(getHeight()).toBe(128);
  expect(scroller.classList).toContain('overflown');
});

test('a long draft never takes more room than the limit, even before its height is known', async () => {
  setHtml('a<br>'.repeat(60));
  // The measurement is queued before the input is rendered, to catch an early height rather than
  // the settled one. It reads the laid-out size, since the style may not be set yet.
  const height = new Promise<number>((resolve) => {
    queueReflowTask(() => {
      resolve(document.querySelector<HTMLElement>('.input-scroller')!.offsetHeight);
      return undefined;
    });
  });
  await show({ isStoryInput: true });
  expect(await height).toBe(128);
});
