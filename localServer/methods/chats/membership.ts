/*
 * Deletes groups, shows and redeems invite links, and lets people join and leave. inviteBy turns
 * the text of a link into a group and an invite that can still be used, and throws otherwise.
 * removeMember is the common way out, for one person leaving as well as for dissolve, which
 * empties a whole group. It does not announce the change itself, so LeaveChannel and dissolve call
 * groupChanged after it.
 */
import { dropFromGroupCall } from '../../calls/groupCall';
import { Api } from '../../schema';
import { groupView, photoView } from '../../views/peerViews';
import { currentBan } from '../../views/rights';
import { userKey } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import type { GroupRow, InviteRow } from '../../world/types';
import { badRequest, forbidden } from '../failure';
import { channelOf, chatOf } from '../inputs';
import { tellRequests } from '../inviteLinks';
import { deleteCopies } from '../messages/moderation';
import type { Call, On } from '../registry';
import { addMember, groupChanged } from './groups';
import { hashOfLink, linkOf } from './groupViews';

/** Joining and leaving groups, also by a link, and deleting them. */
export function addMembershipMethods(on: On): void {
  on(Api.messages.DeleteChat, ({ chatId }, call) => {
    const group = chatOf(call, chatId);
    const { world, userId } = call;
    if (group.creatorId !== userId) throw forbidden('CHAT_ADMIN_REQUIRED');
    dissolve(call, group);
    const box = userKey(userId);
    // The ids are read after dissolve, so that its last message is covered if it is in the owner's
    // box. Only this box is named, so the copies of other members stay.
    deleteCopies(call, world.messagesAt(box, world.histories.idsOf(box, group.key)), () => [box]);
    // removeMember closes dialogs for channels only, so the owner's dialog with a basic group has
    // to be closed here.
    world.closeDialog(userId, group.key);
    return true;
  });

  on(Api.channels.DeleteChannel, ({ channel }, call) => {
    const group = channelOf(call, channel);
    if (group.creatorId !== call.userId) throw forbidden('CHAT_ADMIN_REQUIRED');
    dissolve(call, group);
    return call.news.answer(call.userId);
  });

  on(Api.messages.CheckChatInvite, ({ hash }, call) => {
    const { group, invite } = inviteBy(call, hash);
    const { world, userId } = call;
    // Members get the chat itself, while everybody else gets a preview made of a few of its
    // fields.
    if (group.members.has(userId)) return new Api.ChatInviteAlready({ chat: groupView(world, userId, group) });
    return new Api.ChatInvite({
      broadcast: group.isBroadcast,
      megagroup: group.isChannel && !group.isBroadcast,
      requestNeeded: invite.needsRequest,
      title: group.title,
      about: group.about || undefined,
      photo: photoView(world, group.photoIds[0]) ?? new Api.PhotoEmpty({ id: 0n }),
      participantsCount: group.members.size,
    });
  });

  on(Api.messages.ImportChatInvite, ({ hash }, call) => {
    const { world, news, userId } = call;
    const { group, invite } = inviteBy(call, hash);
    // This comes before the check for requests, so that a member never ends up among the people
    // waiting to be let in.
    if (group.members.has(userId)) throw badRequest('USER_ALREADY_PARTICIPANT');
    if (invite.needsRequest) {
      // The link is kept with the request. Asking does not use up the invite, because invite.users
      // is filled only when somebody joins directly.
      askToJoin(call, group, linkOf(invite));
      throw badRequest('INVITE_REQUEST_SENT');
    }
    // This entry is what counts towards the usage limit in inviteBy. As the map is keyed by user,
    // somebody who leaves and joins again by the same link counts once.
    invite.users.set(userId, world.now());
    addMember(call, group, userId, { inviterId: invite.adminId });
    groupChanged(call, group);
    if (!group.isBroadcast) {
      serviceMessage(call, group.key, new Api.MessageActionChatJoinedByLink({ inviterId: invite.adminId }));
    }
    return news.answer(userId);
  });

  on(Api.channels.JoinChannel, ({ channel }, call) => {
    const group = channelOf(call, channel);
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
    // False means that there was no membership to end, and the request fails before anything is
    // announced.
    if (!removeMember(call, group, call.userId)) throw badRequest('USER_NOT_PARTICIPANT');
    groupChanged(call, group, [call.userId]);
    return call.news.answer(call.userId);
  });
}

/** Returns false if the user was no member. Former members of a basic group keep its messages. */
export function removeMember(call: Call, group: GroupRow, userId: bigint): boolean {
  // People who are no members can be in the voice chat, too.
  dropFromGroupCall(call, group, userId);
  if (!group.members.delete(userId)) return false;
  if (group.isChannel) call.world.closeDialog(userId, group.key);
  return true;
}

/** Members of a basic group learn from a last message that somebody has left. So does whoever leaves. */
export function leave(call: Call, group: GroupRow): void {
  const { userId } = call;
  // The message has to be posted before removeMember runs, while the user still belongs to the
  // group.
  if (!group.isChannel) serviceMessage(call, group.key, new Api.MessageActionChatDeleteUser({ userId }));
  removeMember(call, group, userId);
}

/**
 * Empties a group for good: each member, the owner included, is banned from viewing it and then
 * removed. The row itself stays in world.groups with no members, invites or usernames.
 */
function dissolve(call: Call, group: GroupRow): void {
  const { world } = call;
  // The ids are copied first because the loop empties group.members, and groupChanged needs them
  // afterwards to know who was there.
  const members = [...group.members.keys()];
  // The other members keep the messages of a basic group. This last message tells them that the owner has left.
  if (!group.isChannel) serviceMessage(call, group.key, new Api.MessageActionChatDeleteUser({ userId: call.userId }));
  for (const userId of members) {
    group.bans.set(userKey(userId), {
      peer: userKey(userId),
      by: call.userId,
      date: world.now(),
      rights: new Api.ChatBannedRights({ viewMessages: true, untilDate: 0 }),
      hasLeft: true,
    });
    removeMember(call, group, userId);
  }
  // Nobody can join any longer, and other chats can take the usernames.
  group.invites = [];
  group.usernames = [];
  groupChanged(call, group, members);
}

/**
 * Searches all groups for the invite with this hash and checks whether the caller may use it now.
 * CheckChatInvite and ImportChatInvite both rely on it, so a link that shows a preview is judged
 * by the same rules when it is redeemed.
 */
function inviteBy({ world, userId }: Call, text: string): { group: GroupRow; invite: InviteRow } {
  const hash = hashOfLink(text);
  for (const group of world.groups.values()) {
    const invite = group.invites.find((one) => one.hash === hash);
    if (!invite) continue;
    // Without an expireDate the invite never runs out. The comparison is strict, so it still works
    // in the very second of that date.
    const isOver = invite.expireDate && invite.expireDate < world.now();
    // With a usageLimit of 5, the invite works while 4 people have used it and is full once there
    // are 5. A missing limit or one of 0 means no limit.
    const isFull = invite.usageLimit && invite.users.size >= invite.usageLimit;
    const isShutOut = currentBan(group, userId, world.now())?.rights.viewMessages;
    // A revoked, expired or full invite and a ban of the caller all give the same error. Only an
    // unknown hash gives a different one.
    if (invite.isRevoked || isOver || isFull || isShutOut) throw badRequest('INVITE_HASH_EXPIRED');
    return { group, invite };
  }
  throw badRequest('INVITE_HASH_INVALID');
}

/**
 * The link stays undefined for somebody who asks through JoinChannel and not through an invite.
 */
function askToJoin(call: Call, group: GroupRow, link?: string): void {
  group.requests.set(call.userId, { date: call.world.now(), link });
  tellRequests(call, group);
  // The request to join ends in an error, which keeps its changes from being published. So they are published here.
  call.server.publish(call.news);
}
