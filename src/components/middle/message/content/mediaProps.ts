/*
 * Turns the content props and the transfer state into one set of media props, with the loading
 * observer and the avatar setting taken from the list. The hook calls another hook for the click
 * handler, so it has to run unconditionally during render. The width is measured by a plain
 * function that calls no hook of its own.
 */
import type { MediaProps } from '../../../common/media/MediaBox';
import { getMediaBoxSize } from '../../../common/media/mediaBoxSize';
import type { ContentPlace, ContentProps } from './contentKind';
import { cancelUpload, type TransferState } from './transferState';
import { useMediaOpener } from './useMediaOpener';

/** Returns the props that photos and videos have in common. */
export function useMediaProps(props: ContentProps & TransferState): MediaProps {
  const { message, list, isForwarded, isProtected, contentWidth, canAutoLoad, uploadProgress, isDownloading } = props;
  return {
    message,
    observeIntersectionForLoading: list.observeIntersectionForLoading,
    noAvatars: list.noAvatars,
    canAutoLoad,
    uploadProgress,
    isDownloading,
    forcedWidth: contentWidth,
    asForwarded: isForwarded,
    isProtected,
    onClick: useMediaOpener(props),
    onCancelUpload: cancelUpload,
  };
}

/** The width of a photo or video in its bubble. */
export function measureMedia({ message, isForwarded, noAvatars, isMobile }: ContentPlace) {
  return getMediaBoxSize(message, isForwarded, noAvatars, isMobile).width;
}
