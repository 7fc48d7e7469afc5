/*
 * Removes a member on the server, and from the stored state only if the server agreed.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { removeChatMember } from '../../global/reducers';
import { selectChat, selectUser } from '../../global/selectors';
import { loadFullChatInfo } from './fullChat';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Removes a member from a group or channel. */
    deleteChatMember: { chatId: string; userId: string };
  }
}

addActionHandler('deleteChatMember', async (global, _actions, { chatId, userId }) => {
  const chat = selectChat(global, chatId);
  const user = selectUser(global, userId);
  if (!chat || !user) return;

  if (await callApi('deleteChatMember', chat, user)) setGlobal(removeChatMember(getGlobal(), chatId, userId));
  // This also runs after a falsy answer. The direct call avoids the debounce, where a load of
  // another chat could displace this one.
  await loadFullChatInfo(chat);
});
