/*
 * Renders the notifications of the current tab as a list of toasts. Each toast gets its data from
 * the state and, when it is dismissed, removes itself from there by its `localId`, which makes it
 * vanish from the list.
 */
import Vexel, { memo, useStableCallback } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import type { AppNotification } from '../../global/types';
import { renderText, type TextFilter } from '../common/helpers/renderText';
import Notification from '../ui/Notification';

type StateProps = { notifications: AppNotification[] };

/**
 * Applied to titles and messages alike, so both may contain simple markup, emoji, line breaks and
 * links.
 */
const TEXT_FILTERS: TextFilter[] = ['simple_markdown', 'emoji', 'br', 'links'];

/**
 * The key ties a toast to its notification. When an earlier one is removed, the others keep their
 * component and thus their running timer.
 */
const Notifications = ({ notifications }: StateProps) => (
  <div id="Notifications" vexelFastList>
    {notifications.map((notification) => (
      <Toast key={notification.localId} notification={notification} />
    ))}
  </div>
);

/**
 * A component of its own, because each toast needs its own stable callback, and hooks cannot be
 * called inside the loop.
 */
const Toast = ({ notification }: { notification: AppNotification }) => {
  const { localId, message, title, className, action, actionText, duration } = notification;
  // The callback must stay the same, because a new one would restart the toast's timer on each render.
  const dismiss = useStableCallback(() => getActions().dismissNotification({ localId }));

  return (
    <Notification
      title={title && renderText(title, TEXT_FILTERS)}
      message={renderText(message, TEXT_FILTERS)}
      className={className}
      action={action}
      actionText={actionText}
      duration={duration}
      onDismiss={dismiss}
    />
  );
};

export default memo(
  withGlobal((global): StateProps => ({ notifications: selectTabRecord(global).notifications }))(Notifications),
);
