/*
 * Checks what a buyer has sent against what the goods ask for, and completes the order once it is
 * paid. `checkInfo` tests the personal details, and `checkOrder` tests shipping, tip and amount
 * and returns the order without its card title. `finishOrder` takes the full order, posts the
 * receipt, grants a subscription if one was sold, and closes the invoice in a private chat. Failed
 * checks throw a bad request that names the field, so nothing is changed by them.
 */
import { badRequest } from '../methods/failure';
import { Api } from '../schema';
import { isUser, userKey } from '../world/peers';
import { serviceMessage } from '../world/posting';
import type { News } from '../world/sequence';
import type { MessageRow, OrderRow } from '../world/types';
import type { World } from '../world/world';
import { type Goods, toPrices, totalOf } from './goods';
import type { OrderForm } from './paymentDesk';
import { handOverPremium } from './premium';

type OrderRequest = Pick<Api.payments.SendPaymentForm, 'requestedInfoId' | 'shippingOptionId' | 'tipAmount'>;

/**
 * Tests only the fields that the invoice requests and throws at the first bad one, the address
 * before all others. Missing text counts as empty and so fails.
 */
export function checkInfo({ asks = {} }: Goods, info: Api.PaymentRequestedInfo): void {
  const { name = '', phone = '', email = '', shippingAddress: address } = info;
  if (asks.shippingAddressRequested) checkAddress(address);
  if (asks.nameRequested && !name.trim()) throw badRequest('REQ_INFO_NAME_INVALID');
  if (asks.phoneRequested && !/^\+?\d{7,15}$/.test(phone)) throw badRequest('REQ_INFO_PHONE_INVALID');
  if (asks.emailRequested && !/^\S+@\S+\.\S+$/.test(email)) throw badRequest('REQ_INFO_EMAIL_INVALID');
}

function checkAddress(address: Api.TypePostAddress | undefined): void {
  // A street address needs a house number.
  if (!/\d/.test(address?.streetLine1 ?? '')) throw badRequest('ADDRESS_STREET_LINE1_INVALID');
  // The address surely exists from here on: a missing one becomes an empty string above, which has
  // no digit and throws.
  if (!address!.city.trim()) throw badRequest('ADDRESS_CITY_INVALID');
  if (!address!.countryIso2) throw badRequest('ADDRESS_COUNTRY_INVALID');
  if (!address!.postCode.trim()) throw badRequest('ADDRESS_POSTCODE_INVALID');
}

/** Returns the order if the client has sent everything that the invoice asks for, and nothing that it doesn't offer. */
export function checkOrder(
  goods: Goods,
  { shippingOptionId, tipAmount = 0n }: OrderRequest,
  info: Api.PaymentRequestedInfo | undefined,
): Omit<OrderRow, 'cardTitle'> {
  const { asks = {}, currency = 'USD' } = goods;
  const isInfoNeeded =
    asks.nameRequested || asks.phoneRequested || asks.emailRequested || asks.shippingAddressRequested;
  if (isInfoNeeded && !info) throw badRequest('REQUESTED_INFO_INVALID');
  const shipping = goods.shipping?.find(({ id }) => id === shippingOptionId);
  if (goods.shipping && !shipping) throw badRequest('SHIPPING_OPTION_INVALID');
  // Goods that set no maximum allow 0n, so any tip above zero is refused.
  if (tipAmount > (asks.maxTipAmount ?? 0n)) throw badRequest('TIP_AMOUNT_INVALID');
  const prices = toPrices(goods.prices);
  // This refuses goods with no prices, whose total is 0n, as well as those with a negative total
  // such as -500.
  if (totalOf(prices) <= 0n) throw badRequest('AMOUNT_INVALID');
  return { prices, currency, info, shipping, tipAmount };
}

/**
 * A lamp by boat with a tip of 200 comes to 2550 + 500 + 200 = 3250.
 */
export function totalOfOrder({ prices, shipping, tipAmount }: Omit<OrderRow, 'cardTitle'>): bigint {
  return totalOf(prices, shipping?.prices ?? []) + tipAmount;
}

/** Hands over the goods and sends a receipt to the chat with the invoice. */
export function finishOrder(world: World, news: News, form: OrderForm, order: OrderRow): void {
  const { userId, message, sellerId, slug, goods } = form;
  // Without a message, or with an invoice sent to a user, the receipt goes to the private chat
  // with the seller. Otherwise it goes to the group that holds the invoice.
  const isPrivate = !message || isUser(message.to);
  const to = isPrivate ? userKey(sellerId) : message.to;
  const action = new Api.MessageActionPaymentSent({
    currency: order.currency,
    totalAmount: totalOfOrder(order),
    invoiceSlug: slug,
  });
  const receipt = serviceMessage({ world, news, userId }, to, action, { order, replyToUid: message?.uid });
  if (goods.premium) handOverPremium(world, news, userId, goods);
  // An invoice in a group stays open, since every member can pay it.
  if (message && isPrivate) handOver(world, news, userId, message, receipt);
}

function handOver(world: World, news: News, userId: bigint, message: MessageRow, receipt: MessageRow): void {
  const bill = message.media as Api.MessageMediaInvoice;
  // A message has its own id in each box, so the buyer's key picks the id that the buyer's client
  // knows.
  bill.receiptMsgId = receipt.ids.get(userKey(userId));
  if (message.hiddenMedia) bill.extendedMedia = new Api.MessageExtendedMedia({ media: message.hiddenMedia });
  // The invoice was changed in place, so the row is marked as changed before the edit is announced
  // to clients.
  world.messages.changed(message.uid);
  news.message(message, 'edit');
}
