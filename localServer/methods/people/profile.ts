/*
 * Answers the requests by which an account edits its name, status, usernames and pictures, and by
 * which a channel's usernames are edited. Name and username handlers change the row in place and
 * then hand it to userChanged or groupChanged; the edit has to come first, because the update sent
 * by userChanged is built from the row as it then stands. The username helpers accept anything
 * with a usernames list, so users and channels share the same rules, with changeChannel adding the
 * check of rights. A new picture is stored first and then put on the user's row by id.
 */
import { storePhoto } from '../../files/media';
import { Api } from '../../schema';
import { userView, withPeers } from '../../views/peerViews';
import { userKey } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import { awaitedBy } from '../../world/scheduling';
import type { UsernameRow } from '../../world/types';
import { groupChanged, requireRight } from '../chats/groups';
import { badRequest } from '../failure';
import { channelOf, userOf } from '../inputs';
import { storeUploadedPhoto, uploadedBytes } from '../media/incomingMedia';
import type { Call, On } from '../registry';
import { acquaintances, statusChanged, userChanged } from './users';

/**
 * One letter, 3 to 30 word characters, then a letter or digit: 5 to 32 characters in total.
 * "ab_cd" passes, "ab_c" is one too short, and "abcd_" fails because an underscore may not end the
 * name.
 */
const USERNAME = /^[a-z]\w{3,30}[a-z\d]$/i;
const VIDEO_SIDE = 640;

/** The own name, pictures and public addresses, and those of own channels. */
export function addProfileMethods(on: On): void {
  on(Api.account.UpdateProfile, ({ firstName, lastName, about }, call) => {
    const { user } = call;
    // A first name left out of the request passes and keeps the stored one, while a blank one is
    // refused. Last name and about text can be emptied, because ?? does not fall back on an empty
    // string.
    if (firstName !== undefined && !firstName.trim()) throw badRequest('FIRSTNAME_INVALID');
    user.firstName = firstName ?? user.firstName;
    user.lastName = lastName ?? user.lastName;
    user.about = about ?? user.about;
    userChanged(call, user);
    return userView(call.world, user.id, user);
  });

  on(Api.account.UpdateStatus, ({ offline }, call) => {
    const { user } = call;
    // Zero marks the user as online; any other value is the moment of going offline.
    user.lastSeen = offline ? call.world.now() : 0;
    call.world.users.changed(user.id);
    statusChanged(call.world, call.news, user);
    if (!offline) call.server.sendScheduled(call.news, awaitedBy(call.world, user.id));
    return true;
  });

  on(Api.account.UpdateEmojiStatus, ({ emojiStatus }, call) => {
    const { user } = call;
    // The row holds undefined for an empty status, yet the update below carries the request's own
    // object, so readers are told explicitly that the status was cleared.
    user.emojiStatus = emojiStatus instanceof Api.EmojiStatusEmpty ? undefined : emojiStatus;
    call.world.users.changed(user.id);
    call.news.tellAll(
      acquaintances(call.world, user.id),
      new Api.UpdateUserEmojiStatus({ userId: user.id, emojiStatus }),
    );
    return true;
  });

  on(Api.account.CheckUsername, ({ username }, call) => checkUsername(call, username));
  on(Api.account.UpdateUsername, ({ username }, call) => {
    const { user } = call;
    changeUsername(call, user, username);
    userChanged(call, user);
    return userView(call.world, user.id, user);
  });
  on(Api.account.ToggleUsername, ({ username, active }, call) => {
    toggleUsername(call.user, username, active);
    userChanged(call, call.user);
    return true;
  });
  on(Api.account.ReorderUsernames, ({ order }, call) => {
    reorderUsernames(call.user, order);
    userChanged(call, call.user);
    return true;
  });

  on(Api.channels.CheckUsername, ({ username }, call) => checkUsername(call, username));
  on(Api.channels.UpdateUsername, ({ channel, username }, call) =>
    changeChannel(call, channel, (group) => changeUsername(call, group, username)),
  );
  on(Api.channels.ToggleUsername, ({ channel, username, active }, call) =>
    changeChannel(call, channel, (group) => toggleUsername(group, username, active)),
  );
  on(Api.channels.ReorderUsernames, ({ channel, order }, call) =>
    changeChannel(call, channel, (group) => reorderUsernames(group, order)),
  );
  on(Api.channels.DeactivateAllUsernames, ({ channel }, call) =>
    changeChannel(call, channel, ({ usernames }) => {
      for (const username of usernames) username.isActive = false;
    }),
  );

  on(Api.photos.GetUserPhotos, ({ userId, offset, limit }, call) => {
    const { photoIds } = userOf(call, userId);
    // A limit of 0 reads to the end of the list; offset 20 with limit 10 takes entries 20 to 29.
    // Ids without a stored photo drop out.
    const page = photoIds
      .slice(offset, limit ? offset + limit : undefined)
      .flatMap((id) => call.world.photos.get(id) ?? []);
    if (page.length === photoIds.length) return new Api.photos.Photos({ photos: page, users: [] });
    return new Api.photos.PhotosSlice({ count: photoIds.length, photos: page, users: [] });
  });

  on(Api.photos.UploadProfilePhoto, ({ file, video, videoStartTs, fallback }, call) => {
    // The still file wins if both are given. If neither is, storeVideoPhoto throws.
    const photo = file ? storeUploadedPhoto(call, file, ['a', 'c']) : storeVideoPhoto(call, video, videoStartTs);
    return showPhoto(call, photo, Boolean(fallback));
  });

  on(Api.photos.UpdateProfilePhoto, ({ id, fallback }, call) => {
    const photo = id instanceof Api.InputPhoto ? call.world.photos.get(id.id) : undefined;
    if (photo) return showPhoto(call, photo, Boolean(fallback));
    const { user } = call;
    // Reached when the input names no stored photo, which means removal: either the fallback is
    // cleared or the first picture goes and the next one takes its place. On an empty list shift
    // does nothing.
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
    userChanged(call, user);
    return removed;
  });

  on(Api.photos.UploadContactProfilePhoto, ({ userId, file, suggest, save }, call) => {
    const { world, userId: ownId } = call;
    const user = userOf(call, userId);
    const photo = file && storeUploadedPhoto(call, file, ['a', 'c']);
    const contact = world.account(ownId).contacts.get(user.id);
    // Saving without a file writes undefined, which takes the personal picture off the contact
    // again. A user who is not a contact has no entry to hold one.
    if (save && contact) contact.photoId = photo?.id;
    world.accounts.changed(ownId);
    if (suggest && photo) {
      serviceMessage(call, userKey(user.id), new Api.MessageActionSuggestProfilePhoto({ photo }));
    }
    const { users } = withPeers(world, ownId, [], [userKey(user.id)]);
    return new Api.photos.Photo({ photo: photo ?? new Api.PhotoEmpty({ id: 0n }), users });
  });
}

type Named = { usernames: UsernameRow[] };

/**
 * True means free and false means taken. A malformed name throws, and so does a free one of five
 * characters; a taken one of five characters still gives false.
 */
function checkUsername(call: Call, username: string): boolean {
  if (!USERNAME.test(username)) throw badRequest('USERNAME_INVALID');
  // Short names are for sale.
  if (username.length === 5 && !call.world.findByUsername(username)) throw badRequest('USERNAME_PURCHASE_AVAILABLE');
  return !call.world.findByUsername(username);
}

function changeUsername(call: Call, owner: Named, name: string): void {
  // Entries that are not editable survive a change and follow the new name: [old, extra] with
  // "fresh" becomes [fresh, extra] if only old is editable. An empty name leaves just extra. A
  // name the owner already has skips the check, which would otherwise report it as taken by the
  // owner.
  const others = owner.usernames.filter(({ isEditable }) => !isEditable);
  if (name && !owner.usernames.some((username) => username.name === name) && !checkUsername(call, name)) {
    throw badRequest('USERNAME_OCCUPIED');
  }
  owner.usernames = name ? [{ name, isActive: true, isEditable: true }, ...others] : others;
}

function toggleUsername({ usernames }: Named, name: string, isActive: boolean): void {
  const username = usernames.find((one) => one.name === name);
  if (!username) throw badRequest('USERNAME_INVALID');
  username.isActive = isActive;
}

function reorderUsernames(owner: Named, order: string[]): void {
  // Names absent from the order share the place after its end, and the stable sort keeps them as
  // they were. Order [b, a] over [a, b, c] gives places 1, 0 and 2, hence b, a, c.
  const place = ({ name }: UsernameRow) => (order.includes(name) ? order.indexOf(name) : order.length);
  owner.usernames.sort((a, b) => place(a) - place(b));
}

function changeChannel(
  call: Call,
  input: Api.TypeInputChannel,
  change: (group: ReturnType<typeof channelOf>) => void,
): true {
  const group = channelOf(call, input);
  // Comes before the change, so a refused caller leaves the group untouched.
  requireRight(call, group, 'changeInfo');
  change(group);
  groupChanged(call, group);
  return true;
}

function showPhoto(call: Call, photo: Api.Photo, isFallback: boolean): Api.photos.Photo {
  const { user } = call;
  // The first id is the picture on show. Filtering keeps ids unique when an old picture is chosen
  // again: [3, 2, 1] with 1 becomes [1, 3, 2].
  if (isFallback) user.fallbackPhotoId = photo.id;
  else user.photoIds = [photo.id, ...user.photoIds.filter((id) => id !== photo.id)];
  // Sent besides userChanged because the update there carries names and usernames but nothing
  // about pictures.
  call.news.tellAll(acquaintances(call.world, user.id), new Api.UpdateUser({ userId: user.id }));
  userChanged(call, user);
  return new Api.photos.Photo({ photo, users: [userView(call.world, user.id, user)] });
}

/** A moving picture has no still one here, so its still size carries nothing to show. */
function storeVideoPhoto(call: Call, video?: Api.TypeInputFile, videoStartTs?: number): Api.Photo {
  if (!video) throw badRequest('PHOTO_FILE_MISSING');
  const bytes = uploadedBytes(call, video);
  const photo = storePhoto(call.server, [{ type: 'u', width: VIDEO_SIDE, height: VIDEO_SIDE, bytes }]);
  // Set on the photo after storePhoto has returned it, hence the separate call to mark the record
  // as changed.
  photo.videoSizes = [new Api.VideoSize({ type: 'u', w: VIDEO_SIDE, h: VIDEO_SIDE, size: bytes.length, videoStartTs })];
  call.world.photos.changed(photo.id);
  return photo;
}
