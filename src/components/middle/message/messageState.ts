import { getMessageKey, type SendingState } from '../../../global/helpers';
import {
  selectChatFullInfo,
  selectChatMessage,
  selectForwardedSender,
  selectIsDocumentGroupSelected,
  selectIsMessageFocused,
  selectMessageIdsByGroupId,
  selectMessageTranslations,
  selectOutgoingStatus,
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

/** Set while the user is led to the message. */
export type MessageFocus = {
  isFocused: boolean;
  focusDirection?: FocusDirection;
  noFocusHighlight?: boolean;
  isResizingContainer?: boolean;
  focusedQuote?: string;
};

/** What a message shows of the state. Every value is a stored record or a plain one, so that only news draw it again. */
export type MessageState = MessageFocus & {
  sender?: AppPeer;
  /** Who wrote it before it was forwarded. */
  originSender?: AppPeer;
  viaBot?: AppUser;
  adminMember?: AppChatMember;
  hasReply: boolean;
  threadInfo?: AppThreadInfo;
  outgoingStatus?: SendingState | 'read';
  /** In which the user wants to read it. */
  translationLanguage?: string;
  translation?: MessageTranslation;
  /** Whose reactions it shows: files that were sent together have those of the first. */
  reactionMessage: AppMessage;
  activeReactions?: AppReaction[];
  isForwarding: boolean;
  isInSelectMode: boolean;
  /** Of an album, all of it. */
  isSelected: boolean;
  /** All files that were sent together are selected. */
  isGroupSelected: boolean;
};

/**
 * Runs for every message on screen whenever anything changes, so it asks only for what all messages need: the list tells
 * them what they have in common, and each kind of content looks up by itself what no other needs.
 */
export function selectMessageState(global: GlobalState, props: MessageEntryProps): MessageState {
  const { message, list, withSenderName } = props;
  const { chatId, senderId, viaBotId, isOutgoing } = message;
  const reactionMessage = selectReactionMessage(global, props);
  // A scheduled message may have the number of one that is translated.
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

/** Inside a thread everything answers what the thread hangs on, so nobody needs to be told. */
function selectHasVisibleReply(global: GlobalState, { chatId, replyInfo }: AppMessage, threadId: number) {
  if (replyInfo?.type !== 'message') return false;
  const { replyToMsgId, replyToTopId = replyToMsgId, replyToPeerId = chatId, isForumTopic } = replyInfo;
  // Each message of a topic answers at least the topic's first one, which need not be loaded.
  if (replyToMsgId === threadId || (isForumTopic && replyToMsgId === replyToTopId)) return false;

  const target = replyToMsgId ? selectChatMessage(global, replyToPeerId, replyToMsgId) : undefined;
  return target?.content.action?.type !== 'topicCreate';
}

function selectReactionMessage(global: GlobalState, { message, isLastInDocumentGroup }: MessageEntryProps) {
  const { chatId, groupedId } = message;
  if (!isLastInDocumentGroup || !groupedId) return message;
  const firstId = Math.min(...selectMessageIdsByGroupId(global, chatId, groupedId));
  return selectChatMessage(global, chatId, firstId) ?? message;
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
