/*
 * Opens, fills and closes the window for boosting a channel, and spends the user's boosts there.
 * The window is the `boostModal` entry in the state of a tab: it first holds just a chat id, and
 * the status and the user's own boosts are merged in as answers arrive. Because the window can be
 * closed or replaced during a request, those merges go through `updateBoostModal`, which compares
 * the chat id first. Links enter through `processBoostParameters`, which finds the chat and hands
 * over to `openBoostModal` or `openChat`.
 */
import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { isChatChannel } from '../../global/helpers';
import { addFoundPeers, writeTabState } from '../../global/reducers';
import { selectChat, selectTabRecord } from '../../global/selectors';
import type { PremiumTabState } from '../../global/types';
import { toChannelId } from '../../shared/peerIds';
import { resolveChatByUsername } from '../chats/opening/lookups';
import { beginWaiting } from '../ui/beginWaiting';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    openBoostModal: { chatId: string; tabId?: number };
    closeBoostModal: { tabId?: number } | undefined;
    /** Assigns boosts of the user to the channel, even if another channel has them now. */
    applyBoost: { chatId: string; slots: number[]; tabId?: number };
    /** Opens the boosts of the channel in a link. Private channels are given by their id without prefix. */
    processBoostParameters: { usernameOrId: string; isPrivate?: boolean; tabId?: number };
  }
}

addActionHandler('openBoostModal', async (global, actions, { chatId, tabId }) => {
  const chat = selectChat(global, chatId);
  if (!chat || !isChatChannel(chat)) return;

  // Shows the window before the first request. The entry starts with nothing but the id, so no
  // status or `isApplying` of a channel shown earlier carries over.
  setGlobal(writeTabState(global, { boostModal: { chatId } }, tabId));
  const boostStatus = await callApi('fetchBoostsStatus', { chat });
  if (!boostStatus) {
    // A failed request for one channel must not close the window that meanwhile shows another.
    if (selectTabRecord(getGlobal(), tabId)?.boostModal?.chatId === chatId) actions.closeBoostModal({ tabId });
    return;
  }
  updateBoostModal(chatId, { boostStatus }, tabId);

  const answer = await callApi('fetchMyBoosts');
  if (!answer) return;
  // The state is read again after the wait, because writing the `global` from before the request
  // would undo changes made since.
  setGlobal(addFoundPeers(getGlobal(), answer));
  updateBoostModal(chatId, { myBoosts: answer.boosts }, tabId);
});

addActionHandler('closeBoostModal', (global, _actions, payload) =>
  writeTabState(global, { boostModal: undefined }, payload?.tabId),
);

addActionHandler('applyBoost', async (global, actions, { chatId, slots, tabId }) => {
  const chat = selectChat(global, chatId);
  // A double click would use another boost.
  if (!chat || selectTabRecord(global, tabId)?.boostModal?.isApplying) return;

  // Set before the first `await`, so that a second call already finds it.
  updateBoostModal(chatId, { isApplying: true }, tabId);
  const answer = await callApi('applyBoost', { slots, chat });
  if (answer) {
    setGlobal(addFoundPeers(getGlobal(), answer));
    updateBoostModal(chatId, { myBoosts: answer.boosts }, tabId);
    actions.requestConfetti({ tabId });
    const boostStatus = await callApi('fetchBoostsStatus', { chat });
    if (boostStatus) updateBoostModal(chatId, { boostStatus }, tabId);
  }
  // Runs after success and refusal alike. After success, the flag stays set until the status has
  // been requested again; if that request fails, the former status remains.
  updateBoostModal(chatId, { isApplying: false }, tabId);
});

addActionHandler('processBoostParameters', async (global, actions, { usernameOrId, isPrivate, tabId }) => {
  const isWanted = beginWaiting(tabId);
  // A private channel is looked up in the state without a request, so one that isn't there ends in
  // the notice below.
  const chat = isPrivate ? selectChat(global, toChannelId(usernameOrId)) : await resolveChatByUsername(usernameOrId);
  if (!chat) {
    actions.showNotification({ message: translate(isPrivate ? 'Chat does not exist' : 'User does not exist'), tabId });
    return;
  }
  if (!(await isWanted())) return;
  if (isChatChannel(chat)) actions.openBoostModal({ chatId: chat.id, tabId });
  else actions.openChat({ id: chat.id, tabId });
});

/** Late answers must not reopen the window, or change that of another channel. */
function updateBoostModal(
  chatId: string,
  changes: Partial<NonNullable<PremiumTabState['boostModal']>>,
  tabId: number | undefined,
) {
  const global = getGlobal();
  const boostModal = selectTabRecord(global, tabId)?.boostModal;
  if (boostModal?.chatId === chatId) {
    setGlobal(writeTabState(global, { boostModal: { ...boostModal, ...changes } }, tabId));
  }
}
