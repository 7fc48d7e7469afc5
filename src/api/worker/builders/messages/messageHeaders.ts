/*
 * Builds the records that surround a message's content: where it was forwarded from, what it
 * replies to, which thread it opens, and the draft of a chat. Replies reuse the forward builder
 * for their origin and toAppMediaContent for their media, so a change in either shows up in quoted
 * messages too. Header kinds that have no record here give undefined.
 */
import type {
  AppDraft,
  AppForwardInfo,
  AppInputMessageReplyInfo,
  AppReplyInfo,
  AppThreadInfo,
} from '../../../../shared/types';
import { Api } from '../../../kordex';
import { REPLIES_CHAT_ID } from '../../constants';
import { peerIdOf, peerIdOfInputPeer, peerIdOfPeer } from '../../peerIds';
import { toAppFormattedText } from '../formattedText';
import { toAppName } from '../names';
import { toAppMediaContent } from './messageContent';

export function toAppForwardInfo(header: Api.MessageFwdHeader, isInOwnChat = false): AppForwardInfo {
  const { channelPost, savedFromPeer } = header;
  const senderUserId = header.fromId && peerIdOfPeer(header.fromId);
  const isChannelPost = channelPost !== undefined;
  // The place where the message was saved from takes precedence over its author for fromChatId.
  // With channelPost 9, a savedFromPeer and no savedFromMsgId, fromMessageId falls back to 9. In
  // the own chat a saved post isn't marked as linked, since savedFromPeer is set there by the
  // saving alone.
  return {
    date: header.date,
    isImported: header.imported,
    isChannelPost,
    channelPostId: channelPost,
    isLinkedChannelPost: isChannelPost && Boolean(savedFromPeer) && !isInOwnChat,
    fromChatId: savedFromPeer ? peerIdOfPeer(savedFromPeer) : senderUserId,
    fromMessageId: header.savedFromMsgId ?? channelPost,
    senderUserId,
    hiddenUserName: toAppName(header.fromName),
    postAuthorTitle: toAppName(header.postAuthor),
  };
}

export function toAppReplyInfo(header: Api.TypeMessageReplyHeader): AppReplyInfo | undefined {
  if (header instanceof Api.MessageReplyStoryHeader) {
    return { type: 'story', userId: peerIdOf(header.userId, 'user'), storyId: header.storyId };
  }
  if (!(header instanceof Api.MessageReplyHeader)) return undefined;

  const { replyToPeerId, replyFrom, replyMedia, quoteText } = header;
  return {
    type: 'message',
    replyToMsgId: header.replyToMsgId,
    replyToTopId: header.replyToTopId,
    isForumTopic: header.forumTopic,
    replyFrom: replyFrom && toAppForwardInfo(replyFrom),
    replyToPeerId: replyToPeerId && peerIdOfPeer(replyToPeerId),
    replyMedia: replyMedia && toAppMediaContent(replyMedia),
    isQuote: header.quote,
    quoteText: quoteText ? toAppFormattedText(quoteText, header.quoteEntities) : undefined,
  };
}

export function toAppThreadInfo(
  replies: Api.MessageReplies,
  messageId: number,
  chatId: string,
): AppThreadInfo | undefined {
  const { channelId, maxId, readMaxId, recentRepliers } = replies;
  const discussionChatId = channelId === undefined ? undefined : peerIdOf(channelId, 'channel');
  // Must come before the record is built: threads that point to this chat get no thread info at
  // all.
  if (discussionChatId === REPLIES_CHAT_ID) return undefined;

  // Spreading 0 or undefined adds nothing, so an id of 0 counts as unknown and its key is left
  // out. With maxId 9 and readMaxId 0 the record has the last message but no read position.
  const counters = {
    messagesCount: replies.replies,
    ...(maxId && { lastMessageId: maxId, lastCountedMessageId: maxId }),
    ...(readMaxId && { lastReadInboxMessageId: readMaxId }),
    ...(recentRepliers && { recentReplierIds: recentRepliers.map(peerIdOfPeer) }),
  };
  // Comments live in another chat, so chatId is the discussion and the post is kept as origin. For
  // replies in the same chat the message's own id serves as thread id.
  return replies.comments
    ? {
        ...counters,
        isCommentsInfo: true,
        chatId: discussionChatId,
        originChannelId: chatId,
        originMessageId: messageId,
      }
    : { ...counters, isCommentsInfo: false, chatId, threadId: messageId };
}

export function threadInfoOf(message: Api.TypeMessage): AppThreadInfo | undefined {
  return message instanceof Api.Message && message.replies
    ? toAppThreadInfo(message.replies, message.id, peerIdOfPeer(message.peerId))
    : undefined;
}

export function toAppDraft(draft: Api.TypeDraftMessage): AppDraft | undefined {
  if (draft instanceof Api.DraftMessageEmpty) return undefined;

  const { message, entities, replyTo, date } = draft;
  // Text and reply are independent, so either may be undefined. A reply to anything but a message,
  // such as a story, is left out.
  return {
    text: message ? toAppFormattedText(message, entities) : undefined,
    replyInfo: replyTo instanceof Api.InputReplyToMessage ? toDraftReplyInfo(replyTo) : undefined,
    date,
  };
}

function toDraftReplyInfo(replyTo: Api.InputReplyToMessage): AppInputMessageReplyInfo {
  const { replyToMsgId, topMsgId, replyToPeerId, quoteText, quoteEntities } = replyTo;
  return {
    type: 'message',
    replyToMsgId,
    replyToTopId: topMsgId,
    replyToPeerId: replyToPeerId && peerIdOfInputPeer(replyToPeerId),
    quoteText: quoteText ? toAppFormattedText(quoteText, quoteEntities) : undefined,
  };
}
