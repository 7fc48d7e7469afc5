/*
 * Shows a group or channel, or one topic of a forum, as an avatar or icon with a title and a
 * status line. The wrapper at the end picks the chat, topic and counts from the global state by
 * `chatId` and `threadId`. A topic that was found replaces the avatar and title of the chat. The
 * status line takes the first that applies: the common status, the topic, the type of the chat, or
 * the description of the group.
 */
import Vexel, { memo, REM, useDeferredEffect, useTranslateFunction, type VexelNode } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getChatTypeString, getMainUsername, isChatChannel } from '../../../global/helpers';
import {
  selectChat,
  selectChatMessages,
  selectChatOnlineCount,
  selectThreadInfo,
  selectThreadMessagesCount,
} from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import type { StoryViewerOrigin } from '../../../shared/enums';
import { getComma } from '../../../shared/formats/comma';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppChat, AppTopic } from '../../../shared/types';
import Avatar, { type AvatarSize } from '../avatar/Avatar';
import { makePressable } from '../helpers/makePressable';
import { renderText } from '../helpers/renderText';
import TopicIcon from '../topics/TopicIcon';
import FullNameTitle from './FullNameTitle';
import { type CommonStatusProps, renderCommonStatus } from './renderCommonStatus';
import { useAvatarViewer } from './useAvatarViewer';
import './ChatInfo.scss';

type OwnProps = CommonStatusProps & {
  chatId: string;
  /** Shows this topic of the forum instead. */
  threadId?: number;
  className?: string;
  avatarSize?: AvatarSize;
  noAvatar?: boolean;
  /** A press on the avatar opens the photos of the chat. */
  withMediaViewer?: boolean;
  withUsername?: boolean;
  /** Loads the full info of the chat, for example the number of members who are online. */
  withFullInfo?: boolean;
  /** Shows "updating" while the messages of the chat aren't loaded. */
  withUpdatingStatus?: boolean;
  /** Shows the type of the chat instead of the number of members. */
  withChatType?: boolean;
  noRtl?: boolean;
  noStatusOrTyping?: boolean;
  withStory?: boolean;
  storyViewerOrigin?: StoryViewerOrigin;
  noEmojiStatus?: boolean;
  emojiStatusSize?: number;
  onClick?: (event: MouseEvent | KeyboardEvent) => void;
  onEmojiStatusClick?: () => void;
};

type StateProps = {
  /**
   * Undefined if the global state doesn't have the chat. Nothing is rendered then.
   */
  chat?: AppChat;
  onlineCount?: number;
  areMessagesLoaded: boolean;
  /**
   * Its presence alone switches the icon, the title and the status from the chat to the topic.
   */
  topic?: AppTopic;
  messagesCount?: number;
};

/**
 * In px, since `REM` is multiplied here. With a `REM` of 16 this gives 40.
 */
const TOPIC_ICON_SIZE = 2.5 * REM;

const GroupChatInfo = ({
  className,
  avatarSize = 'medium',
  noAvatar,
  withMediaViewer,
  withUsername,
  withFullInfo,
  withUpdatingStatus,
  withChatType,
  noRtl,
  noStatusOrTyping,
  withStory,
  storyViewerOrigin,
  noEmojiStatus,
  emojiStatusSize,
  onClick,
  onEmojiStatusClick,
  chat,
  onlineCount,
  areMessagesLoaded,
  topic,
  messagesCount,
  ...statusProps
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  // Undefined means that nothing is loaded, which holds for min and restricted chats. As the
  // effect depends on this id and not on the chat object, updates of the chat don't load it again.
  // But when a min chat becomes complete, the id appears and the effect runs.
  const fullInfoId = withFullInfo && !chat?.isMin && !chat?.isRestricted ? chat?.id : undefined;
  useDeferredEffect(() => {
    if (fullInfoId) getActions().loadFullChat({ chatId: fullInfoId });
  }, [fullInfoId]);

  // Without an id there are no photos to open. The hook is still called then, since it has to run
  // before the early return below.
  const openPhotos = useAvatarViewer(withMediaViewer && !chat?.isMin ? chat?.id : undefined, avatarSize);

  if (!chat) return undefined;

  function renderStatus(): VexelNode {
    // A restricted chat doesn't count as updating, even though its messages aren't loaded, so that
    // `describeGroup` can say that it's inaccessible.
    const isUpdating = Boolean(withUpdatingStatus && !areMessagesLoaded && !chat!.isRestricted);
    // `statusProps` collects whatever the component doesn't take out by name, including `chatId`
    // and `threadId`. A prop added to `OwnProps` ends up here too unless it's named in the
    // parameters.
    const commonStatus = renderCommonStatus(translate, statusProps, isUpdating);
    if (commonStatus) return commonStatus;

    // A count of 0 is treated like an unknown one: the title of the forum is shown instead of the
    // number of messages.
    if (topic) {
      return (
        <span className="status" dir="auto">
          {messagesCount ? translate('messages', messagesCount, 'i') : renderText(chat!.title)}
        </span>
      );
    }
    if (withChatType) return <span className="status">{translate(getChatTypeString(chat!))}</span>;

    // Falsy if usernames aren't wanted or the chat has none, and then no handle is rendered.
    const username = withUsername && getMainUsername(chat!);
    // With 120 members and 5 online, the text for 120 members comes first, then a comma and the
    // text for 5 online. If nobody is online or the count is unknown, the comma is left out
    // together with the count.
    return (
      <span className="status" dir="auto">
        {username && <bdi className="handle withStatus">{username}</bdi>}
        <span className="group-status">{describeGroup(translate, chat!)}</span>
        {onlineCount ? (
          <span className="online-status">{getComma(translate) + translate('OnlineCount', onlineCount, 'i')}</span>
        ) : undefined}
      </span>
    );
  }

  return (
    <div
      className={joinClassNames('ChatInfo', className)}
      dir={!noRtl && translate.isRtl ? 'rtl' : undefined}
      {...makePressable(onClick)}
    >
      {topic ? (
        <TopicIcon topic={topic} className="topic-header-icon" size={TOPIC_ICON_SIZE} />
      ) : (
        !noAvatar && (
          <Avatar
            key={chat.id}
            size={avatarSize}
            peer={chat}
            withStory={withStory}
            storyViewerOrigin={storyViewerOrigin}
            onClick={openPhotos}
          />
        )
      )}
      <div className="info">
        {topic ? (
          <h3 className="fullName" dir="auto">
            {renderText(topic.title)}
          </h3>
        ) : (
          <FullNameTitle
            peer={chat}
            withEmojiStatus={!noEmojiStatus}
            emojiStatusSize={emojiStatusSize}
            onEmojiStatusClick={onEmojiStatusClick}
          />
        )}
        {!noStatusOrTyping && renderStatus()}
      </div>
    </div>
  );
};

/**
 * The order matters: a restricted chat is reported as inaccessible even if its number of members
 * is known. A count that is 0 or missing gives the type of the chat, so "0 members" doesn't
 * appear.
 */
function describeGroup(translate: TranslateFunction, chat: AppChat) {
  const isChannel = isChatChannel(chat);
  if (chat.isRestricted) return translate(isChannel ? 'channel is inaccessible' : 'group is inaccessible');
  if (!chat.membersCount) return translate(getChatTypeString(chat));
  return translate(isChannel ? 'Subscribers' : 'Members', chat.membersCount, 'i');
}

export default memo(
  withGlobal<OwnProps>((global, { chatId, threadId }): StateProps => {
    const chat = selectChat(global, chatId);
    // Compared with undefined, so that a `threadId` of 0 would still be looked up. If the thread
    // is unknown or the chat is no forum, the chat itself is shown.
    const isThreadKnown = threadId !== undefined && Boolean(selectThreadInfo(global, chatId, threadId));
    const topic = chat?.isForum && isThreadKnown ? chat.topics?.[threadId] : undefined;

    // `areMessagesLoaded` is about the chat as a whole, also when a topic is shown. The number of
    // messages is only looked up for a topic.
    return {
      chat,
      onlineCount: chat && selectChatOnlineCount(global, chat),
      areMessagesLoaded: Boolean(selectChatMessages(global, chatId)),
      topic,
      messagesCount: topic && selectThreadMessagesCount(global, chatId, topic.id),
    };
  })(GroupChatInfo),
);
