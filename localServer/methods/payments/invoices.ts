/*
 * Takes a purchase from its form to its receipt. `GetPaymentForm` finds the goods and keeps the
 * form on the server, `ValidateRequestedInfo` keeps the buyer's details, and `SendPaymentForm`
 * brings both together by their ids and takes the card. The order is then finished at once, or
 * after the bank's question has been answered. The receipt is read later from the order stored
 * with a message.
 */
import { findGoods, type Goods, goodsOf, providerOf, toPhoto, toPrices } from '../../payments/goods';
import { checkInfo, checkOrder, finishOrder, totalOfOrder } from '../../payments/orders';
import type { OrderForm } from '../../payments/paymentDesk';
import { PREMIUM_BOT } from '../../payments/premium';
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { idOf, userKey } from '../../world/peers';
import type { News } from '../../world/sequence';
import type { SavedCardRow } from '../../world/types';
import { badRequest } from '../failure';
import { messageOf, peerOf } from '../inputs';
import type { Call, On } from '../registry';

export const CURRENCY = 'USD';

/** Invoices and payments, in which no real money moves. */
export function addInvoiceMethods(on: On): void {
  on(Api.payments.GetPaymentForm, ({ invoice: input }, call) => {
    const { world, server, userId } = call;
    const form = orderOf(call, input);
    const { goods, sellerId } = form;
    const formId = world.randomLong();
    // The payment names just this id, so goods and seller come from the stored form and the client
    // can't change them on the way.
    server.payments.forms.set(formId, form);

    const { password, orderInfo, savedCards } = world.account(userId);
    return new Api.payments.PaymentForm({
      canSaveCredentials: true,
      passwordMissing: !password,
      formId,
      title: goods.title,
      description: goods.description,
      photo: toPhoto(goods),
      invoice: toInvoice(goods),
      providerId: sellerId,
      ...providerOf(goods, `${server.payments.origin}/smartglocal`),
      savedInfo: orderInfo,
      savedCredentials: savedCards?.map(({ id, title }) => new Api.PaymentSavedCredentialsCard({ id, title })),
      users: withPeers(world, userId, [], [userKey(sellerId)]).users,
    });
  });

  on(Api.payments.ValidateRequestedInfo, ({ invoice: input, info, save }, call) => {
    const { goods } = orderOf(call, input);
    checkInfo(goods, info);
    // Saving fills in later forms through `savedInfo`. It is separate from the copy under
    // `checkedInfo` below, which this purchase needs in either case.
    if (save) {
      call.world.account(call.userId).orderInfo = info;
      call.world.accounts.changed(call.userId);
    }
    const id = call.world.randomText(6);
    // The client sends this id back as `requestedInfoId` with the payment.
    call.server.payments.checkedInfo.set(id, info);
    return new Api.payments.ValidatedRequestedInfo({ id, shippingOptions: goods.shipping });
  });

  on(Api.payments.SendPaymentForm, (request, call) => {
    const { server, userId, world } = call;
    const form = server.payments.forms.get(request.formId);
    // One comparison covers two cases: an unknown form gives undefined, and another user's form
    // gives another id.
    if (form?.userId !== userId) throw badRequest('FORM_EXPIRED');

    // A client that has lost the answer sends the payment again, and must not pay twice.
    const payment = Buffer.from(request.credentials.getBytes()).toString('hex');
    // `answer` is there whenever `lastPayment` matches, because both are set in the same run
    // below, without a pause in between.
    if (form.lastPayment === payment) return form.answer!;

    const info = server.payments.checkedInfo.get(request.requestedInfoId ?? '');
    // The order is checked before the card is taken. A token works once, and an order that fails
    // here leaves it unused.
    const order = checkOrder(form.goods, request, info);
    const card = takeCard(call, request.credentials);
    if (card.fate === 'declined') throw badRequest('PAYMENT_FAILED');

    // A function, because the order may be finished now or much later. It gets `news` as a
    // parameter, since the later run has its own and can't use that of this call.
    const finish = (news: News) => finishOrder(world, news, form, { ...order, cardTitle: card.title });
    // Set after the check for a declined card, so a declined payment isn't remembered as paid.
    form.lastPayment = payment;
    // When the bank asks, the client gets an address to open, and the order stays unfinished until
    // the callback runs. A repeated request gets the same address and doesn't ask the bank twice.
    if (card.fate === 'asksBank') {
      const question = `${form.goods.title}: is it you who pays with ${card.title}?`;
      const url = server.payments.askBank(question, () => server.act(finish));
      form.answer = new Api.payments.PaymentVerificationNeeded({ url });
    } else {
      finish(call.news);
      form.answer = new Api.payments.PaymentResult({ updates: call.news.answer(userId) });
    }
    return form.answer;
  });

  on(Api.payments.GetPaymentReceipt, ({ peer, msgId }, call) => {
    const { order } = messageOf(call, peerOf(call, peer), msgId);
    if (!order) throw badRequest('MESSAGE_ID_INVALID');
    const { prices, currency, info, shipping, tipAmount, cardTitle } = order;
    return new Api.payments.PaymentReceipt({
      invoice: new Api.Invoice({ currency, prices }),
      currency,
      info,
      shipping,
      tipAmount,
      totalAmount: totalOfOrder(order),
      credentialsTitle: cardTitle,
      users: [],
    });
  });
}

/**
 * Finds what is being bought, either by a slug or by the message that holds the invoice. The two
 * ways differ in the seller: a bot for a slug, the sender for a message.
 */
function orderOf(call: Call, input: Api.TypeInputInvoice): OrderForm {
  const { world, userId } = call;
  if (input instanceof Api.InputInvoiceSlug) {
    const { slug } = input;
    const goods = findGoods(slug);
    if (!goods) throw badRequest('SLUG_INVALID');
    // The assertion needs a world in which both bots exist.
    return { userId, goods, slug, sellerId: idOf(world.findByUsername(goods.premium ? PREMIUM_BOT : 'shopbot')!) };
  }
  const message = messageOf(
    call,
    peerOf(call, (input as Api.InputInvoiceMessage).peer),
    (input as Api.InputInvoiceMessage).msgId,
  );
  if (!(message.media instanceof Api.MessageMediaInvoice)) throw badRequest('MESSAGE_ID_INVALID');
  // An invoice message with a receipt has been paid, and can't get another form.
  if (message.media.receiptMsgId) throw badRequest('INVOICE_PAID_ALREADY');
  return { userId, goods: goodsOf(message), message, sellerId: message.senderId };
}

function toInvoice({ currency = CURRENCY, prices, shipping, asks }: Goods): Api.Invoice {
  return new Api.Invoice({ test: true, flexible: Boolean(shipping), currency, prices: toPrices(prices), ...asks });
}

/**
 * Finds the card of a payment: a new one by its provider's token, which works once, or a saved one, for which the user
 * has entered the account's password.
 */
function takeCard(call: Call, credentials: Api.TypeInputPaymentCredentials): Omit<SavedCardRow, 'id'> {
  const { world, server, userId } = call;
  const account = world.account(userId);
  if (credentials instanceof Api.InputPaymentCredentialsSaved) {
    // The passwords are kept under their bytes in hex. An unknown one counts as valid until 0, so
    // it fails the next check just like one that has run out.
    const validUntil = server.payments.passwords.get(Buffer.from(credentials.tmpPassword).toString('hex')) ?? 0;
    if (validUntil < world.now()) throw badRequest('TMP_PASSWORD_INVALID');
    const card = account.savedCards?.find(({ id }) => id === credentials.id);
    if (!card) throw badRequest('PAYMENT_CREDENTIALS_ID_INVALID');
    return card;
  }
  if (!(credentials instanceof Api.InputPaymentCredentials)) throw badRequest('PAYMENT_CREDENTIALS_INVALID');

  // Providers name their token differently, so `id` is tried first and then `token`.
  const { id, token } = JSON.parse(credentials.data.data) as { id?: string; token?: string };
  const card = server.payments.takeToken(id ?? token ?? '');
  if (!card) throw badRequest('PAYMENT_CREDENTIALS_INVALID');
  // A card is saved only for an account with a password, since paying with a saved card takes a
  // temporary password. Otherwise the payment goes on and the card isn't kept. The newest card
  // comes first in the list.
  if (credentials.save && account.password) {
    account.savedCards = [{ ...card, id: world.randomText(8) }, ...(account.savedCards ?? [])];
    world.accounts.changed(userId);
  }
  return card;
}
