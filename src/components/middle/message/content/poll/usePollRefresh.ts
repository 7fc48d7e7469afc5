import { useDeferredEffect, useDelayedCall, useStableCallback } from '../../../../../framework';
import { getActions } from '../../../../../global';
import { MAX_INT_32 } from '../../../../../shared/constants';
import type { AppMessage, AppPollSummary } from '../../../../../shared/types';

type Progress = { isTimeUp: boolean; isVoted: boolean };

/**
 * Loads the correct answers and the explanation of a quiz, which the server only tells when the user has voted or the
 * time is over.
 */
export function usePollRefresh(
  { chatId, id: messageId, isScheduled }: AppMessage,
  { quiz, closed, closePeriod = 0 }: AppPollSummary,
  { isTimeUp, isVoted }: Progress,
) {
  const refresh = useStableCallback(() => getActions().loadMessage({ chatId, messageId }));

  // Each response brings a new record of the poll. If the effect depended on the record, it would never stop.
  const hasNews = Boolean(quiz) && !isScheduled && (isTimeUp || (isVoted && !closed));
  useDeferredEffect(() => {
    if (hasNews) refresh();
  }, [hasNews, isTimeUp, isVoted, closed]);

  const isRunning = quiz && !isScheduled && !closed && closePeriod > 0;
  useDelayedCall(refresh, isRunning ? Math.min(closePeriod * 1000, MAX_INT_32) : undefined, [
    chatId,
    messageId,
    isVoted,
  ]);
}
