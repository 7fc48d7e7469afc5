/*
 * Lists the topics of one forum, loads more as the end comes near and asks before a topic is
 * deleted. The chat record supplies the topics, and useTopicOrder reduces them to a list of ids
 * that keeps its identity while the order is the same. Rows receive just an id and not the topic
 * itself, so a new message need not pass through the whole list. Until the topics are listed there
 * are no ids, and a loading state takes their place.
 */
import Vexel, {
  memo,
  useBooleanState,
  useDeferredEffect,
  useIntersectionPool,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { sortTopics } from '../../../global/helpers';
import { selectChat, selectCurrentMessageList } from '../../../global/selectors';
import { arraysEqual } from '../../../shared/collections';
import { GENERAL_TOPIC_ID, TOPIC_HEIGHT_PX } from '../../../shared/constants';
import type { AppTopic } from '../../../shared/types';
import RowList from '../../common/rows/RowList';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import { giveFocus } from '../../ui/focus/focusPlaces';
import { findTabStops } from '../../ui/focus/tabStops';
import Loading from '../../ui/placeholders/Loading';
import EmptyForumNotice from './EmptyForumNotice';
import TopicRow from './TopicRow';

type OwnProps = { chatId: string };

type StateProps = {
  topics?: Record<number, AppTopic>;
  orderedPinnedTopicIds?: number[];
  /**
   * The topics record may already have a few entries before this is true, so its presence alone
   * doesn't mean that the list is ready.
   */
  areTopicsListed: boolean;
  currentTopicId?: number;
};

const INTERSECTION_THROTTLE_MS = 200;

const TopicList = ({
  chatId,
  topics,
  orderedPinnedTopicIds,
  areTopicsListed,
  currentTopicId,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const listRef = usePersistentRef<HTMLDivElement>();
  const { observe } = useIntersectionPool({ rootRef: listRef, throttleMs: INTERSECTION_THROTTLE_MS });
  // Kept apart from the open state of the prompt, so closing the prompt doesn't clear the id that
  // deleteTopic reads right afterwards.
  const [topicIdToDelete, setTopicIdToDelete] = useState<number>();
  const [isDeletePromptOpen, openDeletePrompt, closeDeletePrompt] = useBooleanState();

  // Passing undefined until the topics are listed avoids showing an incomplete list as if it were
  // whole.
  const ids = useTopicOrder(areTopicsListed ? topics : undefined, orderedPinnedTopicIds);

  // Serves the first load, the end of the list and the retry button alike.
  const loadMore = useStableCallback(() => getActions().loadTopics({ chatId }));
  useDeferredEffect(() => {
    if (!areTopicsListed) loadMore();
  }, [areTopicsListed]);

  // Keyboard users who have opened the group go on at its first topic.
  const hasTopics = Boolean(ids?.length);
  // Runs when the first topics appear or the last ones go. It moves the focus only if the focus is
  // visible in the row of the selected forum, so it isn't taken from a text field.
  useDeferredEffect(() => {
    if (!hasTopics || !document.activeElement?.matches('.selected-forum :focus-visible')) return;
    const [firstTopic] = findTabStops(listRef.current!);
    if (firstTopic) giveFocus(firstTopic);
  }, [hasTopics]);

  const askToDelete = useStableCallback((topicId: number) => {
    setTopicIdToDelete(topicId);
    openDeletePrompt();
  });
  // The id is set by then, because askToDelete stores it before it opens the prompt, and nothing
  // else opens it.
  const deleteTopic = useStableCallback(() => {
    closeDeletePrompt();
    getActions().deleteTopic({ chatId, topicId: topicIdToDelete! });
  });

  // The row list works with string ids, so they are turned back into numbers for comparisons and
  // for the rows. The notice needs exactly one id, that of the general topic; a single other topic
  // doesn't bring it up.
  return (
    <div className="TopicList">
      <RowList
        ref={listRef}
        className="chat-list"
        label={translate('Topics')}
        ids={ids}
        rowHeight={TOPIC_HEIGHT_PX}
        renderRow={(id) => (
          <TopicRow
            chatId={chatId}
            topicId={Number(id)}
            isSelected={Number(id) === currentTopicId}
            observeIntersection={observe}
            onDelete={askToDelete}
          />
        )}
        onEndNear={loadMore}
      >
        {!ids && <Loading onRetry={loadMore} />}
      </RowList>
      {ids?.length === 1 && Number(ids[0]) === GENERAL_TOPIC_ID && <EmptyForumNotice chatId={chatId} />}
      <ConfirmPrompt
        isOpen={isDeletePromptOpen}
        title={translate('lng_forum_topic_delete')}
        text={translate('lng_forum_topic_delete_sure')}
        confirmLabel={translate('Delete')}
        confirmIsDestructive
        confirmHandler={deleteTopic}
        onClose={closeDeletePrompt}
      />
    </div>
  );
};

/**
 * Returns the ids of the topics in their order. The list only changes
 * with the order, although each message replaces the topic records.
 */
function useTopicOrder(topics?: Record<number, AppTopic>, orderedPinnedTopicIds?: number[]) {
  // Holds the array that was returned last, to compare the next one with it.
  const orderRef = usePersistentRef<string[]>();
  return useMemo(() => {
    const ids = topics && sortTopics(Object.values(topics), orderedPinnedTopicIds).map(({ id }) => String(id));
    // If topic 5 gets a message while the order is 5, 1, 3 and stays so, the new array has equal
    // ids and the old one is returned. If topic 3 moves to the front, the new array replaces it.
    // Without topics the ref is cleared, so undefined is returned instead of a former order.
    if (!ids || !orderRef.current || !arraysEqual(ids, orderRef.current)) orderRef.current = ids;
    return orderRef.current;
  }, [topics, orderedPinnedTopicIds]);
}

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    // Without a chat record all three fields are undefined, which leads to the loading state.
    const { topics, orderedPinnedTopicIds, listedTopicIds } = selectChat(global, chatId) ?? {};
    // The chat has to match as well, because topic ids are numbers that can recur in another
    // forum, and a row here would then be marked as selected.
    const currentList = selectCurrentMessageList(global);
    return {
      topics,
      orderedPinnedTopicIds,
      areTopicsListed: Boolean(listedTopicIds),
      currentTopicId: currentList?.chatId === chatId ? currentList.threadId : undefined,
    };
  })(TopicList),
);
