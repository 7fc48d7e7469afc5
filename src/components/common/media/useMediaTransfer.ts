import { useDeferredEffect, usePersistentRef, useState } from '../../../framework';
import { getActions } from '../../../global';
import {
  getMediaTransferState,
  getMessageMediaFormat,
  getMessageMediaHash,
  isMessageFailed,
  type MediaTarget,
} from '../../../global/helpers';
import type { AppMessage } from '../../../shared/types';
import { useMediaLoadProgress } from './useMediaLoadProgress';

type Options = {
  message: AppMessage;
  target?: MediaTarget;
  /** The URL of a file on this device, which doesn't have to be loaded. */
  blobUrl?: string;
  /** Whether the media load without a click. */
  canAutoLoad?: boolean;
  isIntersecting: boolean;
  uploadProgress?: number;
  /** The user is saving the file. */
  isDownloading?: boolean;
  /** Whether enough has loaded to show something. If it's undefined, the whole file is needed. */
  isReady?: boolean;
  onCancelUpload?: (message: AppMessage) => void;
};

export type MediaTransfer = ReturnType<typeof useMediaTransfer>;

/** Loads the photo or video of a message while it's visible, and returns the state of its upload or download. */
export function useMediaTransfer({
  message,
  target = 'inline',
  blobUrl,
  canAutoLoad = false,
  isIntersecting,
  uploadProgress,
  isDownloading = false,
  isReady,
  onCancelUpload,
}: Options) {
  const [isLoadAllowed, setIsLoadAllowed] = useState(canAutoLoad);
  const hasFailedRef = usePersistentRef(false);
  useDeferredEffect(() => {
    // After an error, the next attempt is made when the media are visible again.
    if (isIntersecting || !hasFailedRef.current) return;
    hasFailedRef.current = false;
    setIsLoadAllowed(canAutoLoad);
  }, [isIntersecting, canAutoLoad]);

  const { mediaData, loadProgress } = useMediaLoadProgress(
    blobUrl ? undefined : getMessageMediaHash(message, target),
    !isLoadAllowed || !isIntersecting,
    getMessageMediaFormat(message, target),
    0,
    () => {
      hasFailedRef.current = true;
      setIsLoadAllowed(false);
    },
  );
  const { loadProgress: downloadProgress } = useMediaLoadProgress(
    getMessageMediaHash(message, 'download'),
    !isDownloading,
    getMessageMediaFormat(message, 'download'),
  );

  const mediaUrl = blobUrl ?? mediaData;
  const isLoading = isLoadAllowed && isIntersecting && !(isReady ?? mediaUrl);
  const progress = uploadProgress ?? (isDownloading ? downloadProgress : loadProgress);
  const state = getMediaTransferState(message, progress, isLoading || isDownloading);
  // A failed upload doesn't continue by itself.
  const isUploading = state.isUploading && !isMessageFailed(message);

  return {
    mediaUrl,
    isLoadAllowed,
    toggleLoading: () => setIsLoadAllowed(!isLoadAllowed),
    isUploading,
    isDownloading,
    isTransferring: isUploading || isLoading || isDownloading,
    transferProgress: state.transferProgress,
    /** Cancels an upload or a download to the disk. Returns false if there was none. */
    interrupt() {
      if (isUploading) onCancelUpload?.(message);
      else if (isDownloading) getActions().cancelMessageMediaDownload({ message });
      return isUploading || isDownloading;
    },
  };
}
