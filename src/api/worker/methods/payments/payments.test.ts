/*
 * Runs payments, premium, gift codes and boosts through a worker account against the local server.
 * The account and the server are started once and shared, so what one test buys or redeems is
 * still there for the next. The first test follows a whole order: the form gives the form id, the
 * check gives the order id and the shipping options, and the payment needs all of them before
 * there is a receipt.
 */
import { expect, test } from 'vitest';
import { ODD_GOODS } from '../../../../../localServer/payments/goods';
import { startAccounts } from '../../../../../test/workerAccount';
import { CHAT_MAIN_THREAD_ID } from '../../../../shared/constants';

const { server, ada } = await startAccounts('ada');
const bot = await ada.findChat('shopbot');
const address = {
  streetLine1: 'Main 1',
  streetLine2: '',
  city: 'Oslo',
  state: '',
  countryIso2: 'NO',
  postCode: '0150',
};
const requestInfo = { name: 'Ada', phone: '+4712345678', email: 'ada@example.org', shippingAddress: address };

/**
 * Finds the bill by its title among the 20 messages it loads, so it has to stay within that range.
 * Without a match, reading the id throws and the test fails.
 */
async function findInvoice() {
  const { messages } = (await ada.methods.fetchMessages({ chat: bot, threadId: CHAT_MAIN_THREAD_ID, limit: 20 }))!;
  return { chat: bot, messageId: messages.find(({ content }) => content.invoice?.title === 'Storm lamp')!.id };
}

test('an order is filled in, paid with a tip, and has a receipt', async () => {
  const { methods } = ada;
  const inputInvoice = await findInvoice();
  const { form, invoice, users } = (await methods.getPaymentForm(inputInvoice))!;
  expect(form).toMatchObject({
    providerId: bot.id,
    isPasswordMissing: true,
    nativeParams: { needCardholderName: true, needZip: false, publishableKey: 'local' },
    invoiceContainer: { isNameRequested: true, isFlexible: true, prices: [{ amount: 2400 }, { amount: 150 }] },
  });
  // The amount is the sum of the prices: 2400 + 150 = 2550. Shipping and tip are not part of it
  // yet.
  expect(invoice).toMatchObject({ title: 'Storm lamp', amount: 2550, maxTipAmount: 1000 });
  expect(users.map(({ id }) => id)).toEqual([bot.id]);

  // The form asks for a name, so an empty one is refused and the result is `undefined`.
  expect(
    await methods.validateRequestedInfo({ inputInvoice, requestInfo: { ...requestInfo, name: '' } }),
  ).toBeUndefined();
  const checked = (await methods.validateRequestedInfo({ inputInvoice, requestInfo }))!;
  expect(checked.shippingOptions).toMatchObject([
    { id: 'walk', amount: 0 },
    { id: 'boat', amount: 500 },
  ]);

  // The order id and the shipping option come from the check above, so the check has to succeed
  // before the payment.
  const order = {
    inputInvoice,
    formId: form.formId,
    requestedInfoId: checked.id,
    shippingOptionId: 'walk',
    credentials: { save: false, data: { type: 'card', id: server.control.makeCardToken() } },
    tipAmount: 200,
  };
  expect(await methods.sendPaymentForm(order)).toBe(true);
  // The receipt is looked up by the id of the service message that the payment brings, so that
  // message is taken first.
  const { message } = await ada.take('newMessage', ({ chatId }) => chatId === bot.id);
  // The total is 2550 for the goods, 0 for walking and 200 for the tip, which makes 2750. With the
  // boat it would be 3250.
  expect((await methods.getReceipt(bot, message.id))!.receipt).toMatchObject({
    totalAmount: 2750,
    tipAmount: 200,
    credentialsTitle: 'Visa *4242',
    shippingMethod: 'We walk over',
    info: { name: 'Ada', shippingAddress: address },
  });

  // The order is sent again, as after a lost answer, and must not be paid twice.
  expect(await methods.sendPaymentForm(order)).toBe(true);
  // A second payment would have put a newer message on top of the list.
  expect((await methods.fetchMessages({ chat: bot, threadId: CHAT_MAIN_THREAD_ID, limit: 20 }))!.messages[0].id).toBe(
    message.id,
  );
});

test.each(ODD_GOODS)('the careless bill "%s" can be read', async (slug) => {
  const { form, invoice } = (await ada.methods.getPaymentForm({ slug }))!;
  // Only these two bills are expected to give no wish for the cardholder's name. The others ask
  // for it.
  expect(form.nativeParams.needCardholderName).toBe(!['nowhere', 'riddle'].includes(slug));
  expect(invoice.title).toBeTruthy();
});

// A refusal gives `false`. It must differ from `undefined`, which tells that the bank wants a
// confirmation.
test('a refused payment is no payment', async () => {
  server.control.failNext({ request: 'payments.SendPaymentForm', text: 'PAYMENT_FAILED' });
  expect(await ada.methods.sendPaymentForm({ inputInvoice: await findInvoice(), formId: '1' })).toBe(false);
});

test('premium, boosts, gift codes and giveaways', async () => {
  const { methods } = ada;
  const { promo } = (await methods.fetchPremiumPromo())!;
  expect(promo.options.map(({ months, amount }) => [months, amount])).toContainEqual([12, 3799]);

  expect(await methods.checkGiftCode({ slug: 'NONE' })).toBeUndefined();
  expect((await methods.checkGiftCode({ slug: 'A-GIFT-FOR-YOU' }))!.code).toMatchObject({ months: 3 });
  expect(await methods.applyGiftCode({ slug: 'A-GIFT-FOR-YOU' })).toBe(true);
  // The code was used up by the line above, so the same call now gives `undefined` instead of
  // `true`.
  expect(await methods.applyGiftCode({ slug: 'A-GIFT-FOR-YOU' })).toBeUndefined();

  const chat = await ada.findChat('harbour_news');
  // The answer lists all four slots of the account, not only the two that were used. The free ones
  // have no chat.
  const { boosts, chats } = (await methods.applyBoost({ chat, slots: [1, 2] }))!;
  expect(boosts.map(({ slot, chatId }) => [slot, chatId])).toEqual([
    [1, chat.id],
    [2, chat.id],
    [3, undefined],
    [4, undefined],
  ]);
  // Two boosts went to the same channel, yet the channel is listed once.
  expect(chats.map(({ id }) => id)).toEqual([chat.id]);
  expect(await methods.fetchMyBoosts()).toMatchObject({
    boosts: [{ slot: 1, cooldownUntil: expect.any(Number) }, { slot: 2 }, { slot: 3 }, { slot: 4 }],
  });
  expect(await methods.fetchBoostsStatus({ chat })).toMatchObject({ level: 0, boosts: 2, hasMyBoost: true });
  const { id } = ada.currentUser;
  const list = await methods.fetchBoostsList({ chat });
  // The ids are listed once per boost, so the same person appears twice, while the map of expiry
  // dates has one entry per person.
  expect(list).toMatchObject({ count: 2, boosterIds: [id, id], boosters: { [id]: boosts[1].expires } });
});
