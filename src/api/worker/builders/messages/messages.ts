/*
 * Builds the app's record of a message from its protocol form. toAppMessage settles what ordinary
 * and service messages share, above all sender and direction, then adds either detailsOf or the
 * action of a service message. Both depend on the own user id, which has to be stored before
 * messages are built. hasStorableMedia stands apart and looks at the protocol message itself, not
 * at the record.
 */
import { omitAbsentFields } from '../../../../shared/collections';
import { emojiOnlyCountOf } from '../../../../shared/localMessages/emojiOnlyCount';
import { serverNowSeconds } from '../../../../shared/serverTime';
import type { AppMessage } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { getOwnUserId } from '../../ownUser';
import { peerIdOf, peerIdOfPeer } from '../../peerIds';
import { toAppName } from '../names';
import { toAppReactions } from '../reactions';
import { toAppKeyboard } from './keyboards';
import { toAppMessageAction } from './messageActions';
import { toAppMessageContent } from './messageContent';
import { toAppForwardInfo, toAppReplyInfo } from './messageHeaders';

/** In seconds. Clocks differ a little, so a message dated a moment ahead isn't taken for a scheduled one. */
const SCHEDULED_DATE_MARGIN = 10;

/** Builds the record of a message, for the chat that the message itself names. */
export function messageRecordOf(message: Api.TypeMessage): AppMessage | undefined {
  // An empty message has neither a date nor a sender to build from and gives undefined.
  return message instanceof Api.Message || message instanceof Api.MessageService
    ? toAppMessage(peerIdOfPeer(message.peerId), message)
    : undefined;
}

export function toAppMessage(chatId: string, message: Api.Message | Api.MessageService): AppMessage {
  const { date, mentioned, mediaUnread, out, post, replyTo } = message;
  const ownUserId = getOwnUserId();
  const senderId = message.fromId && peerIdOfPeer(message.fromId);
  // In the chat with oneself the server may leave out the sender and the out flag, so such a note
  // is recognised by its chat.
  const isOwnNote = !senderId && chatId === ownUserId;
  const isForwarded = message instanceof Api.Message && Boolean(message.fwdFrom);
  // An own channel post isn't outgoing, as it appears in the name of the channel. A note to
  // oneself is outgoing unless it was forwarded there.
  const isOutgoing = Boolean(out && !post) || (isOwnNote && !isForwarded);

  // The sender falls back in order: the named one, the own user for an own channel post, then the
  // chat itself. A post by others in a channel thus has the channel as its sender.
  return {
    id: message.id,
    chatId,
    isOutgoing,
    date,
    senderId: senderId ?? (out && post ? ownUserId : undefined) ?? chatId,
    isScheduled: date > serverNowSeconds() + SCHEDULED_DATE_MARGIN,
    hasUnreadMention: Boolean(mentioned && mediaUnread),
    ...omitAbsentFields({
      isSilent: message.silent,
      isMediaUnread: mediaUnread,
      isMentioned: mentioned,
      replyInfo: replyTo && toAppReplyInfo(replyTo),
    }),
    ...(message instanceof Api.Message
      ? detailsOf(message, isOwnNote)
      : {
          content: omitAbsentFields({
            action: toAppMessageAction(
              message.action,
              senderId,
              peerIdOfPeer(message.peerId),
              Boolean(post),
              isOutgoing,
            ),
          }),
          isForwardingAllowed: true,
        }),
  };
}

function detailsOf(message: Api.Message, isOwnNote: boolean) {
  const { editDate, fwdFrom, media, noForwards, reactions, replyMarkup, viaBotId } = message;
  // Built first, because the emoji count and the album flag below are derived from the finished
  // content.
  const content = toAppMessageContent(message);
  const groupedId = message.groupedId?.toString();
  // Paid media counts as protected even without noForwards, yet isForwardingAllowed depends on
  // noForwards alone, so the two flags can both be true.
  const isPaidMedia = media instanceof Api.MessageMediaInvoice && Boolean(media.extendedMedia);

  // An edit that the server asks to hide leaves isEdited false but keeps editDate. Files, audio
  // and stickers keep their groupedId but get isInAlbum false, so a group of three photos forms an
  // album and a group of three files doesn't.
  return {
    content,
    isEdited: Boolean(editDate && !message.editHide),
    isProtected: Boolean(noForwards) || isPaidMedia,
    isForwardingAllowed: !noForwards,
    ...omitAbsentFields({
      viewsCount: message.views,
      forwardsCount: message.forwards,
      isFromScheduled: message.fromScheduled,
      isPinned: message.pinned,
      reactions: reactions && toAppReactions(reactions),
      emojiOnlyCount: emojiOnlyCountOf(content, groupedId),
      forwardInfo: fwdFrom && toAppForwardInfo(fwdFrom, isOwnNote),
      editDate,
      viaBotId: viaBotId === undefined ? undefined : peerIdOf(viaBotId, 'user'),
      postAuthorTitle: toAppName(message.postAuthor),
      hasComments: message.replies?.comments,
      ...(groupedId && { groupedId, isInAlbum: !(content.document || content.audio || content.sticker) }),
      ...toAppKeyboard(message, isPaidMedia),
      ...(replyMarkup instanceof Api.ReplyKeyboardHide && {
        shouldHideKeyboardButtons: true,
        isHideKeyboardSelective: replyMarkup.selective,
      }),
    }),
  };
}

/** Whether later requests need the message's media: downloads, forwards or deletions. */
export function hasStorableMedia(message: Api.TypeMessage): message is Api.Message | Api.MessageService {
  // This asks whether the action has the key at all, not what the photo holds.
  if (message instanceof Api.MessageService) return 'photo' in message.action;
  const media = message instanceof Api.Message ? message.media : undefined;
  // Follows the page's own media: a photo counts, a document only if its mime type starts with
  // "video".
  if (media instanceof Api.MessageMediaWebPage) {
    const { webpage: page } = media;
    return (
      page instanceof Api.WebPage &&
      (page.photo instanceof Api.Photo ||
        (page.document instanceof Api.Document && page.document.mimeType.startsWith('video')))
    );
  }
  if (media instanceof Api.MessageMediaGame) {
    return media.game.document instanceof Api.Document || media.game.photo instanceof Api.Photo;
  }
  // A preview of extended media is enough here; it needn't have arrived in full.
  if (media instanceof Api.MessageMediaInvoice) return Boolean(media.photo || media.extendedMedia);
  // Decided by the class alone. Media with a timer counts too, although toAppMediaContent gives no
  // content for it.
  return media instanceof Api.MessageMediaPhoto || media instanceof Api.MessageMediaDocument;
}
