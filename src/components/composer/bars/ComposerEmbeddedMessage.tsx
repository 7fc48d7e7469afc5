/*
 * Shows a bar above the input for one of three modes: edit, reply or forward. The selectors at the
 * end reduce the global state to the props of a single mode, with editing first, then a reply,
 * then a forward. The component tells the modes apart by isEditing and by which of replyInfo and
 * forward is present, so these two must not be passed together. The close button and Escape share
 * one callback, which dispatches the action that ends the current mode.
 */
import { useLoadMissingMessage } from '../../../app/hooks/useLoadMissingMessage';
import Vexel, {
  attachEscHandler,
  memo,
  useDeferredEffect,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { buildSpokenSummary, stripCustomEmoji } from '../../../global/helpers';
import {
  selectChatMessage,
  selectChosenReplyInfo,
  selectEditingMessage,
  selectForwardedSender,
  selectForwardTo,
  selectIsCurrentUser,
  selectIsCurrentUserPremium,
  selectPeer,
  selectSender,
} from '../../../global/selectors';
import type { ForwardMessages, GlobalState, MessageListType } from '../../../global/types';
import type { AppInputMessageReplyInfo, AppMessage, AppPeer, IconName } from '../../../shared/types';
import EmbeddedMessage from '../../common/embedded/EmbeddedMessage';
import { announce } from '../../ui/helpers/announce';
import { preventMessageInputBlurWithBubbling } from '../../ui/helpers/preventMessageInputBlur';
import Icon from '../../ui/Icon';
import IconButton from '../../ui/IconButton';
import ForwardMenu from './ForwardMenu';
import './ComposerBar.scss';

type OwnProps = {
  chatId: string;
  threadId: number;
  messageListType: MessageListType;
  /** The input contains the edited message, even if there is also a reply or forwarded messages. */
  isEditing: boolean;
  /** The message list is open, so that Escape applies to its composer. */
  isActive: boolean;
};

/**
 * The message is undefined while it isn't in the global state, and also when several messages are
 * forwarded.
 */
type StateProps = {
  message?: AppMessage;
  sender?: AppPeer;
  replyInfo?: AppInputMessageReplyInfo;
  forward?: ForwardMessages;
  isCurrentUserPremium: boolean;
};

/** Shows above the input which message the user answers or edits, or which ones they forward. */
const ComposerEmbeddedMessage = ({
  chatId,
  threadId,
  messageListType,
  isEditing,
  isActive,
  message,
  sender,
  replyInfo,
  forward,
  isCurrentUserPremium,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const replyPeerId = replyInfo?.replyToPeerId ?? chatId;
  // The replied message may not be in the global state yet. A reply stays hidden until it is,
  // because isShown needs the message.
  useLoadMissingMessage(replyPeerId, replyInfo?.replyToMsgId, message);

  const forwardsCount = forward?.messageIds?.length ?? 0;
  const forwardedText = forwardsCount > 1 ? translate('ForwardedMessageCount', forwardsCount) : undefined;
  // A forward can't depend on the message, which is left out for several. With three IDs, the
  // message is undefined, but the bar appears with the sender and the count text.
  const isShown = forward ? Boolean(sender && forwardsCount) : Boolean(message);

  // When a message is edited, neither replyInfo nor forward is passed, so the last branch applies.
  // Ending a reply can uncover a waiting forward, which then takes the bar.
  const clear = useStableCallback(() => {
    if (replyInfo) getActions().resetDraftReplyInfo();
    else if (forward) getActions().exitForwardMode();
    else getActions().setEditingId({ messageId: undefined });
  });
  // Escape is handled only while the bar is shown in the open list. Otherwise it would drop a
  // draft reply that the user can't see.
  useDeferredEffect(
    () => (isShown && isActive ? attachEscHandler(() => clear(), '.MessageList') : undefined),
    [isShown, isActive, isEditing],
  );

  const purpose = translate(isEditing ? 'EditMessage' : forward ? 'Forward' : 'Reply');
  const isInUse = isShown && isActive;
  // The effect depends on the ID of the message instead of the object, so an update of the same
  // message isn't announced again.
  useDeferredEffect(() => {
    if (isInUse) announce(`${purpose}: ${message ? buildSpokenSummary(translate, message) : forwardedText}`);
  }, [isInUse, purpose, message?.id, forwardedText]);

  // A reply can refer to a message of another chat, where the thread ID of this chat would be
  // meaningless, so it's passed only if the chats match. The list type is passed only for an
  // edited message, which was selected from that very list.
  const focusMessage = useStableCallback(() => {
    if (!message) return;
    getActions().focusMessage({
      chatId: message.chatId,
      threadId: message.chatId === chatId ? threadId : undefined,
      messageListType: isEditing ? messageListType : undefined,
      messageId: message.id,
      noForumTopicPanel: true,
    });
  });

  // All hooks come before this return, so the same ones run whether or not the bar is shown.
  if (!isShown) return undefined;

  const icon: IconName = isEditing ? 'edit' : forward ? 'forward' : 'reply';
  const preview = (
    <EmbeddedMessage
      className="inside-input"
      isInComposer
      noUserColors={!replyInfo}
      message={forward?.noAuthors && message && !isCurrentUserPremium ? withoutCustomEmoji(message) : message}
      replyInfo={replyInfo && { ...replyInfo, isQuote: Boolean(replyInfo.quoteText) }}
      sender={sender}
      title={getTitle()}
      customText={forwardedText}
      onClick={forward ? undefined : focusMessage}
    />
  );

  // A reply, or a forward with visible authors, gets no title here. The declaration is hoisted,
  // which is why the preview above can already call it.
  function getTitle() {
    if (isEditing) return translate('EditMessage');
    return forward?.noAuthors ? translate('HiddenSendersNameDescription') : undefined;
  }

  return (
    <div className="ComposerBar" onMouseDown={preventMessageInputBlurWithBubbling}>
      <span className="bar-icon">
        <Icon name={icon} />
      </span>
      {forward ? <ForwardMenu forward={forward}>{preview}</ForwardMenu> : preview}
      <IconButton icon="close" size="default" className="bar-cancel" ariaLabel={translate('Cancel')} onClick={clear} />
    </div>
  );
};

/**
 * Copies each level down to the text, because the message comes from the global state and must not
 * be changed. A message without text is returned as it is.
 */
function withoutCustomEmoji(message: AppMessage): AppMessage {
  const { text } = message.content;
  return text ? { ...message, content: { ...message.content, text: stripCustomEmoji(text) } } : message;
}

/**
 * An undefined result lets the caller go on to the forward. That also happens for a reply to the
 * message that created a topic. If the message just isn't loaded, replyInfo is still returned,
 * since the component needs it to request the message.
 */
function selectReply(global: GlobalState, { chatId, threadId }: OwnProps): Partial<StateProps> | undefined {
  const replyInfo = selectChosenReplyInfo(global, chatId, threadId);
  if (!replyInfo) return undefined;

  const message = selectChatMessage(global, replyInfo.replyToPeerId ?? chatId, replyInfo.replyToMsgId);
  if (message?.content.action?.type === 'topicCreate') return undefined;
  return { replyInfo, message, sender: message && selectRepliedSender(global, message, Boolean(replyInfo.quoteText)) };
}

/**
 * Prefers the original author for a forwarded channel post and for any forward in the user's chat
 * with themselves, where the plain sender would say little. If that author can't be found, the
 * normal rules apply: a forward with a hidden author gets no sender unless it's quoted, and
 * everything else gets the sender of the message. A reply is shown even without a sender.
 */
function selectRepliedSender(global: GlobalState, message: AppMessage, isQuote: boolean) {
  const { forwardInfo, chatId } = message;
  if (forwardInfo?.isChannelPost || (forwardInfo && selectIsCurrentUser(global, chatId))) {
    const origin = selectForwardedSender(global, message);
    if (origin) return origin;
  }
  return forwardInfo?.hiddenUserName && !isQuote ? undefined : selectSender(global, message);
}

/**
 * Looks up only the first message, whose sender stands for all of them. For the IDs 5 and 8, the
 * sender of 5 is returned but no message, so that the count is shown instead of a text. If message
 * 5 isn't loaded, the source chat takes the place of the sender.
 */
function selectForward(global: GlobalState, { chatId, threadId }: OwnProps): Partial<StateProps> | undefined {
  const forward = selectForwardTo(global, chatId, threadId);
  const { fromChatId, messageIds } = forward ?? {};
  if (!fromChatId || !messageIds?.length) return undefined;

  const message = selectChatMessage(global, fromChatId, messageIds[0]);
  const sender = message && (selectForwardedSender(global, message) ?? selectSender(global, message));
  return {
    forward,
    message: messageIds.length === 1 ? message : undefined,
    sender: sender ?? selectPeer(global, fromChatId),
  };
}

export default memo(
  withGlobal<OwnProps>((global, props): StateProps => {
    const { chatId, threadId, messageListType, isEditing } = props;
    const isCurrentUserPremium = selectIsCurrentUserPremium(global);
    // A stored reply or forward is left out here, because clear would otherwise end that one
    // instead of the editing.
    if (isEditing) {
      const message = selectEditingMessage(global, chatId, threadId, messageListType);
      return { message, sender: message && selectSender(global, message), isCurrentUserPremium };
    }
    return { ...(selectReply(global, props) ?? selectForward(global, props)), isCurrentUserPremium };
  })(ComposerEmbeddedMessage),
);
