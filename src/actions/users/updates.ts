/*
 * Applies server updates about users to the global state. The update handler returns the changed
 * state, or undefined if it has nothing to store itself. Online statuses take a detour: they
 * gather in pendingStatuses until the throttled flush writes them in one step. Independently,
 * statuses that have run out are turned into offline ones at an interval and when the connection
 * is ready again.
 */
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import {
  addBlockedUser,
  removeBlockedUser,
  removeContactEntry,
  replaceUserStatuses,
  updateUserEntry,
  updateUserFullInfoEntry,
  updateUsers,
} from '../../global/reducers';
import { patchEntries } from '../../global/reducers/patch';
import { selectUserFullInfo } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { throttle } from '../../shared/schedulers';
import { serverNowSeconds } from '../../shared/serverTime';
import type { AppUserStatus } from '../../shared/types';
import { addUpdateHandler } from '../addUpdateHandler';
import { repeatInMasterTab } from '../repeatInMasterTab';
import { storeUser } from './fullUser';
import { applyPremiumChange } from './ownPremium';

const STATUS_THROTTLE_MS = 3000;
const STATUS_CHECK_MS = 10_000;

/** Status changes are frequent, and each would render the lists again. So they are collected. */
let pendingStatuses: Record<string, AppUserStatus> = {};
const applyStatuses = throttle(flushStatuses, STATUS_THROTTLE_MS);

addActionHandler('reset', () => {
  // Statuses collected before a reset must not get into the state that follows. A flush that is
  // still due finds nothing and returns.
  pendingStatuses = {};
});

repeatInMasterTab(() => setGlobal(endOldStatuses(getGlobal())), STATUS_CHECK_MS);

addUpdateHandler((global, actions, update) => {
  switch (update['@type']) {
    case 'deleteContact':
      return removeContactEntry(global, update.id);
    case 'updateResetContactList':
      return removeAllContacts(global);
    case 'updateConnectionState':
      return update.connectionState === 'connectionStateReady' ? endOldStatuses(global) : undefined;
    case 'updateUser':
      // The update carries the id beside the user record, so it is added for the comparison with
      // currentUserId. The check comes before storing because it needs the former premium status.
      return storeUser(applyPremiumChange(global, actions, { ...update.user, id: update.id }), update);
    case 'updateRequestUserUpdate':
      actions.loadFullUser({ userId: update.id });
      return undefined;
    case 'updateUserEmojiStatus':
      return updateUserEntry(global, update.userId, { emojiStatus: update.emojiStatus });
    case 'updatePeerBlocked':
      if (update.isBlocked) return addBlockedUser(global, update.id);
      // Being blocked only from stories neither adds the peer to the list nor removes it.
      return update.isBlockedFromStories ? undefined : removeBlockedUser(global, update.id);
    case 'updateUserStatus':
      // A later status of the same user replaces one that still waits, so only the newest is
      // written.
      pendingStatuses[update.userId] = update.status;
      applyStatuses();
      return undefined;
    case 'updateBotMenuButton': {
      const botInfo = selectUserFullInfo(global, update.botId)?.botInfo;
      // The button only goes into bot info that is already stored, and the spread keeps the other
      // fields.
      if (!botInfo) return undefined;
      return updateUserFullInfoEntry(global, update.botId, { botInfo: { ...botInfo, menuButton: update.button } });
    }
    default:
      return undefined;
  }
});

function removeAllContacts(global: GlobalState): GlobalState {
  const contacts = Object.values(global.users.byId).filter(({ isContact }) => isContact);
  const changesById = Object.fromEntries(contacts.map(({ id }) => [id, { isContact: undefined }]));
  return { ...updateUsers(global, changesById), contactList: { userIds: [] } };
}

/**
 * Marks users as offline whose online status has expired. The server
 * sends no update for that, nor for changes that were missed without a connection.
 */
function endOldStatuses(global: GlobalState): GlobalState {
  const { statusesById } = global.users;
  const now = serverNowSeconds();
  const ended = new Map<string, AppUserStatus>();
  for (const [userId, status] of Object.entries(statusesById)) {
    // At second 1000, a status that expires at 1000 still counts as online, while one that expired
    // at 999 becomes offline with wasOnline 999.
    if (status.type !== 'userStatusOnline' || status.expires >= now) continue;
    ended.set(userId, { type: 'userStatusOffline', wasOnline: status.expires });
  }
  return replaceUserStatuses(global, patchEntries(statusesById, ended));
}

function flushStatuses() {
  // Emptied before the checks, so statuses collected while the screen is locked are dropped
  // instead of kept for later.
  const statuses = pendingStatuses;
  pendingStatuses = {};
  const global = getGlobal();
  if (global.passcode.isScreenLocked || !Object.keys(statuses).length) return;
  setGlobal(replaceUserStatuses(global, { ...global.users.statusesById, ...statuses }));
}
