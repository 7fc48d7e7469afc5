import {
  HAS_COARSE_POINTER,
  queueMutateTask,
  type Ref,
  removeAllSelections,
  useStableCallback,
} from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { isMessageLocal } from '../../../global/helpers';
import { selectAllowedMessageActions } from '../../../global/selectors';
import { preventMessageInputBlur } from '../../ui/helpers/preventMessageInputBlur';
import type { MessageEntryProps } from '../messageList/entryProps';
import { useMessageMenu } from './menu/useMessageMenu';
import type { MessageLook } from './messageLook';
import type { MessageState } from './messageState';
import { useSwipeToReply } from './useSwipeToReply';

/** What people do with a message as a whole: select it, answer it, open its menu. */
export function useOuterHandlers(
  ref: Ref<HTMLElement | undefined>,
  props: MessageEntryProps & MessageState,
  { isGroupInner, isProtected }: MessageLook,
) {
  const { message, album, list, isInSelectMode } = props;
  const { threadId, messageListType, getIsMessageListReady } = list;

  // Asked only when it matters, since the answer takes more than a look-up.
  const getCanReply = useStableCallback(
    () => messageListType === 'thread' && Boolean(selectAllowedMessageActions(getGlobal(), message, threadId).canReply),
  );
  const reply = useStableCallback(() => {
    if (getCanReply()) getActions().updateDraftReplyInfo({ replyToMsgId: message.id });
  });

  /** With `groupedId` all files that were sent together go with it. */
  const toggleSelection = useStableCallback((event?: MouseEvent | KeyboardEvent, groupedId?: string) => {
    // Once it is sent, it has another number.
    if (isMessageLocal(message)) return;
    getActions().toggleMessageSelection({
      messageId: message.id,
      groupedId,
      withShift: event?.shiftKey,
      childMessageIds: album?.messages.map(({ id }) => id),
    });
  });
  const handleGroupSelect = useStableCallback((event: MouseEvent | KeyboardEvent) => {
    event.stopPropagation();
    toggleSelection(event, message.groupedId);
  });

  const menu = useMessageMenu(ref, {
    isInSelectMode,
    isProtected,
    getIsMessageListReady,
    toggleSelection,
    onDoubleTap() {
      // Scheduled messages have numbers of their own: another message may have the same.
      if (messageListType === 'scheduled') return;
      getActions().sendDefaultReaction({ chatId: message.chatId, messageId: message.id });
    },
  });

  const handleMouseDown = useStableCallback((event: MouseEvent) => {
    preventMessageInputBlur(event);
    if (!isInSelectMode) menu.handleBeforeContextMenu(event);
  });

  const handleClick = useStableCallback((event: MouseEvent) => {
    if (isInSelectMode) toggleSelection(event);
    else menu.handleTap(event);
  });

  const handleDoubleClick = useStableCallback(() => {
    if (isInSelectMode) return;
    // The browser has marked the word next to the pointer.
    removeAllSelections();
    reply();
  });

  const isSwiped = useSwipeToReply(
    ref,
    () => getIsMessageListReady() && !isInSelectMode && !menu.menuProps && getCanReply(),
    reply,
  );

  // The last entry of a group of files has the buttons for all of them.
  const setGroupHover = useStableCallback((isHovered: boolean) => {
    const groupEnd = ref.current && findGroupEnd(ref.current);
    if (groupEnd) queueMutateTask(() => groupEnd.toggleAttribute('data-is-document-group-hover', isHovered));
  });

  return {
    isSwiped,
    menuProps: menu.menuProps,
    handleMouseDown,
    handleClick,
    handleContextMenu: menu.handleContextMenu,
    handleGroupSelect,
    toggleSelection,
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
