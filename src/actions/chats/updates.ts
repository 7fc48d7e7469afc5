/*
 * Turns updates about chats into changes of the global state. One handler chooses by the type of
 * the update, and its cases return a new state, built by reducers or by the functions below, or
 * leave the state as it is by returning undefined or the state they were given. Where an update
 * says too little, an action is started to load the rest. The typing status is the exception to
 * this path: a timer ends it later and writes to the global state itself.
 */
import { getGlobal, setGlobal } from '../../global';
import type { AppActions } from '../../global/actionPayloads';
import {
  markChatLeft,
  moveChatToList,
  replaceChatMembers,
  replaceThreadParam,
  unpinChat,
  updateChatEntry,
  updateChatFullInfoEntry,
  withUnreadNotes,
} from '../../global/reducers';
import {
  selectChat,
  selectChatFullInfo,
  selectChatListType,
  selectDraft,
  selectIsChatListed,
  selectIsChatOpen,
  selectThreadIdFromMessage,
  selectThreadParam,
} from '../../global/selectors';
import type { ChatListType, GlobalState } from '../../global/types';
import { ARCHIVED_FOLDER_ID, CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import type { AppMessage, AppUpdateOf } from '../../shared/types';
import { addUpdateHandler } from '../addUpdateHandler';
import { isDraftOutdated, keepDraftEnd } from '../messages/drafts';
import { closeMemberPanels } from './closeMemberPanels';
import { closeReadNotifications, followChatChange, settleForum, storeChat } from './records';

/**
 * From this number of pins on, a new pin in the active list first removes the pins of chats that
 * aren't in that list. It is no upper limit: pins of listed chats stay, however many there are.
 */
const PINNED_CHATS_TRIM_THRESHOLD = 5;

/** While somebody is typing, the status is repeated before this time is over. */
const TYPING_STATUS_LIFETIME_MS = 6000;

addUpdateHandler((global, actions, update) => {
  switch (update['@type']) {
    case 'updateChat':
      return applyChat(global, actions, update);
    case 'updateChatJoin':
      return applyJoin(global, actions, update.id);
    case 'updateChatLeave':
      // Chats that the user has opened without joining are in no list.
      return markChatLeft(
        selectIsChatListed(global, update.id) ? closeMemberPanels(global, update.id) : global,
        update.id,
      );
    case 'requestChatUpdate':
      actions.requestChatUpdate({ chatId: update.id });
      return undefined;
    case 'updateChatInbox':
      closeReadNotifications(selectChat(global, update.id), update.chat);
      return settleForum(
        updateChatEntry(global, update.id, withUnreadNotes(global, update.id, update.chat)),
        update.id,
      );
    case 'updateChatTypingStatus':
      return applyTypingStatus(global, update);
    case 'newMessage':
      return endTyping(global, update.message);
    case 'newMessages':
      // Each message works on the state that the previous one returned, so several statuses can
      // end in one update. An empty list returns the state unchanged.
      return update.messages.reduce((newGlobal, { message }) => endTyping(newGlobal, message), global);
    case 'updateChatFullInfo':
      return updateChatFullInfoEntry(global, update.id, update.fullInfo);
    case 'updateChatMembers':
      return applyMembers(global, update);
    case 'updatePinnedChatIds': {
      // An update without a folder id is about the active list.
      const listType = update.folderId === ARCHIVED_FOLDER_ID ? 'archived' : 'active';
      return replacePinnedIds(global, listType, update.ids);
    }
    case 'updateChatPinned':
      return pinChat(global, update.id, update.isPinned);
    case 'updateChatListType':
      return moveChatToList(global, update.id, update.folderId);
    case 'deleteProfilePhotos': {
      // If the chat or its photos aren't known, the result is undefined and nothing is stored.
      const photos = selectChat(global, update.chatId)?.photos;
      return (
        photos &&
        updateChatEntry(global, update.chatId, { photos: photos.filter(({ id }) => !update.ids.includes(id)) })
      );
    }
    case 'draftMessage': {
      const { chatId, threadId = CHAT_MAIN_THREAD_ID, draft } = update;
      if (!selectChat(global, chatId)) return undefined;
      // After a reconnect, the server may send an older draft from another device, or the text of a message that is
      // just being sent.
      const stored = selectDraft(global, chatId, threadId);
      // Only a draft typed here can win, and only against an earlier date: with 9 stored, 8 is
      // ignored, while 9 and 10 are accepted. A missing draft or one without a date is never
      // older, so a deletion gets through.
      const isOlder = stored?.isLocal && draft?.date && draft.date < stored.date!;
      if (isOlder || (!stored && isDraftOutdated(global, global, chatId, threadId, draft))) return undefined;
      const withDraft = replaceThreadParam(global, chatId, threadId, 'draft', keepDraftEnd(draft, stored));
      // A draft without text leaves draftDate undefined, so the chat no longer counts as having
      // one.
      return updateChatEntry(withDraft, chatId, { draftDate: draft?.text && draft.date });
    }
    case 'updatePendingJoinRequests': {
      const { chatId, requestsPending, recentRequesterIds } = update;
      if (!selectChat(global, chatId)) return undefined;
      actions.loadChatJoinRequests({ chatId });
      return updateChatFullInfoEntry(global, chatId, { requestsPending, recentRequesterIds });
    }
    default:
      return undefined;
  }
});

function applyChat(global: GlobalState, actions: AppActions, { id, ...update }: AppUpdateOf<'updateChat'>) {
  const newGlobal = storeChat(global, id, update.chat, { newPhoto: update.newProfilePhoto });
  // The old record has to come from global and not from newGlobal, since comparing the new record
  // with itself would show no change.
  followChatChange(newGlobal, actions, id, selectChat(global, id), update.noTopChatsRequest);
  return newGlobal;
}

function applyJoin(global: GlobalState, actions: AppActions, chatId: string) {
  // For a chat in no list, neither a request is sent nor the membership changed.
  if (!selectIsChatListed(global, chatId)) return undefined;
  actions.requestChatUpdate({ chatId });
  // The server also sends this update after other changes, for example of the description.
  const isShown = Object.keys(global.byTabId).some((tabId) => selectIsChatOpen(global, chatId, Number(tabId)));
  if (isShown) actions.loadFullChat({ chatId });
  return updateChatEntry(global, chatId, { isNotJoined: false });
}

function applyTypingStatus(global: GlobalState, update: AppUpdateOf<'updateChatTypingStatus'>) {
  const { id: chatId, threadId = CHAT_MAIN_THREAD_ID, typingStatus } = update;
  if (typingStatus) {
    setTimeout(() => {
      // The state is read again because the one passed to the function may be six seconds old, and
      // writing it back would undo everything since.
      const current = getGlobal();
      const { timestamp } = selectThreadParam(current, chatId, threadId, 'typingStatus') ?? {};
      // Timers aren't cancelled when a status is repeated. Instead, a timer only ends the status
      // it was started for: if status 1 was followed by status 2, the timer of 1 finds timestamp 2
      // and stops. It also stops if the status is already gone.
      if (timestamp !== typingStatus.timestamp) return;
      setGlobal(replaceThreadParam(current, chatId, threadId, 'typingStatus', undefined));
    }, TYPING_STATUS_LIFETIME_MS);
  }
  return replaceThreadParam(global, chatId, threadId, 'typingStatus', typingStatus);
}

/** The message ends the typing status of its sender. People who continue typing send the status again. */
function endTyping(global: GlobalState, message: AppMessage) {
  const { chatId, senderId, isOutgoing } = message;
  // Only the thread of the message is looked at, so typing in another thread of the chat goes on.
  const threadId = selectThreadIdFromMessage(global, message);
  const typingStatus = selectThreadParam(global, chatId, threadId, 'typingStatus');
  // In private chats, the status has no user id, because only one person can be typing.
  if (!typingStatus || isOutgoing || (typingStatus.userId ?? senderId) !== senderId) return global;
  return replaceThreadParam(global, chatId, threadId, 'typingStatus', undefined);
}

function applyMembers(global: GlobalState, update: AppUpdateOf<'updateChatMembers'>) {
  const { id: chatId, replacedMembers, addedMember, deletedMemberId } = update;
  const fullInfo = selectChatFullInfo(global, chatId);
  // Without full info there is no list that a single change could be applied to.
  if (!fullInfo) return undefined;

  const stored = fullInfo.members ?? [];
  const changedId = addedMember?.userId ?? deletedMemberId;
  const isKnown = stored.some(({ userId }) => userId === changedId);
  // Skips changes that are already in the list: adding a known member (true and true) or deleting
  // an unknown one (false and false). A complete replacement is always applied.
  if (!replacedMembers && isKnown === Boolean(addedMember)) return undefined;

  const members =
    replacedMembers ??
    (addedMember ? [...stored, addedMember] : stored.filter(({ userId }) => userId !== deletedMemberId));
  // The count is taken from the new list and not raised or lowered by one, so it can't drift when
  // updates are repeated.
  return replaceChatMembers(updateChatEntry(global, chatId, { membersCount: members.length }), chatId, members);
}

export function pinChat(global: GlobalState, id: string, isPinned: boolean): GlobalState {
  // The chat may have moved to the other list, so it is unpinned in both.
  if (!isPinned) return unpinChat(global, id);
  const listType = selectChatListType(global, id);
  if (!listType) return global;

  const pinnedIds = global.chats.orderedPinnedIds[listType] ?? [];
  // A chat that is already pinned keeps its position.
  if (pinnedIds.includes(id)) return global;

  const isFull = listType === 'active' && pinnedIds.length >= PINNED_CHATS_TRIM_THRESHOLD;
  // With 11 to 16 pinned and 11 and 14 not listed, 12, 13, 15 and 16 are kept, and the new pin
  // makes five.
  const keptIds = isFull ? pinnedIds.filter((pinnedId) => selectIsChatListed(global, pinnedId, 'active')) : pinnedIds;
  return replacePinnedIds(global, listType, [id, ...keptIds]);
}

function replacePinnedIds({ chats, ...global }: GlobalState, listType: ChatListType, ids: string[]): GlobalState {
  // An empty list is stored as undefined, so readers need a fallback such as the one in pinChat.
  // The pins of the other list are copied unchanged.
  const orderedPinnedIds = { ...chats.orderedPinnedIds, [listType]: ids.length ? ids : undefined };
  return { ...global, chats: { ...chats, orderedPinnedIds } };
}
