/*
 * Shares folders by link and lets others join, check and leave them. A link is a `ChatlistRow` in
 * `world.chatlists` under its slug, and it belongs to one owner and one folder id. Joining puts a
 * copy of the folder into the user's own list and notes the slug in `world.joinedChatlists` under
 * user and folder id, which is how a later request recognises the folder. The handlers first find
 * the folder or row through helpers that throw if it's missing, then change the state, call
 * `changed`, and send the folder update.
 */
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { hasAdminRight } from '../../views/rights';
import { idOf, toPeer } from '../../world/peers';
import type { ChatlistRow, FolderRow, GroupRow, PeerKey } from '../../world/types';
import { addMember, groupChanged } from '../chats/groups';
import { leave } from '../chats/membership';
import { badRequest } from '../failure';
import { peerOf, toInputPeer } from '../inputs';
import { limitOf } from '../limits';
import type { Call, On } from '../registry';

/**
 * Rows are found by the bare slug. This start is only added when `inviteView` builds the address
 * for clients.
 */
const LINK_START = 'https://vx.example/addlist/';

/** Folders shared by a link. */
export function addSharedFolderMethods(on: On): void {
  on(Api.chatlists.ExportChatlistInvite, ({ chatlist, title, peers }, call) => {
    const { world, userId } = call;
    const account = world.account(userId);
    const folder = folderOf(call, chatlist);
    // The limit counts links of this one folder. A free account with 2 links gets a third, and the
    // next request fails.
    if (chatlistsOf(call, folder.id).length >= limitOf(call.user, 'chatlistInvites'))
      throw badRequest('INVITES_TOO_MUCH');
    // `shareablePeers` throws if no chat is left, and it runs before the row is stored, so a
    // failed request leaves no link behind.
    const row: ChatlistRow = {
      slug: world.randomText(12),
      ownerId: userId,
      folderId: folder.id,
      title,
      peers: shareablePeers(call, peers),
    };
    world.chatlists.set(row.slug, row);
    const { id, emoticon, title: folderTitle, pinnedPeers, includePeers } = folder;
    // Sharing turns the folder into the chatlist kind, built only from the fields named here. Chat
    // types and excluded chats aren't carried over.
    const filter = new Api.DialogFilterChatlist({
      hasMyInvites: true,
      id,
      emoticon,
      title: folderTitle,
      pinnedPeers,
      includePeers,
    });
    // `folderOf` returned the object from this same list, so `indexOf` finds it by identity and
    // the folder keeps its place.
    account.folders[account.folders.indexOf(folder)] = filter;
    world.accounts.changed(userId);
    call.news.tell(userId, new Api.UpdateDialogFilter({ id, filter }));
    return new Api.chatlists.ExportedChatlistInvite({ filter, invite: inviteView(row) });
  });

  on(Api.chatlists.GetExportedInvites, ({ chatlist }, call) => {
    const invites = chatlistsOf(call, chatlist.filterId).map(inviteView);
    return new Api.chatlists.ExportedInvites({ invites, ...withPeers(call.world, call.userId, invites) });
  });

  on(Api.chatlists.EditExportedInvite, ({ slug, title, peers }, call) => {
    const row = ownChatlistBy(call, slug);
    // A missing title leaves the old one, while an empty string is stored. A given list of chats
    // replaces the old list as a whole.
    if (title !== undefined) row.title = title;
    if (peers) row.peers = shareablePeers(call, peers);
    call.world.chatlists.changed(slug);
    return inviteView(row);
  });

  on(Api.chatlists.DeleteExportedInvite, ({ slug }, call) => {
    // Called only for its check: it throws if the slug is unknown or the link is somebody else's.
    ownChatlistBy(call, slug);
    call.world.chatlists.delete(slug);
    return true;
  });

  on(Api.chatlists.CheckChatlistInvite, ({ slug }, call) => {
    const { world, userId } = call;
    const row = chatlistBy(call, slug);
    const joined = world.account(userId).folders.find((folder) => folder && joinedSlug(call, folder.id) === slug);
    const isMember = (peer: PeerKey) => Boolean(world.group(peer)?.members.has(userId));
    const entities = withPeers(world, userId, [], row.peers);
    // Only a user who neither joined nor owns the link gets the full invitation. The owner falls
    // through to the second answer, where `row.folderId` names the folder, as there may be no
    // joined one.
    if (!joined && row.ownerId !== userId) {
      const { title, emoticon } = sharedFolder(call, row);
      return new Api.chatlists.ChatlistInvite({ title, emoticon, peers: row.peers.map(toPeer), ...entities });
    }
    // For a link with chats A and B and a member of A only, `missingPeers` is [B] and
    // `alreadyPeers` is [A].
    return new Api.chatlists.ChatlistInviteAlready({
      filterId: joined?.id ?? row.folderId,
      missingPeers: row.peers.filter((peer) => !isMember(peer)).map(toPeer),
      alreadyPeers: row.peers.filter(isMember).map(toPeer),
      ...entities,
    });
  });

  on(Api.chatlists.JoinChatlistInvite, ({ slug, peers }, call) => {
    const { world, news, userId } = call;
    const row = chatlistBy(call, slug);
    const account = world.account(userId);
    const known = account.folders.find((folder) => folder && joinedSlug(call, folder.id) === slug);
    const limit = limitOf(call.user, 'joinedChatlists');
    // Only folders that came from a link count here. Following a known link again adds no folder,
    // so it passes even at the limit.
    if (!known && account.folders.filter((folder) => folder && joinedSlug(call, folder.id)).length >= limit) {
      throw badRequest('CHATLISTS_TOO_MUCH');
    }
    // Some chats of the folder are private, and the user has no access to them yet. The link grants it, so only their
    // ids are compared.
    const isChosen = (id: bigint) =>
      peers.some(
        (input) => ('channelId' in input && input.channelId === id) || ('chatId' in input && input.chatId === id),
      );
    // The chats are taken from the link's row and not from the request, so a chat that isn't part
    // of the link can't be joined this way.
    const chosen = row.peers.filter((peer) => isChosen(idOf(peer)));
    if (!chosen.length) throw badRequest('PEERS_LIST_EMPTY');
    for (const peer of chosen) {
      const group = world.group(peer);
      if (group && addMember(call, group, userId)) groupChanged(call, group);
    }
    // Pinned and included chats both count as present, which avoids adding a chat twice. If the
    // folder holds A and the user chooses A and B, only B is added.
    const formerPeers = known ? [...known.pinnedPeers, ...known.includePeers].map((input) => peerOf(call, input)) : [];
    const added = chosen.filter((peer) => !formerPeers.includes(peer)).map((peer) => toInputPeer(call, peer));
    const { title, emoticon } = known ?? sharedFolder(call, row);
    // A known folder keeps its id. A new one gets the highest id plus one, and at least 2: with no
    // folders that is max(1) + 1 = 2, with ids 2 and 5 it is 6.
    const filter = new Api.DialogFilterChatlist({
      id: known?.id ?? Math.max(1, ...account.folders.map((folder) => folder?.id ?? 0)) + 1,
      title,
      emoticon,
      pinnedPeers: known?.pinnedPeers ?? [],
      includePeers: [...(known?.includePeers ?? []), ...added],
    });
    if (known) account.folders[account.folders.indexOf(known)] = filter;
    else account.folders.push(filter);
    // Must come after the id is chosen, since the key contains it. Without this entry,
    // `joinedSlug` wouldn't tie the folder to the link.
    world.joinedChatlists.set(`${userId}/${filter.id}`, slug);
    world.accounts.changed(userId);
    news.tell(userId, new Api.UpdateDialogFilter({ id: filter.id, filter }));
    return news.answer(userId);
  });

  on(Api.chatlists.GetLeaveChatlistSuggestions, ({ chatlist }, call) => {
    const folder = folderOf(call, chatlist);
    return folder.includePeers.map((input) => toPeer(peerOf(call, input)));
  });

  on(Api.chatlists.LeaveChatlist, ({ chatlist, peers }, call) => {
    const { world, news, userId } = call;
    const account = world.account(userId);
    const folder = folderOf(call, chatlist);
    for (const input of peers) {
      const group = world.group(peerOf(call, input));
      // Chats the user isn't in are skipped, and so is a peer for which `world.group` finds
      // nothing.
      if (!group?.members.has(userId)) continue;
      leave(call, group);
      groupChanged(call, group, [userId]);
    }
    account.folders = account.folders.filter((one) => one !== folder);
    forgetChatlists(call, folder.id);
    world.accounts.changed(userId);
    // An update without a filter tells clients that the folder is gone.
    news.tell(userId, new Api.UpdateDialogFilter({ id: folder.id }));
    return news.answer(userId);
  });
}

function folderOf(call: Call, { filterId }: Api.TypeInputChatlist): NonNullable<FolderRow> {
  const folder = call.world.account(call.userId).folders.find((one) => one?.id === filterId);
  if (!folder) throw badRequest('FILTER_ID_INVALID');
  return folder;
}

/**
 * Deletes the links of a deleted folder. If the folder came from somebody else's link, the user can follow that link
 * again.
 */
export function forgetChatlists(call: Call, folderId: number): void {
  const { world, userId } = call;
  // Folder ids can come back: with folders 2 and 3, deleting 3 makes the next joined folder 3
  // again. Links or a joined slug left under the old id would then attach to the new folder.
  // `chatlistsOf` returns a separate array, so deleting in the loop is fine.
  for (const { slug } of chatlistsOf(call, folderId)) world.chatlists.delete(slug);
  world.joinedChatlists.delete(`${userId}/${folderId}`);
}

/** Leaves only groups and channels to which the owner of the folder may invite others. */
function shareablePeers(call: Call, inputs: Api.TypeInputPeer[]): PeerKey[] {
  const { world, userId } = call;
  // Chats that may not be shared are dropped silently, but an input that `peerOf` rejects fails
  // the whole request, and so does a list with nothing left.
  const peers = inputs.map((input) => peerOf(call, input)).filter((peer) => mayShare(world.group(peer), userId));
  if (!peers.length) throw badRequest('PEERS_LIST_EMPTY');
  return peers;
}

/**
 * Anyone may share a group with an active username that needs no join request. For others, the
 * user must have the right to invite. A peer without a group, such as a person, can't be shared.
 */
function mayShare(group: GroupRow | undefined, userId: bigint): boolean {
  if (!group) return false;
  const isOpen = group.usernames.some(({ isActive }) => isActive) && !group.needsJoinRequest;
  return isOpen || hasAdminRight(group, userId, 'inviteUsers');
}

/** Title and icon that the folder has for its owner. */
function sharedFolder(
  { world }: Call,
  { ownerId, folderId, title }: ChatlistRow,
): { title: string; emoticon?: string } {
  // Reads the owner's folder as it is now, so later renames show. If the folder is gone, the
  // link's own title is used, without an icon.
  return world.account(ownerId).folders.find((folder) => folder?.id === folderId) ?? { title };
}

function chatlistsOf({ world, userId }: Call, folderId: number): ChatlistRow[] {
  return [...world.chatlists.values()].filter((row) => row.ownerId === userId && row.folderId === folderId);
}

function chatlistBy({ world }: Call, slug: string): ChatlistRow {
  const row = world.chatlists.get(slug);
  if (!row) throw badRequest('INVITE_SLUG_EXPIRED');
  return row;
}

function ownChatlistBy(call: Call, slug: string): ChatlistRow {
  const row = chatlistBy(call, slug);
  // Somebody else's link gives the same error as a missing one, so the answer doesn't reveal that
  // it exists.
  if (row.ownerId !== call.userId) throw badRequest('INVITE_SLUG_EXPIRED');
  return row;
}

function joinedSlug({ world, userId }: Call, folderId: number): string | undefined {
  return world.joinedChatlists.get(`${userId}/${folderId}`);
}

function inviteView({ slug, title, peers }: ChatlistRow): Api.ExportedChatlistInvite {
  return new Api.ExportedChatlistInvite({ title, url: LINK_START + slug, peers: peers.map(toPeer) });
}
