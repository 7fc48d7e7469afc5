import Vexel, { useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { getDayStartAt } from '../../../shared/formats/dateFormats';
import IconButton from '../../ui/IconButton';

/** A button that opens the messages of a certain day in the current chat. */
const DaySearchButton = () => (
  <IconButton
    icon="calendar"
    ariaLabel={useTranslateFunction()('Search messages by date')}
    onClick={() => getActions().openHistoryCalendar({ selectedAt: getDayStartAt(Date.now()) })}
  />
);

export default DaySearchButton;
