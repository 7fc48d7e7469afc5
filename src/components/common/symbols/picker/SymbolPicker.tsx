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
  /** Tells the cover when to load and play. */
  observe: ObserveFn;
  onSelect: () => void;
};

type OwnProps<Section extends PickerSection> = {
  className?: string;
  /** Undefined while the sections are loading. */
  sections?: readonly Section[];
  /** Renders the button of a section in the bar above the list. A press scrolls to the section. */
  renderCover: (section: Section, cover: CoverState) => VexelNode;
  /** Renders the content of a section, with a grid that uses `useGridSight`. */
  renderSection: (section: Section, sight: PickerSight) => VexelNode;
  onMouseMove?: () => void;
};

const SECTION_MARGIN = 0.5 * REM;
/** The distance in px that is animated when the list scrolls to a neighbouring section, or to one further away. */
const SHORT_WAY = 200;
const LONG_WAY = 80;
/** The first sections fill the picker, so it opens quickly, however many there are. */
const FIRST_SECTIONS = 6;
const SECTIONS_AT_A_TIME = 30;
const MAX_IDLE_WAIT_MS = 100;
/** During fast scrolling, cells that only pass by aren't loaded. */
const CELLS_THROTTLE_MS = 200;
const CELLS_MARGIN = 100;

/**
 * Shows sections with emoji or stickers, and a bar with a button for each section. Only visible cells are rendered, so
 * the number and size of the sections don't matter.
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
  /**
   * The section that the user has chosen in the bar. It stays active until the user scrolls, even if the list is too
   * short to show it at the top.
   */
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
    // Renders all sections up to the chosen one, which may not be rendered yet.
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
