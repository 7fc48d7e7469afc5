import { useThumbnailDataUri } from '../../../app/hooks/useThumbnailDataUri';
import Vexel, {
  CAN_PLAY_WEBM_VP9,
  type ElementEvent,
  isHeavyAnimationRunning,
  memo,
  type ObserveFn,
  PLATFORM_IS_ANDROID,
  type Ref,
  useHeavyAnimationCallbacks,
  useInstanceUniqueId,
  useIntersectionFlag,
  useMediaHashUrl,
  useOpenClassNames,
  usePersistentRef,
  usePixelRatio,
  useRelativePosition,
  useStableCallback,
  useState,
  useSvgColorFilter,
} from '../../../framework';
import { getGlobal } from '../../../global';
import { getStickerMediaHash } from '../../../global/helpers/mediaHash';
import { selectIsDefaultEmojiStatusPack } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import type { AppSticker } from '../../../shared/types';
import OptimizedVideo from '../../ui/OptimizedVideo';
import AnimatedSticker from './AnimatedSticker';
import './StickerView.scss';

type OwnProps = {
  /** The element around the sticker. It sets the size, and its visibility decides what is loaded and played. */
  containerRef: Ref<HTMLElement | undefined>;
  sticker: AppSticker;
  thumbClassName?: string;
  fullMediaClassName?: string;
  /** The hash of another media file that is shown instead of the sticker. */
  fullMediaHash?: string;
  /** The sticker is as small as an emoji or a cell of a picker. */
  isSmall?: boolean;
  /** In px. */
  size?: number;
  /** Fills the shape of the sticker with this colour. */
  customColor?: string;
  /** If it's set, a video plays only once each time that it's started. */
  loopLimit?: number;
  shouldLoop?: boolean;
  shouldPreloadPreview?: boolean;
  forceAlways?: boolean;
  forceOnHeavyAnimation?: boolean;
  observeIntersectionForLoading?: ObserveFn;
  observeIntersectionForPlaying?: ObserveFn;
  noLoad?: boolean;
  noPlay?: boolean;
  /** Lets all views of this sticker with the same size and colour share one player. */
  withSharedAnimation?: boolean;
  /** Keeps the preview visible while the animation fades in on a shared canvas. */
  withTranslucentThumb?: boolean;
  /** The canvas on which animations are drawn at the position of the container, instead of on their own canvas. */
  sharedCanvasRef?: Ref<HTMLCanvasElement | undefined>;
  onVideoEnded?: (event: ElementEvent<HTMLVideoElement>) => void;
  onAnimatedStickerLoop?: () => void;
};

const DEFAULT_SIZE = 24;

/** Shows a sticker of any type, with an outline or a small preview until it has loaded. */
const StickerView = ({
  containerRef,
  sticker,
  thumbClassName,
  fullMediaClassName,
  fullMediaHash,
  isSmall,
  size = DEFAULT_SIZE,
  customColor,
  loopLimit,
  shouldLoop = false,
  shouldPreloadPreview,
  forceAlways,
  forceOnHeavyAnimation,
  observeIntersectionForLoading,
  observeIntersectionForPlaying,
  noLoad,
  noPlay,
  withSharedAnimation,
  withTranslucentThumb,
  sharedCanvasRef,
  onVideoEnded,
  onAnimatedStickerLoop,
}: OwnProps) => {
  const { id, isLottie, isVideo, stickerSetInfo, emoji } = sticker;
  const [isVideoBroken, setIsVideoBroken] = useState(!CAN_PLAY_WEBM_VP9);
  const isPlayedVideo = isVideo && !isVideoBroken;
  const isStatic = !isLottie && !isPlayedVideo;

  const isNear = useIntersectionFlag(containerRef, observeIntersectionForLoading);
  const isInSight = useIntersectionFlag(containerRef, observeIntersectionForPlaying) && isNear;
  const canLoad = isNear && !noLoad;
  const canPlay = isInSight && !noPlay;

  const previewHash = getStickerMediaHash(id);
  const previewUrl = useMediaHashUrl(previewHash, !canLoad || !(noPlay || shouldPreloadPreview));
  const outline = useThumbnailDataUri(sticker);
  const thumbUrl = customColor ? outline : previewUrl || outline;

  const isPreviewEnough = isStatic && (isVideo || isSmall);
  const mediaUrl = useMediaHashUrl(fullMediaHash ?? (isPreviewEnough ? previewHash : `sticker${id}`), !canLoad);

  const [isPlayerReady, setIsPlayerReady] = useState(Boolean(isLottie && mediaUrl && !previewUrl));
  const markReady = useStableCallback(() => setIsPlayerReady(true));
  const shouldRenderMedia = useCalmStart();
  const isMediaReady = Boolean(shouldRenderMedia && mediaUrl && (isStatic || isPlayerReady));

  const thumbTransition = useOpenClassNames(thumbUrl && !isMediaReady);
  const mediaTransition = useOpenClassNames(isMediaReady);

  const noCanvasRef = usePersistentRef<HTMLCanvasElement>();
  const sharedCanvasCoords = useRelativePosition(containerRef, sharedCanvasRef ?? noCanvasRef);
  const colorFilter = useSvgColorFilter(customColor);
  const pixelRatio = usePixelRatio();
  const viewId = useInstanceUniqueId();
  const renderId = withSharedAnimation
    ? ['shared', id, size, customColor, pixelRatio].filter(Boolean).join('_')
    : [viewId, id, size, pixelRatio].join('_');

  const isOpaqueThumb = Boolean(sharedCanvasRef) && !withTranslucentThumb;
  const noTransition = isLottie && Boolean(previewUrl);
  const mediaClassName = joinClassNames('StickerView__media', fullMediaClassName, mediaTransition);

  function renderMedia() {
    if (isLottie) {
      // A player can't move from its own canvas to the shared one, so it only starts when its place there is known.
      if (sharedCanvasRef && !sharedCanvasCoords) return undefined;
      return (
        <AnimatedSticker
          key={renderId}
          renderId={renderId}
          size={size}
          className={joinClassNames(mediaClassName, (noTransition || isOpaqueThumb) && 'no-transition')}
          vxsUrl={mediaUrl}
          play={canPlay}
          noLoop={!shouldLoop}
          forceOnHeavyAnimation={forceAlways || forceOnHeavyAnimation}
          forceAlways={forceAlways}
          isLowPriority={isSmall && !selectIsDefaultEmojiStatusPack(getGlobal(), stickerSetInfo)}
          sharedCanvas={sharedCanvasRef?.current}
          sharedCanvasCoords={sharedCanvasCoords}
          color={customColor}
          onLoad={markReady}
          onLoop={onAnimatedStickerLoop}
          onEnded={onAnimatedStickerLoop}
        />
      );
    }

    if (isPlayedVideo) {
      return (
        <OptimizedVideo
          className={joinClassNames(mediaClassName, 'sticker-media')}
          style={colorFilter}
          src={mediaUrl}
          canPlay={canPlay && shouldLoop}
          loop={!loopLimit}
          isPriority={forceAlways}
          playsInline
          muted
          disablePictureInPicture
          onReady={markReady}
          onBroken={() => setIsVideoBroken(true)}
          onEnded={onVideoEnded}
        />
      );
    }

    return (
      mediaUrl && (
        <img
          className={joinClassNames(mediaClassName, 'sticker-media')}
          style={colorFilter}
          src={mediaUrl}
          alt={emoji ?? ''}
          draggable={false}
        />
      )
    );
  }

  return (
    <>
      <img
        src={thumbUrl}
        className={joinClassNames(
          'StickerView__thumb',
          noTransition && 'no-transition',
          isOpaqueThumb && 'opaque',
          thumbClassName,
          thumbTransition,
          'sticker-media',
        )}
        alt=""
        draggable={false}
      />
      {shouldRenderMedia && renderMedia()}
    </>
  );
};

/**
 * Returns whether media may be rendered. On Android, players start slowly, so they wait for the end of a heavy
 * animation.
 */
function useCalmStart() {
  const [isStarted, setIsStarted] = useState(!PLATFORM_IS_ANDROID || !isHeavyAnimationRunning());
  useHeavyAnimationCallbacks(undefined, () => setIsStarted(true), isStarted);
  return isStarted;
}

export default memo(StickerView);
