import Vexel from '../../../../../framework';
import MessageText from '../../../../common/formattedText/MessageText';
import type { ContentProps } from '../contentKind';

type OwnProps = Pick<ContentProps, 'message' | 'list' | 'isProtected' | 'isInSelectMode' | 'focusedQuote' | 'meta'> & {
  /** In px, of emoji that have no bubble around them. */
  emojiSize?: number;
};

/** The text of a message, or what stands below its media. */
const TextContent = ({ message, list, isProtected, isInSelectMode, focusedQuote, meta, emojiSize }: OwnProps) => (
  <div
    className="text-content"
    style={emojiSize ? `--emoji-only-size: ${emojiSize}px` : undefined}
    dir="auto"
    inert={isInSelectMode}
  >
    <MessageText
      messageOrStory={message}
      observeIntersectionForLoading={list.observeIntersectionForLoading}
      observeIntersectionForPlaying={list.observeIntersectionForPlaying}
      emojiSize={emojiSize}
      focusedQuote={focusedQuote}
      isProtected={isProtected}
      withTranslucentThumbs={Boolean(emojiSize)}
    />
    {meta}
  </div>
);

export default TextContent;
