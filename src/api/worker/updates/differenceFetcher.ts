import { setTimer } from '../surroundings';

type FetchOptions = {
  waitMs?: number;
  /** The fetch is dropped when the gap closes by itself. */
  isForGap?: boolean;
  /** The user is not told. */
  isQuiet?: boolean;
};

type PendingFetch = Required<FetchOptions> & { cancel(): void };

type Work = {
  /** Asks the server once, and tells whether there is more. */
  fetch(isQuiet: boolean): Promise<boolean>;
  /** Goes on with what has waited for the answers. */
  onFetched(hasArrivals: boolean): void;
};

// Updates can overtake each other. A short wait usually brings the missing one and saves a request.
const GAP_WAIT_MS = 500;

/** Decides when the server is asked for what is missing in one sequence of updates. */
export class DifferenceFetcher {
  /** What arrives while an answer is on its way waits for it, else it would be told twice. */
  isFetching = false;

  /** Something came after the last request left, so that the answer may lack what came before it. */
  hasArrivals = false;

  /** The sequence has been forgotten, and so must be answers that still come. */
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

  /** Asks at once, and again until nothing is left. */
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
