import { callApi } from '../../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import type { ActionPayloads, AppActions } from '../../../global/actionPayloads';
import { readCurrentTabId } from '../../../global/currentTabId';
import { orderByWriting } from '../../../global/helpers';
import { replaceTabThreadParam, updateFocusDirection, updateFocusedMessage } from '../../../global/reducers';
import {
  selectChat,
  selectChatMessages,
  selectCurrentMessageList,
  selectForwardedMessageIdsByGroupId,
  selectLastMessageId,
  selectListedIds,
  selectPinnedIds,
  selectReplyStack,
  selectThreadIdFromMessage,
  selectThreadToShow,
  selectViewportIds,
} from '../../../global/selectors';
import type { GlobalState, MessageListEntry, MessageListType } from '../../../global/types';
import {
  ANIMATION_END_DELAY,
  CHAT_MAIN_THREAD_ID,
  MESSAGE_DELETED,
  SCROLL_MAX_DURATION,
} from '../../../shared/constants';
import { FocusDirection } from '../../../shared/enums';
import type { AppChat } from '../../../shared/types';
import { beginHiddenLookup } from '../../chats/opening/pendingOpenings';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Opens the list around the message, scrolls to it and highlights it. */
    focusMessage: {
      chatId: string;
      /** If it's left out, the open list shows the message if it has it, or else the message's topic does. */
      threadId?: number;
      messageListType?: MessageListType;
      messageId: number;
      noHighlight?: boolean;
      /** The id of a forwarded album. The message is then found by its original id. */
      groupedId?: string;
      groupedChatId?: string;
      /** The message from which the user has jumped. `focusNextReply` returns to it. */
      replyMessageId?: number;
      isResizingContainer?: boolean;
      shouldReplaceHistory?: boolean;
      noForumTopicPanel?: boolean;
      /** The quoted part of the message, which is highlighted. */
      quote?: string;
      tabId?: number;
    };
    /** Scrolls to the newest message of the open list. */
    focusLastMessage: { tabId?: number } | undefined;
    /** Returns to the message from which the user has jumped, or scrolls to the newest one. */
    focusNextReply: { tabId?: number } | undefined;
  }
}

type FocusMessage = ActionPayloads['focusMessage'];

const FOCUS_DURATION_MS = 1500;
const FOCUS_NO_HIGHLIGHT_DURATION_MS = SCROLL_MAX_DURATION + ANIMATION_END_DELAY;

/** By tab, because a sent message is focused in all tabs that show its chat. */
const resetTimers = new Map<number, ReturnType<typeof setTimeout>>();

addActionHandler('focusMessage', (global, actions, payload) => {
  const {
    chatId,
    messageListType = 'thread',
    noHighlight = false,
    groupedId,
    groupedChatId,
    replyMessageId,
    isResizingContainer = false,
    shouldReplaceHistory,
    noForumTopicPanel,
    quote,
    tabId = readCurrentTabId(),
  } = payload;
  const albumIds =
    groupedId && groupedChatId ? selectForwardedMessageIdsByGroupId(global, groupedChatId, groupedId) : undefined;
  const messageId = albumIds?.find(Boolean) ?? payload.messageId;
  const threadId = payload.threadId ?? selectThreadToShow(global, chatId, messageId, tabId);
  if (!threadId) {
    void findThread(actions, payload, messageId, tabId);
    return;
  }

  const current = selectCurrentMessageList(global, tabId);
  const isNewList = current?.chatId !== chatId || current.threadId !== threadId || current.type !== messageListType;
  const viewportIds = selectViewportIds(global, chatId, threadId, tabId);
  const isOnScreen = Boolean(viewportIds?.includes(messageId));

  clearTimeout(resetTimers.get(tabId));
  const resetTimer = setTimeout(
    () => setGlobal(clearFocus(getGlobal(), tabId)),
    noHighlight ? FOCUS_NO_HIGHLIGHT_DURATION_MS : FOCUS_DURATION_MS,
  );
  resetTimers.set(tabId, resetTimer);

  let newGlobal = updateFocusedMessage(
    { global, chatId, messageId, threadId, noHighlight, isResizingContainer, quote },
    tabId,
  );
  newGlobal = updateFocusDirection(newGlobal, getDirection(messageId, isNewList, isOnScreen, viewportIds), tabId);
  if (replyMessageId) {
    const replyStack = [...(selectReplyStack(newGlobal, chatId, threadId, tabId) ?? []), replyMessageId];
    newGlobal = replaceTabThreadParam(newGlobal, chatId, threadId, 'replyStack', replyStack, tabId);
  }
  if (isNewList && !isOnScreen) {
    newGlobal = replaceTabThreadParam(newGlobal, chatId, threadId, 'viewportIds', undefined, tabId);
  }
  // Other updates wait for the end of animations, but this one often starts the animation.
  setGlobal(newGlobal, { forceOnHeavyAnimation: true });

  actions.openThread({ chatId, threadId, type: messageListType, shouldReplaceHistory, noForumTopicPanel, tabId });
  if (!isOnScreen) actions.loadViewportMessages({ chatId, threadId, shouldForceRender: true, tabId });
});

/** Loads the message to learn its topic or its post, and then opens that. */
async function findThread(actions: AppActions, payload: FocusMessage, messageId: number, tabId: number) {
  const chat = selectChat(getGlobal(), payload.chatId)!;
  const isWanted = beginHiddenLookup(tabId);
  const message = await loadMessage(chat, messageId);
  let threadId = message ? selectThreadIdFromMessage(getGlobal(), message) : CHAT_MAIN_THREAD_ID;
  if (!chat.isForum && threadId !== CHAT_MAIN_THREAD_ID) {
    const post = await loadMessage(chat, threadId);
    if (!post?.forwardInfo?.isLinkedChannelPost) threadId = CHAT_MAIN_THREAD_ID;
  }
  if (await isWanted()) actions.focusMessage({ ...payload, threadId });
}

async function loadMessage(chat: AppChat, messageId: number) {
  const answer = await callApi('fetchMessage', { chat, messageId });
  return answer && answer !== MESSAGE_DELETED ? answer.message : undefined;
}

/**
 * Returns the direction from which the message scrolls into
 * view. In a newly opened list, it is visible without scrolling.
 */
function getDirection(messageId: number, isNewList: boolean, isOnScreen: boolean, viewportIds: number[] | undefined) {
  if (isNewList) return FocusDirection.Static;
  if (isOnScreen || !viewportIds) return undefined;
  return messageId > viewportIds[0] ? FocusDirection.Down : FocusDirection.Up;
}

function clearFocus(global: GlobalState, tabId: number) {
  return updateFocusDirection(updateFocusedMessage({ global }, tabId), undefined, tabId);
}

addActionHandler('focusLastMessage', (global, actions, payload) => {
  const { tabId = readCurrentTabId() } = payload ?? {};
  const list = selectCurrentMessageList(global, tabId);
  const messageId = list && selectNewestId(global, list);
  if (!messageId) return;

  const { chatId, threadId, type } = list;
  actions.focusMessage({
    chatId,
    threadId,
    messageListType: type,
    messageId,
    noHighlight: true,
    noForumTopicPanel: true,
    tabId,
  });
});

function selectNewestId(global: GlobalState, { chatId, threadId, type }: MessageListEntry) {
  if (type === 'pinned') return selectPinnedIds(global, chatId, threadId)?.[0];
  const lastId = selectLastMessageId(global, chatId, threadId);
  const listedIds = selectListedIds(global, chatId, threadId) ?? [];
  if (!lastId || !listedIds.length || listedIds[listedIds.length - 1] < lastId) return lastId;
  // Unsent messages may be below the last sent one.
  return orderByWriting(listedIds, selectChatMessages(global, chatId) ?? {}).at(-1);
}

addActionHandler('focusNextReply', (global, actions, payload) => {
  const { tabId = readCurrentTabId() } = payload ?? {};
  const list = selectCurrentMessageList(global, tabId);
  if (!list) return undefined;

  const { chatId, threadId } = list;
  const replyStack = selectReplyStack(global, chatId, threadId, tabId);
  const messageId = replyStack?.at(-1);
  if (!messageId) {
    actions.focusLastMessage({ tabId });
    return undefined;
  }

  actions.focusMessage({ chatId, threadId, messageId, noForumTopicPanel: true, tabId });
  return replaceTabThreadParam(global, chatId, threadId, 'replyStack', replyStack!.slice(0, -1), tabId);
});
