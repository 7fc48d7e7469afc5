/*
 * Answers questions about chats from the global state: what kind a chat is, which list or folder
 * it is in, and what the user may do there. Basic records and full info are stored separately, and
 * either may be absent, so the selectors fall back to `undefined` or `false`. A private chat
 * shares its id with the user, which is why `isUserId` can tell it from a group or channel. Two
 * results, the online count and the folder tabs, are memoized and rely on state objects being
 * replaced, not mutated.
 */
import {
  ALL_FOLDER_ID,
  ARCHIVED_FOLDER_ID,
  CHAT_MAIN_THREAD_ID,
  MEMBERS_LOAD_SLICE,
  SERVICE_NOTIFICATIONS_USER_ID,
} from '../../shared/constants';
import { memoizeByObject, memoizeLastCall } from '../../shared/memoize';
import { isUserId } from '../../shared/peerIds';
import type {
  AppAttachMenuPeerType,
  AppChat,
  AppChatFolder,
  AppChatFullInfo,
  AppChatMember,
  AppPeer,
  AppUser,
  AppUserStatus,
} from '../../shared/types';
import { getFolderIdsOfTabs } from '../helpers/chatFolders';
import { getHasAdminRight, isChatAdmin } from '../helpers/chatRights';
import { isChatArchived, isChatBasicGroup, isChatChannel } from '../helpers/chats';
import { hasId } from '../helpers/idLists';
import { isHistoryClearMessage } from '../helpers/messages';
import { isUserOnline } from '../helpers/users';
import type { ChatListType, GlobalState } from '../types';
import { selectTabRecord } from './tabs';
import { selectThreadParam } from './threads';
import { selectBot, selectPeer, selectPrivateChatUser, selectUser } from './users';

export function selectChat(global: GlobalState, chatId: string): AppChat | undefined {
  return global.chats.byId[chatId];
}

export function selectChatFullInfo(global: GlobalState, chatId: string): AppChatFullInfo | undefined {
  return global.chats.fullInfoById[chatId];
}

export function selectIsChannel(global: GlobalState, chatId: string) {
  const chat = selectChat(global, chatId);
  return Boolean(chat && isChatChannel(chat));
}

/** True for Saved Messages, the user's chat with themselves. */
export function selectIsCurrentUser(global: GlobalState, peerId: string) {
  return peerId === global.currentUserId;
}

export function selectIsChatWithBot(global: GlobalState, chat: Pick<AppChat, 'id' | 'type'>) {
  const user = selectPrivateChatUser(global, chat);
  return Boolean(user && selectBot(global, user.id));
}

/** Searches all chats, so it is only for actions, and too slow for containers. */
export function selectSupportChat(global: GlobalState): AppChat | undefined {
  return Object.values(global.chats.byId).find(({ isSupport }) => isSupport);
}

/** Searches all chats, so it is only for actions, and too slow for containers. */
export function selectChatByUsername(global: GlobalState, username: string): AppChat | undefined {
  // Both sides are lowercased, so `NewsDesk` finds `newsdesk`. A chat can have several usernames,
  // and any of them counts.
  const wanted = username.toLowerCase();
  return Object.values(global.chats.byId).find(({ usernames }) =>
    usernames?.some((entry) => entry.username.toLowerCase() === wanted),
  );
}

export function selectIsServiceChatReady(global: GlobalState) {
  return Boolean(selectChat(global, SERVICE_NOTIFICATIONS_USER_ID));
}

/**
 * Bots are users as well, so they have to be checked before `isUserId`; otherwise they would come
 * out as `users`. The chat must be stored, even if its user is known.
 */
export function selectChatType(
  global: GlobalState,
  chatId: string,
): Exclude<AppAttachMenuPeerType, 'self'> | undefined {
  const chat = selectChat(global, chatId);
  if (!chat) return undefined;
  if (selectBot(global, chatId)) return 'bots';
  if (isUserId(chatId)) return 'users';
  return isChatChannel(chat) ? 'channels' : 'chats';
}

/**
 * Chats that aren't stored have no type and drop out. `self` in `types` matches nothing, because
 * `selectChatType` doesn't return it.
 */
export function filterChatIdsByType(
  global: GlobalState,
  chatIds: readonly string[],
  types: readonly AppAttachMenuPeerType[],
) {
  return chatIds.filter((chatId) => {
    const type = selectChatType(global, chatId);
    return type && types.includes(type);
  });
}

/**
 * Counts online members itself if the whole member list is loaded, and otherwise takes
 * `onlineCount` from the full info. With 12 of 15 members loaded it uses `onlineCount`; with 12 of
 * 12 it counts, unless 12 is exactly a full page.
 */
export function selectChatOnlineCount(global: GlobalState, chat: AppChat) {
  if (isUserId(chat.id) || isChatChannel(chat) || chat.isRestricted) return undefined;

  const fullInfo = selectChatFullInfo(global, chat.id);
  const knownCount = fullInfo?.members?.length ?? 0;
  // The list is incomplete if it is exactly one full page, or shorter than `membersCount`.
  const isPart = knownCount === MEMBERS_LOAD_SLICE || knownCount < (chat.membersCount ?? 0);
  // `members` needs its own check: with no list and no `membersCount`, the comparison is 0 < 0 and
  // `isPart` alone would let the missing list through.
  if (!fullInfo?.members || isPart) return fullInfo?.onlineCount;

  const { byId, statusesById } = global.users;
  return countOnlineMembers(fullInfo.members, byId, statusesById, global.currentUserId);
}

/**
 * Takes whole objects from the state as arguments, because a freshly built object would look like
 * a new call and defeat the memoization.
 */
const countOnlineMembers = memoizeLastCall(
  (
    members: readonly AppChatMember[],
    usersById: Record<string, AppUser>,
    statusesById: Record<string, AppUserStatus>,
    currentUserId: string | undefined,
  ) =>
    members.filter(({ userId }) => {
      // The cast admits that a member's user may not be stored, which the record type hides. Such
      // a member isn't counted, nor is the current user.
      const user = usersById[userId] as AppUser | undefined;
      return user && userId !== currentUserId && isUserOnline(user, statusesById[userId]);
    }).length,
);

/** Tells whether the user still has to start the bot. */
export function selectIsBotChatEmpty(global: GlobalState, chatId: string) {
  const chat = selectChat(global, chatId);
  // Without stored messages it is unknown whether the chat is empty, so the answer is false.
  if (!chat || !selectBot(global, chatId) || !global.messages.byChatId[chatId]) return false;
  // Clearing the history leaves a message of its own behind, so such a chat counts as empty
  // although it has a last message.
  if (chat.lastMessage && isHistoryClearMessage(chat.lastMessage)) return true;
  // A missing list gives `undefined`, which isn't 0, so ids that aren't loaded don't pass for an
  // empty chat.
  return selectThreadParam(global, chatId, CHAT_MAIN_THREAD_ID, 'listedIds')?.length === 0;
}

export function selectIsChatListLoaded(global: GlobalState) {
  return Boolean(global.chats.listIds.active);
}

export function selectIsChatListed(global: GlobalState, chatId: string, listType?: ChatListType) {
  const { active, archived } = global.chats.listIds;
  if (listType) return hasId(listType === 'active' ? active : archived, chatId);
  return hasId(active, chatId) || hasId(archived, chatId);
}

/**
 * Being in a list only decides whether there is an answer. Which list it is comes from the chat's
 * own record.
 */
export function selectChatListType(global: GlobalState, chatId: string): ChatListType | undefined {
  const chat = selectChat(global, chatId);
  if (!chat || !selectIsChatListed(global, chatId)) return undefined;
  return isChatArchived(chat) ? 'archived' : 'active';
}

export function selectChatFolder(global: GlobalState, folderId: number): AppChatFolder | undefined {
  return global.chatFolders.byId[folderId];
}

/**
 * Computes the tabs again only when `chatFolders` is a new object, so reducers must not change it
 * in place.
 */
const readTabs = memoizeByObject(getFolderIdsOfTabs);

export function selectShownFolderId(global: GlobalState) {
  const folderIds = readTabs(global.chatFolders);
  // `activeChatFolder` is a position, not an id. If it is 3 and only three tabs remain, nothing is
  // found there and the first tab is used.
  return folderIds[selectTabRecord(global).activeChatFolder] ?? folderIds[0];
}

/**
 * The two built-in folders share their pins with the chat lists, while other folders keep their
 * own. A chat pinned in one folder therefore needn't be pinned in another.
 */
export function selectIsChatPinned(global: GlobalState, chatId: string, folderId = ALL_FOLDER_ID) {
  const { active, archived } = global.chats.orderedPinnedIds;
  if (folderId === ALL_FOLDER_ID) return Boolean(active?.includes(chatId));
  if (folderId === ARCHIVED_FOLDER_ID) return Boolean(archived?.includes(chatId));
  return Boolean(selectChatFolder(global, folderId)?.pinnedChatIds?.includes(chatId));
}

/** Returns how long members have to wait between two messages. Admins don't have to wait. */
export function selectSlowMode(global: GlobalState, chatId: string) {
  const chat = selectChat(global, chatId);
  return chat && !chat.isCreator && !isChatAdmin(chat) ? selectChatFullInfo(global, chatId)?.slowMode : undefined;
}

/** Returns the peer in whose name the user writes in this chat, unless it is the user. */
export function selectSendAsPeer(global: GlobalState, chatId: string): AppPeer | undefined {
  const chat = selectChat(global, chatId);
  if (!chat) return undefined;

  const { sendAsPeerIds } = chat;
  const isOffered = (peerId?: string) => sendAsPeerIds?.some(({ id }) => id === peerId);
  const sendAsId = selectChatFullInfo(global, chatId)?.sendAsId;
  // A stored choice counts if the list of offered peers is missing or contains it. A choice that
  // is no longer offered is ignored.
  if (sendAsId && (!sendAsPeerIds || isOffered(sendAsId))) return selectPeer(global, sendAsId);
  // An anonymous admin writes in the name of the chat itself, unless the list offers the user's
  // own account.
  return getHasAdminRight(chat, 'anonymous') && !isOffered(global.currentUserId) ? chat : undefined;
}

/**
 * Creators and admins with the right can invite people. Other members can do so only in a chat
 * that has a username, isn't a basic group and doesn't ask for join requests.
 */
export function selectCanInviteToChat(global: GlobalState, chatId: string) {
  const chat = selectChat(global, chatId);
  if (!chat || chat.migratedTo || isUserId(chatId)) return false;
  if (chat.isCreator || getHasAdminRight(chat, 'inviteUsers')) return true;
  return !isChatBasicGroup(chat) && Boolean(chat.usernames?.length) && !chat.isJoinRequest;
}

/**
 * Only folders that consist of single chats can be shared by a link.
 * The user must be able to invite people to at least one of them.
 */
export function selectCanShareFolder(global: GlobalState, folderId: number) {
  const folder = selectChatFolder(global, folderId);
  if (!folder) return false;

  const { bots, groups, channels, contacts, nonContacts, excludeArchived, excludeMuted, excludeRead } = folder;
  const hasRules = bots || groups || channels || contacts || nonContacts;
  // A single rule or exclusion is enough to refuse, as the folder is then more than a plain list
  // of chats.
  if (hasRules || excludeArchived || excludeMuted || excludeRead || folder.excludedChatIds.length) return false;

  // Pinned chats are stored apart from the included ones, so both lists are searched. An empty
  // folder can't be shared, because `some` finds nothing.
  const chatIds = [...folder.includedChatIds, ...(folder.pinnedChatIds ?? [])];
  return chatIds.some((chatId) => selectCanInviteToChat(global, chatId));
}

export function selectSimilarChannels(global: GlobalState, chatId: string): string[] | undefined {
  return global.chats.similarChannelsById[chatId];
}

/** Tells whether the user can open the management screens of a group or channel, or the form of a contact. */
export function selectCanManage(global: GlobalState, chatId: string) {
  const chat = selectChat(global, chatId);
  if (!chat || chat.isRestricted || selectIsCurrentUser(global, chatId)) return false;
  // For a person, managing means editing the contact, so it takes a contact who isn't a bot.
  if (isUserId(chatId)) return Boolean(selectUser(global, chatId)?.isContact && !selectBot(global, chatId));
  // Admins and the creator lose access once they have left the chat.
  return (isChatAdmin(chat) || Boolean(chat.isCreator)) && !chat.isNotJoined;
}

export function selectCanReportChat(global: GlobalState, chatId: string) {
  const chat = selectChat(global, chatId);
  return Boolean(chat && !chat.isRestricted && !selectIsCurrentUser(global, chatId));
}
