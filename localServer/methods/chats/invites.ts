/*
 * Handles invite links and requests to join. Links are kept in each group's `invites`, and waiting
 * users in its `requests`, where each request remembers the link it came through. Somebody who
 * joins has only a hash, so `inviteBy` searches the groups and turns away links that have ended.
 * Those who manage links name the group as well, and `inviteOf` finds even ended links there.
 * Approved and refused requests both go through `decide`.
 */
import { Api } from '../../schema';
import { groupView, photoView, withPeers } from '../../views/peerViews';
import { hasAdminRight } from '../../views/rights';
import { serviceMessage } from '../../world/posting';
import type { GroupRow, InviteRow } from '../../world/types';
import { badRequest, forbidden } from '../failure';
import { groupOf, userOf } from '../inputs';
import type { Call, On } from '../registry';
import { addMember, groupChanged, requireRight } from './groups';
import { hashOfLink, inviteView, linkOf } from './groupViews';
import { askToJoin, tellRequests } from './members';

/** Links into groups and channels, and those who wait to be let in. */
export function addInviteMethods(on: On): void {
  on(Api.messages.CheckChatInvite, ({ hash }, call) => {
    const { group, invite } = inviteBy(call, hash);
    const { world, userId } = call;
    // Members get the group itself, while others get a preview that doesn't make them join.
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
    // Tested before `needsRequest`, so that a member never files a request for a group they are
    // already in.
    if (group.members.has(userId)) throw badRequest('USER_ALREADY_PARTICIPANT');
    if (invite.needsRequest) {
      // The throw that follows ends the call here: the caller is not yet a member, and the link's
      // use is not counted.
      askToJoin(call, group, linkOf(invite));
      throw badRequest('INVITE_REQUEST_SENT');
    }
    // `inviteBy` compares the size of this map with the usage limit. It is keyed by user, so
    // somebody who leaves and returns by the same link counts once.
    invite.users.set(userId, world.now());
    // Without the explicit inviter, `addMember` would record the joining user as their own
    // inviter.
    addMember(call, group, userId, { inviterId: invite.adminId });
    groupChanged(call, group);
    if (!group.isBroadcast) {
      serviceMessage(call, group.key, new Api.MessageActionChatJoinedByLink({ inviterId: invite.adminId }));
    }
    return news.answer(userId);
  });

  on(Api.messages.ExportChatInvite, ({ peer, requestNeeded, expireDate, usageLimit, title }, call) => {
    const group = groupOf(call, peer);
    requireRight(call, group, 'inviteUsers');
    // It isn't marked permanent, so `fullGroup` doesn't present it as the admin's main link, and
    // revoking it creates no replacement.
    const invite: InviteRow = {
      hash: call.world.randomText(12),
      adminId: call.userId,
      date: call.world.now(),
      title,
      expireDate,
      usageLimit,
      needsRequest: requestNeeded || undefined,
      users: new Map(),
    };
    group.invites.push(invite);
    call.world.groups.changed(group.key);
    return inviteView(invite);
  });

  on(
    Api.messages.EditExportedChatInvite,
    ({ peer, link, revoked, expireDate, usageLimit, requestNeeded, title }, call) => {
      const group = groupOf(call, peer);
      const invite = inviteOf(group, link);
      call.world.groups.changed(group.key);
      // Revoking ignores the other fields of the request. A permanent link is replaced at once by
      // a new one for the same admin, who need not be the caller.
      if (revoked) {
        invite.isRevoked = true;
        if (!invite.isPermanent) return answerInvite(call, invite);
        const next: InviteRow = {
          hash: call.world.randomText(12),
          adminId: invite.adminId,
          date: call.world.now(),
          isPermanent: true,
          users: new Map(),
        };
        group.invites.push(next);
        const views = { invite: inviteView(invite), newInvite: inviteView(next) };
        return new Api.messages.ExportedChatInviteReplaced({
          ...views,
          users: withPeers(call.world, call.userId, views).users,
        });
      }
      // An undefined field leaves the old value alone, while 0 removes the limit. A `usageLimit`
      // of 0 is stored as undefined, which `inviteBy` reads as unlimited.
      if (expireDate !== undefined) invite.expireDate = expireDate || undefined;
      if (usageLimit !== undefined) invite.usageLimit = usageLimit || undefined;
      if (requestNeeded !== undefined) invite.needsRequest = requestNeeded;
      if (title !== undefined) invite.title = title;
      return answerInvite(call, invite);
    },
  );

  on(Api.messages.DeleteExportedChatInvite, ({ peer, link }, call) => {
    const group = groupOf(call, peer);
    const invite = inviteOf(group, link);
    // A deleted link is later reported as invalid, whereas a revoked one stays in the list and is
    // reported as expired. Members who joined through it remain.
    group.invites = group.invites.filter((one) => one !== invite);
    call.world.groups.changed(group.key);
    return true;
  });

  on(Api.messages.DeleteRevokedExportedChatInvites, ({ peer, adminId }, call) => {
    const group = groupOf(call, peer);
    const { id } = userOf(call, adminId);
    // Keeps a link if it is still in force or belongs to another admin.
    group.invites = group.invites.filter((invite) => !invite.isRevoked || invite.adminId !== id);
    call.world.groups.changed(group.key);
    return true;
  });

  on(Api.messages.GetExportedChatInvites, ({ peer, adminId, limit, revoked }, call) => {
    const group = groupOf(call, peer);
    requireRight(call, group, 'inviteUsers');
    const { id } = userOf(call, adminId);
    // Both flags may be undefined, so they are made booleans before they are compared.
    const invites = group.invites
      .filter((invite) => invite.adminId === id && Boolean(invite.isRevoked) === Boolean(revoked))
      .slice(0, limit)
      .map(inviteView);
    return new Api.messages.ExportedChatInvites({ invites, users: withPeers(call.world, call.userId, invites).users });
  });

  on(Api.messages.GetChatInviteImporters, ({ peer, link, requested, limit }, call) => {
    const group = groupOf(call, peer);
    // Waiting users come from the group's requests, optionally for one link. Those who have joined
    // come from the link's own record, so without a link that list is empty.
    const rows: [bigint, number][] = requested
      ? [...group.requests].filter(([, request]) => !link || request.link === link).map(([id, { date }]) => [id, date])
      : [...(link ? inviteOf(group, link).users : new Map<bigint, number>())];
    const importers = rows
      .slice(0, limit)
      .map(([userId, date]) => new Api.ChatInviteImporter({ requested: requested || undefined, userId, date }));
    return new Api.messages.ChatInviteImporters({
      importers,
      users: withPeers(call.world, call.userId, importers).users,
    });
  });

  on(Api.messages.HideChatJoinRequest, ({ peer, userId, approved }, call) => {
    const group = groupOf(call, peer);
    decide(call, group, [userOf(call, userId).id], Boolean(approved));
    return call.news.answer(call.userId);
  });

  on(Api.messages.HideAllChatJoinRequests, ({ peer, link, approved }, call) => {
    const group = groupOf(call, peer);
    // The ids are gathered into an array first, because `decide` deletes entries from the same
    // map.
    const waiting = [...group.requests].filter(([, request]) => !link || request.link === link).map(([id]) => id);
    decide(call, group, waiting, Boolean(approved));
    return call.news.answer(call.userId);
  });
}

function inviteBy({ world }: Call, text: string): { group: GroupRow; invite: InviteRow } {
  const hash = hashOfLink(text);
  for (const group of world.groups.values()) {
    const invite = group.invites.find((one) => one.hash === hash);
    if (!invite) continue;
    // A link still works in the very second it expires, and a missing or zero date never ends it.
    // With a limit of 2, the third user is refused.
    const isOver = invite.expireDate && invite.expireDate < world.now();
    const isFull = invite.usageLimit && invite.users.size >= invite.usageLimit;
    if (invite.isRevoked || isOver || isFull) throw badRequest('INVITE_HASH_EXPIRED');
    return { group, invite };
  }
  throw badRequest('INVITE_HASH_INVALID');
}

/**
 * Accepts a full link or a bare hash, and doesn't test whether the link has expired or is used up.
 */
function inviteOf(group: GroupRow, link: string): InviteRow {
  const invite = group.invites.find(({ hash }) => hash === hashOfLink(link));
  if (!invite) throw badRequest('INVITE_HASH_INVALID');
  return invite;
}

function answerInvite(call: Call, row: InviteRow): Api.messages.ExportedChatInvite {
  const invite = inviteView(row);
  return new Api.messages.ExportedChatInvite({ invite, users: withPeers(call.world, call.userId, invite).users });
}

function decide(call: Call, group: GroupRow, userIds: bigint[], isApproved: boolean): void {
  const { world, news } = call;
  // Checked before the loop, so a refused caller changes nothing.
  if (!hasAdminRight(group, call.userId, 'inviteUsers')) throw forbidden('CHAT_ADMIN_REQUIRED');
  for (const userId of userIds) {
    // Refusing a request needs no more than this. The user isn't banned and may ask again.
    group.requests.delete(userId);
    if (!isApproved) continue;
    addMember(call, group, userId);
    // The caller here is the admin, so the message is posted with the new member's id in place of
    // the caller's.
    if (!group.isBroadcast)
      serviceMessage({ world, news, userId }, group.key, new Api.MessageActionChatJoinedByRequest());
  }
  // Called once after the loop, so approving many requests sends the members one update rather
  // than one for each.
  groupChanged(call, group);
  tellRequests(call, group);
}
