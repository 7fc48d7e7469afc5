import {
  useImmediateEffect,
  useLatestValueRef,
  useMemo,
  useMemoizedCallback,
  usePersistentRef,
  useRerender,
  useStableCallback,
} from '../../../framework';
import { getActions } from '../../../global';
import { arraysEqual } from '../../../shared/collections';
import type { AppMessage } from '../../../shared/types';
import { findAfterDeletion, findListedId, findNeighbour, listItems } from './itemList';
import type { ItemAddress, ViewedItem } from './selectViewedItem';

type Options = ItemAddress &
  ViewedItem & {
    isOpen: boolean;
    messagesById?: Record<number, AppMessage>;
    collectionIds?: readonly number[];
  };

/**
 * The state is updated after this pause. If the user moves through many pictures quickly, only the last one is written.
 */
const SELECT_DELAY_MS = 350;

/** Returns the shown item, which can be ahead of the state, and the list of all items. */
export function useShownItem({ isOpen, message, avatarOwner, messagesById, collectionIds, ...address }: Options) {
  const { mediaId = 0, origin } = address;
  const rerender = useRerender();
  const shownIdRef = usePersistentRef(mediaId);
  const selectTimerRef = usePersistentRef<ReturnType<typeof setTimeout>>();

  function stopWaiting() {
    clearTimeout(selectTimerRef.current);
    selectTimerRef.current = undefined;
  }
  useImmediateEffect(() => stopWaiting, [isOpen]);

  useImmediateEffect(() => {
    // During quick changes, the state names an item that the user has already passed.
    // When the viewer closes, the ref still has the last item, which flies back.
    if (isOpen && selectTimerRef.current === undefined) shownIdRef.current = mediaId;
  }, [isOpen, mediaId]);

  // Deleted messages remain in the state until the server answers, so they are left out here.
  const deletedIdsRef = usePersistentRef(new Set<number>());
  useImmediateEffect(() => () => deletedIdsRef.current.clear(), [isOpen]);

  const itemIdsRef = usePersistentRef<readonly number[]>([]);
  const newItemIds = useMemo(
    () => listItems({ message, avatarOwner, photoIndex: mediaId }, { messagesById, ids: collectionIds, origin }),
    [message, avatarOwner, mediaId, messagesById, collectionIds, origin],
  );
  const listedIds = newItemIds.filter((id) => !deletedIdsRef.current.has(id));
  // Messages change often, but the list of those with media rarely does. The same list is kept to save work.
  if (!arraysEqual(itemIdsRef.current, listedIds)) itemIdsRef.current = listedIds;
  const itemIds = itemIdsRef.current;
  shownIdRef.current = findListedId(itemIds, shownIdRef.current, messagesById);

  const isOpenRef = useLatestValueRef(isOpen);
  const getMediaId = useMemoizedCallback(
    // While the viewer fades out, a change of the item would open it again.
    (fromId: number, direction: -1 | 1) => (isOpenRef.current ? findNeighbour(itemIds, fromId, direction) : undefined),
    [itemIds],
  );

  const selectMedia = useStableCallback((id: number) => {
    stopWaiting();
    // The state may already have this id, and then its change wouldn't update the ref.
    shownIdRef.current = id;
    rerender();
    getActions().openMediaViewer({ ...address, mediaId: id }, { forceOnHeavyAnimation: true });
  });

  const pageTo = useStableCallback((id: number) => {
    stopWaiting();
    shownIdRef.current = id;
    selectTimerRef.current = setTimeout(() => selectMedia(shownIdRef.current), SELECT_DELAY_MS);
    rerender();
  });

  const leaveDeleted = useStableCallback(() => {
    const nextId = findAfterDeletion(itemIds, shownIdRef.current, Boolean(avatarOwner));
    if (!avatarOwner) deletedIdsRef.current.add(shownIdRef.current);
    if (nextId === undefined) getActions().closeMediaViewer();
    else selectMedia(nextId);
  });

  return {
    shownIdRef,
    shownMessage: message && (messagesById?.[shownIdRef.current] ?? message),
    itemIds,
    getMediaId,
    selectMedia,
    pageTo,
    leaveDeleted,
  };
}
