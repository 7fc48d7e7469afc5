/*
 * Works out what the user may do with a message, with a selection and with a topic.
 * selectAllowedMessageActions is the centre: it combines facts about the chat, the message and the
 * user's rights into one set of flags, leaving the longer rules to the helpers below it. The
 * functions for selected messages run it on each message found in the tab's current list and merge
 * the flags. Deleting a topic follows separate rules, based on its owner and its listed messages.
 */
import { GENERAL_TOPIC_ID } from '../../shared/constants';
import { isUserId } from '../../shared/peerIds';
import { serverNowSeconds } from '../../shared/serverTime';
import type { AppChat, AppMessage, AppTopic } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { getCanPostInChat, getHasAdminRight, getHasPinRight } from '../helpers/chatRights';
import { isChatBasicGroup, isChatChannel, isChatSuperGroup } from '../helpers/chats';
import {
  isActionMessage,
  isForwardedMessage,
  isLocalServiceNotification,
  isMessageFailed,
  isMessageLocal,
} from '../helpers/messages';
import type { GlobalState } from '../types';
import { selectChat, selectIsCurrentUser } from './chats';
import { selectCurrentMessageList } from './messageLists';
import { selectChatMessage, selectIsChatProtected, selectMessagesByListType } from './messages';
import { selectPeerStory } from './stories';
import { selectTabRecord } from './tabs';
import { selectIsCommentsThread, selectListedIds, selectPinnedIds, selectTopicFromMessage } from './threads';
import { selectBot } from './users';

/**
 * In seconds. The age must be below this, so a message of exactly 48 hours is too old.
 */
const EDIT_PERIOD = 48 * 3600;
const MAX_OWN_TOPIC_MESSAGES = 10;

export type MessageAction =
  | 'canReply'
  | 'canEdit'
  | 'canPin'
  | 'canUnpin'
  | 'canReport'
  | 'canDelete'
  | 'canDeleteForAll'
  | 'canForward'
  | 'canFaveSticker'
  | 'canUnfaveSticker'
  | 'canCopy'
  | 'canCopyLink'
  | 'canSelect'
  | 'canDownload'
  | 'canSaveGif'
  | 'canRevote'
  | 'canClosePoll';

export type AllowedMessageActions = Partial<Record<MessageAction | 'noOptions', boolean>>;

/** Returns no actions for unknown and restricted chats. */
export function selectAllowedMessageActions(
  global: GlobalState,
  message: AppMessage,
  threadId: number,
): AllowedMessageActions {
  const chat = selectChat(global, message.chatId);
  if (!chat || chat.isRestricted) return {};

  const { content } = message;
  const isLocal = isMessageLocal(message);
  const isAction = isActionMessage(message);
  const isPrivate = isUserId(chat.id);
  // Computed ahead of the flags because canDeleteForAll can't be true without it.
  const canDelete = getCanDelete(chat, message);
  // Serves both canEdit and canClosePoll: a poll can't be edited, yet its sender can close it.
  const hasEditRight = getHasEditRight(chat, message);
  const canPinOrUnpin = !isLocal && !isAction && getHasPinRight(chat);
  const pinnedIds = selectPinnedIds(global, chat.id, threadId);
  // The list of pinned messages may not have loaded yet.
  const isPinned = canPinOrUnpin && Boolean(pinnedIds ? pinnedIds.includes(message.id) : message.isPinned);
  const isFavorite = global.stickers.favorite.stickers.some(({ id }) => id === content.sticker?.id);
  const hasSticker = Boolean(content.sticker) && !isAction;

  // The full Record makes the compiler demand a value here for each new MessageAction.
  const actions: Record<MessageAction, boolean> = {
    canReply: selectCanReply(global, chat, message, threadId),
    canEdit: !isLocal && !isAction && hasEditRight && selectIsEditable(global, chat, message),
    canPin: canPinOrUnpin && !isPinned,
    canUnpin: isPinned,
    canReport: !isPrivate && !message.isOutgoing,
    canDelete,
    canDeleteForAll: canDelete && !isLocal && selectCanDeleteForAll(global, chat, message),
    canForward: !isLocal && !isAction && selectCanForward(global, message),
    canFaveSticker: hasSticker && !isFavorite,
    canUnfaveSticker: hasSticker && isFavorite,
    canCopy: !isAction,
    canCopyLink: !isLocal && !isAction && (isChatChannel(chat) || isChatSuperGroup(chat)),
    canSelect: !isLocal && !isAction,
    canDownload: !isLocal && hasDownloadableMedia(message),
    canSaveGif: Boolean(content.video?.isGif),
    canRevote: getCanRevote(message),
    canClosePoll: hasEditRight && Boolean(content.poll && !content.poll.summary.closed) && !isForwardedMessage(message),
  };
  // canCopy is true for everything but service messages, so noOptions can become true only for
  // those.
  return { noOptions: !Object.values(actions).some(Boolean), ...actions };
}

function selectCanReply(global: GlobalState, chat: AppChat, message: AppMessage, threadId: number) {
  if (isMessageLocal(message) || chat.isForbidden) return false;

  if (!getCanPostInChat(chat, threadId, selectIsCommentsThread(global, chat.id, threadId))) return false;

  // A message outside a topic has nothing that could be closed. In a closed topic, its owner and
  // admins with manageTopics can still reply.
  const topic = selectTopicFromMessage(global, message);
  return !topic?.isClosed || topic.isOwner || getHasAdminRight(chat, 'manageTopics');
}

/**
 * Covers who may edit, and leaves the kind of content and the time limit to selectIsEditable. In
 * channels, the creator and admins with editMessages may edit posts that are not their own.
 */
function getHasEditRight(chat: AppChat, { isOutgoing }: AppMessage) {
  return isOutgoing || (isChatChannel(chat) && Boolean(chat.isCreator || getHasAdminRight(chat, 'editMessages')));
}

function selectIsEditable(global: GlobalState, chat: AppChat, message: AppMessage) {
  const { sticker, contact, poll, audio, video, location, invoice, giveaway, giveawayResults } = message.content;
  if (sticker || contact || poll || audio || video?.isRound || location || invoice) return false;
  if (giveaway || giveawayResults || isForwardedMessage(message) || message.viaBotId || chat.isForbidden) return false;

  // The first three conditions lift the time limit: the user's own chat, a supergroup where they
  // have the right to pin, and a channel where they may edit posts. Elsewhere a message of 47
  // hours passes, being 169200 seconds old.
  return (
    selectIsCurrentUser(global, chat.id) ||
    (isChatSuperGroup(chat) && getHasAdminRight(chat, 'pinMessages')) ||
    (isChatChannel(chat) && getHasAdminRight(chat, 'editMessages')) ||
    serverNowSeconds() - message.date < EDIT_PERIOD
  );
}

function getCanDelete(chat: AppChat, message: AppMessage) {
  // A local message can be deleted once sending has failed, but not while it is on its way.
  if (isLocalServiceNotification(message) || (isMessageLocal(message) && !isMessageFailed(message))) return false;
  return Boolean(
    isUserId(chat.id) ||
      message.isOutgoing ||
      isChatBasicGroup(chat) ||
      chat.isCreator ||
      getHasAdminRight(chat, 'deleteMessages'),
  );
}

/** In supergroups and channels, messages are always deleted for everybody, so there is no choice. */
function selectCanDeleteForAll(global: GlobalState, chat: AppChat, { isOutgoing }: AppMessage) {
  if (chat.isForbidden) return false;
  if (isUserId(chat.id)) return !selectIsCurrentUser(global, chat.id) && !selectBot(global, chat.id);
  return isChatBasicGroup(chat) && Boolean(isOutgoing || getHasAdminRight(chat, 'deleteMessages') || chat.isCreator);
}

function selectCanForward(global: GlobalState, message: AppMessage) {
  if (selectIsChatProtected(global, message.chatId)) return false;

  const { storyData, webPage } = message.content;
  const storyLink = storyData ?? webPage?.story;
  const story = storyLink && selectPeerStory(global, storyLink.peerId, storyLink.id);
  // A story that is not in the state leaves the decision to the message. The noForwards flag is
  // read only from stories that have such a field.
  if (story && (story.isDeleted || ('noForwards' in story && story.noForwards))) return false;

  return Boolean(message.isForwardingAllowed || isLocalServiceNotification(message));
}

function hasDownloadableMedia({ content }: AppMessage) {
  const { webPage, document, video, photo, audio, voice, sticker } = content;
  const hasOwnMedia = document || video || photo || audio || voice || sticker;
  return Boolean(hasOwnMedia || webPage?.document || webPage?.video || webPage?.photo);
}

function getCanRevote({ content: { poll } }: AppMessage) {
  if (!poll || poll.summary.closed || poll.summary.quiz) return false;
  return Boolean(poll.results.results?.some(({ isChosen }) => isChosen));
}

/** The creator of a topic can delete it while it has only a few messages, and none of other people. */
export function selectCanDeleteTopic(global: GlobalState, chatId: string, topicId: number) {
  const chat = selectChat(global, chatId);
  if (!chat || topicId === GENERAL_TOPIC_ID) return false;
  if (chat.isCreator || getHasAdminRight(chat, 'deleteMessages')) return true;

  const topic = chat.topics?.[topicId] as AppTopic | undefined;
  const listedIds = selectListedIds(global, chatId, topicId);
  // Without a list of the topic's messages there is nothing to count, so the answer is no. A topic
  // missing from chat.topics doesn't end the check here.
  if (!chat.isForum || (topic && !topic.isOwner) || !listedIds) return false;
  // Eight listed messages give 9 < 10 and pass, nine give 10 and fail. An id whose message is not
  // in the state also leads to a refusal, because isOutgoing is then undefined.
  return (
    listedIds.length + 1 < MAX_OWN_TOPIC_MESSAGES &&
    listedIds.every((id) => selectChatMessage(global, chatId, id)?.isOutgoing)
  );
}

export function selectCanDeleteSelectedMessages(
  global: GlobalState,
  tabId = readCurrentTabId(),
): Pick<AllowedMessageActions, 'canDelete' | 'canDeleteForAll'> {
  const actions = selectActionsOfSelected(global, tabId);
  // An empty object, unlike false flags, tells that nothing is selected or no list is open.
  if (!actions) return {};
  return {
    canDelete: actions.every(({ canDelete }) => canDelete),
    canDeleteForAll: actions.every(({ canDeleteForAll }) => canDeleteForAll),
  };
}

export function selectCanReportSelectedMessages(global: GlobalState, tabId = readCurrentTabId()) {
  return Boolean(selectActionsOfSelected(global, tabId)?.every(({ canReport }) => canReport));
}

export function selectCanDownloadSelectedMessages(global: GlobalState, tabId = readCurrentTabId()) {
  // One file is enough here, while deleting and reporting need all the messages to allow it.
  return Boolean(selectActionsOfSelected(global, tabId)?.some(({ canDownload }) => canDownload));
}

function selectActionsOfSelected(global: GlobalState, tabId: number) {
  const selected = selectTabRecord(global, tabId)?.selectedMessages;
  const messageList = selectCurrentMessageList(global, tabId);
  if (!selected || !messageList) return undefined;

  // The type of the list matters because scheduled messages are stored separately, where the same
  // id can mean another message.
  const messagesById = selectMessagesByListType(global, messageList.chatId, messageList.type);
  return selected.messageIds.flatMap((id) => {
    const message = messagesById?.[id];
    // Ids without a message in this list are skipped and don't affect the merged flags.
    return message ? [selectAllowedMessageActions(global, message, messageList.threadId)] : [];
  });
}
