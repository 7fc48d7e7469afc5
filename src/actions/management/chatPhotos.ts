import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { updateChatEntry, updateChatFullInfoEntry } from '../../global/reducers';
import { selectChat, selectChatFullInfo } from '../../global/selectors';
import type { AppPhoto } from '../../shared/types';
import { tellIfRefused } from '../chats/showRefusal';

/** Of a group or channel. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Shows an earlier photo again. */
    updateChatPhoto: { chatId: string; photo: AppPhoto; tabId?: number };
    /** In place of the current photo the one before it is shown. */
    deleteChatPhoto: { chatId: string; photo: AppPhoto; tabId?: number };
  }
}

addActionHandler('updateChatPhoto', async (global, actions, { chatId, photo, tabId }) => {
  const photos = selectChat(global, chatId)?.photos ?? [];
  // Whoever looks through the photos is led to the first, which has to be the new one by then.
  const newPhotos = [photo, ...photos.filter(({ id }) => id !== photo.id)];
  if (!(await replaceAvatar(chatId, newPhotos, photo, tabId))) return;

  // The server has added the photo once more.
  await callApi('deleteProfilePhotos', [photo]);
  actions.loadFullChat({ chatId, tabId, withPhotos: true });
});

addActionHandler('deleteChatPhoto', async (global, actions, { chatId, photo, tabId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;

  const { photos = [], avatarHash } = chat;
  const otherPhotos = photos.filter(({ id }) => id !== photo.id);
  const isAvatar = photo.id === avatarHash;
  const nextPhoto = isAvatar ? otherPhotos[0] : undefined;
  if (isAvatar) {
    if (!(await replaceAvatar(chatId, otherPhotos, nextPhoto, tabId))) return;
  } else {
    setGlobal(updateChatEntry(global, chatId, { photos: otherPhotos }));
  }

  // The server has added the next one once more.
  const request = callApi('deleteProfilePhotos', nextPhoto ? [photo, nextPhoto] : [photo]);
  await (isAvatar ? request : tellIfRefused(request, tabId));
  actions.loadFullChat({ chatId, tabId, withPhotos: true });
});

/** Where the server refuses, everything is as before. */
async function replaceAvatar(chatId: string, newPhotos: AppPhoto[], photo?: AppPhoto, tabId?: number) {
  const global = getGlobal();
  const chat = selectChat(global, chatId);
  if (!chat) return false;

  const { accessHash, avatarHash, photos } = chat;
  const profilePhoto = selectChatFullInfo(global, chatId)?.profilePhoto;
  show({ photos: newPhotos });
  const isDone = await tellIfRefused(callApi('editChatPhoto', { chatId, accessHash, photo }), tabId);
  if (!isDone) show({ avatarHash, photos, profilePhoto });
  return Boolean(isDone);

  function show(shown: { avatarHash?: string; photos?: AppPhoto[]; profilePhoto?: AppPhoto }) {
    const withPhotos = updateChatEntry(getGlobal(), chatId, { avatarHash: shown.avatarHash, photos: shown.photos });
    setGlobal(updateChatFullInfoEntry(withPhotos, chatId, { profilePhoto: shown.profilePhoto }));
  }
}
