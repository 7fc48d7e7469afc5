/*
 * Draws the first tab of the search. The query, the date, the chosen chat and the server's results
 * come from the global state; the user's own chats and contacts are matched here and joined with
 * what was found for them. The sections then get plain lists of ids and a function that draws a
 * row for an id. Clicks on chats and topics open them and leave the search, while a click on a
 * date changes the search and stays in it.
 */
import Vexel, {
  isMobileLayoutNow,
  memo,
  runWhenIdle,
  useDeferredEffect,
  useMemo,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { sortChatIds } from '../../../global/helpers';
import { selectGlobalSearch } from '../../../global/selectors';
import type { FoundPeers, GlobalSearch } from '../../../global/types';
import { dedupe, EMPTY_LIST } from '../../../shared/collections';
import { getComma } from '../../../shared/formats/comma';
import { memoizeLastCall } from '../../../shared/memoize';
import NothingFound from '../../common/NothingFound';
import { useSpokenResults } from '../../ui/helpers/useSpokenResults';
import { openListedChat } from '../openListedChat';
import ChatMessage from './ChatMessage';
import DateSuggest from './DateSuggest';
import { findLocalPeerIds, listLocalPeers } from './localPeers';
import PeerStrip from './PeerStrip';
import RecentContacts from './RecentContacts';
import SearchPage from './SearchPage';
import SearchResultChat from './SearchResultChat';
import SearchResultTopic from './SearchResultTopic';
import SearchSection from './SearchSection';
import { restartLeftSearch } from './searchField';
import { suggestDates } from './suggestDates';

type OwnProps = { isActive: boolean; onReset: () => void };

type StateProps = Pick<
  GlobalSearch,
  'query' | 'date' | 'chatId' | 'localResults' | 'globalResults' | 'foundTopicIds'
> & {
  /**
   * Also true as long as there is no list of found messages at all, so that "nothing found"
   * doesn't appear before the first answer.
   */
  isFetching: boolean;
  foundIds?: string[];
  messagesCount?: number;
  /**
   * This list and `contactIds` aren't drawn. A change to either one makes `getLocalPeers` start
   * over with a new list.
   */
  chatIds?: string[];
  contactIds?: string[];
};

/** For shorter queries, the public directory returns too many unrelated results. */
const MIN_GLOBAL_QUERY_LENGTH = 4;

/** The chats, people, topics and messages that match the query. Without a query, recent contacts are shown. */
const SearchChats = ({
  isActive,
  onReset,
  query = '',
  date,
  chatId,
  localResults,
  globalResults,
  foundTopicIds,
  isFetching,
  foundIds = EMPTY_LIST,
  messagesCount = 0,
  chatIds,
  contactIds,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  // The list of the user's own chats and contacts is made while
  // the page is idle, usually before the first letter is typed.
  const getLocalPeers = useMemo(
    () => memoizeLastCall(() => listLocalPeers(translate)),
    [translate, chatIds, contactIds],
  );
  useDeferredEffect(() => runWhenIdle(getLocalPeers), [getLocalPeers]);

  // Inside a chosen chat, other chats are of no interest, so nothing is looked up.
  const localIds = useMemo(() => {
    return chatId ? EMPTY_LIST : findLocalPeerIds(getLocalPeers(), query, listPeerIds(localResults));
  }, [getLocalPeers, query, chatId, localResults]);

  // With "ann" the public results stay empty, with "anna" they are used. Both lists, chats and
  // users, must have arrived, so that the section isn't filled in two steps.
  const globalIds = useMemo(() => {
    const isWanted = query.length >= MIN_GLOBAL_QUERY_LENGTH && globalResults?.chatIds && globalResults.userIds;
    if (!isWanted) return EMPTY_LIST;
    // The server also finds the user's own account, which is already among the user's chats.
    const otherIds = listPeerIds(globalResults).filter((id) => id !== getGlobal().currentUserId);
    return sortChatIds(otherIds, getGlobal().chats.byId, true);
  }, [query, globalResults]);

  // `SearchSection` works with string ids, so the numbers become strings here and `renderTopic`
  // turns them back.
  const topicIds = useMemo(() => foundTopicIds?.map(String) ?? EMPTY_LIST, [foundTopicIds]);
  const dates = useMemo(() => suggestDates(query), [query]);

  const openChat = useStableCallback((id: string) => {
    openListedChat(id);
    // The user's own chat is not recorded among the recent ones.
    if (id !== getGlobal().currentUserId) getActions().addRecentlyFoundChatId({ id });
    leave();
  });
  // Topics belong to the chosen chat, so `chatId` must be set whenever a topic row is drawn.
  const openTopic = useStableCallback((threadId: number) => {
    getActions().openThread({ chatId: chatId!, threadId, shouldReplaceHistory: true });
    leave();
  });

  // On phones, the chat covers the search. The results stay for when the user comes back.
  function leave() {
    if (!isMobileLayoutNow()) onReset();
  }

  // The functions that draw chats and topics stay the same between renderings, so they give the
  // sections no reason to draw their rows again.
  const renderChat = useStableCallback((id: string) => <SearchResultChat key={id} chatId={id} onClick={openChat} />);
  const renderPublicChat = useStableCallback((id: string) => (
    <SearchResultChat key={id} chatId={id} withUsername onClick={openChat} />
  ));
  const renderTopic = useStableCallback((id: string) => (
    <SearchResultTopic key={id} chatId={chatId!} topicId={Number(id)} onClick={openTopic} />
  ));
  // Unlike the other row functions, this one must change with the query, which it passes to the
  // messages.
  const renderMessage = useMemo(
    () => (id: string) => <ChatMessage key={id} foundId={id} searchQuery={query} />,
    [query],
  );

  // Sections without results are left out. With 3 chats and 12 messages, two parts remain, each
  // with its title and number. For messages it is the total reported with the results, which can
  // exceed the ids loaded so far.
  const counts = [
    [translate('DialogList.SearchSectionDialogs'), localIds.length],
    [translate('DialogList.SearchSectionGlobal'), globalIds.length],
    [translate('Topics'), topicIds.length],
    [translate('SearchMessages'), messagesCount],
  ].flatMap(([title, count]) => (count ? [`${title}: ${count}`] : []));
  // Nothing is announced while results are being fetched or while another tab is shown, otherwise
  // hidden or outdated counts would be read out.
  useSpokenResults(isActive && query && !isFetching ? counts.join(getComma(translate)) : undefined);

  // This return must stay below the hooks, which have to run in the same order in each rendering.
  if (!query && !date && !chatId) return <RecentContacts onReset={onReset} />;

  // The suggested dates don't count as results, so they can appear together with the "nothing
  // found" text.
  const isEmpty = ![localIds, globalIds, topicIds, foundIds].some(({ length }) => length);
  return (
    <SearchPage type="text" isActive={isActive}>
      {(observe) => (
        <>
          {dates.length > 0 && <DateSuggest dates={dates} onSelect={searchDay} />}
          {isEmpty && !isFetching && (
            <NothingFound
              text={translate('ChatList.Search.NoResults')}
              description="ChatList.Search.NoResultsDescription"
            />
          )}
          {localIds.length > 0 && <PeerStrip ids={localIds} />}
          <SearchSection
            title={translate('DialogList.SearchSectionDialogs')}
            ids={localIds}
            observe={observe}
            isFoldable
            renderRow={renderChat}
          />
          <SearchSection
            title={translate('DialogList.SearchSectionGlobal')}
            ids={globalIds}
            observe={observe}
            isFoldable
            renderRow={renderPublicChat}
          />
          <SearchSection title={translate('Topics')} ids={topicIds} observe={observe} renderRow={renderTopic} />
          <SearchSection
            title={translate('SearchMessages')}
            ids={foundIds}
            observe={observe}
            renderRow={renderMessage}
          />
        </>
      )}
    </SearchPage>
  );
};

function searchDay(day: Date) {
  // The search takes seconds, but `getTime` returns milliseconds: 1,700,000,000,000 becomes
  // 1,700,000,000.
  getActions().setGlobalSearchDate({ date: day.getTime() / 1000 });
  restartLeftSearch();
}

/**
 * Missing results, or results with just one of the lists, are treated as empty lists. An id that
 * is in both lists is kept once.
 */
function listPeerIds({ chatIds = [], userIds = [] }: FoundPeers = {}) {
  return dedupe([...chatIds, ...userIds]);
}

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const search = selectGlobalSearch(global)!;
    const { query, date, chatId, localResults, globalResults, foundTopicIds, fetchingStatus, resultsByType } = search;
    const foundIds = resultsByType?.text?.foundIds;
    return {
      query,
      date,
      chatId,
      localResults,
      globalResults,
      foundTopicIds,
      isFetching: Boolean(fetchingStatus?.chats || !foundIds),
      foundIds,
      messagesCount: resultsByType?.text?.totalCount,
      chatIds: global.chats.listIds.active,
      contactIds: global.contactList?.userIds,
    };
  })(SearchChats),
);
