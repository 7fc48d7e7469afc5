/*
 * Tests the symbol menu together with a real message input in the browser: where the focus goes,
 * where symbols are inserted, and which of them become recent. Host joins the button and the input
 * through useSymbolMenu, and the tests work with it by keyboard and mouse. They read the result
 * from the HTML signal and the global state, which is set anew before each test. The last test
 * checks the removal of one symbol from HTML by itself.
 */
import '../../../styles/index.scss';
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { makeCustomEmoji, makeGlobal } from '../../../../test/makers';
import { MESSAGE_INPUT_PROPS } from '../../../../test/messageInput';
import { renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel, { isMobileLayoutNow, type Signal, usePersistentRef, useSignalRef } from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import '../../../actions';
import '../../../actions/signedIn';
import '../../main/bundles';
import '../../main/bundles/extra';
import '../../common/symbols/room';
import type { AppStickerSet } from '../../../shared/types';
import { formattedTextFromHtml } from '../../../text/formattedTextFromHtml';
import SymbolMenuButton from '../../common/symbols/SymbolMenuButton';
import MessageInput from '../MessageInput';
import { useSymbolMenu } from './useSymbolMenu';
import { withoutLastSymbol } from './withoutLastSymbol';

/**
 * Host assigns its signal here when it renders, so that a test can read the text from outside. It
 * has to be rendered before readText is called.
 */
let getHtml: Signal<string>;

const Host = () => {
  const inputRef = usePersistentRef<HTMLDivElement>();
  const [getText, setText] = useSignalRef('');
  getHtml = getText;
  const { buttonProps, inputProps } = useSymbolMenu({
    inputRef,
    getHtml: getText,
    setHtml: setText,
    canUseCustomEmoji: false,
  });
  return (
    <div style="display: flex; align-items: end; height: 600px">
      <SymbolMenuButton {...buttonProps} chatId="1" isReady canSendPlainText />
      <MessageInput
        {...MESSAGE_INPUT_PROPS}
        {...inputProps}
        ref={inputRef}
        getHtml={getText}
        onUpdate={setText}
        onSend={() => {}}
      />
    </div>
  );
};

/**
 * Converts the HTML to text and entities, so that the tests needn't depend on the markup of an
 * emoji.
 */
const readText = () => formattedTextFromHtml(getHtml());

beforeEach(async () => {
  await page.viewport(1000, 800);
  // The layout follows the size of the window with a delay. Without waiting, a test could start in
  // the narrow layout that another one left behind.
  await expect.poll(isMobileLayoutNow).toBe(false);
  await setUpTexts(false);
  // The user has no premium emoji here, so 🦊 can be inserted, while 🐸, which isn't free, is
  // refused.
  const stickers = [
    makeCustomEmoji({ id: '7', emoji: '🦊' }),
    makeCustomEmoji({ id: '8', emoji: '🐸', isFree: false }),
  ];
  const set: AppStickerSet = {
    id: '5',
    accessHash: '1',
    title: 'Animals',
    shortName: 'animals',
    count: 2,
    installedDate: 1,
    isEmoji: true,
    stickers,
  };
  // The recent emoji come first in the menu, in this order. The tests rely on it: the duck gets
  // the focus, and one step to the right leads to the brain.
  const global = makeGlobal({ recentEmojis: ['duck', 'brain'] });
  setGlobal({
    ...global,
    stickers: { ...global.stickers, setsById: { 5: set } },
    customEmojis: { ...global.customEmojis, added: { setIds: ['5'] }, featuredIds: [] },
  });
});

test('emoji chosen by keyboard are inserted at the caret, which stays there until the menu closes', async () => {
  renderInPage(<Host />);
  await expect.poll(() => document.activeElement?.id).toBe('editable-message-text');
  // The arrow puts the caret between "a" and "b". Shift and Tab then lead back to the menu button,
  // and Enter opens the menu.
  await userEvent.keyboard('ab{ArrowLeft}{Shift>}{Tab}{/Shift}{Enter}');
  await expect.element(page.getByTitle(':brain:')).toBeVisible();
  await expect.poll(() => document.activeElement?.getAttribute('title')).toBe(':duck:');
  // The second emoji has to land after the first one, although the focus is in the menu and not in
  // the input.
  await userEvent.keyboard('{Enter}{ArrowRight}{Enter}');
  expect(readText().text).toBe('a🦆🧠b');

  // Removes the symbol before the caret, which is the brain, and not the "b" at the end of the
  // text.
  await page.getByRole('button', { name: 'Remove Symbol' }).click();
  expect(readText().text).toBe('a🦆b');
  // The order of the list stays the same while the menu is open.
  expect(getGlobal().recentEmojis).toEqual(['duck', 'brain']);

  // Closing the menu returns the focus to the input. The "c" lands between the duck and "b", which
  // shows that the caret was kept.
  await userEvent.keyboard('{Escape}c');
  expect(readText().text).toBe('a🦆cb');
  // The new order is stored after closing. The brain was chosen last, so it comes first, even
  // though it was removed from the text.
  await expect.poll(() => getGlobal().recentEmojis).toEqual(['brain', 'duck']);
});

test('Tab leads through the groups of the menu, and then back', async () => {
  const container = renderInPage(<Host />);
  // The emoji are still sliding out when the user is on the way back.
  container.style.setProperty('--slide-transition', '60s');
  await expect.poll(() => document.activeElement?.id).toBe('editable-message-text');
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}{Enter}');
  await expect.poll(() => document.activeElement?.getAttribute('title')).toBe(':duck:');

  // Leads from the emoji to the next group, and from there to the custom emoji.
  await userEvent.keyboard('{Tab}{ArrowRight}{Enter}');
  await expect.element(page.getByRole('button', { name: '🐸' })).toBeVisible();
  // Two steps back lead to the button of the set, and a third one leaves the menu for the input.
  await userEvent.keyboard('{Shift>}{Tab}{Tab}{/Shift}');
  expect(document.activeElement?.ariaLabel).toBe('Animals');
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}');
  await expect.poll(() => document.activeElement?.id).toBe('editable-message-text');
});

test('in a narrow window, the menu takes the focus as well, and gives it back', async () => {
  await page.viewport(375, 700);
  await expect.poll(isMobileLayoutNow).toBe(true);
  renderInPage(<Host />);
  await expect.poll(() => document.activeElement?.id).toBe('editable-message-text');
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}{Enter}');
  await expect.poll(() => document.activeElement?.getAttribute('title')).toBe(':duck:');
  // In the narrow layout, the focus returns to the button that opened the menu, not to the input.
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('button', { name: 'Choose emoji' })).toHaveFocus();
});

test('custom emoji that need premium are refused with a hint, and not added to the recent ones', async () => {
  const container = renderInPage(<Host />);
  await page.getByRole('button', { name: 'Choose emoji' }).click();
  await page.getByRole('button', { name: 'Custom Emoji' }).click();
  await page.getByRole('button', { name: '🐸' }).click();
  // The refused emoji leaves the input empty, and the hint appears as one notification.
  expect(getHtml()).toBe('');
  await expect.poll(() => Object.values(getGlobal().byTabId)[0].notifications.length).toBe(1);

  await page.getByRole('button', { name: '🦊' }).click();
  expect(readText()).toMatchObject({ text: '🦊', entities: [{ documentId: '7' }] });

  // Opening another chat removes the menu before it can close.
  renderInPage(<div />, container);
  // The free emoji is stored even though the menu was removed instead of closed. The refused one
  // must not appear next to it.
  await expect.poll(() => getGlobal().recentCustomEmojis).toContain('7');
  expect(getGlobal().recentCustomEmojis).not.toContain('8');
});

// A family of joined emoji counts as one character, and so do an image, a line break and a link
// that can't be edited. Elements that become empty go as well: without the "b", neither the bold
// nor the italic element remains.
test.each([
  ['', ''],
  ['ab', 'a'],
  ['a👨‍👩‍👧', 'a'],
  ['a<img alt="🧠">', 'a'],
  ['a<b><i>b</i></b>', 'a'],
  ['a<br>', 'a'],
  ['a<a contenteditable="false">Ada <b>Winter</b></a>', 'a'],
])('removing the last character of %j leaves %j', (html, rest) => {
  expect(withoutLastSymbol(html)).toBe(rest);
});
