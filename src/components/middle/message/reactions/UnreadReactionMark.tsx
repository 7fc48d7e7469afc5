import Vexel, { type ObserveFn, useIntersectionCallback, usePersistentRef } from '../../../../framework';

type OwnProps = { messageId: number; observe: ObserveFn };

/** Tells the list when the user sees what is new here. It comes and goes with the news, so it is seen once each time. */
const UnreadReactionMark = ({ messageId, observe }: OwnProps) => {
  const ref = usePersistentRef<HTMLSpanElement>();
  useIntersectionCallback(ref, observe);
  return <span ref={ref} className="unread-reaction-mark" data-unread-reaction-message-id={messageId} />;
};

export default UnreadReactionMark;
