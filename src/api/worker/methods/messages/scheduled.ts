/*
 * Loads, sends, reschedules and deletes the scheduled messages of a chat, with one request for
 * each call. Only loading and deleting tell the caller about the outcome; the other two drop the
 * answer.
 */
import type { AppMessage } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { invokeRequest } from '../../client';
import { hasMessages, takeMessages } from './answers';

export async function fetchScheduledHistory({ chat }: { chat: PeerReference }) {
  const answer = await invokeRequest(new Api.messages.GetScheduledHistory({ peer: toInputPeer(chat) }), {
    abortControllerChatId: chat.id,
  });
  if (!hasMessages(answer)) return undefined;
  const { messages } = takeMessages(answer);
  return { messages };
}

export async function sendScheduledMessages({ chat, ids }: { chat: PeerReference; ids: number[] }) {
  await invokeRequest(new Api.messages.SendScheduledMessages({ peer: toInputPeer(chat), id: ids }));
}

/**
 * The edit carries nothing but the new date, so the text and media of the message stay as they
 * are.
 */
export async function rescheduleMessage({
  chat,
  message,
  scheduledAt,
}: {
  chat: PeerReference;
  message: Pick<AppMessage, 'id'>;
  scheduledAt: number;
}) {
  await invokeRequest(
    new Api.messages.EditMessage({
      peer: toInputPeer(chat),
      id: message.id,
      scheduleDate: scheduledAt,
    }),
  );
}

/** Resolves to whether the messages were deleted. */
export async function deleteScheduledMessages({ chat, messageIds }: { chat: PeerReference; messageIds: number[] }) {
  // Repeating this after a timeout does no harm: deleting ids that are already gone leads to the
  // same state.
  const request = new Api.messages.DeleteScheduledMessages({ peer: toInputPeer(chat), id: messageIds });
  return Boolean(await invokeRequest(request, { shouldRetryOnTimeout: true }));
}
