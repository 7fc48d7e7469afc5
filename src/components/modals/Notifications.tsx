import Vexel, { memo } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import type { AppNotification } from '../../global/types';
import { renderText, type TextFilter } from '../common/helpers/renderText';
import Notification from '../ui/Notification';

type StateProps = { notifications: AppNotification[] };

const TEXT_FILTERS: TextFilter[] = ['simple_markdown', 'emoji', 'br', 'links'];

const Notifications = ({ notifications }: StateProps) => {
  const { dismissNotification } = getActions();

  return (
    <div id="Notifications">
      {notifications.map(({ localId, message, title, className, action, actionText, duration }) => (
        <Notification
          key={localId}
          title={title && renderText(title, TEXT_FILTERS)}
          message={renderText(message, TEXT_FILTERS)}
          className={className}
          action={action}
          actionText={actionText}
          duration={duration}
          onDismiss={() => dismissNotification({ localId })}
        />
      ))}
    </div>
  );
};

export default memo(
  withGlobal((global): StateProps => ({ notifications: selectTabRecord(global).notifications }))(Notifications),
);
