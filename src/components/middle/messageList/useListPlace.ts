import { useDebouncedRunner, useMountEffect, usePersistentRef, useStableCallback } from '../../../framework';

const STORE_DELAY_MS = 200;
/** At this distance from its end or closer, the list follows new messages. */
export const AT_BOTTOM_DISTANCE_PX = 50;

type PlaceOptions = {
  initialOffset: number;
  /**
   * Whether the list is scrolling to its end. It then counts as being there, since another chat may be opened before it
   * arrives.
   */
  isOnWayToEnd: () => boolean;
  onRest: () => void;
  onOffsetChange: (offset: number) => void;
};

/**
 * Remembers the position and size of the list, which can't be measured any more after a change. The offset is the
 * distance from the top of the view to the end of the messages, or 0 at the end. The ad of a channel is beyond the end.
 */
export function useListPlace({ initialOffset, isOnWayToEnd, onRest, onOffsetChange }: PlaceOptions) {
  const placeRef = usePersistentRef({ offset: initialOffset, beyondEnd: 0, contentHeight: 0, viewHeight: 0 });
  // Undefined at first, since the list may have started with the offset of another tab.
  const storedOffsetRef = usePersistentRef<number>();
  const runAtRest = useDebouncedRunner(STORE_DELAY_MS, true);

  const storeOffset = useStableCallback(() => {
    const { offset } = placeRef.current;
    if (offset === storedOffsetRef.current) return;
    storedOffsetRef.current = offset;
    onOffsetChange(offset);
  });
  const handleRest = useStableCallback(() => {
    onRest();
    storeOffset();
  });
  // Stores the offset if another chat is opened before the list comes to rest.
  useMountEffect(() => storeOffset);

  function rememberPlace(scrollTop: number, contentHeight: number, viewHeight: number) {
    // At the end, the offset is 0. So the list opens at its end again, even if the window has another height by then.
    const distance = contentHeight - scrollTop - viewHeight;
    const offset = distance <= AT_BOTTOM_DISTANCE_PX || isOnWayToEnd() ? 0 : contentHeight - scrollTop;
    placeRef.current = { offset, beyondEnd: Math.max(0, -distance), contentHeight, viewHeight };
    runAtRest(handleRest);
  }

  function rememberScroll(scrollTop: number, contentHeight: number, viewHeight: number) {
    rememberPlace(scrollTop, contentHeight, viewHeight);
    // Whether the list is at its end is stored at once. Otherwise, a message that arrives before the list is at rest
    // would move a user who has just left the end.
    if (Boolean(placeRef.current.offset) !== Boolean(storedOffsetRef.current)) storeOffset();
  }

  return { placeRef, rememberPlace, rememberScroll };
}
