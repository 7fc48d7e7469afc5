import { Api } from '../../../kordex';
import { type PeerReference, toInputChannel } from '../../builders/input/inputPeers';
import { peerKindOf } from '../../peerIds';

/** Each channel numbers its messages for itself; all other chats of an account share their numbers. */
export function makeMessageRequest(chat: PeerReference, messageId: number) {
  const id = [new Api.InputMessageID({ id: messageId })];
  return peerKindOf(chat.id) === 'channel'
    ? new Api.channels.GetMessages({ channel: toInputChannel(chat), id })
    : new Api.messages.GetMessages({ id });
}
