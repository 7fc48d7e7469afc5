import Vexel, { useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { getDayStartAt } from '../../../shared/formats/dateFormats';
import IconButton from '../../ui/IconButton';

/** Leads to what was written in the open chat on a certain day. */
const DaySearchButton = () => (
  <IconButton
    icon="calendar"
    ariaLabel={useTranslateFunction()('Search messages by date')}
    onClick={() => getActions().openHistoryCalendar({ selectedAt: getDayStartAt(Date.now()) })}
  />
);

export default DaySearchButton;
