import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { updateManagement, updateManagementProgress } from '../../global/reducers';
import { selectChat, selectCurrentChat, selectIsSavingManagement } from '../../global/selectors';
import { ManagementProgress, ManagementScreens } from '../../shared/enums';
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
    loadPrivateLink: { chatId: string };
    resetManagementError: { chatId: string; tabId?: number };
  }
}

let lastCheckedUsername: string | undefined;

const NOT_CHECKED = { isUsernameAvailable: undefined, checkedUsername: undefined };

addActionHandler('checkPublicLink', async (global, actions, { username, tabId }) => {
  const chatId = selectCurrentChat(global, tabId)?.id;
  if (!chatId || selectIsSavingManagement(global, tabId)) return;

  lastCheckedUsername = username;
  setGlobal(updateManagement(global, chatId, NOT_CHECKED, tabId));
  const answer = await callApi('checkChatUsername', { username }).catch(() => undefined);
  // Answers can overtake each other.
  if (username !== lastCheckedUsername) return;
  if (!answer) {
    setGlobal(updateManagement(getGlobal(), chatId, { checkedUsername: username }, tabId));
    return;
  }

  const isUsernameAvailable = answer.result === true;
  const progress = isUsernameAvailable ? ManagementProgress.Complete : ManagementProgress.Error;
  const changes = { isUsernameAvailable, checkedUsername: username, error: answer.error };
  setGlobal(updateManagement(updateManagementProgress(getGlobal(), progress, tabId), chatId, changes, tabId));
  // Neither yes nor no: the name may be free, but not for this account.
  if (answer.result === undefined) actions.openLimitReachedModal({ limit: 'channelsPublic', tabId });
});

addActionHandler('updatePublicLink', async (global, _actions, { username, shouldDisableUsernames, tabId }) => {
  const chatId = selectCurrentChat(global, tabId)?.id;
  const chat = chatId && (await ensureSupergroup(chatId, tabId, ManagementScreens.ChatPrivacyType));
  if (!chat) return;

  await saveWithProgress(tabId, async () => {
    const isDone = await callApi('setChatUsername', { chat, username });
    if (shouldDisableUsernames) {
      // The name that was just given up would come back among those that are switched off.
      const usernames = chat.usernames?.filter(({ isEditable }) => !isEditable);
      await callApi('deactivateAllUsernames', { chat: { ...chat, usernames } });
    }
    setGlobal(updateManagement(getGlobal(), chat.id, { ...NOT_CHECKED, error: undefined }, tabId));
    return Boolean(isDone);
  });
});

addActionHandler('updatePrivateLink', async (global, _actions, payload) => {
  const chat = selectCurrentChat(global, payload?.tabId);
  if (chat && !(await callApi('updatePrivateLink', { chat }))) showUnexplainedRefusal(payload?.tabId);
});

addActionHandler('loadPrivateLink', (global, _actions, { chatId }) => {
  const chat = selectChat(global, chatId);
  if (chat) void callApi('fetchPrivateLink', { chat });
});

addActionHandler('resetManagementError', (global, _actions, { chatId, tabId }) =>
  updateManagement(global, chatId, { error: undefined }, tabId),
);
