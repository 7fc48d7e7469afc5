import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { hasAdminRight } from '../../views/rights';
import { idOf, toPeer, userKey } from '../../world/peers';
import type { GroupRow } from '../../world/types';
import { channelMemberView } from '../chats/groupViews';
import { badRequest } from '../failure';
import { channelOf } from '../inputs';
import type { Call, On } from '../registry';

/** Who is in a group, and who has been shut out. */
export function addMemberListMethods(on: On): void {
  on(Api.channels.GetParticipants, ({ channel, filter, offset, limit }, call) => {
    const group = channelOf(call, channel);
    if (filter instanceof Api.ChannelParticipantsKicked) return listBanned(call, group, filter.q, offset, limit);
    const mayList = !group.isBroadcast || hasAdminRight(group, call.userId, 'changeInfo');
    if (!mayList && !(filter instanceof Api.ChannelParticipantsAdmins)) throw badRequest('CHAT_ADMIN_REQUIRED');

    const isWanted = (member: { userId: bigint; adminRights?: unknown }) =>
      !(filter instanceof Api.ChannelParticipantsAdmins) || member.adminRights || member.userId === group.creatorId;
    const found = [...group.members.values()].filter(isWanted);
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
  const found = [...group.bans.values()].filter(({ peer }) => {
    const user = world.user(idOf(peer));
    return !query || `${user?.firstName} ${user?.lastName}`.toLowerCase().includes(query.toLowerCase());
  });
  const participants = found.slice(offset, offset + limit).map(
    ({ peer, by, date, rights, hasLeft }) =>
      new Api.ChannelParticipantBanned({
        left: hasLeft,
        peer: toPeer(peer),
        kickedBy: by,
        date,
        bannedRights: rights,
      }),
  );
  return new Api.channels.ChannelParticipants({
    count: found.length,
    participants,
    ...withPeers(world, userId, participants, participants.length ? [userKey(userId)] : []),
  });
}
