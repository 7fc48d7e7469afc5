import { serverNowSeconds } from '../../../../shared/serverTime';
import type { AppReportReason } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { type PeerReference, toInputChannel, toInputDialogPeer, toInputPeer } from '../../builders/input/inputPeers';
import { toInputReportReason } from '../../builders/input/inputPrivacy';
import { invokeRequest } from '../../client';
import { LATE_CHANGE_OPTIONS, sendUnlessNewer } from '../../lateChanges';
import { peerKindOf } from '../../peerIds';
import { queueUpdate } from '../../updates/queue';
import { invokeUntilFinished } from '../unfinishedRequests';

export type MessageDeletion = {
  chat: PeerReference;
  messageIds: number[];
  shouldDeleteForAll?: boolean;
};

/** Resolves to whether the messages were deleted. */
export async function deleteMessages({ chat, messageIds, shouldDeleteForAll }: MessageDeletion) {
  const isChannel = peerKindOf(chat.id) === 'channel';
  const isDone = await invokeRequest(
    isChannel
      ? new Api.channels.DeleteMessages({ channel: toInputChannel(chat), id: messageIds })
      : new Api.messages.DeleteMessages({ id: messageIds, revoke: shouldDeleteForAll }),
    { shouldRetryOnTimeout: true },
  );
  if (!isDone) return false;
  queueUpdate({ '@type': 'deleteMessages', ids: messageIds, ...(isChannel && { chatId: chat.id }) });
  return true;
}

/**
 * Resolves to whether the history was deleted. Without a connection, the request may leave much later. In that case, a
 * chat with new messages stays, since the user hasn't seen them.
 */
export async function deleteHistory({
  chat,
  shouldDeleteForAll,
  askedAt = serverNowSeconds(),
}: {
  chat: PeerReference;
  shouldDeleteForAll?: boolean;
  /** When the user has deleted the chat, in seconds of the server's clock. */
  askedAt?: number;
}) {
  const isDone = await sendUnlessNewer<unknown>(
    askedAt,
    () => hasNewMessages(chat, askedAt),
    () =>
      peerKindOf(chat.id) === 'channel'
        ? invokeRequest(new Api.channels.DeleteHistory({ channel: toInputChannel(chat) }), LATE_CHANGE_OPTIONS)
        : invokeUntilFinished(
            new Api.messages.DeleteHistory({ peer: toInputPeer(chat), revoke: shouldDeleteForAll }),
            LATE_CHANGE_OPTIONS,
          ),
  );
  if (!isDone) return false;
  queueUpdate({ '@type': 'deleteHistory', chatId: chat.id });
  return true;
}

async function hasNewMessages(chat: PeerReference, since: number) {
  const request = new Api.messages.GetPeerDialogs({ peers: [toInputDialogPeer(chat)] });
  const answer = await invokeRequest(request, { shouldIgnoreErrors: true });
  return Boolean(answer?.messages.some((message) => 'date' in message && message.date > since));
}

export async function reportMessages({
  peer,
  messageIds,
  reason,
  description,
}: {
  peer: PeerReference;
  messageIds: number[];
  reason: AppReportReason;
  description?: string;
}) {
  return invokeRequest(
    new Api.messages.Report({
      peer: toInputPeer(peer),
      id: messageIds,
      reason: toInputReportReason(reason),
      message: description ?? '',
    }),
  );
}
