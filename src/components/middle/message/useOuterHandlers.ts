import {
  attachGestureCapture,
  GestureDirection,
  HAS_COARSE_POINTER,
  queueMutateTask,
  type Ref,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useState,
} from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { selectAllowedMessageActions } from '../../../global/selectors';
import type { MessageEntryProps } from '../messageList/entryProps';

const MIN_SWIPE_DURATION_MS = 150;

/** What people do with a message as a whole: a double click or a swipe to the left answers it. */
export function useOuterHandlers(
  ref: Ref<HTMLElement | undefined>,
  { message, threadId, messageListType, getIsMessageListReady }: MessageEntryProps,
  isGroupInner: boolean,
) {
  const [isSwiped, setIsSwiped] = useState(false);
  const swipedAtRef = usePersistentRef<number>();

  // Asked only when it matters, since the answer takes more than a look-up.
  const getCanReply = useStableCallback(
    () => messageListType === 'thread' && Boolean(selectAllowedMessageActions(getGlobal(), message, threadId).canReply),
  );
  const reply = useStableCallback(() => {
    if (getCanReply()) getActions().updateDraftReplyInfo({ replyToMsgId: message.id });
  });

  const handleDoubleClick = useStableCallback(() => {
    // The browser has marked the word next to the pointer.
    window.getSelection()?.removeAllRanges();
    reply();
  });

  const handleSwipe = useStableCallback((direction: GestureDirection) => {
    if (direction !== GestureDirection.Left || !getIsMessageListReady() || !getCanReply()) return false;
    swipedAtRef.current ??= Date.now();
    setIsSwiped(true);
    return true;
  });

  const handleRelease = useStableCallback(() => {
    const swipedAt = swipedAtRef.current;
    if (!swipedAt) return;

    swipedAtRef.current = undefined;
    reply();
    setTimeout(() => setIsSwiped(false), Math.max(0, swipedAt + MIN_SWIPE_DURATION_MS - Date.now()));
  });

  useDeferredEffect(() => {
    if (!HAS_COARSE_POINTER || !ref.current) return undefined;
    return attachGestureCapture(ref.current, {
      selectorToPreventScroll: '.MessageList',
      // Code that does not fit scrolls sideways.
      excludedClosestSelector: '.no-word-wrap',
      onSwipe: (_event, direction) => handleSwipe(direction),
      onRelease: handleRelease,
    });
  }, []);

  // The last entry of a group of files has the buttons for all of them.
  const setGroupHover = useStableCallback((isHovered: boolean) => {
    const groupEnd = ref.current && findGroupEnd(ref.current);
    if (groupEnd) queueMutateTask(() => groupEnd.toggleAttribute('data-is-document-group-hover', isHovered));
  });

  return {
    isSwiped,
    handleDocumentGroupMouseEnter: isGroupInner ? () => setGroupHover(true) : undefined,
    handleMouseLeave: isGroupInner ? () => setGroupHover(false) : undefined,
    handleDoubleClick: HAS_COARSE_POINTER ? undefined : handleDoubleClick,
    handleContentDoubleClick: HAS_COARSE_POINTER ? undefined : keepInContent,
  };
}

function findGroupEnd(entry: HTMLElement) {
  let sibling = entry.nextElementSibling;
  while (sibling && !sibling.classList.contains('last-in-document-group')) sibling = sibling.nextElementSibling;
  return sibling;
}

/** A double click on a word marks it. */
function keepInContent(event: MouseEvent) {
  event.stopPropagation();
}
