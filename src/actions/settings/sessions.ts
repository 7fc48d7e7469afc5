/*
 * Lists the sessions of the account on devices and websites, and ends or changes them. Ending a
 * session waits for the server before the state changes, whereas settings and the lifetime are
 * changed through `changeAtOnce`. Both lists have the same shape, sessions by hash plus an order,
 * so `removeSession` and `keepSessions` serve both. The state is read anew after each awaited
 * request, so that changes made meanwhile aren't lost.
 */
import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { describeSession } from '../../global/helpers';
import { updateUsers } from '../../global/reducers';
import type { GlobalState } from '../../global/types';
import { indexByKey, selectKeys } from '../../shared/collections';
import { addUpdateHandler } from '../addUpdateHandler';
import { changeAtOnce, takeAnswer } from '../takeAnswer';

/** The devices and websites on which the account is signed in. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadAuthorizations: undefined;
    terminateAuthorization: { hash: string };
    /** Signs out an unknown device, and confirms it to the user. */
    denyAuthorization: { hash: string; tabId?: number };
    /** Signs out all devices except for this one. */
    terminateAllAuthorizations: undefined;
    /** Fields that are missing stay unchanged. */
    changeSessionSettings: {
      hash: string;
      areCallsEnabled?: boolean;
      areSecretChatsEnabled?: boolean;
      isConfirmed?: boolean;
    };
    /** Sets after how many days without use a session ends. */
    changeSessionTtl: { days: number };
    loadWebAuthorizations: undefined;
    terminateWebAuthorization: { hash: string };
    terminateAllWebAuthorizations: undefined;
  }
}

type SessionsKey = 'activeSessions' | 'activeWebSessions';

// The update only triggers a reload. It returns `undefined` because the state changes later, when
// the answer arrives.
addUpdateHandler((_global, actions, update) => {
  if (update['@type'] === 'updateNewAuthorization') actions.loadAuthorizations();
  return undefined;
});

addActionHandler('loadAuthorizations', () => {
  void takeAnswer(callApi('fetchAuthorizations'), (global, { authorizations: byHash, ttlDays }) => ({
    ...global,
    activeSessions: { byHash, orderedHashes: Object.keys(byHash), ttlDays },
  }));
});

addActionHandler('terminateAuthorization', async (_global, actions, { hash }) => {
  const isDone = await callApi('terminateAuthorization', hash);
  if (isDone) setGlobal(removeSession(getGlobal(), 'activeSessions', hash));
  // The session may have ended in the meantime.
  else actions.loadAuthorizations();
});

addActionHandler('denyAuthorization', async (global, actions, { hash, tabId }) => {
  // Taken before the request, because the notification describes the session after it has left the
  // state.
  const session = global.activeSessions.byHash[hash];
  if (!session) return;
  if (!(await callApi('terminateAuthorization', hash))) {
    actions.loadAuthorizations();
    return;
  }

  setGlobal(removeSession(getGlobal(), 'activeSessions', hash));
  actions.showNotification({
    title: translate('UnconfirmedAuthDeniedTitle', 1, 'i'),
    message: translate('UnconfirmedAuthDeniedMessageSingle', describeSession(session)),
    tabId,
  });
});

addActionHandler('terminateAllAuthorizations', async () => {
  if (!(await callApi('terminateAllAuthorizations'))) return;
  const { byHash } = getGlobal().activeSessions;
  // This device's session is found by its mark, not by its position. If no loaded session has the
  // mark, the list stays as it is.
  const current = Object.values(byHash).find(({ isCurrent }) => isCurrent);
  if (current) setGlobal(keepSessions(getGlobal(), 'activeSessions', [current.hash]));
});

addActionHandler('changeSessionSettings', async (_global, _actions, change) => {
  const { hash, areCallsEnabled, areSecretChatsEnabled, isConfirmed } = change;
  // Takes the state as a parameter and looks the session up in it, so the change applies to
  // whatever state it is given. A session that has disappeared is not created again.
  const write = (global: GlobalState) => {
    const session = global.activeSessions.byHash[hash];
    if (!session) return global;
    // `false` is a value to store for calls and secret chats, hence the comparison with
    // `undefined`. `isConfirmed` works in one direction: true removes the unconfirmed mark, and
    // false leaves it in place.
    const changed = {
      ...session,
      ...(areCallsEnabled !== undefined && { areCallsEnabled }),
      ...(areSecretChatsEnabled !== undefined && { areSecretChatsEnabled }),
      ...(isConfirmed && { isUnconfirmed: undefined }),
    };
    const byHash = { ...global.activeSessions.byHash, [hash]: changed };
    return { ...global, activeSessions: { ...global.activeSessions, byHash } };
  };
  await changeAtOnce(write, () => callApi('changeSessionSettings', change));
});

addActionHandler('changeSessionTtl', (_global, actions, { days }) => {
  // The new number of days is shown at once, without touching the sessions themselves.
  void changeAtOnce(
    (global) => ({ ...global, activeSessions: { ...global.activeSessions, ttlDays: days } }),
    () => callApi('changeSessionTtl', { days }),
    actions.loadAuthorizations,
  );
});

addActionHandler('loadWebAuthorizations', () => {
  // The users that come with the answer are merged first. Unlike the list of devices, this one has
  // no `ttlDays`.
  void takeAnswer(callApi('fetchWebAuthorizations'), (global, { users, webAuthorizations: byHash }) => ({
    ...updateUsers(global, indexByKey(users, 'id')),
    activeWebSessions: { byHash, orderedHashes: Object.keys(byHash) },
  }));
});

// A refusal leaves the list as it is, without the reload that follows for devices.
addActionHandler('terminateWebAuthorization', async (_global, _actions, { hash }) => {
  if (await callApi('terminateWebAuthorization', hash))
    setGlobal(removeSession(getGlobal(), 'activeWebSessions', hash));
});

addActionHandler('terminateAllWebAuthorizations', async () => {
  if (await callApi('terminateAllWebAuthorizations')) setGlobal(keepSessions(getGlobal(), 'activeWebSessions', []));
});

/**
 * An unknown hash filters nothing out, so the same sessions remain.
 */
function removeSession(global: GlobalState, key: SessionsKey, hash: string) {
  return keepSessions(
    global,
    key,
    global[key].orderedHashes.filter((other) => other !== hash),
  );
}

/**
 * Narrows `byHash` and `orderedHashes` together, so the order never names a session that was just
 * dropped. Other fields such as `ttlDays` survive, and an empty list of hashes removes all
 * sessions. For example, keeping 10 out of 10, 11, 12 leaves one entry in each.
 */
function keepSessions(global: GlobalState, key: SessionsKey, orderedHashes: string[]): GlobalState {
  const sessions = global[key];
  return { ...global, [key]: { ...sessions, byHash: selectKeys(sessions.byHash, orderedHashes), orderedHashes } };
}
