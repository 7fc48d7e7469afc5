/*
 * Renders a window of covers inside an element as wide as the whole row, with padding in place of
 * the covers before the window. Scrolling moves the window in whole groups, and a change of the
 * active index scrolls the bar, which in turn moves the window.
 */
import Vexel, {
  animateScrollLeft,
  type ObserveFn,
  queueMeasureTask,
  REM,
  type Signal,
  useDeferredEffect,
  useGetterState,
  useHorizontalWheelScroll,
  useIntersectionPool,
  useLayoutFlags,
  usePersistentRef,
  useState,
  useThrottledFunction,
  useTranslateFunction,
  type VexelNode,
} from '../../../../framework';
import { joinClassNames } from '../../../../shared/classNames';
import { useArrowGrid } from './useArrowGrid';

type OwnProps = {
  count: number;
  getActiveIndex: Signal<number>;
  isListScrolled: boolean;
  renderCover: (index: number, isActive: boolean, observe: ObserveFn) => VexelNode;
};

/**
 * The window, the padding and the scroll target are all computed from this, so it has to match the
 * real width of a cover.
 */
const COVER_SIZE = 2.5 * REM;
/** The number of rendered buttons. It's enough for the widest bar, with some more on both sides. */
const HELD_COVERS = 48;
const COVERS_IN_GROUP = 8;
const COVERS_THROTTLE_MS = 200;

/**
 * A row of buttons for the sections of a picker. Only those near the visible part are rendered. The active one is in
 * the middle.
 */
const CoverBar = ({ count, getActiveIndex, isListScrolled, renderCover }: OwnProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const ref = usePersistentRef<HTMLDivElement>();
  const [firstIndex, setFirstIndex] = useState(0);
  const activeIndex = useGetterState(getActiveIndex, [getActiveIndex]);
  useHorizontalWheelScroll(ref, isMobile);
  const { observe } = useIntersectionPool({ rootRef: ref, throttleMs: COVERS_THROTTLE_MS });

  const followScroll = useThrottledFunction(
    () => {
      if (!ref.current) return;
      const group = Math.floor(Math.abs(ref.current.scrollLeft) / COVER_SIZE / COVERS_IN_GROUP);
      // Starts one group before the visible one, as a reserve on that side. With covers 40 px
      // wide, a scrollLeft of 1000 is 25 covers, thus group 3, and the window starts at cover 16.
      // Right-to-left rows have a negative scrollLeft, hence the absolute value.
      setFirstIndex(Math.max(0, group - 1) * COVERS_IN_GROUP);
    },
    [],
    queueMeasureTask,
  );

  useDeferredEffect(() => {
    const bar = ref.current!;
    // Puts the centre of the cover in the middle of the bar: for index 10, covers of 40 px and a
    // bar of 400 px, 420 - 200 = 220. Near the start the result is negative, which is simply the
    // start of the row.
    const left = (activeIndex + 0.5) * COVER_SIZE - bar.clientWidth / 2;
    void animateScrollLeft(bar, translate.isRtl ? -left : left);
  }, [activeIndex]);

  // Near the end fewer covers are left than the window holds: with 50 covers and a start at 16, it
  // has 34.
  const indexes = Array.from({ length: Math.min(HELD_COVERS, count - firstIndex) }, (_, index) => firstIndex + index);
  return (
    <div
      ref={ref}
      className={joinClassNames('picker-covers no-scrollbar', isListScrolled && 'with-top-border')}
      role="toolbar"
      {...useArrowGrid(ref)}
      onScroll={followScroll}
    >
      <div style={`width: ${count * COVER_SIZE}px; padding-inline-start: ${firstIndex * COVER_SIZE}px`} vexelFastList>
        {indexes.map((index) => renderCover(index, index === activeIndex, observe))}
      </div>
    </div>
  );
};

export default CoverBar;
