import type { AppInputReplyInfo } from '../../shared/types';
import { makePerClient } from './client';
import { setTimer } from './surroundings';

// A message takes the draft of its thread along. The next text may be written before the message arrives, as with a large
// file or a slow connection, and must not go with it.

type Thread = { chat: { id: string }; replyInfo?: AppInputReplyInfo };

const getDrafts = makePerClient(() => ({
  /** Threads in which something has been written since their draft was sent. */
  continued: new Set<string>(),
  /** How many drafts of a thread are on their way to the server. */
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
    // What came together with the answer is older as well.
    setTimer(() => changeCount(-1), 0);
  }
}

/** What the server tells of a draft by then is older. */
export const isDraftBeingSaved = (chatId: string, topId?: number) =>
  Boolean(getDrafts().savingCounts.get(keyOf(chatId, topId)));
