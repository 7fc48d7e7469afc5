import { ResolvablePromise } from '../resolvablePromise';

/** Limits how many parts are under way at once. Further parts wait for a free slot. */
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
    // The next part in line takes over the slot, so the count stays the same.
    const next = this.waiters.shift();
    if (next) next.resolve();
    else this.activeWorkers -= 1;
  }
}

export const SLOTS_PER_SENDER = 10;
const MAX_SENDERS = 6;

/** One pool for each sender index. All transfers of a client share these pools. */
export class TransferPools {
  readonly downloads = makePools();

  readonly uploads = makePools();

  /**
   * Counts downloaded and uploaded parts together, since they share the device's internet connection.
   * As long as the number grows, that connection is slow, not dead.
   */
  finishedParts = 0;
}

const makePools = () => Array.from({ length: MAX_SENDERS }, () => new TransferSlotPool(SLOTS_PER_SENDER));

/** Used for new transfers, so that they spread over different connections. */
export function findLeastBusyIndex(pools: readonly TransferSlotPool[]): number {
  const lowest = Math.min(...pools.map(({ activeWorkers }) => activeWorkers));
  return pools.findIndex(({ activeWorkers }) => activeWorkers === lowest);
}
