/*
 * Shows one found message as a row and focuses that message in the open thread on a click. The row
 * gets only ids from its parent and reads the message, its speaker and its status from the global
 * state. It renders nothing while the message or the speaker is missing.
 */
import Vexel, { memo } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectChat, selectChatMessage, selectOutgoingStatus, selectSenderPeer } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import type { AppMessage, AppPeer } from '../../../shared/types';
import type { OutgoingStatus } from '../../common/MessageOutgoingStatus';
import FoundMessage from '../../common/sharedMedia/FoundMessage';

type OwnProps = { chatId: string; threadId: number; messageId: number; query?: string };
type StateProps = { message?: AppMessage; speaker?: AppPeer; outgoingStatus?: OutgoingStatus };

/** A search result in the open chat, with the name of the sender. */
const FoundInChat = ({ threadId, query, message, speaker, outgoingStatus }: OwnProps & StateProps) =>
  message &&
  speaker && (
    <FoundMessage
      message={message}
      peer={speaker}
      query={query}
      outgoingStatus={outgoingStatus}
      onClick={({ chatId, id }) => getActions().focusMessage({ chatId, threadId, messageId: id })}
    />
  );

/**
 * RightSearch filters its ids with this same function, so ids without a speaker don't become empty
 * rows. Both places have to keep using one rule.
 */
export function selectSpeaker(global: GlobalState, message: AppMessage) {
  const sender = selectSenderPeer(global, message);
  const { forwardInfo } = message;
  // A channel post without a known sender is credited to the channel it was forwarded from. Other
  // messages without a sender stay without a speaker.
  if (sender || !forwardInfo?.isChannelPost || !forwardInfo.fromChatId) return sender;
  return selectChat(global, forwardInfo.fromChatId);
}

export default memo(
  withGlobal<OwnProps>((global, { chatId, messageId }): StateProps => {
    const message = selectChatMessage(global, chatId, messageId);
    if (!message) return {};
    return {
      message,
      speaker: selectSpeaker(global, message),
      outgoingStatus: message.isOutgoing ? selectOutgoingStatus(global, message) : undefined,
    };
  })(FoundInChat),
);
