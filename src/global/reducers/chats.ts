/*
 * These functions take the global state and return one with changed chats: their lists, pins,
 * records and full info. They all write through `patchChats`, directly or by way of another
 * function here. Except in `replaceChats`, a record first goes through `mergePeer` or `mergeChat`,
 * which may reject it. Full info ends in `replaceChatFullInfo`, which skips a write without news.
 * Where steps are chained, each has to get the global returned by the step before, or that step's
 * change is lost.
 */
import { arraysEqual, indexByKey } from '../../shared/collections';
import { ARCHIVED_FOLDER_ID, MEMBERS_LOAD_SLICE } from '../../shared/constants';
import { objectsShallowEqual } from '../../shared/equality';
import { serverNowSeconds } from '../../shared/serverTime';
import type { AppChat, AppChatBannedRights, AppChatFullInfo, AppChatMember, AppPhoto } from '../../shared/types';
import { hasRestrictions } from '../helpers/chatRights';
import { selectChatFullInfo, selectSlowMode } from '../selectors/chats';
import type { ChatListType, GlobalState } from '../types';
import { mergePeer, mergePeers } from './mergePeers';
import { appendNew, keepEqualFields, keepListIfEqual, omitEntry, patch, patchEntries, withoutItem } from './patch';

type ListIds = GlobalState['chats']['listIds'];

export function replaceChatListIds(global: GlobalState, listType: ChatListType, ids: string[]): GlobalState {
  const { listIds } = global.chats;
  return patchChats(global, { listIds: patch(listIds, { [listType]: keepListIfEqual(listIds[listType], ids) }) });
}

export function addChatListIds(global: GlobalState, listType: ChatListType, ids: readonly string[]): GlobalState {
  const { listIds } = global.chats;
  return patchChats(global, { listIds: patch(listIds, { [listType]: appendNew(listIds[listType], ids) }) });
}

/** The archive holds the chats of folder 1, the active list all others. */
export function moveChatToList(global: GlobalState, chatId: string, folderId?: number): GlobalState {
  const targetType: ChatListType = folderId === ARCHIVED_FOLDER_ID ? 'archived' : 'active';
  // Only lists that exist are mapped. If the target list hasn't been loaded, the chat isn't added
  // anywhere, and no list with just this one chat appears.
  const listIds = mapLists(global.chats.listIds, (ids, listType) =>
    listType === targetType ? appendNew(ids, [chatId]) : withoutItem(ids, chatId),
  );
  // Pins in the target list are kept, so a repeated move to the same list doesn't unpin the chat.
  const moved = unpinChat(patchChats(global, { listIds }), chatId, targetType);
  // Folder 0 is stored as undefined, like a missing folder. If the chat has no record, the lists
  // change nevertheless, but no record is made from the folder alone.
  return updateChatEntry(moved, chatId, { folderId: folderId || undefined });
}

/** A chat is not pinned any more after it was moved to the other list, not even if it is moved back. */
export function unpinChat(global: GlobalState, chatId: string, exceptIn?: ChatListType): GlobalState {
  const orderedPinnedIds = mapLists(global.chats.orderedPinnedIds, (ids, listType) => {
    const otherIds = listType === exceptIn ? ids : withoutItem(ids, chatId);
    return otherIds.length ? otherIds : undefined;
  });
  return patchChats(global, { orderedPinnedIds });
}

export function removeChatFromChatLists(global: GlobalState, chatId: string): GlobalState {
  return patchChats(global, { listIds: mapLists(global.chats.listIds, (ids) => withoutItem(ids, chatId)) });
}

/**
 * Without `orderedPinnedIds`, the stored pins stay, whereas an empty array replaces them. The
 * total of the active list is stored under the key `all`.
 */
export function updateChatListSecondaryInfo(
  global: GlobalState,
  listType: ChatListType,
  { orderedPinnedIds, totalChatCount }: { orderedPinnedIds?: string[]; totalChatCount: number },
): GlobalState {
  const { chats } = global;
  return patchChats(global, {
    ...(orderedPinnedIds && {
      orderedPinnedIds: patch(chats.orderedPinnedIds, {
        [listType]: keepListIfEqual(chats.orderedPinnedIds[listType], orderedPinnedIds),
      }),
    }),
    totalCount: patch(chats.totalCount, { [listType === 'active' ? 'all' : 'archived']: totalChatCount }),
  });
}

export function markChatLeft(global: GlobalState, chatId: string): GlobalState {
  return updateChatEntry(unpinChat(removeChatFromChatLists(global, chatId), chatId), chatId, { isNotJoined: true });
}

export function replaceChats(global: GlobalState, byId: Record<string, AppChat>): GlobalState {
  return patchChats(global, { byId });
}

/**
 * With `shouldKeepUnreadReactions`, an `unreadReactionsCount` in `partial` is written. Otherwise
 * `mergeChat` leaves it out if the chat is already stored, so a caller that really changes the
 * count has to set the flag.
 */
export function updateChatEntry(
  global: GlobalState,
  chatId: string,
  partial: Partial<AppChat>,
  newPhoto?: AppPhoto,
  shouldKeepUnreadReactions = false,
): GlobalState {
  const stored = global.chats.byId[chatId] as AppChat | undefined;
  // The new photo goes before the stored ones, and the result replaces any `photos` in `partial`:
  // with [b, a] stored, c gives [c, b, a].
  const changes = newPhoto ? { ...partial, photos: [newPhoto, ...(stored?.photos ?? [])] } : partial;
  const chat = shouldKeepUnreadReactions ? mergePeer(stored, changes) : mergeChat(stored, changes);
  // Without a merged chat, nothing is written. This happens if a reduced record meets a full one,
  // or if the result has no `id` or `type`, as with a few fields for an unknown chat.
  return chat ? patchChats(global, { byId: patch(global.chats.byId, { [chatId]: chat }) }) : global;
}

export function updateChats(global: GlobalState, partialsById: Record<string, Partial<AppChat>>): GlobalState {
  return writeChats(global, mergePeers(global.chats.byId, partialsById, mergeChat));
}

/** Unlike `updateChats`, this function doesn't change chats that are stored as completely as the new records. */
export function addChats(global: GlobalState, newById: Record<string, AppChat>): GlobalState {
  return writeChats(global, mergePeers(global.chats.byId, newById, mergeChat, true));
}

export function updateChatFullInfoEntry(
  global: GlobalState,
  chatId: string,
  partial: Partial<AppChatFullInfo>,
): GlobalState {
  return replaceChatFullInfo(global, chatId, patch(global.chats.fullInfoById[chatId], partial));
}

/** The server sends the date of the next allowed message late, and only on request, so it is computed here. */
export function startSlowModeWait(global: GlobalState, chatId: string): GlobalState {
  const slowMode = selectSlowMode(global, chatId);
  if (!slowMode) return global;
  // With a wait of 30 seconds at server time 1000, the next message is allowed at 1030.
  const nextSendDate = serverNowSeconds() + slowMode.seconds;
  return updateChatFullInfoEntry(global, chatId, { slowMode: { ...slowMode, nextSendDate } });
}

function replaceChatFullInfo(global: GlobalState, chatId: string, fullInfo: AppChatFullInfo): GlobalState {
  const { fullInfoById } = global.chats;
  const stored = fullInfoById[chatId];
  const newInfo = keepEqualFields(stored, fullInfo);
  if (stored && objectsShallowEqual(stored, newInfo)) return global;
  return patchChats(global, { fullInfoById: patch(fullInfoById, { [chatId]: newInfo }) });
}

/**
 * For a large group, the answer has only the first page of members. Those that were loaded from later pages are kept.
 */
export function reloadChatFullInfo(global: GlobalState, chatId: string, fullInfo: AppChatFullInfo): GlobalState {
  const stored = selectChatFullInfo(global, chatId);
  // If the members can't be viewed, the stored lists are not carried over, so they disappear with
  // the new info.
  const newInfo = stored && fullInfo.canViewMembers ? keepMissingLists(stored, fullInfo) : fullInfo;
  const { members } = newInfo;
  // A page that isn't full is the whole list, so stored members who are missing in it are dropped.
  if (!members || !stored?.members || members.length < MEMBERS_LOAD_SLICE) {
    return replaceChatFullInfo(global, chatId, newInfo);
  }
  const newIds = new Set(members.map(readUserId));
  // The new page comes first and its records win. If a full page had three entries, [b, a, e] over
  // the stored [a, b, c, d] would give [b, a, e, c, d].
  const furtherMembers = stored.members.filter(({ userId }) => !newIds.has(userId));
  return replaceChatFullInfo(global, chatId, { ...newInfo, members: [...members, ...furtherMembers] });
}

/**
 * Keeps the stored lists that are missing in `fullInfo`. The lists are loaded one after another, and no
 * longer once the user has left the chat.
 */
function keepMissingLists(stored: AppChatFullInfo, fullInfo: AppChatFullInfo): AppChatFullInfo {
  // Only a missing list falls back to the stored one. An empty list counts as an answer and
  // replaces it.
  return {
    ...fullInfo,
    members: fullInfo.members ?? stored.members,
    kickedMembers: fullInfo.kickedMembers ?? stored.kickedMembers,
    adminMembersById: fullInfo.adminMembersById ?? stored.adminMembersById,
  };
}

export function addChatMemberEntries(
  global: GlobalState,
  { id: chatId }: Pick<AppChat, 'id'>,
  newMembers: readonly AppChatMember[],
): GlobalState {
  const { members: stored = [], adminMembersById = {} } = selectChatFullInfo(global, chatId) ?? {};
  const newIds = new Set(newMembers.map(readUserId));
  // New records replace stored ones of the same user and move to the end: [a, b] with the new [a,
  // c] gives [b, a, c].
  const members = [...stored.filter(({ userId }) => !newIds.has(userId)), ...newMembers];
  if (arraysEqual(members.map(readUserId), stored.map(readUserId))) return global;

  // Most admins of a large group are on other pages of the list, so those that are already known stay.
  const otherAdmins = Object.values(adminMembersById).filter(({ userId }) => !newIds.has(userId));
  // A new record decides about its user. Someone who was an admin but is a plain member in
  // `newMembers` drops out here.
  const admins = [...otherAdmins, ...newMembers.filter(isAdminOrOwner)];
  return updateChatFullInfoEntry(global, chatId, { members, adminMembersById: indexByKey(admins, 'userId') });
}

/**
 * The admins come from `members` alone, so it has to be complete: an admin missing in it is lost,
 * unlike in `addChatMemberEntries`.
 */
export function replaceChatMembers(global: GlobalState, chatId: string, members: AppChatMember[]): GlobalState {
  const admins = members.filter(isAdminOrOwner);
  return updateChatFullInfoEntry(global, chatId, { members, adminMembersById: indexByKey(admins, 'userId') });
}

export function removeChatMember(global: GlobalState, chatId: string, userId: string): GlobalState {
  const { members, adminMembersById } = selectChatFullInfo(global, chatId) ?? {};
  return updateChatFullInfoEntry(global, chatId, {
    members: members?.filter((member) => member.userId !== userId),
    adminMembersById: adminMembersById && omitEntry(adminMembersById, userId),
  });
}

/**
 * Without the right to see messages, the member is removed from the
 * group. Without any restriction, a removed person can join again.
 */
export function changeMemberRights(
  global: GlobalState,
  chatId: string,
  userId: string,
  bannedRights: AppChatBannedRights,
): GlobalState {
  if (bannedRights.viewMessages) return removeChatMember(global, chatId, userId);

  const fullInfo = selectChatFullInfo(global, chatId);
  if (!fullInfo) return global;
  const { members, kickedMembers } = fullInfo;
  // Without restrictions, the member's `bannedRights` are unset and the user leaves
  // `kickedMembers`. If some remain, that list is passed on as it is, and nobody is added to it.
  const isFree = !hasRestrictions(bannedRights);
  return updateChatFullInfoEntry(global, chatId, {
    members: members?.map((member) =>
      member.userId === userId ? { ...member, bannedRights: isFree ? undefined : bannedRights } : member,
    ),
    kickedMembers: isFree ? kickedMembers?.filter((member) => member.userId !== userId) : kickedMembers,
  });
}

/** Changes the stored record, since a list that is loaded just after the change may not include it. */
export function changeAdminRights(
  global: GlobalState,
  chatId: string,
  userId: string,
  changes: Pick<AppChatMember, 'adminRights' | 'customTitle'>,
): GlobalState {
  const adminMembersById = selectChatFullInfo(global, chatId)?.adminMembersById;
  const admin = adminMembersById?.[userId];
  if (!admin) return global;
  // One true right is enough to stay an admin. If all are false or `adminRights` is missing, the
  // record is removed, even if `changes` has a new `customTitle`.
  const hasRights = Object.values(changes.adminRights ?? {}).includes(true);
  return updateChatFullInfoEntry(global, chatId, {
    adminMembersById: hasRights
      ? { ...adminMembersById, [userId]: { ...admin, ...changes } }
      : omitEntry(adminMembersById, userId),
  });
}

export function replaceSimilarChannels(global: GlobalState, chatId: string, channelIds: string[]): GlobalState {
  const { similarChannelsById } = global.chats;
  return patchChats(global, {
    similarChannelsById: patch(similarChannelsById, {
      [chatId]: keepListIfEqual(similarChannelsById[chatId], channelIds),
    }),
  });
}

function patchChats(global: GlobalState, changes: Partial<GlobalState['chats']>): GlobalState {
  return patch(global, { chats: patch(global.chats, changes) });
}

/**
 * Calls `change` only for lists that exist, so one that hasn't loaded is never created here. The
 * pinned ids have the same shape and are mapped in the same way.
 */
function mapLists(listIds: ListIds, change: (ids: string[], listType: ChatListType) => string[] | undefined): ListIds {
  const changed: ListIds = {};
  for (const listType of Object.keys(listIds) as ChatListType[]) {
    const ids = listIds[listType];
    if (ids) changed[listType] = change(ids, listType);
  }
  return patch(listIds, changed);
}

function writeChats(global: GlobalState, chats: ReadonlyMap<string, AppChat>): GlobalState {
  return patchChats(global, { byId: patchEntries(global.chats.byId, chats) });
}

/** Keeps the stored `unreadReactionsCount`, because the one in a new record may be older. */
function mergeChat(stored: AppChat | undefined, partial: Partial<AppChat>) {
  // A chat that isn't stored yet has no count to protect, so it takes the one in `partial`.
  const { unreadReactionsCount, ...changes } = partial;
  return mergePeer(stored, stored ? changes : partial);
}

function isAdminOrOwner({ isAdmin, isOwner }: AppChatMember) {
  return isAdmin || isOwner;
}

function readUserId({ userId }: AppChatMember) {
  return userId;
}
