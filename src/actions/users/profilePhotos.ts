import { Bundles, ensureBundleLoaded } from '../../app/bundles';
import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { getUserFirstOrLastName } from '../../global/helpers';
import { updatePeer, updateUserEntry, updateUserFullInfoEntry, updateUsers } from '../../global/reducers';
import { selectChat, selectChatFullInfo, selectUser, selectUserFullInfo } from '../../global/selectors';
import { dropFalsy, indexByKey } from '../../shared/collections';
import { SettingsScreens } from '../../shared/enums';
import { isUserId } from '../../shared/peerIds';
import type { AppChat, AppPhoto, AppUserFullInfo } from '../../shared/types';
import { loadFullChatInfo } from '../chats/fullChat';
import { tellIfRefused } from '../chats/showRefusal';
import { saveWithProgress } from '../management/saveWithProgress';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Of a user, a group or a channel. */
    loadProfilePhotos: { profileId: string };
    uploadProfilePhoto: {
      file: File;
      /** For people to whom the privacy settings do not show the photo. */
      isFallback?: boolean;
      /** Somebody else has proposed it, far from the user's own settings. */
      isSuggested?: boolean;
      isVideo?: boolean;
      /** The moment of the video that stands for it, in seconds. */
      videoTs?: number;
    };
    /** A photo that only this account sees, or one that the contact may take over. Without a file the former goes. */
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
    const answer = await callApi('fetchFullUser', { id: profileId, accessHash: user.accessHash });
    if (!answer) return;
    ({ user, fullInfo } = answer);
  }

  const answer = await callApi('fetchProfilePhotos', user, chat);
  if (!answer?.photos) return;

  const chatPhoto = chat && (await findUntoldPhoto(chat, answer.photos));
  const photos = orderPhotos(dropFalsy([chatPhoto, ...answer.photos]), fullInfo, (user ?? chat)?.avatarHash);
  setGlobal(updatePeer(updateUsers(getGlobal(), indexByKey(answer.users, 'id')), profileId, { photos }));
});

/** The photos of a chat come from the messages that tell of their change, and its current one may have none. */
async function findUntoldPhoto(chat: AppChat, photos: AppPhoto[]) {
  const { id: chatId, avatarHash } = chat;
  if (!avatarHash || photos.some(({ id }) => id === avatarHash)) return undefined;

  const stored = selectChatFullInfo(getGlobal(), chatId)?.profilePhoto;
  return stored?.id === avatarHash ? stored : (await loadFullChatInfo(chat))?.fullInfo.profilePhoto;
}

/** What is shown as the avatar comes first, what others see in place of hidden photos last. */
function orderPhotos(photos: AppPhoto[], fullInfo: AppUserFullInfo | undefined, avatarHash: string | undefined) {
  const all = dropFalsy([fullInfo?.personalPhoto, ...photos, fullInfo?.fallbackPhoto]);
  const avatar = all.find(({ id }) => id === avatarHash);
  return avatar ? [avatar, ...all.filter((photo) => photo !== avatar)] : all;
}

addActionHandler('uploadProfilePhoto', async (_global, actions, payload) => {
  const { file, isFallback, isSuggested, isVideo, videoTs } = payload;
  const answer = await tellIfRefused(callApi('uploadProfilePhoto', file, isFallback, isVideo, videoTs));
  if (!answer) return;

  setGlobal(updateUsers(getGlobal(), indexByKey(answer.users, 'id')));
  // Somebody who has just signed up may still wait for the rest of the page.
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

    const reloaded = await callApi('fetchFullUser', { id: userId, accessHash: user.accessHash });
    // The same comes as an update, but later than the photos.
    if (reloaded) {
      const withUser = updateUserEntry(getGlobal(), userId, reloaded.user);
      setGlobal(updateUserFullInfoEntry(withUser, userId, reloaded.fullInfo));
    }
    actions.loadProfilePhotos({ profileId: userId });
    return true;
  };
  void saveWithProgress(tabId, save, () => {
    if (!file || isSuggest) return;
    const message = translate('UserInfo.SetCustomPhoto.SuccessPhotoText', getUserFirstOrLastName(user));
    actions.showNotification({ message, tabId });
  });
});
