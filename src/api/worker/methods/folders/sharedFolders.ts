/*
 * Handles folders that are shared by link: previewing and joining one, leaving it, and managing
 * the links of one's own folders. The page names a folder by its number and chats by references,
 * which `toChatlist` and `toInputPeers` turn into protocol objects. Answers come back as ids and
 * app objects, in some cases together with the chats and users that the server sent along.
 * Creating, editing and joining throw the server's errors, whereas the other calls don't ask for
 * that.
 */
import type { AppChatlistPreview } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { isChatFolderFilter, toAppChatFolder, toAppChatlistInvite } from '../../builders/chats';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { toAppName } from '../../builders/names';
import { invokeRequest } from '../../client';
import { peerIdOfPeer } from '../../peerIds';
import { takePeers } from '../answeredPeers';

/** Loads a preview of the shared folder behind a link. */
export async function checkChatlistInvite({ slug }: { slug: string }) {
  // With errors ignored, a link that the server rejects gives the page an empty result instead of
  // an error.
  const answer = await invokeRequest(new Api.chatlists.CheckChatlistInvite({ slug }), { shouldIgnoreErrors: true });
  return answer && { invite: toChatlistPreview(answer, slug), ...takePeers(answer) };
}

function toChatlistPreview(answer: Api.chatlists.TypeChatlistInvite, slug: string): AppChatlistPreview {
  // This answer describes a folder that the user doesn't have yet, so it brings a title and all
  // its chats.
  if (answer instanceof Api.chatlists.ChatlistInvite) {
    const { title, emoticon, peers } = answer;
    return { slug, title: toAppName(title), emoticon, peerIds: peers.map(peerIdOfPeer) };
  }
  // Otherwise the user has the folder already. The answer then gives its number and splits the
  // chats in two: for a folder with chats A, B and C of which the user is in A, `alreadyPeerIds`
  // has A and `missingPeerIds` has B and C.
  return {
    slug,
    folderId: answer.filterId,
    missingPeerIds: answer.missingPeers.map(peerIdOfPeer),
    alreadyPeerIds: answer.alreadyPeers.map(peerIdOfPeer),
  };
}

export async function joinChatlistInvite({ slug, peers }: { slug: string; peers: PeerReference[] }) {
  return invokeRequest(new Api.chatlists.JoinChatlistInvite({ slug, peers: toInputPeers(peers) }), {
    shouldThrow: true,
    shouldReturnTrue: true,
  });
}

/** Loads the chats that the client offers to leave together with the folder. */
export async function fetchLeaveChatlistSuggestions({ folderId }: { folderId: number }) {
  const chatlist = toChatlist(folderId);
  const peers = await invokeRequest(new Api.chatlists.GetLeaveChatlistSuggestions({ chatlist }));
  // A failed request gives undefined, which differs from an empty list, where there is nothing to
  // suggest.
  return peers?.map(peerIdOfPeer);
}

export async function leaveChatlist({ folderId, peers }: { folderId: number; peers: PeerReference[] }) {
  return invokeRequest(
    new Api.chatlists.LeaveChatlist({ chatlist: toChatlist(folderId), peers: toInputPeers(peers) }),
    { shouldReturnTrue: true },
  );
}

/** Creates a link to the folder. The first link turns it into a shared folder. */
export async function createChalistInvite({
  folderId,
  title = '',
  peers,
}: {
  folderId: number;
  title?: string;
  peers: PeerReference[];
}) {
  // The answer can be taken apart at once because `shouldThrow` makes a failed request reject
  // instead of resolving to undefined.
  const { filter, invite } = await invokeRequest(
    new Api.chatlists.ExportChatlistInvite({ chatlist: toChatlist(folderId), title, peers: toInputPeers(peers) }),
    { shouldThrow: true },
  );
  // The type of `filter` also covers the default list, which can't be converted to a folder.
  return isChatFolderFilter(filter)
    ? { filter: toAppChatFolder(filter), invite: toAppChatlistInvite(invite) }
    : undefined;
}

export async function editChatlistInvite({
  folderId,
  slug,
  title,
  peers,
}: {
  folderId: number;
  slug: string;
  title?: string;
  peers: PeerReference[];
}) {
  const chatlist = toChatlist(folderId);
  const invite = await invokeRequest(
    new Api.chatlists.EditExportedInvite({ chatlist, slug, title, peers: toInputPeers(peers) }),
    { shouldThrow: true },
  );
  // As above, `shouldThrow` guarantees an answer here.
  return toAppChatlistInvite(invite);
}

export async function deleteChatlistInvite({ folderId, slug }: { folderId: number; slug: string }) {
  return invokeRequest(new Api.chatlists.DeleteExportedInvite({ chatlist: toChatlist(folderId), slug }));
}

export async function fetchChatlistInvites({ folderId }: { folderId: number }) {
  const answer = await invokeRequest(new Api.chatlists.GetExportedInvites({ chatlist: toChatlist(folderId) }));
  return answer && { invites: answer.invites.map(toAppChatlistInvite), ...takePeers(answer) };
}

function toChatlist(folderId: number) {
  return new Api.InputChatlistDialogFilter({ filterId: folderId });
}

function toInputPeers(peers: PeerReference[]) {
  return peers.map(toInputPeer);
}
