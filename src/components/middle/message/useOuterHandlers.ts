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
import { isOnControl, useMessageMenu } from './menu/useMessageMenu';
import type { MessageLook } from './messageLook';
import type { MessageState } from './messageState';
import { useSwipeToReply } from './useSwipeToReply';

/** Returns the handlers for a message as a whole: to select it, to reply to it and to open its menu. */
export function useOuterHandlers(
  ref: Ref<HTMLElement | undefined>,
  props: MessageEntryProps & MessageState,
  { isGroupInner, isProtected }: MessageLook,
) {
  const { message, album, list, isInSelectMode } = props;
  const { threadId, messageListType, getIsMessageListReady } = list;

  // This check is too slow for every render, so it only runs when a reply is about to start.
  const getCanReply = useStableCallback(
    () => messageListType === 'thread' && Boolean(selectAllowedMessageActions(getGlobal(), message, threadId).canReply),
  );
  const reply = useStableCallback(() => {
    if (getCanReply()) getActions().updateDraftReplyInfo({ replyToMsgId: message.id });
  });

  /** Selects or deselects the message. With `groupedId`, this includes all files that were sent together. */
  const toggleSelection = useStableCallback((event?: MouseEvent | KeyboardEvent, groupedId?: string) => {
    // The message gets another id when it has been sent.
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
      // Scheduled messages have their own ids, so the reaction could go to another message.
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

  const handleDoubleClick = useStableCallback((event: MouseEvent) => {
    if (isInSelectMode || isOnControl(event)) return;
    // With the double click, the browser has also selected the word next to the pointer.
    removeAllSelections();
    reply();
  });

  const isSwiped = useSwipeToReply(
    ref,
    () => getIsMessageListReady() && !isInSelectMode && !menu.menuProps && getCanReply(),
    reply,
  );

  // The buttons for files that were sent together belong to the last one. They appear when any of the files is hovered.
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

/** A double click inside the content only selects a word. Beside the content, it starts a reply. */
function keepInContent(event: MouseEvent) {
  event.stopPropagation();
}
