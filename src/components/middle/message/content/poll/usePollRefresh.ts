import { useDeferredEffect, useDelayedCall, useStableCallback } from '../../../../../framework';
import { getActions } from '../../../../../global';
import { MAX_INT_32 } from '../../../../../shared/constants';
import type { AppMessage, AppPollSummary } from '../../../../../shared/types';

type Progress = { isTimeUp: boolean; isVoted: boolean };

/** Asks for what a quiz keeps to itself until it is answered or over: the right answers and why they are. */
export function usePollRefresh(
  { chatId, id: messageId, isScheduled }: AppMessage,
  { quiz, closed, closePeriod = 0 }: AppPollSummary,
  { isTimeUp, isVoted }: Progress,
) {
  const refresh = useStableCallback(() => getActions().loadMessage({ chatId, messageId }));

  // Each answer brings another record of the poll, so nothing here may depend on that.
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
