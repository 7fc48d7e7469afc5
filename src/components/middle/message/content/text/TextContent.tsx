/*
 * Wraps the formatted text together with the meta element that is passed in. During a translation,
 * the text is rendered a second time for the animation, hidden from screen readers and marked to
 * be left out of copied text. In select mode the whole block is inert, so links and spoilers
 * inside it don't react to clicks.
 */
import Vexel from '../../../../../framework';
import MessageText from '../../../../common/formattedText/MessageText';
import type { ContentProps } from '../contentKind';
import './TextContent.scss';

/**
 * If `emojiSize` is missing or 0, the style variable isn't set and the thumbnails aren't
 * translucent.
 */
type OwnProps = Pick<
  ContentProps,
  | 'message'
  | 'list'
  | 'isProtected'
  | 'isInSelectMode'
  | 'focusedQuote'
  | 'translatedText'
  | 'isTranslationPending'
  | 'meta'
  | 'onSpoilersOpen'
> & {
  /** The size of emoji without a bubble, in px. */
  emojiSize?: number;
};

/** The text of a message, or the caption of its media. */
const TextContent = ({
  message,
  list,
  isProtected,
  isInSelectMode,
  focusedQuote,
  translatedText,
  isTranslationPending,
  meta,
  emojiSize,
  onSpoilersOpen,
}: OwnProps) => (
  <div
    className="text-content"
    style={emojiSize ? `--emoji-only-size: ${emojiSize}px` : undefined}
    dir="auto"
    inert={isInSelectMode}
  >
    <MessageText
      messageOrStory={message}
      translatedText={translatedText}
      observeIntersectionForLoading={list.observeIntersectionForLoading}
      observeIntersectionForPlaying={list.observeIntersectionForPlaying}
      emojiSize={emojiSize}
      focusedQuote={focusedQuote}
      isProtected={isProtected}
      withTranslucentThumbs={Boolean(emojiSize)}
      onSpoilersOpen={onSpoilersOpen}
    />
    {isTranslationPending && (
      <div className="translation-animation" aria-hidden data-ignore-on-paste>
        <div className="text-loading">
          <MessageText messageOrStory={message} translatedText={translatedText} isForAnimation />
        </div>
      </div>
    )}
    {meta}
  </div>
);

export default TextContent;
