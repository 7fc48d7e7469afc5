/*
 * Shows a thread in a tab, at once if enough of it is stored, otherwise with the help of the
 * server. The handler passes the main thread on to `openChat` and shows forum topics and known
 * threads directly. For the rest, `loadThread` fetches the discussion message, stores it and loads
 * the viewport. Comments appear only after that, while other threads are shown first and filled
 * later. `loadingThread` in the tab state names the request to abort when the next thread has to
 * load.
 */
import { callApi } from '../../../app/callApi';
import { translate } from '../../../app/localization';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import type { AppActions } from '../../../global/actionPayloads';
import { readCurrentTabId } from '../../../global/currentTabId';
import { addFoundPeers, addMessages, updateThread, updateThreadInfo, writeTabState } from '../../../global/reducers';
import {
  selectChat,
  selectCurrentMessageList,
  selectIsChatOpen,
  selectTabRecord,
  selectThread,
  selectThreadInfo,
} from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { omitAbsentFields } from '../../../shared/collections';
import { CHAT_MAIN_THREAD_ID, PLACEHOLDER_CHAT_ID } from '../../../shared/constants';
import type { AppChat } from '../../../shared/types';
import { fetchTopic } from '../topics/loading';
import { abortPreviousChatRequests } from './abortRequests';
import type { OpeningOptions } from './openChat';
import { beginOpening, overtakeOpenings } from './pendingOpenings';

/**
 * `isComments` decides between the two forms. The fields that are `undefined` in one form let
 * `payload.threadId` and `focusMessageId` be read without telling the forms apart first.
 */
export type OpenThread = OpeningOptions &
  (
    | { chatId: string; threadId: number; isComments?: false; focusMessageId?: undefined }
    | {
        /** The comments of a channel post. The ids of their thread are only known after it was opened once. */
        isComments: true;
        originChannelId: string;
        originMessageId: number;
        focusMessageId?: number;
        /**
         * Without it, the comments go through loading even if their thread is known, because the
         * handler shows a known thread at once only when it has both ids.
         */
        chatId?: string;
        threadId?: undefined;
      }
  );

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /**
     * Opens a topic, the comments of a post, the replies to a message, or the main thread, which is the chat itself.
     */
    openThread: OpenThread;
  }
}

type Thread = { chatId: string; threadId: number };
type Options = OpeningOptions & { tabId: number };
type Discussion = NonNullable<Awaited<ReturnType<typeof fetchDiscussion>>>;

addActionHandler('openThread', (global, actions, payload) => {
  const { type, noForumTopicPanel, shouldReplaceHistory, shouldReplaceLast, tabId = readCurrentTabId() } = payload;
  const options = { type, noForumTopicPanel, shouldReplaceHistory, shouldReplaceLast, tabId };
  if (!payload.isComments && payload.threadId === CHAT_MAIN_THREAD_ID) {
    actions.openChat({ id: payload.chatId, ...options });
    return undefined;
  }

  const origin = findOrigin(payload);
  const chat = selectChat(global, origin.chatId);
  if (!chat) return undefined;

  const isTopic = chat.isForum && !payload.isComments;
  // A topic needs no lookup, as its id is already the thread id. Other threads count as known only
  // if their record can fill the list.
  const knownThreadId = isTopic ? origin.threadId : findKnownThread(global, origin, tabId);
  if (payload.chatId && knownThreadId) {
    if (isTopic && !chat.topics?.[knownThreadId]) void loadMissingTopic(actions, chat, knownThreadId, tabId);
    showThread(actions, { chatId: payload.chatId, threadId: knownThreadId }, payload, options);
    return overtakeOpenings(global, tabId);
  }

  // The former request is aborted under the id of the message it was started with, since the real
  // thread id of comments isn't known while they load.
  const { loadingThread } = selectTabRecord(global, tabId) ?? {};
  if (loadingThread) {
    const { loadingChatId, loadingMessageId } = loadingThread;
    void callApi('abortChatRequests', { chatId: loadingChatId, threadId: loadingMessageId });
  }
  // Comments are shown after loading, other threads immediately.
  if (!payload.isComments) showThread(actions, origin, payload, options);
  void loadThread(actions, chat, payload, options);
  return writeTabState(
    global,
    { loadingThread: { loadingChatId: origin.chatId, loadingMessageId: origin.threadId } },
    tabId,
  );
});

/** Closes the topic if it was deleted. Links to it may still exist. */
async function loadMissingTopic(actions: AppActions, chat: AppChat, threadId: number, tabId: number) {
  if (await fetchTopic(chat, threadId)) return;
  // The user may have gone elsewhere during the request. Going back would then close the wrong
  // list.
  if (!isThreadOpen(getGlobal(), { chatId: chat.id, threadId }, tabId)) return;
  actions.showNotification({ message: translate('lng_message_not_found'), tabId });
  actions.openPreviousChat({ tabId });
}

/** Returns the message to which the thread belongs. For comments, that is the post in the channel. */
function findOrigin(payload: OpenThread): Thread {
  return payload.isComments
    ? { chatId: payload.originChannelId, threadId: payload.originMessageId }
    : { chatId: payload.chatId, threadId: payload.threadId };
}

/** Returns the id of a thread that was opened before, or whose first message has loaded. */
function findKnownThread(global: GlobalState, origin: Thread, tabId: number) {
  const { threadInfo, firstMessageId, listedIds = [] } = selectThread(global, origin.chatId, origin.threadId) ?? {};
  if (threadInfo?.isCommentsInfo) {
    const { chatId, threadId } = threadInfo;
    // After a sync, the ids of the thread may still be known while its record is
    // gone. Without the record, the post would be missing above its comments.
    return chatId && threadId && selectThread(global, chatId, threadId)?.firstMessageId ? threadId : undefined;
  }

  // A thread with listed messages counts as known while it is open, even if its first message is
  // missing. With `listedIds` [900, 901] and no `firstMessageId`, thread 7 is known only when this
  // tab shows it.
  const isShown = listedIds.length > 0 && isThreadOpen(global, origin, tabId);
  return firstMessageId || isShown || listedIds.includes(origin.threadId) ? origin.threadId : undefined;
}

function isThreadOpen(global: GlobalState, { chatId, threadId }: Thread, tabId: number) {
  const current = selectCurrentMessageList(global, tabId);
  return current?.chatId === chatId && current.threadId === threadId;
}

function showThread(actions: AppActions, thread: Thread, { focusMessageId }: OpenThread, options: Options) {
  const { type, shouldReplaceHistory, noForumTopicPanel, tabId } = options;
  if (focusMessageId) {
    // `focusMessage` calls `openThread` once more, without `focusMessageId`. That call then shows the thread.
    const place = { ...thread, messageListType: type, messageId: focusMessageId };
    actions.focusMessage({ ...place, shouldReplaceHistory, noForumTopicPanel, tabId });
    return;
  }
  abortPreviousChatRequests(getGlobal(), thread.chatId, thread.threadId, tabId);
  actions.processOpenChatOrThread({ ...thread, ...options });
}

async function loadThread(actions: AppActions, originChat: AppChat, payload: OpenThread, options: Options) {
  const { tabId } = options;
  const origin = findOrigin(payload);
  // Has to come before the first await, so that the opening is registered before the handler
  // returns. The answer and both callbacks below check `isWanted` before they change anything.
  const isWanted = beginOpening(tabId);
  // Also clears `loadingThread`. Callers check `isWanted` first, otherwise this would end a newer
  // opening in the same tab.
  const fail = (langKey: string) => {
    setGlobal(overtakeOpenings(getGlobal(), tabId));
    actions.showNotification({ message: translate(langKey), tabId });
  };

  const discussion = await fetchDiscussion(originChat, origin.threadId);
  if (!isWanted()) return;
  const chatId = payload.chatId ?? discussion?.chatId;
  if (!discussion || !chatId) {
    fail(payload.isComments ? 'ChannelPostDeleted' : 'lng_message_not_found');
    // Goes back only from a list that is useless without the thread: the placeholder or the thread
    // itself. If the comments of post 5 fail to load while its channel is open, the open list is
    // the main thread, not 5, so the channel stays.
    const isWaiting = selectIsChatOpen(getGlobal(), PLACEHOLDER_CHAT_ID, tabId);
    if (isWaiting || isThreadOpen(getGlobal(), origin, tabId)) actions.openPreviousChat({ tabId });
    return;
  }

  // The requested thread id wins over the one in the answer: a request for 7 stays 7 even if the
  // discussion names 50. Only comments take theirs from the answer.
  const thread = { chatId, threadId: payload.threadId ?? discussion.threadId };
  const withDiscussion = addDiscussion(getGlobal(), thread, discussion);
  // Stored before the viewport is loaded, so that `findKnownThread` can find `firstMessageId` when
  // the thread is opened again.
  setGlobal(payload.isComments ? linkComments(withDiscussion, origin, thread) : withDiscussion);
  actions.loadViewportMessages({
    ...thread,
    tabId,
    onLoaded: () => {
      if (!isWanted()) return;
      setGlobal(overtakeOpenings(getGlobal(), tabId));
      showThread(actions, thread, payload, options);
    },
    onError: () => {
      if (isWanted()) fail('Group.ErrorAccessDenied');
    },
  });
}

function fetchDiscussion(chat: AppChat, messageId: number) {
  return callApi('fetchDiscussionMessage', { chat, messageId });
}

export function addDiscussion(global: GlobalState, { chatId, threadId }: Thread, discussion: Discussion) {
  const { messages, firstMessageId } = discussion;
  const withPeers = addFoundPeers(global, discussion);
  return updateThread(addMessages(withPeers, messages), chatId, threadId, { firstMessageId });
}

/** Connects the post with its thread in the discussion group, so that both have the same counters. */
function linkComments(global: GlobalState, post: Thread, { chatId, threadId }: Thread) {
  const { messagesCount, lastCountedMessageId, lastMessageId, lastReadInboxMessageId, recentReplierIds } =
    selectThreadInfo(global, post.chatId, post.threadId) ?? {};
  // The post points to the thread and, below, the thread points back to the post.
  // `findKnownThread` follows the first link.
  const withPost = updateThreadInfo(global, post.chatId, post.threadId, {
    isCommentsInfo: true,
    originChannelId: post.chatId,
    originMessageId: post.threadId,
    chatId,
    threadId,
  });
  // The counters come from the post and may be absent there. Leaving those out avoids passing
  // `undefined` for a counter that the thread may already have.
  return updateThreadInfo(withPost, chatId, threadId, {
    ...omitAbsentFields({
      messagesCount,
      lastCountedMessageId,
      lastMessageId,
      lastReadInboxMessageId,
      recentReplierIds,
    }),
    isCommentsInfo: false,
    chatId,
    threadId,
    fromChannelId: post.chatId,
    fromMessageId: post.threadId,
  });
}
