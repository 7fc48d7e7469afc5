import Vexel, { memo, usePersistentRef, useTranslateFunction } from '../../framework';
import { withGlobal } from '../../global';
import { buildMessageSummary, getSenderTitle, isActionMessage } from '../../global/helpers';
import { selectChat, selectSender } from '../../global/selectors';
import { serverNowSeconds } from '../../shared/serverTime';
import type { AppMessage, AppPeer } from '../../shared/types';

type OwnProps = { chatId: string };
type StateProps = { message?: AppMessage; sender?: AppPeer };

/** Tells screen readers what others write in the open chat. The list itself changes for many other reasons. */
const ArrivalAnnouncer = ({ message, sender }: StateProps) => {
  const translate = useTranslateFunction();
  const openedAtRef = usePersistentRef(serverNowSeconds());
  const isNews =
    message && message.date >= openedAtRef.current! && !message.isOutgoing && !isActionMessage(message) && sender;

  return (
    <div className="visually-hidden" role="log">
      {isNews && (
        // With the same text as the last one it would else pass for no change.
        <p
          key={message.id}
        >{`${getSenderTitle(translate, sender)}: ${buildMessageSummary(translate, message, true, 0)}`}</p>
      )}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    const message = selectChat(global, chatId)?.lastMessage;
    return { message, sender: message && selectSender(global, message) };
  })(ArrivalAnnouncer),
);
