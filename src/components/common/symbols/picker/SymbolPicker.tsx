import Vexel, {
  animateScrollTop,
  queueMeasureTask,
  REM,
  useMemo,
  usePersistentRef,
  useSignalRef,
  useStableCallback,
  useState,
  type VexelNode,
} from '../../../../framework';
import { joinClassNames } from '../../../../shared/classNames';
import CoverBar from './CoverBar';
import { useArrowGrid } from './useArrowGrid';
import { type PickerSight, useListSight } from './useGridSight';
import './SymbolPicker.scss';

export type PickerSection = { id: string };

type OwnProps<Section extends PickerSection> = {
  className?: string;
  sections: readonly Section[];
  /** Gives the button that stands for the section in the bar above the list: a press goes there. */
  renderCover: (section: Section, isActive: boolean, onSelect: () => void) => VexelNode;
  /** Gives what the section shows, with a grid that uses `useGridSight`. */
  renderSection: (section: Section, sight: PickerSight) => VexelNode;
  onMouseMove?: () => void;
};

const SECTION_MARGIN = 0.5 * REM;
/** How far (px) the list is seen to move on its way to a section beside the last one, or to any other. */
const SHORT_WAY = 200;
const LONG_WAY = 80;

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
  const sight = useMemo(() => ({ width, follow }), [width, follow]);

  const selectSection = useStableCallback((index: number) => {
    const distance = Math.abs(index - getActiveIndex()) === 1 ? SHORT_WAY : LONG_WAY;
    aimedIndexRef.current = index;
    setActiveIndex(index);
    queueMeasureTask(() => {
      const section = contentRef.current?.children[index] as HTMLElement | undefined;
      if (section) animateScrollTop(listRef.current!, section, 'start', SECTION_MARGIN, distance);
    });
  });
  const dropAim = useStableCallback(() => {
    aimedIndexRef.current = undefined;
  });

  const grid = useArrowGrid(listRef);

  return (
    <div className={joinClassNames('SymbolPicker', className)}>
      <CoverBar
        count={sections.length}
        getActiveIndex={getActiveIndex}
        isListScrolled={isScrolled}
        renderCover={(index, isActive) => renderCover(sections[index], isActive, () => selectSection(index))}
      />
      <div
        ref={listRef}
        className="picker-list custom-scroll"
        role="toolbar"
        {...grid}
        onScroll={requestTelling}
        onWheel={dropAim}
        onPointerDown={dropAim}
        onMouseMove={onMouseMove}
      >
        <div ref={contentRef} vexelFastList>
          {width > 0 &&
            sections.map((section) => (
              <div key={section.id} className="picker-section">
                {renderSection(section, sight)}
              </div>
            ))}
        </div>
      </div>
    </div>
  );
};

function findSectionAt({ children }: HTMLElement, scrollTop: number) {
  const next = Array.from(children).findIndex((section) => (section as HTMLElement).offsetTop > scrollTop + REM);
  return Math.max(0, (next === -1 ? children.length : next) - 1);
}

export default SymbolPicker;
