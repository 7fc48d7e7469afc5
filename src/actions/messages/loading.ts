import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { getMessageReplyInfo, isMessageLocal, sortIdsDesc } from '../../global/helpers';
import {
  addChatMessagesById,
  addFoundPeers,
  addUsers,
  replacePinnedIds,
  replaceScheduledMessages,
  ThreadsDraft,
  updateChatMessage,
  updateThreadInfoFromForward,
} from '../../global/reducers';
import {
  selectChat,
  selectChatMessage,
  selectChatScheduledMessages,
  selectIdsToDelete,
  selectThreadIdFromMessage,
} from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { indexByKey } from '../../shared/collections';
import { CHAT_MAIN_THREAD_ID, MESSAGE_DELETED } from '../../shared/constants';
import type { AppMessage, AppMessageReplyInfo } from '../../shared/types';
import { takeAnswer } from '../takeAnswer';
import { keepMedia } from './updates/mergeMessage';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadMessage: {
      chatId: string;
      messageId: number;
      /** The id of a reply to this message. If the message was deleted, the reply is shown without it. */
      replyOriginForId?: number;
      /** A change of the message's thread that arrived before the message was loaded. */
      threadUpdate?: { lastMessageId?: number; isDeleting?: boolean };
    };
    loadScheduledHistory: { chatId: string };
    loadPinnedMessages: { chatId: string; threadId: number };
  }
}

addActionHandler('loadMessage', async (global, _actions, { chatId, messageId, replyOriginForId, threadUpdate }) => {
  const chat = selectChat(global, chatId);
  const result = chat && (await callApi('fetchMessage', { chat, messageId }));
  if (!result) return;

  if (result === MESSAGE_DELETED) {
    if (replyOriginForId) setGlobal(forgetRepliedMessage(getGlobal(), chatId, replyOriginForId));
    return;
  }

  const { message, users } = result;
  let newGlobal = addUsers(updateChatMessage(getGlobal(), chatId, messageId, message), indexByKey(users, 'id'));
  if (threadUpdate) {
    const { lastMessageId, isDeleting } = threadUpdate;
    newGlobal = updateThreadInfoFromForward(newGlobal, message, chatId, lastMessageId, isDeleting);
  }
  setGlobal(newGlobal);
});

/**
 * Removes the deleted message from the reply. The reply still
 * belongs to its thread, which is then only known by `replyToTopId`.
 */
function forgetRepliedMessage(global: GlobalState, chatId: string, replyId: number) {
  const reply = selectChatMessage(global, chatId, replyId);
  const { replyToMsgId, replyToTopId, isForumTopic } = (reply && getMessageReplyInfo(reply)) ?? {};
  const replyInfo: AppMessageReplyInfo | undefined =
    replyToTopId && replyToTopId !== replyToMsgId
      ? { type: 'message', replyToMsgId: replyToTopId, isForumTopic }
      : undefined;
  return updateChatMessage(global, chatId, replyId, { replyInfo });
}

addActionHandler('loadScheduledHistory', async (global, _actions, { chatId }) => {
  const chat = selectChat(global, chatId);
  const result = chat && (await callApi('fetchScheduledHistory', { chat }));
  if (!result) return;

  const newGlobal = getGlobal();
  const stored = selectChatScheduledMessages(newGlobal, chatId) ?? {};
  const deletedIds = selectIdsToDelete(newGlobal, chatId, true);
  const waiting = result.messages.filter(({ id }) => !deletedIds.includes(id));
  const known = waiting.map((message): AppMessage => {
    const former = stored[message.id] as AppMessage | undefined;
    if (!former) return message;
    // Keeps the local id and the loaded media of messages that were sent from here.
    const { previousLocalId, content } = former;
    return { ...message, previousLocalId, content: keepMedia(newGlobal, content, message.content) };
  });
  // Adds unsent messages, which the server doesn't know.
  const messages = [...known, ...Object.values(stored).filter(isMessageLocal)];

  // Threads whose last scheduled message was sent get an empty list.
  const threads = Object.entries(newGlobal.messages.byChatId[chatId]?.threadsById ?? {});
  const idsByThread = new Map<number, number[]>(
    threads.flatMap(([id, { scheduledIds }]) => (scheduledIds ? [[Number(id), []]] : [])),
  );
  for (const message of messages) {
    const threadId = selectThreadIdFromMessage(newGlobal, message);
    idsByThread.set(threadId, [...(idsByThread.get(threadId) ?? []), message.id]);
  }
  idsByThread.set(CHAT_MAIN_THREAD_ID, sortIdsDesc(messages.map(({ id }) => id)));

  const draft = new ThreadsDraft(replaceScheduledMessages(newGlobal, chatId, indexByKey(messages, 'id')));
  for (const [threadId, scheduledIds] of idsByThread) draft.merge(chatId, threadId, { scheduledIds });
  setGlobal(draft.commit());
});

addActionHandler('loadPinnedMessages', async (global, _actions, { chatId, threadId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;
  await takeAnswer(callApi('fetchPinnedMessages', { chat, threadId }), (current, { messages, ...peers }) => {
    const withMessages = addChatMessagesById(addFoundPeers(current, peers), chatId, indexByKey(messages, 'id'));
    const ids = messages.map(({ id }) => id);
    return replacePinnedIds(withMessages, chatId, threadId, ids);
  });
});
