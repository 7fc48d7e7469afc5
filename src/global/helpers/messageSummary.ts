import { ApiMessageEntityTypes, UNSUPPORTED_MESSAGE_TEXT } from '../../shared/constants';
import { startsRightToLeft } from '../../shared/formats/textDirection';
import { truncateText } from '../../shared/formats/truncateText';
import type { TranslateFunction } from '../../shared/translateFunction';
import type { AppMessage, AppMessageEntity, AppStoryData, AppUser } from '../../shared/types';
import { getGlobal } from '..';
import { getMessageText, getMessageTranscription } from './messageText';
import { getUserFirstOrLastName } from './users';

export const SUMMARY_TRUNCATE_LENGTH = 80;

const SPOILER_SIGNS = ['⠺', '⠵', '⠞', '⠟'];

/** Returns a single line for chat lists, notifications and replies. A length of 0 means no limit. */
export function buildMessageSummary(
  translate: TranslateFunction,
  message: AppMessage,
  noEmoji = false,
  truncateLength = SUMMARY_TRUNCATE_LENGTH,
  isExtended = false,
) {
  const emoji = noEmoji ? undefined : getMessageContentEmoji(message);
  const text = truncateText(getMessageSummaryText(message) ?? '', truncateLength);
  const description = describeMessageContent(translate, message, text, isExtended);
  return emoji ? `${emoji} ${description}` : description;
}

/** Returns the text with hidden spoilers. For voice and round video messages, the transcription comes first. */
export function getMessageSummaryText(message: AppMessage) {
  const transcription = getMessageTranscription(message);
  const text = getMessageText(message);
  if (!text) return transcription;

  const maskedText = maskSpoilers(text, message.content.text?.entities);
  return transcription ? `${transcription}\n${maskedText}` : maskedText;
}

export function getMessageContentEmoji({ content, isInAlbum }: AppMessage) {
  if (isInAlbum || content.photo) return '🖼';
  if (content.video) return '📹';
  if (content.sticker) return content.sticker.emoji;
  if (content.audio) return '🎧';
  if (content.voice) return '🎤';
  if (content.document) return '📎';
  return content.poll ? '📊' : undefined;
}

/** Describes the message with `text` in place of its own text. It may be shortened, masked or an element. */
export function describeMessageContent(
  translate: TranslateFunction,
  message: AppMessage,
  text: string | undefined,
  isExtended?: boolean,
): string;
export function describeMessageContent<Text>(
  translate: TranslateFunction,
  message: AppMessage,
  text: Text | undefined,
): Text | string;
export function describeMessageContent(
  translate: TranslateFunction,
  message: AppMessage,
  text: unknown,
  isExtended = false,
) {
  const { content } = message;
  const fixedText = describeWordlessContent(translate, message);
  if (fixedText) return fixedText;

  const { name, givesWayToText } = nameMedia(translate, message, isExtended);
  if (!text || !(content.text || givesWayToText)) return name || translate(UNSUPPORTED_MESSAGE_TEXT);
  return isExtended && name && !givesWayToText ? `${name}\n${text}` : text;
}

/** Returns the name of the media. In the extended form, some media have both their name and the text of the message. */
function nameMedia(
  translate: TranslateFunction,
  { content, groupedId }: AppMessage,
  isExtended: boolean,
): { name?: string; givesWayToText?: boolean } {
  const { photo, video, sticker, audio, voice, document, contact, poll, invoice } = content;

  if (contact) return { name: translate('AttachContact') };
  if (poll) return { name: poll.summary.question };
  if (invoice?.extendedMedia) return { name: invoice.title };
  if (invoice) {
    // A left-to-right text decides the direction, also after an Arabic word. Otherwise narrow rows, which shorten the
    // line at its end, would cut off the beginning of the text.
    const mark = translate.isRtl && !startsRightToLeft(invoice.text) ? '\u200e' : '';
    return { name: `${mark}${translate('PaymentInvoice')}: ${invoice.text}` };
  }
  if (document) return { name: document.fileName, givesWayToText: !isExtended };
  if (voice) return { name: translate('AttachAudio'), givesWayToText: true };
  if (audio) {
    const name = [audio.title, audio.performer].filter(Boolean).join(' — ');
    return name ? { name } : { name: translate('AttachMusic'), givesWayToText: true };
  }
  if (sticker) return { name: translate('AttachSticker').trim() };
  if (video) return { name: translate(video.isGif ? 'AttachGif' : 'AttachVideo'), givesWayToText: true };
  if (photo) return { name: translate('AttachPhoto'), givesWayToText: true };
  return groupedId ? { name: translate('lng_in_dlg_album'), givesWayToText: true } : {};
}

function describeWordlessContent(translate: TranslateFunction, message: AppMessage) {
  const { location, game, giveaway, giveawayResults, storyData } = message.content;

  if (storyData) return describeStory(translate, message, storyData);
  if (giveawayResults) return translate('Message.GiveawayEndedWinners', giveawayResults.winnersCount);
  if (giveaway) return translate('BoostingGiveawayChannelStarted');
  if (game) return `🎮 ${game.title}`;
  return location && translate(location.type === 'geoLive' ? 'Message.LiveLocation' : 'Message.Location');
}

function describeStory(translate: TranslateFunction, { chatId, isOutgoing }: AppMessage, { isMention }: AppStoryData) {
  if (!isMention) return translate('ForwardedStory');

  const name = getUserFirstOrLastName(getGlobal().users.byId[chatId] as AppUser | undefined);
  return translate(isOutgoing ? 'Chat.Service.StoryMentioned.You' : 'Chat.Service.StoryMentioned', name);
}

/** The mask has the same length as the text, so that the offsets of later entities stay valid. */
function maskSpoilers(text: string, entities: readonly AppMessageEntity[] = []) {
  if (!entities.some(({ type }) => type === ApiMessageEntityTypes.Spoiler)) return text;

  const characters = text.split('');
  for (const { type, offset, length } of entities) {
    if (type !== ApiMessageEntityTypes.Spoiler) continue;
    characters.fill('', offset, offset + length);
  }
  return characters.map((character) => character || pickSpoilerSign()).join('');
}

function pickSpoilerSign() {
  return SPOILER_SIGNS[Math.floor(Math.random() * SPOILER_SIGNS.length)];
}
