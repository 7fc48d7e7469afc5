import Vexel, {
  type ObserveFn,
  type Ref,
  useOpenCloseTransition,
  usePreviousValue,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { getMessageMediaThumbDataUri } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import { getComma } from '../../../shared/formats/comma';
import type { AppDimensions, AppMessage } from '../../../shared/types';
import Icon from '../../ui/Icon';
import ProgressSpinner from '../../ui/placeholders/ProgressSpinner';
import { makePressable } from '../helpers/makePressable';
import MediaSpoiler from './MediaSpoiler';
import { MIN_MEDIA_HEIGHT } from './mediaBoxSize';
import { useBlurredThumb } from './useBlurredThumb';
import type { MediaTransfer } from './useMediaTransfer';
import './MediaBox.scss';

/** The position and size of an item in an album, in px. */
export type AlbumItemDimensions = AppDimensions & { x: number; y: number };

/** The props that photos and videos of a message have in common. */
export type MediaProps = {
  id?: string;
  message: AppMessage;
  observeIntersectionForLoading?: ObserveFn;
  noAvatars?: boolean;
  canAutoLoad?: boolean;
  uploadProgress?: number;
  isDownloading?: boolean;
  /** The width in px. Only set if the bubble is wider than the media. */
  forcedWidth?: number;
  /** The position and size in an album, in px. */
  dimensions?: AlbumItemDimensions;
  /** Tells screen readers which item of an album this is. */
  place?: string;
  asForwarded?: boolean;
  /** The media can't be saved. */
  isProtected?: boolean;
  onClick?: (messageId: number) => void;
  onCancelUpload?: (message: AppMessage) => void;
};

type OwnProps = Pick<MediaProps, 'id' | 'message' | 'forcedWidth' | 'place' | 'isProtected'> & {
  ref: Ref<HTMLDivElement | undefined>;
  className?: string;
  /** Describes the media for screen readers. */
  label: string;
  size: AppDimensions;
  /** The album sets the position and size. Elsewhere, the width depends on the bubble, and the height on `size`. */
  isAlbumItem?: boolean;
  /** The bubble is larger than the media, so a blurred copy fills the rest. */
  isNarrow?: boolean;
  /** A sharp picture is available from the start, so no blurred one is needed. */
  noThumb: boolean;
  isCovered: boolean;
  transfer: MediaTransfer;
  /** Hides the progress of the transfer. */
  isTransferHidden?: boolean;
  onClick?: () => void;
  children: VexelNode;
};

/**
 * The frame of a photo or video in a message. Its size is known from the start, so that nothing moves when the media
 * have loaded.
 */
const MediaBox = ({
  ref,
  id,
  className,
  label,
  message,
  size: { width, height },
  isAlbumItem,
  isNarrow,
  forcedWidth,
  place,
  noThumb,
  isProtected,
  isCovered,
  transfer,
  isTransferHidden,
  onClick,
  children,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const backgroundRef = useBlurredThumb(message, !isNarrow);
  const thumbRef = useBlurredThumb(message, noThumb);
  const { mediaUrl, isUploading, isLoadAllowed, isTransferring, transferProgress } = transfer;

  // If the user has clicked the download icon, the spinner replaces it without a transition.
  const wasLoadAllowed = usePreviousValue(isLoadAllowed) ?? isLoadAllowed;
  const spinner = useOpenCloseTransition(
    isTransferring && !isTransferHidden,
    undefined,
    true,
    'fast',
    false,
    undefined,
    !wasLoadAllowed,
  );

  return (
    <div
      ref={ref}
      id={id}
      className={joinClassNames(
        'MediaBox media-inner',
        className,
        onClick && !isUploading && 'interactive',
        !isAlbumItem && height < MIN_MEDIA_HEIGHT && 'fix-min-height',
      )}
      style={isAlbumItem ? undefined : `--media-width: ${width}px; height: ${height}px`}
      {...{
        role: 'group',
        'aria-label': place ? `${label}${getComma(translate)}${place}` : label,
        ...(isUploading ? undefined : makePressable(onClick)),
      }}
    >
      {isNarrow && <canvas ref={backgroundRef} className="thumbnail blurred-bg" />}
      {!noThumb && (
        <canvas
          ref={thumbRef}
          className={joinClassNames('thumbnail', isNarrow && 'with-blurred-bg')}
          style={getWidthStyle(forcedWidth)}
        />
      )}
      {children}
      {isProtected && <span className="protector" />}
      <MediaSpoiler
        isVisible={isCovered}
        withAnimation
        thumbDataUri={getMessageMediaThumbDataUri(message)}
        className="media-spoiler"
        width={width}
        height={height}
      />
      {spinner.shouldRender && (
        <div className={joinClassNames('media-loading', spinner.transitionClassNames)}>
          <ProgressSpinner progress={transferProgress} onClick={isUploading ? onClick : undefined} />
        </div>
      )}
      {!mediaUrl && !isLoadAllowed && onClick && (
        <span className="media-loading" title={translate('lng_media_download')}>
          <Icon name="download" />
        </span>
      )}
    </div>
  );
};

export function getWidthStyle(width?: number) {
  return width ? `width: ${width}px` : undefined;
}

export default MediaBox;
