import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { isChatPublic } from '../../global/helpers';
import { updateManagement } from '../../global/reducers';
import { selectChat, selectCurrentChat, selectIsSavingManagement } from '../../global/selectors';
import { ManagementScreens } from '../../shared/enums';
import { ensureSupergroup } from '../chats/ensureSupergroup';
import { showUnexplainedRefusal } from '../chats/showRefusal';
import { saveWithProgress } from './saveWithProgress';

/** The address of the open group or channel. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Whether the name is free and can be taken. */
    checkPublicLink: { username: string; tabId?: number };
    /** An empty name makes the chat private. */
    updatePublicLink: { username: string; shouldDisableUsernames?: boolean; tabId?: number };
    /** Nobody can join by the old invite link any more. */
    updatePrivateLink: { tabId?: number } | undefined;
    /** Makes one only where there is none yet. */
    loadPrivateLink: { chatId: string; onRefused?: () => void };
    resetManagementError: { chatId: string; tabId?: number };
  }
}

let lastCheckedUsername: string | undefined;

const NOT_CHECKED = { isUsernameAvailable: undefined, checkedUsername: undefined };

addActionHandler('checkPublicLink', async (global, actions, { username, tabId }) => {
  const chat = selectCurrentChat(global, tabId);
  if (!chat || selectIsSavingManagement(global, tabId)) return;

  const chatId = chat.id;
  lastCheckedUsername = username;
  setGlobal(updateManagement(global, chatId, NOT_CHECKED, tabId));
  const publicChat = isChatPublic(chat) ? chat : undefined;
  const answer = await callApi('checkChatUsername', { username, publicChat }).catch(() => undefined);
  // Answers can overtake each other.
  if (username !== lastCheckedUsername) return;
  if (!answer) {
    setGlobal(updateManagement(getGlobal(), chatId, { checkedUsername: username }, tabId));
    return;
  }

  // A name may be saved meanwhile: its progress is left alone.
  const changes = { isUsernameAvailable: answer.result === true, checkedUsername: username, error: answer.error };
  setGlobal(updateManagement(getGlobal(), chatId, changes, tabId));
  // Neither yes nor no: the name may be free, but not for this account.
  if (answer.result === undefined) actions.openLimitReachedModal({ limit: 'channelsPublic', tabId });
});

addActionHandler('updatePublicLink', async (global, _actions, { username, shouldDisableUsernames, tabId }) => {
  const chatId = selectCurrentChat(global, tabId)?.id;
  const chat = chatId && (await ensureSupergroup(chatId, tabId, ManagementScreens.ChatPrivacyType));
  if (!chat) return;

  await saveWithProgress(tabId, async () => {
    const current = chat.usernames?.find(({ isEditable }) => isEditable)?.username ?? '';
    // A chat may have no name but those that it has bought, and servers refuse what is no change.
    let isDone = username === current || (await callApi('setChatUsername', { chat, username }));

    // With the name that was just given up among them, that would come back switched off.
    const boughtNames = chat.usernames?.filter(({ isEditable }) => !isEditable);
    if (isDone && shouldDisableUsernames && boughtNames?.some(({ isActive }) => isActive)) {
      isDone = await callApi('deactivateAllUsernames', { chat: { ...chat, usernames: boughtNames } });
    }
    setGlobal(updateManagement(getGlobal(), chat.id, { ...NOT_CHECKED, error: undefined }, tabId));
    return Boolean(isDone);
  });
});

addActionHandler('updatePrivateLink', async (global, _actions, payload) => {
  const chat = selectCurrentChat(global, payload?.tabId);
  if (chat && !(await callApi('updatePrivateLink', { chat }))) showUnexplainedRefusal(payload?.tabId);
});

addActionHandler('loadPrivateLink', async (global, _actions, { chatId, onRefused }) => {
  const chat = selectChat(global, chatId);
  if (chat && !(await callApi('fetchPrivateLink', { chat }))) onRefused?.();
});

addActionHandler('resetManagementError', (global, _actions, { chatId, tabId }) =>
  updateManagement(global, chatId, { error: undefined }, tabId),
);
