/*
 * Shows one month as a group of radio buttons, with optional time fields below. The selection, the
 * visible month and the limits live in useCalendarChoice. Clicks, arrow keys and time fields pass
 * their changes to it, and the next render reads the result back through its getters. Submitting
 * hands the selected date to the parent, which is also the one to close the dialog.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useInstanceUniqueId,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { formatDateToString, formatTime, getDayStartAt, isToday } from '../../../shared/formats/dateFormats';
import { getDateFormatter } from '../../../shared/formats/intlFormatters';
import Button from '../../ui/Button';
import Modal from '../../ui/dialogs/Modal';
import IconButton from '../../ui/IconButton';
import { getMonthDays } from './monthDays';
import TimeFields from './TimeFields';
import { type CalendarOptions, useCalendarChoice } from './useCalendarChoice';
import './CalendarModal.scss';

export type CalendarModalProps = CalendarOptions & {
  withTimePicker?: boolean;
  /**
   * Replaces the label that otherwise names the chosen day and time.
   */
  submitButtonLabel?: string;
  /**
   * The second button appears only if this label is set.
   */
  secondButtonLabel?: string;
  onSubmit: (date: Date) => void;
  onSecondButtonClick?: () => void;
  onClose: () => void;
};

const WEEKDAYS = [1, 2, 3, 4, 5, 6, 7];
/**
 * The button shows just the number of the day, so screen readers get the weekday and month from
 * this format.
 */
const DAY_LABEL_FORMAT = { weekday: 'long', day: 'numeric', month: 'long' } as const;
/**
 * Left and right move by a day, up and down by a week, as the days are laid out in rows of seven.
 */
const DAY_STEPS: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 };

/** Asks for a day, and for a time if `withTimePicker` is set. */
const CalendarModal = ({
  withTimePicker,
  submitButtonLabel,
  secondButtonLabel,
  onSubmit,
  onSecondButtonClick,
  onClose,
  ...options
}: CalendarModalProps) => {
  const translate = useTranslateFunction();
  // Radio buttons with the same name exclude each other, so each calendar needs a name of its own.
  const groupName = useInstanceUniqueId();
  const daysRef = usePersistentRef<HTMLDivElement>();
  const { isWithinLimits, getSelected, chooseDay, getMonth, ...choice } = useCalendarChoice(options);
  const handleTimeChange = useStableCallback(choice.chooseTime);
  const handleTimeEnd = useStableCallback(choice.endTimeInput);

  const handleDaysKeyDown = useStableCallback((event: KeyboardEvent) => {
    const step = DAY_STEPS[event.key];
    // Other keys keep their usual effect, such as Tab and Enter.
    if (!step) return;
    // Otherwise the browser would also move to the neighbouring radio button by itself.
    event.preventDefault();
    // In right-to-left languages the next day stands on the left, so the horizontal steps change
    // their sign. The vertical ones stay.
    const isMirrored = translate.isRtl && Math.abs(step) === 1;
    const day = getSelected();
    // `setDate` carries over into other months: on March 31, a step of 1 sets day 32, which is
    // April 1.
    day.setDate(day.getDate() + (isMirrored ? -step : step));
    // A step beyond the limits is ignored, and the selection stays where it is.
    if (isWithinLimits(day)) chooseDay(day);
  });

  const selected = getSelected();
  const month = getMonth();
  // The start of the day can be compared with the days of the grid, and it does not change when
  // just the time does.
  const selectedDayAt = getDayStartAt(selected);
  // After an arrow key, the focus has to follow the selection, possibly into another month. If the
  // focus is elsewhere, for example in the time fields, it must stay there.
  useDeferredEffect(() => {
    if (!daysRef.current?.contains(document.activeElement)) return;
    daysRef.current.querySelector<HTMLElement>(':checked')?.focus();
  }, [selectedDayAt]);

  // The parent's label comes first. Otherwise the text names the time alone for today, and the
  // date and time for other days.
  function getSubmitLabel() {
    if (submitButtonLabel) return submitButtonLabel;
    const time = formatTime(translate, selected);
    if (isToday(selected)) return translate('Conversation.ScheduleMessage.SendToday', time);
    return translate('Conversation.ScheduleMessage.SendOn', [formatDateToString(selected, translate.code), time]);
  }

  const submit = () => onSubmit(getSelected());
  // `getMonth` counts from 0 and the language keys from 1, so January is `lng_month1`.
  const title = `${translate(`lng_month${month.getMonth() + 1}`)} ${month.getFullYear()}`;

  // The button is disabled if the limits leave no day to choose in that direction.
  function renderMonthButton(step: -1 | 1, isPossible: boolean) {
    return (
      <IconButton
        icon={step < 0 ? 'previous' : 'next'}
        ariaLabel={translate(step < 0 ? 'Previous month' : 'Next month')}
        disabled={!isPossible}
        onClick={() => choice.turnMonth(step)}
      />
    );
  }

  // The grid can contain days of the neighbouring months. They are disabled and not checked even
  // if selected, so the selection is visible in its own month alone.
  function renderDay(day: Date) {
    const isInMonth = day.getMonth() === month.getMonth();
    return (
      <label className={joinClassNames('day', isToday(day) && 'today')}>
        <input
          type="radio"
          name={groupName}
          aria-label={getDateFormatter(translate.code ?? 'en-US', DAY_LABEL_FORMAT).format(day)}
          checked={isInMonth && day.getTime() === selectedDayAt}
          disabled={!isInMonth || !isWithinLimits(day)}
          onChange={() => chooseDay(day)}
        />
        <span>{day.getDate()}</span>
      </label>
    );
  }

  // Enter submits as the main button does. The row of weekdays is hidden from screen readers,
  // since the label of each day already contains its weekday.
  return (
    <Modal
      isOpen={options.isOpen}
      className="CalendarModal"
      ariaLabel={title}
      header={
        <div className="modal-header">
          <IconButton icon="close" ariaLabel={translate('Close')} onClick={onClose} />
          <div className="modal-title" aria-live="polite">
            {title}
          </div>
          <div className="month-buttons">
            {renderMonthButton(-1, choice.hasMonthBefore())}
            {renderMonthButton(1, choice.hasMonthAfter())}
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
