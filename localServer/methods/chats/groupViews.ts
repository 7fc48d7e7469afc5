/*
 * Turns stored rows of groups, members, bans and invites into the API objects that clients
 * receive. The views depend on who asks: `fullGroup` shows requests and the invite link only to
 * the owner and admins, and member views reveal bans only to those who may ban. Links are text
 * made from an invite's hash, and `linkOf` and `hashOfLink` convert between the two.
 */
import { Api } from '../../schema';
import { groupView, isOnline, photoView, withPeers } from '../../views/peerViews';
import { currentBan, hasAdminRight, ownerRights } from '../../views/rights';
import { toPeer } from '../../world/peers';
import type { BanRow, GroupRow, InviteRow, MemberRow } from '../../world/types';
import { nextWritingDate } from '../messages/writingRights';
import type { Call } from '../registry';
import { STATISTICS_DC } from '../statistics';

/**
 * Must end in '/' or '+', because `hashOfLink` finds the hash after the last of these characters.
 */
const LINK_START = 'https://vx.example/+';

export function listGroups({ world, userId }: Call, groups: GroupRow[]): Api.messages.Chats {
  return new Api.messages.Chats({ chats: groups.map((group) => groupView(world, userId, group)) });
}

export function fullGroup(call: Call, group: GroupRow): Api.messages.ChatFull {
  const { world, userId } = call;
  const member = group.members.get(userId);
  // The creator is tested separately because that member row may hold no admin rights.
  const isOwnerOrAdmin = group.creatorId === userId || Boolean(member?.adminRights);
  // Admins see their own permanent link, not one that belongs to another admin. Revoked links
  // don't count.
  const invite = isOwnerOrAdmin
    ? group.invites.find(({ isPermanent, isRevoked, adminId }) => isPermanent && !isRevoked && adminId === userId)
    : undefined;
  const requesters = [...group.requests.keys()];
  const groupCall = group.callId === undefined ? undefined : call.server.groupCalls.get(group.callId);
  // The fields that channels and basic groups have in common. With five requests waiting, an admin
  // gets a count of 5 and the first three user ids. With none, both fields are left out.
  const shared = {
    id: group.id,
    about: group.about,
    exportedInvite: invite && inviteView(group, invite),
    call: groupCall && groupCallInput(groupCall),
    availableReactions: group.reactions,
    requestsPending: isOwnerOrAdmin && requesters.length ? requesters.length : undefined,
    recentRequesters: isOwnerOrAdmin && requesters.length ? requesters.slice(0, 3) : undefined,
    translationsDisabled: world.account(userId).untranslated.has(group.key),
  };
  const photo = photoView(world, group.photoIds[0]);
  const botIds = [...group.members.keys()].filter((id) => world.user(id)?.isBot);
  const botInfo = botIds.flatMap((id) => world.user(id)?.botInfo ?? []);

  // A channel without a photo gets an explicit `PhotoEmpty`, while a basic group leaves the field
  // undefined. Statistics need at least four members. In a basic group, people who are not members
  // get `ChatParticipantsForbidden` instead of the list.
  const fullChat = group.isChannel
    ? new Api.ChannelFull({
        ...shared,
        canViewParticipants: isOwnerOrAdmin || (!group.isBroadcast && !group.hidesMembers),
        canViewStats: isOwnerOrAdmin && group.members.size > 3,
        hiddenPrehistory: group.hidesPrehistory,
        participantsHidden: group.hidesMembers,
        viewForumAsMessages: world.dialog(userId, group.key)?.showsForumAsMessages,
        pts: world.box(group.key).pts,
        participantsCount: group.members.size,
        onlineCount: [...group.members.keys()].filter((id) => isOnline(world.user(id))).length,
        chatPhoto: photo ?? new Api.PhotoEmpty({ id: 0n }),
        botInfo,
        migratedFromChatId: group.migratedFrom?.chatId,
        migratedFromMaxId: group.migratedFrom?.maxId,
        linkedChatId: group.linkedId,
        slowmodeSeconds: group.slowModeSeconds,
        slowmodeNextSendDate: nextWritingDate(world, group, userId),
        statsDc: isOwnerOrAdmin ? STATISTICS_DC : undefined,
        defaultSendAs: sendAsOf(call, group),
      })
    : new Api.ChatFull({
        ...shared,
        participants: member
          ? new Api.ChatParticipants({
              chatId: group.id,
              participants: [...group.members.values()].map((one) => chatMemberView(group, one)),
            })
          : new Api.ChatParticipantsForbidden({ chatId: group.id }),
        chatPhoto: photo,
        botInfo: botInfo.length ? botInfo : undefined,
      });
  // The group's own key is passed along with the view, since the answer must also describe the
  // group itself.
  return new Api.messages.ChatFull({ fullChat, ...withPeers(world, userId, fullChat, [group.key]) });
}

function sendAsOf({ world, userId }: Call, { key }: GroupRow): Api.TypePeer | undefined {
  const sendAs = world.dialog(userId, key)?.sendAs;
  return sendAs && toPeer(sendAs);
}

/**
 * The creator is tested first, so stored admin rights can't turn the owner into an ordinary admin.
 * A member without a recorded inviter counts as invited by the creator.
 */
export function chatMemberView({ creatorId }: GroupRow, member: MemberRow): Api.TypeChatParticipant {
  const { userId, date, inviterId = creatorId } = member;
  if (userId === creatorId) return new Api.ChatParticipantCreator({ userId });
  if (member.adminRights) return new Api.ChatParticipantAdmin({ userId, inviterId, date });
  return new Api.ChatParticipant({ userId, inviterId, date });
}

/**
 * The order of the cases decides the result: a visible ban, then creator, admin, the caller, and
 * finally everybody else. A caller who is an admin is therefore shown as an admin, not as
 * `ChannelParticipantSelf`.
 */
export function channelMemberView(call: Call, group: GroupRow, member: MemberRow): Api.TypeChannelParticipant {
  const ban = currentBan(group, member.userId, call.world.now());
  // Only admins who can restrict members see the restrictions of others.
  if (ban && hasAdminRight(group, call.userId, 'banUsers')) return bannedView(ban);
  const { userId, date, inviterId = group.creatorId, adminRights, promotedBy = group.creatorId, rank } = member;
  // The owner is shown with the result of `ownerRights`, whatever rights the member row holds.
  if (userId === group.creatorId)
    return new Api.ChannelParticipantCreator({ userId, adminRights: ownerRights(), rank });
  if (adminRights) return new Api.ChannelParticipantAdmin({ userId, inviterId, promotedBy, date, adminRights, rank });
  if (userId === call.userId) return new Api.ChannelParticipantSelf({ userId, inviterId, date });
  return new Api.ChannelParticipant({ userId, date });
}

/**
 * Needs only the ban's row, so it also works for somebody who has no member row.
 */
export function bannedView({ peer, by, date, rights, hasLeft }: BanRow): Api.ChannelParticipantBanned {
  return new Api.ChannelParticipantBanned({
    left: hasLeft,
    peer: toPeer(peer),
    kickedBy: by,
    date,
    bannedRights: rights,
  });
}

/**
 * Requests are matched to the invite by the whole link text, so `linkOf` must keep giving the same
 * text for the same hash. Counts of zero are left out.
 */
export function inviteView({ requests }: GroupRow, invite: InviteRow): Api.ChatInviteExported {
  const link = linkOf(invite);
  const waiting = [...requests.values()].filter((request) => request.link === link);
  return new Api.ChatInviteExported({
    revoked: invite.isRevoked,
    permanent: invite.isPermanent,
    requestNeeded: invite.needsRequest,
    link,
    adminId: invite.adminId,
    date: invite.date,
    expireDate: invite.expireDate,
    usageLimit: invite.usageLimit,
    usage: invite.users.size || undefined,
    requested: waiting.length || undefined,
    title: invite.title,
  });
}

export function linkOf({ hash }: InviteRow): string {
  return LINK_START + hash;
}

/**
 * In '/+abc' the last separator is at index 1, so the slice from 2 gives 'abc'. Text with neither
 * character is returned whole, because -1 + 1 is 0, so a bare hash works too.
 */
export function hashOfLink(link: string): string {
  return link.slice(Math.max(link.lastIndexOf('/'), link.lastIndexOf('+')) + 1);
}

export function groupCallInput({ id, accessHash }: { id: bigint; accessHash: bigint }): Api.InputGroupCall {
  return new Api.InputGroupCall({ id, accessHash });
}
