/*
 * Draws a scrollable strip with a button for each suggested date, labelled in the user's language,
 * and hands the date of a clicked button to `onSelect`.
 */
import Vexel, { memo, useHorizontalWheelScroll, usePersistentRef, useTranslateFunction } from '../../../framework';
import { formatDateToString } from '../../../shared/formats/dateFormats';
import PickerSelectedItem from '../../common/picker/PickerSelectedItem';

type OwnProps = { dates: readonly Date[]; onSelect: (date: Date) => void };

/** Buttons that open the messages of a day. */
const DateSuggest = ({ dates, onSelect }: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  useHorizontalWheelScroll(ref);

  // The time in milliseconds is the key, so the same moment must not occur twice in `dates`.
  return (
    <div ref={ref} className="DateSuggest search-strip no-scrollbar">
      {dates.map((date) => (
        <PickerSelectedItem
          key={date.getTime()}
          icon="calendar"
          title={formatDateToString(date, translate.code)}
          fluid
          clickArg={date}
          onClick={onSelect}
        />
      ))}
    </div>
  );
};

export default memo(DateSuggest);
