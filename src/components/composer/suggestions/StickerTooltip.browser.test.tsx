/*
 * Renders the tooltip with a plain sticker and one that has an effect, clicks both, and compares
 * the ids that were sent and the number of premium offers, once without premium and once with it.
 */
import { expect, test, vi } from 'vitest';
import { makeGlobal, makeSticker } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { addActionHandler, setGlobal } from '../../../global';
import StickerTooltip from './StickerTooltip';

const offerPremium = vi.fn();
// Replaces the modal by a counter, so that a refused sticker shows as one call.
addActionHandler('openPremiumModal', () => void offerPremium());

test.each([
  { isCurrentUserPremium: false, sent: ['plain'] },
  { isCurrentUserPremium: true, sent: ['plain', 'paid'] },
])('a suggested sticker that needs premium is only sent with it: $isCurrentUserPremium', async (row) => {
  await setUpTexts(false);
  setGlobal(makeGlobal({}));
  // The mock is shared by both rows, so calls from an earlier row would be counted again without
  // this.
  offerPremium.mockClear();
  const sent: string[] = [];
  const container = renderInPage(
    <StickerTooltip
      chatId="1"
      threadId={-1}
      isOpen
      stickers={[makeSticker({ id: 'plain' }), makeSticker({ id: 'paid', hasEffect: true })]}
      isCurrentUserPremium={row.isCurrentUserPremium}
      onStickerSelect={({ id }) => sent.push(id)}
      onClose={vi.fn()}
    />,
  );
  await pageUpdated();
  for (const button of container.querySelectorAll<HTMLElement>('.StickerButton')) button.click();
  expect(sent).toEqual(row.sent);
  expect(offerPremium).toHaveBeenCalledTimes(row.isCurrentUserPremium ? 0 : 1);
});
