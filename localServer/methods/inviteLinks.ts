/*
 * Manages invite links and join requests of groups and channels. Links are rows in
 * `group.invites`, each with its admin and a map of the people who came through it, and waiting
 * people are kept in `group.requests` under their user id. Handlers resolve the group, find the
 * link by its hash, change these collections and report the group as changed. Accepting or
 * declining, for one person or many, goes through `decide`, which moves people from the requests
 * into the group and then lets `tellRequests` send admins the new number.
 */
import { Api } from '../schema';
import { withPeers } from '../views/peerViews';
import { hasAdminRight } from '../views/rights';
import { toPeer } from '../world/peers';
import { serviceMessage } from '../world/posting';
import type { GroupRow, InviteRow } from '../world/types';
import { addMember, groupChanged, requireRight } from './chats/groups';
import { hashOfLink, inviteView, linkOf } from './chats/groupViews';
import { badRequest, forbidden } from './failure';
import { groupOf, userOf } from './inputs';
import type { Call, On } from './registry';

const MOST_USES = 99_999;
/** The number of people on a page if the client asks for no number. */
const PAGE_SIZE = 100;

/** Links that invite people into groups and channels, and requests to join. */
export function addInviteLinkMethods(on: On): void {
  on(Api.messages.ExportChatInvite, ({ peer, requestNeeded, expireDate, usageLimit, title }, call) => {
    const group = groupOf(call, peer);
    requireRight(call, group, 'inviteUsers');
    checkLimits(call, expireDate, usageLimit);
    // A link becomes the admin's permanent one only if the request sets nothing and the admin has
    // no unrevoked permanent link. A second plain request therefore gives an ordinary link. An
    // expiry date or usage limit of 0 counts as not set.
    const hasSettings = requestNeeded || expireDate || usageLimit || title;
    const hasMain = group.invites.some((one) => one.adminId === call.userId && one.isPermanent && !one.isRevoked);
    const invite: InviteRow = {
      hash: call.world.randomText(12),
      adminId: call.userId,
      date: call.world.now(),
      title,
      expireDate: expireDate || undefined,
      usageLimit: usageLimit || undefined,
      needsRequest: requestNeeded || undefined,
      isPermanent: (!hasSettings && !hasMain) || undefined,
      users: new Map(),
    };
    group.invites.push(invite);
    call.world.groups.changed(group.key);
    return inviteView(group, invite);
  });

  on(
    Api.messages.EditExportedChatInvite,
    ({ peer, link, revoked, expireDate, usageLimit, requestNeeded, title }, call) => {
      const group = groupOf(call, peer);
      requireRight(call, group, 'inviteUsers');
      const invite = inviteOf(group, link);
      // Admins may edit their own links, and the creator of the group may edit everybody's.
      if (invite.adminId !== call.userId && group.creatorId !== call.userId) throw forbidden('CHAT_ADMIN_REQUIRED');
      // A permanent link can only be revoked. Its date, limit and title stay as they are.
      if (invite.isPermanent && !revoked) throw badRequest('CHAT_INVITE_PERMANENT');
      if (!revoked) checkLimits(call, expireDate, usageLimit);
      call.world.groups.changed(group.key);
      if (revoked) {
        // A revoked link stays in the list, so it can still be shown among the revoked ones until
        // it's deleted.
        invite.isRevoked = true;
        if (!invite.isPermanent) return answerInvite(call, group, invite);
        // Revoking a permanent link creates its successor at once. It belongs to the admin of the
        // old link, not to the caller, so an admin whose link the creator revokes still has one.
        const next: InviteRow = {
          hash: call.world.randomText(12),
          adminId: invite.adminId,
          date: call.world.now(),
          isPermanent: true,
          users: new Map(),
        };
        group.invites.push(next);
        const views = { invite: inviteView(group, invite), newInvite: inviteView(group, next) };
        return new Api.messages.ExportedChatInviteReplaced({
          ...views,
          users: withPeers(call.world, call.userId, views).users,
        });
      }
      // A missing value leaves the setting alone, 0 removes it, and another number replaces it.
      if (expireDate !== undefined) invite.expireDate = expireDate || undefined;
      if (usageLimit !== undefined) invite.usageLimit = usageLimit || undefined;
      if (requestNeeded !== undefined) invite.needsRequest = requestNeeded;
      if (title !== undefined) invite.title = title;
      return answerInvite(call, group, invite);
    },
  );

  on(Api.messages.DeleteExportedChatInvite, ({ peer, link }, call) => {
    const group = groupOf(call, peer);
    requireRight(call, group, 'inviteUsers');
    const invite = inviteOf(group, link);
    // The record of who joined through the link goes with it, but the members stay in the group.
    group.invites = group.invites.filter((one) => one !== invite);
    call.world.groups.changed(group.key);
    return true;
  });

  on(Api.messages.DeleteRevokedExportedChatInvites, ({ peer, adminId }, call) => {
    const group = groupOf(call, peer);
    const { id } = userOf(call, adminId);
    // Keeps links that are still valid and the revoked links of other admins.
    group.invites = group.invites.filter((invite) => !invite.isRevoked || invite.adminId !== id);
    call.world.groups.changed(group.key);
    return true;
  });

  on(Api.messages.GetExportedChatInvites, ({ peer, adminId, limit, revoked }, call) => {
    const group = groupOf(call, peer);
    requireRight(call, group, 'inviteUsers');
    const { id } = userOf(call, adminId);
    // `isRevoked` and `revoked` may each be undefined or false, so both are turned into booleans
    // before they're compared.
    const invites = group.invites
      .filter((invite) => invite.adminId === id && Boolean(invite.isRevoked) === Boolean(revoked))
      .slice(0, limit || PAGE_SIZE)
      .map((invite) => inviteView(group, invite));
    return new Api.messages.ExportedChatInvites({ invites, users: withPeers(call.world, call.userId, invites).users });
  });

  on(Api.messages.GetChatInviteImporters, ({ peer, link, requested, offsetDate, offsetUser, limit }, call) => {
    const group = groupOf(call, peer);
    requireRight(call, group, 'inviteUsers');
    // The rows are pairs of user id and date. They come from the waiting requests, or from the
    // people who used the given link; with neither, the list is empty.
    const rows: [bigint, number][] = requested
      ? [...group.requests].filter(([, request]) => !link || request.link === link).map(([id, { date }]) => [id, date])
      : [...(link ? inviteOf(group, link).users : new Map<bigint, number>())];
    // The last person of the previous page may have been accepted by now, so the next page is found by date and id.
    const offsetId = offsetUser instanceof Api.InputUser ? offsetUser.userId : undefined;
    // Newest first, and the higher id first within the same date. After a page that ended with
    // user 7 at date 50, user 9 at 50 is skipped, while user 5 at 50 and user 8 at 40 follow. The
    // filter must match this order, or people would be lost or repeated between pages.
    const others = rows
      .filter(([id, date]) => offsetId === undefined || date < offsetDate || (date === offsetDate && id < offsetId))
      .sort((a, b) => b[1] - a[1] || Number(b[0] - a[0]));
    const importers = others.slice(0, limit || PAGE_SIZE).map(([userId, date]) => {
      const about = (requested && call.world.user(userId)?.about) || undefined;
      return new Api.ChatInviteImporter({ requested: requested || undefined, userId, date, about });
    });
    return new Api.messages.ChatInviteImporters({
      importers,
      users: withPeers(call.world, call.userId, importers).users,
    });
  });

  on(Api.messages.HideChatJoinRequest, ({ peer, userId, approved }, call) => {
    const group = groupOf(call, peer);
    const { id } = userOf(call, userId);
    if (!group.requests.has(id)) throw badRequest('HIDE_REQUESTER_MISSING');
    decide(call, group, [id], Boolean(approved));
    return call.news.answer(call.userId);
  });

  on(Api.messages.HideAllChatJoinRequests, ({ peer, link, approved }, call) => {
    const group = groupOf(call, peer);
    // The ids are copied into an array before `decide` deletes from the map.
    const waiting = [...group.requests].filter(([, request]) => !link || request.link === link).map(([id]) => id);
    decide(call, group, waiting, Boolean(approved));
    return call.news.answer(call.userId);
  });
}

function inviteOf(group: GroupRow, link: string): InviteRow {
  const invite = group.invites.find(({ hash }) => hash === hashOfLink(link));
  if (!invite) throw badRequest('INVITE_HASH_INVALID');
  return invite;
}

function answerInvite(call: Call, group: GroupRow, row: InviteRow): Api.messages.ExportedChatInvite {
  const invite = inviteView(group, row);
  return new Api.messages.ExportedChatInvite({ invite, users: withPeers(call.world, call.userId, invite).users });
}

function checkLimits({ world }: Call, expireDate = 0, usageLimit = 0): void {
  // The date must lie in the future: at time 1000, 1000 fails and 1001 passes. The defaults of 0
  // pass both checks, so a missing value means no limit. A usage limit of 99,999 is still
  // accepted.
  if (expireDate && expireDate <= world.now()) throw badRequest('EXPIRE_DATE_INVALID');
  if (usageLimit < 0 || usageLimit > MOST_USES) throw badRequest('USAGE_LIMIT_INVALID');
}

function decide(call: Call, group: GroupRow, userIds: bigint[], isApproved: boolean): void {
  const { world, news } = call;
  // Both handlers for join requests rely on this check, as neither makes it itself.
  if (!hasAdminRight(group, call.userId, 'inviteUsers')) throw forbidden('CHAT_ADMIN_REQUIRED');
  for (const userId of userIds) {
    // The link has to be read before the request is deleted, because the request is where it's
    // stored.
    const link = group.requests.get(userId)?.link;
    group.requests.delete(userId);
    if (!isApproved) continue;
    // Counts the person as a user of the link from the time of approval. If no invite matches, for
    // instance because the link was deleted, the person still joins.
    group.invites.find((invite) => linkOf(invite) === link)?.users.set(userId, world.now());
    addMember(call, group, userId);
    // The message is posted in the name of the person who joined, not of the admin who approved.
    // Channels get none.
    if (!group.isBroadcast)
      serviceMessage({ world, news, userId }, group.key, new Api.MessageActionChatJoinedByRequest());
  }
  groupChanged(call, group);
  // Runs after a refusal too, since the number of waiting people has fallen either way.
  tellRequests(call, group);
}

/** Tells admins who can accept requests to join that somebody waits. */
export function tellRequests({ world, news }: Call, group: GroupRow): void {
  // The update carries at most three ids, while `requestsPending` counts everybody who waits.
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
