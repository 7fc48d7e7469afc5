import { ResolvablePromise } from '../resolvablePromise';

/** Limits how many parts are under way at once; who comes too early waits in line. */
export class TransferSlotPool {
  activeWorkers = 0;
  private readonly waiters: ResolvablePromise[] = [];

  constructor(readonly maxWorkers: number) {}

  async requestWorker(): Promise<void> {
    if (this.activeWorkers < this.maxWorkers) {
      this.activeWorkers += 1;
      return;
    }
    const waiter = new ResolvablePromise();
    this.waiters.push(waiter);
    await waiter.promise;
  }

  releaseWorker(): void {
    // The slot passes on to the next in line, so the count stays.
    const next = this.waiters.shift();
    if (next) next.resolve();
    else this.activeWorkers -= 1;
  }
}

export const SLOTS_PER_SENDER = 10;
const MAX_SENDERS = 6;

/** One pool for each sender index. All transfers of a client share them, and they end with it. */
export class TransferPools {
  readonly downloads = makePools();

  readonly uploads = makePools();

  /** In both directions, which share their lines. While there are more and more, a line is slow, not dead. */
  finishedParts = 0;
}

const makePools = () => Array.from({ length: MAX_SENDERS }, () => new TransferSlotPool(SLOTS_PER_SENDER));

/** Transfers that start at the least busy index spread over different connections. */
export function findLeastBusyIndex(pools: readonly TransferSlotPool[]): number {
  const lowest = Math.min(...pools.map(({ activeWorkers }) => activeWorkers));
  return pools.findIndex(({ activeWorkers }) => activeWorkers === lowest);
}
