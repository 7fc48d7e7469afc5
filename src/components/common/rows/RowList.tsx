import Vexel, { type Ref, scaleWithText, useDeferredEffect, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { useRowAnimations } from './useRowAnimations';
import { useRowWindow } from './useRowWindow';
import { useSingleTabStop } from './useSingleTabStop';
import './RowList.scss';

type OwnProps = {
  ref: Ref<HTMLDivElement | undefined>;
  className?: string;
  /** For screen readers. */
  label?: string;
  /** Of all rows, in their order. */
  ids?: readonly string[];
  /** In px, where texts have their usual size. */
  rowHeight: number;
  /** When it comes back into sight, its rows are where they belong by then. */
  isInSight?: boolean;
  /** Stands before the rows and scrolls with them. */
  children?: VexelNode;
  headHeight?: number;
  /** Whatever stays the same for a row should be the same object, so that a new order only moves it. */
  renderRow: (id: string, index: number) => VexelNode;
  /** Rows whose key stays the same keep their nodes in place. */
  getOrderKey?: (id: string, index: number) => number;
  onDragLeave?: (event: DragEvent) => void;
  /** The last rows are about to come into view: it is time to load more of them. */
  onEndNear?: () => void;
};

/** A long list of rows of one height, of which only those near the window are there. */
const RowList = ({
  ref,
  className,
  label,
  ids,
  rowHeight: usualRowHeight,
  isInSight,
  children,
  headHeight = 0,
  renderRow,
  getOrderKey,
  onDragLeave,
  onEndNear,
}: OwnProps) => {
  const rowHeight = scaleWithText(usualRowHeight);
  const { shownIds, rowWindow, scrolledBy, handleScroll } = useRowWindow(ref, ids, rowHeight, headHeight);
  useRowAnimations(ref, shownIds, rowWindow, rowHeight, scrolledBy, isInSight);

  const isEndNear = rowWindow && rowWindow.firstIndex + rowWindow.ids.length === shownIds?.length;
  useDeferredEffect(() => {
    if (isEndNear) onEndNear?.();
  }, [isEndNear, shownIds?.length]);

  const tabStop = useSingleTabStop(ref);

  return (
    <div
      ref={ref}
      className={joinClassNames('RowList custom-scroll', className)}
      onScroll={handleScroll}
      onKeyDown={tabStop.handleKeyDown}
      onFocus={tabStop.handleFocus}
      onDragLeave={onDragLeave}
    >
      {children}
      {shownIds && rowWindow && shownIds.length > 0 && (
        <ul className="rows" aria-label={label} style={`height: ${shownIds.length * rowHeight}px`} vexelFastList>
          {rowWindow.ids.map((id, i) => {
            const index = rowWindow.firstIndex + i;
            return (
              <li
                key={id}
                vexelOrderKey={getOrderKey?.(id, index)}
                className="row"
                data-row-id={id}
                style={`top: ${index * rowHeight}px; height: ${rowHeight}px`}
              >
                {renderRow(id, index)}
              </li>
            );
          })}
        </ul>
      )}
    </div>
  );
};

export default RowList;
