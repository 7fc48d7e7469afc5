import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { updateChatEntry, updateChatFullInfoEntry } from '../../global/reducers';
import { selectChat } from '../../global/selectors';
import type { AppPhoto } from '../../shared/types';
import { changeAtOnce } from '../takeAnswer';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Makes an earlier photo the current one. */
    updateChatPhoto: { chatId: string; photo: AppPhoto; tabId?: number };
    /** Deletes the photo. If it is the current one, the photo before it becomes current. */
    deleteChatPhoto: { chatId: string; photo: AppPhoto; tabId?: number };
  }
}

addActionHandler('updateChatPhoto', async (global, actions, { chatId, photo, tabId }) => {
  const photos = selectChat(global, chatId)?.photos ?? [];
  // The viewer of photos jumps to the first one, so the new photo has to be there before.
  const newPhotos = [photo, ...photos.filter(({ id }) => id !== photo.id)];
  if (!(await replaceAvatar(chatId, newPhotos, photo))) return;

  // The server has added a copy of the photo, so the old one is deleted.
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
    if (!(await replaceAvatar(chatId, otherPhotos, nextPhoto))) return;
  } else {
    setGlobal(updateChatEntry(global, chatId, { photos: otherPhotos }));
  }

  // The server has added a copy of the next photo, so the old one is deleted.
  await callApi('deleteProfilePhotos', nextPhoto ? [photo, nextPhoto] : [photo]);
  actions.loadFullChat({ chatId, tabId, withPhotos: true });
});

async function replaceAvatar(chatId: string, newPhotos: AppPhoto[], photo?: AppPhoto) {
  const chat = selectChat(getGlobal(), chatId);
  if (!chat) return false;
  return changeAtOnce(
    (global) => {
      const withPhotos = updateChatEntry(global, chatId, { avatarHash: undefined, photos: newPhotos });
      return updateChatFullInfoEntry(withPhotos, chatId, { profilePhoto: undefined });
    },
    () => callApi('editChatPhoto', { chatId, accessHash: chat.accessHash, photo }),
  );
}
