import { createMessageHashUrl } from '../../../app/page/locationHash';
import { expectLinkQuestion } from '../../../app/page/outsideQuestions';
import { addActionHandler } from '../../../global';
import { readCurrentTabId } from '../../../global/currentTabId';
import { getChatThreadKey } from '../../../global/helpers';
import {
  clearSelectedMessages,
  closeLocalTextSearch,
  closeMessageList,
  replaceTabThreadParam,
  safeReplaceViewportIds,
  updateCurrentMessageList,
  writeTabState,
} from '../../../global/reducers';
import {
  selectChat,
  selectChatMessage,
  selectCurrentMessageList,
  selectFocusedMessageId,
  selectForwardTo,
  selectIsViewportNewest,
  selectReadingPlace,
  selectTabRecord,
  selectViewportIds,
} from '../../../global/selectors';
import { MESSAGE_LIST_SLICE } from '../../../global/sliceSizes';
import type { GlobalState, MessageListEntry, RequestedDraft, TabState } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import { NewChatMembersProgress } from '../../../shared/enums';
import type { OpenChat, OpeningOptions } from './openChat';
import type { OpenThread } from './openThread';
import { overtakeOpenings } from './pendingOpenings';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /**
     * Shows a message list. Doesn't load it, and doesn't check what the user leaves.
     * Components call `openChat` or `openThread`, which end with this action.
     */
    processOpenChatOrThread: OpeningOptions & { chatId?: string; threadId?: number };
    openPreviousChat: { tabId?: number } | undefined;
    openChatInNewTab: { chatId: string; threadId?: number };
    /** Opens the chat that is this number of places away in the given list. Beyond either end, the chat closes. */
    openNextChat: { targetIndexDelta: number; orderedIds: string[]; tabId?: number };
    openChatWithInfo: OpenChat & { profileTab?: TabState['nextProfileTab'] };
    openThreadWithInfo: OpenThread;
    /** Without a `chatId`, the user has to choose a chat. */
    openChatWithDraft: Partial<RequestedDraft> & { threadId?: number; tabId?: number };
    toggleChatInfo: { force?: boolean; tabId?: number } | undefined;
  }
}

addActionHandler('processOpenChatOrThread', (global, actions, payload) => {
  const { chatId, threadId = CHAT_MAIN_THREAD_ID, type = 'thread', tabId = readCurrentTabId() } = payload;
  const { noForumTopicPanel, shouldReplaceHistory, shouldReplaceLast } = payload;
  const current = selectCurrentMessageList(global, tabId);
  const isCurrent = current?.chatId === chatId && current?.threadId === threadId && current?.type === type;

  if (chatId) {
    const { forumPanelChatId = chatId } = selectTabRecord(global, tabId) ?? {};
    const chat = selectChat(global, chatId);
    const hasTopics = chat?.isForum && !chat.isRestricted;
    if (hasTopics && !noForumTopicPanel) actions.openForumPanel({ chatId, tabId });
    else if (forumPanelChatId !== chatId) actions.closeForumPanel({ tabId });
  }

  let newGlobal = closePremiumPromo(global, tabId);
  if (!current || !isCurrent) newGlobal = leaveMessageList(newGlobal, current, chatId, threadId, tabId);
  if (chatId && !isCurrent) newGlobal = replaceTabThreadParam(newGlobal, chatId, threadId, 'replyStack', [], tabId);
  if (chatId && !isCurrent && isReadToEnd(newGlobal, chatId, threadId, tabId)) {
    newGlobal = shortenMessageList(newGlobal, chatId, threadId, tabId);
  }
  return updateCurrentMessageList(newGlobal, chatId, threadId, type, shouldReplaceHistory, shouldReplaceLast, tabId);
});

/** Tells whether the user has left the chat at its end, and there are no unread messages. */
function isReadToEnd(global: GlobalState, chatId: string, threadId: number, tabId: number) {
  return (
    threadId === CHAT_MAIN_THREAD_ID &&
    !selectChat(global, chatId)?.unreadCount &&
    selectReadingPlace(global, chatId, threadId, tabId) === 'end' &&
    !selectFocusedMessageId(global, chatId, threadId, tabId)
  );
}

function shortenMessageList(global: GlobalState, chatId: string, threadId: number, tabId: number) {
  if (!selectIsViewportNewest(global, chatId, threadId, tabId)) {
    // The user has read further messages on another device. The list starts again where they would continue.
    return replaceTabThreadParam(global, chatId, threadId, 'viewportIds', undefined, tabId);
  }
  // Messages that were loaded while scrolling up would make the chat slower to open each time.
  const newestIds = selectViewportIds(global, chatId, threadId, tabId)?.slice(-MESSAGE_LIST_SLICE);
  return newestIds ? safeReplaceViewportIds(global, chatId, threadId, newestIds, tabId) : global;
}

function closePremiumPromo(global: GlobalState, tabId: number) {
  const premiumModal = selectTabRecord(global, tabId)?.premiumModal;
  if (!premiumModal?.promo || !premiumModal.isOpen) return global;
  return writeTabState(global, { premiumModal: { ...premiumModal, isOpen: false } }, tabId);
}

/** Resets everything that belongs to the current message list, such as its search and selection. */
function leaveMessageList(
  global: GlobalState,
  current: MessageListEntry | undefined,
  nextChatId: string | undefined,
  nextThreadId: number,
  tabId: number,
) {
  const { createTopicPanel, editTopicPanel } = selectTabRecord(global, tabId) ?? {};
  const forwardToNext = nextChatId && selectForwardTo(global, nextChatId, nextThreadId, tabId);
  const newGlobal = writeTabState(
    clearSelectedMessages(current ? closeTextSearch(global, current, tabId) : global, tabId),
    {
      isStatisticsShown: false,
      boostStatistics: undefined,
      // The people in this dialog were selected for the previous chat.
      ...(current?.chatId !== nextChatId && { newChatMembersProgress: NewChatMembersProgress.Closed }),
      pollModal: { isOpen: false },
      pollResults: {},
      contentToBeScheduled: undefined,
      forwardMessages: forwardToNext || {},
      createTopicPanel: createTopicPanel?.chatId === nextChatId ? createTopicPanel : undefined,
      editTopicPanel: editTopicPanel?.chatId === nextChatId ? editTopicPanel : undefined,
    },
    tabId,
  );
  return nextChatId ? writeTabState(newGlobal, { activeReactions: {} }, tabId) : newGlobal;
}

function closeTextSearch(global: GlobalState, { chatId, threadId }: MessageListEntry, tabId: number) {
  const searches = selectTabRecord(global, tabId)?.localTextSearch.byChatThreadKey ?? {};
  return getChatThreadKey(chatId, threadId) in searches
    ? closeLocalTextSearch(global, chatId, threadId, tabId)
    : global;
}

addActionHandler('openPreviousChat', (global, actions, payload) => {
  const { tabId = readCurrentTabId() } = payload ?? {};
  const newGlobal = closeMessageList(overtakeOpenings(global, tabId), tabId);
  const list = selectCurrentMessageList(newGlobal, tabId);
  // A sync may have removed the first message of the thread,
  // without which the thread can't be shown. So it is loaded again.
  const isThreadLost =
    list &&
    list.threadId !== CHAT_MAIN_THREAD_ID &&
    !selectChat(newGlobal, list.chatId)?.isForum &&
    !selectChatMessage(newGlobal, list.chatId, list.threadId);
  if (isThreadLost) actions.openThread({ ...list, tabId });
  return newGlobal;
});

addActionHandler('openChatInNewTab', (_global, _actions, { chatId, threadId = CHAT_MAIN_THREAD_ID }) => {
  const url = createMessageHashUrl(chatId, 'thread', threadId);
  if (window.desktopBridge) void window.desktopBridge.openNewWindow(url);
  else window.open(url, '_blank', 'noopener');
});

addActionHandler('openNextChat', (global, actions, { targetIndexDelta, orderedIds, tabId = readCurrentTabId() }) => {
  const current = selectCurrentMessageList(global, tabId);
  if (!current) {
    actions.openChat({ id: orderedIds[0], tabId });
    return;
  }

  const position = orderedIds.indexOf(current.chatId);
  if (position < 0) return;
  actions.openChat({ id: orderedIds[position + targetIndexDelta], shouldReplaceHistory: true, tabId });
});

addActionHandler('openChatWithInfo', (global, actions, { profileTab, ...payload }) => {
  actions.openChat(payload);
  return showChatInfo(global, { isChatInfoShown: true, nextProfileTab: profileTab }, payload.tabId);
});

addActionHandler('openThreadWithInfo', (global, actions, payload) => {
  actions.openThread(payload);
  return showChatInfo(global, { isChatInfoShown: true, nextProfileTab: undefined }, payload.tabId);
});

addActionHandler('toggleChatInfo', (global, _actions, payload) => {
  const { tabId, force } = payload ?? {};
  return showChatInfo(global, { isChatInfoShown: force ?? !selectTabRecord(global, tabId)?.isChatInfoShown }, tabId);
});

type ChatInfoState = Pick<TabState, 'isChatInfoShown' | 'nextProfileTab'>;

function showChatInfo(global: GlobalState, changes: ChatInfoState, tabId?: number): GlobalState {
  // New tabs use the last state of the right column.
  return { ...writeTabState(global, changes, tabId), lastIsChatInfoShown: changes.isChatInfoShown };
}

addActionHandler('openChatWithDraft', (global, actions, payload) => {
  const { threadId = CHAT_MAIN_THREAD_ID, tabId = readCurrentTabId(), text = '', ...draft } = payload;
  const { chatId, files, isFromOutside } = draft;
  // Both the picker and the dialog that shows the files have to be read first.
  if (isFromOutside && (!chatId || files?.length)) expectLinkQuestion();
  if (chatId) actions.openThread({ chatId, threadId, tabId });
  return writeTabState(global, { requestedDraft: { ...draft, text } }, tabId);
});
