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
  /** Gets what tells its elements that they are about to come into view. */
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
/** In px. */
const SIGHT_MARGIN = 800;

/** Scrolls through what was found, and asks for more before its end comes into view. */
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
  // Nobody who types a word waits for what begins with its first letter.
  const searchSoon = useMemo(() => throttle(search, THROTTLE_MS, type !== 'text'), [type]);
  useDeferredEffect(() => {
    if (isMoreWanted) searchSoon();
  }, [isMoreWanted, query, date, chatId, foundIds]);

  // Between the sections of chats and messages there is more to stop at, such as what unfolds them.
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
      {/* biome-ignore lint/complexity/noUselessFragments: however many there are, the end below stays the same element */}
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
