import { indexByKey } from '../../../shared/collections';
import type { AppInviteImporter, AppInviteLink } from '../../../shared/types';
import { Api } from '../../kordex';
import { toAppInviteLink } from '../builders/chats';
import { type PeerReference, toInputPeer, toInputUser } from '../builders/inputPeers';
import { toAppUsersAndStatuses } from '../builders/users';
import { invokeRequest } from '../client';
import { addEntitiesToLocalDb } from '../localDb';
import { peerIdOf } from '../peerIds';
import { queueUpdate } from '../updates/queue';

type LinkSettings = {
  /** Seconds. */
  expireDate?: number;
  usageLimit?: number;
  /** Who follows the link has to be let in, so that a limit makes no sense. */
  isRequestNeeded?: boolean;
  title?: string;
};

/** Replaces the chat's main link. The old one stops working. */
export async function updatePrivateLink({
  chat,
  usageLimit,
  expireDate,
}: {
  chat: PeerReference;
  usageLimit?: number;
  expireDate?: number;
}) {
  const peer = toInputPeer(chat.id, chat.accessHash);
  const invite = await invokeRequest(new Api.messages.ExportChatInvite({ peer, usageLimit, expireDate }));
  if (!(invite instanceof Api.ChatInviteExported)) return undefined;

  queueUpdate({ '@type': 'updateChatFullInfo', id: chat.id, fullInfo: { inviteLink: invite.link } });
  return invite.link;
}

export async function exportChatInvite({ peer, ...settings }: { peer: PeerReference } & LinkSettings) {
  const invite = await invokeRequest(
    new Api.messages.ExportChatInvite({ peer: toInputPeer(peer.id, peer.accessHash), ...toLinkFields(settings) }),
  );
  return invite && toExportedLink(invite);
}

/** A revoked main link is replaced; every other link stays the same one. */
export async function editExportedChatInvite({
  peer,
  link,
  isRevoked,
  ...settings
}: { peer: PeerReference; link: string; isRevoked?: boolean } & LinkSettings) {
  const answer = await invokeRequest(
    new Api.messages.EditExportedChatInvite({
      peer: toInputPeer(peer.id, peer.accessHash),
      link,
      revoked: isRevoked,
      ...toLinkFields(settings),
    }),
  );
  if (!answer) return undefined;

  const oldInvite = toExportedLink(answer.invite);
  const newInvite = 'newInvite' in answer ? toExportedLink(answer.newInvite) : oldInvite;
  return oldInvite && newInvite && { oldInvite, newInvite, users: takeUsers(answer.users) };
}

function toLinkFields({ expireDate, usageLimit, isRequestNeeded, title }: LinkSettings) {
  return {
    expireDate,
    usageLimit: isRequestNeeded ? undefined : usageLimit,
    requestNeeded: isRequestNeeded,
    title,
  };
}

function toExportedLink(invite: Api.TypeExportedChatInvite): AppInviteLink | undefined {
  return invite instanceof Api.ChatInviteExported ? toAppInviteLink(invite) : undefined;
}

export async function deleteExportedChatInvite({ peer, link }: { peer: PeerReference; link: string }) {
  return invokeRequest(
    new Api.messages.DeleteExportedChatInvite({ peer: toInputPeer(peer.id, peer.accessHash), link }),
  );
}

export async function deleteRevokedExportedChatInvites({ peer, admin }: { peer: PeerReference; admin: PeerReference }) {
  return invokeRequest(
    new Api.messages.DeleteRevokedExportedChatInvites({
      peer: toInputPeer(peer.id, peer.accessHash),
      adminId: toInputUser(admin.id, admin.accessHash),
    }),
  );
}

export async function fetchExportedChatInvites({
  peer,
  admin,
  limit,
  isRevoked,
}: {
  peer: PeerReference;
  admin: PeerReference;
  limit?: number;
  isRevoked?: boolean;
}) {
  const answer = await invokeRequest(
    new Api.messages.GetExportedChatInvites({
      peer: toInputPeer(peer.id, peer.accessHash),
      adminId: toInputUser(admin.id, admin.accessHash),
      limit,
      revoked: isRevoked,
    }),
    { abortControllerChatId: peer.id },
  );
  return (
    answer && {
      invites: answer.invites.flatMap((invite) => toExportedLink(invite) ?? []),
      users: takeUsers(answer.users),
    }
  );
}

/** Who joined by a link, or asks to join. Without a link: by any. */
export async function fetchChatInviteImporters({
  peer,
  link,
  offsetDate,
  offsetUser,
  limit,
  isRequested,
}: {
  peer: PeerReference;
  link?: string;
  offsetDate?: number;
  offsetUser?: PeerReference;
  limit?: number;
  isRequested?: boolean;
}) {
  const answer = await invokeRequest(
    new Api.messages.GetChatInviteImporters({
      peer: toInputPeer(peer.id, peer.accessHash),
      link,
      offsetDate,
      offsetUser: offsetUser ? toInputUser(offsetUser.id, offsetUser.accessHash) : new Api.InputUserEmpty(),
      limit,
      requested: isRequested,
    }),
    { abortControllerChatId: peer.id },
  );
  return (
    answer && {
      importers: answer.importers.map(toAppInviteImporter),
      users: indexByKey(takeUsers(answer.users), 'id'),
    }
  );
}

function toAppInviteImporter(importer: Api.ChatInviteImporter): AppInviteImporter {
  const { userId, date, about, requested, viaChatlist } = importer;
  return { userId: peerIdOf(userId, 'user'), date, about, isRequested: requested, isFromChatList: viaChatlist };
}

function takeUsers(users: Api.TypeUser[]) {
  addEntitiesToLocalDb(users);
  return toAppUsersAndStatuses(users).users;
}

export async function hideChatJoinRequest({
  peer,
  user,
  isApproved,
}: {
  peer: PeerReference;
  user: PeerReference;
  isApproved: boolean;
}) {
  return invokeRequest(
    new Api.messages.HideChatJoinRequest({
      peer: toInputPeer(peer.id, peer.accessHash),
      userId: toInputUser(user.id, user.accessHash),
      approved: isApproved,
    }),
    { shouldReturnTrue: true },
  );
}

export async function hideAllChatJoinRequests({
  peer,
  isApproved,
  link,
}: {
  peer: PeerReference;
  isApproved: boolean;
  link?: string;
}) {
  return invokeRequest(
    new Api.messages.HideAllChatJoinRequests({
      peer: toInputPeer(peer.id, peer.accessHash),
      approved: isApproved,
      link,
    }),
    { shouldReturnTrue: true },
  );
}
