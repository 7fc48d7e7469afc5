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
  // Beside the search field is only room for whole thousands from ten thousand on, and for whole millions.
  const unit = !count || count < 10_000 ? 1 : count < 1_000_000 ? 1000 : 1_000_000;
  const shownCount = count && count - (count % unit);
  return (
    <CounterBadge
      className="UnreadCounter"
      text={shownCount ? formatIntegerCompact(shownCount) : undefined}
      label={`${translate('UnreadMessages')}: ${count}`}
    />
  );
};

export default memo(UnreadCounter);
