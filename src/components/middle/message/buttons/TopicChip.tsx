/*
 * Renders a chip with the icon and title of the topic a message belongs to; a press focuses the
 * message inside that topic. The selector looks the topic up in the global state. If it isn't
 * there although the chat's topic list is, the component requests it and shows a placeholder until
 * the state contains it.
 */
import blankUrl from '../../../../assets/pictures/blank.png';
import Vexel, { memo, REM, useDeferredEffect, useTranslateFunction } from '../../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../../global';
import { getMessageReplyInfo } from '../../../../global/helpers';
import { selectChat, selectThreadIdFromMessage, selectTopicFromMessage } from '../../../../global/selectors';
import type { AppMessage, AppTopic } from '../../../../shared/types';
import { makePressable } from '../../../common/helpers/makePressable';
import { renderText } from '../../../common/helpers/renderText';
import TopicIcon from '../../../common/topics/TopicIcon';
import { getTopicColorCssVariable } from '../../../common/topics/topicColors';
import Icon from '../../../ui/Icon';
import './TopicChip.scss';

type OwnProps = { message: AppMessage };
type StateProps = {
  topic?: AppTopic;
  /** The chat's list of topics is loaded, but doesn't contain this topic. */
  isUnlisted: boolean;
};

const ICON_SIZE = 1.125 * REM;

/** Shows the topic of a message, in lists that contain the messages of all topics. */
const TopicChip = ({ message, topic, isUnlisted }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { chatId } = message;

  // Once the topic arrives, `isUnlisted` becomes false and the effect runs again without a
  // request. The thread id is read from the current global state, since there is no topic object
  // to take it from.
  useDeferredEffect(() => {
    if (isUnlisted) getActions().loadTopicById({ chatId, topicId: selectThreadIdFromMessage(getGlobal(), message) });
  }, [isUnlisted]);

  // Stays undefined until the topic is known, because the thread id comes from it. The peer in the
  // reply info takes precedence over the message's own chat.
  const open =
    topic &&
    (() =>
      getActions().focusMessage({
        chatId: getMessageReplyInfo(message)?.replyToPeerId ?? chatId,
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
  withGlobal<OwnProps>((global, { message }): StateProps => {
    const topic = selectTopicFromMessage(global, message);
    // While the chat has no list yet, this is false and nothing is requested. An empty list counts
    // as loaded.
    return { topic, isUnlisted: !topic && Boolean(selectChat(global, message.chatId)?.listedTopicIds) };
  })(TopicChip),
);
