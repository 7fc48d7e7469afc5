/*
 * Runs the Premium dialog in a real page with the real action that opens it, while the server's
 * answer is prepared. The tests follow the dialog through the history, a second opening and a late
 * change of the global state. Since rendering and closing take time, they poll for a result before
 * they go on.
 */
import { beforeEach, expect, test } from 'vitest';
import { answerCalls } from '../../../../test/actions';
import { makeCustomEmoji, makeGlobal, makeUser } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { addActionHandler, getActions, getGlobal, setGlobal, withGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import '../../../actions/premium/premiumModal';
import PremiumMainModal from './PremiumMainModal';

// These actions do nothing here, so the sticker set of a status never arrives.
addActionHandler('loadPremiumStickers', () => undefined);
addActionHandler('loadStickers', () => undefined);
addActionHandler('closeReactionPicker', () => undefined);

/**
 * Links the user's status with the emoji that a test adds later.
 */
const STATUS = { documentId: '5' };
/**
 * A dialog that is closing already counts as closed, although its state still exists.
 */
const PremiumWindow = withGlobal((global) => {
  const { premiumModal } = selectTabRecord(global);
  return { isOpen: Boolean(premiumModal?.isOpen && !premiumModal.isClosing) };
})(PremiumMainModal);

const find = (selector: string) => document.querySelector(`.PremiumMainModal ${selector}`);
const openWindow = async (reason?: Parameters<ReturnType<typeof getActions>['openPremiumModal']>[0]) => {
  getActions().openPremiumModal(reason);
  await expect.poll(() => find('[role="dialog"]')).toBeTruthy();
};

// Each fetch returns a new `promo` object, because the dialog recognizes a new opening by its
// identity.
beforeEach(async () => {
  await setUpTexts(false);
  const promo = { statusText: '', statusEntities: [], videoSections: [], videos: [], options: [] };
  answerCalls({ fetchPremiumPromo: async () => ({ promo: { ...promo }, users: [] }) });
  setGlobal({ ...makeGlobal({ users: [makeUser(), makeUser({ id: '2', emojiStatus: STATUS })] }), currentUserId: '1' });
  renderInPage(<PremiumWindow />);
});

test('the dialog starts with the requested feature, and Back leads to the offer', async () => {
  await openWindow({ initialSection: 'double_limits' });
  expect(find('.PremiumOffer')).toBeNull();
  // Going back earlier could close the dialog, as the feature page adds its own way back after the
  // dialog's.
  await expect.poll(() => window.history.state?.index).toBe(2);
  window.history.back();
  await expect.poll(() => find('.PremiumOffer')).toBeTruthy();

  getActions().closePremiumModal();
  await expect.poll(() => find('*')).toBeNull();
  // Back has stored an empty choice for the old `promo`. It must not hide the section requested
  // now.
  await openWindow({ initialSection: 'stories' });
  expect(find('.PremiumOffer')).toBeNull();
});

test('the dialog stays open if the emoji status loads late', async () => {
  await openWindow({ fromUserId: '2' });
  const { users, customEmojis, ...global } = getGlobal();
  // The emoji names a set that isn't loaded. At an opening this would delay the dialog, but here
  // it is already visible.
  const emoji = makeCustomEmoji({ id: STATUS.documentId, stickerSetInfo: { id: '9', accessHash: '1' } });
  setGlobal({
    ...global,
    users: { ...users, byId: { ...users.byId, 2: { ...users.byId[2], firstName: 'Bea' } } },
    customEmojis: { ...customEmojis, byId: { [emoji.id]: emoji } },
  });
  // The new name in the title proves that the changed state has been rendered. Only then does the
  // check of the class mean anything.
  await expect.poll(() => find('h2')?.textContent).toContain('Bea');
  expect([...document.querySelector('.PremiumMainModal')!.classList]).toContain('open');
});
