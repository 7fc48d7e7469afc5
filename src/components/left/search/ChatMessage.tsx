import Vexel, { memo } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { parseFoundId } from '../../../global/helpers';
import { selectChat, selectChatMessage, selectUser } from '../../../global/selectors';
import type { AppMessage, AppPeer } from '../../../shared/types';
import FoundMessage from '../../common/sharedMedia/FoundMessage';

type OwnProps = { foundId: string; searchQuery?: string };
type StateProps = { message?: AppMessage; peer?: AppPeer; isSavedMessages?: boolean };

/** A message among the search results, with the name of its chat. */
const ChatMessage = ({ searchQuery, message, peer, isSavedMessages }: OwnProps & StateProps) => {
  // Service messages, such as those about a new chat name, can't be found by their text.
  if (!message || message.content.action || !peer) return undefined;

  return (
    <FoundMessage
      message={message}
      peer={peer}
      isSavedMessages={isSavedMessages}
      query={searchQuery}
      onClick={focusMessage}
    />
  );
};

function focusMessage({ chatId, id }: AppMessage) {
  getActions().focusMessage({ chatId, messageId: id, shouldReplaceHistory: true });
}

export default memo(
  withGlobal<OwnProps>((global, { foundId }): StateProps => {
    const { chatId, messageId } = parseFoundId(foundId);
    const user = selectUser(global, chatId);
    return {
      message: selectChatMessage(global, chatId, messageId),
      peer: user ?? selectChat(global, chatId),
      isSavedMessages: user?.isSelf,
    };
  })(ChatMessage),
);
