/*
 * Keeps, for each chat thread, an index into the list of pinned ids, and moves it on two kinds of
 * events. Reports of the message list recompute the index from the pinned messages on screen. A
 * click on the header moves it one further and sets a flag that keeps later reports from
 * overwriting it until one says that the user has scrolled. If the clicked message is not loaded
 * yet, the move waits as a loading id until the next report. Both callbacks share the signals and
 * the two refs, which are reset when the thread changes.
 */
import { useDeferredEffect, usePersistentRef, useSignalRef, useStableCallback } from '../../framework';
import { getGlobal } from '../../global';
import { getChatThreadKey } from '../../global/helpers/keys';
import { selectFocusedMessageId, selectListedIds, selectOutlyingListByMessageId } from '../../global/selectors';
import { EMPTY_LIST } from '../../shared/collections';
import { clampValue } from '../../shared/numbers';

/** What the message list tells of the pinned messages among its own. */
export type PinnedIntersectionChange = {
  viewportPinnedIdsToAdd?: number[];
  viewportPinnedIdsToRemove?: number[];
  /** They left through the top: the user scrolls down. */
  isReversed?: boolean;
  /** The user has scrolled by hand. */
  hasScrolled?: boolean;
  isUnmount?: boolean;
};

/**
 * Maps the key of a chat thread to an index in its pinned ids. A thread without an entry has had
 * no index written yet.
 */
export type PinnedIndexes = Record<string, number>;

/**
 * Which pinned message the header shows: the newest one on screen, or else the next one above. After a click on it, it
 * is the one that a further click leads to, until the user scrolls. Pinned ids stand newest first.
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
  // The pinned ids on screen after the last report. Reports contain changes alone, so the full set
  // has to be kept here.
  const idsOnScreenRef = usePersistentRef<readonly number[]>(EMPTY_LIST);
  /** What would be shown if no click had decided it. */
  const indexByScrollRef = usePersistentRef<number>();

  // Without a chat or thread there is no key, and writeIndex then does nothing.
  const key = chatId && threadId ? getChatThreadKey(chatId, threadId) : undefined;
  const pinnedCount = pinnedIds?.length ?? 0;

  const writeIndex = (index: number) => {
    // The object is copied rather than changed, and an equal index is skipped, so the signal is
    // set for real changes alone.
    const indexes = getCurrentPinnedIndexes();
    if (key && indexes[key] !== index) setCurrentPinnedIndexes({ ...indexes, [key]: index });
  };

  // The indexes stay, since they are stored by key, so a thread that is opened again starts from
  // its old one. The rest belongs to the thread that was left.
  useDeferredEffect(() => {
    setForceNextPinnedInHeader(false);
    setLoadingPinnedId(undefined);
    idsOnScreenRef.current = EMPTY_LIST;
    indexByScrollRef.current = undefined;
  }, [key]);

  useDeferredEffect(() => {
    // Pins can be removed while the last one is shown: with index 2 and 2 pins left, the index
    // becomes 1. Index 0 needs no correction, and an empty list leads back to 0.
    const index = key && getCurrentPinnedIndexes()[key];
    if (index && index >= pinnedCount) writeIndex(Math.max(0, pinnedCount - 1));
  }, [key, pinnedCount]);

  const onIntersectionChanged = useStableCallback((change: PinnedIntersectionChange) => {
    if (!chatId || !pinnedIds?.length) return;

    const { viewportPinnedIdsToAdd = [], viewportPinnedIdsToRemove = [], isReversed, hasScrolled, isUnmount } = change;
    const loadingId = getLoadingPinnedId();
    // A report without a scroll by hand is taken as the arrival at the clicked message, so the
    // index that waited for it is written now. The clamp turns the -1 of an id that is no longer
    // pinned into 0.
    if (hasScrolled) setForceNextPinnedInHeader(false);
    else if (loadingId) writeIndex(clampValue(pinnedIds.indexOf(loadingId), 0, pinnedIds.length - 1));
    setLoadingPinnedId(undefined);

    const oldIds = idsOnScreenRef.current;
    // When the list unmounts, it may report ids that were not noted as visible. Such a report says
    // nothing about the position.
    const isUnknown = !viewportPinnedIdsToAdd.length && !viewportPinnedIdsToRemove.some((id) => oldIds.includes(id));
    if (isUnmount && isUnknown) return;

    const keptIds = oldIds.filter((id) => !viewportPinnedIdsToRemove.includes(id));
    const newIds = Array.from(new Set([...keptIds, ...viewportPinnedIdsToAdd]));
    idsOnScreenRef.current = newIds;

    if (isUnmount) {
      const focusedId = selectFocusedMessageId(getGlobal(), chatId);
      // The list was left for a focused message that is not pinned itself. With pins 50, 30 and 10
      // and a focus on 40, the index becomes 1, the next pin above. If no pin is older than the
      // focused message, the index stays.
      if (newIds.length || !focusedId || pinnedIds.includes(focusedId)) return;
      const index = pinnedIds.findIndex((id) => id < focusedId);
      if (index >= 0) writeIndex(index);
      return;
    }

    // A report of a scroll by hand keeps the index found by an earlier report, which is then
    // written because the flag has just been cleared.
    if (!hasScrolled) indexByScrollRef.current = findShownIndex(pinnedIds, oldIds, newIds, isReversed);
    if (indexByScrollRef.current !== undefined && !getForceNextPinnedInHeader()) writeIndex(indexByScrollRef.current);
  });

  /** Tells whether the click on the header leads to the message. */
  const onFocusPinnedMessage = useStableCallback((messageId: number) => {
    // While a message is loading, further clicks are refused, or they would replace the id that
    // waits for its report.
    if (!chatId || !threadId || getLoadingPinnedId()) return false;
    if (!pinnedIds?.length) return messageId === topMessageId;

    // With pins 50, 30 and 10, a click on 50 gives index 1, and a click on 10 wraps around to 0.
    // An id that is not in the list gives 0 as well.
    const nextIndex = (pinnedIds.indexOf(messageId) + 1) % pinnedIds.length;
    setForceNextPinnedInHeader(true);

    const global = getGlobal();
    const isLoaded =
      selectListedIds(global, chatId, threadId)?.includes(messageId) ||
      selectOutlyingListByMessageId(global, chatId, threadId, messageId);
    // For a loaded message the header moves on at once. Otherwise the next id is stored instead of
    // its index, because the list of pins can change in the meantime.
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

/**
 * Works with pins 50, 30 and 10 like this: if 30 and 10 are visible, 30 wins with index 1. If 30
 * has just left through the bottom, the next one above is 10, index 2. If it left through the top,
 * it is itself the next one above, so the index stays 1. Past the oldest pin, the clamp keeps the
 * last index.
 */
function findShownIndex(
  pinnedIds: readonly number[],
  oldIds: readonly number[],
  newIds: readonly number[],
  isReversed?: boolean,
) {
  if (newIds.length) return Math.max(0, pinnedIds.indexOf(Math.max(...newIds)));
  if (!oldIds.length) return 0;

  const index = isReversed ? pinnedIds.indexOf(Math.max(...oldIds)) : pinnedIds.indexOf(Math.min(...oldIds)) + 1;
  return clampValue(index, 0, pinnedIds.length - 1);
}
