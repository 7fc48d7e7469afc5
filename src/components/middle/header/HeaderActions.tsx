import Vexel, { memo } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectIsInSelectMode } from '../../../global/selectors';
import type { MessageListEntry } from '../../../global/types';
import ChatGateButton from '../footer/ChatGateButton';
import { type ChatGate, selectChatGate } from '../footer/chatGate';
import './HeaderActions.scss';

type StateProps = { gate?: ChatGate };

/** What can be done with the open chat. */
const HeaderActions = ({ chatId, gate }: MessageListEntry & StateProps) =>
  gate && (
    <div className="HeaderActions">
      <ChatGateButton chatId={chatId} gate={gate} size="tiny" />
    </div>
  );

export default memo(
  withGlobal<MessageListEntry>(
    (global, list): StateProps => ({ gate: selectIsInSelectMode(global) ? undefined : selectChatGate(global, list) }),
  )(HeaderActions),
);
