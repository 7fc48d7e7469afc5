/*
 * Changes and reads the account's block list, and handles spam reports and the report panel of a
 * chat. Peers of the app become input peers, and each function then sends a single request. Just
 * the fetched list is turned back into app data, with takePeers handling the users and chats that
 * come along.
 */
import { Api } from '../../../kordex';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { invokeRequest } from '../../client';
import { peerIdOfPeer } from '../../peerIds';
import { takePeers } from '../answeredPeers';

const BLOCKED_USERS_LIMIT = 100;

type Blocking = {
  user: PeerReference;
  /** Hides only the account's stories from the user, who can still write messages. */
  isOnlyStories?: boolean;
};

export function blockUser({ user, isOnlyStories }: Blocking) {
  const id = toInputPeer(user);
  return invokeRequest(new Api.contacts.Block({ id, myStoriesFrom: isOnlyStories }));
}

export function unblockUser({ user, isOnlyStories }: Blocking) {
  const id = toInputPeer(user);
  return invokeRequest(new Api.contacts.Unblock({ id, myStoriesFrom: isOnlyStories }));
}

export async function fetchBlockedUsers({ isOnlyStories }: Pick<Blocking, 'isOnlyStories'> = {}) {
  // Asks for one page from the start, so at most 100 peers are returned even if more are blocked.
  const answer = await invokeRequest(
    new Api.contacts.GetBlocked({ myStoriesFrom: isOnlyStories, offset: 0, limit: BLOCKED_USERS_LIMIT }),
  );
  // A failed request is passed on as a missing result. With 250 blocked peers, the answer carries
  // a count, so blockedIds has 100 entries and totalCount is 250. An answer without a count holds
  // the complete list, whose length is then the total.
  return (
    answer && {
      ...takePeers(answer),
      blockedIds: answer.blocked.map(({ peerId }) => peerIdOfPeer(peerId)),
      totalCount: 'count' in answer ? answer.count : answer.blocked.length,
    }
  );
}

export function reportSpam(peer: PeerReference) {
  const request = new Api.messages.ReportSpam({ peer: toInputPeer(peer) });
  return invokeRequest(request, { shouldReturnTrue: true });
}

export function hideChatReportPanel(chat: PeerReference) {
  return invokeRequest(new Api.messages.HidePeerSettingsBar({ peer: toInputPeer(chat) }));
}
