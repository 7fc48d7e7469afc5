/*
 * Answers the requests that read, set and remove a user's profile photos. A user row holds
 * `photoIds`, with the current photo first, and a separate `fallbackPhotoId`, while the photos
 * themselves lie in `world.photos`. Uploading a photo and choosing a stored one both end in
 * `showPhoto`, which reorders the ids and reports the change through `userChanged`. Deleting also
 * reaches into groups where the user may change the info. A photo for a contact is kept on the
 * caller's own contact row, so the other user's list stays as it is.
 */
import { storePhoto } from '../../files/media';
import { Api } from '../../schema';
import { userView, withPeers } from '../../views/peerViews';
import { hasAdminRight } from '../../views/rights';
import { userKey } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import type { GroupRow, MessageRow } from '../../world/types';
import { groupChanged } from '../chats/groups';
import { badRequest } from '../failure';
import { userOf } from '../inputs';
import { storeUploadedPhoto, uploadedBytes } from '../media/incomingMedia';
import { deleteCopies } from '../messages/moderation';
import type { Call, On } from '../registry';
import { userChanged } from './people';

const VIDEO_SIDE = 640;

export function addProfilePhotoMethods(on: On): void {
  on(Api.photos.GetUserPhotos, ({ userId, offset, limit }, call) => {
    const { photoIds } = userOf(call, userId);
    // A limit of 0 means no limit. Offset 2 with limit 3 takes indexes 2 to 4. Ids without a
    // stored photo drop out, because `flatMap` flattens the empty array away.
    const page = photoIds
      .slice(offset, limit ? offset + limit : undefined)
      .flatMap((id) => call.world.photos.get(id) ?? []);
    // Only a page as long as the whole list goes out as complete. A shorter one carries the full
    // count, which tells the client that there is more.
    if (page.length === photoIds.length) return new Api.photos.Photos({ photos: page, users: [] });
    return new Api.photos.PhotosSlice({ count: photoIds.length, photos: page, users: [] });
  });

  on(Api.photos.UploadProfilePhoto, ({ file, video, videoStartTs, fallback }, call) => {
    // `file` wins if a video comes along too. With neither, `storeVideoPhoto` throws.
    const photo = file ? storeUploadedPhoto(call, file, ['a', 'c']) : storeVideoPhoto(call, video, videoStartTs);
    return showPhoto(call, photo, Boolean(fallback));
  });

  on(Api.photos.UpdateProfilePhoto, ({ id, fallback }, call) => {
    const photo = id instanceof Api.InputPhoto ? call.world.photos.get(id.id) : undefined;
    if (photo) return showPhoto(call, photo, Boolean(fallback));
    const { user } = call;
    // Reached when the request names no stored photo, so the current one goes. A list of [7, 5, 3]
    // becomes [5, 3], and 5 is shown next; an empty list stays empty.
    if (fallback) user.fallbackPhotoId = undefined;
    else user.photoIds.shift();
    userChanged(call, user);
    return new Api.photos.Photo({
      photo: new Api.PhotoEmpty({ id: 0n }),
      users: [userView(call.world, user.id, user)],
    });
  });

  on(Api.photos.DeletePhotos, ({ id }, call) => {
    const { user } = call;
    const removed = id.flatMap((input) => (input instanceof Api.InputPhoto ? input.id : []));
    user.photoIds = user.photoIds.filter((photoId) => !removed.includes(photoId));
    if (user.fallbackPhotoId && removed.includes(user.fallbackPhotoId)) user.fallbackPhotoId = undefined;
    userChanged(call, user);
    for (const group of call.world.groups.values()) {
      // The same request also serves group photos, so the ids are tried on each group that this
      // user may edit.
      if (hasAdminRight(group, user.id, 'changeInfo')) removeGroupPhotos(call, group, removed);
    }
    return removed;
  });

  on(Api.photos.UploadContactProfilePhoto, ({ userId, file, suggest, save }, call) => {
    const { world, userId: ownId } = call;
    const user = userOf(call, userId);
    const photo = file && storeUploadedPhoto(call, file, ['a', 'c']);
    const contact = world.account(ownId).contacts.get(user.id);
    // Saving without a file sets `photoId` to undefined, which clears the photo chosen earlier for
    // this contact.
    if (save && contact) contact.photoId = photo?.id;
    world.accounts.changed(ownId);
    if (save) call.news.tell(ownId, new Api.UpdateUser({ userId: user.id }));
    if (suggest && photo) {
      serviceMessage(call, userKey(user.id), new Api.MessageActionSuggestProfilePhoto({ photo }));
    }
    const { users } = withPeers(world, ownId, [], [userKey(user.id)]);
    return new Api.photos.Photo({ photo: photo ?? new Api.PhotoEmpty({ id: 0n }), users });
  });
}

/** Removes photos of a group with the messages that told of them, since clients find earlier photos there. */
function removeGroupPhotos(call: Call, group: GroupRow, photoIds: bigint[]): void {
  const box = call.world.boxOf(call.userId, group.key);
  const isGone = ({ action }: MessageRow) =>
    action instanceof Api.MessageActionChatEditPhoto && photoIds.includes(action.photo.id);
  const messages = call.world.messagesAt(box, call.world.histories.idsOf(box, group.key)).filter(isGone);
  // The callback returns every key in `ids`, so the copies under all those keys are deleted, not
  // just the caller's.
  deleteCopies(call, messages, ({ ids }) => [...ids.keys()]);
  // Without a match the group row stays untouched, and no change is reported for it.
  if (!group.photoIds.some((id) => photoIds.includes(id))) return;
  group.photoIds = group.photoIds.filter((id) => !photoIds.includes(id));
  groupChanged(call, group);
}

/**
 * Puts a photo in front without listing it twice: showing 3 from [7, 5, 3] gives [3, 7, 5]. A
 * fallback photo leaves that list alone.
 */
function showPhoto(call: Call, photo: Api.Photo, isFallback: boolean): Api.photos.Photo {
  const { user } = call;
  if (isFallback) user.fallbackPhotoId = photo.id;
  else user.photoIds = [photo.id, ...user.photoIds.filter((id) => id !== photo.id)];
  userChanged(call, user);
  return new Api.photos.Photo({ photo, users: [userView(call.world, user.id, user)] });
}

/**
 * Stores a video as profile photo. The server can't draw a still picture from it, so the photo's still size holds the
 * video itself.
 */
function storeVideoPhoto(call: Call, video?: Api.TypeInputFile, videoStartTs?: number): Api.Photo {
  if (!video) throw badRequest('PHOTO_FILE_MISSING');
  const bytes = uploadedBytes(call, video);
  const photo = storePhoto(call.server, [{ type: 'u', width: VIDEO_SIDE, height: VIDEO_SIDE, bytes }]);
  photo.videoSizes = [new Api.VideoSize({ type: 'u', w: VIDEO_SIDE, h: VIDEO_SIDE, size: bytes.length, videoStartTs })];
  // `videoSizes` was set after `storePhoto` had returned, so the change has to be reported
  // separately.
  call.world.photos.changed(photo.id);
  return photo;
}
