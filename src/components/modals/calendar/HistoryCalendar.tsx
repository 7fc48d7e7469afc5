/*
 * Connects the general calendar dialog to the message search of the current tab. The tab's record
 * supplies the initial day, and submitting starts the search and then closes the calendar.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import CalendarModal from './CalendarModal';

type OwnProps = { isOpen: boolean };
type StateProps = { selectedAt?: number };

/** Opens the messages that were sent in the current chat on a certain day. */
const HistoryCalendar = ({ isOpen, selectedAt }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  const handleClose = useStableCallback(() => getActions().closeHistoryCalendar());
  const handleSubmit = useStableCallback((date: Date) => {
    // Dates count in milliseconds and the action takes seconds, so the value is divided by 1000.
    getActions().searchMessagesByDate({ timestamp: date.getTime() / 1000 });
    handleClose();
  });

  return (
    <CalendarModal
      isOpen={isOpen}
      selectedAt={selectedAt}
      isPastMode
      submitButtonLabel={translate('JumpToDate')}
      onSubmit={handleSubmit}
      onClose={handleClose}
    />
  );
};

/**
 * Only the initial time comes from the global state; `isOpen` is passed by the parent.
 */
export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ selectedAt: selectTabRecord(global).historyCalendarSelectedAt }))(
    HistoryCalendar,
  ),
);
