import type { AppReportReason } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { type PeerReference, toInputChannel, toInputPeer } from '../../builders/input/inputPeers';
import { toInputReportReason } from '../../builders/input/inputPrivacy';
import { invokeRequest } from '../../client';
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

/** Resolves to whether the history was deleted. */
export async function deleteHistory({
  chat,
  shouldDeleteForAll,
}: {
  chat: PeerReference;
  shouldDeleteForAll?: boolean;
}) {
  const isDone =
    peerKindOf(chat.id) === 'channel'
      ? await invokeRequest(new Api.channels.DeleteHistory({ channel: toInputChannel(chat) }))
      : await invokeUntilFinished(
          new Api.messages.DeleteHistory({ peer: toInputPeer(chat), revoke: shouldDeleteForAll }),
        );
  if (!isDone) return undefined;
  queueUpdate({ '@type': 'deleteHistory', chatId: chat.id });
  return true;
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
