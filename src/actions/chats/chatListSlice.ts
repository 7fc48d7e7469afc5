import { callApi } from '../../app/callApi';
import { getActions, getGlobal } from '../../global';
import {
  addChatListIds,
  addUserStatuses,
  addUsers,
  replaceChatListIds,
  replaceChats,
  replaceUserStatuses,
  replaceUsers,
  ThreadsDraft,
  updateChatListSecondaryInfo,
  updateChats,
  updateUsers,
  withUnreadNotes,
} from '../../global/reducers';
import {
  selectChat,
  selectDraft,
  selectIsChatListed,
  selectLastServiceNotification,
  selectUser,
  selectVisibleUsers,
} from '../../global/selectors';
import type { ChatListType, GlobalState } from '../../global/types';
import { dropFalsy, indexByKey, selectKeys } from '../../shared/collections';
import { CHAT_LIST_LOAD_SLICE, CHAT_MAIN_THREAD_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import { valuesDeepEqual } from '../../shared/equality';
import type { AppChat, AppChatListOffset, AppDraft, AppUser } from '../../shared/types';
import { isDraftOutdated, keepDraftEnd, moveDraftToSupergroup, saveLocalDrafts } from '../messages/drafts';
import { HistoryRequest } from '../messages/historyRequests';
import { listUnfinishedArrivals } from '../messages/updates/arrivals';
import { updateChatKeepingUnreadReactions } from '../messages/updates/reactions';
import { takeAnswer } from '../takeAnswer';
import { isCountOvertaken, keepUntold } from './records';

type Slice = NonNullable<Awaited<ReturnType<typeof fetchSlice>>>;

type SliceRequest = {
  listType: ChatListType;
  /** The offset of the slice. Without it, the newest chats are loaded. */
  offset?: AppChatListOffset;
  /** The slice replaces the list, including the pinned chats. */
  shouldReplace?: boolean;
  /**
   * The slice belongs to a load of the whole list. Chats that are
   * missing in all its slices don't exist on the server any more.
   */
  isPartOfWholeList?: boolean;
};

/** Used to request the service chat if it is missing in the server's list. */
const SERVICE_NOTIFICATIONS_STUB_USER: AppUser = {
  id: SERVICE_NOTIFICATIONS_USER_ID,
  accessHash: '0',
  type: 'userTypeRegular',
  isMin: true,
  phoneNumber: '',
};

/** Returns whether the slice has loaded. */
export async function loadChatListSlice(request: SliceRequest) {
  const { listType, offset, shouldReplace, isPartOfWholeList } = request;
  const asked = getGlobal();
  const historyRequest = new HistoryRequest();
  const load = Promise.all([fetchSlice(request), fetchNewestArchived(asked, request)]);
  let isNext = true;
  const answers = await takeAnswer(
    load.then(([answer, archive]) => {
      historyRequest.close();
      return answer && { answer, archive };
    }),
    (current, { answer, archive }) => {
      const global = listUnfinishedArrivals(current);
      // The list was loaded again in the meantime, and this slice isn't next in it.
      isNext = !offset || offset.offsetPeer.id === global.chats.nextOffsets[listType]?.offsetPeer.id;
      if (!isNext) return current;

      const slice = {
        ...answer,
        chats: answer.chats.map((chat) => ({
          ...keepUntold(global, chat.id, withUnreadNotes(global, chat.id, chat), asked),
          ...selectKnownTopics(global, chat),
        })),
      };
      const withList = shouldReplace ? replaceList(global, listType, slice) : extendList(global, listType, slice);
      const withChats = archive ? extendList(withList, 'archived', archive) : withList;
      const draftChatIds = isPartOfWholeList ? slice.chatIds : Object.keys(slice.draftsById);
      const withDrafts = updateDrafts(withChats, asked, draftChatIds, slice.draftsById);
      const newGlobal = updateChatListSecondaryInfo(withDrafts, listType, slice);
      return isPartOfWholeList ? noteProgress(newGlobal, listType, slice) : newGlobal;
    },
  );
  if (!answers || !isNext) return Boolean(answers);

  const { chats, chatIds } = answers.answer;
  if (isPartOfWholeList) saveLocalDrafts(chatIds);
  for (const chat of chats) {
    const { lastMessage } = selectChat(getGlobal(), chat.id) ?? {};
    const isDeleted = lastMessage && !historyRequest.withoutDeleted(chat, [lastMessage]).length;
    // Messages between the two last ones may have arrived while
    // the page was closed, and are missing in the unread count.
    const isOvertaken = lastMessage?.id !== chat.lastMessage?.id || isCountOvertaken(asked, chat.id, chat);
    // Only the server knows the previous message and the unread count.
    if (isDeleted || isOvertaken) getActions().requestChatUpdate({ chatId: chat.id });
    moveDraftToSupergroup(selectChat(asked, chat.id), chat);
  }
  return true;
}

async function fetchSlice({ listType, offset, shouldReplace }: SliceRequest) {
  const slice = await callApi('fetchChats', {
    limit: CHAT_LIST_LOAD_SLICE,
    ...offset,
    archived: listType === 'archived',
    withPinned: shouldReplace,
    lastLocalServiceMessage: selectLastServiceNotification(getGlobal())?.message,
  });
  if (!slice) return undefined;

  const isServiceChatMissing =
    shouldReplace && listType === 'active' && !slice.chatIds.includes(SERVICE_NOTIFICATIONS_USER_ID);
  const service =
    isServiceChatMissing && (await callApi('fetchChat', { type: 'user', user: SERVICE_NOTIFICATIONS_STUB_USER }));
  if (!service) return slice;

  const lastMessage = selectLastServiceNotification(getGlobal())?.message;
  return {
    ...slice,
    chatIds: [service.chat.id, ...slice.chatIds],
    chats: [{ ...service.chat, isListed: true, unreadCount: 0, lastMessage }, ...slice.chats],
    users: [service.user, ...slice.users],
  };
}

/**
 * After signing in, the first chats appear together with the row of the archive.
 * If it came with the whole archive, it would push them down under the user's finger.
 */
async function fetchNewestArchived({ chats }: GlobalState, { listType }: SliceRequest) {
  if (listType !== 'active' || chats.listIds.active) return undefined;
  return callApi('fetchChats', { limit: 1, archived: true });
}

/** Topics are loaded again when the forum's row is visible. Until then, the stored ones are shown. */
function selectKnownTopics(global: GlobalState, { id, lastMessage, unreadCount }: AppChat) {
  const stored = selectChat(global, id);
  const isUnchanged = stored?.lastMessage?.id === lastMessage?.id && stored?.unreadCount === unreadCount;
  return isUnchanged && { topics: stored?.topics };
}

function replaceList(global: GlobalState, listType: ChatListType, slice: Slice) {
  const withoutOldList = listType === 'active' ? dropUnseenPeers(global, slice) : global;
  return replaceChatListIds(addPeers(withoutOldList, slice), listType, slice.chatIds);
}

function extendList(global: GlobalState, listType: ChatListType, slice: Slice) {
  return addChatListIds(addPeers(global, slice), listType, slice.chatIds);
}

function addPeers(global: GlobalState, { chats, users, userStatusesById }: Slice) {
  const withUsers = addUserStatuses(addUsers(global, indexByKey(users, 'id')), userStatusesById);
  return chats.reduce(updateReactionsCount, updateChats(withUsers, indexByKey(chats, 'id')));
}

/** Only the chat list changes `unreadReactionsCount`. In other records of a chat, it may be older than the updates. */
function updateReactionsCount(global: GlobalState, { id, unreadReactionsCount = 0 }: AppChat) {
  const { unreadReactionsCount: storedCount = 0, unreadReactions } = selectChat(global, id) ?? {};
  if (unreadReactionsCount === storedCount) return global;
  return updateChatKeepingUnreadReactions(global, id, {
    unreadReactionsCount,
    unreadReactions: unreadReactionsCount ? unreadReactions : undefined,
  });
}

/**
 * Removes chats and users before the list is loaded again. Those that stay
 * are open in a tab, were found by a search, or have unsent messages.
 */
function dropUnseenPeers(global: GlobalState, { users, userStatusesById }: Slice) {
  const tabs = Object.values(global.byTabId);
  const openIds = tabs.flatMap(({ messageLists }) => messageLists.map(({ chatId }) => chatId));
  // Found chats that are also in the chat list are loaded again with it, so only the others have to be kept.
  const foundIds = global.recentlyFoundChatIds?.filter((id) => !selectIsChatListed(global, id)) ?? [];
  const sendingIds = Object.values(global.outbox).map(({ chatId }) => chatId);
  const keptIds = [...openIds, ...foundIds, ...sendingIds];
  const keptChats = dropFalsy(keptIds.map((id) => selectChat(global, id)));
  const visibleUsers = dropFalsy([
    ...dropFalsy([global.currentUserId, ...keptIds]).map((id) => selectUser(global, id)),
    ...tabs.flatMap(({ id }) => selectVisibleUsers(global, id)),
  ]);
  const visibleStatuses = selectKeys(
    global.users.statusesById,
    visibleUsers.map(({ id }) => id),
  );

  const withChats = replaceChats(global, indexByKey(keptChats, 'id'));
  const withUsers = replaceUsers(withChats, indexByKey(visibleUsers, 'id'));
  const withStatuses = replaceUserStatuses(withUsers, { ...visibleStatuses, ...userStatusesById });
  return updateUsers(withStatuses, indexByKey(users, 'id'));
}

function updateDrafts(
  global: GlobalState,
  asked: GlobalState,
  chatIds: readonly string[],
  draftsById: Record<string, AppDraft>,
) {
  const threads = new ThreadsDraft(global);
  const datesById: Record<string, Pick<AppChat, 'draftDate'>> = {};
  for (const chatId of chatIds) {
    const stored = selectDraft(global, chatId, CHAT_MAIN_THREAD_ID);
    const isOutdated = isDraftOutdated(global, asked, chatId, CHAT_MAIN_THREAD_ID, draftsById[chatId]);
    const draft = isOutdated ? stored : keepDraftEnd(draftsById[chatId], stored);
    if (!valuesDeepEqual(stored, draft)) threads.merge(chatId, CHAT_MAIN_THREAD_ID, { draft });
    // `draftDate` in the loaded record belongs to the loaded draft, which may not be the one that is kept.
    datesById[chatId] = { draftDate: draft?.text ? draft.date : undefined };
  }
  return updateChats(threads.commit(), datesById);
}

function noteProgress(global: GlobalState, listType: ChatListType, { nextOffset }: Slice): GlobalState {
  const { chats } = global;
  const nextOffsets = { ...chats.nextOffsets, [listType]: nextOffset };
  const isFullyLoaded = { ...chats.isFullyLoaded, [listType]: !nextOffset };
  return { ...global, chats: { ...chats, nextOffsets, isFullyLoaded } };
}
