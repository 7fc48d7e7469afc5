import { Api } from '../../schema';
import { hasAdminRight } from '../../views/rights';
import { idOf, isUser, toPeer } from '../../world/peers';
import { groupChanged } from '../chats/groups';
import { badRequest, forbidden } from '../failure';
import { channelOf, groupOf, peerOf, userOf } from '../inputs';
import type { On } from '../registry';

/** What each may do in a group. */
export function addMemberRightMethods(on: On): void {
  on(Api.messages.EditChatDefaultBannedRights, ({ peer, bannedRights }, call) => {
    const group = groupOf(call, peer);
    if (!hasAdminRight(group, call.userId, 'banUsers')) throw forbidden('CHAT_ADMIN_REQUIRED');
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
    const { id } = userOf(call, userId);
    const member = group.members.get(id);
    if (!member) throw badRequest('USER_NOT_PARTICIPANT');
    const hasRights = Object.entries(adminRights).some(([name, value]) => value === true && name !== 'other');
    member.adminRights = hasRights ? adminRights : undefined;
    member.promotedBy = hasRights ? call.userId : undefined;
    member.rank = rank || undefined;
    groupChanged(call, group);
    return call.news.answer(call.userId);
  });

  on(Api.channels.EditBanned, ({ channel, participant, bannedRights }, call) => {
    const group = channelOf(call, channel);
    if (!hasAdminRight(group, call.userId, 'banUsers')) throw forbidden('CHAT_ADMIN_REQUIRED');
    const peer = peerOf(call, participant);
    const id = idOf(peer);
    if (id === group.creatorId) throw badRequest('USER_ADMIN_INVALID');
    const isRestricted = Object.values(bannedRights).includes(true);
    if (isRestricted) {
      group.bans.set(peer, {
        peer,
        by: call.userId,
        date: call.world.now(),
        rights: bannedRights,
        hasLeft: Boolean(bannedRights.viewMessages),
      });
    } else {
      group.bans.delete(peer);
    }
    if (bannedRights.viewMessages && group.members.delete(id)) call.world.closeDialog(id, group.key);
    groupChanged(call, group, isUser(peer) ? [id] : []);
    return call.news.answer(call.userId);
  });
}
