/*
 * Derives the side effect of a service message, such as a new title, a changed photo or a finished
 * payment, as one update for the page. The new message converters call `toActionUpdate` after
 * building the message record and put its result last in their list. Photo changes are also
 * written to the chat in `localDb`, so that the worker's record and the page agree. Other actions,
 * and ordinary messages, give `undefined`.
 */
import { GENERAL_TOPIC_ID } from '../../../../shared/constants';
import type { AppUpdate } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toCallReference } from '../../builders/calls';
import { toAppPhoto } from '../../builders/media';
import { toAppName } from '../../builders/names';
import { addPhotoToLocalDb, localDb } from '../../localDb';
import { getOwnUserId } from '../../ownUser';
import { peerIdOf, peerIdOfPeer } from '../../peerIds';

/** Returns the change that a service message means, such as a new title of the chat. */
export function toActionUpdate(message: Api.TypeMessage): AppUpdate | undefined {
  if (!(message instanceof Api.MessageService)) return undefined;

  const { action } = message;
  const id = peerIdOfPeer(message.peerId);
  if (action instanceof Api.MessageActionPaymentSent) {
    return isFromOther(message) ? undefined : toPaymentUpdate(message, action);
  }
  if (action instanceof Api.MessageActionChatEditTitle) {
    return { '@type': 'updateChat', id, chat: { title: toAppName(action.title) } };
  }
  if (action instanceof Api.MessageActionChatEditPhoto) return toPhotoUpdate(id, action.photo);
  if (action instanceof Api.MessageActionChatDeletePhoto) {
    // The stored chat must lose its photo too, or the worker would go on using the old one after
    // the page has dropped it.
    storeChatPhoto(id, new Api.ChatPhotoEmpty());
    return { '@type': 'updateChat', id, chat: { avatarHash: undefined } };
  }
  if (action instanceof Api.MessageActionChatDeleteUser) {
    // Only the removal of the own user changes the chat's state here. For other members the
    // service message itself is all the page gets.
    return isOwnUser(action.userId)
      ? { '@type': 'updateChat', id, chat: { isForbidden: true, isNotJoined: true } }
      : undefined;
  }
  if (action instanceof Api.MessageActionChatAddUser) {
    // One message can add several users, so the own user is searched for in the list.
    return action.users.some(isOwnUser) ? { '@type': 'updateChatJoin', id } : undefined;
  }
  if (action instanceof Api.MessageActionGroupCall) {
    const { call, duration } = action;
    // A call message with a duration gives no update; a missing or zero duration links the call to
    // the chat.
    if (duration) return undefined;
    return { '@type': 'updateGroupCallChatId', chatId: id, call: toCallReference(call) };
  }
  if (action instanceof Api.MessageActionTopicEdit) {
    return { '@type': 'updateTopic', chatId: id, topicId: topicIdOf(message) };
  }
  return action instanceof Api.MessageActionTopicCreate ? { '@type': 'updateTopics', chatId: id } : undefined;
}

/** Whether another user has paid. In a group, all members can pay the same invoice. */
const isFromOther = ({ fromId }: Api.MessageService) =>
  fromId instanceof Api.PeerUser && peerIdOfPeer(fromId) !== getOwnUserId();

/**
 * The service message replies to the invoice. That reply gives the chat and id of the invoice
 * message; without a reply id both fields are left out. `replyToPeerId` wins over the message's
 * own peer, for an invoice that lies in another chat. A total of 0 becomes `undefined`.
 */
function toPaymentUpdate({ peerId, replyTo }: Api.MessageService, action: Api.MessageActionPaymentSent): AppUpdate {
  const invoice = replyTo instanceof Api.MessageReplyHeader ? replyTo : undefined;
  return {
    '@type': 'updatePaymentStateCompleted',
    slug: action.invoiceSlug,
    // The amount with tip and shipping, which the invoice doesn't include.
    amount: Number(action.totalAmount) || undefined,
    ...(invoice?.replyToMsgId && {
      chatId: peerIdOfPeer(invoice.replyToPeerId ?? peerId),
      messageId: invoice.replyToMsgId,
    }),
  };
}

function toPhotoUpdate(id: string, photo: Api.TypePhoto): AppUpdate | undefined {
  if (!(photo instanceof Api.Photo)) {
    storeChatPhoto(id, new Api.ChatPhotoEmpty());
    return undefined;
  }
  // The same photo id goes into the stored chat and, as text, into `avatarHash`. The photo itself
  // is stored as well, since the chat's record holds just its id and data center.
  storeChatPhoto(id, new Api.ChatPhoto({ photoId: photo.id, dcId: photo.dcId }));
  addPhotoToLocalDb(photo);
  return {
    '@type': 'updateChat',
    id,
    chat: { avatarHash: photo.id.toString() },
    newProfilePhoto: toAppPhoto(photo),
  };
}

/**
 * Does nothing for a chat that `localDb` doesn't have.
 */
function storeChatPhoto(chatId: string, photo: Api.TypeChatPhoto) {
  const chat = localDb.chats[chatId];
  // The chat is assigned again, since other tabs only hear of assigned records.
  if (chat) localDb.chats[chatId] = Object.assign(chat, { photo });
}

const isOwnUser = (userId: bigint) => peerIdOf(userId, 'user') === getOwnUserId();

/**
 * Inside a topic, `replyToTopId` names the topic, and `replyToMsgId` does so when the top id is
 * missing. With top id 50 and message id 70 the topic is 50; with message id 70 alone it is 70. A
 * message without the `forumTopic` mark belongs to the general topic.
 */
function topicIdOf({ replyTo }: Api.MessageService) {
  const topicId =
    replyTo instanceof Api.MessageReplyHeader && replyTo.forumTopic
      ? (replyTo.replyToTopId ?? replyTo.replyToMsgId)
      : undefined;
  return topicId ?? GENERAL_TOPIC_ID;
}
