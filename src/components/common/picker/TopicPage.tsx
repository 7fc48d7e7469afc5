/*
 * Shows the topics of one forum in which the user can write, with a search field above them. The
 * forum comes from the global state, and an effect asks for further topics each time the number of
 * listed ones changes, until it stops growing. The loaded topics are filtered by right and text
 * into a list of ids, which feeds both the rows and the Enter key of the search field. Either way
 * of choosing ends in `onSelect` with the forum and the topic.
 */
import Vexel, {
  memo,
  REM,
  useDeferredEffect,
  useMemo,
  usePersistentRef,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getCanPostInChat } from '../../../global/helpers';
import { selectChat } from '../../../global/selectors';
import { CHAT_HEIGHT_PX } from '../../../shared/constants';
import { foldText } from '../../../shared/foldText';
import type { AppChat, AppTopic } from '../../../shared/types';
import ListItem from '../../ui/lists/ListItem';
import Loading from '../../ui/placeholders/Loading';
import { renderText } from '../helpers/renderText';
import NothingFound from '../NothingFound';
import RowList from '../rows/RowList';
import TopicIcon from '../topics/TopicIcon';
import SearchablePage from './SearchablePage';

type OwnProps = {
  isActive: boolean;
  forumId: string;
  searchPlaceholder: string;
  onSelect: (forumId: string, topicId: number) => void;
  onBack: () => void;
};

type StateProps = { forum?: AppChat };

const TOPIC_ICON_SIZE = 2.75 * REM;

/** The topics of a forum in which the user can write. */
const TopicPage = ({ isActive, forumId, searchPlaceholder, onSelect, onBack, forum }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const listRef = usePersistentRef<HTMLDivElement>();
  const [search, setSearch] = useState('');
  const topics = forum?.topics;
  // Undefined means that no topics are loaded yet and shows the loading state, while an empty
  // array means that nothing matches. The memo depends on the topics and the text, so other
  // changes to the chat record don't filter the list again.
  const topicIds = useMemo(() => forum && listTopicIds(forum, search), [topics, search]);

  // Topics are loaded in pages. All of them are needed, since the search only covers loaded ones.
  useDeferredEffect(() => getActions().loadTopics({ chatId: forumId }), [forumId, forum?.listedTopicIds?.length]);

  // The list components work with string ids, whereas topics have numeric ones, so each id is
  // converted back with `Number` before a lookup or a selection. `topics!` holds because a row
  // exists only for an id taken from `topics`.
  return (
    <SearchablePage
      isActive={isActive}
      listRef={listRef}
      buttonLabel={translate('Back')}
      buttonIcon="arrow-left"
      search={search}
      searchPlaceholder={searchPlaceholder}
      ids={topicIds}
      onButtonClick={onBack}
      onSearchChange={setSearch}
      onSelect={(topicId) => onSelect(forumId, Number(topicId))}
    >
      <RowList
        ref={listRef}
        ids={topicIds}
        rowHeight={CHAT_HEIGHT_PX}
        renderRow={(topicId) => (
          <TopicRow topic={topics![Number(topicId)]} onClick={() => onSelect(forumId, Number(topicId))} />
        )}
      >
        {!topicIds && <Loading />}
        {topicIds?.length === 0 && <NothingFound text={translate('lng_blocked_list_not_found')} />}
      </RowList>
    </SearchablePage>
  );
};

const TopicRow = ({ topic, onClick }: { topic: AppTopic; onClick: () => void }) => (
  <ListItem className="chat-item-clickable" ripple onClick={onClick}>
    <TopicIcon topic={topic} className="topic-icon" size={TOPIC_ICON_SIZE} />
    <h3 className="topic-title" dir="auto">
      {renderText(topic.title)}
    </h3>
  </ListItem>
);

/**
 * Returns undefined as long as the forum has no topics record. Otherwise the ids come in ascending
 * order, because `Object.values` visits integer keys that way, whatever order the pages arrived
 * in.
 */
function listTopicIds(forum: AppChat, search: string) {
  // Text and titles are folded alike, so "SEE" finds "Seeds". An empty text is part of every title
  // and keeps all topics that pass the check of rights.
  const query = foldText(search);
  return (
    forum.topics &&
    Object.values(forum.topics)
      .filter(({ id, title }) => getCanPostInChat(forum, id) && foldText(title).includes(query))
      .map(({ id }) => String(id))
  );
}

export default memo(
  withGlobal<OwnProps>((global, { forumId }): StateProps => ({ forum: selectChat(global, forumId) }))(TopicPage),
);
