import { showNewMessageNotification } from '../../../app/notifications';
import { safeExec } from '../../../framework';
import { getActions, getGlobal, setGlobal } from '../../../global';
import type { AppActions } from '../../../global/actionPayloads';
import { getStoryReplyInfo, isActionMessage, isChatChannel } from '../../../global/helpers';
import { countArrival, removeMessageTranslations, replaceChats, updateChatEntry } from '../../../global/reducers';
import { patchEntries } from '../../../global/reducers/patch';
import {
  selectChat,
  selectChatMessage,
  selectChatScheduledMessages,
  selectCurrentMessageList,
  selectIsChatListed,
  selectIsMessageInCurrentList,
  selectListedIds,
  selectThreadIdFromMessage,
  selectTopicFromMessage,
} from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../../shared/constants';
import { isLocalMessageId } from '../../../shared/messageIds';
import type { AppMessage, AppUpdateOf } from '../../../shared/types';
import { applyChatListNews, type ChatListNews, getLastMessageNews, updateChatLastMessage } from './lastMessages';
import { mergeMessageKeepingMedia, mergeMessagesKeepingMedia } from './mergeMessage';
import { applyReactionsUpdate } from './reactions';
import { addMessageToLists } from './threadLists';
import { MESSAGE_ANIMATION_DELAY } from './twoPhaseDeletion';

type NewMessage = AppUpdateOf<'newMessage'>;
/** A message that is sliding into an open chat. `replyingTabIds` are the tabs in which the input then replies to it. */
type Arrival = { chatId: string; id: number; replyingTabIds: readonly number[] };

/** Messages whose animation is still running. */
const unfinishedArrivals = new Set<readonly Arrival[]>();

/**
 * Adds several new messages at once. They are first written to a small map with only their own
 * chats, because copying the map of all chats for each message would block the page for seconds.
 */
export function applyNewMessages(
  global: GlobalState,
  actions: AppActions,
  updates: readonly NewMessage[],
): GlobalState {
  const { byId } = global.chats;
  const ownById = Object.fromEntries(updates.map(({ chatId }) => [chatId, byId[chatId]]));
  const arrivals: Arrival[] = [];

  let newGlobal = replaceChats(mergeMessagesKeepingMedia(global, updates), ownById);
  for (const update of updates) {
    const apply = () => applyNewMessage(newGlobal, actions, update, global, arrivals);
    newGlobal = safeExec(apply) ?? newGlobal;
  }
  if (arrivals.length) {
    unfinishedArrivals.add(arrivals);
    setTimeout(() => finishArrivals(arrivals), MESSAGE_ANIMATION_DELAY);
  }
  const scheduled = updates.filter(({ message }) => message.isFromScheduled);
  for (const chatId of new Set(scheduled.map((update) => update.chatId))) {
    // The update about a sent scheduled message only arrives if there
    // is a connection at that moment. So the list is loaded again.
    if (hasWaitingMessages(global, chatId)) actions.loadScheduledHistory({ chatId });
  }
  return replaceChats(newGlobal, patchEntries(byId, new Map(Object.entries(newGlobal.chats.byId))));
}

function applyNewMessage(
  global: GlobalState,
  actions: AppActions,
  { chatId, id, message, shouldForceReply, wasDrafted }: NewMessage,
  before: GlobalState,
  arrivals: Arrival[],
): GlobalState {
  const isKnown = Boolean(selectChatMessage(before, chatId, id));
  // A new master receives the updates of the last seconds again.
  if (isKnown && id <= (selectChat(global, chatId)?.lastMessage?.id ?? 0)) return global;

  let newGlobal = addMessageToLists(global, actions, message);
  const stored = selectChatMessage(newGlobal, chatId, id) ?? message;
  const isInCount = isCounted(before, stored);

  const tabIds = Object.keys(global.byTabId).map(Number);
  const showingTabIds = tabIds.filter((tabId) => selectIsMessageInCurrentList(newGlobal, chatId, stored, tabId));
  // The notes of the app have local ids as well, but they aren't being sent.
  const isBeingSent = isLocalMessageId(id) && chatId !== SERVICE_NOTIFICATIONS_USER_ID;
  // Until the history has loaded, messages don't slide into the
  // chat. The last message is then only known from the chat list.
  const isHistoryToCome = !selectListedIds(newGlobal, chatId, CHAT_MAIN_THREAD_ID);
  const isListedAtOnce = showingTabIds.length < tabIds.length || (isBeingSent && wasDrafted) || isHistoryToCome;
  newGlobal = applyChatListNews(
    newGlobal,
    stored,
    isListedAtOnce ? getLastMessageNews(newGlobal, stored) : {},
    countNewMessage(newGlobal, stored, isInCount),
  );
  // The user may have written the message on another device while this one was offline.
  if (message.isOutgoing && message.reactions && !isKnown && !isInCount) {
    newGlobal = applyReactionsUpdate(newGlobal, chatId, id, message.reactions, true, undefined);
  }
  if (!isBeingSent && showingTabIds.length) {
    arrivals.push({ chatId, id, replyingTabIds: shouldForceReply ? showingTabIds : [] });
  } else if (isBeingSent && !isKnown && isWrittenInChat(global, stored)) {
    scrollToMessage(newGlobal, actions, stored, showingTabIds);
  }

  if (isInUnknownTopic(newGlobal, stored)) {
    actions.loadTopicById({ chatId, topicId: selectThreadIdFromMessage(newGlobal, stored) });
  }
  // A message in a chat that isn't in the chat list means that the list has changed. This doesn't apply to chats that
  // the user has opened without joining.
  const isGuest = selectChat(newGlobal, chatId)?.isNotJoined;
  if (!isGuest && !selectIsChatListed(newGlobal, chatId)) actions.loadTopChats();
  return newGlobal;
}

function scrollToMessage(
  global: GlobalState,
  actions: AppActions,
  { chatId, id }: AppMessage,
  tabIds: readonly number[],
) {
  for (const tabId of tabIds) {
    const { threadId } = selectCurrentMessageList(global, tabId)!;
    actions.focusMessage({ chatId, threadId, messageId: id, noHighlight: true, isResizingContainer: true, tabId });
  }
}

function hasWaitingMessages(global: GlobalState, chatId: string) {
  const messages = Object.values(selectChatScheduledMessages(global, chatId) ?? {});
  return messages.some(({ id, isDeleting }) => !isDeleting && !isLocalMessageId(id));
}

function isInUnknownTopic(global: GlobalState, message: AppMessage) {
  return selectChat(global, message.chatId)?.isForum && !selectTopicFromMessage(global, message);
}

/**
 * Returns whether the chat's unread count already includes this message. That is
 * the case if the server's record has a newer last message that isn't loaded.
 */
function isCounted(global: GlobalState, { chatId, id }: AppMessage) {
  const { lastMessage, isForum } = selectChat(global, chatId) ?? {};
  return Boolean(lastMessage && !isForum && id <= lastMessage.id && !selectChatMessage(global, chatId, lastMessage.id));
}

function countNewMessage(global: GlobalState, message: AppMessage, isInCount: boolean): ChatListNews {
  const chat = selectChat(global, message.chatId);
  // Messages that the user sends in the name of a channel have another sender.
  const isOwn = message.isOutgoing || message.senderId === global.currentUserId;
  if (isOwn && !message.isFromScheduled) return {};

  void showNewMessageNotification({ message });
  if (!chat || isInCount) return {};
  const { unreadMentionsCount = 0, unreadMentions = [] } = chat;
  const counts = countArrival(chat, selectTopicFromMessage(global, message));
  return {
    ...counts,
    chat: {
      ...counts.chat,
      ...(message.hasUnreadMention && {
        unreadMentionsCount: unreadMentionsCount + 1,
        unreadMentions: [...unreadMentions, message.id],
      }),
    },
  };
}

/** Updates the chat list when the message's animation has ended, unless the message was deleted in between. */
function finishArrivals(arrivals: readonly Arrival[]) {
  unfinishedArrivals.delete(arrivals);
  const global = getGlobal();
  setGlobal(listArrivals(global, arrivals));
  for (const { chatId, id, replyingTabIds } of arrivals) {
    const message = selectChatMessage(global, chatId, id);
    if (!message || message.isDeleting) continue;

    for (const tabId of replyingTabIds) {
      const isStillOpen = selectIsMessageInCurrentList(global, chatId, message, tabId);
      if (isStillOpen) getActions().updateDraftReplyInfo({ replyToMsgId: id, tabId });
    }
  }
}

/**
 * For callers that compare the chat list with the server's, or remove
 * histories. The list then includes all messages that have arrived.
 */
export function listUnfinishedArrivals(global: GlobalState): GlobalState {
  return listArrivals(global, [...unfinishedArrivals].flat());
}

function listArrivals(global: GlobalState, arrivals: readonly Arrival[]): GlobalState {
  // Starts with the newest message, because the older ones then cause no further change.
  return arrivals.reduceRight((newGlobal, { chatId, id }) => {
    const message = selectChatMessage(global, chatId, id);
    return message ? updateChatLastMessage(newGlobal, message) : newGlobal;
  }, global);
}

/**
 * Tells whether the user has written the message in the chat itself,
 * and not by replying to a story. Only then the list scrolls to it.
 */
function isWrittenInChat(global: GlobalState, message: AppMessage) {
  const chat = selectChat(global, message.chatId);
  // The sender of a channel's posts is the channel itself.
  const isOwn = message.isOutgoing || (chat && isChatChannel(chat));
  return isOwn && !isActionMessage(message) && !getStoryReplyInfo(message) && !message.content.storyData;
}

export function applyMessageChange(
  global: GlobalState,
  { chatId, id, message }: AppUpdateOf<'updateMessage'>,
): GlobalState {
  const former = selectChatMessage(global, chatId, id);
  let newGlobal = mergeMessageKeepingMedia(global, chatId, id, message);
  const merged = selectChatMessage(newGlobal, chatId, id);
  if (!merged) return newGlobal;

  const lastMessage = selectChat(newGlobal, chatId)?.lastMessage;
  if (former) newGlobal = updateChatLastMessage(newGlobal, merged);
  // The message isn't loaded, but it is the last one in the chat list.
  else if (lastMessage?.id === id) {
    newGlobal = updateChatEntry(newGlobal, chatId, { lastMessage: { ...lastMessage, ...message } });
  }
  if (message.reactions) {
    newGlobal = applyReactionsUpdate(newGlobal, chatId, id, message.reactions, merged.isOutgoing, former);
  }
  // Many updates only contain a new view count.
  return !message.content || message.content.text?.text === former?.content.text?.text
    ? newGlobal
    : removeMessageTranslations(newGlobal, chatId, [id]);
}
