/*
 * Loads user data on request: full profiles, single users, the current user, top users and common
 * groups. Apart from loadCurrentUser, the handlers first check the state to see whether a call is
 * possible or needed. Their answers are merged into the state as it is by then, because it may
 * have changed during the wait. A reloaded profile can in turn trigger loading of its photos.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler } from '../../global';
import { isUserBot } from '../../global/helpers';
import { replaceUserStatuses, updateChats, updateUserEntry, updateUsers } from '../../global/reducers';
import { selectCurrentChat, selectPrivateChatUser, selectUser, selectUserFullInfo } from '../../global/selectors';
import { dedupe, indexByKey } from '../../shared/collections';
import { serverNowSeconds } from '../../shared/serverTime';
import type { AppUserFullInfo } from '../../shared/types';
import { takeAnswer } from '../takeAnswer';
import { loadFullUserInfo } from './fullUser';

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

  const answer = await loadFullUserInfo(formerUser);
  if (!answer) return;

  const { user, fullInfo } = answer;
  const havePhotosChanged = formerUser.avatarHash !== user.avatarHash || !hasSamePhotos(formerInfo, fullInfo);
  // Without `withPhotos`, photos are only reloaded if some were loaded before, so other profiles
  // cause no second request.
  if (withPhotos || (formerUser.photos?.length && havePhotosChanged)) actions.loadProfilePhotos({ profileId: userId });
});

/**
 * Compares by id, so a kind missing on both sides counts as the same, while a former profile that
 * wasn't loaded differs as soon as the new one has a photo.
 */
function hasSamePhotos(former: AppUserFullInfo | undefined, current: AppUserFullInfo) {
  return (['profilePhoto', 'fallbackPhoto', 'personalPhoto'] as const).every(
    (kind) => former?.[kind]?.id === current[kind]?.id,
  );
}

addActionHandler('loadUser', async (global, _actions, { userId }) => {
  const user = selectUser(global, userId);
  if (!user) return;
  // The status map is replaced as a whole, so the stored statuses are spread first and the loaded
  // ones override them.
  await takeAnswer(callApi('fetchUsers', { users: [user] }), (current, { users, userStatusesById }) =>
    replaceUserStatuses(updateUsers(current, indexByKey(users, 'id')), {
      ...current.users.statusesById,
      ...userStatusesById,
    }),
  );
});

addActionHandler('loadCurrentUser', () => {
  void callApi('fetchCurrentUser');
});

addActionHandler('loadTopUsers', async ({ topPeers: { lastRequestedAt } }) => {
  // A list stored at second 1000 is reused up to 1060 and requested again from 1061. The time is
  // only set with an answer, so a failed request can be repeated at once.
  if (lastRequestedAt && serverNowSeconds() - lastRequestedAt <= TOP_USERS_VALID_SECONDS) return;

  await takeAnswer(callApi('fetchTopUsers'), (global, { users, ids }) => ({
    ...updateUsers(global, indexByKey(users, 'id')),
    topPeers: { userIds: ids, lastRequestedAt: serverNowSeconds() },
  }));
});

addActionHandler('loadCommonChats', async (global, _actions, payload) => {
  const chat = selectCurrentChat(global, payload?.tabId);
  const user = chat && selectPrivateChatUser(global, chat);
  if (!user || isUserBot(user) || user.commonChats?.isFullyLoaded) return;

  const request = callApi('fetchCommonChats', user.id, user.accessHash, user.commonChats?.maxId);
  await takeAnswer(request, (current, { chats, chatIds, isFullyLoaded }) => {
    const storedIds = selectUser(current, user.id)?.commonChats?.ids ?? [];
    // The next request continues from the last id of this page and may return it again: after -9,
    // -8, a page of -8, -7 gives -9, -8, -7.
    const commonChats = { maxId: chatIds.at(-1) ?? '0', ids: dedupe([...storedIds, ...chatIds]), isFullyLoaded };
    return updateUserEntry(updateChats(current, indexByKey(chats, 'id')), user.id, { commonChats });
  });
});
