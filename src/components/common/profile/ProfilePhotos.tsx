/*
 * Lets the user move through the photos of a user or chat by swipes, with the two switch buttons
 * or through the notice about the public photo, and opens the current one in the media viewer.
 * These ways all end in moveTo of useCarousel, which owns the position. The hook also follows the
 * media viewer, goes back to the start when the list changes, and requests the coming photos
 * early. The position is an index in the photo list, and the separate photo props step in when the
 * list has nothing there.
 */
import { fetchMedia, getMediaFromMemory } from '../../../app/media';
import Vexel, {
  attachGestureCapture,
  GestureDirection,
  HAS_COARSE_POINTER,
  useDeferredEffect,
  useEffectWithPrevious,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import { joinClassNames } from '../../../shared/classNames';
import { EMPTY_LIST } from '../../../shared/collections';
import { ApiMediaFormat } from '../../../shared/constants';
import { MediaViewerOrigin } from '../../../shared/enums';
import type { AppChat, AppPhoto, AppUser } from '../../../shared/types';
import { preventMessageInputBlurWithBubbling } from '../../ui/helpers/preventMessageInputBlur';
import Icon from '../../ui/Icon';
import Transition from '../../ui/transitions/Transition';
import Avatar from '../avatar/Avatar';
import { makePressable } from '../helpers/makePressable';
import ProfilePhoto from './ProfilePhoto';

type OwnProps = {
  user?: AppUser;
  chat?: AppChat;
  personalPhoto?: AppPhoto;
  profilePhoto?: AppPhoto;
  fallbackPhoto?: AppPhoto;
  isOwnProfile?: boolean;
  isSavedMessages: boolean;
  canPlayVideo: boolean;
  /** The index of the photo that is open in the media viewer. */
  viewedIndex?: number;
};

const PRELOADED_PHOTOS = 4;

/** Shows the photos of a profile one by one. */
const ProfilePhotos = ({
  user,
  chat,
  personalPhoto,
  profilePhoto,
  fallbackPhoto,
  isOwnProfile,
  isSavedMessages,
  canPlayVideo,
  viewedIndex,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const isRtl = Boolean(translate.isRtl);
  const ref = usePersistentRef<HTMLDivElement>();
  // An empty list leads to lastIndex 0, so the only slide is first and last at once and neither
  // switch button is rendered.
  const photos: AppPhoto[] = (!isSavedMessages && (user?.photos ?? chat?.photos)) || EMPTY_LIST;
  const { index, lastIndex, isAnimated, moveTo } = useCarousel(photos, viewedIndex);
  const isFirst = index === 0;
  const isLast = index === lastIndex;

  const handleSwipe = useStableCallback((_event: unknown, direction: GestureDirection) => {
    if (direction !== GestureDirection.Left && direction !== GestureDirection.Right) return false;

    // The photo follows the finger. In right-to-left languages, the next photo is at the left.
    const isForwards = (direction === GestureDirection.Left) !== isRtl;
    // From index 1, a swipe to the left leads to 2 in left-to-right languages and to 0 in
    // right-to-left ones. At the ends moveTo ignores the step, and true is returned all the same.
    moveTo(isForwards ? index + 1 : index - 1);
    return true;
  });

  // The gestures are attached once, which relies on handleSwipe being a stable callback. A plain
  // closure would count each swipe from the index of the first render.
  useDeferredEffect(() => {
    if (!HAS_COARSE_POINTER) return undefined;
    return attachGestureCapture(ref.current!, {
      selectorToPreventScroll: '.Profile, .settings-content',
      onSwipe: handleSwipe,
    });
  }, []);

  const openPhoto = useStableCallback(() => {
    const origin = isOwnProfile ? MediaViewerOrigin.SettingsAvatar : MediaViewerOrigin.ProfileAvatar;
    // mediaId is the position in the list, not the id of a photo. ProfileInfo hands the same
    // number back as viewedIndex while the viewer shows this peer.
    getActions().openMediaViewer({ avatarOwnerId: (user ?? chat)?.id, mediaId: index, origin });
  });

  function renderPersonalPhotoNotice({ isVideo }: AppPhoto) {
    return (
      <div className={joinClassNames('photo-notice', !isFirst && 'hidden')} aria-hidden={!isFirst}>
        {translate(isVideo ? 'UserInfo.CustomVideo' : 'UserInfo.CustomPhoto')}
      </div>
    );
  }

  // On the first of several photos, the notice is a button that leads to the last one. On the last
  // photo it is a plain label. With three photos it is visible at 0 and 2 and hidden at 1.
  function renderPublicPhotoNotice(photo: AppPhoto) {
    const isShown = isFirst || isLast;
    const showPublicPhoto = isFirst && !isLast ? () => moveTo(lastIndex) : undefined;
    return (
      <div
        className={joinClassNames('photo-notice', !isShown && 'hidden')}
        aria-hidden={!isShown}
        {...makePressable(showPublicPhoto)}
      >
        {!isLast && <Avatar photo={photo} size="mini" />}
        {translate(photo.isVideo ? 'UserInfo.PublicVideo' : 'UserInfo.PublicPhoto')}
      </div>
    );
  }

  function renderSwitch(way: 'previous' | 'next', label: string, newIndex: number) {
    return (
      <button
        type="button"
        className={`photo-switch ${way}`}
        aria-label={label}
        onMouseDown={preventMessageInputBlurWithBubbling}
        onClick={() => moveTo(newIndex)}
      >
        <Icon name={way} />
      </button>
    );
  }

  // While the list has no photo at this index, for example before it has loaded, the personal
  // photo comes before the profile photo, and the fallback photo is the last choice.
  const photo = isSavedMessages ? undefined : (photos[index] ?? personalPhoto ?? profilePhoto ?? fallbackPhoto);

  return (
    <div ref={ref} className="photo-area">
      {photos.length > 1 && (
        <div className="photo-dashes" aria-hidden>
          {photos.map(({ id }, dashIndex) => (
            <span key={id} className={joinClassNames('photo-dash', dashIndex === index && 'current')} />
          ))}
        </div>
      )}
      {!isOwnProfile && personalPhoto && renderPersonalPhotoNotice(personalPhoto)}
      {isOwnProfile && fallbackPhoto && renderPublicPhotoNotice(fallbackPhoto)}
      <Transition
        activeKey={index}
        name={isAnimated ? (isRtl ? 'slideRtl' : 'slide') : 'none'}
        direction={isRtl ? 'inverse' : 'auto'}
      >
        {(isActive) => (
          <ProfilePhoto
            key={index}
            user={user}
            chat={chat}
            photo={photo}
            isSavedMessages={isSavedMessages}
            canPlayVideo={isActive && canPlayVideo}
            onClick={openPhoto}
          />
        )}
      </Transition>
      {!isFirst && renderSwitch('previous', translate('AccDescrPrevious'), index - 1)}
      {!isLast && renderSwitch('next', translate('Next'), index + 1)}
    </div>
  );
};

function useCarousel(photos: AppPhoto[], viewedIndex?: number) {
  const lastIndex = Math.max(photos.length - 1, 0);
  // Both values share one state, so that a new index never renders with the animation setting of
  // the previous move.
  const [slide, setSlide] = useState({ index: 0, isAnimated: true });
  // The stored index can lie past the end after photos have been removed. If it is 2 and two
  // photos are left, lastIndex is 1 and the slide at 1 is shown.
  const index = Math.min(slide.index, lastIndex);

  // Targets outside the list are dropped, not clamped, so callers may pass index - 1 or index + 1
  // unchecked.
  function moveTo(newIndex: number, isAnimated = true) {
    if (newIndex >= 0 && newIndex <= lastIndex) setSlide({ index: newIndex, isAnimated });
  }

  // The ids are compared, since the same photos may be loaded again.
  const photoIds = photos.map(({ id }) => id).join();
  // If viewedIndex becomes undefined and the list is the same, neither branch applies and the
  // position stays. If the list changes while the viewer is open, the index of the viewer takes
  // precedence over the return to 0.
  useEffectWithPrevious(
    ([, previousPhotoIds]) => {
      // When the media viewer closes, the profile shows the photo that was open in it.
      if (viewedIndex !== undefined) moveTo(viewedIndex, false);
      else if (previousPhotoIds !== photoIds) moveTo(0, false);
    },
    [viewedIndex, photoIds],
  );

  // Covers the current photo and up to three after it: 0 to 3 at the start, but only 3 and 4 at
  // index 3 of five photos. The hash has to equal the one that ProfilePhoto builds for a still
  // photo, or another file would be loaded in advance.
  useDeferredEffect(() => {
    for (const { id } of photos.slice(index, index + PRELOADED_PHOTOS)) {
      const mediaHash = `photo${id}?size=c`;
      if (!getMediaFromMemory(mediaHash)) void fetchMedia(mediaHash, ApiMediaFormat.BlobUrl);
    }
  }, [index, photoIds]);

  // If the index had to be clamped, the shown photo has vanished and nobody has moved, so the
  // change isn't animated.
  return { index, lastIndex, isAnimated: slide.isAnimated && slide.index === index, moveTo };
}

export default ProfilePhotos;
