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

/** The place of an album's item in px. */
export type AlbumItemDimensions = AppDimensions & { x: number; y: number };

/** What a message tells its photos and videos alike. */
export type MediaProps = {
  id?: string;
  message: AppMessage;
  observeIntersectionForLoading?: ObserveFn;
  noAvatars?: boolean;
  canAutoLoad?: boolean;
  uploadProgress?: number;
  isDownloading?: boolean;
  /** In px, when the bubble is wider than the media. */
  forcedWidth?: number;
  /** Of an album's item, in px. */
  dimensions?: AlbumItemDimensions;
  /** Tells the items of an album apart for those who cannot see them. */
  place?: string;
  asForwarded?: boolean;
  /** May not be saved. */
  isProtected?: boolean;
  onClick?: (messageId: number) => void;
  onCancelUpload?: (message: AppMessage) => void;
};

type OwnProps = Pick<MediaProps, 'id' | 'message' | 'forcedWidth' | 'place' | 'isProtected'> & {
  ref: Ref<HTMLDivElement | undefined>;
  className?: string;
  /** What it is, for those who cannot see it. */
  label: string;
  size: AppDimensions;
  /** The album gives it its place. Elsewhere it is as wide as its bubble, and as high as its size says. */
  isAlbumItem?: boolean;
  /** The bubble is larger than the media: the rest is filled with a blurred copy. */
  isNarrow?: boolean;
  /** There is something sharp to see from the start. */
  noThumb: boolean;
  isCovered: boolean;
  transfer: MediaTransfer;
  /** Nothing is to be seen of the transfer any more. */
  isTransferHidden?: boolean;
  onClick?: () => void;
  children: VexelNode;
};

/** The room of a photo or video in a message. It has its size from the start, so that nothing moves when media come. */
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

  // Takes the place of the arrow that was clicked at once.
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
