import { usePersistentRef, useRerender } from '../../../framework';
import { getDayStartAt } from '../../../shared/formats/dateFormats';
import { clampValue } from '../../../shared/numbers';

/** All times are in milliseconds. */
export type CalendarOptions = {
  isOpen: boolean;
  /** The initial selection. By default, the current time. */
  selectedAt?: number;
  minAt?: number;
  maxAt?: number;
  /** In future mode, `minAt` is the current time by default. In past mode, `maxAt` is. */
  isFutureMode?: boolean;
  isPastMode?: boolean;
};

type Choice = {
  /** The initial selection for which this choice was made. If it changes, the choice is dropped. */
  selectedAt?: number;
  chosenAt?: number;
  isEditingTime?: boolean;
  /** The visible month, if it isn't that of the selected day. */
  shownMonth?: Date;
};

/** The server stores times as 32-bit numbers of seconds. */
const LATEST_AT = (2 ** 31 - 1) * 1000;

/** Holds the selected day and time of a calendar, and the visible month. */
export function useCalendarChoice({ isOpen, selectedAt, minAt, maxAt, isFutureMode, isPastMode }: CalendarOptions) {
  const rerender = useRerender();

  // Keys and clicks can be quicker than the next render, and each must start from the latest choice.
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

  /** During the input, the time isn't limited yet. */
  function chooseTime(hours?: number, minutes?: number) {
    const time = getSelected();
    choose({ chosenAt: time.setHours(hours ?? time.getHours(), minutes ?? time.getMinutes()), isEditingTime: true });
  }

  /** Returns the first day of the visible month, or of the month that is `step` months later. */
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
