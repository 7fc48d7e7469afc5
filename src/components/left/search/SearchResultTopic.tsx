/*
 * Draws one found forum topic as a clickable row with its icon and title. The row receives only
 * ids, and the store wrapper looks up the topic for them.
 */
import Vexel, { memo, REM, useLayoutFlags } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectChat } from '../../../global/selectors';
import type { AppTopic } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import TopicIcon from '../../common/topics/TopicIcon';
import ListItem from '../../ui/lists/ListItem';

/**
 * The click handler gets the topic id alone, so whoever passes it must already know the chat.
 */
type OwnProps = { chatId: string; topicId: number; onClick: (topicId: number) => void };
type StateProps = { topic?: AppTopic };

/** A topic whose title matches the query. */
const SearchResultTopic = ({ topicId, onClick, topic }: OwnProps & StateProps) => {
  const { isMobile } = useLayoutFlags();
  // A missing chat, a chat without topics and an unknown topic id all end here, because the lookup
  // below yields undefined for each.
  if (!topic) return undefined;

  return (
    <ListItem
      className="search-result topic-item chat-item-clickable"
      ripple={!isMobile}
      onClick={() => onClick(topicId)}
    >
      <TopicIcon topic={topic} size={2 * REM} className="topic-icon" letterClassName="topic-icon-letter" />
      <span className="fullName" dir="auto">
        {renderText(topic.title)}
      </span>
    </ListItem>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { chatId, topicId }): StateProps => ({
      topic: selectChat(global, chatId)?.topics?.[topicId],
    }),
  )(SearchResultTopic),
);
