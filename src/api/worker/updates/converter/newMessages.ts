import type { AppMessage, AppUpdate } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toPeer } from '../../builders/input/inputPeers';
import { hasStorableMedia, toAppMessage } from '../../builders/messages/messages';
import { addMessageToLocalDb } from '../../localDb';
import { isDebugLogEnabled } from '../../log';
import { getOwnUserId } from '../../ownUser';
import { peerIdOf, peerIdOfPeer } from '../../peerIds';
import { plainFieldsOf } from '../../plainFields';
import { toActionUpdate } from './messageActions';
import { confirmSentMessage, isMessageSentHere, scheduledListIdOf } from './sentMessages';
import { toThreadInfoUpdate } from './threadInfos';
import type { Converters } from './types';

export const newMessageConverters: Converters = {
  UpdateNewMessage: ({ message }) => toNewMessageUpdates(message),
  UpdateNewChannelMessage: ({ message }) => toNewMessageUpdates(message),

  UpdateNewScheduledMessage({ message }) {
    const record = takeMessage(message);
    if (!record) return undefined;
    const { id, chatId } = record;
    const name = isMessageSentHere(id, scheduledListIdOf(chatId)) ? 'updateScheduledMessage' : 'newScheduledMessage';
    // The server sends this update for edited messages as well. The page's
    // old values of these fields have to be deleted.
    const changed = { ...CLEARED_BY_EDIT, ...record };
    return [toThreadInfoUpdate([message]), { '@type': name, id, chatId, message: changed }, toActionUpdate(message)];
  },

  UpdateShortMessage(update) {
    const peerId = new Api.PeerUser({ userId: update.userId });
    const ownUserId = getOwnUserId();
    const fromId = update.out && ownUserId ? toPeer(ownUserId) : peerId;
    const message = new Api.Message({ ...plainFieldsOf(update), peerId, fromId });
    return toMessageUpdate(toAppMessage(peerIdOfPeer(peerId), message));
  },

  UpdateShortChatMessage(update) {
    const peerId = new Api.PeerChat({ chatId: update.chatId });
    const fromId = new Api.PeerUser({ userId: update.fromId });
    const message = new Api.Message({ ...plainFieldsOf(update), peerId, fromId });
    return toMessageUpdate(toAppMessage(peerIdOf(update.chatId, 'chat'), message));
  },

  UpdateMessageID: rememberSentMessage,
  UpdateShortSentMessage: rememberSentMessage,

  UpdateEditMessage: ({ message }) => toEditUpdates(message),
  UpdateEditChannelMessage: ({ message }) => toEditUpdates(message),
};

/** Fields that an edit can remove. The page keeps fields that an update doesn't have, so these become `undefined`. */
const CLEARED_BY_EDIT: Partial<AppMessage> = {
  emojiOnlyCount: undefined,
  inlineButtons: undefined,
  reactions: undefined,
};

/**
 * Fields of the local message that the sent one may lack: the answered message may
 * have been deleted, or the forwarded one edited.
 */
const CLEARED_BY_SENDING: Partial<AppMessage> = { emojiOnlyCount: undefined, replyInfo: undefined };

function toNewMessageUpdates(message: Api.TypeMessage): (AppUpdate | undefined)[] {
  const record = takeMessage(message);
  if (!record) return [];
  const shouldForceReply = isReplyDemanded(message);
  return [toThreadInfoUpdate([message]), { ...toMessageUpdate(record), shouldForceReply }, toActionUpdate(message)];
}

function toMessageUpdate(message: AppMessage) {
  const { id, chatId, viaBotId, content } = message;
  const isKnown = isMessageSentHere(id, chatId) && !viaBotId && !content.action;
  if (!isKnown) return { '@type': 'newMessage', id, chatId, message } as const;
  return { '@type': 'updateMessage', id, chatId, message: { ...CLEARED_BY_SENDING, ...message } } as const;
}

function toEditUpdates(message: Api.TypeMessage): (AppUpdate | undefined)[] {
  const record = takeMessage(message);
  if (!record) return [];
  const { isOutgoing: _, ...edited } = record;
  const { id, chatId } = record;
  return [
    toThreadInfoUpdate([message]),
    { '@type': 'updateMessage', id, chatId, message: { ...CLEARED_BY_EDIT, ...edited } },
  ];
}

/** Stores what later downloads need and returns the record for the page. */
function takeMessage(message: Api.TypeMessage): AppMessage | undefined {
  if (message instanceof Api.MessageEmpty) {
    if (isDebugLogEnabled()) console.error('Unexpected update:', message.className);
    return undefined;
  }
  if (hasStorableMedia(message)) addMessageToLocalDb(message);
  return toAppMessage(peerIdOfPeer(message.peerId), message);
}

function isReplyDemanded(message: Api.TypeMessage) {
  const markup = message instanceof Api.Message ? message.replyMarkup : undefined;
  return (
    markup instanceof Api.ReplyKeyboardForceReply &&
    (!markup.selective || Boolean(message instanceof Api.Message && message.mentioned))
  );
}

/**
 * Remembers the message as sent from here, in any chat. If the code that sent it has already remembered
 * its chat, only that chat counts.
 */
function rememberSentMessage({ id }: { id: number }) {
  confirmSentMessage(id);
  return undefined;
}
