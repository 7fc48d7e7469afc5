import { RecentMap } from '../recentMap';
import type { Api } from '../schema';
import type { ServerSurroundings } from '../surroundings';
import type { MessageRow } from '../world/types';
import { type CardInput, type CardToken, describeCard, refuseCard } from './cards';
import type { Goods } from './goods';

/** A bill as somebody has it before them. */
export type OrderForm = {
  userId: bigint;
  goods: Goods;
  sellerId: bigint;
  slug?: string;
  message?: MessageRow;
  /** What it was last paid with, and what came of it. */
  lastPayment?: string;
  answer?: Api.payments.TypePaymentResult;
};

const REMEMBERED = 1000;

/** What providers, bank and messenger know of payments that are under way. Cards themselves nobody keeps. */
export class PaymentDesk {
  /** Where the pages of provider and bank stand. */
  origin = '';
  readonly forms = new RecentMap<bigint, OrderForm>(REMEMBERED);
  readonly checkedInfo = new RecentMap<string, Api.PaymentRequestedInfo>(REMEMBERED);
  /** Until when those who gave the account's password may use its cards. */
  readonly passwords = new RecentMap<string, number>(REMEMBERED);
  /** Payments that wait for a word of the bank. */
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

  /** Each token pays once. */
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
