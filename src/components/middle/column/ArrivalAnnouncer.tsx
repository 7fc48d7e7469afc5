/*
 * Takes the last listed message of a thread from the global state and hands its sender's title and
 * a spoken summary to the announce helper, while the component itself renders nothing.
 */
import { memo, useDeferredEffect, usePersistentRef, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { buildSpokenSummary, getSenderTitle, isActionMessage } from '../../../global/helpers';
import { selectChatMessage, selectListedIds, selectSender } from '../../../global/selectors';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppMessage, AppPeer } from '../../../shared/types';
import { announce } from '../../ui/helpers/announce';

type OwnProps = { chatId: string; threadId: number };
type StateProps = { message?: AppMessage; sender?: AppPeer };

/**
 * Tells screen readers about new messages of others. With a live region on the list itself, they would also read other
 * changes.
 */
const ArrivalAnnouncer = ({ message, sender }: StateProps) => {
  const translate = useTranslateFunction();
  // The time of the mount divides history from news: a message with an earlier date is never read
  // out.
  const openedAtRef = usePersistentRef(serverNowSeconds());
  const isNews = message && message.date >= openedAtRef.current! && !message.isOutgoing && !isActionMessage(message);

  // The dependency is the id and not the text, so a second message with equal words is announced
  // too. If the sender becomes known later than the message, the value changes then and the
  // announcement follows.
  useDeferredEffect(() => {
    if (isNews && sender) announce(`${getSenderTitle(translate, sender)}: ${buildSpokenSummary(translate, message)}`);
  }, [isNews && sender && message.id]);

  return undefined;
};

export default memo(
  withGlobal<OwnProps>((global, { chatId, threadId }): StateProps => {
    const lastId = selectListedIds(global, chatId, threadId)?.at(-1);
    const message = lastId ? selectChatMessage(global, chatId, lastId) : undefined;
    return { message, sender: message && selectSender(global, message) };
  })(ArrivalAnnouncer),
);
