/*
 * Connects a message from the statistics with the list row that shows it. The statistics contain
 * only its id and counters, so the message is read from the global state and loaded if it is
 * missing.
 */
import { useLoadMissingMessage } from '../../../app/hooks/useLoadMissingMessage';
import Vexel, { memo } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectChatMessage } from '../../../global/selectors';
import type { AppMessage, AppPostInteractionCounters } from '../../../shared/types';
import PicturedSummary from '../../common/formattedText/PicturedSummary';
import PostRow from './PostRow';

type OwnProps = { chatId: string; messageId: number; counters: AppPostInteractionCounters };
type StateProps = { message?: AppMessage };

const RecentMessage = ({ chatId, messageId, counters, message }: OwnProps & StateProps) => {
  useLoadMissingMessage(chatId, messageId, message);
  // The hook above must run before this return. Until the message has arrived, the list has no row
  // for it.
  if (!message?.content) return undefined;

  return (
    <PostRow
      counters={counters}
      date={message.date}
      onClick={() => getActions().toggleMessageStatistics({ messageId })}
    >
      <PicturedSummary message={message} />
    </PostRow>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { chatId, messageId }): StateProps => ({
      message: selectChatMessage(global, chatId, messageId),
    }),
  )(RecentMessage),
);
