/*
 * Draws one row of a chat list and handles its clicks, drags and context menu. `withGlobal` turns
 * the chat id into the chat, the other person, the draft, the typing status and details of the
 * last message. From these the component derives one badge, shown both on the avatar and at the
 * end of the row, and one subtitle, which a forum wraps in its own. An open chat holds back a new
 * unread count briefly.
 */
import { usePeerStoriesMaxIdsLoader } from '../../../app/hooks/usePeerStoriesMaxIdsLoader';
import { createLocationHash } from '../../../app/page/locationHash';
import Vexel, {
  MULTITAB_AVAILABLE,
  memo,
  type ObserveFn,
  useLayoutFlags,
  useLingeringValue,
  useMemo,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { getIsChatMuted, getPrivateChatUserId, isUserOnline } from '../../../global/helpers';
import {
  selectChat,
  selectChatMessage,
  selectCurrentMessageList,
  selectDraft,
  selectIsForumPanelOpen,
  selectMessageIdsByGroupId,
  selectOutgoingStatus,
  selectSender,
  selectShownFolderId,
  selectTabRecord,
  selectThreadParam,
  selectUser,
  selectUserStatus,
} from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import { StoryViewerOrigin } from '../../../shared/enums';
import type { AppChat, AppDraft, AppMessage, AppPeer, AppTypingStatus, AppUser } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { chatContextMenuItems } from '../../common/chatMenu/chatContextMenuItems';
import LastMessageMeta from '../../common/LastMessageMeta';
import type { OutgoingStatus } from '../../common/MessageOutgoingStatus';
import FullNameTitle from '../../common/peers/FullNameTitle';
import ListItem from '../../ui/lists/ListItem';
import RevealTransition from '../../ui/transitions/RevealTransition';
import { returnToOpenChat } from '../openListedChat';
import AvatarBadge from './AvatarBadge';
import ChatBadge from './ChatBadge';
import ChatCallIndicator from './ChatCallIndicator';
import ChatSubtitle from './ChatSubtitle';
import { getChatBadge } from './chatBadgeParts';
import ForumSubtitle from './ForumSubtitle';
import './Chat.scss';

type OwnProps = {
  chatId: string;
  isPinned?: boolean;
  /** The folder whose list contains the row. Undefined in lists without tabs. */
  folderId?: number;
  /**
   * Goes to the name and the subtitle, while the avatar uses `observeNearness`.
   */
  observeIntersection?: ObserveFn;
  /** Also reports when the row is about to come into sight. */
  observeNearness?: ObserveFn;
  /**
   * Gets the id, so a list can pass the same function to all its rows and their props stay equal
   * for `memo`.
   */
  onDragEnter?: (chatId: string) => void;
};

/**
 * Everything is optional, because the mapping returns an empty object for a chat that isn't in the
 * state.
 */
type StateProps = {
  chat?: AppChat;
  /** The other person in a private chat. */
  user?: AppUser;
  /**
   * Undefined in chats without a `user`.
   */
  isOnline?: boolean;
  isMuted?: boolean;
  canChangeFolder?: boolean;
  isSelected?: boolean;
  /** Whether one of the forum's topics or the list of its topics is open. */
  isSelectedForum?: boolean;
  /** The message with the caption, if the last one belongs to an album. */
  captionedMessage?: AppMessage;
  lastMessageSender?: AppPeer;
  /**
   * Only set if the last message is outgoing.
   */
  lastMessageOutgoingStatus?: OutgoingStatus;
  /**
   * Left out for forums, even if their main thread has one.
   */
  draft?: AppDraft;
  typingStatus?: AppTypingStatus;
};

const READING_MS = 1000;
const AT_ONCE = { forceOnHeavyAnimation: true };

/** A chat in the chat list. */
const Chat = ({
  chatId,
  isPinned,
  folderId,
  observeIntersection,
  observeNearness,
  onDragEnter,
  chat,
  user,
  isOnline,
  isMuted,
  canChangeFolder,
  isSelected,
  isSelectedForum,
  captionedMessage,
  lastMessageSender,
  lastMessageOutgoingStatus,
  draft,
  typingStatus,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();

  usePeerStoriesMaxIdsLoader([chatId]);
  // Messages that arrive in the open chat are usually read at
  // once. The delay keeps the row from counting them for a moment.
  const isJustRead = useLingeringValue((isSelected && !chat?.unreadCount) || undefined, READING_MS);

  // A chat that isn't a forum goes straight to `openChat`. A forum without `isForumAsMessages`
  // opens only its topic panel. With that flag, a mobile layout opens only the messages, and other
  // layouts open the panel and the messages.
  const handleClick = useStableCallback(() => {
    const { openChat, openForumPanel, closeForumPanel } = getActions();
    const isList = isMobile && chat!.isForumAsMessages;
    if (chat!.isForum) {
      // The check doesn't compare ids: while the panel of whichever forum is open, a click on a
      // forum row closes it and does nothing else.
      if (selectIsForumPanelOpen(getGlobal())) {
        closeForumPanel(undefined, AT_ONCE);
        return;
      }
      if (!isList) openForumPanel({ chatId }, AT_ONCE);
      if (!chat!.isForumAsMessages) return;
    }

    // This has to be read before `openChat`, since afterwards the current list no longer tells
    // whether the chat was open already. `isSelected` ignores the type of the list, so the type is
    // checked here.
    const wasOpen = isSelected && selectCurrentMessageList(getGlobal())?.type === 'thread';
    openChat({ id: chatId, noForumTopicPanel: isList, shouldReplaceHistory: true }, AT_ONCE);
    if (wasOpen) returnToOpenChat();
  });

  const handleDragEnter = useStableCallback((event: DragEvent) => {
    // Cancelling this event tells the browser that the row accepts the drag.
    event.preventDefault();
    onDragEnter?.(chatId);
  });

  // Runs before the check for a missing chat, so `chat` can be undefined here.
  const contextActions = useMemo(
    () => chatContextMenuItems(translate, { chat, user, folderId, isPinned, isMuted, canChangeFolder }),
    [translate, chat, user, folderId, isPinned, isMuted, canChangeFolder],
  );

  // Must stay below the hooks, as an earlier return would change how many of them run from one
  // render to the next.
  if (!chat) return undefined;

  const { lastMessage } = chat;
  const peer = user ?? chat;
  const isSavedMessages = user?.isSelf;
  // The count is zeroed in a copy, so the chat itself and its other badge data stay as they are.
  // If the count of the open chat goes from 0 to 1, the badge ignores it for 1000 ms. If it is
  // back at 0 by then, the number never appears.
  const badge = getChatBadge(isJustRead ? { ...chat, unreadCount: 0 } : chat, { isPinned, isMuted });
  const subtitle = (
    <ChatSubtitle
      chatId={chatId}
      lastMessage={captionedMessage ?? lastMessage}
      sender={lastMessageSender}
      draft={draft}
      typingStatus={typingStatus}
      observeIntersection={observeIntersection}
    />
  );

  return (
    <ListItem
      className={joinClassNames(
        'Chat chat-item-clickable',
        user ? 'private' : 'group',
        chat.isForum && 'forum',
        isSelected && 'selected',
        isSelectedForum && 'selected-forum',
      )}
      href={MULTITAB_AVAILABLE ? `#${createLocationHash(chatId, 'thread', CHAT_MAIN_THREAD_ID)}` : undefined}
      ripple={!isMobile && !chat.isForum}
      isCurrent={isSelected}
      contextActions={contextActions}
      onClick={handleClick}
      onDragEnter={handleDragEnter}
    >
      <div className="status" aria-hidden>
        <Avatar
          peer={peer}
          isSavedMessages={isSavedMessages}
          withStory={!isSavedMessages}
          withStoryGap={isOnline}
          storyViewerOrigin={StoryViewerOrigin.ChatList}
          observeIntersection={observeNearness}
        />
        <RevealTransition className="online-dot" isOpen={Boolean(isOnline)} />
        {chat.isCallActive && chat.isCallNotEmpty && <ChatCallIndicator />}
        <AvatarBadge {...badge} />
      </div>
      <div className="info">
        <div className="info-row">
          <FullNameTitle
            peer={peer}
            withEmojiStatus
            isSavedMessages={isSavedMessages}
            observeIntersection={observeIntersection}
          />
          {isMuted && <i className="icon icon-muted" role="img" aria-label={translate('FilterMuted')} />}
          {lastMessage && (
            <LastMessageMeta
              date={lastMessage.date}
              outgoingStatus={lastMessageOutgoingStatus}
              draftDate={chat.draftDate}
            />
          )}
        </div>
        <div className="info-row subtitle">
          {chat.isForum ? (
            <ForumSubtitle chat={chat} observeIntersection={observeIntersection}>
              {subtitle}
            </ForumSubtitle>
          ) : (
            subtitle
          )}
          <ChatBadge {...badge} />
        </div>
      </div>
    </ListItem>
  );
};

/**
 * The last function given to `withGlobal` decides whether a row follows the state. A row with
 * folder id 3 does so only while folder 3 is shown, and a row without a folder id does so at all
 * times.
 */
export default memo(
  withGlobal<OwnProps>(
    (global, { chatId }): StateProps => {
      const chat = selectChat(global, chatId);
      // This leaves `chat` undefined, and the component then renders nothing.
      if (!chat) return {};

      // A chat without such a user leaves `user` undefined, and the row then shows the chat itself
      // as the peer.
      const userId = getPrivateChatUserId(chat);
      const user = userId ? selectUser(global, userId) : undefined;
      const { byKey, notifyExceptions } = global.settings;
      const currentList = selectCurrentMessageList(global);

      // An open topic has the chat's id but another thread id, so it sets `isSelectedForum` and
      // not `isSelected`. The open main thread of a forum sets both. Without a last message the
      // spread at the end adds nothing.
      return {
        chat,
        user,
        isOnline: user && isUserOnline(user, selectUserStatus(global, user.id)),
        canChangeFolder: (global.chatFolders.orderedIds?.length ?? 0) > 1,
        isMuted: getIsChatMuted(chat, byKey, notifyExceptions),
        isSelected: currentList?.chatId === chatId && currentList.threadId === CHAT_MAIN_THREAD_ID,
        isSelectedForum:
          chat.isForum && (currentList?.chatId === chatId || selectTabRecord(global).forumPanelChatId === chatId),
        draft: chat.isForum ? undefined : selectDraft(global, chatId, CHAT_MAIN_THREAD_ID),
        typingStatus: selectThreadParam(global, chatId, CHAT_MAIN_THREAD_ID, 'typingStatus'),
        ...(chat.lastMessage && mapLastMessage(global, chat.lastMessage)),
      };
    },
    // Rows in the lists of other folders are hidden, so they don't follow the state.
    (global, { folderId }) => folderId === undefined || folderId === selectShownFolderId(global),
  )(Chat),
);

/**
 * The caption of an album can belong to another message than the last one. If messages 1 and 2
 * form an album and only 1 has a text, the row previews 1, while the sender and the status still
 * come from 2.
 */
function mapLastMessage(global: GlobalState, message: AppMessage): StateProps {
  const { chatId, groupedId, isInAlbum } = message;
  // The assertion relies on each message with `isInAlbum` having a `groupedId`.
  const albumIds = isInAlbum ? selectMessageIdsByGroupId(global, chatId, groupedId!) : [];
  // An entry can be undefined, which the search below skips. If no entry has a text, the row falls
  // back to the last message.
  const album = albumIds.map((id) => selectChatMessage(global, chatId, id));
  return {
    captionedMessage: album.find((one) => one?.content.text),
    lastMessageSender: selectSender(global, message),
    lastMessageOutgoingStatus: message.isOutgoing ? selectOutgoingStatus(global, message) : undefined,
  };
}
