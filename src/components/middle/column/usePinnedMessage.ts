import { useDeferredEffect, usePersistentRef, useSignalRef, useStableCallback } from '../../../framework';
import { getGlobal } from '../../../global';
import { getChatThreadKey } from '../../../global/helpers/keys';
import { selectFocusedMessageId, selectListedIds, selectOutlyingListByMessageId } from '../../../global/selectors';
import { EMPTY_LIST } from '../../../shared/collections';
import { clampValue } from '../../../shared/numbers';

/** Reports of the message list about the pinned messages that come into view or leave it. */
export type PinnedIntersectionChange = {
  viewportPinnedIdsToAdd?: number[];
  viewportPinnedIdsToRemove?: number[];
  /** The removed messages left through the top, because the user scrolls down. */
  isReversed?: boolean;
  /** Any message that has come into view. During fast scrolling, pinned messages can pass without being reported. */
  seenId?: number;
  /** The user has scrolled by hand. */
  hasScrolled?: boolean;
  isUnmount?: boolean;
};

export type PinnedIndexes = Record<string, number>;

/**
 * Decides which pinned message the header shows: the newest visible one, or else the next one above the view. After a
 * click on the header, it shows the next target until the user scrolls. `pinnedIds` starts with the newest message.
 */
export function usePinnedMessage(
  chatId: string | undefined,
  threadId: number | undefined,
  pinnedIds: readonly number[] | undefined,
  topMessageId: number | undefined,
) {
  const [getCurrentPinnedIndexes, setCurrentPinnedIndexes] = useSignalRef<PinnedIndexes>({});
  const [getForceNextPinnedInHeader, setForceNextPinnedInHeader] = useSignalRef(false);
  const [getLoadingPinnedId, setLoadingPinnedId] = useSignalRef<number | undefined>(undefined);
  const idsOnScreenRef = usePersistentRef<readonly number[]>(EMPTY_LIST);
  /** The position of the view, as a message id. Pinned messages with a lower id are above it. */
  const placeRef = usePersistentRef<number>();

  const key = chatId && threadId ? getChatThreadKey(chatId, threadId) : undefined;
  const pinnedCount = pinnedIds?.length ?? 0;

  const writeIndex = (index: number) => {
    const indexes = getCurrentPinnedIndexes();
    if (key && indexes[key] !== index) setCurrentPinnedIndexes({ ...indexes, [key]: index });
  };

  /**
   * Chooses the pinned message by the position of the view. After a click on the header, it waits until the user
   * scrolls.
   */
  const showByPlace = () => {
    const place = placeRef.current;
    if (!pinnedIds?.length || place === undefined || getForceNextPinnedInHeader()) return;
    const index = pinnedIds.findIndex((id) => id < place || idsOnScreenRef.current.includes(id));
    writeIndex(index < 0 ? pinnedIds.length - 1 : index);
  };

  useDeferredEffect(() => {
    setForceNextPinnedInHeader(false);
    setLoadingPinnedId(undefined);
    idsOnScreenRef.current = EMPTY_LIST;
    placeRef.current = undefined;
  }, [key]);

  useDeferredEffect(() => {
    const index = key && getCurrentPinnedIndexes()[key];
    if (index && index >= pinnedCount) writeIndex(Math.max(0, pinnedCount - 1));
    showByPlace();
  }, [key, pinnedCount]);

  const onIntersectionChanged = useStableCallback((change: PinnedIntersectionChange) => {
    const { viewportPinnedIdsToAdd = [], viewportPinnedIdsToRemove = [], isReversed, seenId } = change;
    const loadingId = getLoadingPinnedId();
    if (change.hasScrolled) setForceNextPinnedInHeader(false);
    else if (loadingId && pinnedIds) writeIndex(clampValue(pinnedIds.indexOf(loadingId), 0, pinnedCount - 1));
    setLoadingPinnedId(undefined);

    const oldIds = idsOnScreenRef.current;
    const leftIds = viewportPinnedIdsToRemove.filter((id) => oldIds.includes(id));
    const keptIds = oldIds.filter((id) => !leftIds.includes(id));
    idsOnScreenRef.current = Array.from(new Set([...keptIds, ...viewportPinnedIdsToAdd]));

    if (change.isUnmount) {
      // The pinned messages were removed from the page because the user jumps to another message.
      const focusedId = chatId && threadId && selectFocusedMessageId(getGlobal(), chatId, threadId);
      if (!leftIds.length || keptIds.length || !focusedId || pinnedIds?.includes(focusedId)) return;
      setForceNextPinnedInHeader(false);
      placeRef.current = focusedId;
    } else if (seenId) {
      // The half includes the message itself, in case it gets pinned while it is visible.
      placeRef.current = seenId + 0.5;
    } else if (leftIds.length) {
      placeRef.current = isReversed ? Math.max(...leftIds) + 0.5 : Math.min(...leftIds);
    }
    showByPlace();
  });

  /** Returns whether the click on the header should lead to the message. */
  const onFocusPinnedMessage = useStableCallback((messageId: number) => {
    if (!chatId || !threadId || getLoadingPinnedId()) return false;
    if (!pinnedIds?.length) return messageId === topMessageId;

    const nextIndex = (pinnedIds.indexOf(messageId) + 1) % pinnedIds.length;
    setForceNextPinnedInHeader(true);

    const global = getGlobal();
    const isLoaded =
      selectListedIds(global, chatId, threadId)?.includes(messageId) ||
      selectOutlyingListByMessageId(global, chatId, threadId, messageId);
    if (isLoaded) writeIndex(nextIndex);
    else setLoadingPinnedId(pinnedIds[nextIndex]);
    return true;
  });

  return {
    getCurrentPinnedIndexes,
    getLoadingPinnedId,
    getForceNextPinnedInHeader,
    onIntersectionChanged,
    onFocusPinnedMessage,
  };
}
