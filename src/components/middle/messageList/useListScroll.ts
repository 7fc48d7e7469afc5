import {
  cancelSingleAnimation,
  getScrollAim,
  isWindowUnfocused,
  measureDuringMutate,
  mutateDuringMeasure,
  queueMeasureTask,
  queueMutateTask,
  queueReflowTask,
  queueScrollAnimation,
  type Ref,
  resetScroll,
  restartScrollAnimation,
  useImmediateEffect,
  useMutatePhaseEffect,
  usePersistentRef,
  useSharedResizeObserver,
  useStableCallback,
} from '../../../framework';
import type { ReadingPlace } from '../../../global/types';
import { clampValue } from '../../../shared/numbers';
import { decideScroll } from './decideScroll';
import {
  findAnchor,
  findEntry,
  findLastEntry,
  findPlaceId,
  findScrollTopOf,
  findUnreadStart,
  getTopMargin,
  listVisibleEntries,
  measureSizes,
  type VisibleEntry,
} from './listMeasures';
import { useIsInHand } from './useIsInHand';
import { useListPlace } from './useListPlace';

const FOLLOW_MARGIN_PX = 20;
/** Browsers round scroll positions, so smaller differences are ignored. */
const MIN_SCROLL_PX = 0.5;

type ScrollOptions = {
  containerRef: Ref<HTMLDivElement | undefined>;
  messageIds: readonly number[] | undefined;
  isViewportNewest: boolean;
  hasTools: boolean;
  /** The id of the message that the user jumps to. This message scrolls itself into view. */
  focusingId: number | undefined;
  memoFirstUnreadIdRef: Ref<number | undefined>;
  noAnimation: boolean;
  isComposerVisible: boolean;
  initialPlace: ReadingPlace;
  /** Called when a new list has been scrolled to the place where the user begins to read. */
  onPlaced: (container: HTMLDivElement) => void;
  onScroll: (container: HTMLDivElement) => void;
  onRest: () => void;
  onPlaceChange: (place: ReadingPlace) => void;
};

/** What was visible before a change of the list. */
type Sight = {
  isAtEnd: boolean;
  aim: HTMLElement | undefined;
  lastEntry: HTMLElement | undefined;
  entries: VisibleEntry[];
};

/**
 * Scrolls the list to where it belongs after each change. `decideScroll` has the rules, and this hook measures what they
 * need.
 */
export function useListScroll({
  containerRef,
  messageIds,
  isViewportNewest,
  hasTools,
  focusingId,
  memoFirstUnreadIdRef,
  noAnimation,
  isComposerVisible,
  initialPlace,
  onPlaced,
  onScroll,
  onRest,
  onPlaceChange,
}: ScrollOptions) {
  const sightRef = usePersistentRef<Sight>();
  const renderedRef = usePersistentRef({ messageIds, isViewportNewest });
  const isOwnScrollRef = usePersistentRef(false);
  const chatHeightRef = usePersistentRef(0);
  const isOnWayToEnd = () => {
    const aim = getScrollAim(containerRef.current!);
    return Boolean(aim) && aim === findLastEntry(containerRef.current!);
  };
  const isInHandRef = useIsInHand(containerRef, () => {
    // If the user touches the list while it scrolls to its end, the animation stops.
    if (isOnWayToEnd()) cancelSingleAnimation();
  });
  const { placeRef, beyondEndRef, sizesRef, rememberPlace, rememberScroll, storeIfEndLeft } = useListPlace({
    initialPlace,
    hasEnd: () => renderedRef.current.isViewportNewest,
    isOnWayToEnd,
    onRest() {
      if (isInHandRef.current) onRest();
      isInHandRef.current = false;
    },
    onPlaceChange,
  });

  // The page still shows the old list, so the places of its messages can be measured for the last time.
  useImmediateEffect(() => {
    const container = containerRef.current;
    sightRef.current =
      container &&
      measureDuringMutate(() => {
        // The user may have scrolled since the last event.
        rememberScroll(container);
        return look(container);
      });
  }, [messageIds, isViewportNewest, hasTools]);

  /** Returns undefined for a list that hasn't been scrolled to its place. */
  function look(container: HTMLElement): Sight | undefined {
    if (!sizesRef.current || !container.offsetHeight) return undefined;
    return {
      isAtEnd: placeRef.current === 'end',
      aim: getScrollAim(container),
      lastEntry: findLastEntry(container),
      entries: listVisibleEntries(container),
    };
  }

  useMutatePhaseEffect(() => {
    const { messageIds: previousIds } = renderedRef.current;
    renderedRef.current = { messageIds, isViewportNewest };
    if (!messageIds) sizesRef.current = undefined;
    else queueReflowTask(() => settle(sightRef.current, previousIds));
  }, [messageIds, isViewportNewest, hasTools]);

  /** Finds the place of the list after a change. Returns the function that scrolls there. */
  function settle(before: Sight | undefined, previousIds?: readonly number[]) {
    const container = containerRef.current;
    // A hidden list has no size. It's scrolled to its place when it becomes visible again.
    if (!container?.offsetHeight) {
      sizesRef.current = undefined;
      return undefined;
    }

    const lastEntry = findLastEntry(container);
    const firstUnreadId = memoFirstUnreadIdRef.current;
    const unreadStart = findUnreadStart(container, firstUnreadId);
    const topMargin = getTopMargin(hasTools);
    const { contentHeight, viewHeight } = measureSizes(container);
    const hasNewMessages = Boolean(previousIds) && hasMoreAtEnd(previousIds!, messageIds!);
    const tops = {
      end: contentHeight - viewHeight + (hasNewMessages ? 0 : beyondEndRef.current),
      kept: before && findKeptTop(container, before.entries),
      left: findLeftTop(container),
      unread: unreadStart && findScrollTopOf(container, unreadStart, topMargin),
    };
    const { at, glideTo } = decideScroll({
      before,
      after: { aim: getScrollAim(container), lastEntry, isNewest: isViewportNewest },
      tops,
      hasNewMessages,
      areManyNew: unreadStart !== lastEntry && !previousIds?.includes(firstUnreadId!),
      isWindowUnfocused: isWindowUnfocused(),
      noAnimation,
    });

    const scroll = prepareScroll(container, tops[at]!);
    if (glideTo === 'end') placeRef.current = 'end';
    return () => {
      scroll();
      if (!before) onPlaced(container);
      if (!glideTo) restartScrollAnimation();
      else if (glideTo === 'end') glide(container, lastEntry!, 'end', FOLLOW_MARGIN_PX);
      else glide(container, unreadStart!, 'start', topMargin);
    };
  }

  function findKeptTop(container: HTMLElement, entries: readonly VisibleEntry[]) {
    const anchor = findAnchor(entries.filter(({ element }) => container.contains(element)));
    return anchor && container.scrollTop + anchor.element.getBoundingClientRect().top - anchor.top;
  }

  /** Returns the scroll position at which the list looks as the user has left it. */
  function findLeftTop(container: HTMLElement) {
    const place = placeRef.current;
    if (place === 'end') return undefined;
    const entry = findEntry(container, findPlaceId(messageIds!, place.messageId));
    return entry && findScrollTopOf(container, entry, place.top);
  }

  /** Remembers the new place of the list. Returns the function that scrolls there. */
  function prepareScroll(container: HTMLElement, wantedScrollTop: number) {
    const { scrollTop: oldScrollTop, scrollHeight, offsetHeight } = container;
    const scrollTop = clampValue(wantedScrollTop, 0, scrollHeight - offsetHeight);
    rememberPlace(container, scrollTop);

    return () => {
      if (Math.abs(scrollTop - oldScrollTop) < MIN_SCROLL_PX) return;
      resetScroll(container, scrollTop);
      if (!focusingId) ignoreNextScroll();
    };
  }

  /**
   * Keeps the list's own scrolling from counting as the user's. Its event arrives before the measure phase of the next
   * frame.
   */
  function ignoreNextScroll() {
    isOwnScrollRef.current = true;
    queueMeasureTask(() => {
      isOwnScrollRef.current = false;
    });
  }

  function glide(container: HTMLElement, target: HTMLElement, position: 'start' | 'end', margin: number) {
    const duration = noAnimation ? 0 : undefined;
    queueScrollAnimation(container, target, position, margin, undefined, undefined, duration);
  }

  // This runs after the layout and before the page is painted, so the list never appears at the wrong place.
  const handleResize = useStableCallback(() => {
    const container = containerRef.current;
    if (!container || !messageIds) return;

    const { offsetHeight, dataset } = container;
    // `normalHeight` is the height of the list above a composer with a single line. It only shrinks if the whole chat
    // does, for example above the keyboard of a phone.
    const layoutBottom = container.closest('.messages-layout')?.getBoundingClientRect().bottom ?? 0;
    const chatHeight = Math.round(layoutBottom - container.getBoundingClientRect().top);
    const isOtherChatHeight = chatHeight !== chatHeightRef.current;
    if (isComposerVisible && (isOtherChatHeight || offsetHeight > Number(dataset.normalHeight ?? 0))) {
      dataset.normalHeight = String(offsetHeight);
      chatHeightRef.current = chatHeight;
    }

    const { contentHeight, viewHeight } = measureSizes(container);
    if (sizesRef.current?.viewHeight === viewHeight && sizesRef.current.contentHeight === contentHeight) return;
    // This uses the last known place, since the browser may already have scrolled the resized list.
    const scroll = settle(look(container));
    if (scroll) mutateDuringMeasure(scroll, container);
  });
  useSharedResizeObserver(containerRef, handleResize);

  const handleScroll = useStableCallback(() => {
    const container = containerRef.current!;
    if (isOwnScrollRef.current) {
      isOwnScrollRef.current = false;
      return;
    }

    if (isInHandRef.current && !focusingId) onScroll(container);
    queueMeasureTask(() => {
      if (!container.isConnected) return;
      // The unread divider is wider than the list, so selecting text up to the edge can scroll the list sideways.
      if (container.scrollLeft) queueMutateTask(() => container.scrollTo({ left: 0 }));
      rememberScroll(container);
      storeIfEndLeft();
    });
  });

  return { handleScroll, handleResize };
}

/** Whether messages were added at the end. New ids of messages that have just been sent don't count. */
function hasMoreAtEnd(ids: readonly number[], newIds: readonly number[]) {
  const knownIds = new Set(newIds);
  const lastIndex = ids.findLastIndex((id) => knownIds.has(id));
  return lastIndex >= 0 && newIds.length - newIds.lastIndexOf(ids[lastIndex]) > ids.length - lastIndex;
}
