/*
 * Shows the found GIFs in a lazily growing grid and sends the clicked one. The query, the results
 * and the facts about the open chat come from the global state. A click passes from GifButton
 * through send to sendPicked, which also receives the means to ask for a sending time. Whether the
 * results are missing, empty or filled decides between a spinner, a notice and the grid.
 */
import Vexel, {
  HAS_COARSE_POINTER,
  memo,
  useIntersectionPool,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectGifSearch } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import type { AppVideo } from '../../../shared/types';
import { type PickedTarget, selectPickedTarget } from '../../common/helpers/pickedTarget';
import { sendPicked } from '../../common/helpers/sendPicked';
import NothingFound from '../../common/NothingFound';
import GifButton from '../../common/symbols/gifs/GifButton';
import { useScheduleCalendar } from '../../modals/calendar/useScheduleCalendar';
import LazyScrollList from '../../ui/lists/LazyScrollList';
import Loading from '../../ui/placeholders/Loading';
import type { RightContentProps } from '../contents';
import './GifSearch.scss';

type StateProps = PickedTarget & { query?: string; results?: AppVideo[] };

/**
 * The wait before changes in visibility are reported, so that quick scrolling doesn't cause work
 * for each GIF that passes by.
 */
const SIGHT_DEBOUNCE_MS = 300;
const PRELOADED_GIFS = 96;

/** GIFs from the search bot. A click sends one to the open chat. */
const GifSearch = ({
  query,
  results,
  messageList,
  canSendGifs,
  canScheduleUntilOnline,
  isSavedMessages,
  onClose,
}: RightContentProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  // One observer, rooted in the scroll container, serves all the buttons.
  const { observe } = useIntersectionPool({ rootRef: ref, debounceMs: SIGHT_DEBOUNCE_MS });
  // The hook returns a pair that belongs together: the function goes to sendPicked, and the
  // calendar element has to be rendered below, outside the scrolled list.
  const [askForTime, calendar] = useScheduleCalendar(canScheduleUntilOnline);

  const send = useStableCallback((gif: AppVideo, isSilent?: boolean, shouldSchedule?: boolean) => {
    // On touch screens, the search covers the chat, so it closes after a GIF was sent.
    const onSent = HAS_COARSE_POINTER ? onClose : undefined;
    sendPicked({ messageList, gif, isSilent }, { shouldSchedule, askForTime, onSent });
  });
  // The list gets this callback only when there are results, so an empty or pending search doesn't
  // ask for more.
  const loadMore = useStableCallback(() => getActions().searchMoreGifs());

  function renderContent() {
    // Undefined means that no search is open. An empty query is a different case and goes on to
    // the checks below.
    if (query === undefined) return undefined;
    // Missing results mean that the answer is still awaited, while an empty array is an answer
    // without GIFs.
    if (!results) return <Loading key="loading" />;
    if (!results.length) return <NothingFound key="nothing" text={translate('NoGIFsFound')} />;
    // Where GIFs can't be sent, the buttons are still shown but get no click handler.
    return results.map((gif) => (
      <GifButton
        key={gif.id}
        gif={gif}
        isSavedMessages={isSavedMessages}
        observe={observe}
        onClick={canSendGifs ? send : undefined}
      />
    ));
  }

  return (
    <div className="GifSearch" dir={translate.isRtl ? 'rtl' : undefined}>
      <LazyScrollList
        ref={ref}
        className={joinClassNames('gif-container custom-scroll', Boolean(results?.length) && 'gif-grid')}
        items={results}
        itemSelector=".GifButton"
        preloadBackwards={PRELOADED_GIFS}
        noFastList
        onLoadMore={results?.length ? loadMore : undefined}
      >
        {renderContent()}
      </LazyScrollList>
      {calendar}
    </div>
  );
};

export default memo(
  withGlobal<RightContentProps>(
    (global): StateProps => {
      const { query, results } = selectGifSearch(global) ?? {};
      return { query, results, ...selectPickedTarget(global) };
    },
    // While the column closes, it keeps its content.
    (global) => selectGifSearch(global)?.query !== undefined,
  )(GifSearch),
);
