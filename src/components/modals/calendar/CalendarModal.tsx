import Vexel, {
  memo,
  useDeferredEffect,
  useInstanceUniqueId,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { formatDateToString, formatTime, getDayStartAt, isToday } from '../../../shared/formats/dateFormats';
import Icon from '../../common/Icon';
import Button from '../../ui/Button';
import Modal from '../../ui/Modal';
import { getMonthDays } from './monthDays';
import TimeFields from './TimeFields';
import './CalendarModal.scss';

export type CalendarModalProps = {
  isOpen: boolean;
  /** What is chosen at first, by default now. In milliseconds, as the limits are. */
  selectedAt?: number;
  minAt?: number;
  maxAt?: number;
  /** Without limits of their own, these two begin or end with the present moment. */
  isFutureMode?: boolean;
  isPastMode?: boolean;
  withTimePicker?: boolean;
  submitButtonLabel?: string;
  secondButtonLabel?: string;
  onSubmit: (date: Date) => void;
  onSecondButtonClick?: () => void;
  onClose: () => void;
};

/** The server counts seconds in 32 bits. */
const LATEST_AT = (2 ** 31 - 1) * 1000;
const WEEKDAYS = [1, 2, 3, 4, 5, 6, 7];
const DAY_STEPS: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 };

/** Asks for a day, and for a time where that matters. */
const CalendarModal = ({
  isOpen,
  selectedAt,
  minAt,
  maxAt,
  isFutureMode,
  isPastMode,
  withTimePicker,
  submitButtonLabel,
  secondButtonLabel,
  onSubmit,
  onSecondButtonClick,
  onClose,
}: CalendarModalProps) => {
  const translate = useTranslateFunction();
  const groupName = useInstanceUniqueId();
  const daysRef = usePersistentRef<HTMLDivElement>();
  const [chosenAt, setChosenAt] = useState<number | undefined>(undefined);
  const [isEditingTime, setIsEditingTime] = useState(false);
  /** The first day of the month to be seen, as soon as that is not the month of the chosen day. */
  const [shownMonth, setShownMonth] = useState<Date | undefined>(undefined);

  const now = Date.now();
  const earliestAt = Math.max(minAt ?? (isFutureMode ? now : 0), 0);
  const latestAt = Math.min(maxAt ?? (isPastMode ? now : LATEST_AT), LATEST_AT);
  const limit = (date: number) => Math.min(Math.max(date, earliestAt), latestAt);

  const wantedAt = chosenAt ?? selectedAt ?? now;
  const selected = new Date(isEditingTime ? wantedAt : limit(wantedAt));
  const month = shownMonth ?? new Date(selected.getFullYear(), selected.getMonth(), 1);

  useDeferredEffect(() => {
    setChosenAt(undefined);
    setShownMonth(undefined);
  }, [isOpen, selectedAt]);

  function getNeighbour(step: number) {
    return new Date(month.getFullYear(), month.getMonth() + step, 1);
  }

  const isWithinLimits = (day: Date) =>
    getDayStartAt(day) >= getDayStartAt(earliestAt) && getDayStartAt(day) <= getDayStartAt(latestAt);

  function chooseDay(day: Date) {
    setChosenAt(new Date(selected).setFullYear(day.getFullYear(), day.getMonth(), day.getDate()));
    setShownMonth(undefined);
  }

  const handleTimeChange = useStableCallback((date: Date) => {
    setIsEditingTime(true);
    setChosenAt(date.getTime());
  });
  const handleTimeEnd = useStableCallback(() => setIsEditingTime(false));

  const handleDaysKeyDown = useStableCallback((event: KeyboardEvent) => {
    const step = DAY_STEPS[event.key];
    if (!step) return;
    event.preventDefault();
    const isMirrored = translate.isRtl && Math.abs(step) === 1;
    // Another key may come before the page shows what the last one did.
    setChosenAt((lastChosenAt = wantedAt) => {
      const day = new Date(limit(lastChosenAt));
      day.setDate(day.getDate() + (isMirrored ? -step : step));
      return isWithinLimits(day) ? day.getTime() : lastChosenAt;
    });
    setShownMonth(undefined);
  });

  const selectedDayAt = getDayStartAt(selected);
  useDeferredEffect(() => {
    if (!daysRef.current?.contains(document.activeElement)) return;
    daysRef.current.querySelector<HTMLElement>(':checked')?.focus();
  }, [selectedDayAt]);

  function getSubmitLabel() {
    if (submitButtonLabel) return submitButtonLabel;
    const time = formatTime(translate, selected);
    if (isToday(selected)) return translate('Conversation.ScheduleMessage.SendToday', time);
    return translate('Conversation.ScheduleMessage.SendOn', [formatDateToString(selected, translate.code), time]);
  }

  const submit = () => onSubmit(selected);
  const title = `${translate(`lng_month${month.getMonth() + 1}`)} ${month.getFullYear()}`;

  function renderMonthButton(step: -1 | 1, isPossible: boolean) {
    return (
      <Button
        round
        size="smaller"
        color="translucent"
        ariaLabel={step < 0 ? 'Previous month' : 'Next month'}
        disabled={!isPossible}
        onClick={() => setShownMonth(getNeighbour(step))}
      >
        <Icon name={step < 0 ? 'previous' : 'next'} />
      </Button>
    );
  }

  function renderDay(day: Date) {
    const isInMonth = day.getMonth() === month.getMonth();
    return (
      <label className={joinClassNames('day', isToday(day) && 'today')}>
        <input
          type="radio"
          name={groupName}
          checked={isInMonth && day.getTime() === selectedDayAt}
          disabled={!isInMonth || !isWithinLimits(day)}
          onChange={() => chooseDay(day)}
        />
        <span>{day.getDate()}</span>
      </label>
    );
  }

  return (
    <Modal
      isOpen={isOpen}
      className="CalendarModal"
      ariaLabel={title}
      header={
        <div className="modal-header">
          <Button round size="smaller" color="translucent" ariaLabel={translate('Close')} onClick={onClose}>
            <Icon name="close" />
          </Button>
          <div className="modal-title" aria-live="polite">
            {title}
          </div>
          <div className="month-buttons">
            {renderMonthButton(-1, month.getTime() > earliestAt)}
            {renderMonthButton(1, getNeighbour(1).getTime() <= latestAt)}
          </div>
        </div>
      }
      onClose={onClose}
      onEnter={submit}
    >
      <div className="weekdays" aria-hidden>
        {WEEKDAYS.map((weekday) => (
          <span>{translate(`lng_weekday${weekday}`)}</span>
        ))}
      </div>
      <div ref={daysRef} className="days" role="radiogroup" aria-label={title} onKeyDown={handleDaysKeyDown}>
        {getMonthDays(month.getFullYear(), month.getMonth()).map(renderDay)}
      </div>
      {withTimePicker && <TimeFields date={selected} onChange={handleTimeChange} onEnd={handleTimeEnd} />}
      <div className="calendar-buttons">
        <Button onClick={submit}>{getSubmitLabel()}</Button>
        {secondButtonLabel && (
          <Button isText onClick={onSecondButtonClick}>
            {secondButtonLabel}
          </Button>
        )}
      </div>
    </Modal>
  );
};

export default memo(CalendarModal);
