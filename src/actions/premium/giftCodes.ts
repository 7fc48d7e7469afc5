import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { addFoundPeers, writeTabState } from '../../global/reducers';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Shows what a gift link is worth. The message is the one that brought it. */
    checkGiftCode: { slug: string; message?: { chatId: string; messageId: number }; tabId?: number };
    applyGiftCode: { slug: string; tabId?: number };
    closeGiftCodeModal: { tabId?: number } | undefined;
  }
}

addActionHandler('checkGiftCode', async (_global, actions, { slug, message, tabId }) => {
  const answer = await callApi('checkGiftCode', { slug });
  if (!answer) {
    actions.showNotification({ message: translate('lng_gift_link_expired'), tabId });
    return;
  }
  const giftCodeModal = { slug, info: answer.code, message };
  setGlobal(writeTabState(addFoundPeers(getGlobal(), answer), { giftCodeModal }, tabId));
});

addActionHandler('applyGiftCode', async (_global, actions, { slug, tabId }) => {
  if (!(await callApi('applyGiftCode', { slug }))) return;
  actions.requestConfetti({ tabId });
  actions.closeGiftCodeModal({ tabId });
});

addActionHandler('closeGiftCodeModal', (global, _actions, payload) =>
  writeTabState(global, { giftCodeModal: undefined }, payload?.tabId),
);
