import type { AppActions } from '../../../global/actionPayloads';
import { getMessageReplyInfo, isChatSuperGroup } from '../../../global/helpers';
import { updateThreadInfoFromForward } from '../../../global/reducers';
import { selectChat, selectChatMessage, selectThreadByMessage } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import type { AppMessage } from '../../../shared/types';

/**
 * Updates the comment counter of the post to which the message replies, if the thread of the message isn't known yet.
 */
export function updateThreadOfRepliedPost(
  global: GlobalState,
  actions: AppActions,
  message: AppMessage,
  isDeleting = false,
): GlobalState {
  const { chatId, id: lastMessageId } = message;
  const { replyToMsgId: messageId, replyToPeerId = chatId } = getMessageReplyInfo(message) ?? {};
  const chat = selectChat(global, chatId);
  // Posts only have comments in supergroups. In other chats, each reply to an old message would cause a request.
  if (!messageId || replyToPeerId !== chatId || !chat || !isChatSuperGroup(chat)) return global;
  if (selectThreadByMessage(global, message)?.threadInfo) return global;

  const post = selectChatMessage(global, chatId, messageId);
  if (post) return updateThreadInfoFromForward(global, post, chatId, lastMessageId, isDeleting);
  actions.loadMessage({ chatId, messageId, threadUpdate: { lastMessageId, isDeleting } });
  return global;
}
