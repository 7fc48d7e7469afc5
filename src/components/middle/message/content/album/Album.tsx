/*
 * Lays out photos and videos that belong together and renders each in its own `AlbumItem`.
 * `layOutAlbum` computes pixel boxes for the whole group, and `placeInContainer` turns them into
 * percentages of the container. The selector supplies uploads, downloads and the selection for the
 * album as a whole, and `renderItem` picks out the part for one message. The order of `layout` and
 * `messages` must match, since both are read by the same index.
 */
import Vexel, { memo, useLayoutFlags, useMemo, useTranslateFunction } from '../../../../../framework';
import { getGlobal, withGlobal } from '../../../../../global';
import { getAlbumItemHtmlId, getMessageOriginalId } from '../../../../../global/helpers';
import {
  selectActiveDownloads,
  selectCanAutoLoadMedia,
  selectCanAutoPlayMedia,
  selectTabRecord,
  selectUploadProgress,
} from '../../../../../global/selectors';
import type { GlobalState } from '../../../../../global/types';
import type { AppDimensions, AppMessage } from '../../../../../shared/types';
import type { AlbumItemDimensions } from '../../../../common/media/MediaBox';
import Photo from '../../../../common/media/Photo';
import Video from '../../../../common/media/Video';
import type { ContentProps } from '../contentKind';
import { cancelUpload } from '../transferState';
import { useMediaOpener } from '../useMediaOpener';
import AlbumItem from './AlbumItem';
import { AlbumItemSides, layOutAlbum } from './albumLayout';
import './Album.scss';

type StateProps = {
  /** Only set during an upload or download of this album, since the record changes with every step of any upload. */
  uploadsById?: GlobalState['fileUploads']['byMessageLocalId'];
  activeDownloadIds?: readonly number[];
  /** Only set while the user selects messages. */
  selectedIds?: readonly number[];
};

/**
 * Both bits must be set for an item to lie in the bottom left corner.
 */
const BOTTOM_LEFT = AlbumItemSides.Bottom | AlbumItemSides.Left;

/** Photos and videos that were sent together, shown as one block. */
const Album = ({
  message: mainMessage,
  album,
  list,
  isForwarded,
  isProtected,
  hasCustomAppendix,
  uploadsById,
  activeDownloadIds,
  selectedIds,
}: ContentProps & StateProps) => {
  const openMedia = useMediaOpener({ message: mainMessage, album, list });
  const { isMobile } = useLayoutFlags();
  const translate = useTranslateFunction();
  const { messages } = album!;
  const { noAvatars } = list;
  // The layout is computed again only if one of these inputs changes, so progress and selection
  // updates reuse it.
  const { layout, containerStyle } = useMemo(
    () => layOutAlbum({ message: mainMessage, album, isForwarded, noAvatars, isMobile }),
    [mainMessage, album, isForwarded, noAvatars, isMobile],
  );

  function renderItem(message: AppMessage, index: number) {
    const { dimensions, sides } = layout[index];
    const { photo, video } = message.content;
    // Uploads are recorded under this id, while downloads and the selection use `message.id`.
    const originalId = getMessageOriginalId(message);
    // The position counts from 1. It labels the media and, during a selection, the checkbox.
    const place = translate('%d of %d', [index + 1, messages.length]);
    const itemProps = {
      id: getAlbumItemHtmlId(message.id),
      message,
      observeIntersectionForLoading: list.observeIntersectionForLoading,
      canAutoLoad: selectCanAutoLoadMedia(getGlobal(), message),
      uploadProgress: uploadsById?.[originalId]?.progress,
      dimensions,
      place,
      isProtected,
      isDownloading: activeDownloadIds?.includes(message.id),
      onClick: openMedia,
      onCancelUpload: cancelUpload,
    };

    const isSelected = selectedIds?.includes(message.id);
    // An outgoing album has its tail at the last item, an incoming one at the item in the bottom
    // left corner. For example, a tall picture on the left with the sides Top, Left and Bottom
    // passes the mask, but one with Bottom and Right keeps only Bottom and fails.
    const isAtTail = mainMessage.isOutgoing ? index === messages.length - 1 : (sides & BOTTOM_LEFT) === BOTTOM_LEFT;

    return (
      <AlbumItem
        key={originalId}
        messageId={message.id}
        place={place}
        style={placeInContainer(dimensions, containerStyle)}
        isInSelectMode={Boolean(selectedIds)}
        isSelected={isSelected}
      >
        {photo && (
          <Photo
            {...itemProps}
            theme={list.theme}
            isSelected={isSelected}
            shouldAffectAppendix={hasCustomAppendix && isAtTail}
          />
        )}
        {video && (
          <Video
            {...itemProps}
            observeIntersectionForPlaying={list.observeIntersectionForPlaying}
            canAutoPlay={selectCanAutoPlayMedia(getGlobal(), message)}
          />
        )}
      </AlbumItem>
    );
  }

  // The height follows from the aspect ratio, so a container of 464 by 482 that is squeezed to a
  // width of 232 becomes 241 high.
  return (
    <div
      className="Album"
      style={`width: ${containerStyle.width}px; aspect-ratio: ${containerStyle.width} / ${containerStyle.height}`}
    >
      {messages.map(renderItem)}
    </div>
  );
};

/** Returns the place in percent, since the album shrinks in narrow chats. */
function placeInContainer({ x, y, width, height }: AlbumItemDimensions, container: AppDimensions) {
  // An item at x = 241 in a container 480 wide gets a left of about 50.2%.
  const toPercent = (length: number, whole: number) => `${(length / whole) * 100}%`;
  return [
    `left: ${toPercent(x, container.width)}`,
    `top: ${toPercent(y, container.height)}`,
    `width: ${toPercent(width, container.width)}`,
    `height: ${toPercent(height, container.height)}`,
  ].join('; ');
}

export default memo(
  withGlobal<ContentProps>((global, { message, album }): StateProps => {
    // Scheduled messages have their own list of downloads, so the album must look in the list that
    // fits its message.
    const downloads = selectActiveDownloads(global, message.chatId);
    // One uploading message is enough to pass the whole record. Otherwise the prop stays
    // undefined, and uploads elsewhere don't render this album again.
    const isUploading = album!.messages.some((current) => selectUploadProgress(global, current) !== undefined);
    return {
      uploadsById: isUploading ? global.fileUploads.byMessageLocalId : undefined,
      activeDownloadIds: message.isScheduled ? downloads?.scheduledIds : downloads?.ids,
      selectedIds: selectTabRecord(global)?.selectedMessages?.messageIds,
    };
  })(Album),
);
