import { lateComponent } from '../../../app/lateComponent';
import Vexel, { useStableCallback, useState, useTranslateFunction, type VexelNode } from '../../../framework';
import { SCHEDULED_WHEN_ONLINE } from '../../../shared/constants';
import { getDayStart } from '../../../shared/formats/dateFormats';
import type { NoneToVoid } from '../../../shared/schedulers';
import { toLocalTime, toServerSeconds } from '../../../shared/serverTime';

const CalendarModal = lateComponent('calendar', 'CalendarModal');

type Question = { selectedAt: number; maxAt: number; onChoose: (scheduledAt: number) => void };

type Options = {
  /** The initial time in seconds of the server's clock. By default, the current time. */
  openAt?: number;
  onCancel?: NoneToVoid;
};

const MINUTE_MS = 60_000;

/**
 * Asks when a message shall be sent. Returns a function that opens the calendar, the calendar to render,
 * and whether it is open. The function's callback receives the time in seconds of the server's clock.
 */
export function useScheduleCalendar(
  canScheduleUntilOnline: boolean,
  { openAt, onCancel }: Options = {},
): [ask: (onChoose: Question['onChoose']) => void, calendar: VexelNode, isAsking: boolean] {
  const translate = useTranslateFunction();
  const [question, setQuestion] = useState<Question | undefined>(undefined);

  const ask = useStableCallback((onChoose: Question['onChoose']) => {
    const now = Date.now();
    const isOpenAtTime = openAt && openAt !== SCHEDULED_WHEN_ONLINE;
    const selectedAt = isOpenAtTime ? toLocalTime(openAt) : now;
    const lastDay = getDayStart(now);
    lastDay.setFullYear(lastDay.getFullYear() + 1);
    setQuestion({ selectedAt: new Date(selectedAt).setSeconds(0, 0), maxAt: lastDay.getTime(), onChoose });
  });

  const answer = useStableCallback((scheduledAt: number) => {
    setQuestion(undefined);
    question?.onChoose(scheduledAt);
  });
  const handleSubmit = useStableCallback((date: Date) => {
    const sendAt = Math.max(date.getTime(), Date.now() + MINUTE_MS);
    answer(toServerSeconds(sendAt));
  });
  const handleWhenOnline = useStableCallback(() => answer(SCHEDULED_WHEN_ONLINE));
  const handleClose = useStableCallback(() => {
    setQuestion(undefined);
    onCancel?.();
  });

  const calendar = (
    <CalendarModal
      isOpen={Boolean(question)}
      selectedAt={question?.selectedAt}
      maxAt={question?.maxAt}
      isFutureMode
      withTimePicker
      secondButtonLabel={canScheduleUntilOnline ? translate('Schedule.SendWhenOnline') : undefined}
      onSubmit={handleSubmit}
      onSecondButtonClick={handleWhenOnline}
      onClose={handleClose}
    />
  );
  return [ask, calendar, Boolean(question)];
}
