/*
 * Reads the text of a message and what it contains: links, emoji, login codes and transcriptions.
 * All link lookups end in `matchLink`, so a single pattern decides what a link is. Messages are
 * never changed here; where a text has to differ, the caller gets a new object. Functions that
 * depend on settings or transcriptions use the global state unless another one is passed.
 */
import {
  ApiMessageEntityTypes,
  LINK_REGEX_SOURCE,
  SERVICE_NOTIFICATIONS_USER_ID,
  UNSUPPORTED_MESSAGE_TEXT,
} from '../../shared/constants';
import { memoizeByObject } from '../../shared/memoize';
import type {
  AppCustomEmojiEntity,
  AppFormattedText,
  AppMessage,
  AppMessageContent,
  AppMessageEntity,
} from '../../shared/types';
import { getGlobal } from '..';
import type { Transcription } from '../types';
import { isActionMessage, isLocalServiceNotification, isMessageLocal } from './messages';

/**
 * Must not get the `g` flag: `match` would then return no groups, and `matchLink` takes the domain
 * from the third one.
 */
const LINK_PATTERN = new RegExp(LINK_REGEX_SOURCE, 'i');
/**
 * Nothing before the code may be a digit, and a character other than a digit must follow it.
 * `Login code: 12345.` gives `12345`, but `12345678` gives nothing, not even in part.
 */
const LOGIN_CODE_PATTERN = /^\D*([\d-]{5,7})\D/;

/**
 * A new kind of content has to be added here. Otherwise `getMessageText` returns the unsupported
 * notice for it when it has no text. `satisfies` rejects names that aren't keys of the content.
 */
const KINDS_WITHOUT_TEXT = [
  'sticker',
  'photo',
  'video',
  'audio',
  'voice',
  'document',
  'contact',
  'poll',
  'webPage',
  'invoice',
  'location',
  'game',
  'storyData',
  'giveaway',
  'giveawayResults',
] as const satisfies readonly (keyof AppMessageContent)[];

/** Messages of types that this version doesn't know count as text, and are shown as unsupported. */
export function hasMessageText({ content }: Pick<AppMessage, 'content'>) {
  // A photo with a caption has text, a photo alone has none, and empty content counts as text. So
  // does an action, unless it is a phone call.
  return (
    Boolean(content.text?.text) || !(KINDS_WITHOUT_TEXT.some((kind) => content[kind]) || content.action?.phoneCall)
  );
}

export function getMessageText(message: Pick<AppMessage, 'content'>) {
  // `||` also replaces an empty text with the notice, which `??` would let through.
  return hasMessageText(message) ? message.content.text?.text || UNSUPPORTED_MESSAGE_TEXT : undefined;
}

export function getMessageTranscription({ transcriptionId }: AppMessage, global = getGlobal()) {
  if (!transcriptionId) return undefined;
  // The cast admits that the state may hold no transcription for this id.
  return (global.transcriptions[transcriptionId] as Transcription | undefined)?.text;
}

export function isEmojiOnlyMessage({ content, emojiOnlyCount }: AppMessage) {
  if (content.sticker || content.video?.isRound) return true;

  const { text, ...otherContent } = content;
  if (!text || Object.values(otherContent).some(Boolean)) return false;
  // `every` is true for an empty list, so plain emoji without entities pass. A single entity of
  // another type, such as bold, is enough to fail.
  return Boolean(emojiOnlyCount && (text.entities ?? []).every(isCustomEmojiEntity));
}

/**
 * Excludes any entity, while `getMessageSingleCustomEmoji` requires exactly one, so at most one of
 * the two returns a value for a message.
 */
export function getMessageSingleRegularEmoji({ content: { text }, emojiOnlyCount }: AppMessage) {
  return emojiOnlyCount === 1 && !text?.entities?.length ? text?.text : undefined;
}

export function getMessageSingleCustomEmoji({ content: { text }, emojiOnlyCount }: AppMessage) {
  const entities = text?.entities ?? [];
  const [entity] = entities;
  return emojiOnlyCount === 1 && entities.length === 1 && isCustomEmojiEntity(entity) ? entity.documentId : undefined;
}

export function getFirstLinkInMessage(message: Pick<AppMessage, 'content'>) {
  const { text } = message.content;
  if (!text) return undefined;

  const textUrl = text.entities?.find((entity) => entity.type === ApiMessageEntityTypes.TextUrl);
  const url = text.entities?.find((entity) => entity.type === ApiMessageEntityTypes.Url);
  // The type of entity decides, not its place in the text. An entity whose address doesn't match
  // the pattern yields `undefined`, and the search goes on with the next source.
  return (
    (textUrl && describeLink(textUrl.url)) ??
    (url && describeLink(text.text.slice(url.offset, url.offset + url.length))) ??
    matchLink(text.text)
  );
}

/**
 * Ignores entities, so an address hidden behind a word isn't found here, unlike in
 * `getFirstLinkInMessage`.
 */
export function matchLinkInMessageText({ content }: Pick<AppMessage, 'content'>) {
  return content.text && matchLink(content.text.text);
}

export function containsCustomEmoji({ entities }: AppFormattedText) {
  return Boolean(entities?.some(isCustomEmojiEntity));
}

/**
 * Only the entities go. The characters they covered stay in the text, so the other offsets remain
 * valid.
 */
export function stripCustomEmoji(text: AppFormattedText): AppFormattedText {
  return text.entities ? { ...text, entities: text.entities.filter((entity) => !isCustomEmojiEntity(entity)) } : text;
}

/** Hides login codes in the chat list, so that people nearby can't read them. */
export function getMessageTextWithCodeSpoiler(
  message: Pick<AppMessage, 'content'> & { chatId?: string },
  shouldHideLoginCode = false,
  global = getGlobal(),
) {
  const { text } = message.content;
  const isCovered =
    shouldHideLoginCode &&
    message.chatId === SERVICE_NOTIFICATIONS_USER_ID &&
    !global.settings.byKey.shouldShowLoginCodeInChatList;
  return text && isCovered ? coverLoginCode(text) : text;
}

/**
 * `allowOutgoing` lifts only the condition on outgoing messages. Local, scheduled and action
 * messages stay excluded.
 */
export function isMessageTranslatable(message: AppMessage, allowOutgoing = false) {
  return Boolean(
    message.content.text?.text &&
      !message.emojiOnlyCount &&
      !message.content.game &&
      (allowOutgoing || !message.isOutgoing) &&
      !isMessageLocal(message) &&
      !isLocalServiceNotification(message) &&
      !isActionMessage(message) &&
      !message.isScheduled,
  );
}

// Memoized, because a new object for the same message would cause a new render.
const coverLoginCode = memoizeByObject((formattedText: AppFormattedText): AppFormattedText => {
  const { text, entities = [] } = formattedText;
  const code = text.match(LOGIN_CODE_PATTERN)?.[1];
  if (!code) return formattedText;

  const spoiler: AppMessageEntity = {
    type: ApiMessageEntityTypes.Spoiler,
    offset: text.indexOf(code),
    length: code.length,
  };
  // Sorts a fresh array, as `sort` works in place and the entities of the message must stay
  // untouched.
  return { text, entities: [...entities, spoiler].sort((a, b) => a.offset - b.offset) };
});

/**
 * Keeps the whole address of a link entity, because some addresses contain letters that `LINK_PATTERN` doesn't match.
 */
function describeLink(url: string) {
  // The pattern still has to match somewhere, because the domain comes from it.
  const link = matchLink(url);
  return link && { ...link, url };
}

function matchLink(text: string) {
  const match = text.match(LINK_PATTERN);
  return match ? { url: match[0], domain: match[3] } : undefined;
}

function isCustomEmojiEntity(entity: AppMessageEntity): entity is AppCustomEmojiEntity {
  return entity.type === ApiMessageEntityTypes.CustomEmoji;
}
