import { Bundles, ensureBundleLoaded } from '../../app/bundles';
import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { getUserFirstOrLastName } from '../../global/helpers';
import { addUsers, updatePeer, updateUsers } from '../../global/reducers';
import { selectChat, selectChatFullInfo, selectUser, selectUserFullInfo } from '../../global/selectors';
import { dropFalsy, indexByKey } from '../../shared/collections';
import { SettingsScreens } from '../../shared/enums';
import { isUserId } from '../../shared/peerIds';
import type { AppChat, AppPhoto, AppUserFullInfo } from '../../shared/types';
import { loadFullChatInfo } from '../chats/fullChat';
import { saveWithProgress } from '../management/saveWithProgress';
import { loadFullUserInfo } from './fullUser';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** `profileId` is the id of a user, group or channel. */
    loadProfilePhotos: { profileId: string };
    uploadProfilePhoto: {
      file: File;
      /** The photo is for people who can't see the main photo because of the privacy settings. */
      isFallback?: boolean;
      /** Another person has suggested the photo, so the user isn't in the settings. */
      isSuggested?: boolean;
      isVideo?: boolean;
      /** The time of the video's preview image, in seconds. */
      videoTs?: number;
    };
    /**
     * Sets a photo of a contact that only this account sees, or suggests one to
     * the contact. Without `file`, removes the photo that only this account sees.
     */
    uploadContactProfilePhoto: { userId: string; file?: File; isSuggest?: boolean; tabId?: number };
  }
}

addActionHandler('loadProfilePhotos', async (global, _actions, { profileId }) => {
  const isUser = isUserId(profileId);
  let user = isUser ? selectUser(global, profileId) : undefined;
  let fullInfo = isUser ? selectUserFullInfo(global, profileId) : undefined;
  const chat = isUser ? undefined : selectChat(global, profileId);
  if (!user && !chat) return;

  if (user && !fullInfo?.profilePhoto) {
    const answer = await loadFullUserInfo(user);
    if (!answer) return;
    ({ user, fullInfo } = answer);
  }

  const answer = await callApi('fetchProfilePhotos', user, chat);
  if (!answer?.photos) return;

  const chatPhoto = chat && (await findUntoldPhoto(chat, answer.photos));
  const photos = orderPhotos(dropFalsy([chatPhoto, ...answer.photos]), fullInfo, (user ?? chat)?.avatarHash);
  setGlobal(updatePeer(addUsers(getGlobal(), indexByKey(answer.users, 'id')), profileId, { photos }));
});

/**
 * The photos of a chat are collected from the messages about their
 * changes. There may be no such message for the current photo.
 */
async function findUntoldPhoto(chat: AppChat, photos: AppPhoto[]) {
  const { id: chatId, avatarHash } = chat;
  if (!avatarHash || photos.some(({ id }) => id === avatarHash)) return undefined;

  const stored = selectChatFullInfo(getGlobal(), chatId)?.profilePhoto;
  return stored?.id === avatarHash ? stored : (await loadFullChatInfo(chat))?.fullInfo.profilePhoto;
}

/** Sorts the current avatar first, and the photo for people who can't see the others last. */
function orderPhotos(photos: AppPhoto[], fullInfo: AppUserFullInfo | undefined, avatarHash: string | undefined) {
  const all = dropFalsy([fullInfo?.personalPhoto, ...photos, fullInfo?.fallbackPhoto]);
  const avatar = all.find(({ id }) => id === avatarHash);
  return avatar ? [avatar, ...all.filter((photo) => photo !== avatar)] : all;
}

addActionHandler('uploadProfilePhoto', async (_global, actions, payload) => {
  const { file, isFallback, isSuggested, isVideo, videoTs } = payload;
  const answer = await callApi('uploadProfilePhoto', file, isFallback, isVideo, videoTs);
  if (!answer) return;

  setGlobal(updateUsers(getGlobal(), indexByKey(answer.users, 'id')));
  // After a new registration, the bundle may still be loading.
  await ensureBundleLoaded(Bundles.Main);
  const { currentUserId: userId } = getGlobal();
  if (userId) actions.loadFullUser({ userId });
  if (isFallback) actions.showNotification({ message: translate('Privacy.ProfilePhoto.PublicPhotoSuccess') });
  if (isSuggested) {
    actions.showNotification({
      title: translate('ApplyAvatarHintTitle'),
      message: translate('ApplyAvatarHint'),
      action: { action: 'requestNextSettingsScreen', payload: { screen: SettingsScreens.Main } },
      actionText: translate('Open'),
    });
  }
});

addActionHandler('uploadContactProfilePhoto', (global, actions, { userId, file, isSuggest, tabId }) => {
  const user = selectUser(global, userId);
  if (!user) return;

  const save = async () => {
    const answer = await callApi('uploadContactProfilePhoto', { user, file, isSuggest });
    if (!answer) return false;
    setGlobal(updateUsers(getGlobal(), indexByKey(answer.users, 'id')));

    await loadFullUserInfo(user);
    actions.loadProfilePhotos({ profileId: userId });
    return true;
  };
  void saveWithProgress(tabId, save, () => {
    if (!file || isSuggest) return;
    const message = translate('UserInfo.SetCustomPhoto.SuccessPhotoText', getUserFirstOrLastName(user));
    actions.showNotification({ message, tabId });
  });
});
