/*
 * Finds the message that a reply points to and hands it to the embedded view, together with its
 * author and translation. The connected part only reads the global state, and the component
 * requests the message if it's missing. Until it's there, the author comes from what the reply
 * itself names, and the text from the attached media or a notice.
 */
import { useLoadMissingMessage } from '../../../../app/hooks/useLoadMissingMessage';
import Vexel, { memo, type ObserveFn, useTranslateFunction } from '../../../../framework';
import { withGlobal } from '../../../../global';
import { buildMessageSummary, isNonBotServiceUserId } from '../../../../global/helpers';
import {
  selectChat,
  selectChatMessage,
  selectForwardedSender,
  selectPeer,
  selectSender,
  selectTranslatedText,
} from '../../../../global/selectors';
import type { GlobalState } from '../../../../global/types';
import type { AppChat, AppFormattedText, AppMessage, AppMessageReplyInfo, AppPeer } from '../../../../shared/types';
import EmbeddedMessage from '../../../common/embedded/EmbeddedMessage';
import { getIsReplyPrivate } from '../useInnerHandlers';

type OwnProps = {
  /** The message that answers another one. */
  message: AppMessage;
  isProtected?: boolean;
  /** Uses the colours of the bubble instead of those of the quoted author. */
  noUserColors?: boolean;
  observeIntersectionForLoading?: ObserveFn;
  observeIntersectionForPlaying?: ObserveFn;
  onClick?: () => void;
};

type StateProps = {
  /**
   * Missing as long as the answered message isn't loaded, and also if the reply has no message id.
   */
  replyMessage?: AppMessage;
  sender?: AppPeer;
  forwardSender?: AppPeer;
  /**
   * Only set if the reply names a peer of its own, not if it relies on the chat of the message.
   */
  senderChat?: AppChat;
  /** Set if the user reads the answered message in a translation. */
  translatedText?: AppFormattedText;
};

/** Shows the message that another one answers. */
const MessageReply = ({
  message,
  replyMessage,
  sender,
  forwardSender,
  senderChat,
  ...embeddedProps
}: OwnProps & StateProps) => {
  const { id, chatId } = message;
  // The component expects a reply of the type 'message'. The connected part returns no props for
  // other types, but the component still renders.
  const replyInfo = message.replyInfo as AppMessageReplyInfo;
  // A reply without a peer refers to the chat that it was sent in.
  const { replyToMsgId, replyToPeerId = chatId, isQuote } = replyInfo;
  const translate = useTranslateFunction();
  const isPrivate = getIsReplyPrivate(chatId, replyInfo);
  // A quote contains the text, so the answered message isn't needed.
  useLoadMissingMessage(replyToPeerId, replyToMsgId, replyMessage, id, isQuote || isPrivate);

  // Used only while the answered message is missing. Attached media comes before the private
  // notice, and without either the embedded view gets no custom text.
  function describeUnseen() {
    // The summary needs a message, so a copy of the answering one is given the content of the
    // answered one.
    if (replyInfo.replyMedia)
      return buildMessageSummary(translate, { ...message, content: replyInfo.replyMedia }, true);
    return isPrivate ? translate('ReplyPrivate') : undefined;
  }

  return (
    <EmbeddedMessage
      {...embeddedProps}
      message={replyMessage}
      replyInfo={replyInfo}
      sender={sender}
      forwardSender={forwardSender}
      senderChat={senderChat}
      customText={replyMessage ? undefined : describeUnseen()}
    />
  );
};

export default memo(
  withGlobal<OwnProps>((global, { message }): StateProps => {
    const { chatId, replyInfo } = message;
    if (replyInfo?.type !== 'message') return {};

    const { replyToMsgId, replyToPeerId } = replyInfo;
    const replyMessage = replyToMsgId ? selectChatMessage(global, replyToPeerId ?? chatId, replyToMsgId) : undefined;
    // Once the message is loaded, its own sender replaces the one that the reply names.
    return {
      replyMessage,
      sender: replyMessage ? selectSender(global, replyMessage) : selectNamedSender(global, message, replyInfo),
      forwardSender: replyMessage && selectForwardedSender(global, replyMessage),
      senderChat: replyToPeerId ? selectChat(global, replyToPeerId) : undefined,
      translatedText: replyMessage && selectTranslatedText(global, replyMessage),
    };
  })(MessageReply),
);

/** Returns the author of an answered message that isn't loaded, if the reply names them. */
function selectNamedSender(
  global: GlobalState,
  { chatId, forwardInfo }: AppMessage,
  { replyFrom }: AppMessageReplyInfo,
) {
  if (isNonBotServiceUserId(chatId)) return undefined;
  // The first id that is set decides. If its peer isn't known, the later ones aren't tried, and
  // there is no sender.
  const senderId = forwardInfo?.senderUserId ?? replyFrom?.senderUserId ?? replyFrom?.fromChatId;
  return senderId ? selectPeer(global, senderId) : undefined;
}
