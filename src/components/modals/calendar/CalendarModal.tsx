import Vexel, {
  memo,
  useDeferredEffect,
  useInstanceUniqueId,
  usePersistentRef,
  useRerender,
  useStableCallback,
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
  const isWithinLimits = (day: Date) =>
    getDayStartAt(day) >= getDayStartAt(earliestAt) && getDayStartAt(day) <= getDayStartAt(latestAt);

  function getSelected() {
    const { chosenAt = selectedAt ?? now, isEditingTime } = choiceRef.current;
    return new Date(isEditingTime ? chosenAt : Math.min(Math.max(chosenAt, earliestAt), latestAt));
  }

  /** The first day of the month to be seen, or of one before or after it. */
  function getMonth(step = 0) {
    const day = choiceRef.current.shownMonth ?? getSelected();
    return new Date(day.getFullYear(), day.getMonth() + step, 1);
  }

  function chooseDay(day: Date) {
    const chosenAt = getSelected().setFullYear(day.getFullYear(), day.getMonth(), day.getDate());
    choose({ chosenAt, shownMonth: undefined });
  }

  const handleTimeChange = useStableCallback((hours?: number, minutes?: number) => {
    const time = getSelected();
    choose({ chosenAt: time.setHours(hours ?? time.getHours(), minutes ?? time.getMinutes()), isEditingTime: true });
  });
  const handleTimeEnd = useStableCallback(() => choose({ isEditingTime: false }));

  const handleDaysKeyDown = useStableCallback((event: KeyboardEvent) => {
    const step = DAY_STEPS[event.key];
    if (!step) return;
    event.preventDefault();
    const isMirrored = translate.isRtl && Math.abs(step) === 1;
    const day = getSelected();
    day.setDate(day.getDate() + (isMirrored ? -step : step));
    if (isWithinLimits(day)) chooseDay(day);
  });

  const selected = getSelected();
  const month = getMonth();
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

  const submit = () => onSubmit(getSelected());
  const title = `${translate(`lng_month${month.getMonth() + 1}`)} ${month.getFullYear()}`;

  function renderMonthButton(step: -1 | 1, isPossible: boolean) {
    return (
      <Button
        round
        size="smaller"
        color="translucent"
        ariaLabel={step < 0 ? 'Previous month' : 'Next month'}
        disabled={!isPossible}
        onClick={() => choose({ shownMonth: getMonth(step) })}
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
            {renderMonthButton(1, getMonth(1).getTime() <= latestAt)}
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
