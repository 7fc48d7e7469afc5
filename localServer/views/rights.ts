import { Api } from '../schema';
import { userKey } from '../world/peers';
import type { BanRow, GroupRow } from '../world/types';

export type BannedRight = Exclude<
  keyof NonNullable<ConstructorParameters<typeof Api.ChatBannedRights>[0]>,
  'untilDate'
>;
export type AdminRight = keyof NonNullable<ConstructorParameters<typeof Api.ChatAdminRights>[0]>;

export function ownerRights(): Api.ChatAdminRights {
  return new Api.ChatAdminRights({
    changeInfo: true,
    postMessages: true,
    editMessages: true,
    deleteMessages: true,
    banUsers: true,
    inviteUsers: true,
    pinMessages: true,
    addAdmins: true,
    manageCall: true,
    other: true,
    manageTopics: true,
    postStories: true,
    editStories: true,
    deleteStories: true,
  });
}

export function isAdmin(group: GroupRow, userId: bigint): boolean {
  return group.members.has(userId) && (group.creatorId === userId || Boolean(group.members.get(userId)?.adminRights));
}

export function hasAdminRight(group: GroupRow, userId: bigint, right: AdminRight): boolean {
  if (!group.members.has(userId)) return false;
  return group.creatorId === userId || Boolean(group.members.get(userId)?.adminRights?.[right]);
}

/** The restrictions of a person, unless their time is over. */
export function currentBan(group: GroupRow, userId: bigint, now: number): BanRow | undefined {
  const ban = group.bans.get(userKey(userId));
  return ban && (!ban.rights.untilDate || ban.rights.untilDate > now) ? ban : undefined;
}

/** People can comment on the posts of a channel without joining its discussion group. */
export function isOpenToGuests({ isBroadcast, linkedId, needsJoinToSend }: GroupRow): boolean {
  return Boolean(!isBroadcast && linkedId && !needsJoinToSend);
}

/** Whether the user is a member and may do this, by the permissions of the group and their own restrictions. */
export function mayAsMember(group: GroupRow, userId: bigint, right: BannedRight, now: number): boolean {
  return group.members.has(userId) && !isForbidden(group, userId, right, now);
}

/** Whether the group's permissions or the user's own restrictions forbid this. The user need not be a member. */
export function isForbidden(group: GroupRow, userId: bigint, right: BannedRight, now: number): boolean {
  if (isAdmin(group, userId)) return false;
  return Boolean(currentBan(group, userId, now)?.rights[right] || group.defaultRights?.[right]);
}
