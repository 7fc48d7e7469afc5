/*
 * Shows a sticker and, on top of it, an optional effect that plays once per start.
 * `isEffectPlaying` is the state that the first sight, the clicks and the end of the animation
 * share. The effect file is requested only near the viewport, so the flag may be set before the
 * URL is there, and the animation appears when both are. A click leads to the sticker set,
 * directly or through a notification, unless it starts the effect.
 */
import Vexel, {
  CAN_PLAY_WEBM_VP9,
  useBooleanState,
  useDeferredEffect,
  useIntersectionFlag,
  useLayoutFlags,
  useMediaHashUrl,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../../../framework';
import { getActions, withGlobal } from '../../../../../global';
import { getMessageMediaHash, isMessageLocal } from '../../../../../global/helpers';
import { selectPerformanceSetting, selectShouldLoopStickers } from '../../../../../global/selectors';
import { joinClassNames } from '../../../../../shared/classNames';
import { makePressable } from '../../../../common/helpers/makePressable';
import { getStickerDisplaySize } from '../../../../common/helpers/mediaSizes';
import AnimatedSticker from '../../../../common/stickers/AnimatedSticker';
import StickerView from '../../../../common/stickers/StickerView';
import type { ContentProps } from '../contentKind';
import './Sticker.scss';

type StateProps = { shouldLoop: boolean; withEffect: boolean };

/** The width of the effect, relative to that of the sticker. */
const EFFECT_SCALE = 1.49;

/** A sticker, which has no bubble. Some stickers have an effect that is larger than themselves. */
const Sticker = ({ message, list, shouldLoop, withEffect }: ContentProps & StateProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const sticker = message.content.sticker!;
  const { id, emoji, stickerSetInfo, hasEffect, isVideo, isPreloadedGlobally } = sticker;
  // The effect is sized from this width too: a sticker 200 px wide gets an effect of 298 px.
  const { width, height } = getStickerDisplaySize(sticker, isMobile);

  const isNear = useIntersectionFlag(ref, list.observeIntersectionForLoading);
  const isInSight = useIntersectionFlag(ref, list.observeIntersectionForPlaying);
  // The second argument holds the request back while the sticker has no effect, effects are turned
  // off or the sticker is still far away.
  const effectUrl = useMediaHashUrl(`sticker${id}?size=f`, !hasEffect || !withEffect || !isNear);
  const [isEffectPlaying, playEffect, stopEffect] = useBooleanState();

  // The effect plays by itself when the user sees the sticker for the first time. After that, a click plays it.
  const hasGreetedRef = usePersistentRef(false);
  useDeferredEffect(() => {
    if (!hasEffect || !withEffect || !isInSight || hasGreetedRef.current) return;
    // Set before the check below, so the first sight counts even if nothing plays. An old message
    // doesn't start its effect when it is scrolled into view again.
    hasGreetedRef.current = true;
    const firstUnreadId = list.memoFirstUnreadIdRef.current;
    // With 50 as the first unread id, messages 50 and 60 play their effect, but 49 doesn't.
    // Without unread messages, only a local message does.
    if (isMessageLocal(message) || (firstUnreadId && message.id >= firstUnreadId)) playEffect();
  }, [hasEffect, withEffect, isInSight]);

  const openSet = useStableCallback(() => getActions().openStickerSet({ stickerSetInfo }));
  const handleEffectClick = useStableCallback(() => {
    // A click during the effect, or with effects turned off, falls through to the notification,
    // which offers to open the set.
    if (withEffect && !isEffectPlaying) {
      playEffect();
      return;
    }
    getActions().showNotification({
      message: translate('PremiumStickerTooltip'),
      action: { action: 'openStickerSet', payload: { stickerSetInfo } },
      actionText: translate('ViewAction'),
    });
  });

  // This is checked before `hasEffect` below, so a sticker without a set can't be pressed at all,
  // not even to replay its effect.
  const isSetMissing = 'isMissing' in stickerSetInfo;
  // Browsers that can't play VP9 in WebM get the hash of the smaller target for video stickers.
  const target = isVideo && !CAN_PLAY_WEBM_VP9 ? 'pictogram' : 'inline';
  // The result of `makePressable` is spread last, so a `role` in it would replace `img`.
  const accessibility = {
    role: 'img',
    'aria-label': `${emoji ?? ''} ${translate('AttachSticker')}`,
    ...makePressable(isSetMissing ? undefined : hasEffect ? handleEffectClick : openSet),
  };
  return (
    <div
      ref={ref}
      className={joinClassNames(
        'Sticker media-inner',
        isSetMissing && 'inactive',
        hasEffect && !message.isOutgoing && 'reversed',
        isEffectPlaying && 'with-effect',
      )}
      style={`width: ${width}px; height: ${height}px`}
      {...accessibility}
    >
      <StickerView
        containerRef={ref}
        sticker={sticker}
        fullMediaHash={isPreloadedGlobally ? undefined : getMessageMediaHash(message, target)}
        fullMediaClassName="full-media"
        size={width}
        shouldLoop={shouldLoop}
        observeIntersectionForLoading={list.observeIntersectionForLoading}
        observeIntersectionForPlaying={list.observeIntersectionForPlaying}
        withSharedAnimation
      />
      {isEffectPlaying && effectUrl && (
        <AnimatedSticker
          className="effect-sticker"
          vxsUrl={effectUrl}
          size={Math.round(width * EFFECT_SCALE)}
          play
          noLoop
          isLowPriority
          onEnded={stopEffect}
        />
      )}
    </div>
  );
};

export default withGlobal<ContentProps>(
  (global): StateProps => ({
    shouldLoop: selectShouldLoopStickers(global),
    withEffect: selectPerformanceSetting(global, 'stickerEffects'),
  }),
)(Sticker);
