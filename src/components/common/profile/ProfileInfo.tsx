import { fetchMedia, getMediaFromMemory } from '../../../app/mediaLoader';
import Vexel, {
  attachGestureCapture,
  GestureDirection,
  HAS_COARSE_POINTER,
  memo,
  REM,
  useDeferredEffect,
  useEffectWithPrevious,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getUserStatus, isChatChannel, isUserOnline } from '../../../global/helpers';
import {
  selectChat,
  selectChatFullInfo,
  selectCurrentMessageList,
  selectTabRecord,
  selectThreadMessagesCount,
  selectUser,
  selectUserFullInfo,
  selectUserStatus,
} from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { EMPTY_LIST } from '../../../shared/collections';
import { ApiMediaFormat } from '../../../shared/constants';
import { isUserId } from '../../../shared/peerIds';
import type { AppChat, AppPhoto, AppTopic, AppUser, AppUserStatus } from '../../../shared/types';
import { preventMessageInputBlurWithBubbling } from '../../ui/helpers/preventMessageInputBlur';
import Transition from '../../ui/Transition';
import Avatar from '../avatar/Avatar';
import { makePressable } from '../helpers/makePressable';
import { renderText } from '../helpers/renderText';
import Icon from '../Icon';
import FullNameTitle from '../peers/FullNameTitle';
import TopicIcon from '../topics/TopicIcon';
import ProfilePhoto from './ProfilePhoto';
import './ProfileInfo.scss';

type OwnProps = {
  /** Of a user or a chat. */
  userId: string;
  /** The current user's own profile, instead of the saved messages. */
  forceShowSelf?: boolean;
  canPlayVideo: boolean;
};

type StateProps = {
  isConnected: boolean;
  user?: AppUser;
  userStatus?: AppUserStatus;
  chat?: AppChat;
  personalPhoto?: AppPhoto;
  profilePhoto?: AppPhoto;
  fallbackPhoto?: AppPhoto;
  isSavedMessages: boolean;
  /** Which of the photos the media viewer shows. */
  viewedIndex?: number;
  topic?: AppTopic;
  messagesCount?: number;
};

const PRELOADED_PHOTOS = 4;
const EMOJI_STATUS_SIZE = 24;
const TOPIC_ICON_SIZE = 7.5 * REM;

const ProfileInfo = ({
  forceShowSelf,
  canPlayVideo,
  isConnected,
  user,
  userStatus,
  chat,
  personalPhoto,
  profilePhoto,
  fallbackPhoto,
  isSavedMessages,
  viewedIndex,
  topic,
  messagesCount,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const photoAreaRef = usePersistentRef<HTMLDivElement>();

  const photos: AppPhoto[] = (!isSavedMessages && (user?.photos ?? chat?.photos)) || EMPTY_LIST;
  const lastIndex = Math.max(photos.length - 1, 0);
  const [slide, setSlide] = useState({ index: 0, isAnimated: true });
  const index = Math.min(slide.index, lastIndex);
  const isFirst = index === 0;
  const isLast = index === lastIndex;

  function moveTo(newIndex: number, isAnimated = true) {
    if (newIndex >= 0 && newIndex <= lastIndex) setSlide({ index: newIndex, isAnimated });
  }

  // Loading the same photos again changes nothing.
  const photoIds = photos.map(({ id }) => id).join();
  useEffectWithPrevious(
    ([, previousPhotoIds]) => {
      // What the viewer shows is in its place when it closes.
      if (viewedIndex !== undefined) moveTo(viewedIndex, false);
      else if (previousPhotoIds !== photoIds) moveTo(0, false);
    },
    [viewedIndex, photoIds],
  );

  useDeferredEffect(() => {
    for (const { id } of photos.slice(index, index + PRELOADED_PHOTOS)) {
      const mediaHash = `photo${id}?size=c`;
      if (!getMediaFromMemory(mediaHash)) void fetchMedia(mediaHash, ApiMediaFormat.BlobUrl);
    }
  }, [index, photoIds]);

  const userId = user?.id;
  useDeferredEffect(() => {
    if (isConnected && userId && !forceShowSelf) getActions().loadFullUser({ userId });
  }, [isConnected, userId, forceShowSelf]);

  const handleSwipe = useStableCallback((_event: unknown, direction: GestureDirection) => {
    if (direction !== GestureDirection.Left && direction !== GestureDirection.Right) return false;

    // The photo follows the finger, and the first one lies where people begin to read.
    const isForwards = (direction === GestureDirection.Left) !== Boolean(translate.isRtl);
    moveTo(isForwards ? index + 1 : index - 1);
    return true;
  });

  const hasPhotoArea = Boolean((user || chat) && !topic);
  useDeferredEffect(() => {
    if (!HAS_COARSE_POINTER || !hasPhotoArea) return undefined;
    return attachGestureCapture(photoAreaRef.current!, {
      selectorToPreventScroll: '.Profile, .settings-content',
      onSwipe: handleSwipe,
    });
  }, [hasPhotoArea]);

  if (!user && !chat) return undefined;

  if (topic) {
    return (
      <div className="ProfileInfo-topic" dir={translate.isRtl ? 'rtl' : undefined}>
        <TopicIcon
          topic={topic}
          size={TOPIC_ICON_SIZE}
          className="topic-icon"
          letterClassName="topic-icon-title"
          noLoopLimit
        />
        <h3 dir="auto">{renderText(topic.title)}</h3>
        <p dir="auto">
          {messagesCount ? translate('Chat.Title.Topic', messagesCount, 'i') : translate('lng_forum_no_messages')}
        </p>
      </div>
    );
  }

  function renderPersonalPhotoNotice(photo: AppPhoto) {
    return (
      <div className={joinClassNames('photo-notice', !isFirst && 'hidden')} aria-hidden={!isFirst}>
        {translate(photo.isVideo ? 'UserInfo.CustomVideo' : 'UserInfo.CustomPhoto')}
      </div>
    );
  }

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

  function renderStatus() {
    if (user) {
      return (
        <div className={joinClassNames('status', isUserOnline(user, userStatus) && 'online')}>
          <span className="user-status" dir="auto">
            {getUserStatus(translate, user, userStatus)}
          </span>
        </div>
      );
    }
    return (
      <span className="status" dir="auto">
        {translate(isChatChannel(chat!) ? 'Subscribers' : 'Members', chat!.membersCount ?? 0, 'i')}
      </span>
    );
  }

  const photo = isSavedMessages ? undefined : (photos[index] ?? personalPhoto ?? profilePhoto ?? fallbackPhoto);
  const isAnimated = slide.isAnimated && slide.index === index;

  return (
    <div className={joinClassNames('ProfileInfo', forceShowSelf && 'self')} dir={translate.isRtl ? 'rtl' : undefined}>
      <div ref={photoAreaRef} className="photo-area">
        {photos.length > 1 && (
          <div className="photo-dashes" aria-hidden>
            {photos.map(({ id }, dashIndex) => (
              <span key={id} className={joinClassNames('photo-dash', dashIndex === index && 'current')} />
            ))}
          </div>
        )}
        {!forceShowSelf && personalPhoto && renderPersonalPhotoNotice(personalPhoto)}
        {forceShowSelf && fallbackPhoto && renderPublicPhotoNotice(fallbackPhoto)}
        <Transition
          activeKey={index}
          name={isAnimated ? (translate.isRtl ? 'slideRtl' : 'slide') : 'none'}
          direction={translate.isRtl ? 'inverse' : 'auto'}
        >
          {(isActive) => (
            <ProfilePhoto
              key={index}
              user={user}
              chat={chat}
              photo={photo}
              isSavedMessages={isSavedMessages}
              canPlayVideo={isActive && canPlayVideo}
            />
          )}
        </Transition>
        {!isFirst && (
          <button
            type="button"
            className="photo-switch previous"
            aria-label={translate('AccDescrPrevious')}
            onMouseDown={preventMessageInputBlurWithBubbling}
            onClick={() => moveTo(index - 1)}
          >
            <Icon name="previous" />
          </button>
        )}
        {!isLast && (
          <button
            type="button"
            className="photo-switch next"
            aria-label={translate('Next')}
            onMouseDown={preventMessageInputBlurWithBubbling}
            onClick={() => moveTo(index + 1)}
          >
            <Icon name="next" />
          </button>
        )}
      </div>
      <div className="info" dir={translate.isRtl ? 'rtl' : 'auto'}>
        <FullNameTitle
          peer={(user ?? chat)!}
          withEmojiStatus
          emojiStatusSize={EMOJI_STATUS_SIZE}
          isSavedMessages={isSavedMessages}
          noLoopLimit
          canCopyTitle
        />
        {!isSavedMessages && renderStatus()}
      </div>
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { userId, forceShowSelf }): StateProps => {
    const user = selectUser(global, userId);
    const chat = selectChat(global, userId);
    const userFullInfo = isUserId(userId) ? selectUserFullInfo(global, userId) : undefined;
    const { avatarOwnerId, mediaId } = selectTabRecord(global).mediaViewer;
    const threadId = chat?.isForum ? selectCurrentMessageList(global)?.threadId : undefined;
    const topic = threadId === undefined ? undefined : chat?.topics?.[threadId];

    return {
      isConnected: global.connectionState === 'connectionStateReady',
      user,
      userStatus: selectUserStatus(global, userId),
      chat,
      personalPhoto: userFullInfo?.personalPhoto,
      profilePhoto: userFullInfo ? userFullInfo.profilePhoto : selectChatFullInfo(global, userId)?.profilePhoto,
      fallbackPhoto: userFullInfo?.fallbackPhoto,
      isSavedMessages: Boolean(!forceShowSelf && user?.isSelf),
      // It also shows the photos of others, and those in messages.
      viewedIndex: avatarOwnerId === userId ? mediaId : undefined,
      topic,
      messagesCount: topic && selectThreadMessagesCount(global, userId, topic.id),
    };
  })(ProfileInfo),
);
