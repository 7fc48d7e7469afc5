/*
 * Answers requests about who belongs to a group or channel: listing, inviting, removing, joining,
 * leaving, promoting and banning. Handlers turn their input into a GroupRow, change its maps of
 * members, bans or requests in place, call groupChanged, and take the answer from call.news at the
 * end. Both ways of inviting meet in invite, which sorts out people whose privacy settings refuse.
 * Asking to join is different: it ends in an error, so askToJoin delivers its news itself before
 * the handler throws.
 */
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { hasAdminRight } from '../../views/rights';
import { idOf, isUser, toPeer, userKey } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import { isAllowed } from '../../world/privacy';
import type { GroupRow, UserRow } from '../../world/types';
import { badRequest, forbidden } from '../failure';
import { channelOf, chatOf, peerOf, userOf } from '../inputs';
import type { Call, On } from '../registry';
import { addMember, groupChanged, requireRight } from './groups';
import { channelMemberView, listGroups } from './groupViews';

/** Who is in a group, who has left it, and what each may do there. */
export function addMemberMethods(on: On): void {
  on(Api.channels.GetParticipants, ({ channel, filter, offset, limit }, call) => {
    const group = channelOf(call, channel);
    if (filter instanceof Api.ChannelParticipantsKicked) return listBanned(call, group, filter.q, offset, limit);
    // The members of a broadcast channel are shown only to those who may change its info. The list
    // of its admins is open to others, too.
    const mayList = !group.isBroadcast || hasAdminRight(group, call.userId, 'changeInfo');
    if (!mayList && !(filter instanceof Api.ChannelParticipantsAdmins)) throw badRequest('CHAT_ADMIN_REQUIRED');

    // The creator counts as an admin even when the member row holds no adminRights.
    const isWanted = (member: { userId: bigint; adminRights?: unknown }) =>
      !(filter instanceof Api.ChannelParticipantsAdmins) || member.adminRights || member.userId === group.creatorId;
    // The filter runs before the cut, so that count covers all matches and the client can page.
    // With 250 matches, offset 200 and limit 100, the answer holds 50 participants and a count of
    // 250.
    const found = [...group.members.values()].filter(isWanted);
    const participants = found.slice(offset, offset + limit).map((member) => channelMemberView(call, group, member));
    return new Api.channels.ChannelParticipants({
      count: found.length,
      participants,
      ...withPeers(call.world, call.userId, participants),
    });
  });

  on(Api.channels.InviteToChannel, ({ channel, users }, call) => {
    const group = channelOf(call, channel);
    requireRight(call, group, 'inviteUsers');
    return invite(
      call,
      group,
      users.map((input) => userOf(call, input)),
    );
  });

  on(Api.messages.AddChatUser, ({ chatId, userId }, call) => {
    const group = chatOf(call, chatId);
    requireRight(call, group, 'inviteUsers');
    const user = userOf(call, userId);
    // Without this check the request would seem to succeed, because invite quietly skips people
    // whom addMember does not add.
    if (group.members.has(user.id)) throw badRequest('USER_ALREADY_PARTICIPANT');
    return invite(call, group, [user]);
  });

  on(Api.messages.DeleteChatUser, ({ chatId, userId }, call) => {
    const group = chatOf(call, chatId);
    const { id } = userOf(call, userId);
    // Leaving needs no right, so the check applies only when the caller removes somebody else.
    if (id !== call.userId && !hasAdminRight(group, call.userId, 'banUsers')) throw forbidden('CHAT_ADMIN_REQUIRED');
    // The message goes out first, so that it still reaches who leaves.
    serviceMessage(call, group.key, new Api.MessageActionChatDeleteUser({ userId: id }));
    group.members.delete(id);
    // The id is passed along because this user is no longer found in group.members.
    groupChanged(call, group, [id]);
    return call.news.answer(call.userId);
  });

  on(Api.channels.JoinChannel, ({ channel }, call) => {
    const group = channelOf(call, channel);
    // The request is stored and the admins are told before the error is thrown. The error is how
    // the client learns that it has to wait.
    if (group.needsJoinRequest) {
      askToJoin(call, group);
      throw badRequest('INVITE_REQUEST_SENT');
    }
    if (!addMember(call, group, call.userId)) throw badRequest('USER_ALREADY_PARTICIPANT');
    groupChanged(call, group);
    return call.news.answer(call.userId);
  });

  on(Api.channels.LeaveChannel, ({ channel }, call) => {
    const group = channelOf(call, channel);
    // Deleting from a Map returns false if the key was absent, so this one call both removes the
    // member and detects somebody who was none.
    if (!group.members.delete(call.userId)) throw badRequest('USER_NOT_PARTICIPANT');
    call.world.closeDialog(call.userId, group.key);
    groupChanged(call, group, [call.userId]);
    return call.news.answer(call.userId);
  });

  on(Api.channels.EditAdmin, ({ channel, userId, adminRights, rank }, call) => {
    const group = channelOf(call, channel);
    if (!hasAdminRight(group, call.userId, 'addAdmins')) throw forbidden('RIGHT_FORBIDDEN');
    const { id } = userOf(call, userId);
    const member = group.members.get(id);
    if (!member) throw badRequest('USER_NOT_PARTICIPANT');
    // The flag "other" does not count as a right. Rights of { changeInfo: true, other: true } make
    // an admin, while { other: true } alone takes the admin status away, and promotedBy with it.
    const hasRights = Object.entries(adminRights).some(([name, value]) => value === true && name !== 'other');
    member.adminRights = hasRights ? adminRights : undefined;
    member.promotedBy = hasRights ? call.userId : undefined;
    // The rank is stored apart from the rights, so a member without any admin rights can keep one.
    // An empty rank is stored as undefined.
    member.rank = rank || undefined;
    groupChanged(call, group);
    return call.news.answer(call.userId);
  });

  on(Api.channels.EditBanned, ({ channel, participant, bannedRights }, call) => {
    const group = channelOf(call, channel);
    if (!hasAdminRight(group, call.userId, 'banUsers')) throw forbidden('CHAT_ADMIN_REQUIRED');
    const peer = peerOf(call, participant);
    const id = idOf(peer);
    // The creator can never be restricted, not even by an admin who may ban others.
    if (id === group.creatorId) throw badRequest('USER_ADMIN_INVALID');
    // One flag set to true is enough for a restriction. If none is true, the request lifts the
    // existing one.
    const isRestricted = Object.values(bannedRights).includes(true);
    if (isRestricted) {
      // The new entry replaces an earlier one for the same peer, so rights do not add up over
      // several requests: each request has to carry the full set.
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
    // Only the loss of viewMessages removes somebody from the group; with milder restrictions they
    // stay a member. The dialog is closed only if there was a member to delete.
    if (bannedRights.viewMessages && group.members.delete(id)) call.world.closeDialog(id, group.key);
    // The banned peer need not be a user, and only a user's id may be passed on here.
    groupChanged(call, group, isUser(peer) ? [id] : []);
    return call.news.answer(call.userId);
  });

  on(Api.messages.GetCommonChats, ({ userId, limit }, call) => {
    const { id } = userOf(call, userId);
    // A limit of 0 becomes undefined, with which slice returns the whole list instead of nothing.
    return listGroups(call, commonGroups(call, id).slice(0, limit || undefined));
  });
}

/**
 * Finds the groups that both users are members of, leaving out broadcast channels. Asking about
 * oneself gives an empty list, as otherwise all of the caller's own groups would count as common.
 */
export function commonGroups({ world, userId }: Call, otherId: bigint): GroupRow[] {
  if (otherId === userId) return [];
  return [...world.groups.values()].filter(
    ({ members, isBroadcast }) => !isBroadcast && members.has(userId) && members.has(otherId),
  );
}

export function askToJoin(call: Call, group: GroupRow, link?: string): void {
  // Requests are keyed by user, so asking again replaces the date and link and does not count
  // twice. The entry must be stored before tellRequests runs, which reads the number of requests
  // from this map.
  group.requests.set(call.userId, { date: call.world.now(), link });
  tellRequests(call, group);
  // The admins must hear of it although the caller's answer is a refusal.
  call.news.deliver(call.server.deliver);
}

/** Only those who may let somebody in hear that somebody waits. */
export function tellRequests({ world, news }: Call, group: GroupRow): void {
  // At most three ids are sent, while requestsPending counts everybody: with 5 people waiting, the
  // update carries 3 ids and the number 5.
  const recentRequesters = [...group.requests.keys()].slice(0, 3);
  const update = new Api.UpdatePendingJoinRequests({
    peer: toPeer(group.key),
    requestsPending: group.requests.size,
    recentRequesters,
  });
  const admins = [...group.members.keys()].filter((id) => hasAdminRight(group, id, 'inviteUsers'));
  news.tellAll(admins, update);
  world.groups.changed(group.key);
}

/**
 * Adds those users whose privacy settings let the caller invite them. If some refuse, the others
 * still join and the answer carries one update for each refusal; only if all refuse does the
 * request fail.
 */
function invite(call: Call, group: GroupRow, users: UserRow[]): Api.Updates {
  const { world, news, userId } = call;
  const refused = users.filter(({ id }) => !isAllowed(world, id, 'ChatInvite', userId));
  // The second condition lets an empty list pass, since 0 refused of 0 users would otherwise look
  // like a refusal by all.
  if (refused.length === users.length && users.length) throw forbidden('USER_PRIVACY_RESTRICTED');
  // The filter does the adding as well. The refusal has to be tested first, so that addMember
  // never runs for somebody who refused. Of 3 users, with one refusing and one already a member,
  // added holds a single id.
  const added = users.filter((user) => !refused.includes(user) && addMember(call, group, user.id)).map(({ id }) => id);
  // If nobody new came in, no change is announced and no message is posted.
  if (added.length) {
    groupChanged(call, group);
    if (!group.isBroadcast) serviceMessage(call, group.key, new Api.MessageActionChatAddUser({ users: added }));
  }
  return news.answer(userId, ...refused.map(({ id }) => new Api.UpdateGroupInvitePrivacyForbidden({ userId: id })));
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
