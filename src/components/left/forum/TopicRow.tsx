/*
 * Renders one row of a forum's topic list, with its icon, title, last message, badge and context
 * menu. The global state is mapped to props first: the topic is looked up in its chat, and rights,
 * mute state and last message are derived from it. The component then turns those props into the
 * row and passes the rights on to the builder of the context menu. A press opens the topic as a
 * thread through global actions, while deletion is handed to the parent through onDelete.
 */
import { createLocationHash } from '../../../app/page/locationHash';
import Vexel, {
  MULTITAB_AVAILABLE,
  memo,
  type ObserveFn,
  useMemo,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { getCanManage, getCanManageTopic, getIsChatMuted } from '../../../global/helpers';
import {
  selectCanDeleteTopic,
  selectChat,
  selectChatMessage,
  selectCurrentMessageList,
  selectOutgoingStatus,
  selectSender,
  selectThread,
} from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import type { AppMessage, AppPeer, AppTopic, AppTypingStatus } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import LastMessageMeta from '../../common/LastMessageMeta';
import type { OutgoingStatus } from '../../common/MessageOutgoingStatus';
import TopicIcon from '../../common/topics/TopicIcon';
import ListItem from '../../ui/lists/ListItem';
import ChatBadge from '../chatRow/ChatBadge';
import ChatSubtitle from '../chatRow/ChatSubtitle';
import { getTopicBadge } from '../chatRow/chatBadgeParts';
import { returnToOpenChat } from '../openListedChat';
import { getTopicContextActions, type TopicRights } from './topicContextActions';

type OwnProps = {
  chatId: string;
  topicId: number;
  isSelected: boolean;
  observeIntersection?: ObserveFn;
  onDelete: (topicId: number) => void;
};

/**
 * Everything is optional because the mapping returns an empty object when the chat or the topic is
 * not in the global state. The component then falls back to false for each right and flag.
 */
type StateProps = Partial<TopicRights> & {
  topic?: AppTopic;
  /** Whether the topic or the whole forum is muted. */
  isMuted?: boolean;
  wasOpened?: boolean;
  typingStatus?: AppTypingStatus;
  lastMessage?: AppMessage;
  lastMessageSender?: AppPeer;
  lastMessageOutgoingStatus?: OutgoingStatus;
};

const TopicRow = ({
  chatId,
  topicId,
  isSelected,
  observeIntersection,
  topic,
  isMuted = false,
  wasOpened = false,
  canPin = false,
  canManage = false,
  canDelete = false,
  typingStatus,
  lastMessage,
  lastMessageSender,
  lastMessageOutgoingStatus,
  onDelete,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  const handleClick = useStableCallback(() => {
    const { openThread, setViewForumAsMessages } = getActions();
    // Read before openThread runs, because that action changes which message list is current.
    // Afterwards a topic opened just now would look the same as one that was open already.
    const wasOpen = isSelected && selectCurrentMessageList(getGlobal())?.type === 'thread';
    openThread({ chatId, threadId: topicId, shouldReplaceHistory: true }, { forceOnHeavyAnimation: true });
    setViewForumAsMessages({ chatId, isEnabled: false });
    // A press on the topic that is already open as a thread has nothing new to load, so it leads
    // back to the open chat instead.
    if (wasOpen) returnToOpenChat();
  });

  // Without a topic the result is undefined and the row has no menu. Otherwise the list is built
  // again only when a dependency changes, for example when a new unread count arrives with a new
  // topic object.
  const contextActions = useMemo(
    () =>
      topic &&
      getTopicContextActions(translate, chatId, topic, {
        isMuted,
        wasOpened,
        canPin,
        canManage,
        canDelete,
        onDelete,
      }),
    [translate, chatId, topic, isMuted, wasOpened, canPin, canManage, canDelete],
  );

  // Stays below the hooks, so that the same hooks run in the same order whether or not the topic
  // exists.
  if (!topic) return undefined;
  return (
    <ListItem
      className={joinClassNames('Chat chat-item-clickable', isSelected && 'selected')}
      href={MULTITAB_AVAILABLE ? `#${createLocationHash(chatId, 'thread', topicId)}` : undefined}
      ripple
      isCurrent={isSelected}
      contextActions={contextActions}
      onClick={handleClick}
    >
      <div className="info">
        <div className="info-row">
          <TopicIcon topic={topic} observeIntersection={observeIntersection} />
          <h3 dir="auto">{renderText(topic.title)}</h3>
          {topic.isMuted && <i className="icon icon-muted" role="img" aria-label={translate('FilterMuted')} />}
          {topic.isClosed && <i className="icon icon-lock-badge" role="img" aria-label={translate('Closed')} />}
          {lastMessage && <LastMessageMeta date={lastMessage.date} outgoingStatus={lastMessageOutgoingStatus} />}
        </div>
        <div className="info-row subtitle">
          <ChatSubtitle
            chatId={chatId}
            lastMessage={lastMessage}
            sender={lastMessageSender}
            typingStatus={typingStatus}
            observeIntersection={observeIntersection}
          />
          <ChatBadge {...getTopicBadge(topic, { isMuted, wasOpened })} />
        </div>
      </div>
    </ListItem>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId, topicId }): StateProps => {
    const chat = selectChat(global, chatId);
    const topic = chat?.topics?.[topicId] as AppTopic | undefined;
    if (!chat || !topic) return {};

    const { byKey, notifyExceptions } = global.settings;
    const { threadInfo, typingStatus } = selectThread(global, chatId, topicId) ?? {};
    const lastMessage = selectChatMessage(global, chatId, topic.lastMessageId);

    // The topic's own mute setting wins even when it is false: a topic with isMuted false stays
    // audible in a muted forum, and only an undefined value falls back to the forum. A read
    // position that is missing or 0 counts as never opened. The outgoing status is left out for
    // messages from others.
    return {
      topic,
      isMuted: topic.isMuted ?? getIsChatMuted(chat, byKey, notifyExceptions),
      wasOpened: Boolean(threadInfo?.lastReadInboxMessageId),
      canPin: getCanManage(chat, 'manageTopics'),
      canManage: getCanManageTopic(chat, topic),
      canDelete: selectCanDeleteTopic(global, chatId, topicId),
      typingStatus,
      lastMessage,
      lastMessageSender: lastMessage && selectSender(global, lastMessage),
      lastMessageOutgoingStatus: lastMessage?.isOutgoing ? selectOutgoingStatus(global, lastMessage) : undefined,
    };
  })(TopicRow),
);
