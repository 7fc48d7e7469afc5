import Vexel, { memo, type ObserveFn, usePersistentRef } from '../../../../../framework';
import { withGlobal } from '../../../../../global';
import {
  selectAnimatedEmoji,
  selectAnimatedEmojiSound,
  selectShouldLoopStickers,
} from '../../../../../global/selectors';
import { joinClassNames } from '../../../../../shared/classNames';
import type { AppSticker } from '../../../../../shared/types';
import CustomEmojiView from '../../../../common/customEmoji/CustomEmojiView';
import { makePressable } from '../../../../common/helpers/makePressable';
import { SQUARE_STICKER_ID } from '../../../../common/helpers/mediaSizes';
import StickerView from '../../../../common/stickers/StickerView';
import { useAnimatedEmojiInteraction } from './useAnimatedEmojiInteraction';

type OwnProps = {
  /** One of the two: a usual emoji that has an animation, or one that somebody has drawn. */
  emoji?: string;
  documentId?: string;
  observeIntersectionForLoading?: ObserveFn;
  observeIntersectionForPlaying?: ObserveFn;
};

type StateProps = { sticker?: AppSticker; soundId?: string; shouldLoop: boolean };

/** The emoji of a message that has nothing else. */
const AnimatedEmoji = ({ documentId, sticker, soundId, shouldLoop, ...observers }: OwnProps & StateProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const { size, style, handleClick } = useAnimatedEmojiInteraction(soundId);

  return (
    <div
      ref={ref}
      className={joinClassNames('AnimatedEmoji media-inner', sticker?.id === SQUARE_STICKER_ID && 'like-sticker-thumb')}
      style={style}
      {...makePressable(handleClick)}
    >
      {documentId ? (
        <CustomEmojiView documentId={documentId} size={size} isBig {...observers} />
      ) : (
        sticker && (
          <StickerView containerRef={ref} sticker={sticker} size={size} shouldLoop={shouldLoop} {...observers} />
        )
      )}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { emoji, documentId }): StateProps => {
    const sticker = documentId ? global.customEmojis.byId[documentId] : selectAnimatedEmoji(global, emoji!);
    const soundEmoji = emoji ?? sticker?.emoji;
    return {
      sticker,
      soundId: soundEmoji && selectAnimatedEmojiSound(global, soundEmoji),
      shouldLoop: selectShouldLoopStickers(global),
    };
  })(AnimatedEmoji),
);
