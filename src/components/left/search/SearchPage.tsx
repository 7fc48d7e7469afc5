import Vexel, {
  memo,
  type ObserveFn,
  useDeferredEffect,
  useIntersectionFlag,
  useIntersectionPool,
  useMemo,
  usePersistentRef,
  useStableCallback,
  type VexelNode,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { isSearchComplete } from '../../../global/helpers';
import { selectGlobalSearch } from '../../../global/selectors';
import type { GlobalSearchType } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import { throttle } from '../../../shared/schedulers';
import { focusNeighbourRow } from '../../common/rows/focusNeighbourRow';
import { useSingleTabStop } from '../../common/rows/useSingleTabStop';

type OwnProps = {
  type: GlobalSearchType;
  isActive: boolean;
  className?: string;
  /** Receives a function with which rows can observe that they are about to become visible. */
  children: (observe: ObserveFn) => VexelNode;
};

type StateProps = {
  query?: string;
  date?: number;
  chatId?: string;
  foundIds?: string[];
  isComplete: boolean;
};

const THROTTLE_MS = 500;
/** How far below the visible part the end of the list triggers loading, in px. */
const SIGHT_MARGIN = 800;

/** A scrolling page of search results. It loads more before the user reaches its end. */
const SearchPage = ({
  type,
  isActive,
  className,
  children,
  query,
  date,
  chatId,
  foundIds,
  isComplete,
}: OwnProps & StateProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const endRef = usePersistentRef<HTMLDivElement>();
  const { observe } = useIntersectionPool({ rootRef: ref, margin: SIGHT_MARGIN });
  const isEndNear = useIntersectionFlag(endRef, observe);
  const isMoreWanted = isActive && !isComplete && (isEndNear || !foundIds);

  const search = useStableCallback(() => {
    if (isMoreWanted) getActions().searchMessagesGlobal({ type });
  });
  // A text search waits for half a second, because the results for its first letter are of no use.
  const searchSoon = useMemo(() => throttle(search, THROTTLE_MS, type !== 'text'), [type]);
  useDeferredEffect(() => {
    if (isMoreWanted) searchSoon();
  }, [isMoreWanted, query, date, chatId, foundIds]);

  // The page with chats and messages has several sections with buttons
  // between them. On other pages, the Tab key only stops once.
  const hasSections = type === 'text';
  const tabStop = useSingleTabStop(ref, false);
  const focusNeighbour = useStableCallback((event: KeyboardEvent) => focusNeighbourRow(event, ref.current!));

  return (
    <div
      ref={ref}
      className={joinClassNames('SearchPage chat-list custom-scroll', className)}
      onKeyDown={hasSections ? focusNeighbour : tabStop.handleKeyDown}
      onFocus={hasSections ? undefined : tabStop.handleFocus}
    >
      {/* biome-ignore lint/complexity/noUselessFragments: keeps the same element at the end, whatever the number of results */}
      <>{children(observe)}</>
      <div ref={endRef} className="end" />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { type }): StateProps => {
    const { query, date, chatId, resultsByType } = selectGlobalSearch(global)!;
    const results = resultsByType?.[type];
    return { query, date, chatId, foundIds: results?.foundIds, isComplete: isSearchComplete(results) };
  })(SearchPage),
);
