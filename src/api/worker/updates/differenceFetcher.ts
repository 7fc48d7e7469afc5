import { setTimer } from '../surroundings';

type FetchOptions = {
  waitMs?: number;
  /** The request is cancelled if the missing update arrives in time. */
  isForGap?: boolean;
  /** The page isn't told of the request, so it doesn't show that it is updating. */
  isQuiet?: boolean;
};

type PendingFetch = Required<FetchOptions> & { cancel(): void };

type Work = {
  /** Sends one request. Resolves to whether there is more to load. */
  fetch(isQuiet: boolean): Promise<boolean>;
  /** Processes the updates that have waited for the answers. */
  onFetched(hasArrivals: boolean): void;
};

// Updates can overtake each other. A short wait usually brings the missing one and saves a request.
const GAP_WAIT_MS = 500;

/** Decides when to request the missing updates of one sequence. */
export class DifferenceFetcher {
  /** While this is set, new updates wait for the answer. Otherwise those that it contains would be processed twice. */
  isFetching = false;

  /** Whether updates have arrived since the last request was sent. The answer may then lack the ones before them. */
  hasArrivals = false;

  /** Set when the sequence starts anew. Answers to earlier requests are then ignored. */
  isStopped = false;

  #isWanted = false;

  #pending?: PendingFetch;

  readonly #work: Work;

  constructor(work: Work) {
    this.#work = work;
  }

  get isScheduled() {
    return Boolean(this.#pending);
  }

  schedule({ waitMs = GAP_WAIT_MS, isForGap = false, isQuiet = false }: FetchOptions = {}) {
    const pending = this.#pending;
    if (pending) {
      pending.isForGap &&= isForGap;
      pending.isQuiet &&= isQuiet;
      if (pending.waitMs <= waitMs) return;
      pending.cancel();
    }
    const fetch: PendingFetch = {
      waitMs,
      isForGap: pending?.isForGap ?? isForGap,
      isQuiet: pending?.isQuiet ?? isQuiet,
      cancel: setTimer(() => void this.run(fetch.isQuiet), waitMs),
    };
    this.#pending = fetch;
  }

  onGapClosed() {
    if (this.#pending?.isForGap) this.#cancel();
  }

  /** Requests the missing updates at once, and repeats this until there are no more. */
  async run(isQuiet = false) {
    this.#cancel();
    this.#isWanted = true;
    if (this.isFetching) return;

    this.isFetching = true;
    try {
      while (this.#isWanted && !this.isStopped) {
        this.#isWanted = false;
        this.hasArrivals = false;
        if (await this.#work.fetch(isQuiet)) this.#isWanted = true;
      }
    } finally {
      this.isFetching = false;
    }
    if (!this.isStopped) this.#work.onFetched(this.hasArrivals);
  }

  stop() {
    this.isStopped = true;
    this.#cancel();
  }

  #cancel() {
    this.#pending?.cancel();
    this.#pending = undefined;
  }
}
