import { formatCurrency } from '../../shared/formats/numberFormats';
import { truncateText } from '../../shared/formats/truncateText';
import { type TranslateFunction, translateNumbered } from '../../shared/translateFunction';
import type { AppChat, AppMessage, AppMessageAction, AppTopic, AppUser } from '../../shared/types';
import { getChatTitle } from './chats';
import { buildMessageSummary } from './messageSummary';
import { getUserFullName } from './users';

export type ActionMessageContext = {
  message: AppMessage;
  /** Who has done it. */
  actionOriginUser?: AppUser;
  actionOriginChat?: AppChat;
  targetUsers?: AppUser[];
  targetMessage?: AppMessage;
  topic?: AppTopic;
};

export const ACTION_VALUE_MAX_LENGTH = 32;

const PLACEHOLDER = /%([a-z_]+)%/;
const ONLY_PLACEHOLDER = /^%[a-z_]+%$/;
/** Keeps what somebody has written, such as a title, from being taken for placeholders. */
const WRITTEN_PERCENT = '\uE000';

/** The sentence of a service message as text, for notifications and other places that show nothing else. */
export function getActionMessagePlainText(translate: TranslateFunction, context: ActionMessageContext) {
  return fillInActionText(translate, context, (name) => getActionPlainValue(translate, context, name))
    .join('')
    .trim();
}

/** Languages have an order of their own, so every placeholder is filled where it stands. Values are never searched. */
export function fillInActionText<Value>(
  translate: TranslateFunction,
  context: ActionMessageContext,
  getValue: (placeholder: string) => Value | undefined,
): (string | Value)[] {
  // Splitting by a pattern with a group keeps what the group has found, at the odd places.
  return getTemplate(translate, context)
    .split(PLACEHOLDER)
    .map((part, index) => (index % 2 ? (getValue(part) ?? `%${part}%`) : part.replaceAll(WRITTEN_PERCENT, '%')))
    .filter((part) => part !== '');
}

export function getActionPlainValue(translate: TranslateFunction, context: ActionMessageContext, placeholder: string) {
  const { message, actionOriginUser, actionOriginChat, targetUsers, targetMessage, topic } = context;
  const action = message.content.action!;
  switch (placeholder) {
    case 'payment_amount':
      return formatAmount(translate, action);
    case 'gift_payment_amount':
      return formatGiftAmount(translate, action);
    case 'amount':
      return action.amount?.toString();
    case 'score':
      return action.score?.toString();
    case 'action_origin':
      if (actionOriginUser) return getShortName(actionOriginUser);
      return actionOriginChat
        ? truncateText(getChatTitle(translate, actionOriginChat), ACTION_VALUE_MAX_LENGTH)
        : translate('User');
    case 'target_user':
      return targetUsers?.map(getShortName).join(' ') || translate('User');
    case 'message':
      return targetMessage
        ? truncateText(buildMessageSummary(translate, targetMessage), ACTION_VALUE_MAX_LENGTH)
        : translate('a message');
    case 'product':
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
  const isAboutUnknownPin = text === 'Chat.Service.Group.UpdatedPinnedMessage1' && !targetMessage;
  const key = isAboutUnknownPin ? 'Message.PinnedGenericMessage' : text;
  const values = translationValues?.length
    ? translationValues.map((value) => (phoneCall ? translateNumbered(translate, value) : markWritten(value)))
    : undefined;
  return unifyPlaceholders(key, translate(key, values, undefined, pluralValue));
}

function markWritten(value: string) {
  return ONLY_PLACEHOLDER.test(value) ? value : value.replaceAll('%', WRITTEN_PERCENT);
}

/** A few texts mark the places of their values in a way of their own. */
function unifyPlaceholders(key: string, template: string) {
  if (key.includes('ScoredInGame')) {
    return template.replace('un1', '%action_origin%').replace('un2', '%message%');
  }
  if (key === 'ActionGiftOutbound' || key === 'ActionGiftInbound') {
    return template.replace('un1', '%action_origin%').replace('un2', '%gift_payment_amount%').replaceAll('**', '');
  }
  return template;
}

function getShortName(user: AppUser) {
  return truncateText(getUserFullName(user) ?? '', ACTION_VALUE_MAX_LENGTH);
}

function formatAmount(translate: TranslateFunction, { amount, currency }: AppMessageAction) {
  return amount === undefined || !currency ? undefined : formatCurrency(amount, currency, translate.code);
}

function formatGiftAmount(translate: TranslateFunction, action: AppMessageAction) {
  const { giftCryptoInfo } = action;
  const amount = formatAmount(translate, action);
  return giftCryptoInfo ? `${giftCryptoInfo.amount} ${giftCryptoInfo.currency} (~${amount})` : amount;
}
