/*
 * Carries an invoice from its form to the receipt, and also serves gift codes, premium offers and
 * boosts. An invoice is a message with invoice media: the form and the payment both find it
 * through invoiceMessage, and paying writes the number of the receipt message back into that
 * media. Boosts are shared state in server.boosts, under keys made of user id and slot, which
 * boostsOf reads by chat and myBoosts by user. The premium flag, which a gift code sets, opens the
 * boost slots.
 */
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { idOf, toPeer, userKey } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import type { MessageRow, PeerKey } from '../../world/types';
import { badRequest } from '../failure';
import { messageOf, peerOf } from '../inputs';
import type { Call, On } from '../registry';

/**
 * Used for receipts and premium offers. Payment forms and payments take the currency of the
 * invoice itself.
 */
const CURRENCY = 'USD';
const SHIPPING = [
  new Api.ShippingOption({
    id: 'walk',
    title: 'We walk over',
    prices: [new Api.LabeledPrice({ label: 'Walk', amount: 0n })],
  }),
  new Api.ShippingOption({
    id: 'boat',
    title: 'By boat',
    prices: [new Api.LabeledPrice({ label: 'Boat', amount: 500n })],
  }),
];
const YEAR_SECONDS = 365 * 86400;
/**
 * Boosts needed for each level; GetBoostsStatus derives all its thresholds from this number.
 */
const BOOSTS_TO_LEVEL = 4;
const GIFT_CODE = 'A-GIFT-FOR-YOU';

/** Invoices, premium, boosts and gift codes. No money moves, and every card is good. */
export function addPaymentMethods(on: On): void {
  on(Api.payments.GetPaymentForm, ({ invoice: input }, call) => {
    const message = invoiceMessage(call, input);
    // The cast holds because invoiceMessage has already thrown for any other media.
    const { title, description, photo, totalAmount, currency } = message.media as Api.MessageMediaInvoice;
    // The form id comes from the message's uid, so asking again for the same invoice gives the
    // same id. The price list has a single line with the whole amount.
    return new Api.payments.PaymentForm({
      canSaveCredentials: true,
      passwordMissing: !call.world.account(call.userId).password,
      formId: BigInt(message.uid),
      title,
      description,
      photo,
      invoice: new Api.Invoice({
        test: true,
        nameRequested: true,
        shippingAddressRequested: true,
        flexible: true,
        currency,
        prices: [new Api.LabeledPrice({ label: title, amount: totalAmount })],
        maxTipAmount: 1000n,
        suggestedTipAmounts: [100n, 200n, 500n],
      }),
      providerId: message.senderId,
      url: 'https://example.org/pay',
      nativeProvider: 'stripe',
      nativeParams: new Api.DataJSON({
        data: '{"publishable_key":"local","need_country":false,"need_zip":false,"need_cardholder_name":true}',
      }),
      users: withPeers(call.world, call.userId, [], [userKey(message.senderId)]).users,
    });
  });

  on(Api.payments.ValidateRequestedInfo, ({ info }, call) => {
    // Only the name is checked, and a name of nothing but spaces counts as absent.
    if (!info.name?.trim()) throw badRequest('REQ_INFO_NAME_INVALID');
    return new Api.payments.ValidatedRequestedInfo({ id: call.world.randomText(6), shippingOptions: SHIPPING });
  });

  on(Api.payments.SendPaymentForm, ({ invoice: input, tipAmount = 0n }, call) => {
    const { news, userId } = call;
    const message = invoiceMessage(call, input);
    const invoice = message.media as Api.MessageMediaInvoice;
    // Both amounts are bigints, which is why the missing tip defaults to 0n: 1500n with a tip of
    // 200n makes 1700n.
    const totalAmount = invoice.totalAmount + tipAmount;
    const action = new Api.MessageActionPaymentSent({ currency: invoice.currency, totalAmount });
    // The receipt has to be posted first, because its number in the buyer's box goes into the
    // invoice. The edit is announced only after the media has that number.
    const receipt = serviceMessage(call, userKey(message.senderId), action, { replyToUid: message.uid });
    invoice.receiptMsgId = receipt.ids.get(userKey(userId));
    news.message(message, 'edit');
    return new Api.payments.PaymentResult({ updates: news.answer(userId) });
  });

  on(Api.payments.GetPaymentReceipt, ({ peer, msgId }, call) => {
    const message = messageOf(call, peerOf(call, peer), msgId);
    const { action } = message;
    // A message without a payment action is not refused; its receipt shows a total of zero.
    const totalAmount = action instanceof Api.MessageActionPaymentSent ? action.totalAmount : 0n;
    const invoice = new Api.Invoice({
      currency: CURRENCY,
      prices: [new Api.LabeledPrice({ label: 'Order', amount: totalAmount })],
    });
    return new Api.payments.PaymentReceipt({
      invoice,
      currency: CURRENCY,
      totalAmount,
      credentialsTitle: 'Card *4242',
      users: [],
    });
  });

  on(Api.payments.GetGiveawayInfo, ({ peer, msgId }, call) => {
    const { date } = messageOf(call, peerOf(call, peer), msgId);
    return new Api.payments.GiveawayInfo({ participating: true, startDate: date });
  });

  on(Api.payments.CheckGiftCode, ({ slug }, call) => {
    // Checking a code changes nothing; only ApplyGiftCode grants premium.
    if (slug !== GIFT_CODE) throw badRequest('GIFT_SLUG_INVALID');
    return new Api.payments.CheckedGiftCode({ date: call.world.now(), months: 3, chats: [], users: [] });
  });

  on(Api.payments.ApplyGiftCode, ({ slug }, call) => {
    if (slug !== GIFT_CODE) throw badRequest('GIFT_SLUG_INVALID');
    const { user, news } = call;
    // The row is changed in place, so users.changed has to follow. No use of the code is recorded,
    // and applying it again has the same result.
    user.isPremium = true;
    call.world.users.changed(user.id);
    news.tell(user.id, new Api.UpdateUser({ userId: user.id }), new Api.UpdateConfig());
    return news.answer(user.id);
  });

  on(Api.help.GetPremiumPromo, (_request, call) => {
    // The price is 300 a month plus a fixed 199: 3799 for twelve months, 1999 for six and 499 for
    // one.
    const options = [12, 6, 1].map(
      (months) =>
        new Api.PremiumSubscriptionOption({
          months,
          currency: CURRENCY,
          amount: BigInt(months * 300 + 199),
          botUrl: 'https://vx.example/premiumbot',
        }),
    );
    return new Api.help.PremiumPromo({
      statusText: call.user.isPremium
        ? 'You are subscribed to Premium.'
        : 'Go beyond the limits and unlock more features.',
      statusEntities: [],
      videoSections: [],
      videos: [],
      options,
      users: [],
    });
  });

  on(Api.premium.GetMyBoosts, (_request, call) => myBoosts(call));

  on(Api.premium.ApplyBoost, ({ peer: input, slots }, call) => {
    if (!call.user.isPremium) throw badRequest('PREMIUM_ACCOUNT_REQUIRED');
    const peer = peerOf(call, input);
    // Without slots the first one is used. Each slot has one key per user, so boosting another
    // chat with the same slot replaces the old entry, and its date starts anew.
    for (const slot of slots.length ? slots : [1])
      call.server.boosts.set(`${call.userId}/${slot}`, { peer, date: call.world.now() });
    return myBoosts(call);
  });

  on(Api.premium.GetBoostsStatus, ({ peer: input }, call) => {
    const peer = peerOf(call, input);
    const boosts = boostsOf(call, peer);
    // With 9 boosts the level is 2, reached at 8, and the next one needs 12. Without boosts the
    // level is 0 and the next needs 4.
    const level = Math.floor(boosts.length / BOOSTS_TO_LEVEL);
    // The slash belongs to the prefix: without it, user 12 would also match the boosts of user
    // 123.
    return new Api.premium.BoostsStatus({
      myBoost: boosts.some(([name]) => name.startsWith(`${call.userId}/`)),
      level,
      currentLevelBoosts: level * BOOSTS_TO_LEVEL,
      boosts: boosts.length,
      nextLevelBoosts: (level + 1) * BOOSTS_TO_LEVEL,
      boostUrl: `https://vx.example/boost?c=${idOf(peer)}`,
    });
  });

  on(Api.premium.GetBoostsList, ({ peer }, call) => {
    const rows = boostsOf(call, peerOf(call, peer));
    // The part of the key before the slash is the user. Each slot gives a row of its own, so a
    // user with several slots on this chat appears several times.
    const boosts = rows.map(
      ([name, { date }]) => new Api.Boost({ userId: BigInt(name.split('/')[0]), expires: date + YEAR_SECONDS }),
    );
    return new Api.premium.BoostsList({
      count: boosts.length,
      boosts,
      users: withPeers(call.world, call.userId, boosts).users,
    });
  });
}

/**
 * Other kinds of invoice leave the message undefined, and they fail with the same error as a
 * message without invoice media.
 */
function invoiceMessage(call: Call, input: Api.TypeInputInvoice): MessageRow {
  const message =
    input instanceof Api.InputInvoiceMessage ? messageOf(call, peerOf(call, input.peer), input.msgId) : undefined;
  if (!(message?.media instanceof Api.MessageMediaInvoice)) throw badRequest('MESSAGE_ID_INVALID');
  return message;
}

/**
 * Goes through the boosts of all users and keeps the pairs of key and boost, as callers read the
 * user from the key.
 */
function boostsOf({ server }: Call, peer: PeerKey) {
  return [...server.boosts].filter(([, boost]) => boost.peer === peer);
}

function myBoosts(call: Call): Api.premium.MyBoosts {
  const { world, userId, server } = call;
  // Without premium the list is empty, whatever server.boosts still holds for the user.
  const slots = call.user.isPremium ? [1, 2, 3] : [];
  const boosts = slots.map((slot) => {
    const used = server.boosts.get(`${userId}/${slot}`);
    const peer = used && toPeer(used.peer);
    // A slot not yet used is listed too, without a chat and with a year that starts now.
    const date = used?.date ?? world.now();
    return new Api.MyBoost({ slot, peer, date, expires: date + YEAR_SECONDS });
  });
  return new Api.premium.MyBoosts({ boosts, ...withPeers(world, userId, boosts) });
}
