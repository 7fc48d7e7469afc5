import Vexel, { useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { getDayStartAt } from '../../../shared/formats/dateFormats';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';

/** Leads to what was written in the open chat on a certain day. */
const DaySearchButton = () => (
  <Button
    round
    size="smaller"
    color="translucent"
    ariaLabel={useTranslateFunction()('Search messages by date')}
    onClick={() => getActions().openHistoryCalendar({ selectedAt: getDayStartAt(Date.now()) })}
  >
    <Icon name="calendar" />
  </Button>
);

export default DaySearchButton;
