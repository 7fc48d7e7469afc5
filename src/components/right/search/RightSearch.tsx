/*
 * Lists the messages found in the open chat, with a line of text above or in place of the rows.
 * The global state supplies the query, the found ids and the total; the component keeps the ids
 * that can be shown and hands each to FoundInChat. Nearing the end of the list requests more
 * results.
 */
import Vexel, {
  enterOverlayLayer,
  leaveOverlayLayer,
  memo,
  useDeferredEffect,
  useMemo,
  usePersistentRef,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { selectChatMessage, selectCurrentTextSearch } from '../../../global/selectors';
import { EMPTY_LIST } from '../../../shared/collections';
import { CHAT_HEIGHT_PX } from '../../../shared/constants';
import RowList from '../../common/rows/RowList';
import type { RightContentProps } from '../contents';
import FoundInChat, { selectSpeaker } from './FoundInChat';
import './RightSearch.scss';

type StateProps = { query?: string; foundIds?: number[]; totalCount?: number };

/** The messages of the open chat that match the query. */
const RightSearch = ({ chatId, threadId, isActive, query, foundIds, totalCount }: RightContentProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();

  // The returned function is the cleanup, so each entered layer is left again when the content
  // turns inactive or unmounts.
  useDeferredEffect(() => {
    if (!isActive) return undefined;
    enterOverlayLayer();
    return leaveOverlayLayer;
  }, [isActive]);

  // The state is read here without a subscription, so the filter runs again only when the chat,
  // the query or the found ids change.
  const rowIds = useMemo(() => {
    const global = getGlobal();
    const hasSpeaker = (id: number) => {
      const message = selectChatMessage(global, chatId, id);
      return Boolean(message && selectSpeaker(global, message));
    };
    // RowList takes string ids, and renderRow turns them back into numbers. Without a query or an
    // answer, the shared empty list keeps the same reference between renders.
    return (query && foundIds?.filter(hasSpeaker).map(String)) || EMPTY_LIST;
  }, [chatId, query, foundIds]);

  function getHelperText() {
    if (!query) return translate('lng_dlg_search_for_messages');
    // The answer hasn't come yet.
    if (!foundIds) return undefined;
    // Found messages that can't be shown count as no results: a total of 3 with no rows gives this
    // text.
    if (!totalCount || !rowIds.length) return translate('lng_search_no_results');
    // The total may exceed the loaded rows, so 20 rows of 40 matches read as 40 messages found.
    return totalCount === 1 ? translate('1 message found') : translate('%d messages found', totalCount);
  }

  return (
    <RowList
      ref={ref}
      className="RightSearch"
      ids={rowIds}
      rowHeight={CHAT_HEIGHT_PX}
      renderRow={(id) => <FoundInChat chatId={chatId} threadId={threadId} messageId={Number(id)} query={query} />}
      onEndNear={loadMore}
    >
      <p className="helper-text" dir="auto" role="status">
        {getHelperText()}
      </p>
    </RowList>
  );
};

function loadMore() {
  getActions().searchTextMessagesLocal();
}

export default memo(
  withGlobal<RightContentProps>(
    (global): StateProps => {
      const { query, results } = selectCurrentTextSearch(global) ?? {};
      return { query, foundIds: results?.foundIds, totalCount: results?.totalCount };
    },
    // While the column closes, it keeps its content.
    (global) => Boolean(selectCurrentTextSearch(global)),
  )(RightSearch),
);
