import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { isUserBot } from '../../global/helpers';
import {
  replaceUserStatuses,
  updateChats,
  updateUserEntry,
  updateUserFullInfoEntry,
  updateUsers,
} from '../../global/reducers';
import { selectCurrentChat, selectPrivateChatUser, selectUser, selectUserFullInfo } from '../../global/selectors';
import { dedupe, indexByKey } from '../../shared/collections';
import { serverNowSeconds } from '../../shared/serverTime';
import type { AppUserFullInfo } from '../../shared/types';
import { applyPremiumChange } from './ownPremium';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Loads the whole profile. Photos are loaded if they are requested or outdated. */
    loadFullUser: { userId: string; withPhotos?: boolean };
    loadUser: { userId: string };
    loadCurrentUser: undefined;
    /** Loads the users to whom the account writes most. */
    loadTopUsers: undefined;
    /** Loads further groups that the current user and the user of the open chat have in common. */
    loadCommonChats: { tabId?: number } | undefined;
  }
}

const TOP_USERS_VALID_SECONDS = 60;

addActionHandler('loadFullUser', async (global, actions, { userId, withPhotos }) => {
  const formerUser = selectUser(global, userId);
  const formerInfo = selectUserFullInfo(global, userId);
  if (!formerUser) return;

  const { id, accessHash } = formerUser;
  const answer = await callApi('fetchFullUser', { id, accessHash });
  if (!answer) return;

  const { user, fullInfo } = answer;
  const newGlobal = applyPremiumChange(getGlobal(), actions, user);
  setGlobal(updateUserFullInfoEntry(updateUserEntry(newGlobal, userId, user), userId, fullInfo));

  const havePhotosChanged = formerUser.avatarHash !== user.avatarHash || !hasSamePhotos(formerInfo, fullInfo);
  if (withPhotos || (formerUser.photos?.length && havePhotosChanged)) actions.loadProfilePhotos({ profileId: userId });
});

function hasSamePhotos(former: AppUserFullInfo | undefined, current: AppUserFullInfo) {
  return (['profilePhoto', 'fallbackPhoto', 'personalPhoto'] as const).every(
    (kind) => former?.[kind]?.id === current[kind]?.id,
  );
}

addActionHandler('loadUser', async (global, _actions, { userId }) => {
  const user = selectUser(global, userId);
  const answer = user && (await callApi('fetchUsers', { users: [user] }));
  if (!answer) return;

  const newGlobal = updateUsers(getGlobal(), indexByKey(answer.users, 'id'));
  setGlobal(replaceUserStatuses(newGlobal, { ...newGlobal.users.statusesById, ...answer.userStatusesById }));
});

addActionHandler('loadCurrentUser', () => {
  void callApi('fetchCurrentUser');
});

addActionHandler('loadTopUsers', async ({ topPeers: { lastRequestedAt } }) => {
  if (lastRequestedAt && serverNowSeconds() - lastRequestedAt <= TOP_USERS_VALID_SECONDS) return;

  const answer = await callApi('fetchTopUsers');
  if (!answer) return;

  setGlobal({
    ...updateUsers(getGlobal(), indexByKey(answer.users, 'id')),
    topPeers: { userIds: answer.ids, lastRequestedAt: serverNowSeconds() },
  });
});

addActionHandler('loadCommonChats', async (global, _actions, payload) => {
  const chat = selectCurrentChat(global, payload?.tabId);
  const user = chat && selectPrivateChatUser(global, chat);
  if (!user || isUserBot(user) || user.commonChats?.isFullyLoaded) return;

  const answer = await callApi('fetchCommonChats', user.id, user.accessHash, user.commonChats?.maxId);
  if (!answer) return;

  const { chats, chatIds, isFullyLoaded } = answer;
  const newGlobal = updateChats(getGlobal(), indexByKey(chats, 'id'));
  const storedIds = selectUser(newGlobal, user.id)?.commonChats?.ids ?? [];
  const commonChats = { maxId: chatIds.at(-1) ?? '0', ids: dedupe([...storedIds, ...chatIds]), isFullyLoaded };
  setGlobal(updateUserEntry(newGlobal, user.id, { commonChats }));
});
