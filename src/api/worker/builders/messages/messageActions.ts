/*
 * Turns a protocol action, such as a join, a call or a gift, into the language key, placeholder
 * values and details of a service message. toAppMessageAction merges defaults, the action's photo
 * and the result of describeAction, which picks a case by class name and leaves longer choices to
 * the helpers below it. The module keeps no state of its own, but it reads the own user id and
 * writes photos to the local database, so a call isn't free of side effects.
 */
import type { AppMessageAction } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { addPhotoToLocalDb } from '../../localDb';
import { getOwnUserId } from '../../ownUser';
import { peerIdOf, peerIdOfPeer } from '../../peerIds';
import { toCallReference } from '../calls';
import { toAppPhoto } from '../media';
import { toAppName } from '../names';

/** The server's units in a hundredth of a coin, the smallest part that a price shows. */
const CRYPTO_UNITS_PER_HUNDREDTH = 10_000_000n;

/**
 * What the wording depends on besides the action itself. The sender may be unknown, and the cases
 * must cope with that.
 */
type MessageFacts = {
  senderId?: string;
  chatId: string;
  isChannelPost: boolean;
  isOutgoing: boolean;
};

/** The text is a language key; the page fills the placeholders in its values with names and links. */
export function toAppMessageAction(
  action: Api.TypeMessageAction,
  senderId: string | undefined,
  chatId: string,
  isChannelPost: boolean,
  isOutgoing: boolean,
): AppMessageAction | undefined {
  if (action instanceof Api.MessageActionEmpty) return undefined;

  // The order of the spreads matters, since later parts replace earlier ones. A payment, for
  // example, replaces the target users with [chatId], while a case that gives no translationValues
  // keeps the empty list.
  return {
    type: 'other',
    targetUserIds: targetUserIdsOf(action),
    translationValues: [],
    ...photoOf(action),
    ...describeAction(action, { senderId, chatId, isChannelPost, isOutgoing }),
  };
}

/**
 * This looks at the fields instead of the class, so a new kind of action with users or a userId
 * gets its targets without a change here. An action with neither gives an empty list.
 */
function targetUserIdsOf(action: Api.TypeMessageAction) {
  if ('users' in action) return action.users.map((id) => peerIdOf(id, 'user'));
  return 'userId' in action ? [peerIdOf(action.userId, 'user')] : [];
}

function photoOf(action: Api.TypeMessageAction) {
  // An action may have a photo field that holds no real photo. Undefined is fine for the caller,
  // because spreading it adds nothing.
  if (!('photo' in action && action.photo instanceof Api.Photo)) return undefined;

  // The result contains only the app's version of the photo, so the protocol object has to be kept
  // here.
  addPhotoToLocalDb(action.photo);
  return { photo: toAppPhoto(action.photo) };
}

function describeAction(
  action: Exclude<Api.TypeMessageAction, Api.MessageActionEmpty>,
  { senderId, chatId, isChannelPost, isOutgoing }: MessageFacts,
): Pick<AppMessageAction, 'text'> & Partial<AppMessageAction> {
  // Without the first check, an unknown sender would equal an unknown own user, and the action
  // would count as one's own.
  const isOwn = senderId !== undefined && senderId === getOwnUserId();

  switch (action.className) {
    case 'MessageActionChatCreate':
      return {
        text: 'Notification.CreatedChatWithTitle',
        translationValues: ['%action_origin%', toAppName(action.title)],
        type: 'chatCreate',
      };
    case 'MessageActionChatEditTitle':
      // A channel post names no person, so its only value is the title. In a group, the one who
      // changed it comes first.
      return isChannelPost
        ? { text: 'Channel.MessageTitleUpdated', translationValues: [toAppName(action.title)] }
        : { text: 'Notification.ChangedGroupName', translationValues: ['%action_origin%', toAppName(action.title)] };
    case 'MessageActionChatEditPhoto':
      return isChannelPost
        ? { text: 'Channel.MessagePhotoUpdated' }
        : { text: 'Notification.ChangedGroupPhoto', translationValues: ['%action_origin%'] };
    case 'MessageActionChatDeletePhoto':
      return { text: isChannelPost ? 'Channel.MessagePhotoRemoved' : 'Group.MessagePhotoRemoved' };
    case 'MessageActionChatAddUser':
      return describeMembership(action, senderId, 'Notification.JoinedChat', 'Notification.Invited');
    case 'MessageActionChatDeleteUser':
      return describeMembership(action, senderId, 'Notification.LeftChat', 'Notification.Kicked');
    case 'MessageActionChatJoinedByLink':
      return { text: 'Notification.JoinedGroupByLink', translationValues: ['%action_origin%'] };
    case 'MessageActionChatJoinedByRequest':
      return { text: 'ChatService.UserJoinedGroupByRequest', translationValues: ['%action_origin%'] };
    case 'MessageActionChannelCreate':
      return { text: 'Notification.CreatedChannel' };
    // The kind of peer is given explicitly, since the bare number doesn't carry it. Here the
    // target is the new channel.
    case 'MessageActionChatMigrateTo':
      return {
        text: 'Migrated to %target_chat%',
        translationValues: ['%target_chat%'],
        targetChatId: peerIdOf(action.channelId, 'channel'),
      };
    // The opposite direction: the target is the old group, so its id is converted as a 'chat'.
    case 'MessageActionChannelMigrateFrom':
      return {
        text: 'Migrated from %target_chat%',
        translationValues: ['%target_chat%'],
        targetChatId: peerIdOf(action.chatId, 'chat'),
      };
    case 'MessageActionPinMessage':
      return {
        text: 'Chat.Service.Group.UpdatedPinnedMessage1',
        translationValues: ['%action_origin%', '%message%'],
      };
    case 'MessageActionHistoryClear':
      return { text: 'HistoryCleared', type: 'historyClear' };
    case 'MessageActionContactSignUp':
      return { text: 'Notification.Joined', translationValues: ['%action_origin%'], type: 'contactSignUp' };
    case 'MessageActionCustomAction':
      return { text: action.message };
    case 'MessageActionPhoneCall':
      return describePhoneCall(action, isOutgoing);
    case 'MessageActionGroupCall':
      // The comparison with undefined makes a duration of 0 count as an ended call, shown as '1
      // min'. Only a started call gets a reference.
      return action.duration === undefined
        ? { text: 'Notification.VoiceChatStartedChannel', call: toCallReference(action.call) }
        : { text: 'Notification.VoiceChatEnded', translationValues: [toMinutesText(action.duration)] };
    case 'MessageActionInviteToGroupCall':
      return {
        text: 'Notification.VoiceChatInvitation',
        translationValues: ['%action_origin%', '%target_user%'],
        call: toCallReference(action.call),
      };
    case 'MessageActionPaymentSent':
      // The action names no user, so the other side of the chat becomes the target. The amount is
      // a bigint in the protocol and a plain number in the app.
      return {
        text: 'PaymentSuccessfullyPaid',
        translationValues: ['%payment_amount%', '%target_user%', '%product%'],
        amount: Number(action.totalAmount),
        currency: action.currency,
        targetUserIds: [chatId],
      };
    case 'MessageActionBotAllowed':
      // A domain decides the text first, and fromRequest matters only when there is none.
      if (action.domain) return { text: 'ActionBotAllowed', translationValues: [action.domain] };
      return { text: action.fromRequest ? 'lng_action_webapp_bot_allowed' : 'ActionAttachMenuBotAllowed' };
    case 'MessageActionWebViewDataSent':
      return { text: 'Notification.WebAppSentData', translationValues: [action.text] };
    case 'MessageActionGameScore':
      return {
        text: isOwn ? 'ActionYouScoredInGame' : 'ActionUserScoredInGame',
        translationValues: ['%score%'],
        score: action.score,
      };
    case 'MessageActionTopicCreate':
      return { text: 'TopicWasCreatedAction', translationValues: [toAppName(action.title)], type: 'topicCreate' };
    case 'MessageActionTopicEdit':
      // The icon is added whatever the text tells. An edit with both a new title and a new icon
      // reads as a rename but still carries topicEmojiIconId. The id becomes a string, because a
      // number can't hold every 64-bit value exactly.
      return {
        ...describeTopicEdit(action),
        isTopicAction: true,
        ...(action.iconEmojiId !== undefined && { topicEmojiIconId: action.iconEmojiId.toString() }),
      };
    case 'MessageActionSuggestProfilePhoto': {
      // A photo counts as a video only if it has at least one video size, so an empty list means a
      // still photo.
      const isVideo = action.photo instanceof Api.Photo && Boolean(action.photo.videoSizes?.length);
      // The key is put together from parts, so a search for a full key such as
      // 'ActionSuggestVideoFromYouDescription' won't find this place.
      return {
        text: `ActionSuggest${isVideo ? 'Video' : 'Photo'}${isOwn ? 'FromYou' : 'ToYou'}Description`,
        translationValues: ['%target_user%'],
        type: 'suggestProfilePhoto',
        targetUserIds: [chatId],
      };
    }
    case 'MessageActionGiftPremium':
      return { ...describePremiumGift(action, isOutgoing), targetUserIds: [chatId] };
    case 'MessageActionGiftCode':
      // Flags that the server left out become false, while a missing boostPeer leaves targetChatId
      // undefined.
      return {
        text: 'BoostingReceivedGiftNoName',
        slug: action.slug,
        months: action.months,
        isGiveaway: Boolean(action.viaGiveaway),
        isUnclaimed: Boolean(action.unclaimed),
        targetChatId: action.boostPeer && peerIdOfPeer(action.boostPeer),
      };
    case 'MessageActionGiveawayLaunch':
      return { text: 'BoostingGiveawayJustStarted', translationValues: ['%action_origin%'] };
    case 'MessageActionGiveawayResults':
      return describeGiveawayResults(action);
    // An action without a case still gives a message with a text. Only the empty action gives none
    // at all.
    default:
      return { text: 'ChatList.UnsupportedMessage' };
  }
}

/**
 * Serves both joining and leaving. If the sender is unknown or among the targets, the users acted
 * for themselves: sender '7' with users [7n] gives ownText, while [8n] gives textByOthers, which
 * names both sides.
 */
function describeMembership(
  action: Api.MessageActionChatAddUser | Api.MessageActionChatDeleteUser,
  senderId: string | undefined,
  ownText: string,
  textByOthers: string,
) {
  return !senderId || targetUserIdsOf(action).includes(senderId)
    ? { text: ownText, translationValues: ['%target_user%'] }
    : { text: textByOthers, translationValues: ['%action_origin%', '%target_user%'] };
}

function describePhoneCall({ video, duration, reason }: Api.MessageActionPhoneCall, isOutgoing: boolean) {
  const kind = video ? 'CallMessageVideo' : 'CallMessage';
  const isMissed = reason instanceof Api.PhoneCallDiscardReasonMissed;
  // A call without a duration is declined unless it was missed, so a missing reason counts as
  // declined too.
  const isDeclined = !duration && !isMissed;
  // The declined key contains 'Incoming' for both directions, so only phoneCall.isOutgoing tells
  // them apart. Otherwise the parts are joined: an outgoing video call that was missed gives
  // 'CallMessageVideo', 'Outgoing' and 'Missed'.
  return {
    text: isDeclined
      ? `${kind}IncomingDeclined`
      : `${kind}${isOutgoing ? 'Outgoing' : 'Incoming'}${isMissed ? 'Missed' : ''}`,
    phoneCall: { isOutgoing, isVideo: video, duration },
  };
}

function toMinutesText(seconds: number) {
  // The lower limit keeps a call of 10 seconds from being shown as '0 min'.
  const minutes = Math.max(1, Math.round(seconds / 60));
  return `${minutes} min${minutes > 1 ? 's' : ''}`;
}

/**
 * One edit may change several things, but there is a single text, so the order of the checks
 * decides: closed, hidden, title, icon.
 */
function describeTopicEdit({ closed, hidden, title, iconEmojiId }: Api.MessageActionTopicEdit) {
  // False is a change as well, namely a topic that opens again, so only undefined means that the
  // state wasn't touched. The same holds for hidden below.
  if (closed !== undefined) {
    return {
      text: closed ? 'TopicWasClosedAction' : 'TopicWasReopenedAction',
      translationValues: ['%action_origin%', '%action_topic%'],
    };
  }
  if (hidden !== undefined) return { text: hidden ? 'TopicHidden2' : 'TopicShown' };
  if (title) return { text: 'TopicRenamedTo', translationValues: ['%action_origin%', toAppName(title)] };
  if (iconEmojiId !== undefined) {
    return {
      text: 'TopicWasIconChangedToAction',
      translationValues: ['%action_origin%', '%action_topic_icon%'],
    };
  }
  return { text: 'ChatList.UnsupportedMessage' };
}

function describePremiumGift(action: Api.MessageActionGiftPremium, isOutgoing: boolean) {
  // The default lets the division below work without an amount. It runs on bigints first, which
  // drops what is smaller than a hundredth: 1_234_567_890n gives 123n, then 1.23. toFixed keeps
  // two decimals, so 5 coins read '5.00'. Without a crypto currency, the amount is ignored and
  // giftCryptoInfo is left out.
  const { amount, currency, months, cryptoCurrency, cryptoAmount = 0n } = action;
  return {
    text: isOutgoing ? 'ActionGiftOutbound' : 'ActionGiftInbound',
    translationValues: isOutgoing ? ['%gift_payment_amount%'] : ['%action_origin%', '%gift_payment_amount%'],
    amount: Number(amount),
    currency,
    months,
    ...(cryptoCurrency && {
      giftCryptoInfo: {
        currency: cryptoCurrency,
        amount: (Number(cryptoAmount / CRYPTO_UNITS_PER_HUNDREDTH) / 100).toFixed(2),
      },
    }),
  };
}

function describeGiveawayResults({ winnersCount, unclaimedCount }: Api.MessageActionGiveawayResults) {
  // No winners at all is checked before unclaimed prizes, so that a giveaway with only unclaimed
  // prizes isn't described as partly won.
  if (!winnersCount) return { text: 'lng_action_giveaway_results_none' };
  if (unclaimedCount) return { text: 'lng_action_giveaway_results_some' };
  return {
    text: 'BoostingGiveawayServiceWinnersSelected',
    translationValues: ['%amount%'],
    amount: winnersCount,
    pluralValue: winnersCount,
  };
}
