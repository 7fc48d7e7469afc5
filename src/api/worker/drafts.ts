import { makeLatestRequests } from '../../shared/requests';
import type { AppInputReplyInfo } from '../../shared/types';
import { makePerClient } from './client';
import { setTimer } from './surroundings';

// Sending a message deletes the draft of its thread. But the user may write the next text before the message has
// arrived, and that draft must stay.

type Thread = { chat: { id: string }; replyInfo?: AppInputReplyInfo };

const getDrafts = makePerClient(() => ({
  /** Threads whose draft has changed since it was sent as a message, with functions that save it again. */
  continued: new Map<string, () => void>(),
  /** For each thread, how many requests to save its draft are running. */
  savingCounts: new Map<string, number>(),
  savings: makeLatestRequests<string>(),
  /** Threads with updates that came while their draft was being saved. Some may be newer than ours. */
  doubtful: new Set<string>(),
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

/** A message that reaches the server late also deletes the draft that was written after it. */
export const saveDraftAgain = (thread: Thread) => getDrafts().continued.get(keyOfThread(thread))?.();

type Steps<Result> = {
  /** Gets a function that tells whether the draft is still the latest one of its thread. */
  save: (isLatest: () => boolean) => Promise<Result>;
  /** Called if another device may have changed the draft in the meantime. */
  reload: () => void;
  /** Called if the draft was sent as a message that has overtaken it. */
  remove: () => void;
};

export async function followDraftSaving<Result>(thread: Thread, hasText: boolean, steps: Steps<Result>) {
  const { continued, savingCounts, savings, doubtful } = getDrafts();
  const key = keyOfThread(thread);
  if (hasText) continued.set(key, () => void followDraftSaving(thread, hasText, steps));
  else continued.delete(key);

  const changeCount = (change: number) => savingCounts.set(key, (savingCounts.get(key) ?? 0) + change);
  changeCount(1);
  try {
    const result = await steps.save(savings.begin(key));
    if (result && hasText && !savings.has(key)) steps.remove();
    return result;
  } finally {
    // Updates that came with the answer are processed before this timer runs. Drafts in them are older, too.
    setTimer(() => {
      changeCount(-1);
      if (!savingCounts.get(key) && doubtful.delete(key)) steps.reload();
    }, 0);
  }
}

/** While a draft is being saved, drafts in the server's updates are usually older than ours, so they have to wait. */
export function isDraftBeingSaved(chatId: string, topId?: number) {
  const { continued, savingCounts, doubtful } = getDrafts();
  const key = keyOf(chatId, topId);
  if (!savingCounts.get(key)) {
    // Another device has replaced the draft.
    continued.delete(key);
    return false;
  }
  doubtful.add(key);
  return true;
}
