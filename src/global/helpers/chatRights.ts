/*
 * Decides what the current user may do in a chat, from the user's admin rights, the user's own
 * restrictions and the restrictions for everybody in the chat. Own restrictions are read through
 * `getCurrentRestrictions`, so that one whose time is over has no effect. The checks for posting,
 * attachments and topics build on these basic ones, and two functions return the text that
 * explains why writing isn't possible.
 */
import { CHAT_MAIN_THREAD_ID, GENERAL_TOPIC_ID, NON_BOT_SERVICE_USER_ID } from '../../shared/constants';
import { formatDateToString, formatTime } from '../../shared/formats/dateFormats';
import { isUserId } from '../../shared/peerIds';
import { serverNowSeconds } from '../../shared/serverTime';
import type { TranslateFunction } from '../../shared/translateFunction';
import type { AppChat, AppChatAdminRights, AppChatBannedRights, AppTopic } from '../../shared/types';
import { isChatBasicGroup, isChatChannel } from './chats';

export type AdminRight = keyof AppChatAdminRights;
export type BannedRight = Exclude<keyof AppChatBannedRights, 'untilDate'>;
type RestrictedChat = Pick<AppChat, 'currentUserBannedRights' | 'defaultBannedRights'>;

// For the server, a ban of more than 366 days never ends.
const LATEST_BAN_END = Date.now() / 1000 + 366 * 86400;

export function isChatAdmin({ adminRights }: Pick<AppChat, 'adminRights'>) {
  // The record alone makes the user an admin, even if no right in it is set. Use
  // `getHasAdminRight` for a particular right.
  return Boolean(adminRights);
}

export function getHasAdminRight({ adminRights }: Pick<AppChat, 'adminRights'>, right: AdminRight) {
  return Boolean(adminRights?.[right]);
}

/** The creator of a chat has all rights. */
export function getCanManage(chat: Pick<AppChat, 'adminRights' | 'isCreator'>, right: AdminRight) {
  return Boolean(chat.isCreator) || getHasAdminRight(chat, right);
}

export function isUserRightBanned(chat: RestrictedChat, right: BannedRight) {
  // Either source is enough for a ban: a personal restriction still in force, or the default of
  // the chat. Admin rights are not considered here, so callers check them separately.
  return Boolean(getCurrentRestrictions(chat)?.[right] || chat.defaultBannedRights?.[right]);
}

/** Returns the restrictions of this user, unless their time is over. */
function getCurrentRestrictions({ currentUserBannedRights: rights }: RestrictedChat) {
  // A restriction without an end date, or with 0, stays in force. Otherwise it ends in the very
  // second of `untilDate`, by the server's clock.
  return rights?.untilDate && rights.untilDate <= serverNowSeconds() ? undefined : rights;
}

/** A record of rights may exist without a restriction in it. */
export function hasRestrictions(bannedRights: AppChatBannedRights | undefined) {
  // `untilDate` is a number, so comparing with `true` leaves it out.
  return Boolean(bannedRights) && Object.values(bannedRights!).includes(true);
}

export function getHasPinRight(chat: AppChat) {
  // Channels are excluded from the rule for members, so there only the creator and admins with
  // this right can pin.
  return (
    isUserId(chat.id) ||
    Boolean(chat.isCreator) ||
    (!isChatChannel(chat) && !chat.isNotJoined && !isUserRightBanned(chat, 'pinMessages')) ||
    getHasAdminRight(chat, 'pinMessages')
  );
}

export function getCanManageTopic(chat: AppChat, topic: AppTopic) {
  // Neither the right to manage topics nor owning the topic is enough for the general topic.
  if (topic.id === GENERAL_TOPIC_ID) return Boolean(chat.isCreator);
  return Boolean(chat.isCreator || getHasAdminRight(chat, 'manageTopics') || topic.isOwner);
}

/** In message threads, such as the comments of a post, people can write without joining the group. */
export function getCanPostInChat(chat: AppChat, threadId = CHAT_MAIN_THREAD_ID, isMessageThread = false) {
  if (chat.isForum && threadId !== CHAT_MAIN_THREAD_ID) {
    // This comes before the exception for message threads, so writing in a topic of a forum
    // requires joining even if `isMessageThread` is set.
    if (chat.isNotJoined || isTopicClosedToUser(chat, threadId)) return false;
  }

  if (chat.isRestricted || chat.isForbidden || chat.migratedTo || chat.id === NON_BOT_SERVICE_USER_ID) return false;
  if (chat.isNotJoined && !isMessageThread) return false;

  // From here on the chat is usable, and the order matters: the creator needs no right, and a
  // channel requires an explicit one. In groups, being an admin outweighs any ban on sending.
  if (chat.isCreator || isUserId(chat.id)) return true;
  if (isChatChannel(chat)) return getHasAdminRight(chat, 'postMessages');
  return isChatAdmin(chat) || !isUserRightBanned(chat, 'sendMessages');
}

export function getCanDeleteChat(chat: AppChat) {
  return isChatBasicGroup(chat) || Boolean(chat.isCreator);
}

export function getAllowedAttachmentOptions(
  chat: AppChat | undefined,
  allowPollsInPrivateChat = false,
  isStoryReply = false,
) {
  const isAllowed = (right: BannedRight) => Boolean(chat && (isChatAdmin(chat) || !isUserRightBanned(chat, right)));
  // In a reply to a story, the restrictions of the chat don't count, but a chat is still required.
  // Polls and link previews don't use this check, and are off in such replies.
  const isAllowedInReply = (right: BannedRight) => Boolean(chat && isStoryReply) || isAllowed(right);
  const canHavePolls = Boolean(chat && (!isUserId(chat.id) || allowPollsInPrivateChat));

  return {
    canAttachMedia: isAllowedInReply('sendMedia'),
    canAttachPolls: !isStoryReply && canHavePolls && isAllowed('sendPolls'),
    canSendStickers: isAllowedInReply('sendStickers'),
    canSendGifs: isAllowedInReply('sendGifs'),
    canAttachEmbedLinks: !isStoryReply && isAllowed('embedLinks'),
    canSendPhotos: isAllowedInReply('sendPhotos'),
    canSendVideos: isAllowedInReply('sendVideos'),
    canSendRoundVideos: isAllowedInReply('sendRoundvideos'),
    canSendAudios: isAllowedInReply('sendAudios'),
    canSendVoices: isAllowedInReply('sendVoices'),
    canSendPlainText: isAllowedInReply('sendPlain'),
    canSendDocuments: isAllowedInReply('sendDocs'),
  };
}

/** Returns the reason why the user can't write, or nothing. */
export function getMessageSendingRestrictionReason(translate: TranslateFunction, chat: RestrictedChat) {
  // The personal restriction is checked first, because it can have an end date to show. Once it is
  // over, the default of the chat below decides.
  const restrictions = getCurrentRestrictions(chat);
  if (restrictions?.sendMessages) {
    const { untilDate } = restrictions;
    // No date, 0 or a date at or beyond the limit is worded as permanent.
    if (!untilDate || untilDate >= LATEST_BAN_END) return translate('Channel.Persmission.Denied.SendMessages.Forever');

    // `untilDate` is in seconds, but the formatters take milliseconds.
    const end = untilDate * 1000;
    return translate(
      'Channel.Persmission.Denied.SendMessages.Until',
      translate('formatDateAtTime', [formatDateToString(end, translate.code), formatTime(translate, end)]),
    );
  }

  return chat.defaultBannedRights?.sendMessages
    ? translate('Channel.Persmission.Denied.SendMessages.DefaultRestrictedText')
    : undefined;
}

/** Returns the placeholder for the composer of a forum in which the user can't write at present. */
export function getForumComposerPlaceholder(
  translate: TranslateFunction,
  chat: AppChat,
  threadId = CHAT_MAIN_THREAD_ID,
  isSuppressed = false,
) {
  if (!chat.isForum) return undefined;

  if (threadId === CHAT_MAIN_THREAD_ID) {
    // If topics have loaded without the general one among them, it counts as open. If no topics
    // have loaded, it doesn't, and the hint to reply is shown unless suppressed.
    const isGeneralTopicOpen = chat.topics && !readTopic(chat, GENERAL_TOPIC_ID)?.isClosed;
    return isSuppressed || isGeneralTopicOpen ? undefined : translate('lng_forum_replies_only');
  }

  return isTopicClosedToUser(chat, threadId) ? translate('TopicClosedByAdmin') : undefined;
}

function isTopicClosedToUser(chat: AppChat, topicId: number) {
  const topic = readTopic(chat, topicId);
  // A closed topic stays open to its owner and to admins who manage topics. A topic that hasn't
  // loaded counts as open.
  return Boolean(topic?.isClosed && !topic.isOwner && !getHasAdminRight(chat, 'manageTopics'));
}

function readTopic({ topics }: AppChat, topicId: number) {
  // The cast adds `undefined` to the type, so that callers have to handle a topic that isn't in
  // the record.
  return topics?.[topicId] as AppTopic | undefined;
}
