import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import {
  addBlockedUser,
  patchSettings,
  removeBlockedUser,
  replaceSettings,
  updateChats,
  updateUsers,
} from '../../global/reducers';
import { buildApiPrivacyRules, selectUser } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { dropFalsy, indexByKey } from '../../shared/collections';
import type { AppInputPrivacyRules, AppPrivacyKey, AppPrivacyRules, AppPrivacyVisibility } from '../../shared/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadPrivacySettings: undefined;
    setPrivacyVisibility: { privacyKey: AppPrivacyKey; visibility: AppPrivacyVisibility };
    /** Names those to whom the visibility does not apply, by the ids of users and chats. */
    setPrivacySettings: { privacyKey: AppPrivacyKey; isAllowList: boolean; updatedIds: string[] };
    loadBlockedUsers: undefined;
    /** With `isOnlyStories` the user only sees no stories. */
    blockUser: { userId: string; isOnlyStories?: boolean };
    unblockUser: { userId: string; isOnlyStories?: boolean };
    loadContentSettings: undefined;
    /** Whether sensitive media may be shown. */
    updateContentSettings: boolean;
    loadGlobalPrivacySettings: undefined;
    updateGlobalPrivacySettings: { shouldArchiveAndMuteNewNonContact: boolean };
  }
}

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

addActionHandler('loadPrivacySettings', async () => {
  const answers = dropFalsy(await Promise.all(PRIVACY_KEYS.map((key) => callApi('fetchPrivacySettings', key))));
  if (answers.length < PRIVACY_KEYS.length) return;

  const users = answers.flatMap((answer) => answer.users);
  const privacy = Object.fromEntries(PRIVACY_KEYS.map((key, index) => [key, answers[index].rules]));
  setGlobal(replacePrivacy(updateUsers(getGlobal(), indexByKey(users, 'id')), privacy));
});

addActionHandler('setPrivacyVisibility', (global, _actions, { privacyKey, visibility }) => {
  const stored = global.settings.privacy[privacyKey];
  if (!stored) return;
  const rules = { visibility, allowedIds: getAllowedIds(stored), blockedIds: getBlockedIds(stored) };
  void savePrivacyRules(privacyKey, buildApiPrivacyRules(global, rules));
});

addActionHandler('setPrivacySettings', (global, _actions, { privacyKey, isAllowList, updatedIds }) => {
  const stored = global.settings.privacy[privacyKey];
  if (!stored) return;
  const { visibility, isUnspecified } = stored;
  const rules = {
    visibility,
    isUnspecified,
    allowedIds: isAllowList ? updatedIds : getAllowedIds(stored),
    blockedIds: isAllowList ? getBlockedIds(stored) : updatedIds,
  };
  void savePrivacyRules(privacyKey, buildApiPrivacyRules(global, rules));
});

async function savePrivacyRules(privacyKey: AppPrivacyKey, rules: AppInputPrivacyRules) {
  const answer = await callApi('setPrivacySettings', privacyKey, rules);
  if (!answer) return;
  setGlobal(replacePrivacy(updateUsers(getGlobal(), indexByKey(answer.users, 'id')), { [privacyKey]: answer.rules }));
}

function getAllowedIds({ allowUserIds, allowChatIds }: AppPrivacyRules) {
  return [...allowUserIds, ...allowChatIds];
}

function getBlockedIds({ blockUserIds, blockChatIds }: AppPrivacyRules) {
  return [...blockUserIds, ...blockChatIds];
}

function replacePrivacy(global: GlobalState, changes: GlobalState['settings']['privacy']): GlobalState {
  return patchSettings(global, { privacy: { ...global.settings.privacy, ...changes } });
}

addActionHandler('loadBlockedUsers', async () => {
  const answer = await callApi('fetchBlockedUsers', {});
  if (!answer) return;

  const { users, chats, blockedIds, totalCount } = answer;
  const global = updateChats(updateUsers(getGlobal(), indexByKey(users, 'id')), indexByKey(chats, 'id'));
  setGlobal({ ...global, blocked: { ids: blockedIds, totalCount } });
});

addActionHandler('blockUser', async (global, _actions, { userId, isOnlyStories }) => {
  const user = selectUser(global, userId);
  const isDone = user && (await callApi('blockUser', { user, isOnlyStories }));
  if (isDone && !isOnlyStories) setGlobal(addBlockedUser(getGlobal(), userId));
});

addActionHandler('unblockUser', async (global, _actions, { userId, isOnlyStories }) => {
  const user = selectUser(global, userId);
  const isDone = user && (await callApi('unblockUser', { user, isOnlyStories }));
  if (isDone && !isOnlyStories) setGlobal(removeBlockedUser(getGlobal(), userId));
});

addActionHandler('loadContentSettings', async () => {
  const settings = await callApi('fetchContentSettings');
  if (settings) setGlobal(replaceSettings(getGlobal(), settings));
});

addActionHandler('updateContentSettings', async (global, _actions, isSensitiveEnabled) => {
  setGlobal(replaceSettings(global, { isSensitiveEnabled }));
  const isDone = await callApi('updateContentSettings', isSensitiveEnabled);
  if (!isDone) setGlobal(replaceSettings(getGlobal(), { isSensitiveEnabled: !isSensitiveEnabled }));
});

addActionHandler('loadGlobalPrivacySettings', async () => {
  const settings = await callApi('fetchGlobalPrivacySettings');
  if (settings) setGlobal(replaceSettings(getGlobal(), settings));
});

addActionHandler('updateGlobalPrivacySettings', async (global, _actions, { shouldArchiveAndMuteNewNonContact }) => {
  setGlobal(replaceSettings(global, { shouldArchiveAndMuteNewNonContact }));
  const answer = await callApi('updateGlobalPrivacySettings', { shouldArchiveAndMuteNewNonContact });
  const settings = answer ?? { shouldArchiveAndMuteNewNonContact: !shouldArchiveAndMuteNewNonContact };
  setGlobal(replaceSettings(getGlobal(), settings));
});
