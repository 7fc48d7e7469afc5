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

/** Loads more history when one of its ends comes near. */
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

  // Who scrolls on comes from an edge at which the list has just lost messages, and which is not far yet. Watched like
  // the other it would bring them back at once. They are still loaded, so there is time until the user turns round.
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
