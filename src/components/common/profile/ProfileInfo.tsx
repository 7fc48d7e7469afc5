/*
 * Shows the head of a profile: the photos, name and status of a user or chat, or the icon and
 * title of a forum topic. The container looks up one id as a user and as a chat, and the component
 * renders nothing while neither is found. Once there is a connection, the full info of a user is
 * requested, and the photos found in it reach ProfilePhotos through the container.
 */
import Vexel, { memo, REM, useDeferredEffect, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { isChatChannel, isUserOnline } from '../../../global/helpers';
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
import { isUserId } from '../../../shared/peerIds';
import type { AppChat, AppPhoto, AppTopic, AppUser, AppUserStatus } from '../../../shared/types';
import { openStatusStickerSet } from '../helpers/openStatusStickerSet';
import { renderText } from '../helpers/renderText';
import FullNameTitle from '../peers/FullNameTitle';
import { useUserStatusText } from '../peers/useUserStatusText';
import TopicIcon from '../topics/TopicIcon';
import ProfilePhotos from './ProfilePhotos';
import './ProfileInfo.scss';

type OwnProps = {
  /** The id of a user or chat. */
  userId: string;
  /** Shows the profile of the current user instead of Saved Messages. */
  forceShowSelf?: boolean;
  canPlayVideo: boolean;
};

type StateProps = {
  isConnected: boolean;
  user?: AppUser;
  userStatus?: AppUserStatus;
  chat?: AppChat;
  /**
   * Comes from the full info of a user, like fallbackPhoto, so both are undefined for chats and
   * until that info has loaded.
   */
  personalPhoto?: AppPhoto;
  profilePhoto?: AppPhoto;
  fallbackPhoto?: AppPhoto;
  isSavedMessages: boolean;
  /** The index of the photo that is open in the media viewer. */
  viewedIndex?: number;
  topic?: AppTopic;
  /**
   * Undefined means that the number isn't known, which is shown differently from 0.
   */
  messagesCount?: number;
};

const EMOJI_STATUS_SIZE = 24;
const TOPIC_ICON_SIZE = 7.5 * REM;

/**
 * The props that aren't named here, among them the three photos and viewedIndex, go on to
 * ProfilePhotos unread.
 */
const ProfileInfo = ({
  forceShowSelf,
  isConnected,
  user,
  userStatus,
  chat,
  isSavedMessages,
  topic,
  messagesCount,
  ...photoProps
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // Runs for chats as well, with an undefined user, because hooks can't be called conditionally.
  // For the same reason, the early returns come after the last hook.
  const userStatusText = useUserStatusText(user, userStatus);

  const userId = user?.id;
  // isConnected is a dependency, so the info is requested again after each reconnection. Chats
  // have no user id here and request nothing.
  useDeferredEffect(() => {
    if (isConnected && userId && !forceShowSelf) getActions().loadFullUser({ userId });
  }, [isConnected, userId, forceShowSelf]);

  const peer = user ?? chat;
  if (!peer) return undefined;
  // The container finds topics only through the chat, so a topic implies that chat is set.
  if (topic) return <TopicHeader topic={topic} groupTitle={chat!.title} messagesCount={messagesCount} />;

  function renderStatus() {
    if (user) {
      return (
        <div className={joinClassNames('status', isUserOnline(user, userStatus) && 'online')}>
          <span className="user-status" dir="auto">
            {userStatusText}
          </span>
        </div>
      );
    }
    // Without a user, the peer check above leaves only a chat. A member count that isn't known is
    // shown as 0.
    return (
      <span className="status" dir="auto">
        {translate(isChatChannel(chat!) ? 'Subscribers' : 'Members', chat!.membersCount ?? 0, 'i')}
      </span>
    );
  }

  return (
    <div className={joinClassNames('ProfileInfo', forceShowSelf && 'self')} dir={translate.isRtl ? 'rtl' : undefined}>
      <ProfilePhotos
        user={user}
        chat={chat}
        isOwnProfile={forceShowSelf}
        isSavedMessages={isSavedMessages}
        {...photoProps}
      />
      <div className="info" dir={translate.isRtl ? 'rtl' : 'auto'}>
        <FullNameTitle
          peer={peer}
          withEmojiStatus
          emojiStatusSize={EMOJI_STATUS_SIZE}
          isSavedMessages={isSavedMessages}
          noLoopLimit
          canCopyTitle
          onEmojiStatusClick={() =>
            user ? getActions().openPremiumModal({ fromUserId: user.id }) : openStatusStickerSet(chat!.id)
          }
        />
        {!isSavedMessages && renderStatus()}
      </div>
    </div>
  );
};

type TopicHeaderProps = { topic: AppTopic; groupTitle: string; messagesCount?: number };

const TopicHeader = ({ topic, groupTitle, messagesCount }: TopicHeaderProps) => {
  const translate = useTranslateFunction();

  // With an unknown count, the title of the group takes the place of the number. A count of 0 gets
  // a text of its own, and 12 is passed to the translation as the number to insert.
  function describeCount() {
    if (messagesCount === undefined) return renderText(groupTitle);
    return messagesCount ? translate('Chat.Title.Topic', messagesCount, 'i') : translate('lng_forum_no_messages');
  }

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
      <p dir="auto">{describeCount()}</p>
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { userId, forceShowSelf }): StateProps => {
    const user = selectUser(global, userId);
    const chat = selectChat(global, userId);
    // The id of a chat gives undefined here, which makes profilePhoto below come from the full
    // info of the chat instead.
    const userFullInfo = isUserId(userId) ? selectUserFullInfo(global, userId) : undefined;
    const { avatarOwnerId, mediaId } = selectTabRecord(global).mediaViewer;
    // The topic depends on the message list that is currently open, not on a prop. If its thread
    // isn't among the topics of this chat, the normal profile is shown.
    const threadId = chat?.isForum ? selectCurrentMessageList(global)?.threadId : undefined;
    const topic = threadId === undefined ? undefined : chat?.topics?.[threadId];

    // As soon as the full info of a user exists, its profilePhoto counts even if it is undefined.
    // The chat's full info is only asked when there is none for a user.
    return {
      isConnected: global.connectionState === 'connectionStateReady',
      user,
      userStatus: selectUserStatus(global, userId),
      chat,
      personalPhoto: userFullInfo?.personalPhoto,
      profilePhoto: userFullInfo ? userFullInfo.profilePhoto : selectChatFullInfo(global, userId)?.profilePhoto,
      fallbackPhoto: userFullInfo?.fallbackPhoto,
      isSavedMessages: Boolean(!forceShowSelf && user?.isSelf),
      // The media viewer may show the photos of another peer, or those of messages.
      viewedIndex: avatarOwnerId === userId ? mediaId : undefined,
      topic,
      messagesCount: topic && selectThreadMessagesCount(global, userId, topic.id),
    };
  })(ProfileInfo),
);
