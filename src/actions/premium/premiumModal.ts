/*
 * Opens and closes the window with the features of premium and the one for giving premium to
 * somebody. Both need the promo, which `loadPromo` requests and returns after adding its users to
 * the state; without it, neither window opens. The entries `premiumModal` and `giftPremiumModal`
 * belong to a tab.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { addUsers, writeTabState } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import type { PremiumTabState } from '../../global/types';
import { indexByKey } from '../../shared/collections';
import { beginWaiting } from '../ui/beginWaiting';
import { withWaitNotice } from '../ui/waitNotice';

/**
 * The part of the window's state that a caller may set. `promo` and `isOpen` are left out because
 * the handler supplies them.
 */
type PremiumReason = Pick<
  NonNullable<PremiumTabState['premiumModal']>,
  'initialSection' | 'fromUserId' | 'toUserId' | 'isGift' | 'monthsAmount' | 'isSuccess'
>;

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Shows the features of premium, with a text for the reason of opening. */
    openPremiumModal: (PremiumReason & { tabId?: number }) | undefined;
    /** Starts the closing animation. With `isClosed`, removes the window. */
    closePremiumModal: { isClosed?: boolean; tabId?: number } | undefined;
    openGiftPremiumModal: { forUserId: string; tabId?: number };
    closeGiftPremiumModal: { tabId?: number } | undefined;
  }
}

addActionHandler('openPremiumModal', async (_global, actions, payload) => {
  const { tabId, ...reason } = payload ?? {};
  actions.loadPremiumStickers();
  const promo = await loadPromo(tabId);
  if (!promo) return;

  // The entry is built anew, so an `isClosing` left from an interrupted closing animation
  // disappears.
  setGlobal(writeTabState(getGlobal(), { premiumModal: { promo, ...reason, isOpen: true } }, tabId));
  actions.closeReactionPicker({ tabId });
});

addActionHandler('closePremiumModal', (global, _actions, payload) => {
  const { isClosed, tabId } = payload ?? {};
  const premiumModal = selectTabRecord(global, tabId)?.premiumModal;
  if (!premiumModal) return undefined;
  // Closing takes two calls: the first sets `isClosing` while `isOpen` stays true, and the one
  // with `isClosed` sets both to false. The entry and its promo remain.
  const changes = isClosed ? { isOpen: false, isClosing: false } : { isClosing: true };
  return writeTabState(global, { premiumModal: { ...premiumModal, ...changes } }, tabId);
});

addActionHandler('openGiftPremiumModal', async (_global, _actions, { forUserId, tabId }) => {
  const promo = await loadPromo(tabId);
  if (!promo) return;

  // If there is no option for one month, both monthly fields below are undefined.
  const monthly = promo.options.find(({ months }) => months === 1);
  const giftPremiumModal = {
    isOpen: true,
    forUserId,
    monthlyCurrency: monthly?.currency,
    monthlyAmount: monthly && String(monthly.amount),
  };
  setGlobal(writeTabState(getGlobal(), { giftPremiumModal }, tabId));
});

addActionHandler('closeGiftPremiumModal', (global, _actions, payload) =>
  writeTabState(global, { giftPremiumModal: { isOpen: false } }, payload?.tabId),
);

async function loadPromo(tabId?: number) {
  const isWanted = beginWaiting(tabId);
  const answer = await withWaitNotice(callApi('fetchPremiumPromo'), tabId);
  // A failed request and an answer that is no longer wanted look the same to the callers: both
  // give undefined.
  if (!answer || !(await isWanted())) return undefined;
  setGlobal(addUsers(getGlobal(), indexByKey(answer.users, 'id')));
  return answer.promo;
}
