import { useDebouncedRunner, useMountEffect, usePersistentRef, useStableCallback } from '../../../framework';
import type { ReadingPlace } from '../../../global/types';
import { END_RANGE_PX, getDistanceToEnd, type ListSizes } from './decideScroll';
import { findReadingPlace, measureSizes } from './listMeasures';

const STORE_DELAY_MS = 200;

type PlaceOptions = {
  initialPlace: ReadingPlace;
  /** Whether the newest message is rendered. Otherwise, the list goes on below the last one. */
  hasEnd: () => boolean;
  /**
   * Whether the list is scrolling to its end. It then counts as being there, since another chat may be opened before it
   * arrives.
   */
  isOnWayToEnd: () => boolean;
  onRest: () => void;
  onPlaceChange: (place: ReadingPlace) => void;
};

/** Remembers where the user is in the list, since this can't be measured any more after a change. */
export function useListPlace({ initialPlace, hasEnd, isOnWayToEnd, onRest, onPlaceChange }: PlaceOptions) {
  const placeRef = usePersistentRef(initialPlace);
  /** How far the user has scrolled below the last message, to the ad of a channel. */
  const beyondEndRef = usePersistentRef(0);
  /** Undefined until the list has been scrolled to its place. */
  const sizesRef = usePersistentRef<ListSizes>();
  // Undefined at first, since the list may have started with the place of another tab.
  const storedPlaceRef = usePersistentRef<ReadingPlace>();
  const runAtRest = useDebouncedRunner(STORE_DELAY_MS, true);

  const storePlace = useStableCallback(() => {
    if (placeRef.current === storedPlaceRef.current) return;
    storedPlaceRef.current = placeRef.current;
    onPlaceChange(placeRef.current);
  });
  const handleRest = useStableCallback(() => {
    onRest();
    storePlace();
  });
  // Stores the place if another chat is opened before the list comes to rest.
  useMountEffect(() => storePlace);

  function remember(container: HTMLElement, scrollTop: number, ...sizes: ListSizes[]) {
    const distance = getDistanceToEnd(scrollTop, ...sizes);
    const isAtEnd = hasEnd() && (distance <= END_RANGE_PX || isOnWayToEnd());
    placeRef.current = isAtEnd ? 'end' : findReadingPlace(container, scrollTop - container.scrollTop);
    beyondEndRef.current = Math.max(0, -distance);
    runAtRest(handleRest);
  }

  /** Remembers the place to which the list is about to be scrolled. */
  function rememberPlace(container: HTMLElement, scrollTop: number) {
    sizesRef.current = measureSizes(container);
    remember(container, scrollTop, sizesRef.current);
  }

  /** Remembers where the user has scrolled. The sizes may have changed since then. */
  function rememberScroll(container: HTMLElement) {
    // A hidden list has no size.
    if (!sizesRef.current || !container.offsetHeight) return;
    remember(container, container.scrollTop, sizesRef.current, measureSizes(container));
  }

  /**
   * Stores at once that the user has left the end, or reached it. Otherwise, a message that arrives before the list is
   * at rest would move a user who has just left the end.
   */
  function storeIfEndLeft() {
    const isAtEnd = placeRef.current === 'end';
    const wasAtEnd = (storedPlaceRef.current ?? 'end') === 'end';
    if (isAtEnd !== wasAtEnd) storePlace();
  }

  return { placeRef, beyondEndRef, sizesRef, rememberPlace, rememberScroll, storeIfEndLeft };
}
