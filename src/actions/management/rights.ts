import { callApi } from '../../app/callApi';
import { addActionHandler } from '../../global';
import { changeAdminRights, changeMemberRights, updateChatEntry } from '../../global/reducers';
import { selectChat, selectUser } from '../../global/selectors';
import { ManagementScreens } from '../../shared/enums';
import type { AppChatAdminRights, AppChatBannedRights } from '../../shared/types';
import { ensureSupergroup } from '../chats/ensureSupergroup';
import { loadFullChatInfo } from '../chats/fullChat';
import { takeAnswer } from '../takeAnswer';
import { saveWithProgress } from './saveWithProgress';

/** Permissions of members and admins. The actions report their progress to the management screens. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Sets the restrictions for all members without individual ones. */
    updateChatDefaultBannedRights: { chatId: string; bannedRights: AppChatBannedRights; tabId?: number };
    /** Without any restriction, the member is free again, and a removed person can join again. */
    updateChatMemberBannedRights: {
      chatId: string;
      userId: string;
      bannedRights: AppChatBannedRights;
      tabId?: number;
    };
    /** Without any right, the person is no longer an admin. */
    updateChatAdmin: {
      chatId: string;
      userId: string;
      adminRights: AppChatAdminRights;
      customTitle?: string;
      tabId?: number;
    };
  }
}

addActionHandler('updateChatDefaultBannedRights', (global, actions, { chatId, bannedRights, tabId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;
  void saveWithProgress(tabId, async () => {
    const isDone = await takeAnswer(callApi('updateChatDefaultBannedRights', { chat, bannedRights }), (current) =>
      updateChatEntry(current, chatId, { defaultBannedRights: bannedRights }),
    );
    // Another device may have taken the change back in the same moment.
    if (isDone) actions.requestChatUpdate({ chatId });
    return isDone;
  });
});

addActionHandler('updateChatMemberBannedRights', (global, _actions, { chatId, userId, bannedRights, tabId }) => {
  const user = selectUser(global, userId);
  if (!user) return;
  void saveWithProgress(tabId, async () => {
    const chat = await ensureSupergroup(chatId, tabId, ManagementScreens.GroupPermissions);
    if (!chat) return false;
    const isDone = await takeAnswer(callApi('updateChatMemberBannedRights', { chat, user, bannedRights }), (current) =>
      changeMemberRights(current, chat.id, userId, bannedRights),
    );
    if (!isDone) return false;
    // The rights may have changed again in the same moment.
    const reload = loadFullChatInfo(chat);
    // The list of removed people shows who has removed them and when, which only the server knows.
    if (bannedRights.viewMessages) await reload;
    return true;
  });
});

addActionHandler('updateChatAdmin', (global, _actions, { chatId, userId, adminRights, customTitle, tabId }) => {
  const user = selectUser(global, userId);
  if (!user) return;
  void saveWithProgress(tabId, async () => {
    const chat = await ensureSupergroup(chatId, tabId, ManagementScreens.ChatAdministrators);
    if (!chat) return false;
    const isDone = await takeAnswer(callApi('updateChatAdmin', { chat, user, adminRights, customTitle }), (current) =>
      changeAdminRights(current, chat.id, userId, { adminRights, customTitle }),
    );
    if (isDone) await loadFullChatInfo(chat);
    return isDone;
  });
});
