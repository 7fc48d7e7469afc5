/*
 * Turns what the user writes into the protocol's request objects: entities of a text, replies to
 * messages or stories, and polls. Replies and polls use the same entity conversion as plain texts.
 * Users and chats arrive as bare ids, and their access hashes are looked up in the worker's store.
 * When a hash isn't found, the result is weaker or undefined, but no error is thrown, so callers
 * must expect undefined from toInputReplyTo.
 */
import type {
  AppFormattedText,
  AppInputReplyInfo,
  AppMessageEntity,
  AppPoll,
  AppPollSummary,
} from '../../../../shared/types';
import { Api } from '../../../kordex';
import { textToBytes } from '../../bytes';
import { findAccessHash } from '../../localDb';
import { toInputPeerFromStore, toInputUser } from './inputPeers';

export function toProtocolEntity(entity: AppMessageEntity): Api.TypeMessageEntity {
  const { offset, length } = entity;
  switch (entity.type) {
    // For these types, the app's name of the entity is also the name of the class in Api, and
    // offset and length are its only fields. A type with a further field needs a case of its own.
    case 'MessageEntityBold':
    case 'MessageEntityItalic':
    case 'MessageEntityUnderline':
    case 'MessageEntityStrike':
    case 'MessageEntityCode':
    case 'MessageEntityBlockquote':
    case 'MessageEntityUrl':
    case 'MessageEntityHashtag':
    case 'MessageEntitySpoiler':
      return new Api[entity.type]({ offset, length });
    case 'MessageEntityPre':
      return new Api.MessageEntityPre({ offset, length, language: entity.language ?? '' });
    case 'MessageEntityTextUrl':
      return new Api.MessageEntityTextUrl({ offset, length, url: entity.url });
    // Document ids have 64 bits, more than a number holds exactly, so the app keeps them as
    // strings.
    case 'MessageEntityCustomEmoji':
      return new Api.MessageEntityCustomEmoji({ offset, length, documentId: BigInt(entity.documentId) });
    // If the user's access hash is unknown, control leaves the switch and reaches the unknown
    // entity below. This case must stay last, or it would fall through into the next one.
    case 'MessageEntityMentionName': {
      const userId = toStoredInputUser(entity.userId);
      if (userId) return new Api.InputMessageEntityMentionName({ offset, length, userId });
    }
  }
  // The server finds mentions, commands and the like by itself.
  return new Api.MessageEntityUnknown({ offset, length });
}

/**
 * Unlike toInputUser, which turns a missing hash into 0, this gives undefined, so that callers can
 * choose a fallback.
 */
function toStoredInputUser(userId: string) {
  const accessHash = findAccessHash(userId);
  return accessHash ? toInputUser({ id: userId, accessHash }) : undefined;
}

export function toTextWithEntities({ text, entities = [] }: AppFormattedText) {
  return new Api.TextWithEntities({ text, entities: entities.map(toProtocolEntity) });
}

export function toInputReplyTo(reply: AppInputReplyInfo): Api.TypeInputReplyTo | undefined {
  if (reply.type === 'story') {
    const userId = toStoredInputUser(reply.userId);
    return userId && new Api.InputReplyToStory({ userId, storyId: reply.storyId });
  }

  const { replyToMsgId, replyToTopId: topMsgId, replyToPeerId: chatId, quoteText } = reply;
  const replyToPeerId = chatId ? toInputPeerFromStore(chatId) : undefined;
  // Without its chat, the id would name another message: one in the chat that the reply is sent to.
  if (chatId && !replyToPeerId) {
    // Inside a topic, the reply can still go to the topic's first message, which keeps it in the
    // right thread. With replyToTopId 2, both ids become 2. Without a topic, the message is sent
    // as no reply.
    return topMsgId ? new Api.InputReplyToMessage({ replyToMsgId: topMsgId, topMsgId }) : undefined;
  }
  return new Api.InputReplyToMessage({
    replyToMsgId,
    topMsgId,
    replyToPeerId,
    quoteText: quoteText?.text,
    quoteEntities: quoteText?.entities?.map(toProtocolEntity),
  });
}

/**
 * The results can lack a list of votes, and then correctAnswers is undefined, not empty. Options
 * are stored as text and must be turned back into the same bytes, both here and in toProtocolPoll,
 * because the bytes identify an answer.
 */
export function toInputMediaPoll({ id, summary, results }: AppPoll, shouldClose = false) {
  return new Api.InputMediaPoll({
    poll: toProtocolPoll(BigInt(id), summary, shouldClose),
    correctAnswers: results.results?.filter(({ isCorrect }) => isCorrect).map(({ option }) => textToBytes(option)),
    solution: results.solution,
    solutionEntities: results.solutionEntities?.map(toProtocolEntity),
  });
}

/**
 * The id is a parameter of its own because the summary is used without one. shouldClose can close
 * a poll but not reopen it: when false, the summary's own state is sent.
 */
export function toProtocolPoll(id: bigint, summary: AppPollSummary, shouldClose = false) {
  return new Api.Poll({
    id,
    publicVoters: summary.isPublic,
    question: summary.question,
    answers: summary.answers.map(({ text, option }) => new Api.PollAnswer({ text, option: textToBytes(option) })),
    quiz: summary.quiz,
    multipleChoice: summary.multipleChoice,
    closeDate: summary.closeDate,
    closePeriod: summary.closePeriod,
    closed: shouldClose || summary.closed,
  });
}
