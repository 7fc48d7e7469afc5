import Vexel, { type ObserveFn, useIntersectionCallback, usePersistentRef } from '../../../../framework';

type OwnProps = { messageId: number; observe: ObserveFn };

/** Reports when the user sees a new reaction. It's only rendered while there is one, so each is reported once. */
const UnreadReactionMark = ({ messageId, observe }: OwnProps) => {
  const ref = usePersistentRef<HTMLSpanElement>();
  useIntersectionCallback(ref, observe);
  return <span ref={ref} className="unread-reaction-mark" data-unread-reaction-message-id={messageId} />;
};

export default UnreadReactionMark;
