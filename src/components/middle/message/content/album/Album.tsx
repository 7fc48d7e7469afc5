import Vexel, { memo, type ObserveFn, useStableCallback } from '../../../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../../../global';
import { getAlbumItemHtmlId, getMessageOriginalId } from '../../../../../global/helpers';
import {
  selectActiveDownloads,
  selectCanAutoLoadMedia,
  selectCanAutoPlayMedia,
  selectTabRecord,
  selectTheme,
  selectUploadProgress,
} from '../../../../../global/selectors';
import type { GlobalState, ThemeKey } from '../../../../../global/types';
import type { AppDimensions, AppMessage } from '../../../../../shared/types';
import type { AlbumItemDimensions } from '../../../../common/media/MediaBox';
import Photo from '../../../../common/media/Photo';
import Video from '../../../../common/media/Video';
import type { MessageAlbum } from '../../../messageList/groupMessages';
import AlbumItem from './AlbumItem';
import { AlbumItemSides, type AlbumLayout } from './albumLayout';
import './Album.scss';

type OwnProps = {
  album: MessageAlbum;
  albumLayout: AlbumLayout;
  observeIntersectionForLoading?: ObserveFn;
  observeIntersectionForPlaying?: ObserveFn;
  isOwn: boolean;
  isProtected?: boolean;
  /** The tail of the bubble goes on from the picture above it. */
  hasCustomAppendix?: boolean;
  onMediaClick?: (messageId: number) => void;
};

type StateProps = {
  theme: ThemeKey;
  /** Only while something of the album is on its way: it changes with every step of any upload. */
  uploadsById?: GlobalState['fileUploads']['byMessageLocalId'];
  activeDownloadIds?: readonly number[];
  /** Only while the user selects messages. */
  selectedIds?: readonly number[];
};

const BOTTOM_LEFT = AlbumItemSides.Bottom | AlbumItemSides.Left;

/** Photos and videos that were sent together, as one picture. */
const Album = ({
  album,
  albumLayout,
  observeIntersectionForLoading,
  observeIntersectionForPlaying,
  isOwn,
  isProtected,
  hasCustomAppendix,
  onMediaClick,
  theme,
  uploadsById,
  activeDownloadIds,
  selectedIds,
}: OwnProps & StateProps) => {
  const { messages } = album;
  const { layout, containerStyle } = albumLayout;

  const cancelUpload = useStableCallback(({ chatId, id }: AppMessage) => {
    getActions().cancelSendingMessage({ chatId, messageId: id });
  });

  function renderItem(message: AppMessage, index: number) {
    const { dimensions, sides } = layout[index];
    const { photo, video } = message.content;
    const originalId = getMessageOriginalId(message);
    const itemProps = {
      id: getAlbumItemHtmlId(message.id),
      message,
      observeIntersectionForLoading,
      canAutoLoad: selectCanAutoLoadMedia(getGlobal(), message),
      uploadProgress: uploadsById?.[originalId]?.progress,
      dimensions,
      isProtected,
      isDownloading: activeDownloadIds?.includes(message.id),
      onClick: onMediaClick,
      onCancelUpload: cancelUpload,
    };

    const isSelected = selectedIds?.includes(message.id);
    const isAtTail = isOwn ? index === messages.length - 1 : (sides & BOTTOM_LEFT) === BOTTOM_LEFT;

    return (
      <AlbumItem
        key={originalId}
        messageId={message.id}
        style={placeInContainer(dimensions, containerStyle)}
        isInSelectMode={Boolean(selectedIds)}
        isSelected={isSelected}
      >
        {photo && (
          <Photo
            {...itemProps}
            theme={theme}
            isSelected={isSelected}
            shouldAffectAppendix={hasCustomAppendix && isAtTail}
          />
        )}
        {video && (
          <Video
            {...itemProps}
            observeIntersectionForPlaying={observeIntersectionForPlaying}
            canAutoPlay={selectCanAutoPlayMedia(getGlobal(), message)}
          />
        )}
      </AlbumItem>
    );
  }

  return (
    <div
      className="Album"
      style={`width: ${containerStyle.width}px; aspect-ratio: ${containerStyle.width} / ${containerStyle.height}`}
    >
      {messages.map(renderItem)}
    </div>
  );
};

/** In shares of the album, which shrinks where the chat has less room than usual. */
function placeInContainer({ x, y, width, height }: AlbumItemDimensions, container: AppDimensions) {
  const toPercent = (length: number, whole: number) => `${(length / whole) * 100}%`;
  return [
    `left: ${toPercent(x, container.width)}`,
    `top: ${toPercent(y, container.height)}`,
    `width: ${toPercent(width, container.width)}`,
    `height: ${toPercent(height, container.height)}`,
  ].join('; ');
}

export default memo(
  withGlobal<OwnProps>((global, { album: { mainMessage, messages } }): StateProps => {
    const downloads = selectActiveDownloads(global, mainMessage.chatId);
    const isUploading = messages.some((message) => selectUploadProgress(global, message) !== undefined);
    return {
      theme: selectTheme(global),
      uploadsById: isUploading ? global.fileUploads.byMessageLocalId : undefined,
      activeDownloadIds: mainMessage.isScheduled ? downloads?.scheduledIds : downloads?.ids,
      selectedIds: selectTabRecord(global)?.selectedMessages?.messageIds,
    };
  })(Album),
);
