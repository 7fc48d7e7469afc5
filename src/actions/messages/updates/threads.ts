/*
 * Applies two kinds of updates to the state of threads: which messages are pinned, and how far a
 * thread has been read. Both functions first put the update into the global state, then collect
 * the changes of single threads in a draft made from this new state, and return what its commit
 * gives.
 */
import type { AppActions } from '../../../global/actionPayloads';
import { sortIdsDesc } from '../../../global/helpers';
import { ThreadsDraft, updateChatMessages, updateThreadInfoList } from '../../../global/reducers';
import { withoutItems } from '../../../global/reducers/patch';
import { selectChat, selectIdsByThread, selectPinnedIds, selectThreadInfo } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import type { AppUpdateOf } from '../../../shared/types';

export function applyPinnedIds(
  global: GlobalState,
  { chatId, messageIds, isPinned }: AppUpdateOf<'updatePinnedIds'>,
): GlobalState {
  const draft = new ThreadsDraft(updateChatMessages(global, chatId, messageIds, { isPinned }));
  for (const [threadId, ids] of selectIdsByThread(global, chatId, messageIds)) {
    // The ids are taken out first, so that pinning a message again doesn't list it twice: [7, 4]
    // and a repeated 4 give [7], then [7, 4].
    const others = withoutItems(selectPinnedIds(global, chatId, threadId) ?? [], ids);
    draft.merge(chatId, threadId, { pinnedIds: isPinned ? sortIdsDesc([...others, ...ids]) : others });
  }
  return draft.commit();
}

export function applyThreadInfos(
  global: GlobalState,
  actions: AppActions,
  { threadInfoUpdates }: AppUpdateOf<'updateThreadInfos'>,
): GlobalState {
  const newGlobal = updateThreadInfoList(global, threadInfoUpdates);

  const draft = new ThreadsDraft(newGlobal);
  for (const { chatId, threadId } of threadInfoUpdates) {
    const chat = chatId ? selectChat(newGlobal, chatId) : undefined;
    if (!chat || !threadId) continue;
    const { lastReadInboxMessageId } = selectThreadInfo(newGlobal, chat.id, threadId) ?? {};
    if (chat.isForum) {
      // The user has read the topic on another device. Only the server knows the new unread count.
      const readId = selectThreadInfo(global, chat.id, threadId)?.lastReadInboxMessageId;
      // Compared with the state before the update, so a repeated read mark doesn't load the topic
      // again.
      const isReadOn = lastReadInboxMessageId && lastReadInboxMessageId !== readId;
      if (isReadOn && chat.topics?.[threadId]) actions.loadTopicById({ chatId: chat.id, topicId: threadId });
      continue;
    }
    // The mark of a thread only rises here: 5 becomes 9 if the chat was read up to 9, but 12 stays
    // 12.
    if (!chat.lastReadInboxMessageId) continue;
    // Reading the chat also reads its threads.
    draft.mergeInfo(chat.id, threadId, {
      lastReadInboxMessageId: Math.max(lastReadInboxMessageId ?? 0, chat.lastReadInboxMessageId),
    });
  }
  return draft.commit();
}
