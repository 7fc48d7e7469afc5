import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { changeAdminRights, changeMemberRights, updateChatEntry } from '../../global/reducers';
import { selectChat, selectUser } from '../../global/selectors';
import { ManagementScreens } from '../../shared/enums';
import type { AppChatAdminRights, AppChatBannedRights } from '../../shared/types';
import { ensureSupergroup } from '../chats/ensureSupergroup';
import { loadFullChatInfo } from '../chats/fullChat';
import { saveWithProgress } from './saveWithProgress';

/** Who may do what in a group or channel. Each tells the management screens how far it is. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** What members may not do unless they have rights of their own. */
    updateChatDefaultBannedRights: { chatId: string; bannedRights: AppChatBannedRights; tabId?: number };
    /** No rights at all lift the restrictions, and let somebody in again who was removed. */
    updateChatMemberBannedRights: {
      chatId: string;
      userId: string;
      bannedRights: AppChatBannedRights;
      tabId?: number;
    };
    /** No rights at all dismiss an administrator. */
    updateChatAdmin: {
      chatId: string;
      userId: string;
      adminRights: AppChatAdminRights;
      customTitle?: string;
      tabId?: number;
    };
  }
}

addActionHandler('updateChatDefaultBannedRights', (global, _actions, { chatId, bannedRights, tabId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;
  void saveWithProgress(tabId, async () => {
    if (!(await callApi('updateChatDefaultBannedRights', { chat, bannedRights }))) return false;
    setGlobal(updateChatEntry(getGlobal(), chatId, { defaultBannedRights: bannedRights }));
    return true;
  });
});

addActionHandler('updateChatMemberBannedRights', (global, _actions, { chatId, userId, bannedRights, tabId }) => {
  const user = selectUser(global, userId);
  if (!user) return;
  void saveWithProgress(tabId, async () => {
    const chat = await ensureSupergroup(chatId, tabId, ManagementScreens.GroupPermissions);
    if (!chat || !(await callApi('updateChatMemberBannedRights', { chat, user, bannedRights }))) return false;

    setGlobal(changeMemberRights(getGlobal(), chat.id, userId, bannedRights));
    // Only the server knows who has removed somebody, and when.
    if (bannedRights.viewMessages) await loadFullChatInfo(chat);
    return true;
  });
});

addActionHandler('updateChatAdmin', (global, _actions, { chatId, userId, adminRights, customTitle, tabId }) => {
  const user = selectUser(global, userId);
  if (!user) return;
  void saveWithProgress(tabId, async () => {
    const chat = await ensureSupergroup(chatId, tabId, ManagementScreens.ChatAdministrators);
    if (!chat || !(await callApi('updateChatAdmin', { chat, user, adminRights, customTitle }))) return false;

    await loadFullChatInfo(chat);
    setGlobal(changeAdminRights(getGlobal(), chat.id, userId, { adminRights, customTitle }));
    return true;
  });
});
