/*
 * Manages the invite links of chats, and the people who join or ask to join by them.
 * `takeMainLink` finds the user's main link and either keeps it, replaces it or creates one, then
 * tells the page through an update. The other functions send one request each and convert the
 * answer, with `toLinkFields` and `toExportedLink` as the shared steps in the two directions. Most
 * results are undefined when the server gives no answer.
 */
import { dropFalsy, indexByKey } from '../../../shared/collections';
import type { AppInviteImporter, AppInviteLink } from '../../../shared/types';
import { Api } from '../../kordex';
import { toAppInviteLink } from '../builders/chats';
import { type PeerReference, toInputPeer, toInputUser } from '../builders/input/inputPeers';
import { invokeRequest } from '../client';
import { peerIdOf } from '../peerIds';
import { queueUpdate } from '../updates/queue';
import { takeUsers } from './answeredPeers';

type LinkSettings = {
  /** Unix time in seconds. */
  expireDate?: number;
  /**
   * How many people can join by the link.
   */
  usageLimit?: number;
  /** Joining by the link has to be approved. Such links can't have a `usageLimit`. */
  isRequestNeeded?: boolean;
  title?: string;
};

/**
 * The main link is looked for among this many links at most.
 */
const MAX_OWN_LINKS = 100;

/** Creates a new main link for the chat. The old one is revoked, so that it can't be used any more. */
export async function updatePrivateLink({ chat }: { chat: PeerReference }) {
  // Revoking the main link makes the server answer with its successor, which becomes the result.
  // If there was no main link, `takeMainLink` creates one and this callback is not run.
  return takeMainLink(
    chat,
    async ({ link }) => (await editExportedChatInvite({ peer: chat, link, isRevoked: true }))?.newInvite,
  );
}

/** Loads the main link of the chat. If there is none, the server creates one. */
export async function fetchPrivateLink({ chat }: { chat: PeerReference }) {
  return takeMainLink(chat, (invite) => invite);
}

type InviteOrNothing = AppInviteLink | undefined;

/**
 * Runs `change` on the user's main link, or creates a link if there is none. The link that results
 * is sent to the page as part of the chat's full info and also returned.
 */
async function takeMainLink(
  chat: PeerReference,
  change: (mainLink: AppInviteLink) => InviteOrNothing | Promise<InviteOrNothing>,
) {
  const peer = toInputPeer(chat);
  const adminId = new Api.InputUserSelf();
  const own = await invokeRequest(new Api.messages.GetExportedChatInvites({ peer, adminId, limit: MAX_OWN_LINKS }));
  // A failed request must not be taken for an empty list, or a new link would be created although
  // a main one may exist.
  if (!own) return undefined;

  const mainLink = toExportedLinks(own).find(({ isPermanent }) => isPermanent);
  // `change` may answer directly or with a promise, and `await` accepts both. It returns undefined
  // if the edit failed, and then the page keeps the link it has.
  const invite = await (mainLink ? change(mainLink) : exportChatInvite({ peer: chat }));
  if (!invite) return undefined;

  // The page's record is updated here, so callers need not store the returned link themselves.
  queueUpdate({ '@type': 'updateChatFullInfo', id: chat.id, fullInfo: { inviteLink: invite.link } });
  return invite.link;
}

/**
 * Without settings the link has no expiry date, no limit and no approval.
 */
export async function exportChatInvite({ peer, ...settings }: { peer: PeerReference } & LinkSettings) {
  const invite = await invokeRequest(
    new Api.messages.ExportChatInvite({ peer: toInputPeer(peer), ...toLinkFields(settings) }),
  );
  return invite && toExportedLink(invite);
}

/** Changes a link. If a main link is revoked, the answer also has the new main link. */
export async function editExportedChatInvite({
  peer,
  link,
  isRevoked,
  ...settings
}: { peer: PeerReference; link: string; isRevoked?: boolean } & LinkSettings) {
  const answer = await invokeRequest(
    new Api.messages.EditExportedChatInvite({
      peer: toInputPeer(peer),
      link,
      revoked: isRevoked,
      ...toLinkFields(settings),
    }),
  );
  if (!answer) return undefined;

  const oldInvite = toExportedLink(answer.invite);
  // The answer has a `newInvite` only if the edited link was replaced. After a plain change, such
  // as a new title, `oldInvite` and `newInvite` are the same object, so callers can read
  // `newInvite` in both cases.
  const newInvite = 'newInvite' in answer ? toExportedLink(answer.newInvite) : oldInvite;
  // If either link is of a kind that `toExportedLink` doesn't convert, the whole result is
  // undefined and the users are not taken.
  return oldInvite && newInvite && { oldInvite, newInvite, users: takeUsers(answer.users) };
}

/**
 * A usage limit is left out when joining needs approval, because the two exclude each other: `{
 * usageLimit: 10, isRequestNeeded: true }` is sent with no limit.
 */
function toLinkFields({ expireDate, usageLimit, isRequestNeeded, title }: LinkSettings) {
  return {
    expireDate,
    usageLimit: isRequestNeeded ? undefined : usageLimit,
    requestNeeded: isRequestNeeded,
    title,
  };
}

/**
 * The protocol has another kind of invite that carries no link. It gives undefined, which
 * `toExportedLinks` removes from lists.
 */
function toExportedLink(invite: Api.TypeExportedChatInvite): AppInviteLink | undefined {
  return invite instanceof Api.ChatInviteExported ? toAppInviteLink(invite) : undefined;
}

function toExportedLinks({ invites }: Api.messages.ExportedChatInvites) {
  return dropFalsy(invites.map(toExportedLink));
}

export async function deleteExportedChatInvite({ peer, link }: { peer: PeerReference; link: string }) {
  return invokeRequest(new Api.messages.DeleteExportedChatInvite({ peer: toInputPeer(peer), link }));
}

/**
 * Deletes the revoked links of one admin, not those of the whole chat.
 */
export async function deleteRevokedExportedChatInvites({ peer, admin }: { peer: PeerReference; admin: PeerReference }) {
  return invokeRequest(
    new Api.messages.DeleteRevokedExportedChatInvites({
      peer: toInputPeer(peer),
      adminId: toInputUser(admin),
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
  // Lists the links of one admin, either the active or the revoked ones. The chat's id goes along
  // so that the request can be aborted together with others of that chat.
  const answer = await invokeRequest(
    new Api.messages.GetExportedChatInvites({
      peer: toInputPeer(peer),
      adminId: toInputUser(admin),
      limit,
      revoked: isRevoked,
    }),
    { abortControllerChatId: peer.id },
  );
  return (
    answer && {
      invites: toExportedLinks(answer),
      users: takeUsers(answer.users),
    }
  );
}

/** Loads the people who have joined by a link, or who ask to join. Without a `link`, those of all links. */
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
  // For the next page, the caller passes the date and user of the last importer it has. The user
  // field can't be left out, so the first page sends an empty user.
  const answer = await invokeRequest(
    new Api.messages.GetChatInviteImporters({
      peer: toInputPeer(peer),
      link,
      offsetDate,
      offsetUser: offsetUser ? toInputUser(offsetUser) : new Api.InputUserEmpty(),
      limit,
      requested: isRequested,
    }),
    { abortControllerChatId: peer.id },
  );
  // Importers refer to their users by id, so the users are indexed by id for lookup.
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
      peer: toInputPeer(peer),
      userId: toInputUser(user),
      approved: isApproved,
    }),
    { shouldReturnTrue: true },
  );
}

/**
 * Decides all open requests to join at once. With a `link`, only those that came by it.
 */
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
      peer: toInputPeer(peer),
      approved: isApproved,
      link,
    }),
    { shouldReturnTrue: true },
  );
}
