/*
 * Checks which language key, placeholder values and details the actions of service messages get.
 * The cases call toAppMessageAction directly and compare only the fields they are about.
 */
import { afterEach, expect, test } from 'vitest';
import { makeProtocolPhoto } from '../../../../../test/protocolObjects';
import { Api } from '../../../kordex';
import { localDb, refillLocalDb } from '../../localDb';
import { storeOwnUserId } from '../../ownUser';
import { toAppMessageAction } from './messageActions';

// The own user id decides between wordings, and photos are stored as a side effect, so both would
// otherwise leak into the next test.
afterEach(() => {
  storeOwnUserId(undefined);
  refillLocalDb();
});

/**
 * The ids are strings, as in the app, while the actions contain them as bigints. A user 7n in an
 * action is therefore the sender himself, and 8n is somebody else.
 */
const SENDER = '7';
const CHAT = '-55';
const call = new Api.InputGroupCall({ id: 1n, accessHash: 2n });

// The call that ends took 90 seconds, which is 1.5 minutes and rounds to 2, hence the plural in '2
// mins'.
test.each([
  ['somebody joins', new Api.MessageActionChatAddUser({ users: [7n] }), 'Notification.JoinedChat', ['%target_user%']],
  [
    'somebody is added',
    new Api.MessageActionChatAddUser({ users: [8n] }),
    'Notification.Invited',
    ['%action_origin%', '%target_user%'],
  ],
  ['somebody leaves', new Api.MessageActionChatDeleteUser({ userId: 7n }), 'Notification.LeftChat', ['%target_user%']],
  ['a group call begins', new Api.MessageActionGroupCall({ call }), 'Notification.VoiceChatStartedChannel', []],
  [
    'a group call ends',
    new Api.MessageActionGroupCall({ call, duration: 90 }),
    'Notification.VoiceChatEnded',
    ['2 mins'],
  ],
  [
    'a topic opens again',
    new Api.MessageActionTopicEdit({ closed: false }),
    'TopicWasReopenedAction',
    ['%action_origin%', '%action_topic%'],
  ],
  ['a topic changes unseen', new Api.MessageActionTopicEdit(), 'ChatList.UnsupportedMessage', []],
  ['a screenshot', new Api.MessageActionScreenshotTaken(), 'ChatList.UnsupportedMessage', []],
])('%s', (_, action, text, translationValues) => {
  // Other fields may be present, such as the reference of a started call, but the list of values
  // must match in full. An empty list thus proves that no placeholder is given.
  expect(toAppMessageAction(action, SENDER, CHAT, false, false)).toMatchObject({ text, translationValues });
});

const missed = new Api.PhoneCallDiscardReasonMissed();
const hungUp = new Api.PhoneCallDiscardReasonHangup();

// The same reason appears in the answered and the declined call, so the duration must be what
// separates them. The key of a declined call is the same for both directions.
test.each([
  ['answered', { duration: 30, reason: hungUp }, 'CallMessageOutgoing', 'CallMessageIncoming'],
  ['declined', { reason: hungUp }, 'CallMessageIncomingDeclined', 'CallMessageIncomingDeclined'],
  ['missed', { reason: missed, video: true }, 'CallMessageVideoOutgoingMissed', 'CallMessageVideoIncomingMissed'],
])('a call that was %s has the same name everywhere', (_, fields, ownText, text) => {
  const action = new Api.MessageActionPhoneCall(fields);
  // The outgoing call comes first, in the order of the expected pair.
  expect([true, false].map((isOutgoing) => toAppMessageAction(action, SENDER, CHAT, false, isOutgoing)?.text)).toEqual([
    ownText,
    text,
  ]);
});

test('a new photo is kept for its download, and channels tell of it without a person', () => {
  const photo = makeProtocolPhoto();
  const action = new Api.MessageActionChatEditPhoto({ photo });
  // No sender is passed, and the empty list is the default that stays when a case gives no values.
  expect(toAppMessageAction(action, undefined, CHAT, true, false)).toMatchObject({
    text: 'Channel.MessagePhotoUpdated',
    translationValues: [],
    photo: { id: '55' },
  });
  // The protocol object itself must be stored, not the app's version of it from the result.
  expect(localDb.photos[55]).toBe(photo);
});

test('a suggested photo names the other side of the chat', () => {
  // The sender becomes the own user, which selects 'FromYou', and the single video size selects
  // 'Video'. The target is chat 9, although the action names no user.
  storeOwnUserId(SENDER);
  const photo = makeProtocolPhoto({ videoSizes: [new Api.VideoSize({ type: 'u', w: 1, h: 1, size: 1 })] });
  const action = new Api.MessageActionSuggestProfilePhoto({ photo });
  expect(toAppMessageAction(action, SENDER, '9', false, true)).toMatchObject({
    text: 'ActionSuggestVideoFromYouDescription',
    type: 'suggestProfilePhoto',
    targetUserIds: ['9'],
  });
});

test('the price of a gift in a crypto currency has two decimals', () => {
  const action = new Api.MessageActionGiftPremium({
    currency: 'EUR',
    amount: 999n,
    months: 3,
    cryptoCurrency: 'COIN',
    cryptoAmount: 1_234_567_890n,
  });
  // 1,234,567,890 divided by 10,000,000 is 123 in whole units, and 123 / 100 gives '1.23'. The
  // remainder is cut off.
  expect(toAppMessageAction(action, SENDER, '9', false, true)).toMatchObject({
    text: 'ActionGiftOutbound',
    amount: 999,
    giftCryptoInfo: { currency: 'COIN', amount: '1.23' },
    targetUserIds: ['9'],
  });
});

test('an empty action gives none', () => {
  expect(toAppMessageAction(new Api.MessageActionEmpty(), SENDER, CHAT, false, false)).toBeUndefined();
});
