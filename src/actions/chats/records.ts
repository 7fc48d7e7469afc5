import { callApi } from '../../app/callApi';
import { closeMessageNotifications } from '../../app/notifications';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import type { AppActions } from '../../global/actionPayloads';
import { isCommonBoxChat } from '../../global/helpers';
import {
  removeChatFromChatLists,
  settleUnreadTopics,
  updateChatEntry,
  updatePeerStoriesHidden,
  withUnreadNotes,
} from '../../global/reducers';
import {
  selectChat,
  selectIdsToDelete,
  selectIsChatListed,
  selectIsChatOpen,
  selectLastServiceNotification,
  selectUntoldReadId,
} from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { selectKeys } from '../../shared/collections';
import { SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import { isLocalMessageId } from '../../shared/messageIds';
import type { AppChat, AppPhoto } from '../../shared/types';
import { moveDraftToSupergroup } from '../messages/drafts';
import { takeAnswer } from '../takeAnswer';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    requestChatUpdate: { chatId: string };
  }
}

addActionHandler('requestChatUpdate', async (global, actions, { chatId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;
  const isServiceChat = chatId === SERVICE_NOTIFICATIONS_USER_ID;
  const lastLocalMessage = isServiceChat ? selectLastServiceNotification(global)?.message : undefined;
  const answer = await takeAnswer(callApi('requestChatUpdate', { chat, lastLocalMessage }), (current, loaded) =>
    storeChat(current, chatId, loaded, { asked: global }),
  );
  if (!answer) return;
  followChatChange(getGlobal(), actions, chatId, chat);
  if (isCountOvertaken(global, chatId, answer)) actions.requestChatUpdate({ chatId });

  const current = selectChat(getGlobal(), chatId);
  const isEmpty = current && !current.lastMessage && !current.draftDate;
  // As on the server, where the chat returns with the next message.
  if (isEmpty && isCommonBoxChat(current)) setGlobal(removeChatFromChatLists(getGlobal(), chatId));
});

/**
 * Tells whether the unread count has changed while this record was on its way. Only the
 * server knows which of the new messages it counts. `asked` is the global when it was requested.
 */
export function isCountOvertaken(asked: GlobalState, chatId: string, { unreadCount }: Partial<AppChat>) {
  const current = selectChat(getGlobal(), chatId)?.unreadCount;
  return current !== unreadCount && current !== selectChat(asked, chatId)?.unreadCount;
}

/** Stores a record from the server. `asked` is the global when it was requested. */
export function storeChat(
  global: GlobalState,
  id: string,
  incoming: Partial<AppChat>,
  { asked, newPhoto }: { asked?: GlobalState; newPhoto?: AppPhoto } = {},
) {
  const changes = keepUntold(global, id, withUnreadNotes(global, id, incoming), asked);
  // Records with `isMin` have no valid value for this field.
  const areStoriesHidden = incoming.isMin ? undefined : incoming.areStoriesHidden;
  const withStories = areStoriesHidden === undefined ? global : updatePeerStoriesHidden(global, id, areStoriesHidden);
  const withChat = updateChatEntry(withStories, id, changes, newPhoto);
  return 'lastReadInboxMessageId' in changes ? settleForum(withChat, id) : withChat;
}

/** Does what has to follow when a new record of a chat was stored. */
export function followChatChange(
  global: GlobalState,
  actions: AppActions,
  id: string,
  former: AppChat | undefined,
  noTopChatsRequest?: boolean,
) {
  const chat = selectChat(global, id);
  // Chats that the user has opened without joining are not in the server's list either.
  if (!noTopChatsRequest && !chat?.isNotJoined && !selectIsChatListed(global, id)) actions.loadTopChats();
  if (!chat || !former) return;

  closeReadNotifications(former, chat);
  moveDraftToSupergroup(former, chat);
  if (Boolean(former.isForum) === Boolean(chat.isForum)) return;
  for (const { id: tabId, forumPanelChatId } of Object.values(global.byTabId)) {
    if (forumPanelChatId === id) actions.closeForumPanel({ tabId });
    if (selectIsChatOpen(global, id, tabId)) actions.openChat({ id, tabId });
  }
}

/**
 * Keeps in a record from the server what the user has read, written and deleted while the server didn't know of it.
 * `asked` is the global when the record was requested.
 */
export function keepUntold<Changes extends Partial<AppChat>>(
  global: GlobalState,
  chatId: string,
  incoming: Changes,
  asked = global,
): Changes {
  const stored = selectChat(global, chatId);
  if (!stored) return incoming;

  const { lastMessage } = incoming;
  const readId = Math.max(selectUntoldReadId(asked, chatId), selectUntoldReadId(global, chatId));
  const isReadOn = (incoming.lastReadInboxMessageId ?? Infinity) < readId;
  // Updates from before the last load come after it, if they were missed.
  const areMarksOld = (incoming.lastReadOutboxMessageId ?? Infinity) < (stored.lastReadOutboxMessageId ?? 0);
  const lastId = stored.lastMessage?.id ?? 0;
  const isUnsent = isLocalMessageId(lastId) && lastId > (lastMessage?.id ?? 0);
  const isDeleted = lastMessage && selectIdsToDelete(global, chatId).includes(lastMessage.id);
  return {
    ...incoming,
    ...selectKeys(stored, [
      ...(isReadOn ? (['lastReadInboxMessageId', 'unreadCount'] as const) : []),
      ...(areMarksOld ? (['lastReadInboxMessageId', 'lastReadOutboxMessageId'] as const) : []),
      ...(isUnsent || isDeleted ? (['lastMessage'] as const) : []),
    ]),
  };
}

export function settleForum(global: GlobalState, chatId: string) {
  const chat = selectChat(global, chatId);
  return chat?.isForum ? updateChatEntry(global, chatId, settleUnreadTopics(chat)) : global;
}

/** Closes the notifications of messages that the user has read, usually on another device. */
export function closeReadNotifications(stored: AppChat | undefined, { lastReadInboxMessageId }: Partial<AppChat>) {
  if (!stored || !lastReadInboxMessageId || lastReadInboxMessageId === stored.lastReadInboxMessageId) return;
  closeMessageNotifications({ chatId: stored.id, lastReadInboxMessageId });
}
