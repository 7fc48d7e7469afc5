/*
 * Maintains message threads, the thread state of each tab, and the topics of a chat. Changes to
 * shared threads are gathered in a `ThreadsDraft` and written in one commit, while tab state goes
 * through `writeTabState`. The draft also keeps the counters of a channel post's comments equal to
 * those of the matching thread in the discussion group. Topic updates first change the chat's
 * entry and then, where a last message is given, the thread that has the topic's id.
 */
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import type {
  AppChat,
  AppCommentsInfo,
  AppFormattedText,
  AppMessage,
  AppMessageThreadInfo,
  AppThreadInfo,
  AppThreadReadMark,
  AppTopic,
} from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { sortIdsAsc, sortIdsDesc } from '../helpers/idLists';
import { selectTabRecord } from '../selectors/tabs';
import {
  selectEditingId,
  selectEditingScheduledId,
  selectThread,
  selectThreadParam,
  selectViewportIds,
} from '../selectors/threads';
import { MESSAGE_LIST_SLICE, MESSAGE_LIST_VIEWPORT_LIMIT } from '../sliceSizes';
import type { ChatMessages, GlobalState, MessageListEntry, TabThread, ThreadState } from '../types';
import { updateChatEntry } from './chats';
import { appendNew, keepListIfEqual, omitEntry, patch, patchEntries } from './patch';
import { writeTabState } from './tabs';
import { withUnreadTopics } from './unread';

export type ThreadInfoChanges = Partial<AppCommentsInfo> | Partial<AppMessageThreadInfo>;

/**
 * Shared by all chats that have no messages yet, so it must only be copied with `patch`, never
 * changed in place.
 */
const EMPTY_CHAT_MESSAGES: ChatMessages = { byId: {}, threadsById: {} };

/** Without `changes`, the thread's record is removed. */
export function updateThread(
  global: GlobalState,
  chatId: string,
  threadId: number,
  changes: Partial<ThreadState> | undefined,
): GlobalState {
  if (!changes) {
    const chatMessages = global.messages.byChatId[chatId] as ChatMessages | undefined;
    // An unknown chat has nothing to remove, and no empty entry is created for it.
    return chatMessages
      ? writeChatMessages(global, chatId, { threadsById: omitEntry(chatMessages.threadsById, threadId) })
      : global;
  }

  const draft = new ThreadsDraft(global);
  draft.merge(chatId, threadId, changes);
  return draft.commit();
}

export function replaceThreadParam<Field extends keyof ThreadState>(
  global: GlobalState,
  chatId: string,
  threadId: number,
  field: Field,
  value: ThreadState[Field],
): GlobalState {
  return updateThread(global, chatId, threadId, { [field]: value });
}

/** Sets the message that is being edited. The changed text of another message is not kept for it. */
export function replaceEditedMessage(
  global: GlobalState,
  { chatId, threadId, type }: MessageListEntry,
  messageId?: number,
  draft?: AppFormattedText,
): GlobalState {
  if (type === 'scheduled') {
    // Scheduled messages are edited through the chat's main thread, whatever `threadId` the list
    // has. If the same message is set again, the function returns early and the passed `draft` is
    // not written.
    if (messageId === selectEditingScheduledId(global, chatId)) return global;
    const changes = { editingScheduledId: messageId, editingScheduledDraft: draft };
    return updateThread(global, chatId, CHAT_MAIN_THREAD_ID, changes);
  }
  if (messageId === selectEditingId(global, chatId, threadId)) return global;
  return updateThread(global, chatId, threadId, { editingId: messageId, editingDraft: draft });
}

export function replaceTabThreadParam<Field extends keyof TabThread>(
  global: GlobalState,
  chatId: string,
  threadId: number,
  field: Field,
  value: TabThread[Field],
  tabId = readCurrentTabId(),
): GlobalState {
  // The ids on the screen are also kept in the shared thread as `lastViewportIds`. That copy is
  // written even if the tab no longer exists, because only the tab's own write is skipped then.
  const withLastViewport =
    field === 'viewportIds'
      ? replaceThreadParam(global, chatId, threadId, 'lastViewportIds', value as TabThread['viewportIds'])
      : global;

  const tabThreads = selectTabRecord(global, tabId)?.tabThreads;
  const chatThreads = tabThreads?.[chatId] as Record<number, TabThread> | undefined;
  // Other fields of the thread and other threads of the chat are carried over. The missing levels
  // are created on the first write.
  const changed = patch(chatThreads, { [threadId]: patch(chatThreads?.[threadId], { [field]: value }) });
  return writeTabState(withLastViewport, { tabThreads: patch(tabThreads, { [chatId]: changed }) }, tabId);
}

/** Adds a message to those on the screen. If there are too many, the oldest ones are removed. */
export function addViewportId(
  global: GlobalState,
  chatId: string,
  threadId: number,
  messageId: number,
  tabId = readCurrentTabId(),
): GlobalState {
  const stored = selectViewportIds(global, chatId, threadId, tabId) ?? [];
  if (stored.includes(messageId)) return global;

  // The newest ids are at the end, since the list is stored in ascending order, so the negative
  // start cuts off the oldest. If the slice size were 40, the last 20 would stay and the new
  // message would make 21.
  const kept = stored.length < MESSAGE_LIST_VIEWPORT_LIMIT ? stored : stored.slice(-MESSAGE_LIST_SLICE / 2);
  return replaceTabThreadParam(global, chatId, threadId, 'viewportIds', sortIdsAsc([...kept, messageId]), tabId);
}

export function safeReplaceViewportIds(
  global: GlobalState,
  chatId: string,
  threadId: number,
  ids: readonly number[],
  tabId = readCurrentTabId(),
): GlobalState {
  const stored = selectViewportIds(global, chatId, threadId, tabId);
  // The copy keeps the caller's list unchanged, and the sort means that ids may be passed in any
  // order.
  const sorted = keepListIfEqual(stored, sortIdsAsc([...ids]));
  return replaceTabThreadParam(global, chatId, threadId, 'viewportIds', sorted, tabId);
}

export function replacePinnedIds(
  global: GlobalState,
  chatId: string,
  threadId: number,
  ids: readonly number[],
): GlobalState {
  const stored = selectThreadParam(global, chatId, threadId, 'pinnedIds');
  // Pinned messages run from the highest id to the lowest, the reverse of the viewport.
  const sorted = keepListIfEqual(stored, sortIdsDesc([...ids]));
  return replaceThreadParam(global, chatId, threadId, 'pinnedIds', sorted);
}

export function updateThreadInfo(
  global: GlobalState,
  chatId: string,
  threadId: number,
  changes: ThreadInfoChanges,
  shouldNotPropagate = false,
): GlobalState {
  const draft = new ThreadsDraft(global);
  draft.mergeInfo(chatId, threadId, changes, shouldNotPropagate);
  return draft.commit();
}

export function updateThreadInfoList(
  global: GlobalState,
  infos: readonly (AppThreadInfo | AppThreadReadMark)[],
): GlobalState {
  // One draft takes the whole list, so two entries for the same thread add up in their order and
  // the state is copied once at the end.
  const draft = new ThreadsDraft(global);
  for (const info of infos) {
    // Comments info is stored under the channel post it belongs to, because its own `chatId` and
    // `threadId` point to the thread in the discussion group. Read marks may lack the field, hence
    // the `in` check.
    if ('isCommentsInfo' in info && info.isCommentsInfo) {
      draft.mergeInfo(info.originChannelId, info.originMessageId, info);
    } else {
      draft.mergeInfo(info.chatId, info.threadId, info);
    }
  }
  return draft.commit();
}

/** Counts a new or deleted comment on a channel post. `forwardInfo` is that of the post's copy in the discussion group. */
export function updateThreadInfoFromForward(
  global: GlobalState,
  { forwardInfo }: AppMessage,
  lastMessageId: number | undefined,
  isDelete = false,
): GlobalState {
  const { channelPostId, fromChatId } = forwardInfo ?? {};
  // Messages that aren't a copy of a channel post have no counter to change.
  if (!channelPostId || !fromChatId) return global;

  const threadInfo = selectThreadParam(global, fromChatId, channelPostId, 'threadInfo');
  // A new comment counts only if its id is above `lastCountedMessageId`: with 10 counted, 11 adds
  // one and 10 changes nothing. A deletion skips this check. The post's info must be stored
  // already, as none is created here.
  if (!threadInfo || (!isDelete && (lastMessageId ?? 0) <= (threadInfo.lastCountedMessageId ?? -1))) return global;

  // This goes through `mergeInfo`, so the linked thread in the discussion group gets the new count
  // as well.
  return updateThreadInfo(global, fromChatId, channelPostId, {
    lastMessageId,
    messagesCount: (threadInfo.messagesCount ?? 0) + (isDelete ? -1 : 1),
  });
}

export function addListedTopicIds(global: GlobalState, chatId: string, topicIds: readonly number[]): GlobalState {
  const listedTopicIds = appendNew(global.chats.byId[chatId]?.listedTopicIds, topicIds);
  return updateChatEntry(global, chatId, { listedTopicIds });
}

export function updateTopicEntries(
  global: GlobalState,
  chatId: string,
  topicsCount: number | undefined,
  topics: readonly AppTopic[],
): GlobalState {
  // If a topic is listed twice, the later entry wins. Stored topics that aren't in the list stay,
  // so the list may be a single page.
  const byId = new Map(topics.map((topic) => [topic.id, topic]));
  const chat = global.chats.byId[chatId];
  const changes = { topics: patchEntries(chat?.topics ?? {}, byId), topicsCount };
  const withTopics = updateChatEntry(global, chatId, withUnreadTopics(chat, changes));
  return writeTopicThreads(withTopics, chatId, topics);
}

/** `chatChanges` are written to the chat in the same step. */
export function updateTopicEntry(
  global: GlobalState,
  chatId: string,
  topicId: number,
  changes: Partial<AppTopic>,
  chatChanges?: Partial<AppChat>,
): GlobalState {
  const chat = global.chats.byId[chatId];
  if (!chat) return global;

  const topic = patch(chat.topics?.[topicId], changes);
  // Changes to an unknown topic are dropped unless they bring its `id`, because a partial record
  // would be no usable topic. The `chatChanges` aren't written in that case either.
  if (!topic.id) return global;

  const topics = patch(chat.topics, { [topicId]: topic });
  // `topics` comes after the spread, so it wins over a `topics` field in `chatChanges`.
  const withTopic = updateChatEntry(global, chatId, withUnreadTopics(chat, { ...chatChanges, topics }));
  // The thread only gets the topic's last message. Its counters may be newer than those of the topic.
  return changes.lastMessageId ? writeTopicThreads(withTopic, chatId, [topic]) : withTopic;
}

export function removeTopicEntry(global: GlobalState, chatId: string, topicId: number): GlobalState {
  const chat = global.chats.byId[chatId];
  // A second removal of the same topic stops here, so `topicsCount` isn't lowered twice.
  if (!chat?.topics?.[topicId]) return global;

  const { topicsCount, listedTopicIds, orderedPinnedTopicIds } = chat;
  const isOther = (id: number) => id !== topicId;
  // A count that is undefined or 0 stays as it is, so it can't drop below zero. The topic's thread
  // is not removed with it.
  const changes = {
    topics: omitEntry(chat.topics, topicId),
    topicsCount: topicsCount && topicsCount - 1,
    listedTopicIds: listedTopicIds?.filter(isOther),
    orderedPinnedTopicIds: orderedPinnedTopicIds?.filter(isOther),
  };
  return updateChatEntry(global, chatId, withUnreadTopics(chat, changes));
}

export function writeChatMessages(global: GlobalState, chatId: string, changes: Partial<ChatMessages>): GlobalState {
  const { byChatId } = global.messages;
  const chatMessages = (byChatId[chatId] as ChatMessages | undefined) ?? EMPTY_CHAT_MESSAGES;
  // Copies each level from the chat up to the state, so other chats keep their objects.
  return patch(global, {
    messages: patch(global.messages, { byChatId: patch(byChatId, { [chatId]: patch(chatMessages, changes) }) }),
  });
}

function writeTopicThreads(global: GlobalState, chatId: string, topics: readonly AppTopic[]): GlobalState {
  const draft = new ThreadsDraft(global);
  for (const { id, lastMessageId } of topics) {
    // A topic's id is at once the id of its thread and of the thread's first message.
    draft.merge(chatId, id, { firstMessageId: id });
    draft.mergeInfo(chatId, id, { lastMessageId, threadId: id, chatId });
  }
  return draft.commit();
}

/** Collects the changes of many threads, so that each map that contains them is copied only once. */
export class ThreadsDraft {
  /**
   * Holds the full new state of each changed thread, by chat and then by thread. Nothing reaches
   * the global state before `commit`.
   */
  private readonly changedByChatId = new Map<string, Map<number, ThreadState>>();

  /**
   * The draft stays tied to this state. Changes made to the global state elsewhere after this
   * point are not in the result of `commit`, so a draft should be filled and committed in one go.
   */
  constructor(private readonly global: GlobalState) {}

  read(chatId: string, threadId: number): ThreadState | undefined {
    // Looks at the draft first, so that a second change to a thread builds on the first. Reading
    // the global state alone would lose the earlier one.
    return this.changedByChatId.get(chatId)?.get(threadId) ?? selectThread(this.global, chatId, threadId);
  }

  merge(chatId: string, threadId: number, changes: Partial<ThreadState>) {
    const changedThreads = this.changedByChatId.get(chatId) ?? new Map<number, ThreadState>();
    changedThreads.set(threadId, patch(this.read(chatId, threadId), changes));
    this.changedByChatId.set(chatId, changedThreads);
  }

  /**
   * The comments of a channel post and their thread in the
   * discussion group have the same counters, so both are updated.
   */
  mergeInfo(chatId: string, threadId: number, changes: ThreadInfoChanges, shouldNotPropagate = false) {
    // The info is merged before the counters are taken from it, so the linked thread gets complete
    // values even if `changes` holds just one of them.
    const threadInfo = patch<AppThreadInfo>(this.read(chatId, threadId)?.threadInfo, changes as Partial<AppThreadInfo>);

    if (!shouldNotPropagate) {
      const { messagesCount, lastCountedMessageId, lastMessageId, lastReadInboxMessageId } = threadInfo;
      const linked = readLinkedThread(threadInfo);
      if (linked) {
        const counters = { messagesCount, lastCountedMessageId, lastMessageId, lastReadInboxMessageId };
        // The two threads may point at each other, so `true` stops the second call from coming
        // back here. If a post's comments go to a count of 8, the group's thread is also set to 8.
        // Only counters are passed on, because each side has its own ids and link fields.
        this.mergeInfo(linked.chatId, linked.threadId, counters, true);
      }
    }

    this.merge(chatId, threadId, { threadInfo });
  }

  /**
   * Returns the new state and leaves the original untouched. Changed threads are grouped by chat,
   * so a chat with 20 changed threads has its `threadsById` built once, not 20 times.
   */
  commit(): GlobalState {
    const { byChatId } = this.global.messages;
    const changedChats = new Map<string, ChatMessages>();
    for (const [chatId, changedThreads] of this.changedByChatId) {
      const chatMessages = (byChatId[chatId] as ChatMessages | undefined) ?? EMPTY_CHAT_MESSAGES;
      const threadsById = patchEntries(chatMessages.threadsById, changedThreads);
      changedChats.set(chatId, patch(chatMessages, { threadsById }));
    }
    return patch(this.global, {
      messages: patch(this.global.messages, { byChatId: patchEntries(byChatId, changedChats) }),
    });
  }
}

function readLinkedThread(info: AppThreadInfo) {
  // The link is stored differently on each side: comments info names the discussion thread, while
  // the thread's info names the channel and post it came from. If either half of the pair is
  // missing, there is no link and the counters stay on one side.
  if (info.isCommentsInfo) {
    return info.chatId && info.threadId ? { chatId: info.chatId, threadId: info.threadId } : undefined;
  }
  return info.fromChannelId && info.fromMessageId
    ? { chatId: info.fromChannelId, threadId: info.fromMessageId }
    : undefined;
}
