import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { userKey } from '../../world/peers';
import { serviceMessage } from '../../world/posting';
import type { MessageRow } from '../../world/types';
import { badRequest } from '../failure';
import { messageOf, peerOf } from '../inputs';
import type { Call, On } from '../registry';

export const CURRENCY = 'USD';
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

/** Invoices. No money moves, and every card is good. */
export function addInvoiceMethods(on: On): void {
  on(Api.payments.GetPaymentForm, ({ invoice: input }, call) => {
    const message = invoiceMessage(call, input);
    const { title, description, photo, totalAmount, currency } = message.media as Api.MessageMediaInvoice;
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
    if (!info.name?.trim()) throw badRequest('REQ_INFO_NAME_INVALID');
    return new Api.payments.ValidatedRequestedInfo({ id: call.world.randomText(6), shippingOptions: SHIPPING });
  });

  on(Api.payments.SendPaymentForm, ({ invoice: input, tipAmount = 0n }, call) => {
    const { news, userId } = call;
    const message = invoiceMessage(call, input);
    const invoice = message.media as Api.MessageMediaInvoice;
    const totalAmount = invoice.totalAmount + tipAmount;
    const action = new Api.MessageActionPaymentSent({ currency: invoice.currency, totalAmount });
    const receipt = serviceMessage(call, userKey(message.senderId), action, { replyToUid: message.uid });
    invoice.receiptMsgId = receipt.ids.get(userKey(userId));
    news.message(message, 'edit');
    return new Api.payments.PaymentResult({ updates: news.answer(userId) });
  });

  on(Api.payments.GetPaymentReceipt, ({ peer, msgId }, call) => {
    const message = messageOf(call, peerOf(call, peer), msgId);
    const { action } = message;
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
}

function invoiceMessage(call: Call, input: Api.TypeInputInvoice): MessageRow {
  const message =
    input instanceof Api.InputInvoiceMessage ? messageOf(call, peerOf(call, input.peer), input.msgId) : undefined;
  if (!(message?.media instanceof Api.MessageMediaInvoice)) throw badRequest('MESSAGE_ID_INVALID');
  return message;
}
