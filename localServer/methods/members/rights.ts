/*
 * Changes what members may do in a group, by default or one by one, and who its admins are. Each
 * handler checks the caller's right before it writes. Admin rights, rank and promoter live on the
 * member's row, restrictions in the group's bans under the peer's key. The two exclude each other
 * here: giving admin rights deletes the ban, and a restriction takes the admin rights away.
 */
import { Api } from '../../schema';
import { type AdminRight, hasAdminRight } from '../../views/rights';
import { idOf, isUser, toPeer, userKey } from '../../world/peers';
import { isAllowed } from '../../world/privacy';
import type { GroupRow, MemberRow } from '../../world/types';
import { addMember, groupChanged } from '../chats/groups';
import { removeMember } from '../chats/membership';
import { badRequest, forbidden } from '../failure';
import { channelOf, groupOf, peerOf, userOf } from '../inputs';
import type { Call, On } from '../registry';

const MAX_ADMINS = 50;
const LONGEST_RANK = 16;

/** Permissions of members, and rights of admins. */
export function addMemberRightMethods(on: On): void {
  on(Api.messages.EditChatDefaultBannedRights, ({ peer, bannedRights }, call) => {
    const group = groupOf(call, peer);
    if (!hasAdminRight(group, call.userId, 'banUsers')) throw forbidden('CHAT_ADMIN_REQUIRED');
    // Replaces the former defaults as a whole and doesn't merge the two.
    group.defaultRights = bannedRights;
    call.world.groups.changed(group.key);
    call.news.tellAll(
      group.members.keys(),
      new Api.UpdateChatDefaultBannedRights({ peer: toPeer(group.key), defaultBannedRights: bannedRights }),
    );
    return call.news.answer(call.userId);
  });

  on(Api.channels.EditAdmin, ({ channel, userId, adminRights, rank }, call) => {
    const group = channelOf(call, channel);
    if (!hasAdminRight(group, call.userId, 'addAdmins')) throw forbidden('RIGHT_FORBIDDEN');
    if (rank.length > LONGEST_RANK) throw badRequest('ADMIN_RANK_INVALID');
    if (/\p{Extended_Pictographic}/u.test(rank)) throw badRequest('ADMIN_RANK_EMOJI_NOT_ALLOWED');
    // Keeps the names of the fields that are exactly true, so numbers and unset fields drop out:
    // banUsers true with addAdmins undefined gives just banUsers. The cast holds as long as every
    // true field names a right.
    const given = Object.entries(adminRights).flatMap(([name, value]) => (value === true ? [name as AdminRight] : []));
    // The right "other" alone makes nobody an admin, so a request with nothing else takes the
    // admin rights away.
    const hasRights = given.some((name) => name !== 'other');
    // Nobody can hand out a right that they lack themselves, except for anonymity.
    if (given.some((name) => !hasAdminRight(group, call.userId, name) && name !== 'anonymous')) {
      throw forbidden('RIGHT_FORBIDDEN');
    }
    // This can add the person to the group, so the checks of the caller and the rank come first.
    const member = memberOrGuest(call, group, userOf(call, userId).id);
    // Admins may edit themselves, though somebody else has appointed them.
    if (member.userId !== call.userId) checkMayJudge(call, group, member);
    const admins = [...group.members.values()].filter((one) => one.adminRights);
    // Only a new admin can hit the limit; with 50 admins, the rights of an existing one can still
    // be edited.
    if (hasRights && !member.adminRights && admins.length >= MAX_ADMINS) throw badRequest('ADMINS_TOO_MUCH');

    // The creator's rights and promoter stay untouched, but the rank below can change.
    if (member.userId !== group.creatorId) {
      member.adminRights = hasRights ? adminRights : undefined;
      // The last person to edit the rights becomes the promoter, and with that the one whom
      // checkMayJudge lets through next time.
      member.promotedBy = hasRights ? call.userId : undefined;
    }
    if (hasRights) group.bans.delete(userKey(member.userId));
    member.rank = rank || undefined;
    groupChanged(call, group);
    return call.news.answer(call.userId);
  });

  on(Api.channels.EditBanned, ({ channel, participant, bannedRights }, call) => {
    const group = channelOf(call, channel);
    if (!hasAdminRight(group, call.userId, 'banUsers')) throw forbidden('CHAT_ADMIN_REQUIRED');
    const peer = peerOf(call, participant);
    const id = idOf(peer);
    // Undefined for a channel or for somebody outside the group. They can be banned all the same,
    // with no admin to protect.
    const member = group.members.get(id);
    if (member) checkMayJudge(call, group, member);
    // One true flag is enough for an entry in the bans. A request without any lifts the existing
    // ban.
    const isRestricted = Object.values(bannedRights).includes(true);
    if (isRestricted) {
      group.bans.set(peer, {
        peer,
        by: call.userId,
        date: call.world.now(),
        rights: bannedRights,
        hasLeft: Boolean(bannedRights.viewMessages),
      });
      if (member) member.adminRights = member.promotedBy = undefined;
    } else {
      group.bans.delete(peer);
    }
    // Losing the view of messages ends the membership, while milder restrictions leave the person
    // in the group.
    if (bannedRights.viewMessages) removeMember(call, group, id);
    groupChanged(call, group, isUser(peer) ? [id] : []);
    return call.news.answer(call.userId);
  });
}

/** Only the owner, or the admin who appointed them, can restrict an admin. */
function checkMayJudge({ userId }: Call, group: GroupRow, { userId: id, adminRights, promotedBy }: MemberRow): void {
  // An admin without a recorded promoter is protected from everybody but the creator, since
  // undefined equals no caller's id.
  const isProtected = id === group.creatorId || (adminRights && promotedBy !== userId);
  if (isProtected && userId !== group.creatorId) throw badRequest('USER_ADMIN_INVALID');
}

/** Somebody who becomes an admin without being a member is added to the group. */
function memberOrGuest(call: Call, group: GroupRow, id: bigint): MemberRow {
  if (!group.members.has(id)) {
    if (!isAllowed(call.world, id, 'ChatInvite', call.userId)) throw forbidden('USER_PRIVACY_RESTRICTED');
    addMember(call, group, id);
  }
  // Relies on addMember having stored a row under this id.
  return group.members.get(id)!;
}
