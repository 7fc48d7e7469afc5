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
import { dropKeys, indexByKey, splitByPredicate } from '../../shared/collections';
import { isUserId } from '../../shared/peerIds';
import type { AppPrivacyKey, AppPrivacyRules, AppPrivacyVisibility } from '../../shared/types';
import { addUpdateHandler } from '../addUpdateHandler';
import { saveAtOnce } from '../saveAtOnce';
import { changeAtOnce, takeAnswer } from '../takeAnswer';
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

addActionHandler('loadPrivacySettings', () => {
  for (const key of PRIVACY_KEYS) {
    void takeAnswer(callApi('fetchPrivacySettings', key), (global, answer) =>
      replacePrivacy(addFoundPeers(global, answer), { [key]: answer.rules }),
    );
  }
});

addActionHandler('setPrivacyVisibility', (global, _actions, { privacyKey, visibility }) => {
  const stored = global.settings.privacy[privacyKey];
  if (!stored || (stored.visibility === visibility && !stored.isUnspecified)) return;
  savePrivacyRules(global, privacyKey, { ...dropKeys(stored, ['isUnspecified']), visibility });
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

addActionHandler('loadBlockedUsers', () => {
  void takeAnswer(callApi('fetchBlockedUsers', {}), (global, { users, chats, blockedIds, totalCount }) => ({
    ...updateChats(updateUsers(global, indexByKey(users, 'id')), indexByKey(chats, 'id')),
    blocked: { ids: blockedIds, totalCount },
  }));
});

addActionHandler('blockUser', async (global, _actions, { userId, isOnlyStories }) => {
  const user = selectPeer(global, userId);
  if (!user) return;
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
