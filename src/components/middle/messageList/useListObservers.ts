/*
 * Sets up three intersection pools over the same scroll container and returns their observe
 * functions for the entries to use. The pool for reading has a handler of its own: collectSeen
 * turns a batch of reports into ids, using the data attributes of the elements, and the handler
 * passes these on as actions and as a change of the pinned messages. The other two pools have no
 * common handler and differ in their margin.
 */
import {
  isMobileLayoutNow,
  isWindowUnfocused,
  PLATFORM_IS_ANDROID,
  type Ref,
  useIntersectionPool,
  useWindowFocusCallbacks,
} from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { selectIsCurrentMessageList } from '../../../global/selectors';
import type { MessageListEntry } from '../../../global/types';
import type { PinnedIntersectionChange } from '../column/usePinnedMessage';

const READING_INTERVAL_MS = 150;
const MEDIA_INTERVAL_MS = PLATFORM_IS_ANDROID ? 1000 : 350;
/**
 * An entry 400 px outside the view already counts as near in the desktop layout, but not yet in
 * the mobile one.
 */
const LOADING_MARGIN_PX = 500;
const LOADING_MARGIN_MOBILE_PX = 300;

type ObserverOptions = MessageListEntry & {
  containerRef: Ref<HTMLElement | undefined>;
  memoFirstUnreadIdRef: Ref<number | undefined>;
  onPinnedIntersectionChange: (change: PinnedIntersectionChange) => void;
};

/**
 * Creates the observers that tell entries when to load and play their media, and that report to the server what has
 * been read.
 */
export function useListObservers({
  chatId,
  threadId,
  type,
  containerRef,
  memoFirstUnreadIdRef,
  onPinnedIntersectionChange,
}: ObserverOptions) {
  const {
    observe: observeIntersectionForReading,
    freeze,
    unfreeze,
  } = useIntersectionPool({ rootRef: containerRef, throttleMs: READING_INTERVAL_MS }, (entries) => {
    // The last reports of a covered list are ignored. Only the open list marks messages as read.
    const isOpen = selectIsCurrentMessageList(getGlobal(), { chatId, threadId, type });
    if (type !== 'thread' || !isOpen || isWindowUnfocused()) return;

    const { maxId, mentionIds, reactionIds, countedIds, pinnedChange } = collectSeen(entries);
    const firstUnreadId = memoFirstUnreadIdRef.current;
    // With 120 as the first unread id, seeing 118 reports nothing, while seeing 121 marks
    // everything up to 121 as read.
    if (firstUnreadId && maxId >= firstUnreadId) getActions().markMessageListRead({ maxId });
    if (mentionIds.length) getActions().markMentionsRead({ messageIds: mentionIds });
    if (reactionIds.length) getActions().animateUnreadReaction({ messageIds: reactionIds });
    // Called for every batch that gets this far, even without pinned messages, since it also
    // carries the highest seen id.
    onPinnedIntersectionChange(pinnedChange);
    if (countedIds.length) getActions().scheduleForViewsIncrement({ chatId, ids: countedIds });
  });

  // Messages that come into view in an inactive window are reported when the user returns.
  useWindowFocusCallbacks(freeze, unfreeze);

  const { observe: observeIntersectionForLoading } = useIntersectionPool({
    rootRef: containerRef,
    throttleMs: MEDIA_INTERVAL_MS,
    margin: isMobileLayoutNow() ? LOADING_MARGIN_MOBILE_PX : LOADING_MARGIN_PX,
  });
  const { observe: observeIntersectionForPlaying } = useIntersectionPool({
    rootRef: containerRef,
    throttleMs: MEDIA_INTERVAL_MS,
  });

  return { observeIntersectionForReading, observeIntersectionForLoading, observeIntersectionForPlaying };
}

/**
 * Sorts one batch of reports by what has to be done with them. Entries that left the view matter
 * only if they are pinned.
 */
function collectSeen(entries: IntersectionObserverEntry[]) {
  let maxId = 0;
  let isReversed = false;
  const mentionIds: number[] = [];
  const reactionIds: number[] = [];
  /** Messages with a counter of views. */
  const countedIds: number[] = [];
  const pinnedIdsToAdd: number[] = [];
  const pinnedIdsToRemove: number[] = [];

  for (const { target, isIntersecting, boundingClientRect, rootBounds } of entries) {
    const { dataset } = target as HTMLElement;
    if (dataset.unreadReactionMessageId) {
      if (isIntersecting) reactionIds.push(Number(dataset.unreadReactionMessageId));
      // Marks of reactions take no part in the rest. An element without message ids would turn
      // maxId into NaN.
      continue;
    }

    // An entry can stand for several messages. With messageId 40 and lastMessageId 43, seeing it
    // counts as having read up to 43, whereas views and pins go by entryId.
    const id = Number(dataset.lastMessageId ?? dataset.messageId);
    const entryId = Number(dataset.albumMainId ?? dataset.messageId);

    if (isIntersecting) {
      maxId = Math.max(maxId, id);
      if (dataset.unreadMentionIds) mentionIds.push(...dataset.unreadMentionIds.split(' ').map(Number));
      if (dataset.shouldUpdateViews === 'true') countedIds.push(entryId);
      if (dataset.isPinned) pinnedIdsToAdd.push(entryId);
    } else if (dataset.isPinned) {
      pinnedIdsToRemove.push(entryId);
      // The pinned entry left through the top, for example with its bottom at 80 and the top of
      // the view at 100. One such entry sets the flag for the whole batch. The bounds of the root
      // can be null.
      if (rootBounds && boundingClientRect.bottom < rootBounds.top) isReversed = true;
    }
  }

  const pinnedChange: PinnedIntersectionChange = {
    viewportPinnedIdsToAdd: pinnedIdsToAdd,
    viewportPinnedIdsToRemove: pinnedIdsToRemove,
    isReversed,
    seenId: maxId || undefined,
  };
  return { maxId, mentionIds, reactionIds, countedIds, pinnedChange };
}
