import { callApi } from '../../../app/callApi';
import { addActionHandler, getGlobal } from '../../../global';
import { getChatThreadKey } from '../../../global/helpers';
import {
  addFoundPeers,
  addListedTopicIds,
  addMessages,
  removeTopicEntry,
  ThreadsDraft,
  updateChatEntry,
  updateTopicEntries,
  updateTopicEntry,
} from '../../../global/reducers';
import { selectChat, selectCurrentMessageList, selectDraft, selectThreadInfo } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { dropKeys } from '../../../shared/collections';
import { TOPICS_SLICE } from '../../../shared/constants';
import { makeRunningRequests } from '../../../shared/requests';
import type { AppChat, AppDraft, AppTopic } from '../../../shared/types';
import { isDraftOutdated, keepDraftEnd } from '../../messages/drafts';
import { takeAnswer } from '../../takeAnswer';

const TOPICS_FIRST_SLICE = 500;

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Loads the next topics of a forum, or the first ones again with `force`. */
    loadTopics: { chatId: string; force?: boolean };
    /** Loads a new or changed topic. With `shouldCloseChatOnError`, the tab closes the topic if it was deleted. */
    loadTopicById: { chatId: string; topicId: number; shouldCloseChatOnError?: boolean; tabId?: number };
  }
}

type TopicsPage = NonNullable<Awaited<ReturnType<typeof import('../../../api/worker/methods').fetchTopics>>>;

/** Forums whose next topics are loading. Both the chat list and the list of topics request them. */
const forumLoads = makeRunningRequests<string>();

addActionHandler('loadTopics', async (global, _actions, { chatId, force }) => {
  const chat = selectChat(global, chatId);
  const isComplete = chat?.listedTopicIds && chat.listedTopicIds.length === chat.topicsCount;
  if (!chat || chat.isRestricted || (!force && (isComplete || forumLoads.has(chatId)))) return;

  const offsetTopic = force ? undefined : findOldestTopic(chat);
  const request = {
    chat,
    offsetTopicId: offsetTopic?.id,
    offsetId: offsetTopic?.lastMessageId,
    offsetDate: offsetTopic?.date,
    limit: offsetTopic ? TOPICS_SLICE : TOPICS_FIRST_SLICE,
  };
  const load = forumLoads.run([chatId], () => callApi('fetchTopics', request));
  await takeAnswer(load, (current, answer) => {
    const withTopics = addTopics(addFoundPeers(current, answer), chat, answer, !offsetTopic);
    return addThreadMarks(withTopics, global, chatId, answer);
  });
});

function addTopics(global: GlobalState, asked: AppChat, { messages, count, topics }: TopicsPage, isFirst: boolean) {
  const { id: chatId, topics: formerTopics = {} } = asked;
  const ids = topics.map(({ id }) => id);

  let newGlobal = addMessages(global, messages);
  if (isFirst && topics.length >= count) {
    // These topics were deleted while there was no connection.
    const goneIds = Object.keys(dropKeys(formerTopics, ids)).map(Number);
    for (const topicId of goneIds) newGlobal = removeTopicEntry(newGlobal, chatId, topicId);
  }
  newGlobal = addListedTopicIds(updateTopicEntries(newGlobal, chatId, count, topics), chatId, ids);
  if (!isFirst) return newGlobal;
  const orderedPinnedTopicIds = topics.filter(({ isPinned }) => isPinned).map(({ id }) => id);
  return updateChatEntry(newGlobal, chatId, { orderedPinnedTopicIds });
}

/** Stores the drafts and read positions of the topics. */
function addThreadMarks(
  global: GlobalState,
  asked: GlobalState,
  chatId: string,
  { topics, draftsById, readInboxMessageIdByTopicId }: TopicsPage,
) {
  const threads = new ThreadsDraft(global);
  for (const { id } of topics) {
    const stored = selectDraft(global, chatId, id);
    const draft = draftsById[id] as AppDraft | undefined;
    // Without a draft in the answer, the stored one was sent or removed on another device.
    if (stored === draft || isDraftOutdated(global, asked, chatId, id, draft)) continue;
    threads.merge(chatId, id, { draft: keepDraftEnd(draft, stored) });
  }
  for (const [topicId, answeredMark] of Object.entries(readInboxMessageIdByTopicId)) {
    const readMark = selectThreadInfo(global, chatId, Number(topicId))?.lastReadInboxMessageId ?? 0;
    threads.mergeInfo(chatId, Number(topicId), { lastReadInboxMessageId: Math.max(readMark, answeredMark) });
  }
  return threads.commit();
}

/** Returns the offset of the next page. Pinned topics don't count, since they come first even if they are old. */
function findOldestTopic({ listedTopicIds = [], topics = {} }: AppChat) {
  return listedTopicIds
    .flatMap((id) => (topics[id] as AppTopic | undefined) ?? [])
    .filter(({ isPinned }) => !isPinned)
    .reduce<AppTopic | undefined>(
      (oldest, topic) => (oldest && oldest.lastMessageId <= topic.lastMessageId ? oldest : topic),
      undefined,
    );
}

/** Avoids repeated requests when many messages arrive in a new topic at once. */
const newTopicLoads = makeRunningRequests<string>();

addActionHandler('loadTopicById', async (global, actions, { chatId, topicId, shouldCloseChatOnError, tabId }) => {
  const chat = selectChat(global, chatId);
  const key = getChatThreadKey(chatId, topicId);
  if (!chat || chat.isRestricted || (newTopicLoads.has(key) && !shouldCloseChatOnError)) return;

  const isNew = !chat.topics?.[topicId];
  const topic = await newTopicLoads.run(isNew ? [key] : [], () => fetchTopic(chat, topicId));
  if (topic) {
    // The forum's unread count may already include the new topic.
    if (isNew) actions.requestChatUpdate({ chatId });
    return;
  }

  const current = selectCurrentMessageList(getGlobal(), tabId);
  const isOpen = current?.chatId === chatId && current.threadId === topicId;
  if (shouldCloseChatOnError && isOpen) actions.openChat({ tabId });
});

/** Returns nothing if the id belongs to another message. */
export async function fetchTopic(chat: AppChat, topicId: number) {
  const answer = await takeAnswer(callApi('fetchTopicById', { chat, topicId }), (global, { topic, ...found }) =>
    updateTopicEntry(addMessages(addFoundPeers(global, found), found.messages), chat.id, topicId, topic),
  );
  return answer?.topic;
}
