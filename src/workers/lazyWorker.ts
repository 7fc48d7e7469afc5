import { connectWorker, type WorkerConnector } from './connectWorker';
import type { WorkerMethods } from './messages';
import { startWorker } from './startWorker';

const CHECK_MS = 250;
/** The time is counted in checks: a page that was busy itself could not have received an answer in the meantime. */
const MAX_CHECKS = 4;

/** Starts a worker with the first call. If it has ended or could not be loaded, the next call starts a new one. */
export class LazyWorker<Methods extends WorkerMethods> {
  #running?: { worker: Worker; connector: WorkerConnector<Methods> };

  #lastTurn: Promise<unknown> = Promise.resolve();

  constructor(private readonly url: string) {}

  request: WorkerConnector<Methods>['request'] = (call) => {
    this.#running ??= this.#start();
    return this.#running.connector.request(call);
  };

  /** For what strangers may have made to keep the worker busy for ever: after a second, the call ends without an answer. */
  async requestInTime<Name extends keyof Methods & string>(call: { name: Name; args: Parameters<Methods[Name]> }) {
    let checkCount = 0;
    const timer = setInterval(() => {
      if (++checkCount === MAX_CHECKS) this.end();
    }, CHECK_MS);
    try {
      return await this.request(call);
    } finally {
      clearInterval(timer);
    }
  }

  /** Does one work after the other, so that each has its full time. */
  takeTurn<Result>(work: () => Promise<Result>) {
    const result = this.#lastTurn.then(work);
    this.#lastTurn = result.catch(() => {});
    return result;
  }

  /** Ends the worker. Open calls get no answer. */
  end() {
    const running = this.#running;
    this.#running = undefined;
    running?.worker.terminate();
    running?.connector.abandonCalls();
  }

  #start() {
    const worker = startWorker(this.url);
    worker.addEventListener('error', () => {
      if (this.#running?.worker === worker) this.end();
    });
    return { worker, connector: connectWorker<Methods>(worker) };
  }
}
