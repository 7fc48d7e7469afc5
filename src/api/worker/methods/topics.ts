/*
 * Loads, creates, changes and deletes the topics of a forum chat. Both loaders pass their topics
 * through takeTopics, which converts them and schedules the end of their mutes, and they add what
 * takeMessages makes of the same answer. Creation goes through sendNewMessage, since a topic
 * starts with a message, and deletion may take several requests through invokeUntilFinished.
 */
import { dropFalsy } from '../../../shared/collections';
import { GENERAL_TOPIC_ID, TOPICS_SLICE } from '../../../shared/constants';
import type { AppDraft } from '../../../shared/types';
import { Api } from '../../kordex';
import { toAppTopic } from '../builders/chats';
import { type PeerReference, toInputChannel, toInputPeer } from '../builders/input/inputPeers';
import { toAppDraft } from '../builders/messages/messageHeaders';
import { invokeRequest } from '../client';
import { randomLong } from '../randomIds';
import { scheduleTopicUnmute } from '../updates/converter';
import { takeMessages } from './messages/answers';
import { sendNewMessage } from './newMessages';
import { invokeUntilFinished } from './unfinishedRequests';

type TopicReference = { chat: PeerReference; topicId: number };

export async function fetchTopics({
  chat,
  query,
  offsetTopicId,
  offsetId,
  offsetDate,
  limit = TOPICS_SLICE,
}: {
  chat: PeerReference;
  query?: string;
  offsetTopicId?: number;
  offsetId?: number;
  offsetDate?: number;
  limit?: number;
}) {
  const channel = toInputChannel(chat);
  const answer = await invokeRequest(
    new Api.channels.GetForumTopics({ channel, limit, q: query, offsetTopic: offsetTopicId, offsetId, offsetDate }),
  );
  if (!answer) return undefined;

  const draftsById: Record<number, AppDraft> = {};
  const readInboxMessageIdByTopicId: Record<number, number> = {};
  for (const topic of answer.topics) {
    // Other kinds of entries in the list have no draft or read position to collect. They are
    // skipped here, but still go to takeTopics below.
    if (!(topic instanceof Api.ForumTopic)) continue;
    const draft = topic.draft && toAppDraft(topic.draft);
    // toAppDraft may give nothing, so a topic gets a key here just when there is a draft to show.
    if (draft) draftsById[topic.id] = draft;
    // A read position of 0 is left out as well, so a missing key covers both 0 and no value.
    if (topic.readInboxMaxId) readInboxMessageIdByTopicId[topic.id] = topic.readInboxMaxId;
  }

  return {
    topics: takeTopics(chat.id, answer.topics),
    ...takeMessages(answer),
    // The server's count doesn't include the general topic.
    count: answer.count + 1,
    shouldOrderByCreateDate: answer.orderByCreateDate,
    draftsById,
    readInboxMessageIdByTopicId,
  };
}

export async function fetchTopicById({ chat, topicId }: TopicReference) {
  const channel = toInputChannel(chat);
  const answer = await invokeRequest(new Api.channels.GetForumTopicsByID({ channel, topics: [topicId] }));
  // Without an answer, the empty list leaves `topic` undefined, the same as when the answer has no
  // topic that can be converted.
  const [topic] = answer ? takeTopics(chat.id, answer.topics) : [];
  // Messages are taken just when the topic was found. Callers get undefined both for a failed
  // request and for an unknown topic.
  return answer && topic && { topic, ...takeMessages(answer) };
}

function takeTopics(chatId: string, protocolTopics: Api.TypeForumTopic[]) {
  const topics = dropFalsy(protocolTopics.map(toAppTopic));
  // Every converted topic is passed on with its `muteUntil`, so loading topics has an effect
  // beyond the returned list. A loader that skipped this function would leave the ends of mutes
  // unscheduled.
  for (const { id, muteUntil } of topics) scheduleTopicUnmute(chatId, id, muteUntil);
  return topics;
}

/** Returns the id of the new topic, which is the id of its first message. */
export async function createTopic({
  chat,
  title,
  iconColor,
  iconEmojiId,
  sendAs,
}: {
  chat: PeerReference;
  title: string;
  iconColor?: number;
  iconEmojiId?: string;
  sendAs?: PeerReference;
}) {
  // The icon id is a decimal string in the app and a 64-bit integer in the protocol, so it is
  // converted, with undefined kept as it is. `randomId` is drawn anew for each call.
  return sendNewMessage(
    new Api.channels.CreateForumTopic({
      channel: toInputChannel(chat),
      title,
      iconColor,
      iconEmojiId: iconEmojiId === undefined ? undefined : BigInt(iconEmojiId),
      sendAs: sendAs && toInputPeer(sendAs),
      randomId: randomLong(),
    }),
  );
}

/** Changes a topic. Settings that are left out stay as they are. */
export async function editTopic({
  chat,
  topicId,
  title,
  iconEmojiId,
  isClosed,
  isHidden,
}: TopicReference & { title?: string; iconEmojiId?: string; isClosed?: boolean; isHidden?: boolean }) {
  // An icon for the general topic is dropped, while its other changes still go out. For other
  // topics, undefined alone means that the icon stays.
  const hasIcon = iconEmojiId !== undefined && topicId !== GENERAL_TOPIC_ID;
  return invokeRequest(
    new Api.channels.EditForumTopic({
      channel: toInputChannel(chat),
      topicId,
      title,
      iconEmojiId: hasIcon ? BigInt(iconEmojiId) : undefined,
      closed: isClosed,
      hidden: isHidden,
    }),
    { shouldReturnTrue: true },
  );
}

/**
 * Pins or unpins one topic and resolves to true on success.
 */
export async function togglePinnedTopic({ chat, topicId, isPinned }: TopicReference & { isPinned: boolean }) {
  const channel = toInputChannel(chat);
  return invokeRequest(new Api.channels.UpdatePinnedForumTopic({ channel, topicId, pinned: isPinned }), {
    shouldReturnTrue: true,
  });
}

export async function deleteTopic({ chat, topicId }: TopicReference) {
  const channel = toInputChannel(chat);
  // One request may remove just a part of a long topic, so it is repeated until the server reports
  // nothing left. The result is true, or undefined once a request fails.
  return invokeUntilFinished(new Api.channels.DeleteTopicHistory({ channel, topMsgId: topicId }));
}
