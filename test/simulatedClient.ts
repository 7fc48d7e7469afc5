import { vi } from 'vitest';
import type { LocalServer } from '../localServer';
import * as kordex from '../src/api/kordex';
import type { LocalDb, LocalDbMessage } from '../src/api/worker/localDb';
import { CHAT_MAIN_THREAD_ID } from '../src/shared/constants';
import type { AppChat, AppMessage, AppUpdate, SessionData } from '../src/shared/types';
import { HeldMessages } from './heldMessages';
import { SimulatedNetwork } from './simulatedNetwork';
import { SeededRandom, type SimulatedTime } from './simulatedTime';

const PAGE = 100;
const RETRY_WAIT_MS = 1000;

// It keeps no state of its own, and stays fast when it isn't loaded anew with every worker.
vi.doMock('../src/api/kordex', () => kordex);

type Methods = typeof import('../src/api/worker/methods');

/** The whole worker of one account in a simulation, what it has stored, and what its page holds of some chats. */
export class SimulatedClient {
  readonly network: SimulatedNetwork;

  readonly held: HeldMessages;

  phone = '';

  methods!: Methods;

  chats: AppChat[] = [];

  readonly #server: LocalServer;

  readonly #time: SimulatedTime;

  readonly #random: SeededRandom;

  #sessionData?: SessionData;

  #store: Partial<LocalDb> = {};

  /** The worker at work; what an earlier one still says reaches nobody. */
  #life?: object;

  #currentLoad?: object;

  constructor(server: LocalServer, time: SimulatedTime, seed: number, chatIds: readonly string[]) {
    this.held = new HeldMessages(chatIds);
    this.#server = server;
    this.#time = time;
    this.#random = new SeededRandom(seed);
    const dataCentres = server.profile.dataCentres.map(({ id, port }) => [port!, server.dataCentres.get(id)!] as const);
    this.network = new SimulatedNetwork(time, this.#random, new Map(dataCentres));
  }

  get isLoaded() {
    return Boolean(this.chats.length) && !this.#currentLoad;
  }

  async signIn(phone: string) {
    this.phone = phone;
    await this.#start({ webAuthToken: this.#server.control.createWebToken({ phone }) });
  }

  /** A new worker goes on with what the last one has stored, or with the session alone. */
  async restart({ hasStore }: { hasStore: boolean }) {
    void this.methods.destroy(true, true);
    this.held.followNewWorker();
    await this.#start({ sessionData: this.#sessionData }, hasStore ? this.#store : undefined);
  }

  /** As the server has them from the given message on, by rising id. */
  async fetchSince(chat: AppChat, firstId: number): Promise<AppMessage[]> {
    const messages: AppMessage[] = [];
    for (let offsetId = 0; ; offsetId = messages.at(-1)!.id) {
      const page = await this.methods.fetchMessages({ chat, threadId: CHAT_MAIN_THREAD_ID, offsetId, limit: PAGE });
      const wanted = page!.messages.filter(({ id }) => id >= firstId);
      messages.push(...wanted);
      if (wanted.length < PAGE) return messages.reverse();
    }
  }

  async #start(args: { webAuthToken?: string; sessionData?: SessionData }, store?: Partial<LocalDb>) {
    const life = {};
    this.#life = life;
    this.#store = store ?? {};
    this.chats = [];
    vi.resetModules();
    vi.stubGlobal('BroadcastChannel', this.#makeMirrorClass(life));
    const [{ startClient }, { connectOrigin }, methods] = await Promise.all([
      import('../src/api/worker/startUp'),
      import('../src/api/worker/origin'),
      import('../src/api/worker/methods'),
    ]);
    this.methods = methods;
    connectOrigin({
      postMessage: (message) => {
        if (message.type !== 'updates' || life !== this.#life) return;
        for (const update of structuredClone(message.updates)) this.#apply(update);
      },
    });
    startClient(args, store && structuredClone(store), this.network.makeSurroundings(this.#random.next() * 2 ** 31));
  }

  /** Other tabs keep a copy of the record store, from which a new worker can start. */
  #makeMirrorClass(life: object) {
    const mirror = (message: LocalDbMessage) => {
      if (life !== this.#life || message.type !== 'localDbUpdate') return;
      for (const { name, prop, value } of message.batchedUpdates) {
        this.#store[name] ??= {};
        Object.assign(this.#store[name], { [prop]: value });
      }
    };
    return class {
      postMessage(message: LocalDbMessage) {
        mirror(structuredClone(message));
      }
    };
  }

  #apply(update: AppUpdate) {
    switch (update['@type']) {
      case 'updateSession':
        this.#sessionData = update.sessionData;
        break;
      case 'updateApiReady':
      case 'requestSync':
        void this.#load();
        break;
      default:
        this.held.apply(update);
    }
  }

  /** Asks for everything anew, and again until it has come. */
  async #load() {
    const load = {};
    const { methods } = this;
    this.#currentLoad = load;
    while (load === this.#currentLoad) {
      const list = await methods.fetchChats({ limit: PAGE });
      if (load !== this.#currentLoad) return;
      this.chats = (list?.chats ?? []).filter(({ id }) => this.held.chatIds.includes(id));
      if (list && (await this.held.load(methods, this.chats))) break;
      await new Promise<void>((resolve) => this.#time.setTimer(resolve, RETRY_WAIT_MS));
    }
    if (load === this.#currentLoad) this.#currentLoad = undefined;
  }
}
