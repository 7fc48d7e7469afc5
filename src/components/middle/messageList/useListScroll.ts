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
/** The browser keeps positions in parts of a pixel, but not in all of them. */
const MIN_SCROLL_PX = 0.5;

type ScrollOptions = {
  containerRef: Ref<HTMLDivElement | undefined>;
  messageIds: readonly number[] | undefined;
  isViewportNewest: boolean;
  hasTools: boolean;
  /** The message that is being jumped to scrolls itself into view. */
  focusingId: number | undefined;
  memoFirstUnreadIdRef: Ref<number | undefined>;
  noAnimation: boolean;
  isComposerVisible: boolean;
  /** The distance from the top of the view to the end of the list, as the user left it; 0 is the end. */
  initialOffset: number;
  /** The list has come to the place where the user begins to read. */
  onPlaced: (container: HTMLDivElement) => void;
  onScroll: (container: HTMLDivElement) => void;
  onRest: () => void;
  onOffsetChange: (offset: number) => void;
};

/** What the user saw before a change of the list, from top to bottom. */
type Sight = {
  entries: ReturnType<typeof listVisibleEntries>;
  lastEntry: HTMLElement | undefined;
  /** Or on the way there. */
  isAtBottom: boolean;
};

/**
 * Keeps what the user reads in its place, whatever comes, goes or grows around it. Who stands at the end of the list
 * stays there and follows new messages.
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
    // Who holds the list does not want to be carried along.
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

  // The page still shows the old list: the last chance to see where its messages stand.
  useImmediateEffect(() => {
    const container = containerRef.current;
    sightRef.current = container && previousRef.current.messageIds ? measureDuringMutate(look) : undefined;

    function look(): Sight {
      const { scrollTop, offsetHeight } = container!;
      const lastEntry = findLastEntry(container!);
      const aim = getScrollAim(container!);
      const isNear = (height: number, viewHeight: number) => height - scrollTop - viewHeight <= AT_BOTTOM_DISTANCE_PX;
      // What has grown since the last frame takes nobody away from the end.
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
      // Behind another list it has no size, and nothing to keep in place.
      if (!container.offsetHeight) {
        hasChangedUnseenRef.current = true;
        return undefined;
      }

      const sight = sightRef.current;
      const lastEntry = findLastEntry(container);
      const aim = getScrollAim(container);
      const isJumping = Boolean(aim) && aim !== lastEntry && aim !== sight?.lastEntry;
      const isAtBottom = Boolean(sight?.isAtBottom) && isViewportNewest && !isJumping;
      // On the way there, another message may have become the last one.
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

    // The first entry may have gained or lost its head, as when its sender now begins further up.
    const entries = sight?.entries.filter(({ element }) => container.contains(element));
    const anchor = entries?.[1] ?? entries?.[0];
    if (anchor) return scrollTop + anchor.element.getBoundingClientRect().top - anchor.top;

    const divider = container.querySelector('.unread-divider');
    const storedTop = getMessagesHeight(container) - Math.max(offsetHeight, placeRef.current.offset);
    return divider ? Math.min(findScrollTopOf(container, divider, hasTools), storedTop) : storedTop;
  }

  /** The end of the messages, or where the user has gone on from there. */
  function findEndScrollTop(container: HTMLElement) {
    return getMessagesHeight(container) - container.offsetHeight + placeRef.current.beyondEnd;
  }

  /** Reads what the list must know of its new place, and gives the step that brings it there. */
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

  /** The event that this scroll causes comes before the reads of the next frame. */
  function ignoreNextScroll() {
    isOwnScrollRef.current = true;
    queueMeasureTask(() => {
      isOwnScrollRef.current = false;
    });
  }

  /** The first unread message, if whoever is carried to the end would not see it. */
  function findPassedOver(container: HTMLElement, previousIds: readonly number[] | undefined) {
    const id = memoFirstUnreadIdRef.current;
    const firstUnread = findEntry(container, id);
    if (!firstUnread || isWindowUnfocused()) return firstUnread;

    // After an absence, more may come at once than there is room for. One high message alone is followed to its end: whoever
    // was left at its beginning would stand above the end, and follow nothing more.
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

  // Runs after the layout and before the page is painted: nobody sees the list at the wrong place.
  const handleResize = useStableCallback(() => {
    const container = containerRef.current;
    if (!container || !messageIds) return;

    const { offsetHeight, dataset } = container;
    const messagesHeight = getMessagesHeight(container);
    const previous = placeRef.current;
    const hasChangedUnseen = hasChangedUnseenRef.current;
    hasChangedUnseenRef.current = false;
    // Above the open keyboard of a phone and below a bar there is less room, however high the composer is.
    const layoutBottom = container.closest('.messages-layout')?.getBoundingClientRect().bottom ?? 0;
    const chatHeight = Math.round(layoutBottom - container.getBoundingClientRect().top);
    const isOtherChatHeight = chatHeight !== chatHeightRef.current;
    if (isComposerVisible && (isOtherChatHeight || offsetHeight > Number(dataset.normalHeight ?? 0))) {
      dataset.normalHeight = String(offsetHeight);
      chatHeightRef.current = chatHeight;
    }
    if (!previous.viewHeight) return;
    if (previous.viewHeight === offsetHeight && previous.contentHeight === messagesHeight) return;

    // Not asked of the page: the browser itself may have moved the list with its new size.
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
      // Lines across the view end beyond it, and a text that is marked up to the edge would draw the list after it.
      if (scrollLeft) queueMutateTask(() => container.scrollTo({ left: 0 }));
      const messagesHeight = getMessagesHeight(container);
      // A view that grows may have brought the list to its end, also one that is just sliding out.
      const isAtEnd = messagesHeight - scrollTop - offsetHeight <= 1;
      // Else a size that has just changed is still to be dealt with, and the place until then decides how.
      if (viewHeight && !isAtEnd) rememberScroll(scrollTop, contentHeight, viewHeight);
      else rememberScroll(scrollTop, messagesHeight, offsetHeight);
    });
  });

  return { handleScroll, handleResize };
}

/** Whether messages were added, and not only given their final ids. */
function hasMoreAtEnd(ids: readonly number[], newIds: readonly number[]) {
  const knownIds = new Set(newIds);
  const lastIndex = ids.findLastIndex((id) => knownIds.has(id));
  return lastIndex >= 0 && newIds.length - newIds.lastIndexOf(ids[lastIndex]) > ids.length - lastIndex;
}
