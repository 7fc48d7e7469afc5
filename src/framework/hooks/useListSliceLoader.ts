/*
 * Keeps a window of ids over a long list and moves it on request. `getMore` first cuts a new
 * window from the ids at hand, and calls `loadMore` when the list ends too early. It then leaves
 * its request in `pendingRef`, and the next change of `listIds` cuts the window by that request.
 * Without a request, the window is cut again around an id it already shows.
 */
import { arraysEqual } from '../../shared/collections';
import { LoadMoreDirection } from '../../shared/enums';
import { usePersistentRef } from '../vexelHooks';
import { useImmediateEffect } from './effects';
import { useRerender } from './useRerender';
import { useStableCallback } from './useStableCallback';

type ListId = string | number;
type GetMoreOptions = { direction: LoadMoreDirection; noScroll?: boolean };
export type GetMore = (options: GetMoreOptions) => void;
type LoadMore<Id extends ListId> = (options: { offsetId?: Id }) => void;
type PendingRequest<Id extends ListId> = { direction?: LoadMoreDirection; offsetId?: Id };

const DEFAULT_SLICE_SIZE = 30;

/**
 * Shows a window of a long list. `getMore` moves it along the ids that are there and asks for more behind them.
 * When disabled it gives the whole list.
 */
export function useListSliceLoader<Id extends ListId>(
  loadMore?: LoadMore<Id>,
  listIds?: Id[],
  isDisabled = false,
  sliceSize = DEFAULT_SLICE_SIZE,
): [viewportIds?: Id[], getMore?: GetMore] {
  const rerender = useRerender();
  const viewportRef = usePersistentRef<Id[]>();
  const pendingRef = usePersistentRef<PendingRequest<Id>>({});

  useImmediateEffect(() => {
    if (isDisabled) return;

    if (!listIds?.length) {
      viewportRef.current = undefined;
      return;
    }

    const viewportIds = viewportRef.current;
    const { direction = LoadMoreDirection.Forwards, offsetId = findOffsetId(listIds, viewportIds) } =
      pendingRef.current;
    // A request serves one list update only; later changes fall back to the default offset.
    pendingRef.current = {};

    // At the top the window keeps its length: whoever has scrolled down in it would lose the place.
    const isAtTop = offsetId === listIds[0] && viewportIds?.[0] === listIds[0];
    // A window of 60 ids at the top keeps 60 when the slice size is 30.
    const size = isAtTop ? Math.max(sliceSize, viewportIds.length) : sliceSize;
    const { slice } = cutSlice(listIds, size, direction, offsetId);
    // The old array stays when the ids are equal, so its identity changes only with its content.
    if (!viewportIds || !arraysEqual(slice, viewportIds)) viewportRef.current = slice;
  }, [listIds, isDisabled]);

  const getMore: GetMore = useStableCallback(({ direction, noScroll }: GetMoreOptions) => {
    const viewportIds = viewportRef.current;
    const offsetId =
      direction === LoadMoreDirection.Backwards ? viewportIds?.[viewportIds.length - 1] : viewportIds?.[0];

    if (!listIds) {
      loadMore?.({ offsetId });
      return;
    }

    const { slice, isPartlyLocal, isWhollyLocal } = cutSlice(listIds, sliceSize, direction, offsetId);
    if (isPartlyLocal && !(viewportIds && arraysEqual(slice, viewportIds))) {
      viewportRef.current = slice;
      rerender();
    }
    // With 100 ids and the last shown at index 89, the slice would run to index 119: the window
    // moves to 60-99 at once, and more is requested as well.
    if (!isWhollyLocal) {
      // With `noScroll` the ids that arrive are cut around the default offset, not behind the last
      // id shown.
      if (!noScroll) pendingRef.current = { direction, offsetId };
      loadMore?.({ offsetId });
    }
  });

  return isDisabled ? [listIds] : [viewportRef.current, getMore];
}

/** The middle of what is shown, unless the list shows its top: there new entries are to appear. */
function findOffsetId<Id extends ListId>(listIds: Id[], viewportIds?: Id[]) {
  if (!viewportIds || viewportIds[0] === listIds[0]) return listIds[0];

  // Of 60 ids this takes index 30, and 30 ids on either side of it make the same window again.
  const middleId = viewportIds[Math.round(viewportIds.length / 2)];
  return listIds.includes(middleId) ? middleId : listIds[0];
}

function cutSlice<Id extends ListId>(listIds: Id[], size: number, direction: LoadMoreDirection, offsetId?: Id) {
  const isForwards = direction === LoadMoreDirection.Forwards;
  const offsetIndex = offsetId === undefined ? 0 : listIds.indexOf(offsetId);
  // Backwards, the anchor lies just behind the offset. An id that is not in the list gives -1 + 1
  // = 0, and so the end of the list, where nothing counts as local.
  const anchor = isForwards ? offsetIndex : offsetIndex + 1 || listIds.length;
  const from = Math.max(0, anchor - size);
  const to = anchor + size - 1;

  return {
    slice: listIds.slice(from, to + 1),
    isPartlyLocal: isForwards ? anchor >= 0 : anchor < listIds.length,
    isWhollyLocal: isForwards || to <= listIds.length - 1,
  };
}
