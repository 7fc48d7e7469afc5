/*
 * Holds the catalogue of things that bots sell and turns its entries into what the payment methods
 * send. `findGoods` looks up an entry by name, and `toBill` makes the invoice message from it.
 * `goodsOf` goes the other way, from a message row back to goods, and rebuilds them from the
 * invoice if the name isn't known. Amounts are plain numbers in the catalogue and become bigints
 * in `toPrices`, so sums are exact.
 */
import { goodsPictureOf } from '../bots/articlePictures';
import { Api } from '../schema';
import type { GOODS_VIEWS } from '../seed/drawing/goods';
import type { MessageRow } from '../world/types';
import { findPremium } from './premium';

/**
 * The amount must be a whole number, since `BigInt` throws on a fraction.
 */
type Price = [label: string, amount: number];

/** Something that a bot sells, with what its invoice asks for. */
export type Goods = {
  title: string;
  description: string;
  picture?: keyof typeof GOODS_VIEWS;
  /**
   * Without a currency, both the invoice and the order use USD.
   */
  currency?: string;
  prices: Price[];
  /**
   * If options are listed, the buyer has to choose one of them, or `checkOrder` refuses the order.
   */
  shipping?: Api.ShippingOption[];
  /**
   * Leaving this out means Stripe, whereas an empty object means no native provider, so the client
   * gets only a page to open.
   */
  provider?: { name?: string; url?: string; params?: string };
  /**
   * Currency and prices are left out of this type because they come from the fields above.
   */
  asks?: Partial<Omit<Api.Invoice, 'currency' | 'prices'>>;
  /** A premium subscription, for the buyer or as a gift for `userId`. */
  premium?: { months: number; userId?: bigint };
};

const option = (id: string, title: string, prices: Price[]) =>
  new Api.ShippingOption({ id, title, prices: toPrices(prices) });

/**
 * A storm lamp by boat costs 2400 + 150 + 500 = 3050, and walking adds nothing.
 */
const SHIPPING = [option('walk', 'We walk over', [['Walk', 0]]), option('boat', 'By boat', [['Boat', 500]])];
const TIPS = { maxTipAmount: 1000n, suggestedTipAmounts: [100n, 200n, 500n, 2500n] };

const STRIPE = { name: 'stripe', params: '{"publishable_key":"local","need_cardholder_name":true}' };
const SMART_GLOCAL = { name: 'smartglocal', params: '{"public_token":"local"}' };

const DONATION: Goods = {
  title: 'A new coat of paint',
  description: 'The lighthouse says thank you.',
  prices: [['Paint', 700]],
  asks: TIPS,
};

/** All goods, by the name that links use. The first ones are also sold in the shop's chat. */
export const GOODS = {
  lamp: {
    title: 'Storm lamp',
    description: 'Burns in any wind.\nWith a wick for a whole winter.',
    picture: 'lamp',
    prices: [
      ['Lamp', 2400],
      ['Wick', 150],
    ],
    shipping: SHIPPING,
    asks: { ...TIPS, nameRequested: true, phoneRequested: true, emailRequested: true, shippingAddressRequested: true },
  },
  postcards: {
    title: 'Twelve postcards',
    description: 'One for each month, by ordinary mail.',
    picture: 'postcards',
    currency: 'EUR',
    prices: [['Postcards', 960]],
    provider: {
      name: 'stripe',
      params: '{"publishable_key":"local","need_cardholder_name":true,"need_country":true,"need_zip":true}',
    },
    asks: { shippingAddressRequested: true },
  },
  tea: {
    title: 'Tea for two',
    description: 'At the quay, at four.',
    prices: [['Tea', 800]],
    provider: SMART_GLOCAL,
    asks: { emailRequested: true },
  },
  ferry: {
    title: 'Ferry to the islands',
    description: 'Every hour, from pier 2. Dogs sail free.',
    picture: 'ferry',
    prices: [['Ticket', 1250]],
    provider: {},
    asks: { nameRequested: true },
  },
  club: {
    title: 'Friends of the lighthouse',
    description: 'Each month, until you tell us to stop.',
    prices: [['Membership', 300]],
    asks: { recurring: true, termsUrl: 'https://example.org/terms' },
  },
  kite: {
    title: 'A red kite',
    description: 'Flies in the lightest breeze. Loves to be chased.',
    picture: 'kite',
    prices: [['Kite', 1900]],
    provider: { name: 'pigeon' },
  },
  tower: {
    title: 'The view from the tower',
    description: 'For those who would rather not climb.',
    prices: [['View', 150]],
  },
  paint: DONATION,
  // Faulty invoices, such as badly made bots send.
  nothing: { ...DONATION, prices: [] },
  refund: { ...DONATION, title: 'Money for you', prices: [['Gift', -500]] },
  shells: { ...DONATION, title: 'Paid in shells', currency: 'Sea shells' },
  endless: { ...DONATION, title: 'Paint'.repeat(400) },
  tips: { ...DONATION, title: 'As much as you like', asks: { suggestedTipAmounts: [100n, 99_999_999n] } },
  nowhere: { ...DONATION, title: 'Paid nowhere', provider: { url: 'javascript:alert(1)' } },
  riddle: { ...DONATION, title: 'A riddle', provider: { name: 'stripe', params: '{publishable_key' } },
} satisfies Record<string, Goods>;

export type GoodsName = keyof typeof GOODS;

/**
 * `satisfies` makes the compiler reject a name that `GOODS` lacks, and still keeps the literal
 * names in the type.
 */
export const ODD_GOODS = ['nothing', 'refund', 'shells', 'endless', 'tips', 'nowhere', 'riddle'] satisfies GoodsName[];

/**
 * `Object.hasOwn` keeps inherited members out: "toString" would otherwise be found on the object's
 * prototype. Names outside the catalogue may still be subscriptions or gifts, such as "premium-6".
 */
export function findGoods(name: string): Goods | undefined {
  return Object.hasOwn(GOODS, name) ? GOODS[name as GoodsName] : findPremium(name);
}

/** Finds the goods of an invoice. If it names none, they are made from its title and amount. */
export function goodsOf({ goods, media }: MessageRow): Goods {
  const known = findGoods(goods ?? '');
  if (known) return known;
  // Rows that name no known goods must carry an invoice as media, since the cast isn't checked at
  // run time.
  const { title, description, currency, totalAmount } = media as Api.MessageMediaInvoice;
  // The single price repeats the invoice's total. Shipping, tips and requested details aren't
  // restored, so an order for such goods can't include a tip.
  return { title, description, currency, prices: [[title, Number(totalAmount)]] };
}

export function toPrices(prices: Price[]): Api.LabeledPrice[] {
  return prices.map(([label, amount]) => new Api.LabeledPrice({ label, amount: BigInt(amount) }));
}

/**
 * Adds up any number of price lists, so goods and shipping can be passed together. Empty lists
 * give 0n, and negative amounts reduce the sum.
 */
export function totalOf(...lists: Api.TypeLabeledPrice[][]): bigint {
  return lists.flat().reduce((sum, { amount }) => sum + amount, 0n);
}

export function toPhoto({ picture }: Goods): Api.WebDocument | undefined {
  return picture && goodsPictureOf(picture);
}

export function toBill(goods: Goods): Api.MessageMediaInvoice {
  const { title, description, currency = 'USD', prices } = goods;
  // The total covers the goods alone, 2550n for the lamp. Shipping and tip are known only once the
  // buyer orders, and `totalOfOrder` adds them.
  return new Api.MessageMediaInvoice({
    title,
    description,
    photo: toPhoto(goods),
    currency,
    totalAmount: totalOf(toPrices(prices)),
  });
}

/** Tells the client how to send the card to the provider: by itself, or on the provider's page. */
export function providerOf({ provider = STRIPE }: Goods, formPage: string) {
  // The default applies only if `provider` is undefined. The ferry's empty object therefore gives
  // no `nativeProvider`, and its `url` falls back to `formPage`.
  const { name, url, params }: NonNullable<Goods['provider']> = provider;
  return {
    nativeProvider: name,
    url: url ?? formPage,
    nativeParams: params ? new Api.DataJSON({ data: params }) : undefined,
  };
}
