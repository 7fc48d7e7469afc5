import { Api } from '../../../kordex';
import { toDataJson } from '../../builders/input/inputObjects';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { invokeRequest } from '../../client';

const INTERACTION_VERSION = 1;

/** Shows the other side of a chat the effects of taps on an animated emoji. */
export function sendEmojiInteraction({
  chat,
  emoticon,
  messageId,
  timestamps,
}: {
  chat: PeerReference;
  emoticon: string;
  messageId: number;
  /** The time of each tap, in seconds after the first one. */
  timestamps: number[];
}) {
  const interaction = toDataJson({ v: INTERACTION_VERSION, a: timestamps.map((t) => ({ t, i: 1 })) });
  return sendAction(chat, new Api.SendMessageEmojiInteraction({ emoticon, msgId: messageId, interaction }));
}

export function sendWatchingEmojiInteraction({ chat, emoticon }: { chat: PeerReference; emoticon: string }) {
  return sendAction(chat, new Api.SendMessageEmojiInteractionSeen({ emoticon }));
}

function sendAction({ id, accessHash }: PeerReference, action: Api.TypeSendMessageAction) {
  const request = new Api.messages.SetTyping({ peer: toInputPeer({ id, accessHash }), action });
  return invokeRequest(request, { shouldIgnoreErrors: true, abortControllerChatId: id });
}
