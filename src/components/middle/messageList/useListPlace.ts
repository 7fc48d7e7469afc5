import { useDebouncedRunner, useMountEffect, usePersistentRef, useStableCallback } from '../../../framework';

const STORE_DELAY_MS = 200;
/** Who is as near as that follows new messages. */
export const AT_BOTTOM_DISTANCE_PX = 50;

type PlaceOptions = {
  initialOffset: number;
  /** Who is carried there counts as having arrived: another chat may be opened on the way. */
  isOnWayToEnd: () => boolean;
  onRest: () => void;
  onOffsetChange: (offset: number) => void;
};

/**
 * Remembers where the list stands and how large it is: once something has changed, the page cannot tell any more. The
 * offset is the distance from the top of the view to the end of the messages; 0 is the end. Beyond it stands an ad.
 */
export function useListPlace({ initialOffset, isOnWayToEnd, onRest, onOffsetChange }: PlaceOptions) {
  const placeRef = usePersistentRef({ offset: initialOffset, beyondEnd: 0, contentHeight: 0, viewHeight: 0 });
  // The list may have begun where another tab left it.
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
  // Another chat may be opened before the list comes to rest.
  useMountEffect(() => storeOffset);

  function rememberPlace(scrollTop: number, contentHeight: number, viewHeight: number) {
    // The end stays the end when the window has another height the next time.
    const distance = contentHeight - scrollTop - viewHeight;
    const offset = distance <= AT_BOTTOM_DISTANCE_PX || isOnWayToEnd() ? 0 : contentHeight - scrollTop;
    placeRef.current = { offset, beyondEnd: Math.max(0, -distance), contentHeight, viewHeight };
    runAtRest(handleRest);
  }

  function rememberScroll(scrollTop: number, contentHeight: number, viewHeight: number) {
    rememberPlace(scrollTop, contentHeight, viewHeight);
    // A message that arrives before the list is at rest must not carry away who has just left the end.
    if (Boolean(placeRef.current.offset) !== Boolean(storedOffsetRef.current)) storeOffset();
  }

  return { placeRef, rememberPlace, rememberScroll };
}
