import { isActionMessage, shouldLeadAlbum } from '../../../global/helpers/messages';
import { getDayStartAt } from '../../../shared/formats/dateFormats';
import type { AppMessage } from '../../../shared/types';

/** Media that were sent together and are shown as one entry. */
export type MessageAlbum = {
  albumId: string;
  messages: AppMessage[];
  /** The one with the caption and the comments. */
  mainMessage: AppMessage;
};

/** Consecutive messages of one sender, shown as one block. */
export type SenderGroup = (AppMessage | MessageAlbum)[];

export type MessageDateGroup = {
  /** Of the first message, in seconds. */
  originalDate: number;
  /** The midnight with which its day begins, in milliseconds. */
  datetime: number;
  senderGroups: SenderGroup[];
};

const MAX_GROUP_PAUSE = 600; // seconds

export function isAlbum(item: AppMessage | MessageAlbum): item is MessageAlbum {
  return 'albumId' in item;
}

/** Splits sorted messages into days, the days into blocks of one sender, and puts albums together. */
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
    // Just after somebody has put back the clock, a message of their own is older than those before it. Days never repeat.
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

  // An album joins the group in which it ends, and may leave the one in which it began without any message.
  for (const current of days) current.senderGroups = current.senderGroups.filter((group) => group.length);
  return days.filter(({ senderGroups }) => senderGroups.length);
}

function areFromDifferentGroups(message: AppMessage, next: AppMessage) {
  return (
    message.senderId !== next.senderId ||
    message.isOutgoing !== next.isOutgoing ||
    isStandingAlone(message) ||
    isStandingAlone(next) ||
    next.date - message.date > MAX_GROUP_PAUSE
  );
}

function isStandingAlone(message: AppMessage) {
  return isServiceRow(message) || Boolean(message.inlineButtons);
}

/** Phone calls are told of by the service as well, but look like messages. */
export function isServiceRow(message: AppMessage) {
  return isActionMessage(message) && !message.content.action?.phoneCall;
}

function endsWithAlbumOf(group: SenderGroup, messageId: number) {
  const last = group.at(-1);
  return last !== undefined && isAlbum(last) && last.mainMessage.id === messageId;
}

const knownAlbums = new WeakMap<AppMessage, MessageAlbum>();

/** The same record as before for the same messages, so that an unchanged album is not rendered again. */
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
