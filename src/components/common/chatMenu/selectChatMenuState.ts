/*
 * Gathers what the menu needs to know about one chat from the global state. An unknown chat gives
 * an empty object, which can still be destructured. The pinned state is looked up in the archive
 * or in the main list, depending on where the chat is.
 */
import { getIsChatMuted, isChatArchived } from '../../../global/helpers';
import { selectChat, selectIsChatPinned, selectNotifyExceptions, selectUser } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { ALL_FOLDER_ID, ARCHIVED_FOLDER_ID } from '../../../shared/constants';

/** Selects the data for the context menu of a chat. */
export function selectChatMenuState(global: GlobalState, chatId: string) {
  const chat = selectChat(global, chatId);
  if (!chat) return {};
  // `canChangeFolder` needs at least two folder ids. One id or a missing list gives `false`.
  return {
    chat,
    user: selectUser(global, chatId),
    isPinned: selectIsChatPinned(global, chatId, isChatArchived(chat) ? ARCHIVED_FOLDER_ID : ALL_FOLDER_ID),
    isMuted: getIsChatMuted(chat, global.settings.byKey, selectNotifyExceptions(global)),
    canChangeFolder: (global.chatFolders.orderedIds?.length ?? 0) > 1,
  };
}
