import Vexel, { useMemo, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import type { AppMessage } from '../../../shared/types';
import MessageSummary from '../../common/formattedText/MessageSummary';
import MessageText from '../../common/formattedText/MessageText';
import type { MessageEntryProps } from '../messageList/entryProps';
import type { MessageLook } from './messageLook';
import type { MessageState } from './messageState';

type OwnProps = MessageEntryProps &
  MessageState & {
    look: MessageLook;
    /** What stands above the content. */
    children?: VexelNode;
    /** Ends the text. */
    meta?: VexelNode;
    onDoubleClick?: (event: MouseEvent) => void;
  };

/** What a message tells: its media first, then its text. */
const MessageContent = ({ look, children, meta, onDoubleClick, ...props }: OwnProps) => {
  const { message, isProtected, focusedQuote, observeIntersectionForLoading, observeIntersectionForPlaying } = props;
  const { hasText, emojiSize, isForwarded, isCustomShape } = look;

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: only keeps a double click on a word from answering the message
    <div className={joinClassNames('content-inner', isForwarded && 'forwarded-message')} onDoubleClick={onDoubleClick}>
      {children}
      {hasOtherContent(message) && <ContentSummary message={message} />}
      {hasText && (
        <div
          className="text-content clearfix"
          style={emojiSize ? `--emoji-only-size: ${emojiSize}px` : undefined}
          dir="auto"
        >
          <MessageText
            messageOrStory={message}
            emojiSize={emojiSize}
            focusedQuote={focusedQuote}
            isProtected={isProtected}
            observeIntersectionForLoading={observeIntersectionForLoading}
            observeIntersectionForPlaying={observeIntersectionForPlaying}
            withTranslucentThumbs={isCustomShape}
          />
          {meta}
        </div>
      )}
    </div>
  );
};

/** Tells in words what cannot be shown. The message's own text stands below it. */
const ContentSummary = ({ message }: { message: AppMessage }) => {
  const wordless = useMemo(
    () => ({ ...message, content: { ...message.content, text: undefined }, groupedId: undefined }),
    [message],
  );
  return (
    <div className="content-summary" dir="auto">
      <MessageSummary message={wordless} />
    </div>
  );
};

function hasOtherContent({ content: { text, webPage, ...others } }: AppMessage) {
  return Object.values(others).some(Boolean);
}

export default MessageContent;
