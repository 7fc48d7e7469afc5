/*
 * Tells the server what the user has read or seen, and fetches view counters and the readers of a
 * message. The marking functions don't report a refusal to their caller; where the page has to
 * change, they queue an update for it instead. Which request is used for marking messages depends
 * on the kind of peer, since channels have requests of their own.
 */
import { splitIntoChunks } from '../../../../shared/collections';
import { CHAT_MAIN_THREAD_ID, MAX_INT_32 } from '../../../../shared/constants';
import type { AppChat } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { type PeerReference, toInputChannel, toInputPeer } from '../../builders/input/inputPeers';
import { toAppThreadInfo } from '../../builders/messages/messageHeaders';
import { invokeRequest } from '../../client';
import { peerIdOf, peerKindOf } from '../../peerIds';
import { queueUpdate } from '../../updates/queue';
import { takePeers } from '../answeredPeers';
import { invokeUntilFinished } from '../unfinishedRequests';

/**
 * Longer lists of ids are split: 250 ids become three requests, with 100, 100 and 50 ids.
 */
const MAX_IDS_PER_REQUEST = 100;

/** Resolves to true as soon as the server has answered, even with an error. */
export async function markMessageListRead({
  chat,
  threadId,
  maxId = 0,
  isAskedFor = false,
}: {
  chat: AppChat;
  threadId: number;
  maxId?: number;
  isAskedFor?: boolean;
}): Promise<true> {
  // The cap keeps `maxId` within the 32-bit integer that the request can carry.
  const isDone = await invokeRequest(toReadRequest(chat, threadId, Math.min(maxId, MAX_INT_32)), { isAskedFor });
  // For the main thread, the chat is loaded again whatever the server answered. A topic is loaded
  // again only after a failure, and other threads queue nothing.
  if (threadId === CHAT_MAIN_THREAD_ID) queueUpdate({ '@type': 'requestChatUpdate', id: chat.id });
  // The page has already shown the topic as read, and loads it again.
  else if (!isDone && chat.isForum) queueUpdate({ '@type': 'updateTopic', chatId: chat.id, topicId: threadId });
  return true;
}

/**
 * Outside channels, `threadId` plays no part. In a channel, the main thread has its own request,
 * while another thread is read as the discussion below the message with the id `threadId`.
 */
function toReadRequest({ id, accessHash }: PeerReference, threadId: number, maxId: number) {
  const peer = toInputPeer({ id, accessHash });
  if (peerKindOf(id) !== 'channel') return new Api.messages.ReadHistory({ peer, maxId });
  return threadId === CHAT_MAIN_THREAD_ID
    ? new Api.channels.ReadHistory({ channel: toInputChannel({ id, accessHash }), maxId })
    : new Api.messages.ReadDiscussion({ peer, msgId: threadId, readMaxId: maxId });
}

/** Marks messages whose content has been seen or heard: mentions, voice messages and round videos. */
export async function markMessagesRead({ chat, messageIds: ids }: { chat: PeerReference; messageIds: number[] }) {
  // Each channel numbers its messages itself, while private chats and basic groups share one
  // numbering. That is why the second request and the second update below name no chat.
  const isChannel = peerKindOf(chat.id) === 'channel';
  await invokeRequest(
    isChannel
      ? new Api.channels.ReadMessageContents({ channel: toInputChannel(chat), id: ids })
      : new Api.messages.ReadMessageContents({ id: ids }),
    { shouldIgnoreErrors: true },
  );

  // The result of the request isn't looked at, so the page clears both flags even if the server
  // has refused.
  const messageUpdate = { hasUnreadMention: false, isMediaUnread: false };
  queueUpdate(
    isChannel
      ? { '@type': 'updateChannelMessages', channelId: chat.id, ids, messageUpdate }
      : { '@type': 'updateCommonBoxMessages', ids, messageUpdate },
  );
}

export function readAllMentions({ chat }: { chat: PeerReference }) {
  return readAll(chat, new Api.messages.ReadMentions({ peer: toInputPeer(chat) }));
}

export function readAllReactions({ chat }: { chat: PeerReference }) {
  return readAll(chat, new Api.messages.ReadReactions({ peer: toInputPeer(chat) }));
}

/** The page has already removed the counter. If the server refuses, it returns. */
async function readAll({ id }: PeerReference, request: Api.messages.ReadMentions | Api.messages.ReadReactions) {
  if (!(await invokeUntilFinished(request))) queueUpdate({ '@type': 'requestChatUpdate', id });
}

/** Returns the counters of all messages or `undefined`: the page would reset those that are missing. */
export async function fetchMessageViews({
  chat,
  ids,
  shouldIncrement,
}: {
  chat: PeerReference;
  ids: number[];
  shouldIncrement?: boolean;
}) {
  const peer = toInputPeer(chat);
  // `Promise.all` keeps the order of the chunks, whichever answer comes first. The lookup by index
  // below relies on this.
  const answers = await Promise.all(
    splitIntoChunks(ids, MAX_IDS_PER_REQUEST).map((id) =>
      invokeRequest(new Api.messages.GetMessagesViews({ peer, id, increment: shouldIncrement })),
    ),
  );
  if (!answers.every((answer) => answer !== undefined)) return undefined;

  const users = answers.flatMap((answer) => answer.users);
  const chats = answers.flatMap((answer) => answer.chats);
  const viewsInfo = answers
    .flatMap((answer) => answer.views)
    .map(({ views, forwards, replies }, index) => {
      // The counters come without ids, in the order in which they were asked for. With 150 ids,
      // the first counter of the second answer has the index 100 and belongs to `ids[100]`.
      const id = ids[index];
      return { id, views, forwards, threadInfo: replies && toAppThreadInfo(replies, id, chat.id) };
    });
  return { viewsInfo, ...takePeers({ users, chats }) };
}

/** Returns when each member has read the message, by user id. */
export async function fetchSeenBy({ chat, messageId }: { chat: PeerReference; messageId: number }) {
  const answer = await invokeRequest(
    new Api.messages.GetMessageReadParticipants({
      peer: toInputPeer(chat),
      msgId: messageId,
    }),
  );
  // A missing answer is passed on as it is, while an empty list gives an empty object, so the
  // caller can tell a failure from a message without readers.
  return answer && Object.fromEntries(answer.map(({ userId, date }) => [peerIdOf(userId, 'user'), date]));
}
