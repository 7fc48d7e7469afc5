/*
 * Finds out from the global state which message list is open and which picked stickers and GIFs it
 * accepts. A permission needs both the right to post in the chat and the right to send that kind
 * of media.
 */
import { getAllowedAttachmentOptions, getCanPostInChat } from '../../../global/helpers';
import {
  selectChat,
  selectCurrentMessageList,
  selectIsCommentsThread,
  selectIsCurrentUser,
  selectUserWasOnline,
} from '../../../global/selectors';
import type { GlobalState, MessageListEntry } from '../../../global/types';

/** The chat that receives what is picked outside of the composer, and what may be sent there. */
export type PickedTarget = {
  messageList?: MessageListEntry;
  canSendStickers: boolean;
  canSendGifs: boolean;
  canScheduleUntilOnline: boolean;
  isSavedMessages: boolean;
};

export function selectPickedTarget(global: GlobalState): PickedTarget {
  const messageList = selectCurrentMessageList(global);
  const { chatId = '', threadId, type } = messageList ?? {};
  const chat = selectChat(global, chatId);
  // A thread id is needed for comments, so without an open list this is false.
  const isComments = threadId !== undefined && selectIsCommentsThread(global, chatId, threadId);
  // The list of pinned messages accepts nothing, even in a chat where the user can post. The chat
  // is checked first, because it can be missing.
  const canPost = Boolean(chat && type !== 'pinned' && getCanPostInChat(chat, threadId, isComments));
  const { canSendStickers, canSendGifs } = getAllowedAttachmentOptions(chat);
  return {
    messageList,
    canSendStickers: canPost && canSendStickers,
    canSendGifs: canPost && canSendGifs,
    canScheduleUntilOnline: selectUserWasOnline(global, chatId),
    isSavedMessages: selectIsCurrentUser(global, chatId),
  };
}
