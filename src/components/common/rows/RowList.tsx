import Vexel, { type Ref, scaleWithText, useDeferredEffect, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { useRowAnimations } from './useRowAnimations';
import { useRowWindow } from './useRowWindow';
import { useSingleTabStop } from './useSingleTabStop';
import './RowList.scss';

type OwnProps = {
  ref: Ref<HTMLDivElement | undefined>;
  className?: string;
  /** The name of the list for screen readers. */
  label?: string;
  /** The ids of all rows in their order. */
  ids?: readonly string[];
  /** The height in px at the usual text size. */
  rowHeight: number;
  /** When the list becomes visible again, its rows appear at their new places without an animation. */
  isInSight?: boolean;
  /** Shown above the rows, and scrolled together with them. */
  children?: VexelNode;
  headHeight?: number;
  /** The result for an unchanged row should contain the same objects, so that a new order only moves the row. */
  renderRow: (id: string, index: number) => VexelNode;
  /** Rows with an unchanged order key aren't moved in the page. */
  getOrderKey?: (id: string, index: number) => number;
  onDragLeave?: (event: DragEvent) => void;
  /** Called when the last rows come near the view, so that more can be loaded. */
  onEndNear?: () => void;
};

/** A long list of rows with the same height. Only rows near the view are rendered. */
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
