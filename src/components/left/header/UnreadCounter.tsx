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
  return (
    <CounterBadge
      className="UnreadCounter"
      text={count ? formatIntegerCompact(count) : undefined}
      label={`${translate('UnreadMessages')}: ${count}`}
    />
  );
};

export default memo(UnreadCounter);
