/*
 * Loads a single message, the scheduled messages or the pinned messages of a chat and merges them
 * into the global. Each handler returns without a request if the chat isn't known. Otherwise it
 * gives `takeAnswer` the running call and a callback that computes the next global. The callbacks
 * work on the `current` global they are given, because the handler's own `global` dates from
 * before the request. The scheduled answer takes the most work, as it is combined with data that
 * only the client has.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler } from '../../global';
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
  if (!chat) return;
  await takeAnswer(callApi('fetchMessage', { chat, messageId }), (current, answer) => {
    // Has to come before the answer is taken apart, because this value carries no `message` or
    // `users`. Without a reply to correct, the global stays as it is.
    if (answer === MESSAGE_DELETED) {
      return replyOriginForId ? forgetRepliedMessage(current, chatId, replyOriginForId) : current;
    }
    const { message, users } = answer;
    const newGlobal = addUsers(updateChatMessage(current, chatId, messageId, message), indexByKey(users, 'id'));
    if (!threadUpdate) return newGlobal;
    const { lastMessageId, isDeleting } = threadUpdate;
    return updateThreadInfoFromForward(newGlobal, message, lastMessageId, isDeleting);
  });
});

/**
 * Removes the deleted message from the reply. The reply still
 * belongs to its thread, which is then only known by `replyToTopId`.
 */
function forgetRepliedMessage(global: GlobalState, chatId: string, replyId: number) {
  const reply = selectChatMessage(global, chatId, replyId);
  // The empty object covers both a reply that isn't stored and one without reply info. All three
  // values are then undefined, and so is `replyInfo`.
  const { replyToMsgId, replyToTopId, isForumTopic } = (reply && getMessageReplyInfo(reply)) ?? {};
  // A reply to 120 in thread 100 becomes a reply to 100. If both ids are 100, the deleted message
  // was the top of the thread itself, so nothing is left to point to.
  const replyInfo: AppMessageReplyInfo | undefined =
    replyToTopId && replyToTopId !== replyToMsgId
      ? { type: 'message', replyToMsgId: replyToTopId, isForumTopic }
      : undefined;
  return updateChatMessage(global, chatId, replyId, { replyInfo });
}

addActionHandler('loadScheduledHistory', async (global, _actions, { chatId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;
  await takeAnswer(callApi('fetchScheduledHistory', { chat }), (current, { messages }) =>
    storeScheduledHistory(current, chatId, messages),
  );
});

function storeScheduledHistory(global: GlobalState, chatId: string, answer: readonly AppMessage[]): GlobalState {
  const stored = selectChatScheduledMessages(global, chatId) ?? {};
  // The answer may still contain messages that are being deleted here. Without this filter they
  // would come back.
  const deletedIds = selectIdsToDelete(global, chatId, true);
  const waiting = answer.filter(({ id }) => !deletedIds.includes(id));
  const known = waiting.map((message): AppMessage => {
    const former = stored[message.id] as AppMessage | undefined;
    if (!former) return message;
    // Keeps the local id and the loaded media of messages that were sent from here.
    const { previousLocalId, content } = former;
    return { ...message, previousLocalId, content: keepMedia(global, content, message.content) };
  });
  // Adds unsent messages, which the server doesn't know.
  const messages = [...known, ...Object.values(stored).filter(isMessageLocal)];

  // Threads whose last scheduled message was sent get an empty list.
  const threads = Object.entries(global.messages.byChatId[chatId]?.threadsById ?? {});
  // Only threads that already have a list are entered here. If thread 5 had [7] and 7 is gone, it
  // ends with [] instead of keeping the old id. The keys of `threadsById` are strings, so they are
  // converted to match the numeric thread ids below.
  const idsByThread = new Map<number, number[]>(
    threads.flatMap(([id, { scheduledIds }]) => (scheduledIds ? [[Number(id), []]] : [])),
  );
  for (const message of messages) {
    const threadId = selectThreadIdFromMessage(global, message);
    idsByThread.set(threadId, [...(idsByThread.get(threadId) ?? []), message.id]);
  }
  // Has to follow the loop, since it overwrites what was collected for the main thread: that list
  // holds the scheduled messages of all threads. With 7 in thread 5 and 9 in the main thread, the
  // lists are [7] and [9, 7].
  idsByThread.set(CHAT_MAIN_THREAD_ID, sortIdsDesc(messages.map(({ id }) => id)));

  // The draft starts from a global that already has the new messages, so the lists and the
  // messages they refer to change in one step.
  const draft = new ThreadsDraft(replaceScheduledMessages(global, chatId, indexByKey(messages, 'id')));
  for (const [threadId, scheduledIds] of idsByThread) draft.merge(chatId, threadId, { scheduledIds });
  return draft.commit();
}

addActionHandler('loadPinnedMessages', async (global, _actions, { chatId, threadId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;
  await takeAnswer(callApi('fetchPinnedMessages', { chat, threadId }), (current, { messages, ...peers }) => {
    // The peers and messages go in before the pinned ids that refer to them. An empty answer leads
    // to an empty list of ids.
    const withMessages = addChatMessagesById(addFoundPeers(current, peers), chatId, indexByKey(messages, 'id'));
    const ids = messages.map(({ id }) => id);
    return replacePinnedIds(withMessages, chatId, threadId, ids);
  });
});
