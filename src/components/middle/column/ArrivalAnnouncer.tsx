import Vexel, { memo, usePersistentRef, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { buildSpokenSummary, getSenderTitle, isActionMessage } from '../../../global/helpers';
import { selectChatMessage, selectListedIds, selectSender } from '../../../global/selectors';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppMessage, AppPeer } from '../../../shared/types';

type OwnProps = { chatId: string; threadId: number };
type StateProps = { message?: AppMessage; sender?: AppPeer };

/** Tells screen readers what others write in the open chat. The list itself changes for many other reasons. */
const ArrivalAnnouncer = ({ message, sender }: StateProps) => {
  const translate = useTranslateFunction();
  const openedAtRef = usePersistentRef(serverNowSeconds());
  const isNews = message && message.date >= openedAtRef.current! && !message.isOutgoing && !isActionMessage(message);
  const text = isNews && sender && `${getSenderTitle(translate, sender)}: ${buildSpokenSummary(translate, message)}`;

  return (
    <div className="visually-hidden" role="log">
      {/* Without the key, a text like the one before would pass for no change. */}
      {text && <p key={message.id}>{text}</p>}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId, threadId }): StateProps => {
    const lastId = selectListedIds(global, chatId, threadId)?.at(-1);
    const message = lastId ? selectChatMessage(global, chatId, lastId) : undefined;
    return { message, sender: message && selectSender(global, message) };
  })(ArrivalAnnouncer),
);
