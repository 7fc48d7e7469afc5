import { dropFalsy } from '../../../../shared/collections';
import { CHAT_MAIN_THREAD_ID, MAX_INT_32, MESSAGE_DELETED } from '../../../../shared/constants';
import { Api } from '../../../kordex';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { threadInfoOf } from '../../builders/messages/messageHeaders';
import { invokeRequest } from '../../client';
import { readPts } from '../../updates/boxes';
import { checkChannelPts } from '../../updates/manager';
import { queueUpdate } from '../../updates/queue';
import { hasMessages, takeMessages } from './answers';
import { makeMessageRequest } from './messageRequest';

type HistoryPage = {
  offsetId?: number;
  addOffset?: number;
  limit?: number;
  offsetDate?: number;
  maxId?: number;
  minId?: number;
};

const UNREAD_LIMIT = 100;
const PINNED_LIMIT = 50;
const PRIVATE_CHANNEL_ERROR = 'CHANNEL_PRIVATE';

export async function fetchMessages({
  chat,
  threadId,
  offsetId,
  ...page
}: { chat: PeerReference; threadId: number } & HistoryPage) {
  const request = makeHistoryRequest(chat, threadId, {
    ...page,
    offsetId: offsetId && Math.min(offsetId, MAX_INT_32),
  });

  let answer: Api.messages.TypeMessages;
  try {
    answer = await invokeRequest(request, {
      shouldThrow: true,
      abortControllerChatId: chat.id,
      abortControllerThreadId: threadId,
    });
  } catch (error) {
    if ((error as Error).message === PRIVATE_CHANNEL_ERROR) {
      queueUpdate({ '@type': 'updateChat', id: chat.id, chat: { isRestricted: true } });
    }
    return undefined;
  }
  if (!hasMessages(answer)) return undefined;

  const history = takeMessages(answer);
  // The page may open a channel before the chat list has told where the channel's updates begin.
  if ('pts' in answer && !readPts(chat.id)) checkChannelPts(chat.id, answer.pts);
  return history;
}

function makeHistoryRequest(chat: PeerReference, threadId: number, page: HistoryPage) {
  const fields = { ...page, peer: toInputPeer(chat) };
  return threadId === CHAT_MAIN_THREAD_ID
    ? new Api.messages.GetHistory(fields)
    : new Api.messages.GetReplies({ ...fields, msgId: Number(threadId) });
}

export async function fetchMessage({ chat, messageId }: { chat: PeerReference; messageId: number }) {
  const answer = await invokeRequest(makeMessageRequest(chat, messageId), { abortControllerChatId: chat.id });
  if (!hasMessages(answer)) return undefined;

  const { messages, users } = takeMessages(answer);
  if ('pts' in answer) checkChannelPts(chat.id, answer.pts);
  if (answer.messages[0] instanceof Api.MessageEmpty) return MESSAGE_DELETED;
  return messages.length ? { message: messages[0], users } : undefined;
}

/** Loads the start of a thread: the comments on a channel's post, or the replies to a message of a group. */
export async function fetchDiscussionMessage({ chat, messageId }: { chat: PeerReference; messageId: number }) {
  const peer = toInputPeer(chat);
  const [discussion, start] = await Promise.all([
    invokeRequest(new Api.messages.GetDiscussionMessage({ peer, msgId: messageId }), {
      abortControllerChatId: chat.id,
      abortControllerThreadId: messageId,
    }),
    fetchMessages({ chat, threadId: messageId, offsetId: 1, addOffset: -1, limit: 1 }),
  ]);
  const lastMessage = discussion?.messages.at(-1);
  if (!discussion || !start || !lastMessage) return undefined;

  const { messages: topMessages, users, chats } = takeMessages(discussion);
  return {
    chats: [...chats, ...start.chats],
    users: [...users, ...start.users],
    messages: [...topMessages, ...start.messages],
    topMessages,
    unreadCount: discussion.unreadCount,
    threadId: lastMessage.id,
    lastReadInboxMessageId: discussion.readInboxMaxId,
    lastReadOutboxMessageId: discussion.readOutboxMaxId,
    lastMessageId: discussion.maxId,
    chatId: topMessages[0]?.chatId,
    firstMessageId: start.messages[0]?.id,
    threadInfoUpdates: dropFalsy(discussion.messages.map(threadInfoOf)),
  };
}

export async function fetchPinnedMessages({ chat, threadId }: { chat: PeerReference; threadId: number }) {
  const answer = await invokeRequest(
    new Api.messages.Search({
      peer: toInputPeer(chat),
      filter: new Api.InputMessagesFilterPinned(),
      q: '',
      limit: PINNED_LIMIT,
      topMsgId: threadId,
    }),
    { abortControllerChatId: chat.id, abortControllerThreadId: threadId },
  );
  return hasMessages(answer) ? takeMessages(answer) : undefined;
}

export async function fetchUnreadMentions({ chat, ...page }: { chat: PeerReference } & HistoryPage) {
  const peer = toInputPeer(chat);
  const answer = await invokeRequest(new Api.messages.GetUnreadMentions({ limit: UNREAD_LIMIT, ...page, peer }));
  return hasMessages(answer) ? takeMessages(answer) : undefined;
}

export async function fetchUnreadReactions({ chat, ...page }: { chat: PeerReference } & HistoryPage) {
  const peer = toInputPeer(chat);
  const answer = await invokeRequest(new Api.messages.GetUnreadReactions({ limit: UNREAD_LIMIT, ...page, peer }));
  if (!hasMessages(answer)) return undefined;
  return { ...takeMessages(answer), totalCount: 'count' in answer ? answer.count : answer.messages.length };
}

export async function findFirstMessageIdAfterDate({
  chat,
  threadId,
  timestamp,
}: {
  chat: PeerReference;
  threadId: number;
  timestamp: number;
}) {
  const page = { offsetDate: timestamp, addOffset: -1, limit: 1 };
  const answer = await invokeRequest(makeHistoryRequest(chat, threadId, page));
  return hasMessages(answer) ? answer.messages[0]?.id : undefined;
}
