/*
 * Decides what the bubble of a message shows and turns that into class names. `getMessageLook`
 * first settles the album, the content kind and its shape; title, reactions, time and tail are
 * then derived from these. The two class name builders take the same props along with the finished
 * look, so the look has to be computed first. Nothing here keeps state or changes the message.
 */
import { getStoryReplyInfo, hasMessageText, isMessageLocal, isSentAsChat } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import { CHAT_MAIN_THREAD_ID, MESSAGE_CONTENT_CLASS_NAME } from '../../../shared/constants';
import { getPeerColorClass } from '../../common/avatar/peerColorClass';
import type { MessageEntryProps } from '../messageList/entryProps';
import type { BubbleShape } from './content/contentKind';
import { findContentKind } from './content/kinds';
import type { MessageState } from './messageState';

type Props = MessageEntryProps & MessageState;

/**
 * Tells which parts a message shows, and how. This depends on its content, its place in the list and the global state.
 */
export type MessageLook = ReturnType<typeof getMessageLook>;

/**
 * One shared object for content without a shape of its own. All its fields are missing, which
 * means a normal bubble with a tail.
 */
const USUAL_SHAPE: BubbleShape = {};

export function getMessageLook(props: Props) {
  const { message, list, threadInfo, isFirstInGroup, isLastInGroup, hasReply } = props;
  // Comes before the search for the kind, because a rejected album must not be treated as an album
  // there.
  const shownAlbum = getShownAlbum(props);
  const kind = findContentKind({ message, album: shownAlbum });
  // A kind can have a fixed shape or compute it from the message, and a computed shape may be
  // missing as well.
  const shape = (typeof kind?.shape === 'function' ? kind.shape(message) : kind?.shape) ?? USUAL_SHAPE;
  const { isCustomShape = false, isMedia = false } = shape;

  // Of three grouped files, the first and second are inner, the second and third are followers.
  // The title therefore appears only on the first, while time, reactions and comments appear only
  // on the last.
  const isInDocumentGroup = Boolean(message.groupedId && !message.isInAlbum);
  const isGroupInner = isInDocumentGroup && !props.isLastInDocumentGroup;
  const isGroupFollower = isInDocumentGroup && !props.isFirstInDocumentGroup;
  // In the main list of a forum, messages of different topics are mixed. The chip is shown once
  // for each group of messages, on its first one.
  const hasTopicChip = list.isForum && list.threadId === CHAT_MAIN_THREAD_ID && isFirstInGroup;

  const hasText = hasMessageText(message);
  // A shape with a caption counts as words even without message text. This matters for the
  // background, the tail and the place of the reactions, but the time goes by `hasText`.
  const hasWords = hasText || Boolean(shape.hasCaption);
  const isForwarded = isShownAsForwarded(props, isCustomShape);
  const isNamedAsChat = !list.isChatWithSelf && isSentAsChat(message);

  // Has to be known before the time is placed, since the time moves into reactions that are inside
  // of the bubble.
  const reactionsPosition = isGroupInner ? undefined : getReactionsPosition(props, shape, hasWords);

  // Content without a bubble is only titled for a bot, and not next to a reply. In a bubble, a
  // sender name alone gives no title to a picture: a photo with `withSenderName` has none, unless
  // it is forwarded, comes from a bot, is sent as a chat or has a topic chip.
  const hasTitle =
    !isGroupFollower &&
    (isCustomShape
      ? Boolean(message.viaBotId) && !hasReply
      : isForwarded ||
        Boolean(message.viaBotId) ||
        isNamedAsChat ||
        (props.withSenderName && (!isMedia || hasTopicChip)));

  return {
    kind,
    shape,
    shownAlbum,
    isInDocumentGroup,
    isGroupInner,
    isProtected: Boolean(message.isProtected || list.isChatProtected),
    isCustomShape,
    isMedia,
    hasText,
    hasWords,
    isForwarded,
    isNamedAsChat,
    hasTopicChip,
    commentsInfo:
      threadInfo?.isCommentsInfo && !isGroupInner && list.messageListType === 'thread' && !list.noComments
        ? threadInfo
        : undefined,
    hasTitle,
    hasSolidBackground: !isCustomShape && (hasReply || hasTopicChip || hasTitle || hasWords || !isMedia),
    hasAppendix: !isCustomShape && isLastInGroup && (hasWords || hasOwnAppendix(shape, isForwarded)),
    reactionsPosition,
    metaPosition: isGroupInner ? 'none' : getMetaPosition(shape, hasText, reactionsPosition),
    canReactQuickly: getCanReactQuickly(props, isGroupInner),
    canForward: getCanForward(props),
    canFocus: getCanFocus(props),
    signature: getSignature(props, isForwarded),
    ...getPeers(props, isNamedAsChat),
  };
}

/**
 * Returns the album if there are several messages with known content. Otherwise the message is shown like any other.
 */
function getShownAlbum({ album }: Props) {
  const isWhole = album?.messages.every(({ content }) => Object.values(content).some(Boolean));
  // `isWhole` is undefined without an album, which makes the assertion after it hold. The length
  // is checked as well because `every` is also true for an empty list, and a single message needs
  // no album layout.
  return isWhole && album!.messages.length > 1 ? album : undefined;
}

function isShownAsForwarded({ message, list }: Props, isCustomShape: boolean) {
  const { forwardInfo, content, isScheduled } = message;
  // Settled before `forwardInfo` is looked at: a shared story counts as forwarded, a mention in a
  // story doesn't.
  if (content.storyData) return !content.storyData.isMention;
  // In the chat with oneself, saved messages look as they did in their original chat.
  const isSaved = list.isChatWithSelf && !isScheduled && list.messageListType !== 'scheduled';
  return Boolean(forwardInfo && !forwardInfo.isLinkedChannelPost && !isSaved && !list.isRepliesChat && !isCustomShape);
}

function getPeers({ message, list, withAvatar, withSenderName, sender, originSender }: Props, isNamedAsChat: boolean) {
  // Undefined if neither name nor avatar is wanted, so that the messages following in a group
  // don't repeat them.
  const shownSender = withSenderName || withAvatar || isNamedAsChat ? sender : undefined;
  // In a group, a message from user 2 that was first sent by user 3 keeps the avatar of 2 and gets
  // the title of 3. In the chat with oneself, both are 3, as one's own avatar would say nothing
  // there.
  const isSenderReplaced = message.forwardInfo && (list.isChatWithSelf || list.isRepliesChat || !shownSender);
  return {
    avatarPeer: isSenderReplaced ? originSender : shownSender,
    titlePeer: message.forwardInfo || message.content.storyData ? originSender : shownSender,
  };
}

function hasOwnAppendix({ hasNoAppendix }: BubbleShape, isForwarded: boolean) {
  // Three cases: a missing value gives a tail, true gives none, and `unless-forwarded` gives one
  // only to forwarded messages, such as a forwarded place.
  return hasNoAppendix === 'unless-forwarded' ? isForwarded : !hasNoAppendix;
}

/** Reactions are shown outside of the bubble if a picture fills it, or if there is no bubble. */
function getReactionsPosition(
  { reactionMessage: { reactions } }: Props,
  { isCustomShape, isMedia }: BubbleShape,
  hasWords: boolean,
) {
  // Results may be present with a count of zero, and these must not reserve space for reactions.
  if (!reactions?.results.some(({ count }) => count > 0)) return undefined;
  return isCustomShape || (isMedia && !hasWords) ? 'outside' : 'inside';
}

function getCanReactQuickly({ message, list, isInSelectMode }: Props, isGroupInner: boolean) {
  const { action, storyData } = message.content;
  // A scheduled or local message can't take a reaction yet, and service messages and story
  // mentions take no quick one.
  const isReactable =
    !isMessageLocal(message) && !action && !storyData?.isMention && list.messageListType !== 'scheduled';
  return Boolean(list.defaultReaction) && isReactable && !isInSelectMode && !isGroupInner;
}

function getMetaPosition(
  { metaPosition, hasMetaInside, isCustomShape }: BubbleShape,
  hasText: boolean,
  reactionsPosition?: 'inside' | 'outside',
) {
  // The first match wins. Reactions inside of the bubble take the time with them, even if the
  // shape asks for another position, except for `none`. A photo without words has its reactions
  // outside, so it goes on to the last line and gets `standalone`.
  if (reactionsPosition === 'inside' && metaPosition !== 'none') return 'in-reactions';
  if (metaPosition) return metaPosition;
  if (hasText) return isCustomShape ? 'standalone' : 'in-text';
  return hasMetaInside ? 'in-content' : 'standalone';
}

/**
 * Whether a button beside the message forwards it. Only channels have this button, since people often forward their
 * posts.
 */
function getCanForward({ message, list }: Props) {
  const isAllowed = message.isForwardingAllowed && !message.isProtected && !list.isChatProtected;
  return list.isChannel && list.messageListType !== 'scheduled' && Boolean(isAllowed);
}

/** Whether a button beside the message leads to the chat or list that it comes from. */
function getCanFocus({ message, list }: Props) {
  // In the list of pinned messages, each one can lead back to its place in the chat, whether it
  // was forwarded or not.
  if (list.messageListType === 'pinned') return true;
  const { forwardInfo, isOutgoing } = message;
  // Without the id of the original message there is nothing to jump to, so the other conditions
  // don't matter then.
  return Boolean(
    forwardInfo?.fromMessageId &&
      (forwardInfo.isChannelPost || (list.isChatWithSelf && !isOutgoing) || list.isRepliesChat),
  );
}

function getSignature({ message, list }: Props, isForwarded: boolean) {
  // Outside of channels, the author of the original post is named only if the message has
  // `forwardInfo` but isn't shown as forwarded, such as the channel post above its comments.
  if (list.isChannel) return message.postAuthorTitle;
  return isForwarded ? undefined : message.forwardInfo?.postAuthorTitle;
}

/** Returns the class names of an entry. The message list finds entries by some of them. */
export function buildEntryClassName(props: Props, look: MessageLook, ...others: (string | false | undefined)[]) {
  const { message, list } = props;
  return joinClassNames(
    'Message message-list-item',
    props.isFirstInGroup && 'first-in-group',
    // Protected text can still be selected, but not copied.
    look.isProtected && !look.hasText ? 'is-protected' : 'allow-selection',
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
    message.inlineButtons && 'has-inline-buttons',
    props.album && 'is-album',
    message.hasUnreadMention && 'has-unread-mention',
    props.isSelected && 'is-selected',
    props.isInSelectMode && 'is-in-selection-mode',
    props.activeReactions && 'has-active-reaction',
    message.id === list.threadId && !props.withAvatar && 'is-thread-top',
    !list.noAvatars && 'with-avatar-column',
    ...others,
  );
}

/**
 * `look` must come from the same `props`. The colour class follows the original sender if there is
 * one, and is left out for one's own messages in a bubble.
 */
export function buildContentClassName(props: Props, look: MessageLook) {
  const { message, originSender, sender, hasReply } = props;
  const hasStoryReply = Boolean(getStoryReplyInfo(message));
  const { shape, isCustomShape } = look;

  // Exactly one of `custom-shape`, `text` and `no-text` is set. Custom shapes get no shadow, solid
  // background or tail, since these belong to the bubble.
  return joinClassNames(
    MESSAGE_CONTENT_CLASS_NAME,
    (!message.isOutgoing || isCustomShape) && getPeerColorClass(originSender ?? sender, false, true),
    isCustomShape ? 'custom-shape' : look.hasWords ? 'text' : 'no-text',
    (look.canForward || look.canFocus) && 'has-action-button',
    look.isMedia && 'media',
    shape.className,
    look.isForwarded && 'is-forwarded',
    (hasReply || hasStoryReply || look.hasTopicChip) && 'has-subheader',
    look.reactionsPosition && 'has-reactions',
    message.viaBotId && 'is-via-bot',
    look.isNamedAsChat && 'force-sender-name',
    !isCustomShape && 'has-shadow',
    look.hasSolidBackground && 'has-solid-background',
    look.hasAppendix && 'has-appendix',
  );
}
