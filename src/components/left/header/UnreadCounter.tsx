import { useFolderUnreadCounters } from '../../../app/hooks/folderHooks';
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { formatIntegerCompact } from '../../../shared/formats/numberFormats';
import CounterBadge from '../../ui/counters/CounterBadge';
import './UnreadCounter.scss';

/**
 * The number of unread messages, on the menu button. In muted chats, only mentions count. It is visible even when the
 * chat list isn't.
 */
const UnreadCounter = () => {
  const count = useFolderUnreadCounters()[0]?.notificationsCount;
  const translate = useTranslateFunction();
  // From ten thousand on, there is no room for the hundreds beside the search field.
  const shownCount = count && count >= 10_000 ? count - (count % 1000) : count;
  return (
    <CounterBadge
      className="UnreadCounter"
      text={shownCount ? formatIntegerCompact(shownCount) : undefined}
      label={`${translate('UnreadMessages')}: ${count}`}
    />
  );
};

export default memo(UnreadCounter);
