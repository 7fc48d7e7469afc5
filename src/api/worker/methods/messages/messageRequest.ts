import { Api } from '../../../kordex';
import { type PeerReference, toInputChannel } from '../../builders/input/inputPeers';
import { peerKindOf } from '../../peerIds';

/** Message ids are unique within a channel. All other chats of an account share one sequence of ids. */
export function makeMessageRequest(chat: PeerReference, messageId: number) {
  const id = [new Api.InputMessageID({ id: messageId })];
  return peerKindOf(chat.id) === 'channel'
    ? new Api.channels.GetMessages({ channel: toInputChannel(chat), id })
    : new Api.messages.GetMessages({ id });
}
