import {
  getMessageSingleCustomEmoji,
  getMessageSingleRegularEmoji,
  isChatChannel,
  isChatGroup,
  isNonBotServiceUserId,
  isSentAsChat,
  type SendingState,
} from '../../../global/helpers';
import {
  selectAnimatedEmoji,
  selectCanAutoLoadMedia,
  selectCanAutoPlayMedia,
  selectChat,
  selectChatFullInfo,
  selectChatMessage,
  selectForwardedSender,
  selectIsCurrentUser,
  selectIsDocumentGroupSelected,
  selectIsDownloading,
  selectIsMessageFocused,
  selectIsMessageProtected,
  selectOutgoingStatus,
  selectSender,
  selectTabRecord,
  selectTheme,
  selectThreadInfo,
  selectUploadProgress,
  selectUser,
} from '../../../global/selectors';
import type { GlobalState, ThemeKey } from '../../../global/types';
import type { FocusDirection } from '../../../shared/enums';
import type { AppChatMember, AppMessage, AppPeer, AppThreadInfo, AppUser } from '../../../shared/types';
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
  isChatWithSelf: boolean;
  /** Answers to the user's comments are collected there. */
  isRepliesChat: boolean;
  isChannel: boolean;
  isGroup: boolean;
  isProtected: boolean;
  sender?: AppPeer;
  /** Who wrote it before it was forwarded. */
  originSender?: AppPeer;
  viaBot?: AppUser;
  adminMember?: AppChatMember;
  /** The user wrote it in the name of a group or channel. */
  isSentAsChat: boolean;
  hasReply: boolean;
  threadInfo?: AppThreadInfo;
  /** The only emoji of the message has an animation of its own. */
  hasAnimatedEmoji: boolean;
  theme: ThemeKey;
  canAutoLoadMedia?: boolean;
  canAutoPlayMedia?: boolean;
  outgoingStatus?: SendingState | 'read';
  uploadProgress?: number;
  isDownloading: boolean;
  isForwarding: boolean;
  isInSelectMode: boolean;
  /** Of an album, all of it. */
  isSelected: boolean;
  /** All files that were sent together are selected. */
  isGroupSelected: boolean;
};

/** Runs for every message on screen whenever anything changes. */
export function selectMessageState(global: GlobalState, props: MessageEntryProps): MessageState {
  const { message, threadId, messageListType, withSenderName } = props;
  const { chatId, senderId, viaBotId, isOutgoing } = message;
  const chat = selectChat(global, chatId);
  const isChatWithSelf = selectIsCurrentUser(global, chatId);
  const isGroup = Boolean(chat && isChatGroup(chat));

  return {
    isChatWithSelf,
    isRepliesChat: isNonBotServiceUserId(chatId),
    isChannel: Boolean(chat && isChatChannel(chat)),
    isGroup,
    isProtected: selectIsMessageProtected(global, message),
    sender: selectSender(global, message),
    originSender: selectForwardedSender(global, message),
    viaBot: viaBotId ? selectUser(global, viaBotId) : undefined,
    adminMember:
      isGroup && withSenderName && senderId
        ? selectChatFullInfo(global, chatId)?.adminMembersById?.[senderId]
        : undefined,
    isSentAsChat: !isChatWithSelf && isSentAsChat(message),
    hasReply: selectHasVisibleReply(global, message, threadId),
    threadInfo: selectThreadInfo(global, chatId, message.id),
    hasAnimatedEmoji: selectHasAnimatedEmoji(global, message),
    theme: selectTheme(global),
    canAutoLoadMedia: selectCanAutoLoadMedia(global, message),
    canAutoPlayMedia: selectCanAutoPlayMedia(global, message),
    outgoingStatus: isOutgoing ? selectOutgoingStatus(global, message, messageListType === 'scheduled') : undefined,
    uploadProgress: selectUploadProgress(global, message),
    isDownloading: selectIsDownloading(global, message),
    ...selectMessageFocus(global, props),
    ...selectMessageSelection(global, props),
  };
}

/** Inside a thread everything answers what the thread hangs on, so nobody needs to be told. */
function selectHasVisibleReply(global: GlobalState, { chatId, replyInfo }: AppMessage, threadId: number) {
  if (replyInfo?.type !== 'message' || replyInfo.replyToMsgId === threadId) return false;

  const target = replyInfo.replyToMsgId
    ? selectChatMessage(global, replyInfo.replyToPeerId ?? chatId, replyInfo.replyToMsgId)
    : undefined;
  return target?.content.action?.type !== 'topicCreate';
}

function selectHasAnimatedEmoji(global: GlobalState, message: AppMessage) {
  const emoji = getMessageSingleRegularEmoji(message);
  return Boolean(emoji ? selectAnimatedEmoji(global, emoji) : getMessageSingleCustomEmoji(message));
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
  {
    message,
    album,
    threadId,
    messageListType,
  }: Pick<MessageEntryProps, 'message' | 'album' | 'threadId' | 'messageListType'>,
): MessageFocus {
  const { focusedMessage } = selectTabRecord(global);
  if (messageListType !== 'thread' || focusedMessage?.chatId !== message.chatId) return NOT_FOCUSED;

  const messages = album?.messages ?? [message];
  if (!messages.some((current) => selectIsMessageFocused(global, current, threadId))) return NOT_FOCUSED;

  const { direction, noHighlight, isResizingContainer, quote } = focusedMessage;
  return {
    isFocused: true,
    focusDirection: direction,
    noFocusHighlight: noHighlight,
    isResizingContainer,
    focusedQuote: quote,
  };
}
