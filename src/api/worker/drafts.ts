import type { AppInputReplyInfo } from '../../shared/types';
import { makePerClient } from './client';
import { setTimer } from './surroundings';

// Sending a message deletes the draft of its thread. But the user may write the next text before the message has
// arrived, and that draft must stay.

type Thread = { chat: { id: string }; replyInfo?: AppInputReplyInfo };

const getDrafts = makePerClient(() => ({
  /** Threads whose draft has changed since it was sent as a message. */
  continued: new Set<string>(),
  /** For each thread, how many requests to save its draft are running. */
  savingCounts: new Map<string, number>(),
}));

const keyOf = (chatId: string, topId = 0) => `${chatId} ${topId}`;

const keyOfThread = ({ chat, replyInfo }: Thread) =>
  keyOf(chat.id, replyInfo && 'replyToTopId' in replyInfo ? replyInfo.replyToTopId : undefined);

export const noteDraftSent = (thread: Thread) => getDrafts().continued.delete(keyOfThread(thread));

export const isDraftNewer = (thread: Thread) => getDrafts().continued.has(keyOfThread(thread));

export async function followDraftSaving<Result>(thread: Thread, hasText: boolean, saving: Promise<Result>) {
  const { continued, savingCounts } = getDrafts();
  const key = keyOfThread(thread);
  if (hasText) continued.add(key);
  else continued.delete(key);

  const changeCount = (change: number) => savingCounts.set(key, (savingCounts.get(key) ?? 0) + change);
  changeCount(1);
  try {
    return await saving;
  } finally {
    // Updates that came with the answer are processed before this timer runs. Drafts in them are older, too.
    setTimer(() => changeCount(-1), 0);
  }
}

/** While a draft is being saved, drafts in the server's updates are older than ours. */
export const isDraftBeingSaved = (chatId: string, topId?: number) =>
  Boolean(getDrafts().savingCounts.get(keyOf(chatId, topId)));
