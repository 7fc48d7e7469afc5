/*
 * Connects content components with the transfers in the global state: a selector reads the state
 * of a message's file, and a function cancels its upload.
 */
import { getActions } from '../../../../global';
import { selectCanAutoLoadMedia, selectIsDownloading, selectUploadProgress } from '../../../../global/selectors';
import type { GlobalState } from '../../../../global/types';
import type { AppMessage } from '../../../../shared/types';

/** The progress of a file's upload or download. */
export type TransferState = {
  canAutoLoad?: boolean;
  uploadProgress?: number;
  isDownloading: boolean;
};

/**
 * Has the shape that `withGlobal` expects, so it can be passed directly or spread into a larger
 * selector.
 */
export function selectTransferState(global: GlobalState, { message }: { message: AppMessage }): TransferState {
  return {
    canAutoLoad: selectCanAutoLoadMedia(global, message),
    uploadProgress: selectUploadProgress(global, message),
    isDownloading: selectIsDownloading(global, message),
  };
}

export function cancelUpload({ chatId, id }: AppMessage) {
  getActions().cancelSendingMessage({ chatId, messageId: id });
}
