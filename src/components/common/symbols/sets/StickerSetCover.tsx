/*
 * Draws the picture of a set and picks its source in a fixed order: the custom emoji, the
 * thumbnail, the first sticker and at last the beginning of the title. Visibility controls the
 * work, since the thumbnail and missing stickers are only requested in view. Stickers that an
 * action has loaded come back through `set`, and the next render shows the first of them.
 */
import Vexel, {
  CAN_PLAY_WEBM_VP9,
  memo,
  type ObserveFn,
  useDeferredEffect,
  useIntersectionFlag,
  useMediaHashUrl,
  usePersistentRef,
} from '../../../../framework';
import { getActions } from '../../../../global';
import OptimizedVideo from '../../../ui/OptimizedVideo';
import CustomEmojiView from '../../customEmoji/CustomEmojiView';
import AnimatedSticker from '../../stickers/AnimatedSticker';
import StickerView from '../../stickers/StickerView';
import type { SymbolSet } from './symbolSets';
import './StickerSetCover.scss';

type OwnProps = {
  set: SymbolSet;
  /** In px. */
  size?: number;
  noPlay?: boolean;
  observe: ObserveFn;
};

const STICKER_SIZE_PICKER_HEADER = 32;

/** The cover of a sticker set: its thumbnail, or its first sticker. */
const StickerSetCover = ({ set, size = STICKER_SIZE_PICKER_HEADER, noPlay, observe }: OwnProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const isInSight = useIntersectionFlag(ref, observe);
  const { id, accessHash, title, stickers, hasThumbnail, thumbCustomEmojiId, isLottie, isVideos } = set;
  // If the browser can't play a video thumbnail, the static preview of the first sticker is shown.
  const canShowThumbnail = hasThumbnail && (CAN_PLAY_WEBM_VP9 || !isVideos);
  // The second argument holds the download back: out of view, or when another source supplies the
  // picture.
  const thumbUrl = useMediaHashUrl(`stickerSet${id}`, !isInSight || !canShowThumbnail || Boolean(thumbCustomEmojiId));

  // Example: a set with a video thumbnail and no stickers, in a browser without VP9, has
  // `canShowThumbnail` false, so its stickers are needed.
  const needsStickers = isInSight && !stickers && !canShowThumbnail && !thumbCustomEmojiId;
  useDeferredEffect(() => {
    // `accessHash` is optional in a `SymbolSet`, but the request can't be made without it.
    if (needsStickers && accessHash) getActions().loadStickers({ stickerSetInfo: { id, accessHash } });
  }, [needsStickers]);

  function renderPicture() {
    if (thumbCustomEmojiId) {
      return <CustomEmojiView documentId={thumbCustomEmojiId} size={size} noPlay={noPlay || !isInSight} />;
    }
    if (canShowThumbnail) {
      // The box stays empty until the thumbnail is there. Its size is set in the style, so nothing
      // moves when the picture appears.
      if (!thumbUrl) return undefined;
      if (isLottie) return <AnimatedSticker vxsUrl={thumbUrl} size={size} play={isInSight && !noPlay} isLowPriority />;
      if (isVideos) return <OptimizedVideo src={thumbUrl} canPlay={isInSight && !noPlay} loop muted playsInline />;
      return <img src={thumbUrl} alt="" draggable={false} />;
    }
    const [first] = stickers ?? [];
    // Missing stickers leave the box empty, while a loaded but empty list gives letters: "Cats"
    // becomes "Ca".
    if (!first) return stickers && title.slice(0, 2);
    return (
      <StickerView
        containerRef={ref}
        sticker={first}
        isSmall
        size={size}
        shouldLoop
        noPlay={noPlay}
        observeIntersectionForLoading={observe}
        observeIntersectionForPlaying={observe}
      />
    );
  }

  return (
    <div
      ref={ref}
      className="StickerSetCover"
      style={`width: ${size}px; height: ${size}px; --custom-emoji-size: ${size}px`}
    >
      {renderPicture()}
    </div>
  );
};

export default memo(StickerSetCover);
