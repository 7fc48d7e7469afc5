/*
 * Keeps the privacy rules, the blocked peers and the content and global privacy settings in the
 * state in step with the server. Loading actions write an answer into the state through
 * `takeAnswer`, while changing actions hand `changeAtOnce` a state change together with the
 * request that saves it. Both ways of editing privacy rules end in `savePrivacyRules` and need the
 * rules of that key to be loaded already. Rules are stored per key, so an answer or a pushed
 * update for one key leaves the others alone.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getActions } from '../../global';
import {
  addBlockedUser,
  addFoundPeers,
  patchSettings,
  removeBlockedUser,
  replaceSettings,
  updateChats,
  updateUsers,
} from '../../global/reducers';
import { buildApiPrivacyRules, selectPeer } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { dropKeys, indexByKey, splitByPredicate } from '../../shared/collections';
import { isUserId } from '../../shared/peerIds';
import type { AppPrivacyKey, AppPrivacyRules, AppPrivacyVisibility } from '../../shared/types';
import { addUpdateHandler } from '../addUpdateHandler';
import { changeAtOnce, takeAnswer } from '../takeAnswer';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadPrivacySettings: undefined;
    setPrivacyVisibility: { privacyKey: AppPrivacyKey; visibility: AppPrivacyVisibility };
    /** Sets the exceptions from the visibility, by the ids of users and chats. */
    setPrivacySettings: { privacyKey: AppPrivacyKey; isAllowList: boolean; updatedIds: string[] };
    loadBlockedUsers: undefined;
    /**
     * Also works for groups and channels. With `isOnlyStories`, the person can still write to the user,
     * but no longer sees the user's stories.
     */
    blockUser: { userId: string; isOnlyStories?: boolean };
    unblockUser: { userId: string; isOnlyStories?: boolean };
    loadContentSettings: undefined;
    /** Sets whether sensitive media can be shown. */
    updateContentSettings: boolean;
    loadGlobalPrivacySettings: undefined;
    updateGlobalPrivacySettings: { shouldArchiveAndMuteNewNonContact: boolean };
  }
}

/**
 * `loadPrivacySettings` sends one request per entry, so a key missing here would not be fetched by
 * it.
 */
const PRIVACY_KEYS: AppPrivacyKey[] = [
  'phoneNumber',
  'addByPhone',
  'lastSeen',
  'profilePhoto',
  'forwards',
  'chatInvite',
  'phoneCall',
  'phoneP2P',
  'voiceMessages',
  'bio',
];

addUpdateHandler((global, _actions, update) =>
  update['@type'] === 'updatePrivacy' ? replacePrivacy(global, { [update.key]: update.rules }) : undefined,
);

addActionHandler('loadPrivacySettings', () => {
  // The requests run side by side. Their answers may arrive in any order, because each one
  // replaces the rules of its own key.
  for (const key of PRIVACY_KEYS) void takeRules(key, callApi('fetchPrivacySettings', key));
});

addActionHandler('setPrivacyVisibility', (global, _actions, { privacyKey, visibility }) => {
  const stored = global.settings.privacy[privacyKey];
  // Without loaded rules the exceptions are unknown, and saving would have nothing to send for
  // them. Choosing the same visibility again still saves it while the rules are marked as
  // unspecified.
  if (!stored || (stored.visibility === visibility && !stored.isUnspecified)) return;
  savePrivacyRules(global, privacyKey, { ...dropKeys(stored, ['isUnspecified']), visibility });
});

addActionHandler('setPrivacySettings', (global, _actions, { privacyKey, isAllowList, updatedIds }) => {
  const stored = global.settings.privacy[privacyKey];
  if (!stored) return;
  const [userIds, chatIds] = splitByPredicate(updatedIds, isUserId);
  // Replaces one pair of lists and keeps the other. With `isAllowList`, the user ids and chat ids
  // in `updatedIds` become the allowed ones, and the blocked ones stay as stored.
  const exceptions = isAllowList
    ? { allowUserIds: userIds, allowChatIds: chatIds }
    : { blockUserIds: userIds, blockChatIds: chatIds };
  savePrivacyRules(global, privacyKey, { ...stored, ...exceptions });
});

/**
 * Expects complete rules, not a partial change, since the request is built from the visibility and
 * all four lists. Users and chats are stored apart but joined for the request.
 */
function savePrivacyRules(global: GlobalState, privacyKey: AppPrivacyKey, rules: AppPrivacyRules) {
  const { visibility, isUnspecified, allowUserIds, allowChatIds, blockUserIds, blockChatIds } = rules;
  const request = buildApiPrivacyRules(global, {
    visibility,
    isUnspecified,
    allowedIds: [...allowUserIds, ...allowChatIds],
    blockedIds: [...blockUserIds, ...blockChatIds],
  });

  void changeAtOnce(
    (current) => replacePrivacy(current, { [privacyKey]: rules }),
    () => takeRules(privacyKey, callApi('setPrivacySettings', privacyKey, request)),
    getActions().loadPrivacySettings,
  );
}

/**
 * Serves both loading and saving, as both answers carry the rules and the peers they mention. The
 * peers are added in the same step, so the new rules don't refer to ids that the state has yet to
 * receive.
 */
function takeRules(key: AppPrivacyKey, request: ReturnType<typeof callApi<'fetchPrivacySettings'>>) {
  return takeAnswer(request, (global, answer) =>
    replacePrivacy(addFoundPeers(global, answer), { [key]: answer.rules }),
  );
}

function replacePrivacy(global: GlobalState, changes: GlobalState['settings']['privacy']): GlobalState {
  return patchSettings(global, { privacy: { ...global.settings.privacy, ...changes } });
}

addActionHandler('loadBlockedUsers', () => {
  // The list of ids is replaced as a whole, while the users and chats are merged into those
  // already known.
  void takeAnswer(callApi('fetchBlockedUsers', {}), (global, { users, chats, blockedIds, totalCount }) => ({
    ...updateChats(updateUsers(global, indexByKey(users, 'id')), indexByKey(chats, 'id')),
    blocked: { ids: blockedIds, totalCount },
  }));
});

addActionHandler('blockUser', async (global, _actions, { userId, isOnlyStories }) => {
  const user = selectPeer(global, userId);
  if (!user) return;
  // The state holds the full blocks here, so hiding only the stories sends the request without
  // touching the list.
  await changeAtOnce(
    (current) => (isOnlyStories ? current : addBlockedUser(current, userId)),
    () => callApi('blockUser', { user, isOnlyStories }),
  );
});

addActionHandler('unblockUser', async (global, _actions, { userId, isOnlyStories }) => {
  const user = selectPeer(global, userId);
  if (!user) return;
  await changeAtOnce(
    (current) => (isOnlyStories ? current : removeBlockedUser(current, userId)),
    () => callApi('unblockUser', { user, isOnlyStories }),
  );
});

addActionHandler('loadContentSettings', () => {
  void takeAnswer(callApi('fetchContentSettings'), replaceSettings);
});

addActionHandler('updateContentSettings', (_global, actions, isSensitiveEnabled) => {
  void changeAtOnce(
    (global) => replaceSettings(global, { isSensitiveEnabled }),
    () => callApi('updateContentSettings', isSensitiveEnabled),
    actions.loadContentSettings,
  );
});

addActionHandler('loadGlobalPrivacySettings', () => {
  void takeAnswer(callApi('fetchGlobalPrivacySettings'), replaceSettings);
});

addActionHandler('updateGlobalPrivacySettings', (_global, actions, value) => {
  // The answer to this request is written as well, so the values that the server reports replace
  // the ones shown at first.
  void changeAtOnce(
    (global) => replaceSettings(global, value),
    () => takeAnswer(callApi('updateGlobalPrivacySettings', value), replaceSettings),
    actions.loadGlobalPrivacySettings,
  );
});
