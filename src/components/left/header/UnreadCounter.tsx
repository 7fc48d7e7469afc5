import { useFolderUnreadCounters } from '../../../app/hooks/folderHooks';
import Vexel, { memo } from '../../../framework';
import { formatIntegerCompact } from '../../../shared/formats/numberFormats';
import CounterBadge from '../../ui/counters/CounterBadge';
import './UnreadCounter.scss';

/** What the user has not read yet in all chats, also where these are not to be seen. */
const UnreadCounter = () => {
  const count = useFolderUnreadCounters()[0]?.notificationsCount;
  return <CounterBadge className="UnreadCounter" text={count ? formatIntegerCompact(count) : undefined} />;
};

export default memo(UnreadCounter);
