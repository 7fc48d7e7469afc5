import { useMediaHashUrl, useMemo } from '../../../framework';
import { ApiMediaFormat } from '../../../shared/constants';
import { MediaViewerOrigin } from '../../../shared/enums';
import { useMediaLoadProgress } from '../../common/media/useMediaLoadProgress';
import { describeMedia, type MediaDescription, type MediaSource } from './describeMedia';
import { useBlurredDataUri } from './useBlurredDataUri';

export type ViewedMedia = MediaDescription & {
  /** URL of the complete file, for saving it. */
  fullUrl?: string;
  /** The best still image that is loaded so far. */
  imageUrl?: string;
  /** URL for the photo or the video player. Videos have none until the file can be played. */
  url?: string;
  /** The progress from 0 to 1. */
  loadProgress: number;
};

/**
 * Loads the media of an item, from its thumbnail to the complete file. Files that load within the
 * delay are only shown after it, so that the picture doesn't change while it flies into its place.
 */
export function useViewedMedia(source: MediaSource, origin?: MediaViewerOrigin, delay = 0): ViewedMedia {
  const { message, avatarOwner, photoIndex } = source;
  const description = useMemo(
    () => describeMedia({ message, avatarOwner, photoIndex }),
    [message, avatarOwner, photoIndex],
  );
  const { isVideo, isVideoAvatar, isDocument, localUrl, fullHash, fullFormat, previewHash, pictogramHash } =
    description;
  const isFound = origin === MediaViewerOrigin.SharedMedia || origin === MediaViewerOrigin.SearchResult;

  const isMoving = isVideo || isVideoAvatar;
  const isWhole = Boolean(localUrl) && !isMoving;
  const isPictogramWanted = !isWhole && (isFound || isDocument);

  const pictogramUrl = useMediaHashUrl(isPictogramWanted && pictogramHash, false, ApiMediaFormat.BlobUrl, delay);
  const previewUrl = useMediaHashUrl(!isWhole && previewHash, false, ApiMediaFormat.BlobUrl, delay);
  const { mediaData, loadProgress } = useMediaLoadProgress(localUrl ? undefined : fullHash, false, fullFormat, delay);
  const fullUrl = localUrl ?? mediaData;

  const sharpUrl = (isMoving ? undefined : fullUrl) ?? previewUrl ?? pictogramUrl;
  const isThumbnailWanted = !sharpUrl && origin !== MediaViewerOrigin.SearchResult;
  const thumbnailUrl = useBlurredDataUri(isThumbnailWanted ? description.thumbnailDataUri : undefined);
  const imageUrl = sharpUrl ?? thumbnailUrl;

  return { ...description, fullUrl, imageUrl, url: isMoving ? fullUrl : imageUrl, loadProgress };
}
