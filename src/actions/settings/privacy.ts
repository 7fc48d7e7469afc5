import { callApi } from '../../app/callApi';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../global';
import {
  addBlockedUser,
  addFoundPeers,
  patchSettings,
  removeBlockedUser,
  updateChats,
  updateUsers,
} from '../../global/reducers';
import { buildApiPrivacyRules, selectPeer } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { dropFalsy, indexByKey, splitByPredicate } from '../../shared/collections';
import { isUserId } from '../../shared/peerIds';
import { keepChanges } from '../../shared/requests';
import type { AppPrivacyKey, AppPrivacyRules, AppPrivacyVisibility } from '../../shared/types';
import { addUpdateHandler } from '../addUpdateHandler';
import { saveAtOnce } from '../saveAtOnce';
import { loadSettings, saveSettingsAtOnce } from './accountSettings';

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

addActionHandler('loadPrivacySettings', async ({ settings: { privacy: former } }) => {
  const answers = dropFalsy(await Promise.all(PRIVACY_KEYS.map((key) => callApi('fetchPrivacySettings', key))));
  if (answers.length < PRIVACY_KEYS.length) return;

  const peers = {
    users: answers.flatMap(({ users }) => users),
    chats: answers.flatMap(({ chats }) => chats),
  };
  const privacy: typeof former = Object.fromEntries(PRIVACY_KEYS.map((key, index) => [key, answers[index].rules]));
  const global = addFoundPeers(getGlobal(), peers);
  setGlobal(replacePrivacy(global, keepChanges(privacy, global.settings.privacy, former)));
});

addActionHandler('setPrivacyVisibility', (global, _actions, { privacyKey, visibility }) => {
  const stored = global.settings.privacy[privacyKey];
  if (!stored || (stored.visibility === visibility && !stored.isUnspecified)) return;
  savePrivacyRules(global, privacyKey, { ...stored, visibility, isUnspecified: undefined });
});

addActionHandler('setPrivacySettings', (global, _actions, { privacyKey, isAllowList, updatedIds }) => {
  const stored = global.settings.privacy[privacyKey];
  if (!stored) return;
  const [userIds, chatIds] = splitByPredicate(updatedIds, isUserId);
  const exceptions = isAllowList
    ? { allowUserIds: userIds, allowChatIds: chatIds }
    : { blockUserIds: userIds, blockChatIds: chatIds };
  savePrivacyRules(global, privacyKey, { ...stored, ...exceptions });
});

function savePrivacyRules(global: GlobalState, privacyKey: AppPrivacyKey, rules: AppPrivacyRules) {
  const { visibility, isUnspecified, allowUserIds, allowChatIds, blockUserIds, blockChatIds } = rules;
  const request = buildApiPrivacyRules(global, {
    visibility,
    isUnspecified,
    allowedIds: [...allowUserIds, ...allowChatIds],
    blockedIds: [...blockUserIds, ...blockChatIds],
  });

  void saveAtOnce({
    topic: privacyKey,
    value: rules,
    read: () => getGlobal().settings.privacy[privacyKey]!,
    show: (shown) => setGlobal(replacePrivacy(getGlobal(), { [privacyKey]: shown })),
    async save() {
      const answer = await callApi('setPrivacySettings', privacyKey, request);
      if (answer) setGlobal(addFoundPeers(getGlobal(), answer));
      return answer?.rules;
    },
    load: getActions().loadPrivacySettings,
  });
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
  const user = selectPeer(global, userId);
  const isDone = user && (await callApi('blockUser', { user, isOnlyStories }));
  if (isDone && !isOnlyStories) setGlobal(addBlockedUser(getGlobal(), userId));
});

addActionHandler('unblockUser', async (global, _actions, { userId, isOnlyStories }) => {
  const user = selectPeer(global, userId);
  const isDone = user && (await callApi('unblockUser', { user, isOnlyStories }));
  if (isDone && !isOnlyStories) setGlobal(removeBlockedUser(getGlobal(), userId));
});

addActionHandler('loadContentSettings', () => void loadSettings(callApi('fetchContentSettings')));

addActionHandler('updateContentSettings', (_global, actions, isSensitiveEnabled) =>
  saveSettingsAtOnce(
    { isSensitiveEnabled },
    () => callApi('updateContentSettings', isSensitiveEnabled),
    actions.loadContentSettings,
  ),
);

addActionHandler('loadGlobalPrivacySettings', () => void loadSettings(callApi('fetchGlobalPrivacySettings')));

addActionHandler('updateGlobalPrivacySettings', (_global, actions, value) =>
  saveSettingsAtOnce(value, () => callApi('updateGlobalPrivacySettings', value), actions.loadGlobalPrivacySettings),
);
