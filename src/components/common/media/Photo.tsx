/*
 * Shows a photo in a `MediaBox`, which reserves the space and draws the blurred thumbnail, the
 * spoiler and the progress. `useMediaTransfer` supplies the URL and the state of the transfer.
 * Together with the local state of the spoiler, these decide what a click does and whether the box
 * can be clicked at all.
 */
import Vexel, {
  memo,
  REM,
  useBooleanState,
  useIntersectionFlag,
  useLayoutFlags,
  useOpenClassNames,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import type { ThemeKey } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import MediaBox, { getWidthStyle, type MediaProps } from './MediaBox';
import { getMediaBoxSize } from './mediaBoxSize';
import { useAppendixColor } from './useAppendixColor';
import { useMediaTransfer } from './useMediaTransfer';

type OwnProps = MediaProps & {
  /** A `pictogram` is the small picture beside the text of a link preview. */
  size?: 'inline' | 'pictogram';
  /**
   * Also prevents clicks from loading the photo or opening its spoiler.
   */
  nonInteractive?: boolean;
  isSelected?: boolean;
  theme?: ThemeKey;
  /** The photo fills the corner at which the bubble has its tail. */
  shouldAffectAppendix?: boolean;
};

/**
 * `isSmall` is false, so a pictogram gets a blurred background only if `forcedWidth` is set.
 */
const SQUARE_SIZE = { width: 4 * REM, height: 4 * REM, isSmall: false };

/** The photo of a message or of its link preview. It's blurred until it has loaded. */
const Photo = ({
  id,
  message,
  observeIntersectionForLoading,
  noAvatars,
  canAutoLoad,
  uploadProgress,
  isDownloading,
  forcedWidth,
  size = 'inline',
  dimensions,
  place,
  asForwarded,
  nonInteractive,
  isProtected,
  isSelected,
  theme,
  shouldAffectAppendix,
  onClick,
  onCancelUpload,
}: OwnProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  // A photo of the message itself comes before that of the link preview. One of them must exist.
  const photo = message.content.photo ?? message.content.webPage!.photo!;
  const isSquare = size === 'pictogram';
  const box = isSquare ? SQUARE_SIZE : getMediaBoxSize(message, asForwarded, noAvatars, isMobile);
  const shownSize = dimensions ?? box;
  // In an album the photo never counts as narrow, because the album sets its dimensions.
  const isNarrow = !dimensions && (box.isSmall || Boolean(forcedWidth));

  const isIntersecting = useIntersectionFlag(ref, observeIntersectionForLoading);
  const transfer = useMediaTransfer({
    message,
    target: size,
    blobUrl: photo.blobUrl,
    canAutoLoad,
    isIntersecting,
    uploadProgress,
    isDownloading,
    onCancelUpload,
  });
  const { mediaUrl, isTransferring } = transfer;

  // If the URL is known in the first render, the photo counts as ready and needs no thumbnail.
  // Otherwise it waits for `onLoad`, so that it doesn't appear half loaded.
  const [wasThereAtOnce] = useState(Boolean(mediaUrl));
  const [isReady, markReady] = useBooleanState(wasThereAtOnce);
  const mediaClassNames = useOpenClassNames(isReady);
  // Uncovering is kept only in this component, so a photo that is mounted anew is covered again.
  const [isCovered, , uncover] = useBooleanState(photo.isSpoiler);

  useAppendixColor(ref, {
    shouldAffectAppendix,
    imageUrl: mediaUrl ?? photo.thumbnail?.dataUri,
    shownRatio: shownSize.width / shownSize.height,
    isOwn: message.isOutgoing,
    isSelected,
    theme,
  });

  // Each click takes one step. A covered photo that hasn't loaded needs three: the first loads it,
  // the second, after loading, uncovers it, and the third calls `onClick`.
  const handleClick = useStableCallback(() => {
    if (transfer.interrupt()) return;
    if (!mediaUrl) transfer.toggleLoading();
    else if (isCovered) uncover();
    else onClick?.(message.id);
  });
  // Mirrors the branches of `handleClick`. A loaded, uncovered photo without `onClick` gets no
  // handler, so it doesn't look clickable.
  const leadsSomewhere = isTransferring || !mediaUrl || isCovered || Boolean(onClick);

  return (
    <MediaBox
      ref={ref}
      id={id}
      className={joinClassNames('Photo', isSquare && 'square-image')}
      label={translate('AttachPhoto')}
      message={message}
      size={shownSize}
      isAlbumItem={Boolean(dimensions)}
      isNarrow={isNarrow}
      forcedWidth={forcedWidth}
      place={place}
      noThumb={wasThereAtOnce}
      isProtected={isProtected}
      isCovered={isCovered}
      transfer={transfer}
      isTransferHidden={isSquare}
      onClick={nonInteractive || !leadsSomewhere ? undefined : handleClick}
    >
      {mediaUrl && (
        <img
          src={mediaUrl}
          className={joinClassNames('full-media', isNarrow && 'with-blurred-bg', mediaClassNames)}
          style={getWidthStyle(forcedWidth)}
          alt=""
          draggable={!isProtected}
          onLoad={markReady}
        />
      )}
    </MediaBox>
  );
};

export default memo(Photo);
