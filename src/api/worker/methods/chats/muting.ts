/*
 * Mutes and unmutes chats and forum topics. Both functions turn the choice into an end time with
 * `toMuteEnd`, send it through `saveMute`, and act on it only if the server accepts. A chat is
 * then requested again, which brings the end of its mute, while a topic's end is scheduled right
 * here.
 */
import { MAX_INT_32 } from '../../../../shared/constants';
import { Api } from '../../../kordex';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { invokeRequest } from '../../client';
import { scheduleTopicUnmute } from '../../updates/converter';
import { queueUpdate } from '../../updates/queue';

type Mute = {
  isMuted: boolean;
  /** Unix time in seconds. Without it, the mute has no end. */
  muteUntil?: number;
};

export async function updateChatMutedState({ chat, isMuted, muteUntil }: { chat: PeerReference } & Mute) {
  const peer = new Api.InputNotifyPeer({ peer: toInputPeer(chat) });
  const isAccepted = await saveMute(peer, toMuteEnd({ isMuted, muteUntil }));
  // With the new record, the end of the mute becomes known.
  if (isAccepted) queueUpdate({ '@type': 'requestChatUpdate', id: chat.id });
  return isAccepted;
}

export async function updateTopicMutedState({
  chat,
  topicId,
  isMuted,
  muteUntil,
}: { chat: PeerReference; topicId: number } & Mute) {
  const peer = new Api.InputNotifyForumTopic({ peer: toInputPeer(chat), topMsgId: topicId });
  const muteEnd = toMuteEnd({ isMuted, muteUntil });
  const isAccepted = await saveMute(peer, muteEnd);
  // The end that was sent is used, since no new record of the topic is requested.
  if (isAccepted) scheduleTopicUnmute(chat.id, topicId, muteEnd);
  return isAccepted;
}

/**
 * Unmuting gives 0 even if `muteUntil` is set. A mute with no end, or with 0 as its end, gets
 * `MAX_INT_32`.
 */
function toMuteEnd({ isMuted, muteUntil }: Mute) {
  return isMuted ? muteUntil || MAX_INT_32 : 0;
}

function saveMute(peer: Api.TypeInputNotifyPeer, muteUntil: number) {
  const settings = new Api.InputPeerNotifySettings({ muteUntil });
  return invokeRequest(new Api.account.UpdateNotifySettings({ peer, settings }));
}
