import { useTimelyLoad } from '../../../app/hooks/useTimelyLoad';
import Vexel, {
  cancelEvent,
  HAS_COARSE_POINTER,
  memo,
  type ObserveFn,
  useImmediatePress,
  useMediaHashUrl,
  useMemo,
  useOpenClassNames,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import {
  getChatAvatarHash,
  getPeerStoryHtmlId,
  getSenderTitle,
  getVideoAvatarMediaHash,
  isPeerChat,
} from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import type { StoryViewerOrigin } from '../../../shared/enums';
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
  /** Shown if there is no peer, or instead of the peer's own avatar. */
  photo?: AppPhoto;
  /** The name from which the initials are taken if there is no peer. */
  text?: string;
  isSavedMessages?: boolean;
  /** Plays `photo` if it's a video. */
  withVideo?: boolean;
  /** Draws a ring around the avatar if the peer has stories. A press then opens them. */
  withStory?: boolean;
  /** In `full` mode, the stories of other people follow. */
  storyViewerMode?: 'single-peer' | 'full' | 'disabled';
  storyViewerOrigin?: StoryViewerOrigin;
  /** Leaves room for a ring that is drawn by another component. */
  forPremiumPromo?: boolean;
  withStoryGap?: boolean;
  /** The ring isn't divided into segments. */
  withStorySolid?: boolean;
  forceUnreadStorySolid?: boolean;
  loopIndefinitely?: boolean;
  noPersonalPhoto?: boolean;
  /** The name beside the avatar opens the same, so the avatar is no separate stop for the keyboard. */
  isDecorative?: boolean;
  /** Lets avatars out of sight wait for what the user is waiting for. */
  observeIntersection?: ObserveFn;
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
  storyViewerMode = 'single-peer',
  storyViewerOrigin,
  forPremiumPromo,
  withStoryGap,
  withStorySolid,
  forceUnreadStorySolid,
  loopIndefinitely,
  noPersonalPhoto,
  isDecorative,
  observeIntersection,
  onClick,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const playsRef = usePersistentRef(0);
  const [isVideoOver, setIsVideoOver] = useState(false);

  const chat = peer && isPeerChat(peer) ? peer : undefined;
  const name = peer ? getSenderTitle(translate, peer) : text;
  const icon = getAvatarIcon(peer, isSavedMessages, text);

  const isOwnPhotoWanted = Boolean(chat || (peer && !noPersonalPhoto));
  const imageHash = isOwnPhotoWanted
    ? getChatAvatarHash(peer!, size === 'jumbo' ? 'big' : 'normal')
    : photo && `photo${photo.id}?size=m`;
  const canLoad = useTimelyLoad(ref, imageHash ? observeIntersection : undefined);
  const hasVideo = Boolean(withVideo && photo?.isVideo && !isOwnPhotoWanted);

  const imageUrl = useMediaHashUrl(!icon && imageHash, !canLoad);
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

  const hasStories = Boolean(peer?.hasStories);
  const canOpenStories = Boolean(withStory && hasStories && storyViewerMode !== 'disabled');
  const press = useStableCallback((event: MouseEvent | KeyboardEvent) => {
    if (!canOpenStories) {
      onClick?.(event, hasMedia || Boolean(isSavedMessages));
      return;
    }
    // Otherwise, the click would reach the row around the avatar, which opens the chat.
    cancelEvent(event);
    const isSinglePeer = storyViewerMode === 'single-peer';
    getActions().openStoryViewer({ peerId: peer!.id, isSinglePeer, origin: storyViewerOrigin });
  });
  const { handleClick, handleMouseDown } = useImmediatePress(onClick || canOpenStories ? press : undefined);
  const pointerProps = {
    onClick: canOpenStories && !HAS_COARSE_POINTER ? cancelEvent : handleClick,
    onMouseDown: handleMouseDown,
  };
  // The name is usually beside the avatar. So screen readers only read avatars that can be pressed separately. For
  // stories, they use the list of stories.
  const accessibleProps =
    onClick && !isDecorative
      ? {
          role: 'button',
          tabIndex: 0,
          'aria-label': name,
          onKeyDown: makePressKeyHandler(press),
        }
      : { 'aria-hidden': true };

  return (
    <div
      ref={ref}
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
      {...pointerProps}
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
