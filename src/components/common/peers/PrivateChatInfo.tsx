/*
 * Shows a user as a row with an avatar, a name and a status line. The wrapper at the end looks up
 * the user, the status and the messages by userId and passes them in next to the props of the
 * owner. Props that aren't destructured by name end up in statusProps, and renderCommonStatus gets
 * the first say on them; only if it returns nothing are the username and the online text shown.
 */
import Vexel, { memo, useDeferredEffect, useTranslateFunction, type VexelNode } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getMainUsername, isUserOnline } from '../../../global/helpers';
import { selectChatMessages, selectUser, selectUserStatus } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import type { StoryViewerOrigin } from '../../../shared/enums';
import type { AppChatMember, AppUser, AppUserStatus } from '../../../shared/types';
import RippleEffect from '../../ui/RippleEffect';
import Avatar, { type AvatarSize } from '../avatar/Avatar';
import FullNameTitle from './FullNameTitle';
import { getRankLabel } from './rankLabel';
import { type CommonStatusProps, renderCommonStatus } from './renderCommonStatus';
import { useAvatarViewer } from './useAvatarViewer';
import { useUserStatusText } from './useUserStatusText';
import './ChatInfo.scss';

type OwnProps = CommonStatusProps & {
  userId: string;
  /** Shows the current user by name instead of as Saved Messages. */
  forceShowSelf?: boolean;
  className?: string;
  avatarSize?: AvatarSize;
  /** A press on the avatar opens the photos of the user. */
  withMediaViewer?: boolean;
  withUsername?: boolean;
  withFullInfo?: boolean;
  /** Shows "updating" while the messages of the chat aren't loaded. */
  withUpdatingStatus?: boolean;
  noRtl?: boolean;
  noStatusOrTyping?: boolean;
  withStory?: boolean;
  storyViewerOrigin?: StoryViewerOrigin;
  noEmojiStatus?: boolean;
  emojiStatusSize?: number;
  /** The data for the label of an owner or admin. */
  adminMember?: Pick<AppChatMember, 'isOwner' | 'customTitle'>;
  ripple?: boolean;
  onEmojiStatusClick?: () => void;
};

type StateProps = {
  user?: AppUser;
  userStatus?: AppUserStatus;
  isSavedMessages: boolean;
  /**
   * Depends only on whether the selector returns something, so an empty collection of messages
   * also counts as loaded.
   */
  areMessagesLoaded: boolean;
};

const PrivateChatInfo = ({
  className,
  avatarSize = 'medium',
  withMediaViewer,
  withUsername,
  withFullInfo,
  withUpdatingStatus,
  noRtl,
  noStatusOrTyping,
  withStory,
  storyViewerOrigin,
  noEmojiStatus,
  emojiStatusSize,
  adminMember,
  ripple,
  onEmojiStatusClick,
  user,
  userStatus,
  isSavedMessages,
  areMessagesLoaded,
  ...statusProps
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const userStatusText = useUserStatusText(user, userStatus);

  // Stays undefined until the user is known. As the effect depends on the id and not on the user
  // object, a change to the user's other data doesn't request the full info again.
  const fullInfoId = withFullInfo ? user?.id : undefined;
  useDeferredEffect(() => {
    if (fullInfoId) getActions().loadFullUser({ userId: fullInfoId });
  }, [fullInfoId]);

  // Saved Messages has an icon instead of a photo.
  const openPhotos = useAvatarViewer(withMediaViewer && !isSavedMessages ? user?.id : undefined, avatarSize);

  // Has to stay below the hooks, which must run in the same order on each render. That's why the
  // hooks above accept an undefined user.
  if (!user) return undefined;

  // Called only after the check for a missing user. The assertions on user are needed because
  // TypeScript doesn't carry that check into a hoisted function.
  function renderStatus(): VexelNode {
    const isUpdating = Boolean(withUpdatingStatus && !areMessagesLoaded);
    const commonStatus = renderCommonStatus(translate, statusProps, isUpdating);
    if (commonStatus) return commonStatus;

    // Either part can be missing. The handle gets the withStatus class only if a status text
    // follows it.
    const username = withUsername && getMainUsername(user!);
    return (
      <span className={joinClassNames('status', isUserOnline(user!, userStatus) && 'online')}>
        {username && <bdi className={joinClassNames('handle', userStatusText && 'withStatus')}>{username}</bdi>}
        {userStatusText && (
          <span className="user-status" dir="auto">
            {userStatusText}
          </span>
        )}
      </span>
    );
  }

  const title = (
    <FullNameTitle
      peer={user}
      withEmojiStatus={!noEmojiStatus}
      emojiStatusSize={emojiStatusSize}
      isSavedMessages={isSavedMessages}
      onEmojiStatusClick={onEmojiStatusClick}
    />
  );

  // A given status is shown even for Saved Messages or with noStatusOrTyping; without one, both
  // suppress the line, including typing and updating. The key on the avatar makes a change of user
  // create a new avatar, so nothing it holds is carried over from the previous user.
  return (
    <div className={joinClassNames('ChatInfo', className)} dir={!noRtl && translate.isRtl ? 'rtl' : undefined}>
      <Avatar
        key={user.id}
        size={avatarSize}
        peer={user}
        isSavedMessages={isSavedMessages}
        withStory={withStory && !isSavedMessages}
        storyViewerOrigin={storyViewerOrigin}
        onClick={openPhotos}
      />
      <div className="info">
        {adminMember ? (
          <div className="info-name-title">
            {title}
            <span className="custom-title">{getRankLabel(translate, adminMember)}</span>
          </div>
        ) : (
          title
        )}
        {(statusProps.status || (!isSavedMessages && !noStatusOrTyping)) && renderStatus()}
      </div>
      {ripple && <RippleEffect />}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { userId, forceShowSelf }): StateProps => {
    // While the user is missing, isSelf is undefined and isSavedMessages is false. With
    // forceShowSelf it's false for the current user too, which brings back the name, the status
    // line and the photo viewer.
    const user = selectUser(global, userId);
    return {
      user,
      userStatus: selectUserStatus(global, userId),
      isSavedMessages: Boolean(!forceShowSelf && user?.isSelf),
      areMessagesLoaded: Boolean(selectChatMessages(global, userId)),
    };
  })(PrivateChatInfo),
);
