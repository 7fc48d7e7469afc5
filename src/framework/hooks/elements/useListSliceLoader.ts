import { arraysEqual } from '../../../shared/collections';
import { LoadMoreDirection } from '../../../shared/enums';
import { usePersistentRef } from '../../vexel/primitiveHooks';
import { useImmediateEffect } from '../state/effects';
import { useRerender } from '../state/useRerender';
import { useStableCallback } from '../state/useStableCallback';

type ListId = string | number;
type GetMoreOptions = { direction: LoadMoreDirection; noScroll?: boolean };
export type GetMore = (options: GetMoreOptions) => void;
type LoadMore<Id extends ListId> = (options: { offsetId?: Id }) => void;
type ListWindow<Id extends ListId> = { ids: Id[]; isOnTop: boolean };
type PendingRequest<Id extends ListId> = { direction?: LoadMoreDirection; offsetId?: Id };

const DEFAULT_SLICE_SIZE = 30;

/**
 * Shows a window of a long list. `getMore` moves the window along the known ids and loads more when it reaches their
 * end. When `search` changes, the window returns to the top.
 */
export function useListSliceLoader<Id extends ListId>(
  loadMore?: LoadMore<Id>,
  listIds?: Id[],
  search?: string,
  sliceSize = DEFAULT_SLICE_SIZE,
): [viewportIds: Id[] | undefined, getMore: GetMore] {
  const rerender = useRerender();
  const windowRef = usePersistentRef<ListWindow<Id>>();
  const pendingRef = usePersistentRef<PendingRequest<Id>>({});

  /** Returns whether the ids in the window have changed. */
  function replaceWindow(ids: Id[]) {
    const current = windowRef.current;
    const hasChanged = !current || !arraysEqual(ids, current.ids);
    windowRef.current = { ids: hasChanged ? ids : current.ids, isOnTop: ids[0] === listIds![0] };
    return hasChanged;
  }

  useImmediateEffect(() => {
    windowRef.current = undefined;
    pendingRef.current = {};
  }, [search]);

  useImmediateEffect(() => {
    if (!listIds?.length) {
      windowRef.current = undefined;
      return;
    }

    const current = windowRef.current;
    const { direction = LoadMoreDirection.Forwards, offsetId } = pendingRef.current;
    pendingRef.current = {};

    if (offsetId === undefined && current?.isOnTop) {
      // At the top the window shows new entries. It keeps its length, since the user may have scrolled down in it.
      replaceWindow(listIds.slice(0, Math.max(sliceSize, current.ids.length)));
    } else {
      const newOffsetId = offsetId ?? findMiddleId(listIds, current?.ids) ?? listIds[0];
      replaceWindow(cutSlice(listIds, sliceSize, direction, newOffsetId).slice);
    }
  }, [listIds, search]);

  const getMore: GetMore = useStableCallback(({ direction, noScroll }: GetMoreOptions) => {
    const viewportIds = windowRef.current?.ids;
    const offsetId =
      direction === LoadMoreDirection.Backwards ? viewportIds?.[viewportIds.length - 1] : viewportIds?.[0];

    if (!listIds) {
      loadMore?.({ offsetId });
      return;
    }

    // An earlier request may never be answered, and the user has scrolled on since.
    pendingRef.current = {};
    const { slice, isPartlyLocal, isWhollyLocal } = cutSlice(listIds, sliceSize, direction, offsetId);
    if (isPartlyLocal && replaceWindow(slice)) rerender();
    if (!isWhollyLocal) {
      if (!noScroll) pendingRef.current = { direction, offsetId };
      loadMore?.({ offsetId });
    }
  });

  return [windowRef.current?.ids, getMore];
}

/** When the id in the middle has just left the list, the next id takes its place. */
function findMiddleId<Id extends ListId>(listIds: Id[], viewportIds: Id[] = []) {
  const middle = Math.round(viewportIds.length / 2);
  return viewportIds.slice(middle, middle + 2).find((id) => listIds.includes(id));
}

function cutSlice<Id extends ListId>(listIds: Id[], size: number, direction: LoadMoreDirection, offsetId?: Id) {
  const isForwards = direction === LoadMoreDirection.Forwards;
  const offsetIndex = offsetId === undefined ? 0 : listIds.indexOf(offsetId);
  const anchor = isForwards ? offsetIndex : offsetIndex + 1 || listIds.length;
  const from = Math.max(0, anchor - size);
  const to = anchor + size - 1;

  return {
    slice: listIds.slice(from, to + 1),
    isPartlyLocal: isForwards ? anchor >= 0 : anchor < listIds.length,
    isWhollyLocal: isForwards || to <= listIds.length - 1,
  };
}
