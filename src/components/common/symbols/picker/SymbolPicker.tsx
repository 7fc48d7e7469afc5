import Vexel, {
  animateScrollTop,
  type ObserveFn,
  queueReflowTask,
  REM,
  runWhenIdle,
  useDeferredEffect,
  useIntersectionPool,
  useMemo,
  usePersistentRef,
  useSignalRef,
  useStableCallback,
  useState,
  useTranslateFunction,
  type VexelNode,
  watchFastScroll,
} from '../../../../framework';
import { joinClassNames } from '../../../../shared/classNames';
import Loading from '../../../ui/placeholders/Loading';
import CoverBar from './CoverBar';
import { useArrowGrid } from './useArrowGrid';
import { type PickerSight, useListSight } from './useGridSight';
import './SymbolPicker.scss';

export type PickerSection = { id: string };

export type CoverState = {
  isActive: boolean;
  /** Tells the cover whether it should load and play. */
  observe: ObserveFn;
  onSelect: () => void;
};

type OwnProps<Section extends PickerSection> = {
  className?: string;
  /** Missing until they are known. */
  sections?: readonly Section[];
  /** Gives the button that stands for the section in the bar above the list: a press goes there. */
  renderCover: (section: Section, cover: CoverState) => VexelNode;
  /** Gives what the section shows, with a grid that uses `useGridSight`. */
  renderSection: (section: Section, sight: PickerSight) => VexelNode;
  onMouseMove?: () => void;
};

const SECTION_MARGIN = 0.5 * REM;
/** How far (px) the list is seen to move on its way to a section beside the last one, or to any other. */
const SHORT_WAY = 200;
const LONG_WAY = 80;
/** These fill the picker, so that it opens as fast with hundreds of them. */
const FIRST_SECTIONS = 6;
const SECTIONS_AT_A_TIME = 30;
const MAX_IDLE_WAIT_MS = 100;
/** Nothing loads for what only passes by. */
const CELLS_THROTTLE_MS = 200;
const CELLS_MARGIN = 100;

/**
 * Shows grids of emoji or stickers below each other, and a bar that leads to each. It holds only what is in sight, so that
 * it may be given any number of sections of any size.
 */
const SymbolPicker = <Section extends PickerSection>({
  className,
  sections,
  renderCover,
  renderSection,
  onMouseMove,
}: OwnProps<Section>) => {
  const listRef = usePersistentRef<HTMLDivElement>();
  const contentRef = usePersistentRef<HTMLDivElement>();
  const [isScrolled, setIsScrolled] = useState(false);
  const [getActiveIndex, setActiveIndex] = useSignalRef(0);
  /** Remains active until the user scrolls, also where the list ends before the section can reach its top. */
  const aimedIndexRef = usePersistentRef<number>();

  const followScroll = useStableCallback(() => {
    const { scrollTop } = listRef.current!;
    setIsScrolled(scrollTop > 0);
    setActiveIndex(aimedIndexRef.current ?? findSectionAt(contentRef.current!, scrollTop));
  });
  const { width, follow, requestTelling } = useListSight(listRef, contentRef, followScroll);
  const { observe, freeze, unfreeze } = useIntersectionPool({
    rootRef: listRef,
    throttleMs: CELLS_THROTTLE_MS,
    margin: CELLS_MARGIN,
  });
  useDeferredEffect(() => watchFastScroll(listRef.current!, freeze, unfreeze), []);
  const sight = useMemo(() => ({ width, follow, observe }), [width, follow, observe]);

  const [heldCount, setHeldCount] = useState(FIRST_SECTIONS);
  const hasMore = width > 0 && heldCount < (sections?.length ?? 0);
  useDeferredEffect(() => {
    if (!hasMore) return undefined;

    let isGone = false;
    runWhenIdle(() => {
      if (!isGone) setHeldCount((count) => count + SECTIONS_AT_A_TIME);
    }, MAX_IDLE_WAIT_MS);
    return () => {
      isGone = true;
    };
  }, [hasMore, heldCount]);

  const selectSection = useStableCallback((index: number) => {
    const distance = Math.abs(index - getActiveIndex()) === 1 ? SHORT_WAY : LONG_WAY;
    aimedIndexRef.current = index;
    setActiveIndex(index);
    // Who presses early must not wait until it is the turn of the section.
    setHeldCount((count) => Math.max(count, index + 1));
    queueReflowTask(() => {
      const section = contentRef.current?.children[index] as HTMLElement | undefined;
      if (section) animateScrollTop(listRef.current!, section, 'start', SECTION_MARGIN, distance);
    });
  });
  const dropAim = useStableCallback(() => {
    aimedIndexRef.current = undefined;
  });

  const grid = useArrowGrid(listRef);
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    dropAim();
    grid.onKeyDown(event);
  });
  const { isRtl } = useTranslateFunction();

  return (
    <div className={joinClassNames('SymbolPicker', className)} dir={isRtl ? 'rtl' : undefined}>
      <CoverBar
        count={sections?.length ?? 0}
        getActiveIndex={getActiveIndex}
        isListScrolled={isScrolled}
        renderCover={(index, isActive, observe) =>
          renderCover(sections![index], { isActive, observe, onSelect: () => selectSection(index) })
        }
      />
      <div
        ref={listRef}
        className="picker-list custom-scroll"
        role="toolbar"
        data-menu-focus
        {...grid}
        onKeyDown={handleKeyDown}
        onScroll={requestTelling}
        onWheel={dropAim}
        onPointerDown={dropAim}
        onMouseMove={onMouseMove}
      >
        <div ref={contentRef} vexelFastList>
          {width > 0 &&
            sections?.slice(0, heldCount).map((section) => (
              <div key={section.id} className="picker-section" data-section-id={section.id}>
                {renderSection(section, sight)}
              </div>
            ))}
        </div>
        {!sections && <Loading />}
      </div>
    </div>
  );
};

function findSectionAt({ children }: HTMLElement, scrollTop: number) {
  const next = Array.from(children).findIndex((section) => (section as HTMLElement).offsetTop > scrollTop + REM);
  return Math.max(0, (next === -1 ? children.length : next) - 1);
}

export default SymbolPicker;
