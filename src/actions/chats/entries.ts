/*
 * Carries out what the user can do with a single chat: mute, pin, archive, mark as unread, leave,
 * delete and report. Muting, pinning and the unread mark go through `changeAtOnce`, which gets the
 * state change and the request as separate functions. The actions that leave or delete a group or
 * channel start their request and pass it to `leaveChat`, which removes the chat right away.
 * Archiving and spam reports only send a request, and hiding the report panel waits for the answer
 * before it changes the state.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import type { AppActions } from '../../global/actionPayloads';
import { readCurrentTabId } from '../../global/currentTabId';
import { isChatArchived } from '../../global/helpers';
import { addNotifyException, markChatLeft, readNotes, updateChatEntry } from '../../global/reducers';
import {
  selectChat,
  selectCurrentLimit,
  selectIsChatOpen,
  selectIsChatPinned,
  selectNotifyExceptions,
  selectPeer,
  selectUser,
} from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { dedupe } from '../../shared/collections';
import { ALL_FOLDER_ID, ARCHIVED_FOLDER_ID, CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import { isUserId } from '../../shared/peerIds';
import { changeAtOnce } from '../takeAnswer';
import { closeMemberPanels } from './closeMemberPanels';
import { changeChatFolder } from './folders/changeChatFolder';
import { showRefusal } from './showRefusal';
import { pinChat } from './updates';

/**
 * `tabId` is the tab in which the chat is closed and a refusal is shown. `leaveChat` falls back to
 * the current tab.
 */
type ChatToLeave = { chatId: string; tabId?: number };

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Without `muteUntil`, the chat is muted permanently. */
    updateChatMutedState: { chatId: string; isMuted?: boolean; muteUntil?: number };
    /** Pins the chat in the given folder, or in its chat list if there is no `folderId`. */
    toggleChatPinned: { id: string; folderId?: number; tabId?: number };
    toggleChatArchived: { id: string };
    /** Marks the chat as read if it is unread, otherwise as unread. */
    toggleChatUnread: { id: string };
    /** Leaves a basic group, by removing the user from its members. */
    deleteChatUser: ChatToLeave & { userId: string };
    /** Deletes a basic group for all members, or a private chat for the user only. */
    deleteChat: ChatToLeave;
    leaveChannel: ChatToLeave;
    deleteChannel: ChatToLeave;
    reportSpam: { chatId: string };
    hideChatReportPanel: { chatId: string };
  }
}

// The default of `isMuted` depends on `muteUntil`, so that has to come first in the pattern. A
// `muteUntil` of 500 alone gives `isMuted` true, `isMuted: true` alone keeps `muteUntil` at 0, and
// with neither of them the chat is unmuted.
addActionHandler('updateChatMutedState', (global, actions, { chatId, muteUntil = 0, isMuted = muteUntil > 0 }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;
  void changeAtOnce(
    (current) => {
      // The setting is kept in two places, the chat and its notification exception, and both have
      // to change together. Other fields of an existing exception are preserved.
      const exception = { ...selectNotifyExceptions(current)[chatId], isMuted };
      return addNotifyException(updateChatEntry(current, chatId, { isMuted, muteUntil }), chatId, exception);
    },
    () => callApi('updateChatMutedState', { chat, isMuted, muteUntil }),
    () => actions.requestChatUpdate({ chatId }),
  );
});

addActionHandler('toggleChatPinned', (global, actions, { id, folderId, tabId }) => {
  const chat = selectChat(global, id);
  if (!chat) return;

  // A `folderId` of 0 counts as no folder here and in the check below.
  const listId = folderId || (isChatArchived(chat) ? ARCHIVED_FOLDER_ID : ALL_FOLDER_ID);
  // Decided once, from the list in question, so that the state change and the request agree. A
  // chat can be pinned in one folder and not in another.
  const shouldBePinned = !selectIsChatPinned(global, id, listId);
  if (!folderId) {
    const pinnedIds = global.chats.orderedPinnedIds[isChatArchived(chat) ? 'archived' : 'active'] ?? [];
    // Active and archived chats have separate pins, each measured against this limit. With a limit
    // of 5 and 5 pinned chats, a sixth opens the modal, while unpinning is still possible.
    if (shouldBePinned && pinnedIds.length >= selectCurrentLimit(global, 'dialogFolderPinned')) {
      actions.openLimitReachedModal({ limit: 'dialogFolderPinned', tabId });
      return;
    }
    void changeAtOnce(
      (current) => pinChat(current, id, shouldBePinned),
      () => callApi('toggleChatPinned', { chat, shouldBePinned }),
    );
    return;
  }

  // The callback gets the folder as it is when its turn in the queue comes, so it must not rely on
  // `global`. Pinning 5 in a folder with the pins 7 and 9 gives 5, 7, 9. Unpinning 7 leaves 9, but
  // 7 is still added to the included chats, so that it stays in the folder without its pin.
  void changeChatFolder(folderId, ({ pinnedChatIds = [], includedChatIds, ...folder }) => ({
    ...folder,
    pinnedChatIds: shouldBePinned
      ? dedupe([id, ...pinnedChatIds])
      : pinnedChatIds.filter((pinnedId) => pinnedId !== id),
    includedChatIds: dedupe([id, ...includedChatIds]),
  }));
});

addActionHandler('toggleChatArchived', (global, _actions, { id }) => {
  const chat = selectChat(global, id);
  if (!chat) return;
  // The target folder is the opposite of where the chat is now. Nothing is written to the state
  // here.
  const folderId = isChatArchived(chat) ? ALL_FOLDER_ID : ARCHIVED_FOLDER_ID;
  void callApi('toggleChatArchived', { chat, folderId });
});

addActionHandler('toggleChatUnread', (global, _actions, { id }) => {
  const chat = selectChat(global, id);
  if (!chat) return;
  setGlobal(readNotes(global, id));
  // With 3 unread messages and no mark, only this request is sent. With 3 messages and a mark,
  // both are sent. With no unread messages, only the one for the mark is sent.
  if (chat.unreadCount) void callApi('markMessageListRead', { chat, threadId: CHAT_MAIN_THREAD_ID, isAskedFor: true });
  // Reading the messages doesn't remove the unread mark that the user has set, so that needs its own request.
  if (!chat.unreadCount || chat.hasUnreadMark) {
    // When there are unread messages, this point is reached only if the mark is set, so reading a
    // chat can remove the mark but not add one.
    const hasUnreadMark = !chat.hasUnreadMark;
    void changeAtOnce(
      (current) => updateChatEntry(current, id, { hasUnreadMark }),
      () => callApi('toggleDialogUnread', { chat, hasUnreadMark }),
    );
  }
});

addActionHandler('deleteChatUser', (global, actions, { chatId, userId, tabId }) => {
  const chat = selectChat(global, chatId);
  const user = selectUser(global, userId);
  if (!chat || !user) return undefined;
  // The request is an argument, so it starts before `leaveChat` changes anything and uses the chat
  // as it was.
  return leaveChat(global, actions, chatId, callApi('deleteChatUser', { chat, user }), tabId);
});

addActionHandler('deleteChat', (global, actions, { chatId, tabId }) => {
  if (!selectChat(global, chatId)) return undefined;
  if (isUserId(chatId)) {
    // For `deleteChat`, the server would take the user's id for that of a group.
    actions.deleteHistory({ chatId, shouldDeleteForAll: false, tabId });
    return undefined;
  }
  return leaveChat(global, actions, chatId, callApi('deleteChat', { chatId }), tabId);
});

addActionHandler('leaveChannel', (global, actions, { chatId, tabId }) => {
  // Both channel requests need the access hash. If the chat is unknown or has none, nothing is
  // sent and the chat stays.
  const { accessHash } = selectChat(global, chatId) ?? {};
  if (!accessHash) return undefined;
  return leaveChat(global, actions, chatId, callApi('leaveChannel', { channelId: chatId, accessHash }), tabId);
});

addActionHandler('deleteChannel', (global, actions, { chatId, tabId }) => {
  const { accessHash } = selectChat(global, chatId) ?? {};
  if (!accessHash) return undefined;
  // Differs from leaving only in the request; the chat is removed from the state in the same way.
  return leaveChat(global, actions, chatId, callApi('deleteChannel', { channelId: chatId, accessHash }), tabId);
});

/** Removes the chat without waiting for the server. If the request fails, the chat returns. */
function leaveChat(
  global: GlobalState,
  actions: AppActions,
  chatId: string,
  request: Promise<boolean | undefined>,
  tabId = readCurrentTabId(),
) {
  // Promise callbacks run later even if the answer is already there, so the chat is requested
  // again only after this function has returned the state without it. Inside the callback,
  // `global` is still the state from before leaving.
  void request.then((isDone) => {
    if (isDone) return;
    actions.requestChatUpdate({ chatId });
    // The request also fails if the user was already removed from the group. That needs no message.
    if (!selectChat(global, chatId)?.isForbidden) showRefusal(undefined, tabId);
  });
  // Without an id, `openChat` closes the chat that the tab shows. This concerns one tab, whereas
  // `closeMemberPanels` goes through all of them.
  if (selectIsChatOpen(global, chatId, tabId)) actions.openChat({ tabId });
  return markChatLeft(closeMemberPanels(global, chatId), chatId);
}

addActionHandler('reportSpam', (global, _actions, { chatId }) => {
  const peer = selectPeer(global, chatId);
  // The peer can be a user or a chat. The answer isn't used.
  if (peer) void callApi('reportSpam', peer);
});

addActionHandler('hideChatReportPanel', async (global, _actions, { chatId }) => {
  const chat = selectChat(global, chatId);
  const isHidden = chat && (await callApi('hideChatReportPanel', chat));
  // `global` may be outdated after the wait, so the change is based on the current state. The
  // whole `settings` field is dropped, and only if the server agreed.
  if (isHidden) setGlobal(updateChatEntry(getGlobal(), chatId, { settings: undefined }));
});
