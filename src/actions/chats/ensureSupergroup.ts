import { callApi } from '../../app/callApi';
import { addGlobalListener, getActions, getGlobal, setGlobal } from '../../global';
import { isChatBasicGroup } from '../../global/helpers';
import { updateManagement } from '../../global/reducers';
import { selectChat, selectCurrentChat, selectIsChatOpen, selectManagement } from '../../global/selectors';
import type { ManagementScreens } from '../../shared/enums';
import type { AppChat } from '../../shared/types';
import { showRefusal } from './showRefusal';

/** By the id of the basic group, so that two changes at the same time create only one supergroup. */
const migrations = new Map<string, Promise<AppChat | undefined>>();

/**
 * For settings that basic groups don't support. Converts the group into a supergroup, which has another id. Returns
 * nothing if this fails. If the management screens are open, they continue with the new group, at `nextScreen`.
 */
export async function ensureSupergroup(
  chatId: string,
  tabId?: number,
  nextScreen?: ManagementScreens,
): Promise<AppChat | undefined> {
  const chat = selectChat(getGlobal(), chatId);
  if (!chat || !isChatBasicGroup(chat)) return chat;

  const migration = migrations.get(chatId) ?? migrate(chat, tabId, nextScreen);
  migrations.set(chatId, migration);
  try {
    return await migration;
  } finally {
    migrations.delete(chatId);
  }
}

/** The chat that is open in this window, unless it was already opened as the past of a supergroup. */
let openChatId: string | undefined;

// When somebody converts a group, everybody who has it open moves along.
addGlobalListener((global) => {
  const chat = selectCurrentChat(global);
  if (!chat?.migratedTo) {
    openChatId = chat?.id;
    return;
  }
  const { chatId } = chat.migratedTo;
  if (openChatId !== chat.id || migrations.has(chat.id) || !selectChat(global, chatId)) return;
  openChatId = undefined;
  getActions().openChat({ id: chatId, shouldReplaceLast: true });
});

async function migrate(chat: AppChat, tabId?: number, nextScreen?: ManagementScreens) {
  try {
    const supergroup = await callApi('migrateChat', chat);
    if (!supergroup) return undefined;
    getActions().loadFullChat({ chatId: supergroup.id, tabId });
    if (!selectIsChatOpen(getGlobal(), chat.id, tabId)) return supergroup;

    getActions().openChat({ id: supergroup.id, shouldReplaceLast: true, tabId });
    if (selectManagement(getGlobal(), chat.id, tabId)?.isActive) {
      const management = { isActive: true, formerChatId: chat.id, nextScreen };
      setGlobal(updateManagement(getGlobal(), supergroup.id, management, tabId));
    }
    return supergroup;
  } catch (error) {
    showRefusal((error as Error).message, tabId);
    return undefined;
  }
}
