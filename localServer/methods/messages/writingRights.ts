/*
 * Decides whether a user may write to a peer, and whether the text is short enough. `rightFor`
 * turns the media into the name of a permission, which `checkMayWrite` takes as `right` and tests
 * against blocks, privacy, bans and slow mode. The checks throw the failure that the client gets,
 * and return nothing when the message may go out.
 */
import { Api } from '../../schema';
import { type BannedRight, hasAdminRight, isAdmin, isForbidden, isOpenToGuests } from '../../views/rights';
import { idOf, isUser, userKey } from '../../world/peers';
import { isAllowed } from '../../world/privacy';
import type { GroupRow, PeerKey } from '../../world/types';
import type { World } from '../../world/world';
import { badRequest, forbidden, RequestFailure } from '../failure';
import { limitOf } from '../limits';
import type { Call } from '../registry';

const LONGEST_TEXT = 4096;

/**
 * A right that isn't listed here falls back to the general `CHAT_WRITE_FORBIDDEN`.
 */
const FORBIDDEN_TEXTS: Partial<Record<BannedRight, string>> = {
  sendPlain: 'CHAT_SEND_PLAIN_FORBIDDEN',
  sendPhotos: 'CHAT_SEND_PHOTOS_FORBIDDEN',
  sendVideos: 'CHAT_SEND_VIDEOS_FORBIDDEN',
  sendAudios: 'CHAT_SEND_AUDIOS_FORBIDDEN',
  sendVoices: 'CHAT_SEND_VOICES_FORBIDDEN',
  sendRoundvideos: 'CHAT_SEND_ROUNDVIDEOS_FORBIDDEN',
  sendDocs: 'CHAT_SEND_DOCS_FORBIDDEN',
  sendStickers: 'CHAT_SEND_STICKERS_FORBIDDEN',
  sendGifs: 'CHAT_SEND_GIFS_FORBIDDEN',
  sendGames: 'CHAT_SEND_GAME_FORBIDDEN',
  sendInline: 'CHAT_SEND_INLINE_FORBIDDEN',
  sendPolls: 'CHAT_SEND_POLL_FORBIDDEN',
  sendMedia: 'CHAT_SEND_MEDIA_FORBIDDEN',
};

/** Fails if the caller may not send this there. Scheduled messages, with `isLater`, don't have to wait in slow mode. */
export function checkMayWrite(call: Call, to: PeerKey, right: BannedRight, isLater = false): void {
  const { world, userId } = call;
  if (isUser(to)) {
    // Blocks count in both directions, and each has its own error, so the sender can tell who
    // blocked whom.
    if (world.account(userId).blocked.has(to)) throw badRequest('YOU_BLOCKED_USER');
    if (world.account(idOf(to)).blocked.has(userKey(userId))) throw badRequest('USER_IS_BLOCKED');
    const isSpoken = right === 'sendVoices' || right === 'sendRoundvideos';
    if (isSpoken && !isAllowed(world, idOf(to), 'VoiceMessages', userId)) throw badRequest('VOICE_MESSAGES_FORBIDDEN');
    return;
  }
  const group = world.group(to)!;
  if (group.migratedTo) throw badRequest('PEER_ID_INVALID');
  // Posts in a channel depend on the admin right alone. The return skips the bans and slow mode
  // below.
  if (group.isBroadcast) {
    if (!hasAdminRight(group, userId, 'postMessages')) throw forbidden('CHAT_ADMIN_REQUIRED');
    return;
  }
  const now = world.now();
  if (!isOpenToGuests(group) && !group.members.has(userId)) throw forbidden('CHAT_WRITE_FORBIDDEN');
  // The ban on all messages goes first, so a member who has it gets the general error and not the
  // one for this kind of media.
  if (isForbidden(group, userId, 'sendMessages', now)) throw forbidden('CHAT_WRITE_FORBIDDEN');
  if (isForbidden(group, userId, right, now)) throw forbidden(FORBIDDEN_TEXTS[right] ?? 'CHAT_WRITE_FORBIDDEN');
  const nextDate = isLater ? undefined : nextWritingDate(world, group, userId);
  // The error tells how many seconds are left. With a last message at 1000, a pause of 30 and the
  // time at 1010, it is `SLOWMODE_WAIT_20`.
  if (nextDate) throw new RequestFailure(420, `SLOWMODE_WAIT_${nextDate - now}`);
}

/** Captions have to be shorter than messages without media. */
export function checkLength({ user }: Call, text: string, media?: Api.TypeMessageMedia): void {
  // The preview of a link doesn't make the text a caption, so such a message has the longer limit.
  const isCaption = media && !(media instanceof Api.MessageMediaWebPage);
  if (isCaption && text.length > limitOf(user, 'captionLength')) throw badRequest('MEDIA_CAPTION_TOO_LONG');
  if (text.length > LONGEST_TEXT) throw badRequest('MESSAGE_TOO_LONG');
}

/** The permission that a member needs to send this. */
export function rightFor(media: Api.TypeMessageMedia | undefined): BannedRight {
  // A text with a link preview needs the same permission as a text without one.
  if (!media || media instanceof Api.MessageMediaWebPage) return 'sendPlain';
  if (media instanceof Api.MessageMediaPhoto) return 'sendPhotos';
  if (media instanceof Api.MessageMediaPoll) return 'sendPolls';
  if (media instanceof Api.MessageMediaGame) return 'sendGames';
  // The attributes below exist only on a full document, so anything else ends here with the
  // general media right.
  if (!(media instanceof Api.MessageMediaDocument) || !(media.document instanceof Api.Document)) return 'sendMedia';
  const { attributes } = media.document;
  // Stickers and GIFs have to be looked for before the loop. Such a document can carry a video
  // attribute too, and the loop would then call it a video.
  if (attributes.some((one) => one instanceof Api.DocumentAttributeSticker)) return 'sendStickers';
  if (attributes.some((one) => one instanceof Api.DocumentAttributeAnimated)) return 'sendGifs';
  for (const attribute of attributes) {
    if (attribute instanceof Api.DocumentAttributeVideo)
      return attribute.roundMessage ? 'sendRoundvideos' : 'sendVideos';
    if (attribute instanceof Api.DocumentAttributeAudio) return attribute.voice ? 'sendVoices' : 'sendAudios';
  }
  return 'sendDocs';
}

/** The time when a member may write again in slow mode. */
export function nextWritingDate(world: World, group: GroupRow, userId: bigint): number | undefined {
  const { slowModeSeconds, key } = group;
  if (!slowModeSeconds || isAdmin(group, userId)) return undefined;
  const ids = world.histories.idsOf(key, key);
  // Goes from the newest message back and stops at the first one that is too old to matter, which
  // keeps the search short in a long history. With a pause of 60 and the time at 1000, a message
  // of the user from 960 gives 1020, while one from 940 ends the search. Messages of others and
  // service messages are passed over.
  for (let i = ids.length - 1; i >= 0; i--) {
    const message = world.messageAt(key, ids[i]);
    if (!message || message.date + slowModeSeconds <= world.now()) return undefined;
    if (message.senderId === userId && !message.action) return message.date + slowModeSeconds;
  }
  return undefined;
}
