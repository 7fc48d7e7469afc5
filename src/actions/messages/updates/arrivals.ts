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
/** What slides into an open chat, and the tabs in which the user is to answer it. */
type Arrival = { chatId: string; id: number; replyingTabIds: readonly number[] };

/** Those that are sliding right now. */
const unfinishedArrivals = new Set<readonly Arrival[]>();

/**
 * Takes messages that have come in a row. To copy the map of all chats for each of them would keep the page busy for
 * seconds, so that they write to a map of their own chats first.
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
    // Only who is connected at that moment hears that a message waits no longer.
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
  // Whoever takes the lead from a window that crashed hears the last seconds again.
  if (isKnown && id <= (selectChat(global, chatId)?.lastMessage?.id ?? 0)) return global;

  let newGlobal = addMessageToLists(global, actions, message);
  const stored = selectChatMessage(newGlobal, chatId, id) ?? message;
  const isInCount = isCounted(before, stored);

  const tabIds = Object.keys(global.byTabId).map(Number);
  const showingTabIds = tabIds.filter((tabId) => selectIsMessageInCurrentList(newGlobal, chatId, stored, tabId));
  // The application's own notes are local as well, but they have arrived.
  const isBeingSent = isLocalMessageId(id) && chatId !== SERVICE_NOTIFICATIONS_USER_ID;
  // Until its history has come, nothing slides into an open chat, and the chat list alone tells how far it goes.
  const isHistoryToCome = !selectListedIds(newGlobal, chatId, CHAT_MAIN_THREAD_ID);
  const isListedAtOnce = showingTabIds.length < tabIds.length || (isBeingSent && wasDrafted) || isHistoryToCome;
  newGlobal = applyChatListNews(
    newGlobal,
    stored,
    isListedAtOnce ? getLastMessageNews(newGlobal, stored) : {},
    countNewMessage(newGlobal, stored, isInCount),
  );
  // It may have been written on another device while this one was away.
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
  // A chat that the user only looks at is in no list.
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

/** What the server told of the chat was newer: then its last message is known from there alone. */
function isCounted(global: GlobalState, { chatId, id }: AppMessage) {
  const { lastMessage, isForum } = selectChat(global, chatId) ?? {};
  return Boolean(lastMessage && !isForum && id <= lastMessage.id && !selectChatMessage(global, chatId, lastMessage.id));
}

function countNewMessage(global: GlobalState, message: AppMessage, isInCount: boolean): ChatListNews {
  const chat = selectChat(global, message.chatId);
  // What the user posts in the name of a channel has another sender.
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

/** The chat list follows when the message has slid into the open one, unless it was deleted at once. */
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

/** For whoever compares the chat list with the server's, or drops histories: it has to show all that was told by then. */
export function listUnfinishedArrivals(global: GlobalState): GlobalState {
  return listArrivals(global, [...unfinishedArrivals].flat());
}

function listArrivals(global: GlobalState, arrivals: readonly Arrival[]): GlobalState {
  // After the newest one the others change nothing any more.
  return arrivals.reduceRight((newGlobal, { chatId, id }) => {
    const message = selectChatMessage(global, chatId, id);
    return message ? updateChatLastMessage(newGlobal, message) : newGlobal;
  }, global);
}

/** The list scrolls to what the user writes in it, not to what goes there from a story. */
function isWrittenInChat(global: GlobalState, message: AppMessage) {
  const chat = selectChat(global, message.chatId);
  // A channel itself is the author of its posts.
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
  // Most chats are known by their last message alone.
  else if (lastMessage?.id === id) {
    newGlobal = updateChatEntry(newGlobal, chatId, { lastMessage: { ...lastMessage, ...message } });
  }
  if (message.reactions) {
    newGlobal = applyReactionsUpdate(newGlobal, chatId, id, message.reactions, merged.isOutgoing, former);
  }
  // Many updates tell only how often it was seen.
  return !message.content || message.content.text?.text === former?.content.text?.text
    ? newGlobal
    : removeMessageTranslations(newGlobal, chatId, [id]);
}
