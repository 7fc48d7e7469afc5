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
import { clampValue } from '../../../shared/numbers';
import { findEntry, findLastEntry, findScrollTopOf, getMessagesHeight, listVisibleEntries } from './listMeasures';
import { useIsInHand } from './useIsInHand';
import { AT_BOTTOM_DISTANCE_PX, useListPlace } from './useListPlace';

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
  /** The distance from the top of the view to the end of the list, as the user left it, or 0 for the end itself. */
  initialOffset: number;
  /** Called when a new list has been scrolled to the place where the user begins to read. */
  onPlaced: (container: HTMLDivElement) => void;
  onScroll: (container: HTMLDivElement) => void;
  onRest: () => void;
  onOffsetChange: (offset: number) => void;
};

/** What was visible before a change of the list. */
type Sight = {
  entries: ReturnType<typeof listVisibleEntries>;
  lastEntry: HTMLElement | undefined;
  /** The list was at its end, or scrolling there. */
  isAtBottom: boolean;
};

/**
 * Keeps the visible messages in place when others are added, removed or resized. At its end, the list stays there and
 * follows new messages.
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
  initialOffset,
  onPlaced,
  onScroll,
  onRest,
  onOffsetChange,
}: ScrollOptions) {
  const sightRef = usePersistentRef<Sight>();
  const previousRef = usePersistentRef({ messageIds, isViewportNewest });
  const isOwnScrollRef = usePersistentRef(false);
  const hasChangedUnseenRef = usePersistentRef(false);
  const chatHeightRef = usePersistentRef(0);
  const isInHandRef = useIsInHand(containerRef, () => {
    // If the user touches the list while it scrolls to its end, the animation stops.
    const aim = getScrollAim(containerRef.current!);
    if (aim && aim === findLastEntry(containerRef.current!)) cancelSingleAnimation();
  });
  const { placeRef, rememberPlace, rememberScroll } = useListPlace({
    initialOffset,
    isOnWayToEnd() {
      const aim = getScrollAim(containerRef.current!);
      return isViewportNewest && Boolean(aim) && aim === findLastEntry(containerRef.current!);
    },
    onRest() {
      if (isInHandRef.current) onRest();
      isInHandRef.current = false;
    },
    onOffsetChange,
  });

  // The page still shows the old list, so the places of its messages can be measured for the last time.
  useImmediateEffect(() => {
    const container = containerRef.current;
    sightRef.current = container && previousRef.current.messageIds ? measureDuringMutate(look) : undefined;

    function look(): Sight {
      const { scrollTop, offsetHeight } = container!;
      const lastEntry = findLastEntry(container!);
      const aim = getScrollAim(container!);
      const isNear = (height: number, viewHeight: number) => height - scrollTop - viewHeight <= AT_BOTTOM_DISTANCE_PX;
      // The sizes of the last frame are checked as well, since the list stays at its end if a message has grown since
      // then.
      const { contentHeight, viewHeight } = placeRef.current;
      const isNearBottom =
        isNear(getMessagesHeight(container!), offsetHeight) || (viewHeight > 0 && isNear(contentHeight, viewHeight));
      return {
        entries: listVisibleEntries(container!),
        lastEntry,
        isAtBottom: previousRef.current.isViewportNewest && (aim ? aim === lastEntry : isNearBottom),
      };
    }
  }, [messageIds, isViewportNewest, hasTools]);

  useMutatePhaseEffect(() => {
    const previousIds = previousRef.current.messageIds;
    previousRef.current = { messageIds, isViewportNewest };
    if (!messageIds) return;

    const hasNewMessage = Boolean(previousIds) && hasMoreAtEnd(previousIds!, messageIds);
    queueReflowTask(() => {
      const container = containerRef.current;
      if (!container) return undefined;
      // A covered list has no size. It's scrolled to its place when it becomes visible again.
      if (!container.offsetHeight) {
        hasChangedUnseenRef.current = true;
        return undefined;
      }

      const sight = sightRef.current;
      const lastEntry = findLastEntry(container);
      const aim = getScrollAim(container);
      const isJumping = Boolean(aim) && aim !== lastEntry && aim !== sight?.lastEntry;
      const isAtBottom = Boolean(sight?.isAtBottom) && isViewportNewest && !isJumping;
      // While the list scrolls to its end, another message may have become the last one.
      const shouldFollow = isAtBottom && aim !== lastEntry && (hasNewMessage || Boolean(aim));
      const shouldStayAtBottom = isAtBottom && (noAnimation || (!aim && !hasNewMessage));
      const scroll = prepareScroll(container, findScrollTop(container, sight, shouldStayAtBottom));
      const firstUnread = shouldFollow ? findPassedOver(container, previousIds) : undefined;

      return () => {
        scroll();
        if (!sight) onPlaced(container);
        if (shouldFollow) follow(container, firstUnread);
        else restartScrollAnimation();
      };
    });
  }, [messageIds, isViewportNewest, hasTools]);

  function findScrollTop(container: HTMLElement, sight: Sight | undefined, shouldStayAtBottom: boolean) {
    const { scrollTop, offsetHeight } = container;
    if (shouldStayAtBottom) return findEndScrollTop(container);

    // The second visible entry is kept in its place. The first one may have changed its height, for example if the name
    // of the sender has moved to an older message.
    const entries = sight?.entries.filter(({ element }) => container.contains(element));
    const anchor = entries?.[1] ?? entries?.[0];
    if (anchor) return scrollTop + anchor.element.getBoundingClientRect().top - anchor.top;

    const divider = container.querySelector('.unread-divider');
    const storedTop = getMessagesHeight(container) - Math.max(offsetHeight, placeRef.current.offset);
    return divider ? Math.min(findScrollTopOf(container, divider, hasTools), storedTop) : storedTop;
  }

  /** Returns the scroll position at the end of the messages, or below it if the user has scrolled on to the ad. */
  function findEndScrollTop(container: HTMLElement) {
    return getMessagesHeight(container) - container.offsetHeight + placeRef.current.beyondEnd;
  }

  /** Remembers the new place of the list. Returns the function that scrolls there. */
  function prepareScroll(container: HTMLElement, wantedScrollTop: number) {
    const { scrollTop: oldScrollTop, scrollHeight, offsetHeight } = container;
    const maxScrollTop = scrollHeight - offsetHeight;
    const scrollTop = clampValue(wantedScrollTop, 0, maxScrollTop);
    rememberPlace(scrollTop, getMessagesHeight(container), offsetHeight);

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

  /** Returns the first unread message if a scroll to the end would skip it. */
  function findPassedOver(container: HTMLElement, previousIds: readonly number[] | undefined) {
    const id = memoFirstUnreadIdRef.current;
    const firstUnread = findEntry(container, id);
    if (!firstUnread || isWindowUnfocused()) return firstUnread;

    // After an absence, more messages may arrive at once than the view can show. A single high message is still
    // followed to its end. Otherwise the list would stay above its end, and follow no further messages.
    if (previousIds?.includes(id!) || firstUnread === findLastEntry(container)) return undefined;
    const unreadHeight = getMessagesHeight(container) - findScrollTopOf(container, firstUnread, hasTools);
    return unreadHeight > container.offsetHeight ? firstUnread : undefined;
  }

  function follow(container: HTMLElement, firstUnread: HTMLElement | undefined) {
    const target = firstUnread ?? findLastEntry(container);
    if (!target) return;

    const duration = noAnimation ? 0 : undefined;
    const position = firstUnread ? 'start' : 'end';
    queueScrollAnimation(container, target, position, FOLLOW_MARGIN_PX, undefined, undefined, duration);
    if (!firstUnread) placeRef.current = { ...placeRef.current, offset: 0 };
  }

  // This runs after the layout and before the page is painted, so the list never appears at the wrong place.
  const handleResize = useStableCallback(() => {
    const container = containerRef.current;
    if (!container || !messageIds) return;

    const { offsetHeight, dataset } = container;
    const messagesHeight = getMessagesHeight(container);
    const previous = placeRef.current;
    const hasChangedUnseen = hasChangedUnseenRef.current;
    hasChangedUnseenRef.current = false;
    // `normalHeight` is the height of the list above a composer with a single line. It only shrinks if the whole chat
    // does, for example above the keyboard of a phone.
    const layoutBottom = container.closest('.messages-layout')?.getBoundingClientRect().bottom ?? 0;
    const chatHeight = Math.round(layoutBottom - container.getBoundingClientRect().top);
    const isOtherChatHeight = chatHeight !== chatHeightRef.current;
    if (isComposerVisible && (isOtherChatHeight || offsetHeight > Number(dataset.normalHeight ?? 0))) {
      dataset.normalHeight = String(offsetHeight);
      chatHeightRef.current = chatHeight;
    }
    if (!previous.viewHeight) return;
    if (previous.viewHeight === offsetHeight && previous.contentHeight === messagesHeight) return;

    // This uses the last known place, since the browser may already have scrolled the resized list.
    const wasAtBottom = previous.offset - previous.viewHeight <= AT_BOTTOM_DISTANCE_PX;
    placeRef.current = { ...previous, contentHeight: messagesHeight, viewHeight: offsetHeight };
    if (getScrollAim(container)) {
      restartScrollAnimation();
    } else if (wasAtBottom && isViewportNewest) {
      const firstUnread = hasChangedUnseen ? findEntry(container, memoFirstUnreadIdRef.current) : undefined;
      const scrollTop = firstUnread ? findScrollTopOf(container, firstUnread, hasTools) : findEndScrollTop(container);
      mutateDuringMeasure(prepareScroll(container, scrollTop), container);
    }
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
      const { contentHeight, viewHeight } = placeRef.current;
      const { scrollTop, scrollLeft, offsetHeight } = container;
      // The unread divider is wider than the list, so selecting text up to the edge can scroll the list sideways.
      if (scrollLeft) queueMutateTask(() => container.scrollTo({ left: 0 }));
      const messagesHeight = getMessagesHeight(container);
      // A view that has grown may have brought the list to its end. This also happens while the list slides out.
      const isAtEnd = messagesHeight - scrollTop - offsetHeight <= 1;
      // Elsewhere, the old sizes are kept: if they have just changed, `handleResize` needs them to decide where the
      // list was.
      if (viewHeight && !isAtEnd) rememberScroll(scrollTop, contentHeight, viewHeight);
      else rememberScroll(scrollTop, messagesHeight, offsetHeight);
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
