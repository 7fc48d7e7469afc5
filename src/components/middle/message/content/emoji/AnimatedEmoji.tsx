/*
 * Shows one large emoji that can be pressed for a sound and an effect. The selector finds the
 * sticker, the sound, the effect and a waiting interaction of the partner.
 * `useAnimatedEmojiInteraction` turns these into a size, a style and a click handler. A custom
 * emoji is then drawn from its id, and a usual one from its sticker.
 */
import Vexel, { memo, type ObserveFn, usePersistentRef } from '../../../../../framework';
import { withGlobal } from '../../../../../global';
import {
  selectAnimatedEmoji,
  selectAnimatedEmojiEffect,
  selectAnimatedEmojiSound,
  selectPerformanceSetting,
  selectShouldLoopStickers,
  selectTabRecord,
} from '../../../../../global/selectors';
import { joinClassNames } from '../../../../../shared/classNames';
import { isUserId } from '../../../../../shared/peerIds';
import type { AppMessage, AppSticker } from '../../../../../shared/types';
import CustomEmojiView from '../../../../common/customEmoji/CustomEmojiView';
import { makePressable } from '../../../../common/helpers/makePressable';
import { SQUARE_STICKER_ID } from '../../../../common/helpers/mediaSizes';
import StickerView from '../../../../common/stickers/StickerView';
import { useAnimatedEmojiInteraction } from './useAnimatedEmojiInteraction';

type OwnProps = {
  message: AppMessage;
  /** Only one of the two is set: a usual emoji that has an animation, or the id of a custom emoji. */
  emoji?: string;
  documentId?: string;
  observeIntersectionForLoading?: ObserveFn;
  observeIntersectionForPlaying?: ObserveFn;
};

type StateProps = {
  /**
   * For a usual emoji, nothing is drawn inside the element until this is set. A custom emoji is
   * drawn without it.
   */
  sticker?: AppSticker;
  soundId?: string;
  effectEmoji?: string;
  /**
   * The id of an active interaction with this message that has no `startSize` yet. A new id makes
   * the hook answer it.
   */
  partnerInteractionId?: number;
  shouldLoop: boolean;
};

/** A single animated emoji that is the whole message. */
const AnimatedEmoji = ({
  message,
  documentId,
  sticker,
  soundId,
  effectEmoji,
  partnerInteractionId,
  shouldLoop,
  ...observers
}: OwnProps & StateProps) => {
  // Shared by the hook, which measures where the effect starts, and by `StickerView` as its
  // container.
  const ref = usePersistentRef<HTMLDivElement>();
  const { size, style, handleClick } = useAnimatedEmojiInteraction({
    ref,
    message,
    soundId,
    effectEmoji,
    partnerInteractionId,
  });

  // `handleClick` is undefined if the emoji has neither a sound nor an effect.
  const pressProps = { 'aria-label': message.content.text?.text, ...makePressable(handleClick) };

  return (
    <div
      ref={ref}
      className={joinClassNames('AnimatedEmoji media-inner', sticker?.id === SQUARE_STICKER_ID && 'like-sticker-thumb')}
      style={style}
      {...pressProps}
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
  withGlobal<OwnProps>((global, { message, emoji, documentId }): StateProps => {
    const sticker = documentId ? global.customEmojis.byId[documentId] : selectAnimatedEmoji(global, emoji!);
    // A custom emoji borrows the sound and the effect of the usual emoji that its sticker stands
    // for. Until the sticker is known, it has neither.
    const soundEmoji = emoji ?? sticker?.emoji;
    const { activeEmojiInteractions } = selectTabRecord(global);
    // Effects need a chat with a single user and the performance setting. Otherwise `effectEmoji`
    // stays undefined, so a press plays just the sound, and no taps are sent.
    const withEffects = isUserId(message.chatId) && selectPerformanceSetting(global, 'stickerEffects');
    return {
      sticker,
      effectEmoji: withEffects && soundEmoji && selectAnimatedEmojiEffect(global, soundEmoji) ? soundEmoji : undefined,
      partnerInteractionId: activeEmojiInteractions?.find(
        ({ messageId, startSize }) => messageId === message.id && startSize === undefined,
      )?.id,
      soundId: soundEmoji && selectAnimatedEmojiSound(global, soundEmoji),
      shouldLoop: selectShouldLoopStickers(global),
    };
  })(AnimatedEmoji),
);
