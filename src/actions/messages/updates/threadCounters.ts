import type { AppActions } from '../../../global/actionPayloads';
import { getMessageReplyInfo } from '../../../global/helpers';
import { updateThreadInfoFromForward } from '../../../global/reducers';
import { selectChatMessage, selectThreadByMessage } from '../../../global/selectors';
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
  const messageId = getMessageReplyInfo(message)?.replyToMsgId;
  if (!messageId || selectThreadByMessage(global, message)?.threadInfo) return global;

  const post = selectChatMessage(global, chatId, messageId);
  if (post) return updateThreadInfoFromForward(global, post, chatId, lastMessageId, isDeleting);
  actions.loadMessage({ chatId, messageId, threadUpdate: { lastMessageId, isDeleting } });
  return global;
}
