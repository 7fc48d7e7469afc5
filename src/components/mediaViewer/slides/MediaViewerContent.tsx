import Vexel, {
  cancelEvent,
  HAS_COARSE_POINTER,
  HAS_VIDEO_DECODER,
  memo,
  useLayoutFlags,
  usePersistentRef,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { withGlobal } from '../../../global';
import { getMessageSuggestedProfilePhoto } from '../../../global/helpers';
import { selectIsMediaViewerOpen, selectIsMessageProtected, selectTabRecord } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import MessageText from '../../common/formattedText/MessageText';
import Spinner from '../../ui/placeholders/Spinner';
import { getShownSize } from '../item/describeMedia';
import { type ItemAddress, selectViewedItem, type ViewedItem } from '../item/selectViewedItem';
import { useViewedMedia } from '../item/useViewedMedia';
import MediaViewerFooter from '../MediaViewerFooter';
import VideoPlayer from '../player/VideoPlayer';
import { showControls } from '../player/videoControls';
import './MediaViewerContent.scss';

type OwnProps = ItemAddress & {
  /** Whether this slide is shown. Its neighbours are rendered beside it. */
  isActive: boolean;
  withAnimation: boolean;
  /** While slides are moving, no video starts, and a click is the end of a drag. */
  isMoving: boolean;
  onClose: () => void;
  onFooterClick: () => void;
};

type StateProps = ViewedItem & {
  /** The media may be viewed but not saved. */
  isProtected: boolean;
  volume: number;
  isMuted: boolean;
  playbackRate: number;
  /** False while the viewer fades out, or while its video is in picture-in-picture. */
  isViewerShown: boolean;
};

const OPENING_MS = 350;
const MIN_WIDTH_FOR_CONTROLS = 350;

/** A slide with a photo or video and its caption. */
const MediaViewerContent = ({
  mediaId,
  origin,
  isActive,
  withAnimation,
  isMoving,
  message,
  avatarOwner,
  isProtected,
  volume,
  isMuted,
  playbackRate,
  isViewerShown,
  onClose,
  onFooterClick,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  // The player is created when the slide has stopped moving, and stays until another slide is shown.
  const wasShownRef = usePersistentRef(false);
  wasShownRef.current = isActive && (wasShownRef.current || !isMoving);

  const source = { message, avatarOwner, photoIndex: avatarOwner && mediaId };
  const media = useViewedMedia(source, origin, withAnimation ? OPENING_MS : 0);
  const { isGif, isVideo, isVideoAvatar, url, imageUrl } = media;

  const size = getShownSize(media);
  const isForceMobileVersion = isMobile || size.width < MIN_WIDTH_FOR_CONTROLS;

  function renderCaption(): VexelNode {
    if (getMessageSuggestedProfilePhoto(message!)) return translate('Conversation.SuggestedPhotoTitle');
    return <MessageText messageOrStory={message!} isProtected={isProtected} forcePlayback />;
  }

  function renderPhoto() {
    if (!url) {
      return (
        <div className="spinner-wrapper" style={`width: ${size.width}px`}>
          <Spinner color="white" />
        </div>
      );
    }

    return (
      <div className="photo">
        {isProtected && <div className="protector" onContextMenu={cancelEvent} />}
        <img
          src={url}
          className={joinClassNames(isProtected && 'is-protected')}
          alt=""
          // The picture replaces its flying copy, so it must be decoded in the same frame.
          decoding="sync"
          style={`width: ${size.width}px`}
          draggable={!isProtected}
        />
      </div>
    );
  }

  function renderPoster() {
    if (!imageUrl) return <Spinner color="white" />;
    const style = `width: ${size.width}px; height: ${size.height}px; background-image: url("${imageUrl}")`;
    return <div className="VideoPlayer poster" style={style} />;
  }

  function renderPlayer() {
    return (
      <VideoPlayer
        url={url}
        isGif={isGif || isVideoAvatar}
        posterUrl={imageUrl}
        posterSize={size}
        loadProgress={media.loadProgress}
        fileSize={media.fileSize ?? 0}
        isMediaViewerOpen={isViewerShown}
        noPlay={isMoving}
        volume={isVideoAvatar ? 0 : volume}
        isMuted={isVideoAvatar || isMuted}
        playbackRate={isVideoAvatar ? 1 : playbackRate}
        isProtected={isProtected}
        isForceMobileVersion={isForceMobileVersion}
        shouldCloseOnClick={isVideoAvatar}
        isClickDisabled={isMoving}
        isPreviewDisabled={!HAS_VIDEO_DECODER || Boolean(media.localUrl)}
        onClose={onClose}
      />
    );
  }

  function renderMedia() {
    if (!isVideo && !isVideoAvatar) return renderPhoto();
    return wasShownRef.current ? renderPlayer() : renderPoster();
  }

  return (
    <div
      className={joinClassNames('MediaViewerContent', media.hasCaption && 'has-footer')}
      // Touch screens are excluded. For a tap, browsers send a `mousemove` before the
      // click. That would show the controls, and the click would hide them again.
      onMouseMove={isForceMobileVersion && isVideo && !HAS_COARSE_POINTER ? showControls : undefined}
    >
      {renderMedia()}
      {media.hasCaption && (
        <MediaViewerFooter
          text={renderCaption()}
          isForVideo={isVideo && !isGif}
          isProtected={isProtected}
          isForceMobileVersion={isForceMobileVersion}
          onClick={onFooterClick}
          onClose={onClose}
        />
      )}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, address): StateProps => {
    const item = selectViewedItem(global, address);
    const { volume, isMuted, playbackRate, isHidden } = selectTabRecord(global).mediaViewer;
    return {
      ...item,
      isProtected: selectIsMessageProtected(global, item.message),
      volume,
      isMuted,
      playbackRate,
      isViewerShown: selectIsMediaViewerOpen(global) && !isHidden,
    };
  })(MediaViewerContent),
);
