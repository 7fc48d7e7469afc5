import { connectWorker, type WorkerConnector } from './connectWorker';
import type { WorkerMethods } from './messages';
import { startWorker } from './startWorker';

/** Starts a worker with the first call. If it has ended or could not be loaded, the next call starts a new one. */
export class LazyWorker<Methods extends WorkerMethods> {
  #running?: { worker: Worker; connector: WorkerConnector<Methods> };

  constructor(private readonly url: string) {}

  request: WorkerConnector<Methods>['request'] = (call) => {
    this.#running ??= this.#start();
    return this.#running.connector.request(call);
  };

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
