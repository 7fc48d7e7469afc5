import {
  type ObserveFn,
  queueMeasureTask,
  type Ref,
  useDeferredEffect,
  useImmediateEffect,
  useIntersectionPool,
  usePersistentRef,
  usePreviousValue,
  useSharedResizeObserver,
  useStableCallback,
} from '../../../framework';
import type { MessageListType } from '../../../global/types';
import { LoadMoreDirection } from '../../../shared/enums';
import type { NoneToVoid } from '../../../shared/schedulers';
import { useViewportLoader } from './useViewportLoader';

const HISTORY_MARGIN_PX = 750;
const CUT_EDGE_MARGIN_PX = 150;
const BUTTON_MARGIN_PX = 100;
const NOTCH_MARGIN_PX = 1;
const BUTTON_MIN_DISTANCE_PX = 50;
/** Longer than a list takes to come to rest, so that its buttons do not flash. */
const SETTLE_TIME_MS = 350;

type TriggerOptions = {
  type: MessageListType;
  containerRef: Ref<HTMLElement | undefined>;
  messageIds: readonly number[];
  isViewportNewest: boolean;
  isUnread: boolean;
  isReady: boolean;
  onFabToggle: (isShown: boolean) => void;
  onNotchToggle: (isShown: boolean) => void;
};

/** Loads more history when its end comes near, and says whether there is anything below. */
export function useHistoryTriggers({
  type,
  containerRef,
  messageIds,
  isViewportNewest,
  isUnread,
  isReady,
  onFabToggle,
  onNotchToggle,
}: TriggerOptions) {
  const backwardsTriggerRef = usePersistentRef<HTMLDivElement>();
  const forwardsTriggerRef = usePersistentRef<HTMLDivElement>();
  const fabTriggerRef = usePersistentRef<HTMLDivElement>();
  const withHistoryTriggers = type === 'thread' && messageIds.length > 1;

  const loadBackwards = useViewportLoader(LoadMoreDirection.Backwards, messageIds);
  const loadForwards = useViewportLoader(LoadMoreDirection.Forwards, messageIds);

  const loadMore = (entries: IntersectionObserverEntry[]) => {
    for (const { isIntersecting, target } of entries) {
      if (!isIntersecting) continue;
      if (target === backwardsTriggerRef.current) loadBackwards();
      else loadForwards();
    }
  };
  const { observe } = useIntersectionPool({ rootRef: containerRef, margin: HISTORY_MARGIN_PX }, loadMore);
  const { observe: observeCut } = useIntersectionPool({ rootRef: containerRef, margin: CUT_EDGE_MARGIN_PX }, loadMore);

  // Who scrolls on comes from an edge at which the list has just lost messages, and which is not far yet. Watched like
  // the other it would bring them back at once. They are still loaded, so there is time until the user turns round.
  const previousIds = usePreviousValue(messageIds) ?? messageIds;
  const isStartCut = previousIds.indexOf(messageIds[0]) > 0;
  const isEndCut = previousIds.slice(0, -1).includes(messageIds.at(-1)!);
  useEdge(backwardsTriggerRef, withHistoryTriggers, messageIds[0], isStartCut ? observeCut : observe);
  useEdge(
    forwardsTriggerRef,
    withHistoryTriggers,
    isViewportNewest || messageIds.at(-1),
    isEndCut ? observeCut : observe,
  );

  const toggleButtons = useStableCallback(() => {
    const container = containerRef.current;
    if (!isReady || !container) return;

    if (!messageIds.length || !isViewportNewest) {
      const hasMoreBelow = messageIds.length > 0;
      onFabToggle(hasMoreBelow);
      onNotchToggle(hasMoreBelow);
      return;
    }

    const { scrollHeight, scrollTop, offsetHeight } = container;
    if (!scrollHeight) return;
    const distance = Math.round(scrollHeight - scrollTop - offsetHeight);
    const isAtBottom = distance <= 1;
    onFabToggle(isUnread ? !isAtBottom : distance > BUTTON_MIN_DISTANCE_PX);
    onNotchToggle(!isAtBottom);
  });

  const buttonPool = useIntersectionPool(
    { rootRef: containerRef, margin: BUTTON_MARGIN_PX, throttleScheduler: queueMeasureTask },
    toggleButtons,
  );
  const notchPool = useIntersectionPool(
    { rootRef: containerRef, margin: NOTCH_MARGIN_PX, throttleScheduler: queueMeasureTask },
    toggleButtons,
  );
  useDeferredEffect(() => {
    const trigger = fabTriggerRef.current;
    if (!trigger) return undefined;
    const endObservations = [buttonPool.observe(trigger), notchPool.observe(trigger)];
    return () => {
      for (const end of endObservations) end();
      // The messages may go while the chat stays open: somebody clears it, or takes the user out.
      onFabToggle(false);
      onNotchToggle(false);
    };
  }, []);

  const settleTimerRef = usePersistentRef<ReturnType<typeof setTimeout>>();
  useDeferredEffect(() => {
    if (!settleTimerRef.current) toggleButtons();
  }, [isReady, isUnread, isViewportNewest]);

  const waitUntilSettled = useStableCallback(() => {
    // Where messages arrive all the time, the buttons still follow the user from time to time.
    if (settleTimerRef.current) return;
    buttonPool.freeze();
    notchPool.freeze();
    settleTimerRef.current = setTimeout(() => {
      settleTimerRef.current = undefined;
      buttonPool.unfreeze();
      notchPool.unfreeze();
      queueMeasureTask(toggleButtons);
    }, SETTLE_TIME_MS);
  });
  useImmediateEffect(
    ([previousIds]) => {
      if (previousIds) waitUntilSettled();
    },
    [messageIds],
  );
  // Also reports a list that comes back from behind another one.
  useSharedResizeObserver(containerRef, waitUntilSettled);
  useDeferredEffect(() => () => clearTimeout(settleTimerRef.current), []);

  return { withHistoryTriggers, backwardsTriggerRef, forwardsTriggerRef, fabTriggerRef };
}

/** An edge that is still near after a load reports nothing by itself, so it is watched anew. */
function useEdge(triggerRef: Ref<HTMLElement | undefined>, isWatched: boolean, edge: unknown, observe: ObserveFn) {
  const endRef = usePersistentRef<NoneToVoid>();
  function end() {
    endRef.current?.();
    endRef.current = undefined;
  }

  // Where it stands before the new list has come to its place says nothing.
  useImmediateEffect(end, [isWatched, edge]);
  useDeferredEffect(() => {
    if (isWatched && triggerRef.current) endRef.current = observe(triggerRef.current);
    return end;
  }, [isWatched, edge]);
}
