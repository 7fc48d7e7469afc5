/*
 * Draws one attachment of the send dialog, either as a file row or as a picture or video with
 * tools on top. The media form needs both compressed display and `quick` data; everything else
 * falls back to the file row. The component keeps no state: the buttons report the attachment's
 * index, and the parent changes the list.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { GIF_MIME_TYPE } from '../../../shared/constants';
import { formatMediaDuration } from '../../../shared/formats/durationFormats';
import type { AppAttachment } from '../../../shared/types';
import { getFileExtension, getMusicName } from '../../common/helpers/documentFiles';
import File from '../../common/media/File';
import MediaSpoiler from '../../common/media/MediaSpoiler';
import type { ButtonProps } from '../../ui/Button';
import IconButton from '../../ui/IconButton';
import { getAttachmentKind } from './attachmentKinds';

type OwnProps = {
  attachment: AppAttachment;
  /**
   * The position in the parent's current list. Both callbacks identify the attachment by it alone,
   * so it must be updated when earlier items are removed.
   */
  index: number;
  /** The attachment is shown as a picture or video, not as a file. */
  shouldDisplayCompressed: boolean;
  /** The number of columns that the picture takes in the grid of an album. */
  columnSpan?: number;
  onToggleSpoiler: (index: number) => void;
  onDelete: (index: number) => void;
};

/** Shows an attachment as it will look in the message. */
const AttachmentPreview = ({
  attachment,
  index,
  shouldDisplayCompressed,
  columnSpan,
  onToggleSpoiler,
  onDelete,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const { blobUrl, compressedBlobUrl, previewBlobUrl, filename, mimeType, size, quick, audio } = attachment;
  // Holds the `quick` object or a falsy value, not a plain boolean. After the early return below,
  // `quick` is therefore known to exist and its size can be read.
  const isMedia = shouldDisplayCompressed && quick;
  // Stays undefined outside an album, which is what lets the single picture below fall back to its
  // ratio.
  const gridStyle = columnSpan ? `grid-column: span ${columnSpan}` : undefined;

  // Both layouts use this button and differ only in its color. The file name in the label tells
  // the buttons of several attachments apart for screen readers.
  function renderDelete(color: ButtonProps['color']) {
    return (
      <IconButton
        icon="delete"
        size="tiny"
        color={color}
        ariaLabel={`${translate('Remove')}: ${filename}`}
        onClick={() => onDelete(index)}
      />
    );
  }

  // The grid style applies here too, since an album can be mixed with attachments that have no
  // `quick` data and span the full width.
  if (!isMedia) {
    return (
      <div className="attachment-preview file" style={gridStyle}>
        <File
          name={audio ? getMusicName(audio, filename) : filename}
          extension={getFileExtension(filename, mimeType)}
          previewData={previewBlobUrl}
          size={size}
          smaller
        />
        {renderDelete('translucent')}
      </div>
    );
  }

  const isCovered = Boolean(attachment.shouldSendAsSpoiler);
  // Outside the grid, the picture passes its proportions to the stylesheet as `--ratio`; 1200 by
  // 800 gives 1.5. Inside the grid the column span replaces it. A picture that is still unfinished
  // has no `img` yet, and once finished the compressed version is preferred to the original.
  return (
    <div
      className={joinClassNames('attachment-preview media', !columnSpan && 'single')}
      style={gridStyle ?? `--ratio: ${quick.width / quick.height}`}
    >
      {getAttachmentKind(attachment) === 'video' ? (
        <>
          <video src={blobUrl} poster={previewBlobUrl} autoPlay muted loop playsInline disablePictureInPicture />
          {Boolean(quick.duration) && <div className="duration">{formatMediaDuration(quick.duration!)}</div>}
        </>
      ) : (
        !attachment.isUnfinished && <img src={compressedBlobUrl ?? blobUrl} alt={filename} draggable={false} />
      )}
      <MediaSpoiler isVisible={isCovered} thumbDataUri={previewBlobUrl ?? blobUrl} />
      <div className="attachment-tools">
        {mimeType !== GIF_MIME_TYPE && (
          <IconButton
            icon={isCovered ? 'spoiler-disable' : 'spoiler'}
            size="tiny"
            color="translucent-white"
            ariaLabel={`${translate('Attachment.EnableSpoiler')}: ${filename}`}
            isPressed={isCovered}
            onClick={() => onToggleSpoiler(index)}
          />
        )}
        {renderDelete('translucent-white')}
      </div>
    </div>
  );
};

export default memo(AttachmentPreview);
