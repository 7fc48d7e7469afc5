import type { Session } from '../protocol/session';
import type { ServerSurroundings } from '../surroundings';

/** Without a `className`, any answer is meant. The first ones that fit can be let through with `skip`. */
type Order = { className?: string; ms?: number; skip?: number };
type HeldAnswer = { className: string; send(): void };

/** Keeps answers back for tests that check what a client does while it waits. */
export class LateAnswers {
  private orders: Order[] = [];
  private held: HeldAnswer[] = [];

  constructor(private surroundings: Pick<ServerSurroundings, 'setTimer'>) {}

  order(order: Order): void {
    this.orders.push(order);
  }

  /** Returns false if no test has asked to hold this answer. */
  holdBack(className: string, session: Session, answer: Buffer): boolean {
    const index = this.orders.findIndex((order) => isMeant({ className }, order.className));
    if (index < 0) return false;
    const order = this.orders[index];
    if (order.skip) {
      order.skip--;
      return false;
    }
    this.orders.splice(index, 1);
    const send = () => {
      session.queueBody(answer, true);
      session.flush();
    };
    if (order.ms === undefined) this.held.push({ className, send });
    else this.surroundings.setTimer(send, order.ms);
    return true;
  }

  count(className?: string): number {
    return this.held.filter((one) => isMeant(one, className)).length;
  }

  /** The answers leave in the order in which the requests came. */
  release(className?: string): void {
    const released = this.held.filter((one) => isMeant(one, className));
    this.held = this.held.filter((one) => !isMeant(one, className));
    this.orders = this.orders.filter((one) => !isMeant(one, className));
    for (const { send } of released) send();
  }
}

function isMeant(one: { className?: string }, className: string | undefined): boolean {
  return className === undefined || one.className === className;
}
