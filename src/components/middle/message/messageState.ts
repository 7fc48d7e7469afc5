import { getMessageKey, type SendingState } from '../../../global/helpers';
import {
  selectChatFullInfo,
  selectChatMessage,
  selectForwardedSender,
  selectIsDocumentGroupSelected,
  selectIsMessageFocused,
  selectMessageTranslations,
  selectOutgoingStatus,
  selectReactedMessage,
  selectRequestedMessageTranslationLanguage,
  selectSender,
  selectTabRecord,
  selectThreadInfo,
  selectUser,
} from '../../../global/selectors';
import type { GlobalState, MessageTranslation } from '../../../global/types';
import type { FocusDirection } from '../../../shared/enums';
import type { AppChatMember, AppMessage, AppPeer, AppReaction, AppThreadInfo, AppUser } from '../../../shared/types';
import type { MessageEntryProps } from '../messageList/entryProps';

/** The values are set after a jump to the message. */
export type MessageFocus = {
  isFocused: boolean;
  focusDirection?: FocusDirection;
  noFocusHighlight?: boolean;
  isResizingContainer?: boolean;
  focusedQuote?: string;
};

/**
 * The part of the global state that a message shows. All values are stored records or primitives, so that the message
 * only renders again when one of them has changed.
 */
export type MessageState = MessageFocus & {
  sender?: AppPeer;
  /** The author of a forwarded message. */
  originSender?: AppPeer;
  viaBot?: AppUser;
  adminMember?: AppChatMember;
  hasReply: boolean;
  threadInfo?: AppThreadInfo;
  outgoingStatus?: SendingState | 'read';
  /** The language into which the message is translated. */
  translationLanguage?: string;
  translation?: MessageTranslation;
  /** The message whose reactions are shown. For files that were sent together, this is the first one. */
  reactionMessage: AppMessage;
  activeReactions?: AppReaction[];
  isForwarding: boolean;
  isInSelectMode: boolean;
  /** For an album, this means that all of its messages are selected. */
  isSelected: boolean;
  /** All files that were sent together are selected. */
  isGroupSelected: boolean;
};

/**
 * Runs for every visible message on each change of the global state, so it only reads what all messages need. Values
 * that messages share come from the list, and each kind of content reads its own values.
 */
export function selectMessageState(global: GlobalState, props: MessageEntryProps): MessageState {
  const { message, list, withSenderName } = props;
  const { chatId, senderId, viaBotId, isOutgoing } = message;
  const reactionMessage = selectReactedMessage(global, message);
  // Scheduled messages have their own ids, and one of them may equal the id of a translated message.
  const translationLanguage =
    list.messageListType === 'scheduled'
      ? undefined
      : selectRequestedMessageTranslationLanguage(global, chatId, message.id);

  return {
    sender: selectSender(global, message),
    originSender: selectForwardedSender(global, message),
    viaBot: viaBotId ? selectUser(global, viaBotId) : undefined,
    adminMember:
      list.isGroup && withSenderName && senderId
        ? selectChatFullInfo(global, chatId)?.adminMembersById?.[senderId]
        : undefined,
    hasReply: selectHasVisibleReply(global, message, list.threadId),
    threadInfo: selectThreadInfo(global, chatId, message.id),
    outgoingStatus: isOutgoing
      ? selectOutgoingStatus(global, message, list.messageListType === 'scheduled')
      : undefined,
    translationLanguage,
    translation: translationLanguage
      ? selectMessageTranslations(global, chatId, translationLanguage)[message.id]
      : undefined,
    reactionMessage,
    activeReactions:
      reactionMessage.reactions && selectTabRecord(global).activeReactions[getMessageKey(reactionMessage)],
    ...selectMessageFocus(global, props),
    ...selectMessageSelection(global, props),
  };
}

/** Whether the message shows what it answers. This is omitted for answers to the first message of the open thread. */
function selectHasVisibleReply(global: GlobalState, { chatId, replyInfo }: AppMessage, threadId: number) {
  if (replyInfo?.type !== 'message') return false;
  const { replyToMsgId, replyToTopId = replyToMsgId, replyToPeerId = chatId, isForumTopic } = replyInfo;
  // All messages of a topic answer at least its first message, which may not be loaded.
  if (replyToMsgId === threadId || (isForumTopic && replyToMsgId === replyToTopId)) return false;

  const target = replyToMsgId ? selectChatMessage(global, replyToPeerId, replyToMsgId) : undefined;
  return target?.content.action?.type !== 'topicCreate';
}

function selectMessageSelection(global: GlobalState, { message, album, isLastInDocumentGroup }: MessageEntryProps) {
  const { selectedMessages, forwardMessages } = selectTabRecord(global);
  const { id, chatId, groupedId } = message;
  const isSelected = (current: AppMessage) => Boolean(selectedMessages?.messageIds.includes(current.id));
  return {
    isForwarding: forwardMessages.fromChatId === chatId && Boolean(forwardMessages.messageIds?.includes(id)),
    isInSelectMode: Boolean(selectedMessages),
    isSelected: album ? album.messages.every(isSelected) : isSelected(message),
    isGroupSelected:
      isLastInDocumentGroup && Boolean(groupedId) && selectIsDocumentGroupSelected(global, chatId, groupedId!),
  };
}

const NOT_FOCUSED: MessageFocus = { isFocused: false };

export function selectMessageFocus(
  global: GlobalState,
  { message, album, list }: Pick<MessageEntryProps, 'message' | 'album' | 'list'>,
): MessageFocus {
  const { focusedMessage } = selectTabRecord(global);
  if (list.messageListType !== 'thread' || focusedMessage?.chatId !== message.chatId) return NOT_FOCUSED;

  const messages = album?.messages ?? [message];
  if (!messages.some((current) => selectIsMessageFocused(global, current, list.threadId))) return NOT_FOCUSED;

  const { direction, noHighlight, isResizingContainer, quote } = focusedMessage;
  return {
    isFocused: true,
    focusDirection: direction,
    noFocusHighlight: noHighlight,
    isResizingContainer,
    focusedQuote: quote,
  };
}
