/*
 * Removes a member through the API and then loads the chat's details anew. The order matters:
 * details requested before the removal is done could still include the member.
 */
import { callApi } from '../../../app/callApi';
import { addActionHandler } from '../..';
import { selectChat, selectUser } from '../../selectors';
import { loadFullChatInfo } from './fullChat';

export interface ChatMemberActions {
  /** Takes somebody out of a group or a channel. */
  deleteChatMember: { chatId: string; userId: string; tabId?: number };
}

addActionHandler('deleteChatMember', async (global, _actions, { chatId, userId }) => {
  const chat = selectChat(global, chatId);
  const user = selectUser(global, userId);
  if (!chat || !user) return;

  await callApi('deleteChatMember', chat, user);
  await loadFullChatInfo(chat);
});
