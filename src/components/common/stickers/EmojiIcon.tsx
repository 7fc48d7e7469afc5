/*
 * Shows one emoji in a square box that screen readers skip. The global state is searched for a
 * matching sticker; while there is none, the emoji is rendered as text in the same box, so the
 * layout keeps its size when the sticker arrives.
 */
import Vexel, { memo } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectAnimatedEmoji } from '../../../global/selectors';
import type { AppSticker } from '../../../shared/types';
import { renderText } from '../helpers/renderText';
import StickerIcon from './StickerIcon';
import './EmojiIcon.scss';

type OwnProps = { emoji: string; size: number };
type StateProps = { sticker?: AppSticker };

/** A large emoji. It's animated if the server has an animation for it. */
const EmojiIcon = ({ emoji, size, sticker }: OwnProps & StateProps) => (
  <div className="EmojiIcon" style={`width: ${size}px; height: ${size}px`} aria-hidden>
    {sticker ? <StickerIcon sticker={sticker} size={size} /> : renderText(emoji, ['hq_emoji'])}
  </div>
);

export default memo(
  withGlobal<OwnProps>((global, { emoji }): StateProps => ({ sticker: selectAnimatedEmoji(global, emoji) }))(EmojiIcon),
);
