/*
 * Changes which usernames of the current user or of a chat are active and in what order, and
 * exports a helper that replaces the editable name in a list. The handlers need a stored list to
 * start from. They give `changeAtOnce` one function that builds the new state, one that sends the
 * request and one that loads the peer again.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler } from '../../global';
import { updateChatEntry, updateUserEntry } from '../../global/reducers';
import { selectChat, selectUser } from '../../global/selectors';
import type { AppUsername } from '../../shared/types';
import { changeAtOnce } from '../takeAnswer';

/** For accounts with several usernames: which of them are active, and their order. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    toggleUsername: { username: string; isActive: boolean };
    sortUsernames: { usernames: string[] };
    toggleChatUsername: { chatId: string; username: string; isActive: boolean; tabId?: number };
    sortChatUsernames: { chatId: string; usernames: string[] };
  }
}

addActionHandler('toggleUsername', async (global, actions, { username, isActive }) => {
  const { currentUserId: userId } = global;
  // Without a user id or a loaded user there is no list, and nothing is changed or sent. An empty
  // list passes the check, as arrays are truthy.
  const stored = userId && selectUser(global, userId)?.usernames;
  if (!stored) return;

  await changeAtOnce(
    (current) => updateUserEntry(current, userId, { usernames: setIsActive(stored, username, isActive) }),
    () => callApi('toggleUsername', { username, isActive }),
    () => actions.loadFullUser({ userId }),
  );
});

addActionHandler('toggleChatUsername', async (global, actions, { chatId, username, isActive, tabId }) => {
  // The fallback lets an unknown chat end at the check below instead of throwing here.
  const { usernames: stored, accessHash } = selectChat(global, chatId) ?? {};
  if (!stored) return;

  await changeAtOnce(
    (current) => updateChatEntry(current, chatId, { usernames: setIsActive(stored, username, isActive) }),
    () => callApi('toggleUsername', { chatId, accessHash, username, isActive }),
    () => actions.loadFullChat({ chatId, tabId }),
  );
});

addActionHandler('sortUsernames', async (global, actions, { usernames }) => {
  const { currentUserId: userId } = global;
  const stored = userId && selectUser(global, userId)?.usernames;
  if (!stored) return;

  await changeAtOnce(
    (current) => updateUserEntry(current, userId, { usernames: sortByNames(stored, usernames) }),
    () => callApi('reorderUsernames', { usernames }),
    () => actions.loadUser({ userId }),
  );
});

addActionHandler('sortChatUsernames', async (global, actions, { chatId, usernames }) => {
  const { usernames: stored, accessHash } = selectChat(global, chatId) ?? {};
  if (!stored) return;

  await changeAtOnce(
    (current) => updateChatEntry(current, chatId, { usernames: sortByNames(stored, usernames) }),
    () => callApi('reorderUsernames', { chatId, accessHash, usernames }),
    () => actions.loadFullChat({ chatId }),
  );
});

function setIsActive(usernames: AppUsername[], username: string, isActive: boolean) {
  return usernames.map((entry) =>
    entry.username === username ? { ...entry, isActive: isActive || undefined } : entry,
  );
}

/**
 * The result follows `names`: entries a, b, c with the names c, a give c, a. Names without an
 * entry add nothing, and entries that aren't named are dropped, so callers have to pass the full
 * list.
 */
function sortByNames(entries: AppUsername[], names: string[]) {
  return names.flatMap((name) => entries.find(({ username }) => username === name) ?? []);
}

/** Purchased usernames can't be edited, so they don't change. */
export function replaceEditableName(usernames: AppUsername[], username: string): AppUsername[] {
  // An empty name removes the editable entry.
  if (!username) return usernames.filter(({ isEditable }) => !isEditable);
  // An existing editable entry keeps its place and its other fields. If there is none, the new
  // name goes to the front and is active.
  return usernames.some(({ isEditable }) => isEditable)
    ? usernames.map((entry) => (entry.isEditable ? { ...entry, username } : entry))
    : [{ username, isEditable: true, isActive: true }, ...usernames];
}
