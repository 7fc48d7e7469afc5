import { dropFalsy } from '../../../../shared/collections';
import type { AppPhoto } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toInputPhoto } from '../../builders/input/inputObjects';
import { type PeerReference, toInputUser } from '../../builders/input/inputPeers';
import { toAppPhoto } from '../../builders/media';
import { invokeRequest } from '../../client';
import { addPhotoToLocalDb, localDb } from '../../localDb';
import { takeUsers } from '../answeredPeers';
import { loadUserPhotos } from '../media/fileReferences';
import { searchMessagesLocal } from '../messages';
import { uploadRequestFile } from '../uploads';

const PHOTOS_LIMIT = 40;

type StoredPhoto = Pick<AppPhoto, 'id'>;

/** Loads earlier profile photos. Those of a chat are found in its messages about changed photos. */
export async function fetchProfilePhotos(user?: PeerReference, chat?: PeerReference) {
  if (user) {
    const answer = await loadUserPhotos(user);
    if (!answer) return undefined;
    return { photos: dropFalsy(answer.photos.map((photo) => toAppPhoto(photo))), users: takeUsers(answer.users) };
  }

  const found = chat && (await searchMessagesLocal({ chat, type: 'profilePhoto', limit: PHOTOS_LIMIT }));
  return (
    found && {
      photos: dropFalsy(found.messages.map(({ content }) => content.action?.photo)),
      users: found.users,
    }
  );
}

function takePhoto(photo: Api.TypePhoto) {
  addPhotoToLocalDb(photo);
  return toAppPhoto(photo);
}

/** Makes an earlier photo the current one. Without `photo`, removes the current one. */
export async function updateProfilePhoto(photo?: StoredPhoto, isFallback?: boolean) {
  const id = photo ? toInputPhoto(photo) : new Api.InputPhotoEmpty();
  // The photo isn't in the record store. An empty photo in its place would delete the current one.
  if (!id) return undefined;
  return takeNewPhoto(await invokeRequest(new Api.photos.UpdateProfilePhoto({ id, fallback: isFallback })));
}

export async function uploadProfilePhoto(file: File, isFallback?: boolean, isVideo = false, videoStartTs = 0) {
  const uploaded = await uploadRequestFile(file);
  if (!uploaded) return undefined;

  const picture = isVideo ? { video: uploaded, videoStartTs } : { file: uploaded };
  return takeNewPhoto(await invokeRequest(new Api.photos.UploadProfilePhoto({ ...picture, fallback: isFallback })));
}

function takeNewPhoto(answer: Api.photos.Photo | undefined) {
  const photo = answer && takePhoto(answer.photo);
  return photo && { users: takeUsers(answer.users), photo };
}

/** Suggests a photo to a contact, or sets one that only this account sees. Without a file, the latter is removed. */
export async function uploadContactProfilePhoto({
  file,
  isSuggest,
  user,
}: {
  file?: File;
  isSuggest?: boolean;
  user: PeerReference;
}) {
  const uploaded = file && (await uploadRequestFile(file));
  if (file && !uploaded) return undefined;

  const answer = await invokeRequest(
    new Api.photos.UploadContactProfilePhoto({
      userId: toInputUser(user),
      file: uploaded,
      suggest: isSuggest,
      save: !isSuggest,
    }),
  );
  return answer && { users: takeUsers(answer.users), photo: takePhoto(answer.photo) };
}

export async function deleteProfilePhotos(photos: StoredPhoto[]) {
  const request = new Api.photos.DeletePhotos({ id: dropFalsy(photos.map(toInputPhoto)) });
  const isDone = await invokeRequest(request, { shouldReturnTrue: true });
  if (isDone) for (const { id } of photos) delete localDb.photos[id];
  return isDone;
}
