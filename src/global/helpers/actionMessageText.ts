/*
 * Builds the text of a service message from a translated template and the people, chat and message
 * that it is about. `getTemplate` chooses the text and brings its placeholders to one format, and
 * `fillInActionText` splits it and asks a callback for the value of each placeholder. The callback
 * may return something other than a string, while `getActionMessagePlainText` uses
 * `getActionPlainValue` and joins the parts. Percent signs in names and titles have to be masked
 * before the translation and restored after the split, or they could be read as placeholders.
 */
import { formatDurationInUnits } from '../../shared/formats/durationFormats';
import { getListFormatter } from '../../shared/formats/intlFormatters';
import { formatCurrency } from '../../shared/formats/numberFormats';
import { truncateText } from '../../shared/formats/truncateText';
import { type TranslateFunction, translateNumbered } from '../../shared/translateFunction';
import type { AppChat, AppMessage, AppMessageAction, AppTopic, AppUser } from '../../shared/types';
import { getChatTitle } from './chats';
import { buildMessageSummary } from './messageSummary';
import { getUserFullName } from './users';

export type ActionMessageContext = {
  message: AppMessage;
  /** The user who did the action. */
  actionOriginUser?: AppUser;
  actionOriginChat?: AppChat;
  targetUsers?: AppUser[];
  targetMessage?: AppMessage;
  topic?: AppTopic;
};

export const ACTION_VALUE_MAX_LENGTH = 32;

/**
 * A single "%", as in "100% sure", doesn't match, since a name of lowercase letters or underscores
 * and a closing "%" have to follow directly.
 */
const PLACEHOLDER = /%([a-z_]+)%/;
const ONLY_PLACEHOLDER = /^%[a-z_]+%$/;
/** Replaces "%" in names and titles, so that these are not searched for placeholders. */
const WRITTEN_PERCENT = '\uE000';

/** Returns the text of a service message without formatting, for places such as notifications. */
export function getActionMessagePlainText(translate: TranslateFunction, context: ActionMessageContext) {
  return fillInActionText(translate, context, (name) => getActionPlainValue(translate, context, name))
    .join('')
    .trim();
}

/**
 * Replaces each placeholder at its place in the text, since the order of words
 * depends on the language. The values are not searched for placeholders.
 */
export function fillInActionText<Value>(
  translate: TranslateFunction,
  context: ActionMessageContext,
  getValue: (placeholder: string) => Value | undefined,
): (string | Value)[] {
  // Since the pattern has a group, `split` also returns the names of the placeholders, at the odd indexes.
  return getTemplate(translate, context)
    .split(PLACEHOLDER)
    .map((part, index) => (index % 2 ? (getValue(part) ?? `%${part}%`) : part.replaceAll(WRITTEN_PERCENT, '%')))
    .filter((part) => part !== '');
}

/**
 * Returns nothing for an unknown name or a missing amount or score, and `fillInActionText` then
 * leaves the placeholder visible in the text.
 */
export function getActionPlainValue(translate: TranslateFunction, context: ActionMessageContext, placeholder: string) {
  const { message, actionOriginUser, actionOriginChat, targetUsers, targetMessage, topic } = context;
  // The caller must make sure that there is an action. `fillInActionText` does, because without
  // one the template is empty and has no placeholders.
  const action = message.content.action!;
  switch (placeholder) {
    case 'payment_amount':
      return formatAmount(translate, action);
    case 'gift_payment_amount':
      return formatGiftAmount(translate, action);
    case 'amount':
      return action.amount?.toString();
    case 'score':
      // A score of 0 becomes "0" and is shown. Only a missing score gives no value.
      return action.score?.toString();
    case 'action_origin':
      if (actionOriginUser) return getShortName(actionOriginUser);
      return actionOriginChat
        ? truncateText(getChatTitle(translate, actionOriginChat), ACTION_VALUE_MAX_LENGTH)
        : translate('User');
    case 'target_user':
      // The parts include the separators of the language, so they are joined with nothing between
      // them.
      return targetUsers?.length
        ? listNames(translate, targetUsers)
            .map(({ value }) => value)
            .join('')
        : translate('User');
    case 'message':
      return targetMessage
        ? truncateText(buildMessageSummary(translate, targetMessage), ACTION_VALUE_MAX_LENGTH)
        : translate('a message');
    case 'product':
      // An empty title also falls back to the general words, unlike the title of a topic below.
      return targetMessage?.content.invoice?.title || translate('a product');
    case 'target_chat':
      return translate('another chat');
    case 'action_topic':
      return topic?.title ?? translate('a topic');
    case 'action_topic_icon':
      return '...';
    default:
      return undefined;
  }
}

function getTemplate(translate: TranslateFunction, { message, targetMessage }: ActionMessageContext) {
  const { action } = message.content;
  if (!action) return '';

  const { text, translationValues, pluralValue, phoneCall } = action;
  // The usual text quotes the pinned message, which is impossible while that message is unknown,
  // so a text without a quote is used.
  const isAboutUnknownPin = text === 'Chat.Service.Group.UpdatedPinnedMessage1' && !targetMessage;
  const key = isAboutUnknownPin ? 'Message.PinnedGenericMessage' : text;
  // A duration of 0 or none, as for a call that nobody answered, gives the text alone. With 7
  // seconds it becomes "Outgoing Call (7 s)".
  if (phoneCall?.duration) {
    return translate('CallMessageWithDuration', [
      translate(text),
      formatDurationInUnits(translate, phoneCall.duration),
    ]);
  }

  // For this one key, the values are themselves passed through the translation. Other values are
  // inserted as written, with their percent signs masked.
  const values = translationValues?.map((value) =>
    text === 'Notification.VoiceChatEnded' ? translateNumbered(translate, value) : markWritten(value),
  );
  return unifyPlaceholders(key, translate(key, values?.length ? values : undefined, undefined, pluralValue));
}

function markWritten(value: string) {
  // A value that is exactly one placeholder, such as "%action_origin%", stays active and is filled
  // in later. In "100% %message%s", all three percent signs are masked, so the title appears
  // unchanged.
  return ONLY_PLACEHOLDER.test(value) ? value : value.replaceAll('%', WRITTEN_PERCENT);
}

/** A few texts have placeholders of another format. */
function unifyPlaceholders(key: string, template: string) {
  // Matches a part of the key, so that all variants of the text about a game score are covered.
  // Here "un2" stands for the game's message, but in the gift texts below it is the price.
  if (key.includes('ScoredInGame')) {
    return template.replace('un1', '%action_origin%').replace('un2', '%message%');
  }
  if (key === 'ActionGiftOutbound' || key === 'ActionGiftInbound') {
    return template.replace('un1', '%action_origin%').replace('un2', '%gift_payment_amount%').replaceAll('**', '');
  }
  return template;
}

/** Returns the names as "elements", and between them what the language puts there, such as commas. */
export function listNames(translate: TranslateFunction, users: readonly AppUser[]) {
  // `getShortName` returns an empty string for a user without a name, hence `||` and not `??`.
  const names = users.map((user) => getShortName(user) || translate('User'));
  return getListFormatter(translate.code ?? 'en-US', {}).formatToParts(names);
}

function getShortName(user: AppUser) {
  // The limit applies to each name, so a list of several people can be longer than 32 characters.
  return truncateText(getUserFullName(user) ?? '', ACTION_VALUE_MAX_LENGTH);
}

function formatAmount(translate: TranslateFunction, { amount, currency }: AppMessageAction) {
  // An amount of 0 is still formatted. Without a currency there is no value, because the number
  // alone would have no meaning.
  return amount === undefined || !currency ? undefined : formatCurrency(amount, currency, translate.code);
}

function formatGiftAmount(translate: TranslateFunction, action: AppMessageAction) {
  const { giftCryptoInfo } = action;
  const amount = formatAmount(translate, action);
  // The price in cryptocurrency comes first and the ordinary one is an approximation: "5 TON
  // (~$12.50)".
  return giftCryptoInfo ? `${giftCryptoInfo.amount} ${giftCryptoInfo.currency} (~${amount})` : amount;
}
