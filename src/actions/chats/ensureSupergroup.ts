import { callApi } from '../../app/callApi';
import { getActions, getGlobal, setGlobal } from '../../global';
import { isChatBasicGroup } from '../../global/helpers';
import { updateManagement } from '../../global/reducers';
import { selectChat, selectCurrentMessageList, selectManagement } from '../../global/selectors';
import type { ManagementScreens } from '../../shared/enums';
import type { AppChat } from '../../shared/types';
import { showRefusal } from './showRefusal';

/**
 * For what a basic group can't do: it becomes a supergroup first, under another id. Gives nothing where that fails.
 * Whoever manages the group goes on with it, on the given screen.
 */
export async function ensureSupergroup(
  chatId: string,
  tabId?: number,
  nextScreen?: ManagementScreens,
): Promise<AppChat | undefined> {
  const chat = selectChat(getGlobal(), chatId);
  if (!chat || !isChatBasicGroup(chat)) return chat;

  try {
    const supergroup = await callApi('migrateChat', chat);
    if (!supergroup) return undefined;
    getActions().loadFullChat({ chatId: supergroup.id, tabId });
    if (selectCurrentMessageList(getGlobal(), tabId)?.chatId !== chatId) return supergroup;

    getActions().openChat({ id: supergroup.id, tabId });
    if (selectManagement(getGlobal(), chatId, tabId)?.isActive) {
      setGlobal(updateManagement(getGlobal(), supergroup.id, { isActive: true, nextScreen }, tabId));
    }
    return supergroup;
  } catch (error) {
    showRefusal((error as Error).message, tabId);
    return undefined;
  }
}
