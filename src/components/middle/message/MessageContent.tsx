import Vexel, { useMemo, type VexelNode } from '../../../framework';
import { getMessageSingleCustomEmoji, getMessageSingleRegularEmoji } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import type { AppMessage } from '../../../shared/types';
import ActionMessageText from '../../common/formattedText/ActionMessageText';
import MessageSummary from '../../common/formattedText/MessageSummary';
import MessageText from '../../common/formattedText/MessageText';
import Photo from '../../common/media/Photo';
import Video from '../../common/media/Video';
import WebPage from '../../common/media/WebPage';
import type { MessageEntryProps } from '../messageList/entryProps';
import AnimatedEmoji from './AnimatedEmoji';
import Album from './content/album/Album';
import type { AlbumLayout } from './content/album/albumLayout';
import Document from './content/document/Document';
import type { MessageLook } from './messageLook';
import type { MessageState } from './messageState';
import MessageReply from './reply/MessageReply';

type OwnProps = MessageEntryProps &
  MessageState & {
    look: MessageLook;
    /** What stands above the content. */
    children?: VexelNode;
    /** Ends the text. */
    meta?: VexelNode;
    /** In px, of a picture that is narrower than the bubble. */
    contentWidth?: number;
    albumLayout?: AlbumLayout;
    onReplyClick?: () => void;
    onCancelUpload: (message: AppMessage) => void;
    onDoubleClick?: (event: MouseEvent) => void;
  };

/** What a message tells: its media first, then its text. */
const MessageContent = ({ look, children, meta, contentWidth, onCancelUpload, onDoubleClick, ...props }: OwnProps) => {
  const { message, isProtected, observeIntersectionForLoading, observeIntersectionForPlaying } = props;
  const { hasText, hasPicture, emojiSize, isForwarded, isCustomShape, shownAlbum } = look;
  const observers = { observeIntersectionForLoading, observeIntersectionForPlaying };
  const hasCustomAppendix = look.hasAppendix && !hasText && !isForwarded;

  function renderPicture() {
    if (shownAlbum) {
      return (
        <Album
          {...observers}
          album={shownAlbum}
          albumLayout={props.albumLayout!}
          isOwn={message.isOutgoing}
          isProtected={isProtected}
          hasCustomAppendix={hasCustomAppendix}
        />
      );
    }

    const pictureProps = {
      message,
      observeIntersectionForLoading,
      noAvatars: props.noAvatars,
      canAutoLoad: props.canAutoLoadMedia,
      uploadProgress: props.uploadProgress,
      isDownloading: props.isDownloading,
      forcedWidth: contentWidth,
      asForwarded: isForwarded,
      isProtected,
      onCancelUpload,
    };
    return message.content.photo ? (
      <Photo
        {...pictureProps}
        isSelected={props.isSelected}
        theme={props.theme}
        shouldAffectAppendix={hasCustomAppendix}
      />
    ) : (
      <Video
        {...pictureProps}
        canAutoPlay={props.canAutoPlayMedia}
        observeIntersectionForPlaying={observeIntersectionForPlaying}
      />
    );
  }

  function renderOtherContent() {
    const { text, webPage, ...others } = message.content;
    if (!Object.values(others).some(Boolean)) return undefined;

    if (others.document ?? others.audio) {
      return (
        <div className="content-file">
          <Document
            message={message}
            observeIntersection={observeIntersectionForLoading}
            canAutoLoad={props.canAutoLoadMedia}
            uploadProgress={props.uploadProgress}
            isDownloading={props.isDownloading}
            isProtected={isProtected}
            isSelectable={props.isInSelectMode && look.isInDocumentGroup}
            isSelected={props.isSelected}
            onCancelUpload={onCancelUpload}
          />
          {!hasText && meta}
        </div>
      );
    }

    return (
      <div className="content-summary" dir="auto">
        {others.action ? (
          <ActionMessageText message={message} {...observers} />
        ) : (
          <WordlessSummary message={message} {...observers} />
        )}
        {!hasText && meta}
      </div>
    );
  }

  return (
    <div className={joinClassNames('content-inner', isForwarded && 'forwarded-message')} onDoubleClick={onDoubleClick}>
      {children}
      {props.hasReply && (
        <MessageReply
          {...observers}
          message={message}
          isProtected={isProtected}
          noUserColors={message.isOutgoing && !isCustomShape}
          onClick={props.onReplyClick}
        />
      )}
      {hasPicture ? renderPicture() : renderOtherContent()}
      {props.hasAnimatedEmoji && (
        <AnimatedEmoji
          {...observers}
          emoji={getMessageSingleRegularEmoji(message)}
          documentId={getMessageSingleCustomEmoji(message)}
        />
      )}
      {hasText && !props.hasAnimatedEmoji && (
        <div
          className="text-content"
          style={emojiSize ? `--emoji-only-size: ${emojiSize}px` : undefined}
          dir="auto"
          inert={props.isInSelectMode}
        >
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
      {message.content.webPage && (
        <WebPage
          message={message}
          observeIntersection={observeIntersectionForLoading}
          noAvatars={props.noAvatars}
          canAutoLoad={props.canAutoLoadMedia}
          canAutoPlay={props.canAutoPlayMedia}
          isDownloading={props.isDownloading}
          asForwarded={isForwarded}
          isProtected={isProtected}
          theme={props.theme}
          backgroundEmojiId={props.sender?.color?.backgroundEmojiId}
        />
      )}
    </div>
  );
};

type Observers = Pick<MessageEntryProps, 'observeIntersectionForLoading' | 'observeIntersectionForPlaying'>;

/** Names what the message holds beside its text, which stands below. */
const WordlessSummary = ({ message, ...observers }: Observers & { message: AppMessage }) => {
  const wordless = useMemo(() => ({ ...message, content: { ...message.content, text: undefined } }), [message]);
  return <MessageSummary message={wordless} {...observers} />;
};

export default MessageContent;
