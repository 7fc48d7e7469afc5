/*
 * Draws the results of one media tab. The ids found for the type come from the global state and
 * are turned into messages, which are then laid out by type: a grid for media, and items under
 * month headings for the rest. Media found by a query are drawn as message rows instead, where the
 * matching text can be seen. The same component serves several tabs, so `type` decides which
 * results are read and how they look.
 */
import Vexel, {
  memo,
  type ObserveFn,
  useIsDelayElapsed,
  useMemo,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { parseFoundId } from '../../../global/helpers';
import { selectChatMessage, selectGlobalSearch } from '../../../global/selectors';
import type { SharedMediaType } from '../../../global/types';
import { dropFalsy, EMPTY_LIST } from '../../../shared/collections';
import { formatMonthAndYear, getMonthGroupKey } from '../../../shared/formats/dateFormats';
import type { AppMessage } from '../../../shared/types';
import NothingFound from '../../common/NothingFound';
import SharedItem from '../../common/sharedMedia/SharedItem';
import { useSpokenResults } from '../../ui/helpers/useSpokenResults';
import Loading from '../../ui/placeholders/Loading';
import ChatMessage from './ChatMessage';
import SearchPage from './SearchPage';

type OwnProps = { type: SharedMediaType; isActive: boolean };

type StateProps = {
  query?: string;
  foundIds?: string[];
  totalCount?: number;
  isFetching: boolean;
};

/** New results are only shown after the old ones have slid away, so that they don't flicker. */
const SETTLE_MS = 450;

/** Media, links, files or audio from all chats, filtered by the query if there is one. */
const SearchMediaResults = ({
  type,
  isActive,
  query,
  foundIds = EMPTY_LIST,
  totalCount,
  isFetching,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const isSettled = useIsDelayElapsed([query], SETTLE_MS);

  // Messages are read when the list of ids changes, not on each change of the global state. Ids
  // whose message isn't there are dropped, so `messages` can be shorter than `foundIds`.
  const messages = useMemo(() => {
    const global = getGlobal();
    return dropFalsy(
      foundIds.map((id) => {
        const { chatId, messageId } = parseFoundId(id);
        return selectChatMessage(global, chatId, messageId);
      }),
    );
  }, [foundIds]);

  // Unlike in the first tab, a total of 0 is not announced.
  useSpokenResults(
    isActive && query && !isFetching && totalCount ? `${translate('Results')}: ${totalCount}` : undefined,
  );

  function renderContent(observe: ObserveFn) {
    // This check comes before the one for an empty list. Otherwise "nothing found" would flash up
    // while the results are still on their way.
    if (isFetching || !isSettled) return <Loading />;
    if (!messages.length) {
      return (
        <NothingFound
          text={translate('ChatList.Search.NoResults')}
          description="ChatList.Search.NoResultsDescription"
        />
      );
    }
    if (type !== 'media') return renderMonths(observe);
    if (query) return foundIds.map((id) => <ChatMessage key={id} foundId={id} searchQuery={query} />);
    return <div className="media-grid">{messages.map((message) => renderItem(message, observe))}</div>;
  }

  function renderMonths(observe: ObserveFn): VexelNode[] {
    return messages.flatMap((message, index) => {
      // A message is compared with the one before it, so the messages must be sorted by date. For
      // two from July and one from June, headings come before the first and the third.
      const isNewMonth = !index || getMonthGroupKey(message.date) !== getMonthGroupKey(messages[index - 1].date);
      const item = renderItem(message, observe);
      if (!isNewMonth) return [item];
      // The prefix keeps the key of the heading apart from that of its message, as both are in the
      // same list. Dates of messages are in seconds and the formatter gets milliseconds.
      return [<h3 key={`before-${getKey(message)}`}>{formatMonthAndYear(translate, message.date * 1000)}</h3>, item];
    });
  }

  function renderItem(message: AppMessage, observe: ObserveFn) {
    return (
      <SharedItem
        key={getKey(message)}
        type={type}
        message={message}
        observe={observe}
        onMessageSelect={focusMessage}
      />
    );
  }

  return (
    <SearchPage type={type} isActive={isActive} className={`found-${type}`}>
      {renderContent}
    </SearchPage>
  );
};

function focusMessage(messageId: number, chatId: string) {
  getActions().focusMessage({ chatId, messageId });
}

/**
 * The results come from several chats, and a message id alone may repeat among them. Message 12 of
 * chat -5 gets the key `-5_12`.
 */
function getKey({ chatId, id }: AppMessage) {
  return `${chatId}_${id}`;
}

export default memo(
  withGlobal<OwnProps>((global, { type }): StateProps => {
    const { query, fetchingStatus, resultsByType } = selectGlobalSearch(global)!;
    // A type that hasn't been searched yet has no entry. Its ids are then undefined, and the tab
    // counts as fetching.
    const { foundIds, totalCount } = resultsByType?.[type] ?? {};
    return { query, foundIds, totalCount, isFetching: Boolean(fetchingStatus?.chats || !foundIds) };
  })(SearchMediaResults),
);
