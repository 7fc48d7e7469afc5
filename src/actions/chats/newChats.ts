/*
 * Joins chats by their id or by an invite link, and tells the user why if that didn't work. Both
 * handlers pass their errors to the same function, which separates a sent join request from a real
 * refusal.
 */
import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addActionHandler, getActions } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import { isChatChannel } from '../../global/helpers';
import { selectChat } from '../../global/selectors';
import { beginHiddenLookup } from './opening/pendingOpenings';
import { showRefusal } from './showRefusal';

/** Joining chats and creating private ones. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    joinChannel: { chatId: string; tabId?: number };
    /** Joins the chat of an invite link after the user has seen its preview. */
    acceptInviteConfirmation: { hash: string; isChannel?: boolean; tabId?: number };
  }
}

addActionHandler('joinChannel', async (global, _actions, { chatId, tabId }) => {
  const chat = selectChat(global, chatId);
  // The request needs the access hash, so nothing happens for a chat that is stored without one.
  if (!chat?.accessHash) return;

  try {
    await callApi('joinChannel', { channelId: chatId, accessHash: chat.accessHash });
  } catch (error) {
    tellWhyNotJoined(error as Error, isChatChannel(chat), tabId);
  }
});

addActionHandler('acceptInviteConfirmation', async (_global, actions, payload) => {
  const { hash, isChannel, tabId = readCurrentTabId() } = payload;
  const isWanted = beginHiddenLookup(tabId);
  try {
    const chat = await callApi('importChatInvite', { hash });
    // If the user has moved on in the meantime, they have still joined, but the chat doesn't open
    // by itself.
    if (chat && (await isWanted())) actions.openChat({ id: chat.id, tabId });
  } catch (error) {
    tellWhyNotJoined(error as Error, isChannel, tabId);
  }
});

function tellWhyNotJoined({ message }: Error, isChannel?: boolean, tabId?: number) {
  // This error means that an admin has to approve the user, so it isn't shown as a refusal.
  if (message !== 'INVITE_REQUEST_SENT') {
    showRefusal(message, tabId);
    return;
  }
  const key = isChannel ? 'RequestToJoinChannelSentDescription' : 'RequestToJoinGroupSentDescription';
  getActions().showNotification({ message: translate(key), tabId });
}
