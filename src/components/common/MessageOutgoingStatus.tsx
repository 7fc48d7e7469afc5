/*
 * Draws the icon for the sending status of a message and animates the change to another one. The
 * position of the status in the ordered list serves as the key of the transition, so going from
 * "pending" to "succeeded" changes the key from 1 to 2.
 */
import Vexel, { memo, useTranslateFunction } from '../../framework';
import Transition from '../ui/transitions/Transition';
import './MessageOutgoingStatus.scss';

export type OutgoingStatus = 'failed' | 'pending' | 'succeeded' | 'read';

type OwnProps = { status: OutgoingStatus };

// The statuses in the order in which a message gets them. Each new icon is revealed over the previous one.
const STATUSES: readonly OutgoingStatus[] = ['failed', 'pending', 'succeeded', 'read'];

/**
 * The values are also keys for the translate function. The record type makes the compiler demand a
 * label for each new status.
 */
export const OUTGOING_STATUS_LABELS: Record<OutgoingStatus, string> = {
  failed: 'Not sent',
  pending: 'Sending',
  succeeded: 'Sent',
  read: 'Read',
};

const MessageOutgoingStatus = ({ status }: OwnProps) => {
  const translate = useTranslateFunction();
  // The status is part of the class name, so each status needs a matching icon style.
  const icon = (
    <i className={`icon icon-message-${status}`} role="img" aria-label={translate(OUTGOING_STATUS_LABELS[status])} />
  );

  return (
    <div className="MessageOutgoingStatus">
      <Transition name="reveal" activeKey={STATUSES.indexOf(status)}>
        {status === 'failed' ? <div className="MessageOutgoingStatus--failed">{icon}</div> : icon}
      </Transition>
    </div>
  );
};

export default memo(MessageOutgoingStatus);
