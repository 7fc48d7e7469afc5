/*
 * Connects the document of a message to the `File` that draws it, and decides when to load it and
 * what a click does. A load runs while the user is saving the file, or automatically once a small
 * enough file has been in view. The transfer state derived from this goes to `File` and also
 * steers `handleClick`, which deals with a running transfer before it considers viewing, warning
 * or saving. Confirming the SVG warning leads to the same `download` as a direct click.
 */
import Vexel, {
  memo,
  type ObserveFn,
  useBooleanState,
  useIntersectionFlag,
  useMediaHashUrl,
  usePersistentRef,
  useStableCallback,
  useState,
  type VexelNode,
} from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import {
  documentHasPreview,
  getMediaTransferState,
  getMessageMediaFormat,
  getMessageMediaHash,
  isMessageFailed,
} from '../../../global/helpers';
import { selectSettings } from '../../../global/selectors';
import { SUPPORTED_PHOTO_CONTENT_TYPES, SUPPORTED_VIDEO_CONTENT_TYPES } from '../../../shared/constants';
import type { AppDocument, AppMessage } from '../../../shared/types';
import { BYTES_IN_MB, getDocumentExtension } from '../helpers/documentFiles';
import File from './File';
import SvgWarning from './SvgWarning';
import { useMediaLoadProgress } from './useMediaLoadProgress';

type OwnProps = {
  message: AppMessage;
  observeIntersection?: ObserveFn;
  smaller?: boolean;
  /**
   * Is only a permission: the size limit in the settings must allow the load too.
   */
  canAutoLoad?: boolean;
  uploadProgress?: number;
  withDate?: boolean;
  /** The date in seconds, if it isn't the date of the message. */
  datetime?: number;
  className?: string;
  sender?: VexelNode;
  isSelected?: boolean;
  isSelectable?: boolean;
  /**
   * Loads the file whatever its size, even if it was never in view.
   */
  isDownloading?: boolean;
  /** The file can be viewed, but not saved. */
  isProtected?: boolean;
  onCancelUpload?: (message: AppMessage) => void;
  /** Opens the file in the media viewer, if the viewer supports it. */
  onMediaClick?: () => void;
  onDateClick?: (messageId: number, chatId: string) => void;
};

const SVG_EXTENSIONS = new Set(['svg', 'svgz']);

/** Shows a file that was sent without compression. */
const Document = ({
  message,
  observeIntersection,
  smaller,
  canAutoLoad,
  uploadProgress,
  withDate,
  datetime,
  className,
  sender,
  isSelected,
  isSelectable,
  isDownloading = false,
  isProtected,
  onCancelUpload,
  onMediaClick,
  onDateClick,
}: OwnProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  // The message must contain a document. Inside the component, this name hides the global
  // `document` of the browser.
  const document = message.content.document!;
  const { fileName, size, timestamp } = document;
  const extension = getDocumentExtension(document);
  const hasPreview = documentHasPreview(document);

  const isIntersecting = useIntersectionFlag(ref, observeIntersection);
  const wasSeenRef = usePersistentRef(false);
  // Stays true once set, so scrolling away doesn't stop a load that has begun.
  if (isIntersecting) wasSeenRef.current = true;

  const { autoLoadFileMaxSizeMb } = selectSettings(getGlobal());
  // Only the first render decides, so a later change of the limit doesn't affect files already
  // shown. The limit is inclusive: with a setting of 3, a file of exactly 3 MB loads and one byte
  // more doesn't.
  const [isAutoLoadOn, setIsAutoLoadOn] = useState(Boolean(canAutoLoad) && size <= autoLoadFileMaxSizeMb * BYTES_IN_MB);
  const shouldLoad = isDownloading || (isAutoLoadOn && wasSeenRef.current);
  const { mediaData, loadProgress } = useMediaLoadProgress(
    getMessageMediaHash(message, 'download'),
    !shouldLoad,
    getMessageMediaFormat(message, 'download'),
    0,
    () => setIsAutoLoadOn(false),
  );
  // With `??`, an upload progress of 0 still takes precedence over the progress of loading.
  const transfer = getMediaTransferState(message, uploadProgress ?? loadProgress, shouldLoad && !mediaData);
  // A failed upload waits until the user tries again.
  const isUploading = transfer.isUploading && !isMessageFailed(message);
  const isTransferring = isUploading || (shouldLoad && !mediaData);

  const pictogramUrl = useMediaHashUrl(getMessageMediaHash(message, 'pictogram'), !isIntersecting);
  // Without `onMediaClick` nothing can be viewed, so even a picture gets the download icon and is
  // saved by a click.
  const viewedType = onMediaClick && getViewedType(document);

  const [isWarningOpen, openWarning, closeWarning] = useBooleanState();

  const download = useStableCallback(() => getActions().downloadMessageMedia({ message }));
  // The order matters. While a file is being saved, `isTransferring` is true as well, but turning
  // automatic loading off would not stop it, so `isDownloading` comes first. A video that loads
  // automatically needs two clicks to open: one stops the load, the next opens the viewer.
  const handleClick = useStableCallback(() => {
    if (isUploading) onCancelUpload?.(message);
    else if (isDownloading) getActions().cancelMessageMediaDownload({ message });
    else if (isTransferring) setIsAutoLoadOn(false);
    else if (viewedType) onMediaClick?.();
    else if (isSvg(extension) && selectSettings(getGlobal()).shouldWarnAboutSvg) openWarning();
    else download();
  });
  // An idle protected file that can't be viewed must not get a handler, since its click would end
  // in `download`.
  const leadsSomewhere = !isProtected || isTransferring || Boolean(viewedType);

  return (
    <>
      <File
        ref={ref}
        name={fileName}
        size={size}
        extension={extension}
        timestamp={withDate ? (datetime ?? timestamp) : undefined}
        sender={sender}
        thumbnailDataUri={hasPreview ? document.thumbnail?.dataUri : undefined}
        previewData={(hasPreview && document.previewBlobUrl) || pictogramUrl}
        className={className}
        smaller={smaller}
        isTransferring={isTransferring}
        isUploading={isUploading}
        isSelectable={isSelectable}
        isSelected={isSelected}
        transferProgress={transfer.transferProgress}
        actionIcon={getActionIcon(viewedType)}
        onClick={leadsSomewhere ? handleClick : undefined}
        onDateClick={onDateClick && (() => onDateClick(message.id, message.chatId))}
      />
      {isSvg(extension) && <SvgWarning isOpen={isWarningOpen} onConfirm={download} onClose={closeWarning} />}
    </>
  );
};

/**
 * Without a `mediaType`, a file can't be viewed, even if its MIME type is supported.
 */
function getViewedType({ mediaType, mimeType }: AppDocument) {
  if (!mediaType) return undefined;
  if (SUPPORTED_VIDEO_CONTENT_TYPES.has(mimeType)) return 'video';
  return SUPPORTED_PHOTO_CONTENT_TYPES.has(mimeType) ? 'photo' : undefined;
}

/**
 * Must agree with `handleClick`, as the icon announces what a click on an idle file does.
 */
function getActionIcon(viewedType: ReturnType<typeof getViewedType>) {
  if (!viewedType) return 'download';
  return viewedType === 'video' ? 'play' : 'eye';
}

function isSvg(extension: string) {
  // File names keep their case, so `logo.SVGZ` has to match `svgz`.
  return SVG_EXTENSIONS.has(extension.toLowerCase());
}

export default memo(Document);
