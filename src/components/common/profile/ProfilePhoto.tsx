/*
 * Renders one profile photo or what takes its place: an icon, the initials of the peer, or a
 * spinner while there is no peer. Each media hook gets either a hash or a falsy value, and the
 * URLs that come back decide which layers are rendered. The preview or small avatar comes first in
 * the markup, followed by the video or photo with the class that fades it in.
 */
import { useBlurredCanvas } from '../../../app/hooks/useBlurredCanvas';
import Vexel, {
  HAS_CANVAS_FILTER,
  memo,
  useDeferredEffect,
  useLayoutFlags,
  useMediaHashUrl,
  useOpenClassNames,
  usePersistentRef,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getChatAvatarHash, getSenderTitle, getVideoAvatarMediaHash } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import type { AppChat, AppPhoto, AppUser } from '../../../shared/types';
import Icon from '../../ui/Icon';
import OptimizedVideo from '../../ui/OptimizedVideo';
import Spinner from '../../ui/placeholders/Spinner';
import { getAvatarIcon, getAvatarIconClass, getAvatarInitials } from '../avatar/avatarContent';
import { getPeerColorClass } from '../avatar/peerColorClass';
import { makePressable } from '../helpers/makePressable';
import { renderText } from '../helpers/renderText';
import './ProfilePhoto.scss';

type OwnProps = {
  user?: AppUser;
  chat?: AppChat;
  photo?: AppPhoto;
  isSavedMessages?: boolean;
  canPlayVideo: boolean;
  onClick?: () => void;
};

/**
 * A photo with the width of the profile. The small avatar or a blurred preview is shown until the photo or video has
 * loaded.
 */
const ProfilePhoto = ({ user, chat, photo, isSavedMessages, canPlayVideo, onClick }: OwnProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const videoRef = usePersistentRef<HTMLVideoElement>();
  // Holds the URL instead of a flag, so that after a change to another video the old value no
  // longer matches and needs no reset.
  const [readyVideoUrl, setReadyVideoUrl] = useState<string | undefined>(undefined);

  const peer = user ?? chat;
  const icon = getAvatarIcon(peer, isSavedMessages);
  const name = peer && getSenderTitle(translate, peer);

  // The small avatar only fits if it belongs to this photo.
  const isAvatarWanted = !icon && (!photo || photo.id === peer?.avatarHash);
  // The avatar is also wanted without a photo, so a peer of which only the avatar is known still
  // gets a picture.
  const avatarUrl = useMediaHashUrl(isAvatarWanted && peer && getChatAvatarHash(peer));
  // An icon replaces all media, so nothing is requested with it. photo.isVideo chooses between
  // this hash and the next one, so at most one of the two URLs is set.
  const photoUrl = useMediaHashUrl(!icon && photo && !photo.isVideo && `photo${photo.id}?size=c`);
  const videoUrl = useMediaHashUrl(!icon && photo?.isVideo && getVideoAvatarMediaHash(photo));
  const isFullMediaShown = Boolean(photoUrl || (videoUrl && videoUrl === readyVideoUrl));
  const fullMediaClassName = joinClassNames('avatar-media', useOpenClassNames(isFullMediaShown));

  // The preview stays below the photo while the photo fades in.
  const [wasShownAtOnce] = useState(isFullMediaShown);
  // wasShownAtOnce keeps its value from the first render. Media that was there from the start
  // needs no preview, while for media that arrives later it stays false, so the preview isn't
  // removed in the middle of the fade.
  const thumbDataUri = icon || avatarUrl || wasShownAtOnce ? undefined : photo?.thumbnail?.dataUri;
  const thumbRef = useBlurredCanvas(thumbDataUri, false, isMobile && !HAS_CANVAS_FILTER);

  // A photo counts before its file has arrived. Otherwise the initials would show up while it
  // loads.
  const hasMedia = !icon && Boolean(photo || avatarUrl);

  // Once a video may no longer play, it goes back to its start, so that it doesn't continue from
  // the middle when its slide becomes active again.
  useDeferredEffect(() => {
    if (!canPlayVideo && videoRef.current) videoRef.current.currentTime = 0;
  }, [canPlayVideo]);

  function renderContent() {
    if (icon) return <Icon name={icon} />;

    if (hasMedia) {
      return (
        <>
          {thumbDataUri && <canvas ref={thumbRef} className="thumb" />}
          {avatarUrl && <img src={avatarUrl} className="thumb" alt="" draggable={false} />}
          {videoUrl && (
            <OptimizedVideo
              key={videoUrl}
              ref={videoRef}
              canPlay={canPlayVideo}
              src={videoUrl}
              className={fullMediaClassName}
              muted
              loop
              playsInline
              disablePictureInPicture
              draggable={false}
              onReady={() => setReadyVideoUrl(videoUrl)}
            />
          )}
          {photoUrl && <img src={photoUrl} className={fullMediaClassName} alt="" draggable={false} />}
        </>
      );
    }

    // Reached if there is no photo and the avatar is missing or hasn't loaded yet.
    if (peer) return renderText(getAvatarInitials(name, chat), ['hq_emoji']);

    return (
      <div className="spinner-wrapper">
        <Spinner color="white" />
      </div>
    );
  }

  // Without media there is nothing to open, so the element then gets no press handler even if
  // onClick is given.
  return (
    <div
      className={joinClassNames(
        'ProfilePhoto',
        getPeerColorClass(peer),
        getAvatarIconClass(icon),
        !isSavedMessages && !hasMedia && 'no-photo',
      )}
      // Screen readers already read the name below the photo.
      {...(onClick && hasMedia
        ? { ...makePressable(onClick), 'aria-label': `${translate('AttachPhoto')}: ${name}` }
        : { 'aria-hidden': true })}
    >
      {renderContent()}
    </div>
  );
};

export default memo(ProfilePhoto);
