import { makeLatestRequests } from '../../shared/requests';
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
  savings: makeLatestRequests<string>(),
}));

const keyOf = (chatId: string, topId = 0) => `${chatId} ${topId}`;

const keyOfThread = ({ chat, replyInfo }: Thread) =>
  keyOf(chat.id, replyInfo && 'replyToTopId' in replyInfo ? replyInfo.replyToTopId : undefined);

export function noteDraftSent(thread: Thread) {
  const { continued, savings } = getDrafts();
  continued.delete(keyOfThread(thread));
  savings.end(keyOfThread(thread));
}

export const isDraftNewer = (thread: Thread) => getDrafts().continued.has(keyOfThread(thread));

/** Calls `save` with a function that tells whether the draft is still the latest one of its thread. */
export async function followDraftSaving<Result>(
  thread: Thread,
  hasText: boolean,
  save: (isLatest: () => boolean) => Promise<Result>,
) {
  const { continued, savingCounts, savings } = getDrafts();
  const key = keyOfThread(thread);
  if (hasText) continued.add(key);
  else continued.delete(key);

  const changeCount = (change: number) => savingCounts.set(key, (savingCounts.get(key) ?? 0) + change);
  changeCount(1);
  try {
    return await save(savings.begin(key));
  } finally {
    // Updates that came with the answer are processed before this timer runs. Drafts in them are older, too.
    setTimer(() => changeCount(-1), 0);
  }
}

/** While a draft is being saved, drafts in the server's updates are older than ours. */
export const isDraftBeingSaved = (chatId: string, topId?: number) =>
  Boolean(getDrafts().savingCounts.get(keyOf(chatId, topId)));
