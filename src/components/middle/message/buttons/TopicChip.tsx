import blankUrl from '../../../../assets/pictures/blank.png';
import Vexel, { memo, REM, useTranslateFunction } from '../../../../framework';
import { getActions, withGlobal } from '../../../../global';
import { getMessageReplyInfo } from '../../../../global/helpers';
import { selectChat, selectTopicFromMessage } from '../../../../global/selectors';
import { GENERAL_TOPIC_ID } from '../../../../shared/constants';
import type { AppMessage, AppTopic } from '../../../../shared/types';
import { makePressable } from '../../../common/helpers/makePressable';
import { renderText } from '../../../common/helpers/renderText';
import TopicIcon from '../../../common/topics/TopicIcon';
import { getTopicColorCssVariable } from '../../../common/topics/topicColors';
import Icon from '../../../ui/Icon';
import './TopicChip.scss';

type OwnProps = { message: AppMessage };
type StateProps = { topic?: AppTopic };

const ICON_SIZE = 1.125 * REM;

/** The topic in which a message stands, where those of all topics are shown together. */
const TopicChip = ({ message, topic }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const open =
    topic &&
    (() =>
      getActions().focusMessage({
        chatId: getMessageReplyInfo(message)?.replyToPeerId ?? message.chatId,
        threadId: topic.id,
        messageId: message.id,
      }));

  return (
    <div
      className="TopicChip"
      style={`--topic-button-accent-color: var(${getTopicColorCssVariable(topic?.iconColor)})`}
      {...makePressable(open)}
    >
      {topic ? (
        <TopicIcon topic={topic} size={ICON_SIZE} />
      ) : (
        <img src={blankUrl} width={ICON_SIZE} height={ICON_SIZE} alt="" draggable={false} />
      )}
      <span className="topic-title" dir="auto">
        {topic ? renderText(topic.title) : translate('Loading')}
      </span>
      {topic?.isClosed && <Icon name="lock" />}
      <Icon name="next" />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { message }): StateProps => ({
      topic: selectTopicFromMessage(global, message) ?? selectChat(global, message.chatId)?.topics?.[GENERAL_TOPIC_ID],
    }),
  )(TopicChip),
);
