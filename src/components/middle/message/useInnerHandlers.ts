/*
 * Turns clicks on the parts of a message into global actions. The handlers read the message and
 * the peers passed in by the caller, then open a chat or thread, move the focus to a message, open
 * a menu or dialog, or show a notice. A click on a reply first goes through getIsReplyPrivate,
 * which is exported so that other code can apply the same check.
 */
import { useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { isChatPublic, isNonBotServiceUserId } from '../../../global/helpers';
import { selectChat, selectRequestedChatTranslationLanguage } from '../../../global/selectors';
import type { AppMessage, AppMessageReplyInfo, AppPeer } from '../../../shared/types';
import type { MessageAlbum } from '../messageList/groupMessages';

type Options = {
  message: AppMessage;
  album?: MessageAlbum;
  threadId: number;
  isInDocumentGroup: boolean;
  isForwarded: boolean;
  avatarPeer?: AppPeer;
  titlePeer?: AppPeer;
};

/** Returns the handlers for the controls inside a message. */
export function useInnerHandlers(options: Options) {
  const { message, album, threadId, isInDocumentGroup, isForwarded, avatarPeer, titlePeer } = options;
  const { id: messageId, chatId, groupedId, replyInfo, forwardInfo, viaBotId } = message;
  const translate = useTranslateFunction();
  const { openChat, openThread, openForwardMenu, focusMessage, showNotification, openChatLanguageModal } = getActions();

  const handleAvatarClick = useStableCallback(() => {
    if (avatarPeer) openChat({ id: avatarPeer.id });
  });

  const handleSenderClick = useStableCallback(() => {
    if (!titlePeer) {
      showNotification({ message: translate('HidAccount') });
    } else if (isForwarded && forwardInfo?.channelPostId) {
      // A forwarded channel post leads to the post itself, while other messages lead to the chat
      // of the peer.
      focusMessage({ chatId: titlePeer.id, messageId: forwardInfo.channelPostId });
    } else {
      openChat({ id: titlePeer.id });
    }
  });

  const handleViaBotClick = useStableCallback(() => {
    if (viaBotId) openChat({ id: viaBotId });
  });

  const handleReplyClick = useStableCallback(() => {
    if (replyInfo?.type !== 'message') return;

    const { replyToMsgId, replyToPeerId, replyToTopId, isQuote, quoteText } = replyInfo;
    // A reply without a message id has no target, so it ends in the same notice as a reply into a
    // closed chat.
    if (!replyToMsgId || getIsReplyPrivate(chatId, replyInfo)) {
      showNotification({ message: translate(isQuote ? 'QuotePrivate' : 'ReplyPrivate') });
      return;
    }

    // The open thread belongs to this chat, so it's left out if the answered message is in another one.
    const ownThreadId = replyToPeerId ? undefined : threadId;
    // If message 50 answers message 40 of the same chat, 40 is focused and 50 is passed along as
    // replyMessageId. For an answer to another chat, that id is left out, since it belongs to this
    // chat.
    focusMessage({
      chatId: replyToPeerId ?? chatId,
      threadId: isNonBotServiceUserId(chatId) ? replyToTopId : ownThreadId,
      messageId: replyToMsgId,
      replyMessageId: replyToPeerId ? undefined : messageId,
      noForumTopicPanel: !replyToPeerId || undefined,
      quote: isQuote ? quoteText?.text : undefined,
    });
  });

  const handleOpenThread = useStableCallback(() => openThread({ chatId, threadId: messageId }));

  const handleTranslationClick = useStableCallback(() => {
    const isChatTranslated = Boolean(selectRequestedChatTranslationLanguage(getGlobal(), chatId));
    openChatLanguageModal({ chatId, messageId: isChatTranslated ? undefined : messageId });
  });

  const handleForward = useStableCallback(() => {
    // Grouped files are named by their group id, and an album by the ids of its messages, such as
    // [11, 12, 13]. A single message becomes a list with one id.
    if (isInDocumentGroup) openForwardMenu({ fromChatId: chatId, groupedId });
    else openForwardMenu({ fromChatId: chatId, messageIds: album?.messages.map(({ id }) => id) ?? [messageId] });
  });

  const handleFocus = useStableCallback(() => focusMessage({ chatId, messageId }));

  const handleFocusForwarded = useStableCallback(() => {
    const { fromChatId, fromMessageId } = forwardInfo ?? {};
    if (!fromChatId || !fromMessageId) return;

    // The group is checked first, so forwarded files that were sent together are focused as a
    // group even if there is also reply info with a peer and a thread.
    if (isInDocumentGroup) {
      focusMessage({ chatId: fromChatId, groupedId, groupedChatId: chatId, messageId: fromMessageId });
    } else if (replyInfo?.type === 'message' && replyInfo.replyToPeerId && replyInfo.replyToTopId) {
      const { replyToPeerId, replyToTopId } = replyInfo;
      focusMessage({ chatId: replyToPeerId, threadId: replyToTopId, messageId: fromMessageId });
    } else {
      focusMessage({ chatId: fromChatId, messageId: fromMessageId });
    }
  });

  return {
    handleAvatarClick,
    handleSenderClick,
    handleViaBotClick,
    handleReplyClick,
    handleOpenThread,
    handleTranslationClick,
    handleForward,
    handleFocus,
    handleFocusForwarded,
  };
}

/** Whether the answered message is in a chat that the user can't open. */
export function getIsReplyPrivate(chatId: string, { replyToPeerId }: AppMessageReplyInfo) {
  if (!replyToPeerId || isNonBotServiceUserId(chatId)) return false;
  const chat = selectChat(getGlobal(), replyToPeerId);
  // A chat that isn't known counts as private. A public chat can be opened without joining, but
  // any other one needs a member who isn't restricted.
  return !chat || (!isChatPublic(chat) && Boolean(chat.isNotJoined || chat.isRestricted));
}
