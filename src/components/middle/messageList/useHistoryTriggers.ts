import {
  type ObserveFn,
  type Ref,
  useDeferredEffect,
  useImmediateEffect,
  useIntersectionPool,
  usePersistentRef,
  usePreviousValue,
} from '../../../framework';
import type { MessageListEntry } from '../../../global/types';
import { LoadMoreDirection } from '../../../shared/enums';
import type { NoneToVoid } from '../../../shared/schedulers';
import { useViewportLoader } from './useViewportLoader';

const HISTORY_MARGIN_PX = 750;
const CUT_EDGE_MARGIN_PX = 150;

type TriggerOptions = MessageListEntry & {
  containerRef: Ref<HTMLElement | undefined>;
  messageIds: readonly number[];
  isStartShown: boolean;
  isViewportNewest: boolean;
};

/** Loads more messages when an end of the loaded ones comes near the view. */
export function useHistoryTriggers({
  chatId,
  threadId,
  type,
  containerRef,
  messageIds,
  isStartShown,
  isViewportNewest,
}: TriggerOptions) {
  const backwardsTriggerRef = usePersistentRef<HTMLDivElement>();
  const forwardsTriggerRef = usePersistentRef<HTMLDivElement>();
  const withHistoryTriggers = type === 'thread' && messageIds.length > 1;

  const loadBackwards = useViewportLoader({ chatId, threadId }, LoadMoreDirection.Backwards, messageIds);
  const loadForwards = useViewportLoader({ chatId, threadId }, LoadMoreDirection.Forwards, messageIds);

  const loadMore = (entries: IntersectionObserverEntry[]) => {
    for (const { isIntersecting, target } of entries) {
      if (!isIntersecting) continue;
      if (target === backwardsTriggerRef.current) loadBackwards();
      else loadForwards();
    }
  };
  const { observe } = useIntersectionPool({ rootRef: containerRef, margin: HISTORY_MARGIN_PX }, loadMore);
  const { observe: observeCut } = useIntersectionPool({ rootRef: containerRef, margin: CUT_EDGE_MARGIN_PX }, loadMore);

  // When the user scrolls on, the list drops messages at the other end, which is still near. With the usual margin they
  // would return at once. They are still stored, so a small margin is enough when the user scrolls back.
  const previousIds = usePreviousValue(messageIds) ?? messageIds;
  const isStartCut = previousIds.indexOf(messageIds[0]) > 0;
  const isEndCut = previousIds.slice(0, -1).includes(messageIds.at(-1)!);
  useEdge(backwardsTriggerRef, withHistoryTriggers && isStartShown, messageIds[0], isStartCut ? observeCut : observe);
  useEdge(
    forwardsTriggerRef,
    withHistoryTriggers,
    isViewportNewest || messageIds.at(-1),
    isEndCut ? observeCut : observe,
  );

  return { withHistoryTriggers, backwardsTriggerRef, forwardsTriggerRef };
}

/**
 * Observes an end of the list. The observation starts again after each load, since an end that stays near isn't
 * reported by itself.
 */
function useEdge(triggerRef: Ref<HTMLElement | undefined>, isWatched: boolean, edge: unknown, observe: ObserveFn) {
  const endRef = usePersistentRef<NoneToVoid>();
  function end() {
    endRef.current?.();
    endRef.current = undefined;
  }

  // Stops the observation until the changed list has been scrolled to its place, since the position of its end is wrong
  // before.
  useImmediateEffect(end, [isWatched, edge]);
  useDeferredEffect(() => {
    if (isWatched && triggerRef.current) endRef.current = observe(triggerRef.current);
    return end;
  }, [isWatched, edge]);
}
