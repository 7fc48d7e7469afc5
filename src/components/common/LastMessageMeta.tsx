/*
 * Renders the time and sending status at the edge of a chat's row. The newer of the message and
 * the draft decides the time, and a newer draft also hides the status, which belongs to the
 * message.
 */
import { useToday } from '../../app/hooks/useToday';
import Vexel, { memo, useTranslateFunction } from '../../framework';
import { formatPastTimeShort } from '../../shared/formats/dateFormats';
import MessageOutgoingStatus, { type OutgoingStatus } from './MessageOutgoingStatus';
import './LastMessageMeta.scss';

type OwnProps = {
  date: number;
  outgoingStatus?: OutgoingStatus;
  draftDate?: number;
};

/** Shows the date of the last message, and its status if the user has sent it. */
const LastMessageMeta = ({ date, outgoingStatus, draftDate = 0 }: OwnProps) => {
  const translate = useTranslateFunction();
  // The result isn't needed: the hook is called so that the text is formatted again on a new day.
  useToday();
  // Both dates are in seconds and are multiplied by 1000 for formatting. Without a draft, the
  // default of 0 never wins over a real date.
  const isDraftNewer = draftDate > date;

  return (
    <div className="LastMessageMeta">
      {outgoingStatus && !isDraftNewer && <MessageOutgoingStatus status={outgoingStatus} />}
      <span className="time" dir="auto">
        {formatPastTimeShort(translate, Math.max(date, draftDate) * 1000)}
      </span>
    </div>
  );
};

export default memo(LastMessageMeta);
