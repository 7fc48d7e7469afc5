import {
  type ObserveFn,
  queueMeasureTask,
  type Ref,
  useDeferredEffect,
  useMutatePhaseEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useThrottledFunction,
} from '../../../../framework';
import { clampValue } from '../../../../shared/numbers';
import type { NoneToVoid } from '../../../../shared/schedulers';

/** The part of a grid that is visible or near the view, in px from its top. */
type Sight = { top: number; bottom: number };

export type PickerSight = {
  /** The available width for the grids, in px. */
  width: number;
  /** Calls the callback with the visible part of the grid whenever it changes. Returns the function that ends this. */
  follow: (grid: HTMLElement, callback: (sight: Sight) => void) => NoneToVoid;
  /** Tells a cell when to load and play. */
  observe: ObserveFn;
};

export type GridLayout = { itemSize: number; gapX: number; gapY: number };

/** The margin above and below the view, relative to the height of the list. */
const MARGIN = 0.75;
/** Rows are rendered in groups, so that not every scroll event causes a render. */
const ROWS_IN_GROUP = 2;
/**
 * If a hidden picker is opened again within this time, its cells are still rendered. After that, their memory is
 * released.
 */
const KEEP_HIDDEN_MS = 10_000;
const NOTHING: Sight = { top: 0, bottom: 0 };

/**
 * Tells the grids of a scrolled list which part of them is visible. Some time after the list is hidden, this is none.
 */
export function useListSight(
  listRef: Ref<HTMLElement | undefined>,
  contentRef: Ref<HTMLElement | undefined>,
  onScroll: () => void,
) {
  const [width, setWidth] = useState(0);
  const callbacksRef = usePersistentRef(new Map<HTMLElement, (sight: Sight) => void>());
  const hiddenTimerRef = usePersistentRef<ReturnType<typeof setTimeout>>();

  const tellAll = useStableCallback(() => {
    const list = listRef.current;
    if (!list) return;

    clearTimeout(hiddenTimerRef.current);
    const { scrollTop, clientHeight } = list;
    if (!clientHeight) {
      hiddenTimerRef.current = setTimeout(() => {
        for (const callback of callbacksRef.current.values()) callback(NOTHING);
      }, KEEP_HIDDEN_MS);
      return;
    }

    setWidth(contentRef.current!.clientWidth);
    const margin = clientHeight * MARGIN;
    for (const [grid, callback] of callbacksRef.current) {
      const top = scrollTop - grid.offsetTop;
      callback({ top: top - margin, bottom: top + clientHeight + margin });
    }
    onScroll();
  });
  const requestTelling = useThrottledFunction(tellAll, [tellAll], queueMeasureTask);

  useDeferredEffect(() => {
    // Looks for the visible cells again when the content moves the grids, or when the list is hidden and has no size.
    const observer = new ResizeObserver(requestTelling);
    observer.observe(listRef.current!);
    observer.observe(contentRef.current!);
    return () => {
      observer.disconnect();
      clearTimeout(hiddenTimerRef.current);
    };
  }, []);

  const follow: PickerSight['follow'] = useStableCallback((grid, callback) => {
    const callbacks = callbacksRef.current;
    callbacks.set(grid, callback);
    requestTelling();
    return () => callbacks.delete(grid);
  });

  return { width, follow, requestTelling };
}

export function countColumns({ width }: PickerSight, { itemSize, gapX }: GridLayout) {
  return Math.max(1, Math.floor((width + gapX) / (itemSize + gapX)));
}

/** Returns the range of the visible cells, and styles that give the grid the height of all cells. */
export function useGridSight(sight: PickerSight, layout: GridLayout, itemCount: number) {
  const { itemSize, gapY } = layout;
  const ref = usePersistentRef<HTMLDivElement>();
  const [[firstRow, endRow], setRows] = useState<readonly [number, number]>([0, 0]);
  const rowHeight = itemSize + gapY;
  const columns = countColumns(sight, layout);
  const rowCount = Math.ceil(itemCount / columns);
  const height = Math.max(0, rowCount * rowHeight - gapY);

  const handleSight = useStableCallback(({ top, bottom }: Sight) => {
    const first = clampValue(Math.floor(top / rowHeight / ROWS_IN_GROUP) * ROWS_IN_GROUP, 0, rowCount);
    const end = clampValue(Math.ceil(bottom / rowHeight / ROWS_IN_GROUP) * ROWS_IN_GROUP, 0, rowCount);
    if (first !== firstRow || end !== endRow) setRows([first, end]);
  });
  useMutatePhaseEffect(() => sight.follow(ref.current!, handleSight), []);

  return {
    ref,
    firstIndex: firstRow * columns,
    /** The index after the last visible cell. */
    endIndex: Math.min(endRow * columns, itemCount),
    style: [
      `height: ${height}px`,
      // There is no gap after the last row. The padding must not include one, since the grid would become higher.
      `padding-top: ${Math.min(firstRow * rowHeight, height)}px`,
      `grid-template-columns: repeat(${columns}, ${itemSize}px)`,
      `grid-auto-rows: ${itemSize}px`,
      `row-gap: ${gapY}px`,
    ].join('; '),
  };
}
