import { ThreadsDraft } from '../../global/reducers';
import type { GlobalState, TabState, TabThread } from '../../global/types';
import { isLocalMessageId } from '../../shared/messageIds';

/**
 * Shows the messages that were last on the screen when a new tab opens a
 * chat, if they have loaded. Messages that other tabs have loaded stay.
 */
export function restoreViewports(global: GlobalState) {
  const draft = new ThreadsDraft(global);
  const tabThreads: TabState['tabThreads'] = {};

  for (const [chatId, { byId, threadsById }] of Object.entries(global.messages.byChatId)) {
    const keepIfStored = (ids: number[] | undefined) =>
      ids?.every((id) => isLocalMessageId(id) || byId[id]) ? ids : undefined;
    for (const [threadId, { lastViewportIds, listedIds }] of Object.entries(threadsById)) {
      const viewportIds = keepIfStored(lastViewportIds);
      draft.merge(chatId, Number(threadId), { lastViewportIds: viewportIds, listedIds: keepIfStored(listedIds) });
      if (!viewportIds) continue;

      const chatThreads: Record<number, TabThread> = tabThreads[chatId] ?? {};
      chatThreads[Number(threadId)] = { viewportIds };
      tabThreads[chatId] = chatThreads;
    }
  }
  return { threads: draft.commit(), tabThreads };
}
