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
  /** The file on this device: nothing has to be loaded. */
  blobUrl?: string;
  /** Whether it loads before the user asks for it. */
  canAutoLoad?: boolean;
  isIntersecting: boolean;
  uploadProgress?: number;
  /** The user is saving it. */
  isDownloading?: boolean;
  /** Whether there is enough to see. By default that takes the whole file. */
  isReady?: boolean;
  onCancelUpload?: (message: AppMessage) => void;
};

export type MediaTransfer = ReturnType<typeof useMediaTransfer>;

/** Loads the photo or video of a message while that is wanted and in sight, and follows it on its way up or down. */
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
    // The next time that it comes into sight, the line may be better.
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
  // It goes no further by itself.
  const isUploading = state.isUploading && !isMessageFailed(message);

  return {
    mediaUrl,
    isLoadAllowed,
    toggleLoading: () => setIsLoadAllowed(!isLoadAllowed),
    isUploading,
    isDownloading,
    isTransferring: isUploading || isLoading || isDownloading,
    transferProgress: state.transferProgress,
    /** Stops what the user has set going, and tells whether there was anything. */
    interrupt() {
      if (isUploading) onCancelUpload?.(message);
      else if (isDownloading) getActions().cancelMessageMediaDownload({ message });
      return isUploading || isDownloading;
    },
  };
}
