import { vi } from 'vitest';
import type { LocalServer } from '../../localServer';
import * as kordex from '../../src/api/kordex';
import type { LocalDbMessage } from '../../src/api/worker/localDb';
import type { ApiInitialArgs } from '../../src/api/worker/pageCalls';
import { ExposedPromise } from '../../src/shared/schedulers';
import type { AppUpdate, SessionData } from '../../src/shared/types';
import { SimulatedNetwork } from './simulatedNetwork';
import { SeededRandom, type SimulatedTime } from './simulatedTime';

// The protocol library is loaded only once, which saves time. It keeps no state between workers.
vi.doMock('../../src/api/kordex', () => kordex);

type Methods = typeof import('../../src/api/worker/methods');
type StoreMirror = typeof import('../../src/app/apiConnector/recordStoreMirror');

/** The whole worker of one account in a simulation, with the data that it has stored. */
export abstract class SimulatedWorker {
  readonly network: SimulatedNetwork;

  phone = '';

  methods!: Methods;

  /** Resolves when the current worker is ready for calls. */
  protected started = new ExposedPromise<void>();

  protected readonly time: SimulatedTime;

  readonly #server: LocalServer;

  readonly #random: SeededRandom;

  #sessionData?: SessionData;

  /** The copy of the record store that other tabs would have. */
  protected mirror!: StoreMirror;

  /** Identifies the current worker. Messages from earlier ones are ignored. */
  #life?: object;

  constructor(server: LocalServer, time: SimulatedTime, seed: number) {
    this.#server = server;
    this.time = time;
    this.#random = new SeededRandom(seed);
    const dataCentres = server.profile.dataCentres.map(({ id, port }) => [port!, server.dataCentres.get(id)!] as const);
    this.network = new SimulatedNetwork(time, this.#random, new Map(dataCentres));
  }

  async signIn(phone: string) {
    this.phone = phone;
    await this.#start({ webAuthToken: this.#server.control.createWebToken({ phone }) });
  }

  /** Starts a new worker, with the records of the last one or only with its session. */
  async restart({ hasStore }: { hasStore: boolean }) {
    void this.methods.destroy(true, true);
    await this.#start({ sessionData: this.#sessionData }, hasStore ? this.mirror.recordStoreMirror : undefined);
  }

  /** Called with every new worker, after all modules were reset. */
  protected abstract startPage(): void | Promise<void>;

  protected abstract apply(update: AppUpdate): void;

  /** The data that the page gives to a new worker. */
  protected describeAccount(): ApiInitialArgs {
    return {};
  }

  async #start(args: ApiInitialArgs, store?: StoreMirror['recordStoreMirror']) {
    const life = {};
    this.#life = life;
    this.started = new ExposedPromise();
    vi.resetModules();
    vi.stubGlobal('BroadcastChannel', this.#makeMirrorClass(life));
    const [{ startClient }, { connectOrigin }, methods, mirror] = await Promise.all([
      import('../../src/api/worker/startUp'),
      import('../../src/api/worker/origin'),
      import('../../src/api/worker/methods'),
      import('../../src/app/apiConnector/recordStoreMirror'),
    ]);
    this.methods = methods;
    this.mirror = mirror;
    await this.startPage();
    connectOrigin({
      postMessage: (message) => {
        if (message.type !== 'updates' || life !== this.#life) return;
        for (const update of structuredClone(message.updates)) {
          // The session remains when a client ends, as in the real page.
          if (update['@type'] === 'updateSession') this.#sessionData = update.sessionData ?? this.#sessionData;
          else this.apply(update);
        }
      },
    });
    const surroundings = this.network.makeSurroundings(this.#random.next() * 2 ** 31);
    startClient({ ...args, ...this.describeAccount() }, store && structuredClone(store), surroundings);
    methods.broadcastLocalDbUpdateFull();
    this.started.resolve();
  }

  /** Other tabs copy the record store through this channel, and a new worker can start with the copy. */
  #makeMirrorClass(life: object) {
    const follow = (message: LocalDbMessage) => {
      if (life !== this.#life) return;
      if (message.type === 'localDbUpdateFull') {
        this.mirror.replaceRecordStoreMirror(message.localDb);
        return;
      }
      for (const { name, prop, value } of message.batchedUpdates) {
        this.mirror.applyRecordStoreMirrorUpdate(name, prop, value);
      }
    };
    return class {
      postMessage(message: LocalDbMessage) {
        follow(structuredClone(message));
      }
    };
  }
}
