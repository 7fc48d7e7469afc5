/*
 * Computes the state after a topic is gone: its entry is removed, and each tab loses the edit
 * panel and the history entries that belong to it.
 */
import type { AppActions } from '../../../global/actionPayloads';
import { removeTopicEntry, writeTabState } from '../../../global/reducers';
import type { GlobalState, MessageListEntry } from '../../../global/types';

/** Removes a deleted topic and closes it in all tabs. Only for the return value of action handlers. */
export function leaveTopic(global: GlobalState, actions: AppActions, chatId: string, topicId: number): GlobalState {
  const isTopic = (list?: MessageListEntry) => list?.chatId === chatId && list.threadId === topicId;

  let newGlobal = removeTopicEntry(global, chatId, topicId);
  for (const { id: tabId, messageLists, editTopicPanel } of Object.values(global.byTabId)) {
    if (editTopicPanel?.chatId === chatId && editTopicPanel.topicId === topicId) {
      newGlobal = writeTabState(newGlobal, { editTopicPanel: undefined }, tabId);
    }
    if (!messageLists.some(isTopic)) continue;

    const current = messageLists.at(-1)!;
    // The last entry stays even if it is the topic, since `openChat` closes it below. With topic 7
    // deleted, the history 7, 8, 7 becomes 8, 7 here and ends as 8.
    const others = messageLists.filter((list) => list === current || !isTopic(list));
    newGlobal = writeTabState(newGlobal, { messageLists: others }, tabId);
    if (isTopic(current)) actions.openChat({ id: undefined, tabId });
  }
  return newGlobal;
}
