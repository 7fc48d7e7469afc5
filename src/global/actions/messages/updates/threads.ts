/*
 * Applies server updates about pinned messages and thread infos to the stored threads. Both
 * functions first write what the update says, then collect the changes per thread in a
 * `ThreadsDraft` and commit them together.
 */
import type { AppUpdateOf } from '../../../../shared/types';
import type { AppActions } from '../../../actionPayloads';
import { sortIdsDesc } from '../../../helpers';
import { ThreadsDraft, updateChatMessages, updateThreadInfoList } from '../../../reducers';
import { withoutItems } from '../../../reducers/patch';
import { selectChat, selectIdsByThread, selectPinnedIds, selectThreadInfo } from '../../../selectors';
import type { GlobalState } from '../../../types';

export function applyPinnedIds(
  global: GlobalState,
  { chatId, messageIds, isPinned }: AppUpdateOf<'updatePinnedIds'>,
): GlobalState {
  const draft = new ThreadsDraft(updateChatMessages(global, chatId, messageIds, { isPinned }));
  for (const [threadId, ids] of selectIdsByThread(global, chatId, messageIds)) {
    // Taken out even when pinning, so that no id appears twice. With 9 and 5 pinned, pinning 7 and
    // 5 gives 9, 7, 5; unpinning 5 leaves 9.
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
  for (const { chatId, threadId, lastReadInboxMessageId } of threadInfoUpdates) {
    const chat = chatId ? selectChat(newGlobal, chatId) : undefined;
    if (!chat || !threadId) continue;
    // Topics have read positions of their own, so that of the forum is not carried over to them.
    if (chat.isForum) {
      // Read on another device: only the server knows how much is left.
      const readId = selectThreadInfo(global, chat.id, threadId)?.lastReadInboxMessageId;
      // Compared with `global`, the state before the update, because `newGlobal` already holds the
      // new position and would show no difference.
      const isReadOn = lastReadInboxMessageId && lastReadInboxMessageId !== readId;
      if (isReadOn && chat.topics?.[threadId]) actions.loadTopicById({ chatId: chat.id, topicId: threadId });
      continue;
    }
    // With the chat read up to 50 and the thread reported at 40 or without a position, the thread
    // gets 50.
    if (!chat.lastReadInboxMessageId) continue;
    // What has been read in the chat has been read in its threads.
    draft.mergeInfo(chat.id, threadId, {
      lastReadInboxMessageId: Math.max(lastReadInboxMessageId ?? 0, chat.lastReadInboxMessageId),
    });
  }
  return draft.commit();
}
