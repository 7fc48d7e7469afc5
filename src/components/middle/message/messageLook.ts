import { hasMessageText, isEmojiOnlyMessage } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import { BIG_EMOJI_MAX_COUNT, MESSAGE_CONTENT_CLASS_NAME } from '../../../shared/constants';
import type { AppMessage } from '../../../shared/types';
import { getEmojiOnlySize } from '../../../text/emoji/getEmojiOnlySize';
import { getPeerColorClass } from '../../common/avatar/peerColorClass';
import type { MessageEntryProps } from '../messageList/entryProps';
import type { MessageState } from './messageState';

type Props = MessageEntryProps & MessageState;

/** Which parts a message shows, and how: all that follows from its content, its place in the list and the state. */
export type MessageLook = ReturnType<typeof getMessageLook>;

const NAMED_KINDS = ['audio', 'voice', 'document', 'contact', 'poll', 'giveaway', 'invoice'] as const;

export function getMessageLook(props: Props) {
  const { message, isLastInGroup, isFirstInDocumentGroup, isLastInDocumentGroup, hasReply } = props;
  const { content, emojiOnlyCount } = message;

  const isInDocumentGroup = Boolean(message.groupedId && !message.isInAlbum);
  const isGroupInner = isInDocumentGroup && !isLastInDocumentGroup;
  const isGroupFollower = isInDocumentGroup && !isFirstInDocumentGroup;

  /** Emoji stand on the background of the chat, without a bubble. */
  const isCustomShape = Boolean(emojiOnlyCount) && isEmojiOnlyMessage(message);
  const hasText = hasMessageText(message);
  const hasPicture = Boolean(content.photo || (content.video && !content.video.isRound));
  const isForwarded = isShownAsForwarded(props, isCustomShape);

  const hasTitle =
    !isGroupFollower &&
    (isCustomShape
      ? Boolean(message.viaBotId) && !hasReply
      : isForwarded || Boolean(message.viaBotId) || props.isSentAsChat || (props.withSenderName && !hasPicture));

  return {
    shownAlbum: getShownAlbum(props),
    isInDocumentGroup,
    isGroupInner,
    isCustomShape,
    hasText,
    hasPicture,
    isForwarded,
    hasTitle,
    emojiSize: isCustomShape ? getEmojiOnlySize(emojiOnlyCount!) : undefined,
    hasSolidBackground: !isCustomShape && (hasReply || hasTitle || hasText || !hasPicture),
    hasAppendix: !isCustomShape && isLastInGroup && (hasText || !hasPicture || Boolean(content.photo)),
    metaPosition: getMetaPosition(message, { isGroupInner, isCustomShape, isPictureOnly: hasPicture && !hasText }),
    canForward: getCanForward(props),
    canFocus: getCanFocus(props),
    signature: getSignature(props, isForwarded),
    ...getPeers(props),
  };
}

/** One that has lost all but one of its pictures, or whose pictures are not known, is an ordinary message. */
function getShownAlbum({ album }: Props) {
  const isWhole = album?.messages.every(({ content }) => Object.values(content).some(Boolean));
  return isWhole && album!.messages.length > 1 ? album : undefined;
}

function isShownAsForwarded(
  { message, messageListType, isChatWithSelf, isRepliesChat }: Props,
  isCustomShape: boolean,
) {
  const { forwardInfo, content, isScheduled } = message;
  if (content.storyData) return !content.storyData.isMention;
  // What people save for themselves looks as it did where it came from.
  const isSaved = isChatWithSelf && !isScheduled && messageListType !== 'scheduled';
  return Boolean(forwardInfo && !forwardInfo.isLinkedChannelPost && !isSaved && !isRepliesChat && !isCustomShape);
}

function getPeers({ message, withAvatar, withSenderName, ...state }: Props) {
  const { sender, originSender, isSentAsChat, isChatWithSelf, isRepliesChat } = state;
  const shownSender = withSenderName || withAvatar || isSentAsChat ? sender : undefined;
  const isSenderReplaced = message.forwardInfo && (isChatWithSelf || isRepliesChat || !shownSender);
  return {
    avatarPeer: isSenderReplaced ? originSender : shownSender,
    titlePeer: message.forwardInfo || message.content.storyData ? originSender : shownSender,
  };
}

function getMetaPosition(
  { content }: AppMessage,
  { isGroupInner, isCustomShape, isPictureOnly }: Record<'isGroupInner' | 'isCustomShape' | 'isPictureOnly', boolean>,
) {
  if (isGroupInner) return 'none';
  return isPictureOnly || isCustomShape || content.webPage ? 'standalone' : 'in-text';
}

/** In channels people pass on what they read, so a button beside the message does it at once. */
function getCanForward({ message, messageListType, isChannel, isProtected }: Props) {
  return isChannel && messageListType !== 'scheduled' && Boolean(message.isForwardingAllowed) && !isProtected;
}

/** Whether a button beside the message leads to where it stands, or stood, among others. */
function getCanFocus({ message, messageListType, isChatWithSelf, isRepliesChat }: Props) {
  if (messageListType === 'pinned') return true;
  const { forwardInfo, isOutgoing } = message;
  return Boolean(
    forwardInfo?.fromMessageId && (forwardInfo.isChannelPost || (isChatWithSelf && !isOutgoing) || isRepliesChat),
  );
}

function getSignature({ message, isChannel }: Props, isForwarded: boolean) {
  if (isChannel) return message.postAuthorTitle;
  return isForwarded ? undefined : message.forwardInfo?.postAuthorTitle;
}

/** The class names of an entry; the list finds entries and their places by some of them. */
export function buildEntryClassName(props: Props, look: MessageLook, ...others: (string | false | undefined)[]) {
  const { message, threadId, isProtected } = props;
  return joinClassNames(
    'Message message-list-item',
    props.isFirstInGroup && 'first-in-group',
    // Text can be marked; only copying it is prevented.
    isProtected && !look.hasText ? 'is-protected' : 'allow-selection',
    props.isLastInGroup && 'last-in-group',
    props.isFirstInDocumentGroup && 'first-in-document-group',
    props.isLastInDocumentGroup && 'last-in-document-group',
    props.isLastInList && 'last-in-list',
    message.isOutgoing && 'own',
    Boolean(message.viewsCount) && 'has-views',
    message.isEdited && 'was-edited',
    props.hasReply && 'has-reply',
    props.isFocused && !props.noFocusHighlight && 'focused',
    props.isForwarding && 'is-forwarding',
    message.isDeleting && 'is-deleting',
    look.isInDocumentGroup && 'is-in-document-group',
    props.album && 'is-album',
    message.hasUnreadMention && 'has-unread-mention',
    props.isSelected && 'is-selected',
    props.isInSelectMode && 'is-in-selection-mode',
    message.id === threadId && !props.withAvatar && 'is-thread-top',
    !props.noAvatars && 'with-avatar-column',
    ...others,
  );
}

export function buildContentClassName(props: Props, look: MessageLook) {
  const { message, originSender, sender, hasReply } = props;
  const { content, emojiOnlyCount = 0 } = message;
  const { isCustomShape, hasPicture } = look;

  return joinClassNames(
    MESSAGE_CONTENT_CLASS_NAME,
    (!message.isOutgoing || isCustomShape) && getPeerColorClass(originSender ?? sender, false, true),
    isCustomShape && 'custom-shape emoji-only',
    isCustomShape && emojiOnlyCount <= BIG_EMOJI_MAX_COUNT && `emoji-only-${emojiOnlyCount}`,
    !isCustomShape && (look.hasText ? 'text' : 'no-text'),
    (look.canForward || look.canFocus) && 'has-action-button',
    hasPicture && 'media',
    !hasPicture && NAMED_KINDS.find((kind) => content[kind]),
    content.webPage && 'web-page',
    look.isForwarded && 'is-forwarded',
    hasReply && 'has-subheader',
    message.viaBotId && 'is-via-bot',
    props.isSentAsChat && 'force-sender-name',
    !isCustomShape && 'has-shadow',
    look.hasSolidBackground && 'has-solid-background',
    look.hasAppendix && 'has-appendix',
  );
}
