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

/** Who pages through many pictures leaves only the last in the state. */
const SELECT_DELAY_MS = 350;

/** What is shown, which runs ahead of the state while the user pages, and what lies beside it. */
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
    // While the user pages on, this is only what was passed. At the end, the last one flies back.
    if (isOpen && selectTimerRef.current === undefined) shownIdRef.current = mediaId;
  }, [isOpen, mediaId]);

  // Messages go only with the server's answer, and nobody pages back to one of these until then.
  const deletedIdsRef = usePersistentRef(new Set<number>());
  useImmediateEffect(() => () => deletedIdsRef.current.clear(), [isOpen]);

  const itemIdsRef = usePersistentRef<readonly number[]>([]);
  const newItemIds = useMemo(
    () => listItems({ message, avatarOwner, photoIndex: mediaId }, { messagesById, ids: collectionIds, origin }),
    [message, avatarOwner, mediaId, messagesById, collectionIds, origin],
  );
  const listedIds = newItemIds.filter((id) => !deletedIdsRef.current.has(id));
  // Messages change all the time, their photos seldom.
  if (!arraysEqual(itemIdsRef.current, listedIds)) itemIdsRef.current = listedIds;
  const itemIds = itemIdsRef.current;
  shownIdRef.current = findListedId(itemIds, shownIdRef.current, messagesById);

  const isOpenRef = useLatestValueRef(isOpen);
  const getMediaId = useMemoizedCallback(
    // To page on while the viewer fades out would open it again.
    (fromId: number, direction: -1 | 1) => (isOpenRef.current ? findNeighbour(itemIds, fromId, direction) : undefined),
    [itemIds],
  );

  const selectMedia = useStableCallback((id: number) => {
    stopWaiting();
    // The state may name it already, if the user has only just paged on.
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
