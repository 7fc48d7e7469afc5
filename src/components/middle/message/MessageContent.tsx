import Vexel, { useMemo, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import type { AppMessage } from '../../../shared/types';
import MessageSummary from '../../common/formattedText/MessageSummary';
import MessageText from '../../common/formattedText/MessageText';
import type { MessageEntryProps } from '../messageList/entryProps';
import ActionMessageText from './ActionMessageText';
import Photo from './media/Photo';
import Video from './media/Video';
import type { MessageLook } from './messageLook';
import type { MessageState } from './messageState';

type OwnProps = MessageEntryProps &
  MessageState & {
    look: MessageLook;
    /** What stands above the content. */
    children?: VexelNode;
    /** Ends the text. */
    meta?: VexelNode;
    /** In px, of a picture that is narrower than the bubble. */
    contentWidth?: number;
    onCancelUpload: (message: AppMessage) => void;
    onDoubleClick?: (event: MouseEvent) => void;
  };

/** What a message tells: its media first, then its text. */
const MessageContent = ({ look, children, meta, contentWidth, onCancelUpload, onDoubleClick, ...props }: OwnProps) => {
  const { message, isProtected, observeIntersectionForLoading, observeIntersectionForPlaying } = props;
  const { hasText, hasPicture, emojiSize, isForwarded, isCustomShape } = look;
  const observers = { observeIntersectionForLoading, observeIntersectionForPlaying };

  function renderPicture(pictured: AppMessage) {
    const pictureProps = {
      message: pictured,
      observeIntersectionForLoading,
      noAvatars: props.noAvatars,
      canAutoLoad: props.canAutoLoadMedia,
      uploadProgress: props.uploadProgress,
      forcedWidth: contentWidth,
      asForwarded: isForwarded,
      isProtected,
      onCancelUpload,
    };
    return pictured.content.photo ? (
      <Photo
        {...pictureProps}
        theme={props.theme}
        shouldAffectAppendix={look.hasAppendix && !hasText && !isForwarded}
      />
    ) : (
      <Video
        {...pictureProps}
        canAutoPlay={props.canAutoPlayMedia}
        observeIntersectionForPlaying={observeIntersectionForPlaying}
      />
    );
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: only keeps a double click on a word from answering the message
    <div className={joinClassNames('content-inner', isForwarded && 'forwarded-message')} onDoubleClick={onDoubleClick}>
      {children}
      {hasPicture
        ? (look.shownAlbum?.messages ?? [message]).map(renderPicture)
        : renderOtherContent(message, observers)}
      {hasText && (
        <div className="text-content" style={emojiSize ? `--emoji-only-size: ${emojiSize}px` : undefined} dir="auto">
          <MessageText
            {...observers}
            messageOrStory={message}
            emojiSize={emojiSize}
            focusedQuote={props.focusedQuote}
            isProtected={isProtected}
            withTranslucentThumbs={isCustomShape}
          />
          {meta}
        </div>
      )}
    </div>
  );
};

type Observers = Pick<MessageEntryProps, 'observeIntersectionForLoading' | 'observeIntersectionForPlaying'>;

function renderOtherContent(message: AppMessage, observers: Observers) {
  const { text, webPage, ...others } = message.content;
  if (!Object.values(others).some(Boolean)) return undefined;

  return (
    <div className="content-summary" dir="auto">
      {others.action ? (
        <ActionMessageText message={message} {...observers} />
      ) : (
        <WordlessSummary message={message} {...observers} />
      )}
    </div>
  );
}

/** Names what the message holds beside its text, which stands below. */
const WordlessSummary = ({ message, ...observers }: Observers & { message: AppMessage }) => {
  const wordless = useMemo(() => ({ ...message, content: { ...message.content, text: undefined } }), [message]);
  return <MessageSummary message={wordless} {...observers} />;
};

export default MessageContent;
