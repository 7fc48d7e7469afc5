import { useMediaHashUrl, useMemo } from '../../../framework';
import { ApiMediaFormat } from '../../../shared/constants';
import { MediaViewerOrigin } from '../../../shared/enums';
import { useMediaLoadProgress } from '../../common/media/useMediaLoadProgress';
import { describeMedia, type MediaDescription, type MediaSource } from './describeMedia';
import { useBlurredDataUri } from './useBlurredDataUri';

export type ViewedMedia = MediaDescription & {
  /** The whole file: nothing smaller is ever saved in its place. */
  fullUrl?: string;
  /** The best still picture there is so far. */
  imageUrl?: string;
  /** What a photo or a player shows. A player has to wait for the file. */
  url?: string;
  /** From 0 to 1. */
  loadProgress: number;
};

/**
 * The media of one item, from its thumbnail up to the whole file. What is loaded within the delay shows only after it, so
 * that nothing changes while the picture flies into its place.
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
