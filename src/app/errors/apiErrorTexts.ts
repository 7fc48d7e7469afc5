/*
 * Turns errors from the server into text in the user's language, and picks out those that belong
 * to a payment. getReadableErrorText deals with slow mode first; otherwise it takes the message as
 * a code, looks up the English text, translates it and fills its gaps. The payment functions use a
 * table and a set of their own, so a code such as ADDRESS_CITY_INVALID has both a general text and
 * a short one for its form field. Nothing is kept between calls here, but the result depends on
 * the language that translate uses at that moment.
 */
import type { ErrorDialog, PaymentError } from '../../global/types';
import { IS_DEBUG } from '../../shared/constants';
import { translateNumbered } from '../../shared/translateFunction';
import { translate } from '../localization';

/**
 * The English text is itself what translate receives, so new wording here or in the table below
 * also needs a matching key in the language packs. Both street lines share one text and so one
 * translation.
 */
const WRONG_ADDRESS = 'The address you provided is not valid';

/** Texts for errors from the server. All others get the same general text. */
const READABLE_ERROR_TEXTS: Record<string, string> = {
  CHAT_RESTRICTED: "You can't send messages in this chat, you were restricted",
  CHAT_SEND_POLL_FORBIDDEN: "You can't create polls in this chat",
  CHAT_SEND_STICKERS_FORBIDDEN: "You can't send stickers in this chat",
  CHAT_SEND_GIFS_FORBIDDEN: "You can't send GIFs in this chat",
  CHAT_SEND_MEDIA_FORBIDDEN: "You can't send media in this chat",
  CHAT_LINK_EXISTS: "The chat is public, you can't hide the history from new users",
  SLOWMODE_WAIT_X:
    'Slowmode is enabled in this chat: you must wait for the specified number of seconds before sending another message to the chat.',
  USER_BANNED_IN_CHANNEL: "You're banned from sending messages in supergroups / channels",
  USER_IS_BLOCKED: 'You were blocked by this user',
  YOU_BLOCKED_USER: 'You blocked this user',
  IMAGE_PROCESS_FAILED: 'The image could not be processed',
  MEDIA_EMPTY: 'The file you tried to send is empty',
  MEDIA_INVALID: 'The file you tried to send is not valid',
  PHOTO_CROP_SIZE_SMALL: 'The photo is too small, please choose another one',
  PHOTO_EXT_INVALID: 'Photos of this file type are not supported',
  PHOTO_INVALID_DIMENSIONS: 'The photo is too large, too small or too narrow',
  PHOTO_SAVE_FILE_INVALID: 'The photo could not be saved, please choose another one',
  MESSAGE_DELETE_FORBIDDEN:
    "You can't delete one of the messages you tried to delete, most likely because it is a service message.",
  VOICE_MESSAGES_FORBIDDEN: "This user doesn't accept voice messages",
  MESSAGE_POLL_CLOSED: 'The poll is closed',
  OPTION_INVALID: "This answer can't be chosen anymore",
  REVOTE_NOT_ALLOWED: 'You have already answered this quiz',
  POLL_QUESTION_INVALID: 'The question is too long',
  POLL_ANSWERS_INVALID: 'The poll has too few or too many answers',
  POLL_ANSWER_INVALID: 'One of the answers is too long',
  QUERY_ID_INVALID: 'This has expired, please ask the bot again',
  RESULT_ID_INVALID: 'This result is out of date, please ask the bot again',
  MESSAGE_EDIT_TIME_EXPIRED: "You can't edit this message anymore, too much time has passed",
  TOPIC_CLOSED: 'This topic is closed',
  TOPIC_DELETED: 'This topic was deleted',
  TOPIC_ID_INVALID: 'This topic was deleted',
  TOPIC_TITLE_EMPTY: 'A topic needs a name',
  PRIVACY_TOO_LONG: 'The rule names too many people and chats',
  PINNED_TOO_MUCH: 'No more topics can be pinned',
  PINNED_DIALOGS_TOO_MUCH: 'Sorry, you can only pin 5 chats to the top',
  CHANNEL_PRIVATE: 'This channel or group is private',
  MEDIA_CAPTION_TOO_LONG: 'The caption is too long',
  ADDRESS_STREET_LINE1_INVALID: WRONG_ADDRESS,
  ADDRESS_STREET_LINE2_INVALID: WRONG_ADDRESS,
  ADDRESS_CITY_INVALID: 'The city you provided is not valid',
  ADDRESS_COUNTRY_INVALID: 'The country you provided is not valid',
  ADDRESS_POSTCODE_INVALID: 'The postal code you provided is not valid',
  ADDRESS_STATE_INVALID: 'The state you provided is not valid',
  REQ_INFO_NAME_INVALID: 'The name you provided is not valid',
  REQ_INFO_PHONE_INVALID: 'The phone number you provided is not valid',
  REQ_INFO_EMAIL_INVALID: 'The email you provided is not valid',
  LINK_NOT_MODIFIED: 'The discussion group is already linked to this channel',
  MESSAGE_TOO_LONG: 'The message is too long',
  SERVICE_WORKER_DISABLED:
    'Service Worker is disabled. Streaming media may not be supported. Try reloading the page without holding <Shift> key',
  MESSAGE_TOO_LONG_PLEASE_REMOVE_CHARACTERS:
    'The provided message is too long. Please remove {EXTRA_CHARS_COUNT} character{PLURAL_S}.',
  FRESH_RESET_AUTHORISATION_FORBIDDEN:
    'You can’t logout other sessions if less than 24 hours have passed since you logged on the current session',
  BOTS_TOO_MUCH: 'There are too many bots in this chat',
  BOT_GROUPS_BLOCKED: "This bot can't be added to groups",
  USERS_TOO_MUCH: 'The group has as many members as it can have',
  USER_CHANNELS_TOO_MUCH: 'This user is in too many groups and channels already',
  USER_KICKED: 'This user was removed from the group',
  USER_NOT_MUTUAL_CONTACT: 'Only people who have you in their contacts can be added',
  USER_PRIVACY_RESTRICTED: "The privacy settings of this user don't allow that",
  INVITE_HASH_EMPTY: 'The invite link is incomplete',
  INVITE_HASH_EXPIRED: 'The invite link has expired',
  INVITE_HASH_INVALID: 'The invite link is not valid',
  CHANNELS_TOO_MUCH: 'You are in too many groups and channels, please leave some of them first',
  USER_ALREADY_PARTICIPANT: 'You already in the group',
  USER_RESTRICTED: "Your account is limited: you can't create groups and channels now",
  FIRSTNAME_INVALID: 'This first name is not valid',
  ABOUT_TOO_LONG: 'The bio is too long',
  CHAT_TITLE_EMPTY: 'Please enter a name for the chat',
  CHAT_ABOUT_TOO_LONG: 'The description is too long',
  CHANNELS_ADMIN_PUBLIC_TOO_MUCH: 'You are an admin of too many public groups and channels',
  USERNAME_OCCUPIED: 'This username is already taken',
  CONTACT_NAME_EMPTY: 'Please enter a name for the contact',
  HIDE_REQUESTER_MISSING: 'Another admin has already answered this request',
  SCHEDULE_DATE_INVALID: "Messages can't be scheduled for this date",
  WALLPAPER_FILE_INVALID: "This picture can't be used as a wallpaper",
  WALLPAPER_DIMENSIONS_INVALID: 'The picture is too small or too narrow for a wallpaper',
  ADMINS_TOO_MUCH: 'There are too many admins',
  ADMIN_RANK_EMOJI_NOT_ALLOWED: "The title of an admin can't have emoji",
  ADMIN_RANK_INVALID: 'The title of the admin is not valid or too long',
  FRESH_CHANGE_ADMINS_FORBIDDEN: "You were just elected admin, you can't add or modify other admins yet",
  INPUT_USER_DEACTIVATED: 'This user has deleted their account',
  BOT_PRECHECKOUT_TIMEOUT: 'The request for payment has expired',
  PEERS_LIST_EMPTY: 'No chats are added to the list',
  FILTERS_TOO_MUCH: 'You have as many folders as you can have',
  FILTER_TITLE_EMPTY: 'The folder needs a name',
  FILTER_INCLUDE_EMPTY: 'The folder needs at least one chat',
  FILTER_INCLUDE_TOO_MUCH: 'The folder holds as many chats as it can',
  // The page hides actions that the user isn't allowed to do, so these errors can only come from a bug.
  ...(IS_DEBUG && {
    CHAT_WRITE_FORBIDDEN: "You can't write in this chat",
    CHAT_ADMIN_REQUIRED: 'You must be an admin in this chat to do this',
  }),
};

/** Errors that are shown next to a field of the payment form. */
const PAYMENT_FIELD_ERRORS: Record<string, PaymentError> = {
  ADDRESS_STREET_LINE1_INVALID: { field: 'streetLine1', message: 'Incorrect street address' },
  ADDRESS_STREET_LINE2_INVALID: { field: 'streetLine2', message: 'Incorrect street address' },
  ADDRESS_CITY_INVALID: { field: 'city', message: 'Incorrect city' },
  ADDRESS_COUNTRY_INVALID: { field: 'countryIso2', message: 'Incorrect country' },
  ADDRESS_POSTCODE_INVALID: { field: 'postCode', message: 'Incorrect post code' },
  ADDRESS_STATE_INVALID: { field: 'state', message: 'Incorrect state' },
  REQ_INFO_NAME_INVALID: { field: 'fullName', message: 'Incorrect name' },
  REQ_INFO_PHONE_INVALID: { field: 'phone', message: 'Incorrect phone' },
  REQ_INFO_EMAIL_INVALID: { field: 'email', message: 'Incorrect email' },
};

/**
 * These codes concern the payment as a whole, so they name no field. They have no entry in
 * READABLE_ERROR_TEXTS either, and getReadableErrorText returns undefined for them.
 * BOT_PRECHECKOUT_TIMEOUT is not among them: it has a readable text and doesn't count as a payment
 * error here.
 */
const PAYMENT_FAILURE_ERRORS = new Set(['BOT_PRECHECKOUT_FAILED', 'PAYMENT_FAILED']);
/**
 * Begins with the space, so that the text before it ends with its last word.
 */
const REQUEST_NAME_PREFIX = ' (caused by';

/**
 * Returns undefined for a code without a text, so callers need a text of their own for that case.
 * In slow mode there is always a result, and textParams are ignored.
 */
export function getReadableErrorText({ message, isSlowMode, textParams = {} }: ErrorDialog) {
  // In slow mode the message is a sentence and not a code, so the lookup in the table would find
  // nothing. This has to come before it.
  if (isSlowMode) {
    // In 'A wait of 9 seconds is required (caused by messages.SendMessage)' the prefix starts at
    // 31, and the first 31 characters are kept.
    const end = message.indexOf(REQUEST_NAME_PREFIX);
    // A message such as 'Wait for 0:09' has no prefix: indexOf gives -1 and the whole text is
    // translated.
    return translateNumbered(translate, end > 0 ? message.slice(0, end) : message);
  }

  // The table is a plain object, so a simple lookup of 'constructor' would find an inherited
  // function instead of a text.
  if (!Object.hasOwn(READABLE_ERROR_TEXTS, message)) return undefined;
  // The first parameter is the only number, and selects the plural form.
  const count = Number(Object.values(textParams)[0]);
  // The translation comes first, because the packs hold the texts with their gaps, and the values
  // go in afterwards. With '3' and 's', the count is 3 and the gaps turn into '3 characters'. The
  // value is passed as a function because replace would treat signs like $& in a plain string as a
  // pattern. Each placeholder is filled once, at its first place. Without parameters, the count is
  // NaN and the text stays as translated.
  return Object.entries(textParams).reduce(
    (text, [placeholder, value]) => text.replace(placeholder, () => value),
    translate(READABLE_ERROR_TEXTS[message], undefined, undefined, count),
  );
}

/**
 * The message here is in English and isn't translated. Undefined means that the error belongs to
 * no single field.
 */
export function getPaymentFieldError({ message }: ErrorDialog): PaymentError | undefined {
  // As above, this keeps inherited names from passing as codes.
  return Object.hasOwn(PAYMENT_FIELD_ERRORS, message) ? PAYMENT_FIELD_ERRORS[message] : undefined;
}

/** Payment errors are only shown in the payment window. */
export function isPaymentError(error: ErrorDialog) {
  // True for both kinds: errors of a field and failures of the whole payment.
  return Boolean(getPaymentFieldError(error)) || isPaymentFailureError(error);
}

/**
 * Tells apart the failures that can't be shown next to a field, for which getPaymentFieldError
 * returns undefined.
 */
export function isPaymentFailureError({ message }: ErrorDialog) {
  return PAYMENT_FAILURE_ERRORS.has(message);
}
