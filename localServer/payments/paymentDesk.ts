import { RecentMap } from '../recentMap';
import type { Api } from '../schema';
import type { ServerSurroundings } from '../surroundings';
import type { MessageRow } from '../world/types';
import { type CardInput, type CardToken, describeCard, refuseCard } from './cards';
import type { Goods } from './goods';

/** An invoice that a user has opened. */
export type OrderForm = {
  userId: bigint;
  goods: Goods;
  sellerId: bigint;
  slug?: string;
  message?: MessageRow;
  /** The latest payment, and the answer that it got. */
  lastPayment?: string;
  answer?: Api.payments.TypePaymentResult;
};

const REMEMBERED = 1000;

/** Unfinished payments, as providers, the bank and the messenger know them. Card numbers are not stored. */
export class PaymentDesk {
  /** The address under which the pages of the provider and the bank are served. */
  origin = '';
  readonly forms = new RecentMap<bigint, OrderForm>(REMEMBERED);
  readonly checkedInfo = new RecentMap<string, Api.PaymentRequestedInfo>(REMEMBERED);
  /** By temporary password: until when the user can pay with saved cards. */
  readonly passwords = new RecentMap<string, number>(REMEMBERED);
  /** Payments that the user still has to confirm on the bank's page. */
  readonly confirmations = new RecentMap<string, { text: string; confirm(): void }>(REMEMBERED);
  private tokens = new RecentMap<string, CardToken>(REMEMBERED);

  constructor(private surroundings: ServerSurroundings) {}

  makeToken(card: CardInput, provider: CardToken['provider']) {
    const refusal = refuseCard(card, new Date(this.surroundings.now()));
    if (refusal) return { refusal };

    const token = `tok_${this.randomName()}`;
    this.tokens.set(token, describeCard(card, provider));
    return { token };
  }

  /** Returns the card of a token, which can be used only once. */
  takeToken(token: string): CardToken | undefined {
    const card = this.tokens.get(token);
    this.tokens.delete(token);
    return card;
  }

  askBank(text: string, confirm: () => void): string {
    const name = this.randomName();
    this.confirmations.set(name, { text, confirm });
    return `${this.origin}/bank/${name}`;
  }

  private randomName(): string {
    return Buffer.from(this.surroundings.randomBytes(12)).toString('hex');
  }
}
