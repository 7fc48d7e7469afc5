/*
 * Shows the gift behind a code and redeems it. `checkGiftCode` requests the details and puts them
 * into the `giftCodeModal` entry of the tab, from which `applyGiftCode` reads whether a request is
 * already running. Changes during redeeming go through `updateModal`, which drops them if the
 * window has been closed or shows another code.
 */
import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { addFoundPeers, writeTabState } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import type { PremiumTabState } from '../../global/types';
import { beginWaiting } from '../ui/beginWaiting';
import { withWaitNotice } from '../ui/waitNotice';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Shows the gift of a link. `message` is the message that contains the link. */
    checkGiftCode: { slug: string; message?: { chatId: string; messageId: number }; tabId?: number };
    applyGiftCode: { slug: string; tabId?: number };
    closeGiftCodeModal: { tabId?: number } | undefined;
  }
}

addActionHandler('checkGiftCode', async (_global, actions, { slug, message, tabId }) => {
  const isWanted = beginWaiting(tabId);
  const answer = await withWaitNotice(callApi('checkGiftCode', { slug }), tabId);
  if (!answer) {
    actions.showNotification({ message: translate('lng_gift_link_expired'), tabId });
    return;
  }
  // The notice about a failed check comes before this question, so it appears even if the result
  // is no longer wanted.
  if (!(await isWanted())) return;
  const giftCodeModal = { slug, info: answer.code, message };
  setGlobal(writeTabState(addFoundPeers(getGlobal(), answer), { giftCodeModal }, tabId));
});

addActionHandler('applyGiftCode', async (global, actions, { slug, tabId }) => {
  // The second request of a double click would fail, because the code has been used.
  if (selectTabRecord(global, tabId)?.giftCodeModal?.isApplying) return;

  updateModal(slug, { isApplying: true }, tabId);
  // A refused code is checked again, so that the window can show its current state.
  const isApplied = await callApi('applyGiftCode', { slug });
  // Somebody else may have used the code a moment ago.
  const answer = isApplied ? undefined : await callApi('checkGiftCode', { slug });
  if (answer) setGlobal(addFoundPeers(getGlobal(), answer));
  // Spreading `undefined` adds nothing: after success, or if the second check fails too, the
  // former `info` stays.
  updateModal(slug, { isApplying: false, ...(answer && { info: answer.code }) }, tabId);
  // After a refusal, the window stays open and can be used again, since `isApplying` is false by
  // now.
  if (!isApplied) return;
  actions.requestConfetti({ tabId });
  actions.closeGiftCodeModal({ tabId });
});

addActionHandler('closeGiftCodeModal', (global, _actions, payload) =>
  writeTabState(global, { giftCodeModal: undefined }, payload?.tabId),
);

function updateModal(
  slug: string,
  changes: Partial<NonNullable<PremiumTabState['giftCodeModal']>>,
  tabId: number | undefined,
) {
  const global = getGlobal();
  const giftCodeModal = selectTabRecord(global, tabId)?.giftCodeModal;
  if (giftCodeModal?.slug !== slug) return;
  setGlobal(writeTabState(global, { giftCodeModal: { ...giftCodeModal, ...changes } }, tabId));
}
