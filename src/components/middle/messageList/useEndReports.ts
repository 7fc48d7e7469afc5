import {
  queueMeasureTask,
  type Ref,
  useDeferredEffect,
  useImmediateEffect,
  useIntersectionPool,
  usePersistentRef,
  useSharedResizeObserver,
  useStableCallback,
} from '../../../framework';
import { END_RANGE_PX, getDistanceToEnd } from './decideScroll';
import { measureSizes } from './listMeasures';

const BUTTON_MARGIN_PX = 100;
const NOTCH_MARGIN_PX = 1;
/** Longer than a list needs to come to rest, so that the buttons don't flash. */
const SETTLE_TIME_MS = 350;

type EndOptions = {
  containerRef: Ref<HTMLElement | undefined>;
  messageIds: readonly number[];
  isViewportNewest: boolean;
  isUnread: boolean;
  isReady: boolean;
  onFabToggle: (isShown: boolean) => void;
  onNotchToggle: (isShown: boolean) => void;
};

/** Reports whether the list continues below the view. Returns the ref for the element at the end of the list. */
export function useEndReports({
  containerRef,
  messageIds,
  isViewportNewest,
  isUnread,
  isReady,
  onFabToggle,
  onNotchToggle,
}: EndOptions) {
  const endRef = usePersistentRef<HTMLDivElement>();

  const toggleButtons = useStableCallback(() => {
    const container = containerRef.current;
    if (!isReady || !container) return;

    if (!messageIds.length || !isViewportNewest) {
      const hasMoreBelow = messageIds.length > 0;
      onFabToggle(hasMoreBelow);
      onNotchToggle(hasMoreBelow);
      return;
    }

    if (!container.offsetHeight) return;
    const distance = Math.round(getDistanceToEnd(container.scrollTop, measureSizes(container)));
    const isMoreBelow = distance > 1;
    onFabToggle(isUnread ? isMoreBelow : distance > END_RANGE_PX);
    onNotchToggle(isMoreBelow);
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
    const trigger = endRef.current;
    if (!trigger) return undefined;
    const endObservations = [buttonPool.observe(trigger), notchPool.observe(trigger)];
    return () => {
      for (const end of endObservations) end();
      // The list can become empty while the chat stays open, for example when its history is deleted.
      onFabToggle(false);
      onNotchToggle(false);
    };
  }, []);

  const settleTimerRef = usePersistentRef<ReturnType<typeof setTimeout>>();
  useDeferredEffect(() => {
    if (!settleTimerRef.current) toggleButtons();
  }, [isReady, isUnread, isViewportNewest]);

  const waitUntilSettled = useStableCallback(() => {
    // The timer isn't restarted, so that the buttons are also updated while messages arrive all the time.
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
  // A covered list has no size, so this also runs when it becomes visible again.
  useSharedResizeObserver(containerRef, waitUntilSettled);
  useDeferredEffect(() => () => clearTimeout(settleTimerRef.current), []);

  return endRef;
}
