/*
 * Checks in a real browser page that the item loads the sets of a message's custom emoji, counts
 * them and opens them together. The sets reach the state through the imported sticker actions and
 * a faked fetchStickers.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { answerCalls } from '../../../../../test/actions';
import { makeGlobal, makeMessage } from '../../../../../test/makers';
import { renderInPage } from '../../../../../test/page';
import { setUpTexts } from '../../../../../test/texts';
import '../../../../actions/stickers/sets';
import Vexel from '../../../../framework';
import { getGlobal, setGlobal } from '../../../../global';
import { selectTabRecord } from '../../../../global/selectors';
import type { AppMessageEntity, AppSticker, AppStickerSet } from '../../../../shared/types';
import EmojiSetsMenuItem from './EmojiSetsMenuItem';

test('the item opens all sets that the custom emoji of a message belong to', async () => {
  await setUpTexts(false);
  // Answers with a set built from the requested id, so '5' becomes "Set 5" with the short name
  // "set5".
  answerCalls({
    fetchStickers: ({ stickerSetInfo: { id } }) => ({
      set: { id, title: `Set ${id}`, shortName: `set${id}`, count: 0 } as AppStickerSet,
      stickers: [],
      packs: {},
    }),
  });
  // Two emoji from two different sets, which is the smallest case that takes the path for several
  // sets.
  const byId = Object.fromEntries(
    ['5', '6'].map((id) => [`emoji${id}`, { id: `emoji${id}`, stickerSetInfo: { id } } as AppSticker]),
  );
  // Each entity covers one letter of 'ab', at offsets 0 and 1.
  const entities = Object.keys(byId).map(
    (documentId, index) =>
      ({ type: 'MessageEntityCustomEmoji', documentId, offset: index, length: 1 }) as AppMessageEntity,
  );
  setGlobal(makeGlobal({ customEmojis: { ...getGlobal().customEmojis, byId } }));

  const onClose = vi.fn();
  const message = makeMessage({ content: { text: { text: 'ab', entities } } });
  const page = renderInPage(<EmojiSetsMenuItem message={message} onClose={onClose} />);
  // Polled, since the text replaces the placeholders only when both sets have arrived.
  await expect.poll(() => page.textContent).toBe('This message has emoji from 2 packs');

  await userEvent.click(page.querySelector('.MenuItem')!);
  expect(selectTabRecord(getGlobal()).openedCustomEmojiSetIds).toEqual(['5', '6']);
  expect(onClose).toHaveBeenCalled();
});
