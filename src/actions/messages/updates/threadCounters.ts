import type { AppActions } from '../../../global/actionPayloads';
import { getMessageReplyInfo, isChatSuperGroup } from '../../../global/helpers';
import { updateThreadInfoFromForward } from '../../../global/reducers';
import { selectChat, selectChatMessage, selectThreadByMessage } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import type { AppMessage } from '../../../shared/types';

/** Counts a comment at the channel post that it answers, as long as the thread of its own is not known. */
export function updateThreadOfRepliedPost(
  global: GlobalState,
  actions: AppActions,
  message: AppMessage,
  isDeleting = false,
): GlobalState {
  const { chatId, id: lastMessageId } = message;
  const { replyToMsgId: messageId, replyToPeerId = chatId } = getMessageReplyInfo(message) ?? {};
  const chat = selectChat(global, chatId);
  // Nowhere else do people comment on posts, and each answer to an old message would send a request.
  if (!messageId || replyToPeerId !== chatId || !chat || !isChatSuperGroup(chat)) return global;
  if (selectThreadByMessage(global, message)?.threadInfo) return global;

  const post = selectChatMessage(global, chatId, messageId);
  if (post) return updateThreadInfoFromForward(global, post, chatId, lastMessageId, isDeleting);
  actions.loadMessage({ chatId, messageId, threadUpdate: { lastMessageId, isDeleting } });
  return global;
}
