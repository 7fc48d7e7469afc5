/*
 * Checks in a real browser that the pickers render only what is near the visible part, and that
 * the rest can still be reached by keyboard, by the bar or by the button for more stickers. Each
 * test fills the global state, renders a picker in a box of fixed size and then acts as a user
 * would. The box matters, since the expected numbers of cells depend on its size.
 */
import '../../../../styles/index.scss';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../../test/actions';
import { makeChat, makeCustomEmoji, makeGlobal, makeSticker } from '../../../../../test/makers';
import { renderInPage } from '../../../../../test/page';
import { setUpTexts } from '../../../../../test/texts';
import Vexel from '../../../../framework';
import { setGlobal } from '../../../../global';
import '../../../../actions/stickers/room';
import type { AppStickerSet } from '../../../../shared/types';
import EmojiPicker from '../emoji/EmojiPicker';
import CustomEmojiPicker from '../sets/CustomEmojiPicker';
import StickerPicker from '../sets/StickerPicker';

beforeEach(async () => {
  answerCalls();
  await setUpTexts(false);
});

const findButtons = (selector: string) => Array.from(document.querySelectorAll<HTMLElement>(selector));

test('the picker renders only the visible emoji, and all can be reached by keyboard', async () => {
  // The page is never idle in this test, so that nothing further down is rendered in advance.
  const idleRequests = vi.spyOn(window, 'requestIdleCallback').mockReturnValue(0);
  // One recent emoji gives the picker a section of its own above the others, so the duck is the
  // first cell.
  setGlobal(makeGlobal({ recentEmojis: ['duck'] }));
  const onSelect = vi.fn();
  renderInPage(
    <div style="width: 400px; height: 400px">
      <EmojiPicker onEmojiSelect={onSelect} />
    </div>,
  );
  await expect.element(page.getByTitle(':grinning:')).toBeVisible();
  // A loose upper limit: it shows that the list is cut to what is in sight without tying the test
  // to an exact number of rows.
  expect(findButtons('.EmojiButton').length).toBeLessThan(250);

  // The bar and the list are one stop of the Tab key each.
  await userEvent.keyboard('{Tab}{Tab}');
  expect(document.activeElement?.getAttribute('title')).toBe(':duck:');
  // The recent section has a single emoji, so the first step down has to cross into the next
  // section. Enter then checks that the key handler of the button reports both the character and
  // the id.
  await userEvent.keyboard('{ArrowDown}{ArrowRight}{ArrowDown}{Enter}');
  expect(onSelect.mock.calls).toEqual([['🙃', 'upside_down_face']]);

  // With idle work switched off, the last sections aren't rendered yet. The click therefore also
  // checks that choosing a cover renders the sections up to its own before scrolling.
  await page.getByRole('button', { name: 'Flags' }).click();
  await expect.element(page.getByTitle(':flag-ac:')).toBeInViewport();
  expect(page.getByTitle(':grinning:').query()).toBeNull();
  await expect.element(page.getByRole('button', { name: 'Flags' })).toHaveClass('activated');
  idleRequests.mockRestore();
});

test('a set that the user has not added shows three rows, and sets load when they are opened', async () => {
  // Without installedDate a set counts as not added, and without stickers it still has to be
  // loaded. Set 1 is of the first kind, sets 2 to 51 are of the second.
  const makeSet = (id: string, fields: Partial<AppStickerSet>): AppStickerSet => {
    return { id, accessHash: '1', title: `Set ${id}`, shortName: `set${id}`, count: 100, isEmoji: true, ...fields };
  };
  const stickers = Array.from({ length: 100 }, (_, index) => makeCustomEmoji({ id: `${index}` }));
  const sets = [
    makeSet('1', { stickers }),
    ...Array.from({ length: 50 }, (_, index) => makeSet(`${index + 2}`, { installedDate: 1 })),
  ];
  const global = makeGlobal();
  setGlobal({
    ...global,
    stickers: { ...global.stickers, setsById: Object.fromEntries(sets.map((set) => [set.id, set])) },
    customEmojis: { ...global.customEmojis, added: { setIds: sets.map(({ id }) => id) }, featuredIds: [] },
  });
  renderInPage(
    <div style="width: 400px; height: 400px">
      <CustomEmojiPicker firstSets={[]} onSelect={() => {}} />
    </div>,
  );

  // Three rows of 8 make 24 cells. The last one is taken by this button, so 23 stickers are shown
  // and 100 - 23 = 77 are left.
  const more = page.getByRole('button', { name: '+77' });
  await expect.element(more).toBeVisible();
  expect(findButtons('.StickerButton')).toHaveLength(23);
  // The Tab key first stops at the button that adds the set.
  await userEvent.keyboard('{Tab}{Tab}');
  expect((document.activeElement as HTMLElement).dataset.stickerId).toBe('0');
  await more.click();
  // No exact number here, as the opened set still renders only the cells near the visible part.
  await expect.poll(() => findButtons('.StickerButton').length).toBeGreaterThan(23);

  const requestedIds = () => getCalls('fetchStickers').map(([{ stickerSetInfo }]) => stickerSetInfo.id);
  // Opening the picker may request the sets near the top, but not all 50 that have no stickers
  // yet.
  expect(requestedIds().length).toBeLessThan(15);
  await page.getByRole('button', { name: 'Set 9' }).click();
  await expect.poll(requestedIds).toContain('9');
  // Going to set 9 must not load sets far below it.
  expect(requestedIds()).not.toContain('40');

  await page.getByRole('button', { name: 'Set 40' }).click();
  await expect.poll(requestedIds).toContain('40');
  const readTop = (selector: string) => document.querySelector(selector)!.getBoundingClientRect().top;
  // The section has to stop 8 px below the top of the list, which is the margin of half a rem at
  // 16 px per rem. Polling waits for the scroll animation to end.
  await expect.poll(() => readTop('[data-section-id="40"]') - readTop('.picker-list')).toBe(8);
});

// The set is found through the full info of the chat, as the user's own list of added sets is
// empty.
test('the stickers of a group leave room for those of the user', async () => {
  const chat = makeChat({ id: '-1001' });
  const stickers = Array.from({ length: 100 }, (_, index) => makeSticker({ id: `${index}` }));
  const set = { id: '1', accessHash: '1', title: 'Ducks', shortName: 'ducks', count: 100, stickers };
  const global = makeGlobal({ chats: [chat] });
  setGlobal({
    ...global,
    chats: { ...global.chats, fullInfoById: { [chat.id]: { stickerSet: set } } },
    stickers: { ...global.stickers, setsById: { 1: set }, added: { setIds: [] } },
  });
  renderInPage(
    <div style="width: 400px; height: 600px">
      <StickerPicker chatId={chat.id} canSendStickers onStickerSelect={() => {}} onBrowse={() => {}} />
    </div>,
  );
  // The pattern accepts +80 to +89, so between 11 and 20 of the 100 stickers are shown and the
  // rest stay behind the button.
  await expect.element(page.getByRole('button', { name: /^\+8\d$/ })).toBeVisible();
});
