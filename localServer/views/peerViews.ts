/*
 * Turns stored users and groups into the API records that one viewer receives, so the same row can
 * look different to two people. `withPeers` gathers the peers that an answer mentions and hands
 * each row to `userView` or `groupView`. Both take the viewer's own account, the privacy rules or
 * the current ban into account, and fill the parts they share through the helpers for stories,
 * usernames and photos. A detail that the viewer may not see is left out or replaced by a vaguer
 * one.
 */
import { MAX_INT_32 } from '../../src/shared/constants';
import { Api } from '../schema';
import { findAttachBot } from '../webApps/attachBots';
import { channelKey, collectPeers, idOf, isUser, userKey } from '../world/peers';
import { isAllowed } from '../world/privacy';
import { currentStories } from '../world/stories';
import type { GroupRow, PeerKey, UsernameRow, UserRow } from '../world/types';
import type { World } from '../world/world';
import { currentBan, ownerRights } from './rights';

const ONLINE_SECONDS = 300;
/**
 * Three days are 259200 seconds. `statusView` tests this limit before that of a week, so it must
 * stay the smaller one.
 */
const RECENTLY_SECONDS = 3 * 86400;
const WEEK_SECONDS = 7 * 86400;

/** Returns the records of all users and chats that the given objects mention, as the viewer may see them. */
export function withPeers(
  world: World,
  viewerId: bigint,
  objects: unknown,
  more: Iterable<PeerKey> = [],
): { users: Api.TypeUser[]; chats: Api.TypeChat[] } {
  const users: Api.TypeUser[] = [];
  const chats: Api.TypeChat[] = [];
  // The new set keeps `collectPeers` from working on the caller's own collection.
  for (const key of collectPeers(objects, new Set(more))) {
    if (isUser(key)) {
      const user = world.user(idOf(key));
      // A key without a row is skipped, so there can be fewer records than keys.
      if (user) users.push(userView(world, viewerId, user));
    } else {
      const group = world.group(key);
      if (group) chats.push(groupView(world, viewerId, group));
    }
  }
  return { users, chats };
}

export function userView(world: World, viewerId: bigint, user: UserRow): Api.User {
  const isSelf = user.id === viewerId;
  const account = world.account(viewerId);
  const contact = account.contacts.get(user.id);
  // A photo in the viewer's contact entry wins without a privacy check. Otherwise privacy chooses
  // between the first own photo and the fallback. Somebody who allows the viewer but has no photos
  // ends up with none, not with the fallback.
  const photoId =
    contact?.photoId ?? (isAllowed(world, user.id, 'ProfilePhoto', viewerId) ? user.photoIds[0] : user.fallbackPhotoId);

  // For a contact, the last name comes from the viewer's entry alone: if that has none, the field
  // stays out, and the user's own last name does not show through. The first name falls back to
  // the user's own. The other account is consulted for `mutualContact` only if the viewer has this
  // contact.
  return new Api.User({
    self: isSelf,
    contact: Boolean(contact),
    mutualContact: Boolean(contact && world.account(user.id).contacts.has(viewerId)),
    bot: user.isBot,
    botAttachMenu: Boolean(findAttachBot(user)),
    botInlinePlaceholder: user.inlinePlaceholder,
    support: user.isSupport,
    premium: user.isPremium,
    verified: user.isVerified,
    closeFriend: account.closeFriends.has(user.id),
    storiesHidden: account.hiddenStories.has(userKey(user.id)),
    ...storyFields(world, viewerId, userKey(user.id)),
    id: user.id,
    accessHash: user.accessHash,
    firstName: contact?.firstName ?? user.firstName,
    lastName: (contact ? contact.lastName : user.lastName) || undefined,
    ...usernameFields(user.usernames),
    phone: isAllowed(world, user.id, 'PhoneNumber', viewerId) && user.phone ? user.phone : undefined,
    photo: profilePhotoView(world, photoId),
    status: user.isBot ? undefined : statusView(world, viewerId, user),
    emojiStatus: user.emojiStatus,
    color: user.color === undefined ? undefined : new Api.PeerColor({ color: user.color }),
  });
}

/**
 * A `lastSeen` of 0 means online at this moment. An unset one is not 0, so it counts as offline,
 * as does a missing user.
 */
export const isOnline = (user?: UserRow) => Boolean(user?.isAlwaysOnline) || user?.lastSeen === 0;

export function statusView(world: World, viewerId: bigint, user: UserRow): Api.TypeUserStatus {
  const now = world.now();
  if (isAllowed(world, user.id, 'StatusTimestamp', viewerId)) {
    // The expiry moves along with the clock: at 1000 it is 1300, and a later call gives a later
    // one. It is used only if the user turns out to be online.
    const expires = user.isAlwaysOnline ? MAX_INT_32 : now + ONLINE_SECONDS;
    if (isOnline(user)) return new Api.UserStatusOnline({ expires });
    return new Api.UserStatusOffline({ wasOnline: user.lastSeen });
  }
  // Without permission, the exact time shrinks to a range. Both 0 and an unset `lastSeen` give a
  // silence of 0 and so "recently", which does not betray that somebody is online. Four days are
  // 345600 seconds, more than 259200 but less than 604800, so they give "last week".
  const silence = user.lastSeen ? now - user.lastSeen : 0;
  if (silence < RECENTLY_SECONDS) return new Api.UserStatusRecently();
  // The last range has no upper end: a year of silence also counts as last month.
  return silence < WEEK_SECONDS ? new Api.UserStatusLastWeek() : new Api.UserStatusLastMonth();
}

export function groupView(world: World, viewerId: bigint, group: GroupRow): Api.TypeChat {
  const member = group.members.get(viewerId);
  const ban = currentBan(group, viewerId, world.now());
  // Creators who have left lose the flag and the owner's rights, since both need a row among the
  // members.
  const isCreator = group.creatorId === viewerId && Boolean(member);
  const adminRights = isCreator ? ownerRights() : member?.adminRights;

  if (!group.isChannel) {
    // A ban from viewing leaves only the id and the title.
    if (ban?.rights.viewMessages) return new Api.ChatForbidden({ id: group.id, title: group.title });
    return new Api.Chat({
      creator: isCreator,
      left: !member,
      callActive: Boolean(group.callId),
      callNotEmpty: group.hasCallers,
      noForwards: group.protectsContent,
      id: group.id,
      title: group.title,
      photo: chatPhotoView(world, group.photoIds[0]),
      participantsCount: group.members.size,
      date: group.date,
      migratedTo: migratedTo(world, group),
      adminRights,
      defaultBannedRights: group.defaultRights,
    });
  }

  // Large groups are channels here too, with `isBroadcast` unset, so exactly one of `broadcast`
  // and `megagroup` is true.
  const { id, accessHash, title, isBroadcast } = group;
  if (ban?.rights.viewMessages) {
    return new Api.ChannelForbidden({ broadcast: isBroadcast, megagroup: !isBroadcast, id, accessHash, title });
  }
  // Milder restrictions, which still allow viewing, get this far and are passed on as
  // `bannedRights`. The group's default restrictions are left out for broadcasts.
  return new Api.Channel({
    creator: isCreator,
    left: !member,
    broadcast: isBroadcast,
    megagroup: !isBroadcast,
    hasLink: Boolean(group.linkedId),
    signatures: group.hasSignatures,
    verified: group.isVerified,
    callActive: Boolean(group.callId),
    callNotEmpty: group.hasCallers,
    noForwards: group.protectsContent,
    joinToSend: group.needsJoinToSend,
    joinRequest: group.needsJoinRequest,
    forum: group.isForum,
    storiesHidden: world.account(viewerId).hiddenStories.has(group.key),
    ...storyFields(world, viewerId, group.key),
    id,
    accessHash,
    title,
    ...usernameFields(group.usernames),
    photo: chatPhotoView(world, group.photoIds[0]),
    date: listedSince(group, viewerId),
    adminRights,
    bannedRights: ban?.rights,
    defaultBannedRights: isBroadcast ? undefined : group.defaultRights,
    participantsCount: group.members.size,
  });
}

/** For members of a channel, the date of a chat without messages is the day when they joined. */
export function listedSince(group: GroupRow, viewerId: bigint): number {
  // With `||`, a group that is no channel, a viewer who is no member and a date of 0 all lead to
  // the date of the group itself.
  return (group.isChannel && group.members.get(viewerId)?.date) || group.date;
}

/** Fields that tell clients whether to show a ring of stories around the photo, and when it turns gray. */
function storyFields(
  world: World,
  viewerId: bigint,
  peer: PeerKey,
): Pick<Api.User, 'storiesUnavailable' | 'maxStoryId'> {
  // The highest id is searched for, so the order of the stories does not matter: 4, 9 and 7 give
  // 9. The empty case needs its own branch, because `Math.max()` without arguments is -Infinity.
  const ids = currentStories(world, viewerId, peer).map(({ id }) => id);
  return ids.length ? { maxStoryId: Math.max(...ids) } : { storiesUnavailable: true };
}

/** A single username stands in `username`, and several in `usernames`. */
function usernameFields(usernames: UsernameRow[]): Pick<Api.User, 'username' | 'usernames'> {
  const [first] = usernames;
  // A single name that is inactive or not editable goes into the list as well, since only there
  // can its flags be told. The test of the length comes first because `first` is undefined for an
  // empty list.
  const isPlain = usernames.length === 1 && first.isActive && first.isEditable;
  return isPlain ? { username: first.name } : { usernames: usernameViews(usernames) };
}

export function usernameViews(usernames: UsernameRow[]): Api.Username[] | undefined {
  if (!usernames.length) return undefined;
  return usernames.map(
    ({ name, isActive, isEditable }) => new Api.Username({ username: name, active: isActive, editable: isEditable }),
  );
}

/**
 * Chats need an explicit record for "no photo", where `profilePhotoView` just returns undefined.
 */
function chatPhotoView(world: World, photoId?: bigint): Api.TypeChatPhoto {
  const photo = photoView(world, photoId);
  if (!photo) return new Api.ChatPhotoEmpty();
  return new Api.ChatPhoto({ photoId: photo.id, dcId: photo.dcId, hasVideo: Boolean(photo.videoSizes?.length) });
}

export function photoView(world: World, photoId?: bigint): Api.Photo | undefined {
  // The comparison with undefined, rather than a test for truth, means that an id of 0n would
  // still be looked up.
  return photoId === undefined ? undefined : world.photos.get(photoId);
}

function profilePhotoView(world: World, photoId?: bigint): Api.UserProfilePhoto | undefined {
  const photo = photoView(world, photoId);
  if (!photo) return undefined;
  return new Api.UserProfilePhoto({ photoId: photo.id, dcId: photo.dcId, hasVideo: Boolean(photo.videoSizes?.length) });
}

function migratedTo(world: World, { migratedTo: id }: GroupRow): Api.InputChannel | undefined {
  // The row holds a bare id, which has to become a key before the lookup. If no such group exists,
  // the field stays out.
  const target = id === undefined ? undefined : world.group(channelKey(id));
  return target && new Api.InputChannel({ channelId: target.id, accessHash: target.accessHash });
}
