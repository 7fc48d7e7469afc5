/*
 * Lists sticker sets, either the results of a query or the featured ones. The global state
 * supplies both lists of ids, and each id becomes a StickerSearchSet that loads its own details.
 * All sets share one observer rooted in this scroll container.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useIntersectionPool,
  usePersistentRef,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectStickerSearch, selectTabRecord } from '../../../global/selectors';
import { makeRefresher } from '../../common/helpers/makeRefresher';
import NothingFound from '../../common/NothingFound';
import Loading from '../../ui/placeholders/Loading';
import type { RightContentProps } from '../contents';
import StickerSearchSet from './StickerSearchSet';

type StateProps = {
  query?: string;
  resultIds?: string[];
  featuredIds: string[];
  isModalOpen: boolean;
};

const SIGHT_THROTTLE_MS = 200;

/**
 * Created once for the module, so the refresher outlives single mounts of the component.
 */
const refreshFeatured = makeRefresher(() => getActions().loadFeaturedStickers());

/** Sticker sets whose name matches the query. Without a query, recommended sets are shown. */
const StickerSearch = ({ query, resultIds, featuredIds, isModalOpen }: RightContentProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const { observe } = useIntersectionPool({ rootRef: ref, throttleMs: SIGHT_THROTTLE_MS });

  // Runs on mount and after each change of the query, and tells the refresher whether featured
  // sets are already there.
  useDeferredEffect(() => refreshFeatured(featuredIds.length > 0), [query]);

  function renderContent() {
    if (query === undefined) return undefined;
    // An empty query selects the featured sets. With a query such as "cat", resultIds stays
    // undefined until the answer arrives, which shows the spinner.
    const setIds = query ? resultIds : featuredIds;
    if (!setIds) return <Loading />;
    // The notice is only for a query without matches; an empty featured list renders no rows.
    if (query && !setIds.length) return <NothingFound />;
    return setIds.map((id) => (
      <StickerSearchSet key={id} stickerSetId={id} observe={observe} isModalOpen={isModalOpen} />
    ));
  }

  return (
    <div ref={ref} className="StickerSearch custom-scroll" dir={translate.isRtl ? 'rtl' : undefined}>
      {renderContent()}
    </div>
  );
};

export default memo(
  withGlobal<RightContentProps>(
    (global): StateProps => {
      const { query, resultIds } = selectStickerSearch(global) ?? {};
      return {
        query,
        resultIds,
        featuredIds: global.stickers.featured.setIds,
        isModalOpen: Boolean(selectTabRecord(global).openedStickerSetShortName),
      };
    },
    // While the column closes, it keeps its content.
    (global) => selectStickerSearch(global)?.query !== undefined,
  )(StickerSearch),
);
