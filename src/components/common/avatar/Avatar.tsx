import Vexel, {
  memo,
  useImmediatePress,
  useMediaHashUrl,
  useMemo,
  useOpenClassNames,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import {
  getChatAvatarHash,
  getPeerStoryHtmlId,
  getSenderTitle,
  getVideoAvatarMediaHash,
  isPeerChat,
} from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import type { AppPeer, AppPhoto } from '../../../shared/types';
import { makePressKeyHandler } from '../../ui/helpers/pressKey';
import OptimizedVideo from '../../ui/OptimizedVideo';
import { renderText } from '../helpers/renderText';
import AvatarStoryCircle from './AvatarStoryCircle';
import { getAvatarIcon, getAvatarIconClass, getAvatarInitials } from './avatarContent';
import { getPeerColorClass } from './peerColorClass';
import './Avatar.scss';

export type AvatarSize = 'micro' | 'mini' | 'tiny' | 'small' | 'small-mobile' | 'medium' | 'large' | 'giant' | 'jumbo';

type OwnProps = {
  className?: string;
  size?: AvatarSize;
  peer?: AppPeer;
  /** Shown when there is no peer, or when the peer's own avatar is not wanted. */
  photo?: AppPhoto;
  /** The name for the initials of somebody without a record. */
  text?: string;
  isSavedMessages?: boolean;
  /** Plays `photo` when it is a video. */
  withVideo?: boolean;
  /** Draws a ring around the avatar of a peer with stories. */
  withStory?: boolean;
  /** Leaves the room for a ring that somebody else draws. */
  forPremiumPromo?: boolean;
  withStoryGap?: boolean;
  /** A ring without segments. */
  withStorySolid?: boolean;
  forceUnreadStorySolid?: boolean;
  loopIndefinitely?: boolean;
  noPersonalPhoto?: boolean;
  onClick?: (event: MouseEvent | KeyboardEvent, hasMedia: boolean) => void;
};

const MAX_PLAYS = 3;

const Avatar = ({
  className,
  size = 'large',
  peer,
  photo,
  text,
  isSavedMessages,
  withVideo,
  withStory,
  forPremiumPromo,
  withStoryGap,
  withStorySolid,
  forceUnreadStorySolid,
  loopIndefinitely,
  noPersonalPhoto,
  onClick,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const playsRef = usePersistentRef(0);
  const [isVideoOver, setIsVideoOver] = useState(false);

  const chat = peer && isPeerChat(peer) ? peer : undefined;
  const name = peer ? getSenderTitle(translate, peer) : text;
  const icon = getAvatarIcon(peer, isSavedMessages);

  const isOwnPhotoWanted = Boolean(chat || (peer && !noPersonalPhoto));
  const imageHash = isOwnPhotoWanted
    ? getChatAvatarHash(peer!, size === 'jumbo' ? 'big' : 'normal')
    : photo && `photo${photo.id}?size=m`;
  const hasVideo = Boolean(withVideo && photo?.isVideo && !isOwnPhotoWanted);

  const imageUrl = useMediaHashUrl(!icon && imageHash);
  const videoUrl = useMediaHashUrl(!icon && hasVideo && getVideoAvatarMediaHash(photo!));
  const hasMedia = Boolean(imageUrl || videoUrl);
  const imageClassNames = useOpenClassNames(imageUrl);

  const initials = icon || hasMedia ? undefined : getAvatarInitials(name, chat);
  const initialsContent = useMemo(
    () => initials && renderText(initials, [size === 'jumbo' ? 'hq_emoji' : 'emoji']),
    [initials, size],
  );

  const handleVideoEnded = useStableCallback(() => {
    playsRef.current++;
    if (playsRef.current >= MAX_PLAYS) setIsVideoOver(true);
  });

  const press = useStableCallback((event: MouseEvent | KeyboardEvent) => {
    onClick?.(event, hasMedia || Boolean(isSavedMessages));
  });
  const { handleClick, handleMouseDown } = useImmediatePress(onClick && press);
  // The name stands beside an avatar: screen readers need it only for one that is pressed by itself.
  const accessibleProps = onClick
    ? {
        role: 'button',
        tabIndex: 0,
        'aria-label': name,
        onClick: handleClick,
        onMouseDown: handleMouseDown,
        onKeyDown: makePressKeyHandler(press),
      }
    : { 'aria-hidden': true };

  const hasStories = Boolean(peer?.hasStories);

  return (
    <div
      id={withStory && peer ? getPeerStoryHtmlId(peer.id) : undefined}
      className={joinClassNames(
        'Avatar',
        `size-${size}`,
        className,
        getPeerColorClass(peer),
        getAvatarIconClass(icon),
        chat?.isForum && 'forum',
        ((withStory && hasStories) || forPremiumPromo) && 'with-story-circle',
        forPremiumPromo && 'with-outer-ring',
        withStorySolid && hasStories && 'with-story-solid',
        withStorySolid && (peer?.hasUnreadStories || forceUnreadStorySolid) && 'has-unread-story',
        onClick && 'interactive',
        !isSavedMessages && !imageUrl && 'no-photo',
      )}
      data-peer-id={peer?.id}
      {...accessibleProps}
    >
      <div className="inner" dir="auto">
        {icon && <i className={`Avatar__icon icon icon-${icon}`} />}
        {imageUrl && (
          <img
            src={imageUrl}
            className={joinClassNames('Avatar__media avatar-media', imageClassNames, videoUrl && 'poster')}
            alt=""
            decoding="async"
            draggable={false}
          />
        )}
        {videoUrl && !isVideoOver && (
          <OptimizedVideo
            canPlay
            src={videoUrl}
            className="Avatar__media avatar-media poster"
            muted
            loop={loopIndefinitely}
            playsInline
            disablePictureInPicture
            draggable={false}
            onEnded={handleVideoEnded}
          />
        )}
        {initialsContent}
      </div>
      {withStory && hasStories && <AvatarStoryCircle peerId={peer!.id} size={size} withExtraGap={withStoryGap} />}
    </div>
  );
};

export default memo(Avatar);
