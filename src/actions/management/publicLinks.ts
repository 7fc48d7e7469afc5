import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { isChatPublic } from '../../global/helpers';
import { updateChatEntry, updateManagement } from '../../global/reducers';
import { selectChat, selectCurrentChat, selectIsSavingManagement } from '../../global/selectors';
import { ManagementScreens } from '../../shared/enums';
import { makeLatestRequests } from '../../shared/requests';
import type { AppChat } from '../../shared/types';
import { ensureSupergroup } from '../chats/ensureSupergroup';
import { replaceEditableName } from '../settings/usernames';
import { takeAnswer } from '../takeAnswer';
import { saveWithProgress } from './saveWithProgress';

/** The public address of the open group or channel. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Checks whether the username is valid and available. */
    checkPublicLink: { username: string; tabId?: number };
    /** An empty username makes the chat private. */
    updatePublicLink: { username: string; shouldDisableUsernames?: boolean; tabId?: number };
    /** Replaces the invite link. The old one no longer works. */
    updatePrivateLink: { tabId?: number } | undefined;
    /** Creates the invite link if there is none yet. */
    loadPrivateLink: { chatId: string; onRefused?: () => void };
    resetManagementError: { chatId: string; tabId?: number };
  }
}

const usernameChecks = makeLatestRequests();

const NOT_CHECKED = { isUsernameAvailable: undefined, checkedUsername: undefined };

addActionHandler('checkPublicLink', async (global, actions, { username, tabId }) => {
  const chat = selectCurrentChat(global, tabId);
  if (!chat || selectIsSavingManagement(global, tabId)) return;

  const chatId = chat.id;
  const isLatest = usernameChecks.begin();
  setGlobal(updateManagement(global, chatId, NOT_CHECKED, tabId));
  const publicChat = isChatPublic(chat) ? chat : undefined;
  const answer = await callApi('checkChatUsername', { username, publicChat }).catch(() => undefined);
  if (!isLatest()) return;
  if (!answer) {
    setGlobal(updateManagement(getGlobal(), chatId, { checkedUsername: username }, tabId));
    return;
  }

  // Doesn't change the saving progress, since a username may be saved at this moment.
  const changes = { isUsernameAvailable: answer.result === true, checkedUsername: username, error: answer.error };
  setGlobal(updateManagement(getGlobal(), chatId, changes, tabId));
  // The username is available, but the account has no public links left.
  if (answer.result === undefined) actions.openLimitReachedModal({ limit: 'channelsPublic', tabId });
});

addActionHandler('updatePublicLink', async (global, actions, { username, shouldDisableUsernames, tabId }) => {
  const chatId = selectCurrentChat(global, tabId)?.id;
  const chat = chatId && (await ensureSupergroup(chatId, tabId, ManagementScreens.ChatPrivacyType));
  if (!chat) return;

  let isDone: boolean | undefined;
  await saveWithProgress(tabId, async () => {
    const current = chat.usernames?.find(({ isEditable }) => isEditable)?.username ?? '';
    // The chat may only have purchased usernames. The server rejects requests without a change.
    isDone = username === current || (await saveUsername(chat, username));

    // Excludes the editable username that was just removed, which would otherwise return as inactive.
    const boughtNames = chat.usernames?.filter(({ isEditable }) => !isEditable);
    if (isDone && shouldDisableUsernames && boughtNames?.some(({ isActive }) => isActive)) {
      isDone = await takeAnswer(callApi('deactivateAllUsernames', { chat }), (current) =>
        updateChatEntry(current, chat.id, { usernames: boughtNames.map(({ username: name }) => ({ username: name })) }),
      );
    }
    setGlobal(updateManagement(getGlobal(), chat.id, { ...NOT_CHECKED, error: undefined }, tabId));
    return isDone;
  });
  // Somebody else may have taken the name. Otherwise, it can be sent again.
  if (username && !isDone) actions.checkPublicLink({ username, tabId });
});

function saveUsername(chat: AppChat, username: string) {
  return takeAnswer(callApi('setChatUsername', { chat, username }), (global) => {
    const usernames = replaceEditableName(selectChat(global, chat.id)?.usernames ?? [], username);
    return updateChatEntry(global, chat.id, { usernames: usernames.length ? usernames : undefined });
  });
}

addActionHandler('updatePrivateLink', async (global, _actions, payload) => {
  const chat = selectCurrentChat(global, payload?.tabId);
  if (chat) await callApi('updatePrivateLink', { chat });
});

addActionHandler('loadPrivateLink', async (global, _actions, { chatId, onRefused }) => {
  const chat = selectChat(global, chatId);
  if (chat && !(await callApi('fetchPrivateLink', { chat }))) onRefused?.();
});

addActionHandler('resetManagementError', (global, _actions, { chatId, tabId }) =>
  updateManagement(global, chatId, { error: undefined }, tabId),
);
