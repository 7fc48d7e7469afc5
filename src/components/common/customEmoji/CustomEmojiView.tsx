/*
 * Shows a custom emoji by its document id. While `useCustomEmoji` has no sticker for the id, a
 * placeholder image is shown, and after that `StickerView` takes its place in the same container.
 * `useLoopLimit` counts the finished runs that `StickerView` reports and answers through
 * `shouldLoop`, which goes back to it as a prop.
 */
import { translate } from '../../../app/localization';
import Vexel, {
  type ElementEvent,
  memo,
  type ObserveFn,
  playMediaSafely,
  type Ref,
  useComputedColor,
  usePersistentRef,
  useStableCallback,
  useState,
} from '../../../framework';
import { getGlobal } from '../../../global';
import { selectIsDefaultEmojiStatusPack } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { ApiMessageEntityTypes } from '../../../shared/constants';
import StickerView from '../stickers/StickerView';
import { blankUrl, emojiPlaceholderUrl } from './customEmojiRegistry';
import { useCustomEmoji } from './useCustomEmoji';
import './CustomEmojiView.scss';

type OwnProps = {
  ref?: Ref<HTMLDivElement | undefined>;
  documentId: string;
  /** In px. */
  size?: number;
  isBig?: boolean;
  noPlay?: boolean;
  className?: string;
  /** The number of times that the animation is played. */
  loopLimit?: number;
  style?: string;
  /** Hides the gaps between emoji that are side by side. */
  withGridFix?: boolean;
  withSharedAnimation?: boolean;
  sharedCanvasRef?: Ref<HTMLCanvasElement | undefined>;
  /**
   * Takes the place of `sharedCanvasRef` for emoji from the default status set.
   */
  sharedCanvasHqRef?: Ref<HTMLCanvasElement | undefined>;
  withTranslucentThumb?: boolean;
  shouldPreloadPreview?: boolean;
  forceAlways?: boolean;
  forceOnHeavyAnimation?: boolean;
  observeIntersectionForLoading?: ObserveFn;
  observeIntersectionForPlaying?: ObserveFn;
  onClick?: (event: MouseEvent) => void;
  onAnimationEnd?: (event: AnimationEvent) => void;
};

const DEFAULT_SIZE = 20;

/** A custom emoji inside a text. */
const CustomEmojiView = ({
  ref,
  documentId,
  size = DEFAULT_SIZE,
  isBig,
  noPlay,
  className,
  loopLimit,
  style,
  withGridFix,
  withSharedAnimation,
  sharedCanvasRef,
  sharedCanvasHqRef,
  withTranslucentThumb,
  shouldPreloadPreview,
  forceAlways,
  forceOnHeavyAnimation,
  observeIntersectionForLoading,
  observeIntersectionForPlaying,
  onClick,
  onAnimationEnd,
}: OwnProps) => {
  const ownRef = usePersistentRef<HTMLDivElement>();
  // The colour lookup and `StickerView` both need the element that is really rendered, so a ref
  // from the caller must replace the own one everywhere.
  const containerRef = ref ?? ownRef;
  const { customEmoji, canPlay } = useCustomEmoji(documentId);
  const { shouldLoop, handleVideoEnded, handleStickerLoop } = useLoopLimit(loopLimit);
  // The sticker gets this colour only if it's meant to follow the text. Otherwise `customColor`
  // stays undefined, and the emoji keeps its own colours.
  const textColor = useComputedColor(containerRef, !customEmoji?.shouldUseTextColor);

  // Either side can hold the emoji still: the caller with `noPlay`, or the hook with `canPlay`.
  const isStill = noPlay || !canPlay;
  // `getGlobal` reads the state at the time of the render and doesn't subscribe to it, so this
  // value is only worked out again when something else renders the component.
  const isFromStatusSet = customEmoji && selectIsDefaultEmojiStatusPack(getGlobal(), customEmoji.stickerSetInfo);
  const emoji = customEmoji?.emoji;

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: part of a text; a button around it handles the keyboard if needed
    <div
      ref={containerRef}
      className={joinClassNames('CustomEmojiView custom-emoji emoji', withGridFix && 'with-grid-fix', className)}
      // With this role, screen readers don't read the images inside one by one.
      role="img"
      aria-label={emoji ?? translate('Emoji')}
      data-entity-type={ApiMessageEntityTypes.CustomEmoji}
      data-document-id={documentId}
      data-alt={emoji}
      style={style}
      onClick={onClick}
      onAnimationEnd={onAnimationEnd}
    >
      {/* This transparent image is what gets copied with the text. Its `alt` is the plain emoji. */}
      <img
        className="CustomEmojiView__copy"
        src={blankUrl}
        alt={emoji ?? ''}
        data-entity-type={ApiMessageEntityTypes.CustomEmoji}
        data-document-id={documentId}
        draggable={false}
      />
      {customEmoji ? (
        <StickerView
          containerRef={containerRef}
          sticker={customEmoji}
          isSmall={!isBig}
          size={size}
          noPlay={isStill}
          thumbClassName="CustomEmojiView__thumb"
          fullMediaClassName="CustomEmojiView__media"
          shouldLoop={shouldLoop}
          loopLimit={loopLimit}
          shouldPreloadPreview={shouldPreloadPreview}
          forceAlways={forceAlways}
          forceOnHeavyAnimation={forceOnHeavyAnimation}
          observeIntersectionForLoading={observeIntersectionForLoading}
          observeIntersectionForPlaying={observeIntersectionForPlaying}
          withSharedAnimation={withSharedAnimation}
          sharedCanvasRef={isFromStatusSet ? sharedCanvasHqRef : sharedCanvasRef}
          withTranslucentThumb={withTranslucentThumb}
          customColor={customEmoji.shouldUseTextColor ? textColor : undefined}
          onVideoEnded={handleVideoEnded}
          onAnimatedStickerLoop={handleStickerLoop}
        />
      ) : (
        <img className="CustomEmojiView__thumb" src={emojiPlaceholderUrl} alt={translate('Emoji')} draggable={false} />
      )}
    </div>
  );
};

/**
 * Ends the repetition of an animation after `loopLimit` runs. Without a limit, or with 0, both
 * handlers do nothing and `shouldLoop` stays true. The count is in a ref because a finished run
 * alone needs no render; only the change of `shouldLoop` does.
 */
function useLoopLimit(loopLimit: number | undefined) {
  const [shouldLoop, setShouldLoop] = useState(true);
  const runCountRef = usePersistentRef(0);

  // Called at the end of a video. With a limit of 2, the first end raises the count to 1 and
  // starts the video again, and the second raises it to 2 and stops it.
  const handleVideoEnded = useStableCallback(({ currentTarget: video }: ElementEvent<HTMLVideoElement>) => {
    if (!loopLimit) return;

    runCountRef.current++;
    if (runCountRef.current >= loopLimit) {
      setShouldLoop(false);
      // A video that has ended stays at its last frame, so it's put back to the first one.
      video.currentTime = 0;
    } else {
      // An ended video doesn't start again by itself, so each further run is started here.
      playMediaSafely(video);
    }
  });

  // The last repetition starts without looping, so that the animation stops at its last frame.
  const handleStickerLoop = useStableCallback(() => {
    if (!loopLimit) return;

    runCountRef.current++;
    // With a limit of 3, the first loop gives 1 and changes nothing. The second gives 2, which
    // equals the limit less one, so looping is turned off for the third run.
    if (runCountRef.current >= loopLimit - 1) setShouldLoop(false);
  });

  return { shouldLoop, handleVideoEnded, handleStickerLoop };
}

export default memo(CustomEmojiView);
