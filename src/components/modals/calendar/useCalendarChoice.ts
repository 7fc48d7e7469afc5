import { usePersistentRef, useRerender } from '../../../framework';
import { getDayStartAt } from '../../../shared/formats/dateFormats';
import { clampValue } from '../../../shared/numbers';

/** All times are in milliseconds. */
export type CalendarOptions = {
  isOpen: boolean;
  /** What is chosen at first, by default now. */
  selectedAt?: number;
  minAt?: number;
  maxAt?: number;
  /** Without limits of their own, these two begin or end with the present moment. */
  isFutureMode?: boolean;
  isPastMode?: boolean;
};

type Choice = {
  /** What was proposed when the user began to choose. */
  selectedAt?: number;
  chosenAt?: number;
  isEditingTime?: boolean;
  /** As soon as that is not the month of the chosen day. */
  shownMonth?: Date;
};

/** The server counts seconds in 32 bits. */
const LATEST_AT = (2 ** 31 - 1) * 1000;

/** The day and time that the user has come to in a calendar, and the month that it shows. */
export function useCalendarChoice({ isOpen, selectedAt, minAt, maxAt, isFutureMode, isPastMode }: CalendarOptions) {
  const rerender = useRerender();

  // Keys and clicks can follow each other faster than the page is rendered, and each goes on from the last.
  const choiceRef = usePersistentRef<Choice>({});
  if (!isOpen || choiceRef.current.selectedAt !== selectedAt) choiceRef.current = { selectedAt };
  function choose(changes: Choice) {
    choiceRef.current = { ...choiceRef.current, ...changes };
    rerender();
  }

  const now = Date.now();
  const earliestAt = Math.max(minAt ?? (isFutureMode ? now : 0), 0);
  const latestAt = Math.min(maxAt ?? (isPastMode ? now : LATEST_AT), LATEST_AT);

  function isWithinLimits(day: Date) {
    return getDayStartAt(day) >= getDayStartAt(earliestAt) && getDayStartAt(day) <= getDayStartAt(latestAt);
  }

  function getSelected() {
    const { chosenAt = selectedAt ?? now, isEditingTime } = choiceRef.current;
    return new Date(isEditingTime ? chosenAt : clampValue(chosenAt, earliestAt, latestAt));
  }

  function chooseDay(day: Date) {
    const chosenAt = getSelected().setFullYear(day.getFullYear(), day.getMonth(), day.getDate());
    choose({ chosenAt, shownMonth: undefined });
  }

  /** Until the end of the input the time may lie beyond the limits. */
  function chooseTime(hours?: number, minutes?: number) {
    const time = getSelected();
    choose({ chosenAt: time.setHours(hours ?? time.getHours(), minutes ?? time.getMinutes()), isEditingTime: true });
  }

  /** The first day of the month to be seen, or of one before or after it. */
  function getMonth(step = 0) {
    const day = choiceRef.current.shownMonth ?? getSelected();
    return new Date(day.getFullYear(), day.getMonth() + step, 1);
  }

  return {
    isWithinLimits,
    getSelected,
    chooseDay,
    chooseTime,
    endTimeInput: () => choose({ isEditingTime: false }),
    getMonth,
    hasMonthBefore: () => getMonth().getTime() > earliestAt,
    hasMonthAfter: () => getMonth(1).getTime() <= latestAt,
    turnMonth: (step: -1 | 1) => choose({ shownMonth: getMonth(step) }),
  };
}
