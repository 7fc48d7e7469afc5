/*
 * Chooses between two ways to show a message of only emoji. A single one that can be animated goes
 * to `AnimatedEmoji`, and the rest is shown as text in a size that depends on the count.
 */
import Vexel from '../../../../../framework';
import { withGlobal } from '../../../../../global';
import { getMessageSingleCustomEmoji, getMessageSingleRegularEmoji } from '../../../../../global/helpers';
import { selectAnimatedEmoji } from '../../../../../global/selectors';
import { getEmojiOnlySize } from '../../../../../text/emoji/getEmojiOnlySize';
import type { ContentProps } from '../contentKind';
import TextContent from '../text/TextContent';
import AnimatedEmoji from './AnimatedEmoji';
import './EmojiContent.scss';

type StateProps = {
  /** The text is a single emoji with an animation. */
  isAnimated: boolean;
};

/** A text of only emoji. The fewer there are, the larger they are. */
const EmojiContent = ({ isAnimated, ...props }: ContentProps & StateProps) => {
  const { message, list } = props;
  // `emojiOnlyCount` must be set, so this component is meant for messages whose text has been
  // counted as emoji only.
  if (!isAnimated) return <TextContent {...props} emojiSize={getEmojiOnlySize(message.emojiOnlyCount!)} />;
  return (
    <AnimatedEmoji
      message={message}
      emoji={getMessageSingleRegularEmoji(message)}
      documentId={getMessageSingleCustomEmoji(message)}
      observeIntersectionForLoading={list.observeIntersectionForLoading}
      observeIntersectionForPlaying={list.observeIntersectionForPlaying}
    />
  );
};

export default withGlobal<ContentProps>((global, { message }): StateProps => {
  // A usual emoji needs an animation in the global state, while a single custom emoji counts as
  // animated by its id alone.
  const emoji = getMessageSingleRegularEmoji(message);
  return { isAnimated: Boolean(emoji ? selectAnimatedEmoji(global, emoji) : getMessageSingleCustomEmoji(message)) };
})(EmojiContent);
