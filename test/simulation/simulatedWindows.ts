/*
 * Simulates a browser with several windows, each with the real store, tabs and connector but a
 * worker that is only imitated. The windows share one clock, one source of random numbers and one
 * set of channels, through which their messages travel with random delays. Tasks of a window go
 * through its run method, which drops them once the window is closed and keeps them while it
 * sleeps. A new window first syncs, then writes its own tab into the store and joins the election.
 * Whenever the master changes, it either starts its worker or asks the master's worker for the
 * records.
 */
import type { MessageFromWorker, MessageToWorker } from '../../src/api/worker/pageCalls';
import { type ApiWorker, makeApiConnector } from '../../src/app/apiConnector/makeApiConnector';
import { type Channel, makeTabs } from '../../src/app/tabs/makeTabs';
import { createStore } from '../../src/framework';
import { TAB_CHANNEL_PREFIX } from '../../src/shared/constants';
import { SeededRandom, SimulatedTime } from './simulatedTime';

type Tab = { id: number; isMasterTab?: boolean };
export type WindowState = { shared: Record<string, unknown>; byTabId: Record<number, Tab> };

/**
 * Drawn twice for a message, once on its way out and once for each receiver, so a delivery can
 * take up to 8 ms, or longer behind a slower message.
 */
const MAX_DELIVERY_MS = 4;
const MAX_ANSWER_MS = 300;

/** A browser whose windows share a clock. */
export class SimulatedBrowser {
  readonly time = new SimulatedTime();
  readonly random: SeededRandom;
  readonly channels = new Set<SimulatedChannel>();
  /**
   * Belongs to the browser and not to a window, so it stays true after all windows have closed.
   */
  isMultitabStored = false;
  /** Older windows have larger tokens. */
  nextToken = 1e9;

  readonly #windows: SimulatedWindow[] = [];

  constructor(seed = 1) {
    this.random = new SeededRandom(seed);
  }

  /**
   * Closed windows stay in the list behind this getter, but are no longer found by watch.
   */
  get windows() {
    return this.#windows.filter(({ isOpen }) => isOpen);
  }

  open(appVersion?: string) {
    const window = new SimulatedWindow(this, appVersion);
    this.#windows.push(window);
    return window;
  }

  /** Tells when a window has closed, like a lock that the window holds for as long as it is open. */
  watch(token: number, onGone: () => void) {
    const window = this.windows.find((one) => one.token === token);
    // A token without an open window counts as gone already. The notice still comes later and not
    // at once, as it would for a window that closes now.
    if (window) window.watchers.add(onGone);
    else this.later(onGone, MAX_DELIVERY_MS);
  }

  later(run: () => void, maxMs: number) {
    // Draws a random number even if maxMs is 0, so one more or one fewer call changes all later
    // delays of a run with the same seed.
    this.time.setTimer(run, this.random.between(0, maxMs));
  }
}

/** Messages reach all windows in the same order, but with different delays. */
class SimulatedChannel implements Channel {
  onmessage: Channel['onmessage'] = null;

  /**
   * The time of the latest delivery planned for this object. Later messages are never planned
   * before it.
   */
  #lastDelivery = 0;

  constructor(
    readonly window: SimulatedWindow,
    readonly name: string,
  ) {
    window.browser.channels.add(this);
  }

  postMessage(message: unknown) {
    const { browser, lastArrivals } = this.window;
    const { time, random, channels } = browser;
    if (!channels.has(this)) throw new Error('Channel is closed');
    // Copied at once, so that changes which the sender makes afterwards don't reach the receivers.
    const copy = structuredClone(message);
    // Messages of one page arrive in their order, even if it uses several channel objects.
    const arrival = Math.max(lastArrivals.get(this.name) ?? 0, time.now() + random.between(0, MAX_DELIVERY_MS));
    lastArrivals.set(this.name, arrival);
    time.setTimer(() => {
      // Receivers are looked up on arrival, so a channel opened in the meantime gets the message
      // too, and the sender may close its channel right after posting. Only the sending object is
      // left out: another one with the same name in the same window does receive it.
      for (const channel of channels) if (channel !== this && channel.name === this.name) channel.#deliver(copy);
    }, arrival - time.now());
  }

  close() {
    this.window.browser.channels.delete(this);
  }

  #deliver(message: unknown) {
    const { time, random } = this.window.browser;
    // Keeps the order of arrival. If a first message arrives at 10 ms and draws a delay of 4, it
    // is due at 14. A second one that arrives at 11 and draws 0 is moved from 11 to 14, where it
    // runs after the first because its timer was set later.
    this.#lastDelivery = Math.max(this.#lastDelivery, time.now() + random.between(0, MAX_DELIVERY_MS));
    time.setTimer(
      () =>
        this.window.run(() => {
          // Checked again, because the channel may have closed during the delay or while the
          // window slept. Each receiver gets its own copy, so windows never share an object.
          if (this.window.browser.channels.has(this)) this.onmessage?.({ data: structuredClone(message) });
        }),
      this.#lastDelivery - time.now(),
    );
  }
}

/** A window with the client's real store, tabs and connector. Its worker answers every call with "done". */
export class SimulatedWindow {
  isOpen = true;
  reloads = 0;
  /** Whether this window has the records of the master's worker, which it needs to take over. */
  hasRecords = false;
  readonly token: number;
  readonly watchers = new Set<() => void>();
  /** When the latest message of each channel arrives, by the channel's name. */
  readonly lastArrivals = new Map<string, number>();

  readonly store = createStore<WindowState, Record<never, never>>({ shared: {}, byTabId: {} });
  readonly tabs: ReturnType<typeof makeTabs<WindowState>>;
  readonly connector: ReturnType<typeof makeApiConnector>;

  #masterToken: number | undefined;
  #isLeaving = false;

  /** Tasks that wait until the window wakes up. Undefined while it is awake. */
  #sleepingTasks: (() => void)[] | undefined;

  constructor(
    readonly browser: SimulatedBrowser,
    appVersion = '1',
  ) {
    this.token = browser.nextToken--;
    const callChannel = new SimulatedChannel(this, 'pv-global');
    const doNothing = () => {};

    this.connector = makeApiConnector({
      startWorker: () => this.#startWorker(),
      // The token is read when the message is sent, so #followMaster must store a new master
      // before it makes calls.
      postToMaster: (message) => callChannel.postMessage({ ...message, masterToken: this.#masterToken }),
      tabId: this.token,
      addFocusListener: doNothing,
      addDebugLog: doNothing,
      runInNextTask: (run) => browser.time.setTimer(() => this.run(run), 0),
    });
    this.tabs = makeTabs<WindowState>({
      ...this.store,
      ...this.connector,
      token: this.token,
      appVersion,
      openChannel: (name) => new SimulatedChannel(this, name),
      // Timers go through run, so those of a closed window come to nothing and those of a sleeping
      // one wait.
      setTimer: (run, ms) => browser.time.setTimer(() => this.run(run), ms),
      now: browser.time.now,
      watchTab: (token, onGone) => browser.watch(token, () => this.run(onGone)),
      callWorker: this.connector.callWorkerDirect,
      cancelProgress: this.connector.cancelApiProgress,
      startApi: doNothing,
      getSecrets: () => ({}),
      takeSecrets: doNothing,
      applyRecordStoreMirrorUpdate: doNothing,
      replaceRecordStoreMirror: () => {
        this.hasRecords = true;
      },
      // Only counts the reload and returns true. The increment comes first, since a count of 0
      // would give false.
      reloadForVersion: () => Boolean(++this.reloads),
      onMasterChange: (masterToken) => this.#followMaster(masterToken),
      onTabClosed: doNothing,
    });
    this.store.addGlobalListener(this.tabs.postChanges);
    void this.#start();
  }

  async #start() {
    // The flag is read as soon as the window is created. A second window that opens before the
    // first has synced therefore also starts with false.
    await this.tabs.startSync(this.browser.isMultitabStored);
    // The window may have crashed during the sync, and must then leave no tab behind and not stand
    // for election.
    if (!this.isOpen) return;

    this.browser.isMultitabStored = true;
    this.#writeTab({ id: this.token });
    this.tabs.startMasterElection();
  }

  #followMaster(masterToken: number | undefined) {
    this.#masterToken = masterToken;
    if (masterToken === undefined) {
      this.connector.waitForMaster();
      return;
    }
    const isMasterTab = masterToken === this.token;
    // A new master has to fetch the records anew if it ever becomes a follower again, so the old
    // mark must not remain.
    if (isMasterTab) this.hasRecords = false;
    this.connector.setIsMaster(isMasterTab);
    if (isMasterTab) void this.connector.startApiConnector(() => {}, {});
    else void this.connector.callApi('broadcastLocalDbUpdateFull', this.token);
    this.#writeTab({ id: this.token, isMasterTab });
  }

  #writeTab(tab: Tab) {
    const global = this.store.getGlobal();
    this.store.setGlobal({ ...global, byTabId: { ...global.byTabId, [this.token]: tab } });
  }

  writeShared(shared: WindowState['shared']) {
    this.store.setGlobal({ ...this.store.getGlobal(), shared });
  }

  #startWorker(): ApiWorker {
    // Answers always come in a later task, never within postMessage. This also lets send refer to
    // the worker, which is created further down.
    const send = (message: MessageFromWorker, maxMs = 0) =>
      this.browser.later(() => this.run(() => worker.onmessage!({ data: message } as MessageEvent)), maxMs);

    const receive = (message: MessageToWorker) => {
      if (!('messageId' in message) || !message.messageId) return;
      const { type, messageId } = message;
      if (type === 'callMethod' && message.name === 'broadcastLocalDbUpdateFull') {
        // The first argument is the token of the asking window, which picks the channel for the
        // reply. The call itself is still answered below.
        const channel = new SimulatedChannel(this, `${TAB_CHANNEL_PREFIX}${String(message.args[0])}`);
        channel.postMessage({ type: 'localDbUpdateFull' });
        channel.close();
      }
      if (type === 'cancelProgress') {
        send({ type: 'methodResponse', messageId, error: { message: 'USER_CANCELED' } });
      } else if (type === 'callMethod' && message.withCallback) {
        // Such a call only reports progress of 0.5 and gets no final response. It stays open until
        // it is cancelled, which gives tests a call to cancel.
        send({ type: 'methodCallback', messageId, callbackArgs: [0.5] });
      } else {
        send({ type: 'methodResponse', messageId, response: 'done' }, MAX_ANSWER_MS);
      }
    };
    const worker: ApiWorker = { onmessage: null, postMessage: receive, terminate() {} };
    return worker;
  }

  run(task: () => void) {
    if (!this.isOpen) return;
    if (this.#sleepingTasks) this.#sleepingTasks.push(task);
    else task();
  }

  sleep() {
    // A second call keeps the tasks that already wait.
    this.#sleepingTasks ??= [];
  }

  wake() {
    const tasks = this.#sleepingTasks ?? [];
    // Cleared first, or run would put the tasks back into the queue. They keep their order, as
    // their timers are all due at once, and wait again if the window falls asleep before they run.
    this.#sleepingTasks = undefined;
    for (const task of tasks) this.browser.later(() => this.run(task), 0);
  }

  /** A closing page still runs for a moment. */
  close() {
    // A sleeping window closes only after it wakes up. Until the crash the window still counts as
    // open, so it can receive answers and messages.
    this.run(() => {
      if (this.#isLeaving) return;
      this.#isLeaving = true;
      this.tabs.leave();
      this.browser.later(() => this.crash(), MAX_ANSWER_MS);
    });
  }

  crash() {
    // Ends the window without calling tabs.leave, so others learn of it only from their watchers.
    // Messages that it has already posted still arrive, since their first timer isn't bound to the
    // window.
    this.isOpen = false;
    for (const notice of this.watchers) this.browser.later(notice, MAX_DELIVERY_MS);
    for (const channel of this.browser.channels) if (channel.window === this) channel.close();
  }
}
