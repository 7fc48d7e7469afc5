/*
 * Shows a short form of a message: a title with names, a line of content and a small picture if
 * there is one. The component works out the picture and the press handling, while two plain
 * functions choose the title and the content from the same props. Either can work without the
 * message, using what the reply info holds. Presses are handled only if a click handler is given.
 */
import { useThumbnailDataUri } from '../../../app/hooks/useThumbnailDataUri';
import Vexel, {
  type ObserveFn,
  useImmediatePress,
  useIntersectionFlag,
  useMediaHashUrl,
  usePersistentRef,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import {
  getMessageMediaHash,
  getSenderTitle,
  hasMessageMediaSpoiler,
  isActionMessage,
  isChatChannel,
  isChatGroup,
  isPeerChat,
} from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import type { AppChat, AppFormattedText, AppMessage, AppMessageReplyInfo, AppPeer } from '../../../shared/types';
import { makePressKeyHandler } from '../../ui/helpers/pressKey';
import Icon from '../../ui/Icon';
import { getPeerColorClass } from '../avatar/peerColorClass';
import ActionMessageText from '../formattedText/ActionMessageText';
import MessageSummary from '../formattedText/MessageSummary';
import { renderTextWithEntities } from '../formattedText/renderTextWithEntities';
import { getPictogramDimensions } from '../helpers/mediaSizes';
import { renderText } from '../helpers/renderText';
import MediaSpoiler from '../media/MediaSpoiler';
import EmojiPatternBackground from './EmojiPatternBackground';
import './EmbeddedMessage.scss';

type OwnProps = {
  className?: string;
  /** Undefined if the message isn't loaded, or if the user has no access to it. */
  message?: AppMessage;
  replyInfo?: AppMessageReplyInfo;
  sender?: AppPeer;
  /** The chat of the message, if it's another one. */
  senderChat?: AppChat;
  /** The original author of a forwarded message. */
  forwardSender?: AppPeer;
  /** Shown instead of the name of the sender. */
  title?: string;
  /** Shown if the message itself is missing. */
  customText?: string;
  isProtected?: boolean;
  isInComposer?: boolean;
  /** Uses the colours of the element around it instead of those of the sender. */
  noUserColors?: boolean;
  /** Shown in place of the original text. */
  translatedText?: AppFormattedText;
  observeIntersectionForLoading?: ObserveFn;
  observeIntersectionForPlaying?: ObserveFn;
  onClick?: (event: MouseEvent | KeyboardEvent) => void;
};

/**
 * A non-breaking space keeps a line from collapsing when there is nothing to show in it.
 */
const EMPTY_LINE = '\u00A0';
const EMOJI_SIZE = 17;

/** Shows another message in two lines: one that is answered, quoted, edited or pinned. */
const EmbeddedMessage = (props: OwnProps) => {
  const { className, message, replyInfo, sender, noUserColors, isProtected, onClick } = props;
  const ref = usePersistentRef<HTMLDivElement>();
  const translate = useTranslateFunction();
  // Tells when the element comes into view, which holds back the download of the picture until
  // then.
  const isIntersecting = useIntersectionFlag(ref, props.observeIntersectionForLoading);
  const { handleClick, handleMouseDown } = useImmediatePress(onClick);

  // If the message is missing, the media in the reply info takes its place, wrapped so that it has
  // the `content` of a message.
  const source = message ?? (replyInfo?.replyMedia && { content: replyInfo.replyMedia });
  const thumbDataUri = useThumbnailDataUri(source);
  // The sharper picture is requested only for a loaded message that has a thumbnail. Until it's
  // there, or if just the reply info is known, the thumbnail is shown.
  const pictogramUrl = useMediaHashUrl(
    message && thumbDataUri && getMessageMediaHash(message, 'pictogram'),
    !isIntersecting,
  );
  const patternEmojiId = sender?.color?.backgroundEmojiId;

  function renderThumb() {
    const { width, height } = getPictogramDimensions();
    // `source` can't be undefined here, because this function is called only if a thumbnail was
    // found in it.
    const isCovered = hasMessageMediaSpoiler(source!);
    // Under a spoiler the image isn't rendered at all, and the spoiler receives the thumbnail
    // instead. A protected picture can't be dragged and has an element laid after it.
    return (
      <div className={joinClassNames('embedded-thumb', source!.content.video?.isRound && 'round')}>
        {!isCovered && (
          <img src={pictogramUrl ?? thumbDataUri} width={width} height={height} alt="" draggable={!isProtected} />
        )}
        <MediaSpoiler isVisible={isCovered} thumbDataUri={thumbDataUri} width={width} height={height} />
        {isProtected && <span className="protector" />}
      </div>
    );
  }

  // The role, the tab index and the handlers are added together, so an element without a click
  // handler can't be focused like a button. The quote icon depends on `isQuote`, but the class for
  // several lines depends on the quote's text.
  return (
    <div
      ref={ref}
      className={joinClassNames(
        'EmbeddedMessage',
        className,
        getPeerColorClass(sender, noUserColors, true),
        replyInfo?.isQuote && 'is-quote',
        thumbDataUri && 'with-thumb',
      )}
      dir={translate.isRtl ? 'rtl' : 'ltr'}
      {...(onClick && {
        role: 'button',
        tabIndex: 0,
        onClick: handleClick,
        onMouseDown: handleMouseDown,
        onKeyDown: makePressKeyHandler(onClick),
      })}
    >
      {patternEmojiId && (
        <EmojiPatternBackground emojiDocumentId={patternEmojiId} className="EmbeddedMessage--background-icons" />
      )}
      {thumbDataUri && renderThumb()}
      <div className="message-text">
        <div className="message-title" dir="auto">
          {renderTitle(translate, props)}
        </div>
        <p className={joinClassNames('embedded-text-wrapper', replyInfo?.quoteText && 'multiline')} dir="auto">
          {renderContent(props, Boolean(thumbDataUri))}
        </p>
      </div>
      {replyInfo?.isQuote && <Icon name="quote" className="embedded-quote-icon" />}
    </div>
  );
};

function renderContent(props: OwnProps, hasThumb: boolean): VexelNode {
  const { message, replyInfo, customText, isInComposer, translatedText } = props;
  const observers = {
    observeIntersectionForLoading: props.observeIntersectionForLoading,
    observeIntersectionForPlaying: props.observeIntersectionForPlaying,
  };

  // The quote comes first, since it applies whether or not the message is loaded, and also wins
  // over a translation.
  if (replyInfo?.quoteText) {
    return renderTextWithEntities({
      ...replyInfo.quoteText,
      ...observers,
      noLineBreaks: isInComposer,
      emojiSize: EMOJI_SIZE,
    });
  }
  if (!message) return customText ? renderText(customText) : EMPTY_LINE;
  // Service messages have their own text, and `isEmbedded` is passed so that the names in it don't
  // become links.
  if (isActionMessage(message)) {
    return (
      <span className="embedded-action-message">
        <ActionMessageText message={message} isEmbedded {...observers} />
      </span>
    );
  }

  // A picture already shows what kind of message it is, so the summary leaves out its emoji if
  // there is one.
  return (
    <MessageSummary
      message={message}
      noEmoji={hasThumb}
      translatedText={translatedText}
      emojiSize={EMOJI_SIZE}
      {...observers}
    />
  );
}

/** Returns the sender of the message, with its chat and original author. */
function renderTitle(translate: ReturnType<typeof useTranslateFunction>, props: OwnProps): VexelNode {
  const { title, message, replyInfo, sender, senderChat, forwardSender, isInComposer } = props;
  // A fixed title replaces the names and the icons alike.
  if (title) return renderText(title);

  const nameOf = (peer?: AppPeer) => peer && getSenderTitle(translate, peer);
  // The sender's own name wins, then the hidden name in the reply, then the one in the forwarded
  // message. The last two serve people whose account isn't known.
  const senderName = nameOf(sender) ?? replyInfo?.replyFrom?.hiddenUserName ?? message?.forwardInfo?.hiddenUserName;
  if (!senderName) return EMPTY_LINE;

  const forwardName = nameOf(forwardSender) ?? message?.forwardInfo?.hiddenUserName;
  // If the sender's name was itself taken from the forward info, both names are equal and it isn't
  // repeated. The ids are compared too, so two unknown peers don't count as a forward.
  const isForwarded = forwardName && forwardName !== senderName && forwardSender?.id !== sender?.id;
  const chatIcon = senderChat && getChatIcon(senderChat);
  // A channel that posts as itself has the same id as its chat. Its name then appears once, after
  // the icon, and the part for the sender is left out.
  const isFromChatItself = chatIcon && senderChat.id === sender?.id;

  // With Ada as sender, Book Club as chat and Grace as original author, this gives Ada, the group
  // icon, Book Club, the share icon and Grace. An author known just by a hidden name gets the
  // other forward icon.
  return (
    <>
      {!isFromChatItself && (
        <span className="embedded-sender">
          {renderText(isInComposer && replyInfo?.quoteText ? translate('ReplyToQuote', senderName) : senderName)}
        </span>
      )}
      {chatIcon && <Icon name={chatIcon} className="embedded-chat-icon" />}
      {chatIcon && renderText(nameOf(senderChat)!)}
      {isForwarded && <Icon name={forwardSender ? 'share-filled' : 'forward'} className="embedded-origin-icon" />}
      {isForwarded && renderText(forwardName)}
    </>
  );
}

/**
 * Returns undefined for users and private chats, and the title then leaves out the chat's name
 * along with the icon.
 */
function getChatIcon(peer: AppPeer) {
  if (!isPeerChat(peer)) return undefined;
  if (isChatChannel(peer)) return 'channel-filled';
  return isChatGroup(peer) ? 'group-filled' : undefined;
}

export default EmbeddedMessage;
