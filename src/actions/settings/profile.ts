/*
 * Saves changes to the current user's own profile and checks usernames for the edit form.
 * `updateProfile` sends the photo, the names with the bio, and the username as separate requests,
 * then sums up their success in the `profileEdit` of the tab. Choosing or deleting a photo changes
 * the state before the server answers, and `loadFullUser` then fetches the user with the photos.
 * State is read again with `getGlobal` after a request, because other actions may have changed it
 * meanwhile.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { updateUserEntry, updateUserFullInfoEntry, updateUsers, writeTabState } from '../../global/reducers';
import { selectTabRecord, selectUser, selectUserFullInfo } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import { indexByKey, omitAbsentFields } from '../../shared/collections';
import { ProfileEditProgress } from '../../shared/enums';
import { makeLatestRequests } from '../../shared/requests';
import type { AppPhoto, AppUser, AppUserFullInfo } from '../../shared/types';
import { changeAtOnce, takeAnswer } from '../takeAnswer';
import { replaceEditableName } from './usernames';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Saves the given fields. An empty username removes the current one. */
    updateProfile: {
      photo?: File;
      firstName?: string;
      lastName?: string;
      bio?: string;
      username?: string;
      tabId?: number;
    };
    /** Makes an earlier photo the current one. */
    updateProfilePhoto: { photo: AppPhoto; isFallback?: boolean };
    deleteProfilePhoto: { photo: AppPhoto };
    /** Checks whether the username is valid and available. */
    checkUsername: { username: string; tabId?: number };
  }
}

addActionHandler('updateProfile', async (global, actions, payload) => {
  const { photo, firstName, lastName, bio, username, tabId } = payload;
  const { currentUserId: userId } = global;
  if (!userId) return;

  setGlobal(writeTabState(global, { profileEdit: { progress: ProfileEditProgress.InProgress } }, tabId));
  // The requests go out one after another. A photo that wasn't saved doesn't keep the names from
  // being sent, but it does make the whole edit end with `Error`. Parts that weren't given count
  // as done.
  const results = [
    photo ? await uploadPhoto(photo) : true,
    [firstName, lastName, bio].some((text) => text !== undefined)
      ? await saveNames(userId, omitAbsentFields({ firstName, lastName }), bio)
      : true,
  ];
  // Compares with `undefined` because an empty username is a real request, the one that removes
  // the current name.
  const isUsernameSaved = username === undefined || (await saveUsername(userId, username));
  const isDone = results.every(Boolean) && isUsernameSaved;
  const progress = isDone ? ProfileEditProgress.Complete : ProfileEditProgress.Error;
  setGlobal(writeTabState(getGlobal(), { profileEdit: { progress } }, tabId));
  // Somebody else may have taken the name. Otherwise, it can be sent again.
  if (username && !isUsernameSaved) actions.checkUsername({ username, tabId });

  if (photo) actions.loadFullUser({ userId, withPhotos: true });
});

function uploadPhoto(photo: File) {
  return takeAnswer(callApi('uploadProfilePhoto', photo), (global, { users }) =>
    updateUsers(global, indexByKey(users, 'id')),
  );
}

/**
 * The names belong to the user and the bio to the full info, so one answer updates two entries.
 * `names` must not contain absent fields as `undefined`, or they would overwrite the stored names.
 */
function saveNames(userId: string, names: Partial<Pick<AppUser, 'firstName' | 'lastName'>>, bio: string | undefined) {
  return takeAnswer(callApi('updateProfile', { ...names, about: bio }), (global) => {
    const withNames = updateUserEntry(global, userId, names);
    return bio === undefined ? withNames : updateUserFullInfoEntry(withNames, userId, { bio });
  });
}

function saveUsername(userId: string, username: string) {
  // The usernames are read when the answer arrives, not when the request is sent, so changes made
  // in between are kept.
  return takeAnswer(callApi('updateUsername', username), (global) => {
    const usernames = replaceEditableName(selectUser(global, userId)?.usernames ?? [], username);
    return updateUserEntry(global, userId, { usernames });
  });
}

addActionHandler('updateProfilePhoto', async (global, actions, { photo, isFallback }) => {
  const { currentUserId: userId } = global;
  const user = userId && selectUser(global, userId);
  if (!user) return;

  // The viewer of photos jumps to the first one, so the new photo has to be there before.
  const photos = isFallback ? user.photos : user.photos && [photo, ...user.photos.filter(({ id }) => id !== photo.id)];
  // With the photos 7 and 8, choosing 8 shows 8, 7 at once, and a failed request brings back 7, 8.
  // The old `avatarHash` and `profilePhoto` are cleared because they would still point to the
  // former photo.
  const answer = await changeAtOnce(
    (current) => writePhoto(current, userId, { avatarHash: undefined, photos }, { profilePhoto: undefined }),
    () => callApi('updateProfilePhoto', photo, isFallback),
  );
  if (!answer) return;
  setGlobal(updateUsers(getGlobal(), indexByKey(answer.users, 'id')));
  actions.loadFullUser({ userId, withPhotos: true });
});

addActionHandler('deleteProfilePhoto', async (global, actions, { photo }) => {
  const { currentUserId: userId } = global;
  const user = userId && selectUser(global, userId);
  if (!user) return;

  const { profilePhoto, fallbackPhoto, personalPhoto } = selectUserFullInfo(global, userId) ?? {};
  // Either field may identify the current avatar, so a match with one of them is enough to clear
  // both.
  const isAvatar = user.avatarHash === photo.id || profilePhoto?.id === photo.id;
  // Spreading `false` adds no field, so the other photos of the full info stay untouched. A field
  // that is present as `undefined` does overwrite the stored one.
  setGlobal(
    writePhoto(
      global,
      userId,
      { photos: user.photos?.filter(({ id }) => id !== photo.id), ...(isAvatar && { avatarHash: undefined }) },
      {
        ...(isAvatar && { profilePhoto: undefined }),
        ...(fallbackPhoto?.id === photo.id && { fallbackPhoto: undefined }),
        ...(personalPhoto?.id === photo.id && { personalPhoto: undefined }),
      },
    ),
  );

  await callApi('deleteProfilePhotos', [photo]);
  actions.loadFullUser({ userId, withPhotos: true });
});

function writePhoto(global: GlobalState, userId: string, user: Partial<AppUser>, fullInfo: Partial<AppUserFullInfo>) {
  return updateUserFullInfoEntry(updateUserEntry(global, userId, user), userId, fullInfo);
}

/**
 * Shared by all tabs: a check that begins in one tab also outdates a running check in another.
 */
const usernameChecks = makeLatestRequests();

addActionHandler('checkUsername', async (global, _actions, { username, tabId }) => {
  const progress = selectTabRecord(global, tabId)?.profileEdit?.progress ?? ProfileEditProgress.Idle;
  // While the profile is being saved, no check starts. `updateProfile` therefore writes its final
  // progress before it asks for one.
  if (progress === ProfileEditProgress.InProgress) return;

  const isLatest = usernameChecks.begin();
  // Writes the progress alone, which drops the result of the previous check while the new one is
  // running.
  setGlobal(writeTabState(global, { profileEdit: { progress } }, tabId));
  const answer = await callApi('checkUsername', username).catch(() => undefined);
  if (!isLatest()) return;

  const newGlobal = getGlobal();
  // The stored `profileEdit` is spread after `progress`, so a progress written during the request
  // wins over the one read before it. Availability has three states: true, false for another
  // result, and `undefined` if the request failed.
  const profileEdit = {
    progress,
    ...selectTabRecord(newGlobal, tabId)?.profileEdit,
    checkedUsername: username,
    isUsernameAvailable: answer && answer.result === true,
    error: answer?.error,
  };
  setGlobal(writeTabState(newGlobal, { profileEdit }, tabId));
});
