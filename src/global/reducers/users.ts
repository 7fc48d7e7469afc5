/*
 * Changes the stored users and the data that has to agree with them: titles of private chats, the
 * contact list, story lists and the blocked people. Updated and added users are merged with the
 * stored records and then pass through `writeUsers`, which also renames chats and lists new
 * contacts. Statuses and full info are kept apart from the user records and skip that step. The
 * functions for peers look at the id and hand the changes to the reducers of either users or
 * chats.
 */
import { dropFalsy, EMPTY_LIST, indexByKey } from '../../shared/collections';
import { isUserId } from '../../shared/peerIds';
import type { AppChat, AppChatFullInfo, AppUser, AppUserFullInfo, AppUserStatus } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { selectTabRecord } from '../selectors/tabs';
import { selectUserFullInfo } from '../selectors/users';
import type { GlobalState, TabState } from '../types';
import { addChats, updateChatEntry, updateChatFullInfoEntry, updateChats } from './chats';
import { mergePeer, mergePeers } from './mergePeers';
import { patch, patchEntries, withoutItem } from './patch';
import { writeTabState } from './tabs';

/**
 * The fields that users and chats have in common. `type` is left out, so a change for a peer can't
 * touch it.
 */
type PeerField = Exclude<keyof AppUser & keyof AppChat, 'type'>;
/**
 * The intersection demands values that fit both records, so the same object can go to a user or a
 * chat without a cast.
 */
type PeerChanges = Partial<Pick<AppUser, PeerField>> & Partial<Pick<AppChat, PeerField>>;

/**
 * Swaps the whole map without going through `writeUsers`, so chat titles and the contact list stay
 * as they are.
 */
export function replaceUsers(global: GlobalState, byId: Record<string, AppUser>): GlobalState {
  return patchUsers(global, { byId });
}

export function updateUserEntry(global: GlobalState, userId: string, partial: Partial<AppUser>): GlobalState {
  return updateUsers(global, { [userId]: partial });
}

export function updateUsers(global: GlobalState, partialsById: Record<string, Partial<AppUser>>): GlobalState {
  return writeUsers(global, mergePeers(global.users.byId, partialsById, mergePeer));
}

/** Unlike `updateUsers`, this function doesn't change users who are stored as completely as the new records. */
export function addUsers(global: GlobalState, newById: Record<string, AppUser>): GlobalState {
  return writeUsers(global, mergePeers(global.users.byId, newById, mergePeer, true));
}

/**
 * Takes the user off the contact list and both story lists, then clears the flag and the chat's
 * settings. The flag has to go too: `listNewContacts` would put a user with a set `isContact` back
 * on the list at the next update.
 */
export function removeContactEntry(global: GlobalState, userId: string): GlobalState {
  const { active, archived } = global.stories.orderedPeerIds;
  const withoutContact = patch(global, {
    contactList: patch(global.contactList, { userIds: withoutItem(global.contactList?.userIds ?? EMPTY_LIST, userId) }),
    stories: patch(global.stories, {
      orderedPeerIds: patch(global.stories.orderedPeerIds, {
        active: withoutItem(active, userId),
        archived: withoutItem(archived, userId),
      }),
    }),
  });
  // A private chat has the same id as its user, so `userId` also finds the chat.
  return updateChatEntry(updateUserEntry(withoutContact, userId, { isContact: undefined }), userId, {
    settings: undefined,
  });
}

/**
 * Creates a record if none is stored. A caller that knows just one field should check for a record
 * first, as `markBlocked` does.
 */
export function updateUserFullInfoEntry(
  global: GlobalState,
  userId: string,
  partial: Partial<AppUserFullInfo>,
): GlobalState {
  const { fullInfoById } = global.users;
  return patchUsers(global, {
    fullInfoById: patch(fullInfoById, { [userId]: patch(fullInfoById[userId], partial) }),
  });
}

/** Counts a person only once, although both the user's own action and the server's update report the blocking. */
export function addBlockedUser(global: GlobalState, userId: string): GlobalState {
  // Without `ids` the list isn't there to extend, so just the mark is set. With `ids` [a, b] and a
  // count of 40, blocking c gives [c, a, b] and 41; a second report for c finds it in `ids` and
  // leaves the count at 41.
  const { ids, totalCount } = global.blocked;
  const marked = markBlocked(global, userId, true);
  if (!ids || ids.includes(userId)) return marked;
  return patch(marked, { blocked: { ids: [userId, ...ids], totalCount: totalCount + 1 } });
}

export function removeBlockedUser(global: GlobalState, userId: string): GlobalState {
  // A repeated report changes nothing: after the first one the mark is false and the id is gone
  // from `ids`, so the count isn't lowered again.
  const { ids, totalCount } = global.blocked;
  const isMarked = selectUserFullInfo(global, userId)?.isBlocked;
  const withoutMark = isMarked ? markBlocked(global, userId, false) : global;
  // `ids` has only the loaded part of the blocked people. `isMarked` tells that somebody outside this part was blocked.
  if (!ids || !(isMarked || ids.includes(userId))) return withoutMark;
  return patch(withoutMark, { blocked: { ids: withoutItem(ids, userId), totalCount: totalCount - 1 } });
}

export function replaceUserStatuses(global: GlobalState, statusesById: Record<string, AppUserStatus>): GlobalState {
  return patchUsers(global, { statusesById });
}

/**
 * Only fills gaps. A status that is already stored wins over the new one.
 */
export function addUserStatuses(global: GlobalState, newById: Record<string, AppUserStatus>): GlobalState {
  const { statusesById } = global.users;
  const added = new Map(Object.entries(newById).filter(([userId]) => !statusesById[userId]));
  return patchUsers(global, { statusesById: patchEntries(statusesById, added) });
}

/** Adds the users and chats that an answer of the worker contains. */
export function addFoundPeers(global: GlobalState, { users, chats }: { users: AppUser[]; chats: AppChat[] }) {
  return addChats(addUsers(global, indexByKey(users, 'id')), indexByKey(chats, 'id'));
}

export function updatePeer(global: GlobalState, peerId: string, partial: PeerChanges): GlobalState {
  return isUserId(peerId) ? updateUserEntry(global, peerId, partial) : updateChatEntry(global, peerId, partial);
}

/**
 * Sorts the changes by kind of id first, so that users and chats are each updated in one pass
 * instead of once per peer.
 */
export function updatePeers(global: GlobalState, changesById: Record<string, PeerChanges>): GlobalState {
  const users: Record<string, PeerChanges> = {};
  const chats: Record<string, PeerChanges> = {};
  for (const [peerId, changes] of Object.entries(changesById)) {
    (isUserId(peerId) ? users : chats)[peerId] = changes;
  }
  return updateChats(updateUsers(global, users), chats);
}

/**
 * The type accepts fields of both kinds for any id, so the caller has to pass those that fit the
 * peer.
 */
export function updatePeerFullInfo(
  global: GlobalState,
  peerId: string,
  partial: Partial<AppUserFullInfo & AppChatFullInfo>,
): GlobalState {
  return isUserId(peerId)
    ? updateUserFullInfoEntry(global, peerId, partial)
    : updateChatFullInfoEntry(global, peerId, partial);
}

export function updateUserSearch(
  global: GlobalState,
  partial: Partial<TabState['userSearch']>,
  tabId = readCurrentTabId(),
): GlobalState {
  return writeTabState(global, { userSearch: patch(selectTabRecord(global, tabId)?.userSearch, partial) }, tabId);
}

export function updateUserSearchFetchingStatus(
  global: GlobalState,
  fetchingStatus: boolean,
  tabId = readCurrentTabId(),
): GlobalState {
  return updateUserSearch(global, { fetchingStatus }, tabId);
}

export function clearNewContact(global: GlobalState, tabId = readCurrentTabId()): GlobalState {
  return writeTabState(global, { newContact: undefined }, tabId);
}

function patchUsers(global: GlobalState, changes: Partial<GlobalState['users']>): GlobalState {
  return patch(global, { users: patch(global.users, changes) });
}

/**
 * Expects merged records, not partials: a change of just the last name must still give a full chat
 * title. The users are patched into `withContacts`, since starting from `global` again would lose
 * the new titles and contacts.
 */
function writeUsers(global: GlobalState, users: ReadonlyMap<string, AppUser>): GlobalState {
  const withContacts = listNewContacts(renamePrivateChats(global, users), users);
  return patchUsers(withContacts, { byId: patchEntries(global.users.byId, users) });
}

/**
 * Gives private chats the new names of their users. The titles appear in windows and notifications, and
 * the server sends no update for them.
 */
function renamePrivateChats(global: GlobalState, users: ReadonlyMap<string, AppUser>): GlobalState {
  const titles: Record<string, Partial<AppChat>> = {};
  for (const [id, { firstName, lastName }] of users) {
    const title = dropFalsy([firstName, lastName]).join(' ');
    // A user without any name leaves the chat's title alone, and users without a stored chat are
    // skipped.
    if (title && id in global.chats.byId) titles[id] = { title };
  }
  return updateChats(global, titles);
}

/**
 * Puts new contacts at the front and never removes any; `removeContactEntry` does that. With [a,
 * b] listed, the contacts b and c give [c, a, b]. A missing list isn't created, as it would hold
 * just these few users.
 */
function listNewContacts(global: GlobalState, users: ReadonlyMap<string, AppUser>): GlobalState {
  const { contactList } = global;
  if (!contactList) return global;

  const contacts = Array.from(users.values()).filter(({ isContact }) => isContact);
  if (!contacts.length) return global;

  const listed = new Set(contactList.userIds);
  const newIds = contacts.map(({ id }) => id).filter((id) => !listed.has(id));
  if (!newIds.length) return global;

  return patch(global, { contactList: { ...contactList, userIds: [...newIds, ...contactList.userIds] } });
}

/**
 * Does nothing without stored full info, so that no record with `isBlocked` as its single field
 * appears.
 */
function markBlocked(global: GlobalState, userId: string, isBlocked: boolean): GlobalState {
  return selectUserFullInfo(global, userId) ? updateUserFullInfoEntry(global, userId, { isBlocked }) : global;
}
