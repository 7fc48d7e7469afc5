/*
 * Answers requests for the participants of a channel with one page of them, the full count and the
 * peers that the page refers to. Banned people come from the group's bans through listBanned,
 * everybody else from its members. The count is taken before the page is cut, so that clients know
 * how far they can scroll.
 */
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { currentBan, hasAdminRight, isAdmin } from '../../views/rights';
import { idOf, userKey } from '../../world/peers';
import type { GroupRow } from '../../world/types';
import { bannedView, channelMemberView } from '../chats/groupViews';
import { badRequest } from '../failure';
import { channelOf } from '../inputs';
import type { Call, On } from '../registry';

/** The lists of members, admins, and restricted or banned people. */
export function addMemberListMethods(on: On): void {
  on(Api.channels.GetParticipants, ({ channel, filter, offset, limit }, call) => {
    const group = channelOf(call, channel);
    // Leaves before the checks below, because listBanned asks for a right of its own.
    if (filter instanceof Api.ChannelParticipantsKicked) return listBanned(call, group, filter.q, offset, limit);
    const mayList = !(group.isBroadcast || group.hidesMembers) || isAdmin(group, call.userId);
    // The list of admins stays open to callers who may not see the members.
    if (!mayList && !(filter instanceof Api.ChannelParticipantsAdmins)) throw badRequest('CHAT_ADMIN_REQUIRED');

    // The creator counts as an admin even without a set of admin rights.
    const isWanted = (member: { userId: bigint; adminRights?: unknown }) =>
      !(filter instanceof Api.ChannelParticipantsAdmins) || member.adminRights || member.userId === group.creatorId;
    const found = [...group.members.values()].filter(isWanted);
    // An offset of 50 with a limit of 20 gives the entries 50 to 69, and an offset past the end
    // gives an empty page.
    const participants = found.slice(offset, offset + limit).map((member) => channelMemberView(call, group, member));
    return new Api.channels.ChannelParticipants({
      count: found.length,
      participants,
      ...withPeers(call.world, call.userId, participants),
    });
  });
}

function listBanned(call: Call, group: GroupRow, query: string, offset: number, limit: number) {
  const { world, userId } = call;
  if (!hasAdminRight(group, userId, 'banUsers')) throw badRequest('CHAT_ADMIN_REQUIRED');
  // People who are only restricted are still members, so this list has only those who were banned.
  const found = [...group.bans.values()].filter(({ peer }) => {
    if (!currentBan(group, idOf(peer), world.now())?.rights.viewMessages) return false;
    const user = world.user(idOf(peer));
    // The query is matched against both names joined by a space, so "ann l" finds Ann Lee.
    return !query || `${user?.firstName} ${user?.lastName}`.toLowerCase().includes(query.toLowerCase());
  });
  // map also passes the index and the array, so a second parameter added to bannedView would
  // receive the index here.
  const participants = found.slice(offset, offset + limit).map(bannedView);
  return new Api.channels.ChannelParticipants({
    count: found.length,
    participants,
    ...withPeers(world, userId, participants, participants.length ? [userKey(userId)] : []),
  });
}
