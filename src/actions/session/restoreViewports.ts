import { ThreadsDraft } from '../../global/reducers';
import type { GlobalState, TabState, TabThread } from '../../global/types';
import { isLocalMessageId } from '../../shared/messageIds';

/** A new tab opens each chat where it was read last, as far as those messages are here. */
export function restoreViewports(global: GlobalState) {
  const draft = new ThreadsDraft(global);
  const tabThreads: TabState['tabThreads'] = {};

  for (const [chatId, { byId, threadsById }] of Object.entries(global.messages.byChatId)) {
    for (const [threadId, { lastViewportIds }] of Object.entries(threadsById)) {
      const isComplete = lastViewportIds?.every((id) => isLocalMessageId(id) || byId[id]);
      const viewportIds = isComplete ? lastViewportIds : undefined;
      draft.merge(chatId, Number(threadId), { lastViewportIds: viewportIds, listedIds: viewportIds });
      if (!viewportIds) continue;

      const chatThreads: Record<number, TabThread> = tabThreads[chatId] ?? {};
      chatThreads[Number(threadId)] = { viewportIds };
      tabThreads[chatId] = chatThreads;
    }
  }
  return { threads: draft.commit(), tabThreads };
}
