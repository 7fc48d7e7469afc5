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

/** What lies between these two heights of a grid (px) is on the screen or will soon be. */
type Sight = { top: number; bottom: number };

export type PickerSight = {
  /** The room that the grids of the picker have, in px. */
  width: number;
  /** Tells a grid which part of it is in sight. Returns the function that ends it. */
  follow: (grid: HTMLElement, callback: (sight: Sight) => void) => NoneToVoid;
  /** Tells a cell whether it should load and play. */
  observe: ObserveFn;
};

export type GridLayout = { itemSize: number; gapX: number; gapY: number };

/** In heights of the list, above and below it */
const MARGIN = 0.75;
/** Rows come and go in pairs, so that not every step of the wheel renders something. */
const ROWS_IN_GROUP = 2;
/** Who comes back sooner finds everything in its place; after that, its memory is free for others. */
const KEEP_HIDDEN_MS = 10_000;
const NOTHING: Sight = { top: 0, bottom: 0 };

/** Lets a scrolled list of grids hold only the cells that are in sight. A hidden list holds none after a while. */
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
    // A change of the content moves the grids, and hiding the list leaves it without a size.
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

/** The cells of a grid that are in sight. The grid is as high as if it held all of them. */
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
    /** Behind the last one */
    endIndex: Math.min(endRow * columns, itemCount),
    style: [
      `height: ${height}px`,
      // Behind the last row there is no gap: a grid above the view would grow by it.
      `padding-top: ${Math.min(firstRow * rowHeight, height)}px`,
      `grid-template-columns: repeat(${columns}, ${itemSize}px)`,
      `grid-auto-rows: ${itemSize}px`,
      `row-gap: ${gapY}px`,
    ].join('; '),
  };
}
