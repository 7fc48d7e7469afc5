import { getMessageReplyInfo, isActionMessage, shouldLeadAlbum } from '../../../global/helpers/messages';
import { getDayStartAt } from '../../../shared/formats/dateFormats';
import type { AppMessage } from '../../../shared/types';

/** Media that were sent together and are shown as one entry. */
export type MessageAlbum = {
  albumId: string;
  messages: AppMessage[];
  /** The message with the caption and the comments. */
  mainMessage: AppMessage;
};

/** Consecutive messages of one sender, shown as one block. */
export type SenderGroup = (AppMessage | MessageAlbum)[];

export type MessageDateGroup = {
  /** The date of the first message, in seconds. */
  originalDate: number;
  /** The start of the day, in milliseconds. */
  datetime: number;
  senderGroups: SenderGroup[];
};

const MAX_GROUP_PAUSE = 600; // seconds

export function isAlbum(item: AppMessage | MessageAlbum): item is MessageAlbum {
  return 'albumId' in item;
}

/** Splits sorted messages into days, and the days into groups of one sender. Messages of an album become one item. */
export function groupMessages(
  messages: readonly AppMessage[],
  firstUnreadId?: number,
  topMessageId?: number,
  isChatWithSelf = false,
): MessageDateGroup[] {
  const startDay = ({ date }: AppMessage, datetime = getDayStartAt(date * 1000)): MessageDateGroup => ({
    originalDate: date,
    datetime,
    senderGroups: [[]],
  });

  let day = startDay(messages[0]);
  let album: MessageAlbum | undefined;
  const days = [day];

  for (const [index, message] of messages.entries()) {
    const next = messages[index + 1] as AppMessage | undefined;

    if (!message.isInAlbum) {
      day.senderGroups.at(-1)!.push(message);
    } else if (album) {
      album.messages.push(message);
      if (shouldLeadAlbum(message, album.mainMessage)) album.mainMessage = message;
    } else {
      album = { albumId: message.groupedId!, messages: [message], mainMessage: message };
    }
    if (album && next?.groupedId !== album.albumId) {
      day.senderGroups.at(-1)!.push(reuseAlbum(album));
      album = undefined;
    }
    if (!next) break;

    const nextDatetime = getDayStartAt(next.date * 1000);
    // If the user has set the clock back, their new message can be older than those before it. It stays in the current
    // day, so that no day appears twice.
    if (nextDatetime > day.datetime) {
      day = startDay(next, nextDatetime);
      days.push(day);
    } else if (
      next.id === firstUnreadId ||
      areFromDifferentGroups(message, next) ||
      (topMessageId !== undefined &&
        next.id !== topMessageId &&
        (message.id === topMessageId || endsWithAlbumOf(day.senderGroups.at(-1)!, topMessageId))) ||
      (isChatWithSelf && message.forwardInfo?.senderUserId !== next.forwardInfo?.senderUserId)
    ) {
      day.senderGroups.push([]);
    }
  }

  // An album belongs to the group in which it ends. The group in which it began can be empty.
  for (const current of days) current.senderGroups = current.senderGroups.filter((group) => group.length);
  return days.filter(({ senderGroups }) => senderGroups.length);
}

function areFromDifferentGroups(message: AppMessage, next: AppMessage) {
  return (
    message.senderId !== next.senderId ||
    message.isOutgoing !== next.isOutgoing ||
    isStandingAlone(message) ||
    isStandingAlone(next) ||
    getTopicId(message) !== getTopicId(next) ||
    next.date - message.date > MAX_GROUP_PAUSE
  );
}

/** A group has one label with its topic, in lists that contain the messages of all topics. */
function getTopicId(message: AppMessage) {
  const { isForumTopic, replyToTopId, replyToMsgId } = getMessageReplyInfo(message) ?? {};
  return isForumTopic ? (replyToTopId ?? replyToMsgId) : undefined;
}

function isStandingAlone(message: AppMessage) {
  return isServiceRow(message) || Boolean(message.inlineButtons);
}

/** Whether the message is a row between the bubbles. Phone calls are action messages, too, but have a bubble. */
export function isServiceRow(message: AppMessage) {
  return isActionMessage(message) && !message.content.action?.phoneCall;
}

function endsWithAlbumOf(group: SenderGroup, messageId: number) {
  const last = group.at(-1);
  return last !== undefined && isAlbum(last) && last.mainMessage.id === messageId;
}

const knownAlbums = new WeakMap<AppMessage, MessageAlbum>();

/** Returns the previous record if the album has the same messages, so that it isn't rendered again. */
function reuseAlbum(album: MessageAlbum) {
  const [first] = album.messages;
  const known = knownAlbums.get(first);
  if (
    known?.messages.length === album.messages.length &&
    known.messages.every((message, index) => message === album.messages[index])
  ) {
    return known;
  }
  knownAlbums.set(first, album);
  return album;
}
