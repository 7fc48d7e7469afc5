import Vexel, { type VexelNode } from '../../../framework';
import { getStoryReplyInfo } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import type { MessageEntryProps } from '../messageList/entryProps';
import TopicChip from './buttons/TopicChip';
import type { ContentProps } from './content/contentKind';
import TextContent from './content/text/TextContent';
import type { MessageLook } from './messageLook';
import type { MessageState } from './messageState';
import MessageReply from './reply/MessageReply';
import StoryReply from './reply/StoryReply';
import type { TranslatedText } from './translation/useTranslatedText';

type OwnProps = MessageEntryProps &
  MessageState &
  TranslatedText & {
    look: MessageLook;
    /** Shown above the content. */
    children?: VexelNode;
    /** The time and status of the message, shown at the end of the text, or of the content if there is no text. */
    meta?: VexelNode;
    /** The width of the picture in px. Only set if the bubble is wider. */
    contentWidth?: number;
    onReplyClick?: () => void;
    onDoubleClick?: (event: MouseEvent) => void;
    onSpoilersOpen: () => void;
  };

/** The content of a message: its media and its text, below the message that it answers. */
const MessageContent = ({ look, children, meta, onReplyClick, onDoubleClick, ...props }: OwnProps) => {
  const { message, list } = props;
  const { kind, hasText, isForwarded, isProtected } = look;

  const contentProps: ContentProps = {
    message,
    album: look.shownAlbum,
    list,
    isForwarded,
    isProtected,
    isInSelectMode: props.isInSelectMode,
    isSelected: props.isSelected,
    hasCustomAppendix: look.hasAppendix && !hasText && !isForwarded,
    contentWidth: props.contentWidth,
    focusedQuote: props.focusedQuote,
    translatedText: props.translatedText,
    isTranslationPending: props.isPending,
    meta: hasText ? undefined : meta,
    onSpoilersOpen: props.onSpoilersOpen,
  };
  const storyReplyInfo = getStoryReplyInfo(message);
  const replyProps = {
    observeIntersectionForLoading: list.observeIntersectionForLoading,
    isProtected,
    noUserColors: message.isOutgoing && !look.isCustomShape,
  };
  const content = kind && <kind.Component {...contentProps} />;

  return (
    <div className={joinClassNames('content-inner', isForwarded && 'forwarded-message')} onDoubleClick={onDoubleClick}>
      {children}
      {look.hasTopicChip && <TopicChip message={message} />}
      {props.hasReply && (
        <MessageReply
          message={message}
          observeIntersectionForPlaying={list.observeIntersectionForPlaying}
          onClick={onReplyClick}
          {...replyProps}
        />
      )}
      {storyReplyInfo && <StoryReply replyInfo={storyReplyInfo} {...replyProps} />}
      {!kind?.isBelowText && content}
      {hasText && !kind?.withText && <TextContent {...contentProps} meta={meta} />}
      {kind?.isBelowText && content}
    </div>
  );
};

export default MessageContent;
