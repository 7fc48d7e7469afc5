/*
 * Finds the post whose thread a message belongs to and passes on the message's id, so that the
 * thread info of the post can follow new and deleted comments.
 */
import type { AppActions } from '../../../global/actionPayloads';
import { updateThreadInfoFromForward } from '../../../global/reducers';
import {
  selectChat,
  selectChatMessage,
  selectThreadByMessage,
  selectThreadIdFromMessage,
} from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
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
  // The id of a thread is also the id of the post that started it, so it serves to look up that
  // message.
  const messageId = selectThreadIdFromMessage(global, message);
  if (messageId === CHAT_MAIN_THREAD_ID || selectChat(global, chatId)?.isForum) return global;
  if (selectThreadByMessage(global, message)?.threadInfo) return global;

  const post = selectChatMessage(global, chatId, messageId);
  if (post) return updateThreadInfoFromForward(global, post, lastMessageId, isDeleting);
  // The post isn't loaded, so the change travels with the request and the state stays as it is for
  // now.
  actions.loadMessage({ chatId, messageId, threadUpdate: { lastMessageId, isDeleting } });
  return global;
}
