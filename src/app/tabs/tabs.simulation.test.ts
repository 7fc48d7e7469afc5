/*
 * Runs the tab code and the API connector in simulated windows that share one clock, while seeded
 * random events hit them: writes, calls, closings, crashes, freezes and requests for the master
 * role. `live` performs the steps in a `Browser`, wakes everybody, lets a calm period pass and
 * returns the windows that are still open, whose states, roles and answers the test compares. The
 * tasks that timers and channels bring to a window go through `Window.run`, which drops them after
 * the window has closed and keeps them back while it is frozen.
 */
import { expect, test, vi } from 'vitest';
import { SeededRandom, SimulatedTime } from '../../../test/simulatedTime';
import { createStore } from '../../framework';
import { type ApiWorker, makeApiConnector } from '../apiConnector/makeApiConnector';
import { type Channel, makeTabs } from './makeTabs';

const RUNS = Number(process.env.SIMULATION_RUNS) || 150;
const MAX_TABS = 5;
const STEPS = 60;
/**
 * Longer than each wait in the election code, such as the 100 ms election timer and the 2000 ms
 * handover, so both can run out several times before the windows are compared.
 */
const CALM_MS = 20_000;

type Value = string | number | null | Value[] | { [key: string]: Value };
type State = {
  shared: Record<string, Value>;
  byTabId: Record<number, { id: number; isMasterTab?: boolean; visits?: number }>;
};

/** One browser: channels, locks, storage and up to five windows on one clock. */
class Browser {
  readonly time = new SimulatedTime();
  readonly random: SeededRandom;
  readonly windows: Window[] = [];
  readonly channels = new Set<SimulatedChannel>();
  isMultitabStored = false;

  constructor(seed: number) {
    this.random = new SeededRandom(seed);
  }

  /**
   * `windows` keeps the closed ones too, because `watchTab` looks up tokens of windows that may
   * already be gone.
   */
  get openWindows() {
    return this.windows.filter(({ isOpen }) => isOpen);
  }

  later(run: () => void, maxMs = 4) {
    this.time.setTimer(run, this.random.between(0, maxMs));
  }
}

/** Messages of all windows reach everybody in one order, after delays that differ from window to window. */
class SimulatedChannel implements Channel {
  onmessage: Channel['onmessage'] = null;

  /**
   * The latest arrival so far, which the next message may not undercut. If one is sent at 10 with
   * a delay of 4 and another at 11 with a delay of 0, both arrive at 14, so the second can't
   * overtake the first.
   */
  #arrivesAt = 0;

  /**
   * The same rule for the receiving side, where each channel object adds its own delay.
   */
  #deliversAt = 0;

  constructor(
    readonly window: Window,
    readonly name: string,
  ) {
    window.browser.channels.add(this);
  }

  postMessage(message: unknown) {
    const { time, random, channels } = this.window.browser;
    // Copied at once, so that later changes by the sender don't reach the message on its way.
    const copy = structuredClone(message);
    this.#arrivesAt = Math.max(this.#arrivesAt, time.now() + random.between(0, 4));
    time.setTimer(() => {
      // The set is read on arrival. Channels that were opened meanwhile get the message, and it
      // arrives even if the sender has closed since.
      for (const channel of channels) if (channel !== this && channel.name === this.name) channel.#deliver(copy);
    }, this.#arrivesAt - time.now());
  }

  close() {
    this.window.browser.channels.delete(this);
  }

  #deliver(message: unknown) {
    const { time, random } = this.window.browser;
    this.#deliversAt = Math.max(this.#deliversAt, time.now() + random.between(0, 4));
    time.setTimer(
      () => this.window.run(() => this.onmessage?.({ data: structuredClone(message) })),
      this.#deliversAt - time.now(),
    );
  }
}

class Window {
  isOpen = true;

  readonly token: number;

  readonly store = createStore<State, Record<never, never>>({ shared: {}, byTabId: {} });

  readonly tabs: ReturnType<typeof makeTabs<State>>;

  readonly connector: ReturnType<typeof makeApiConnector>;

  unansweredCalls = 0;

  lastAnswer: unknown;

  /**
   * Undefined while the window is awake. During a freeze, it collects the tasks in their order.
   */
  #sleepingTasks: (() => void)[] | undefined;

  readonly #watchers = new Set<() => void>();

  constructor(readonly browser: Browser) {
    const { getGlobal, setGlobal, addGlobalListener } = this.store;
    const { time, random } = browser;
    // The largest token wins an election, so random tokens make the winner independent of the
    // order of opening.
    this.token = Math.floor(random.next() * 1e9);
    browser.windows.push(this);

    this.connector = makeApiConnector({
      startWorker: () => this.#startWorker(),
      // `callChannel` is declared further down, so the connector must not post while it is being
      // created.
      postToMaster: (message) => callChannel.postMessage({ ...message, masterToken: this.masterToken }),
      tabId: this.token,
      addFocusListener: () => {},
      sendBeacon: () => {},
      addDebugLog: () => {},
    });
    // The name has to equal `GLOBAL_CHANNEL_NAME`, or the inbox of `makeTabs` would miss the
    // calls. As a separate object, it also reaches the inbox of its own window.
    const callChannel = new SimulatedChannel(this, 'pv-global');
    this.tabs = makeTabs<State>({
      token: this.token,
      appVersion: '1',
      openChannel: (name) => new SimulatedChannel(this, name),
      setTimer: (run, ms) => time.setTimer(() => this.run(run), ms),
      watchTab: (token, onGone) => {
        // Always found for a window of this browser, even a closed one. In that case nobody will
        // run the watchers again, so the notice is sent right away.
        const watched = browser.windows.find((window) => window.token === token)!;
        const notice = () => browser.later(() => this.run(onGone));
        if (watched.isOpen) watched.#watchers.add(notice);
        else notice();
      },
      getPasscodeKey: () => undefined,
      setPasscodeKey: () => {},
      getGlobal,
      setGlobal,
      reloadPage: () => {},
      callWorker: this.connector.callWorkerDirect,
      cancelProgress: this.connector.cancelApiProgress,
      startApi: () => {},
      ...this.connector,
      applyRecordStoreMirrorUpdate: () => {},
      replaceRecordStoreMirror: () => {},
      onMasterChange: (masterToken) => this.#followMaster(masterToken),
      onTabClosed: () => {},
    });
    addGlobalListener(this.tabs.postChanges);
    void this.#start();
  }

  masterToken: number | undefined;

  /**
   * The election starts only after the sync, because `startMasterElection` replaces the handler
   * that `startSync` has put on the election channel. The window may close during the wait, hence
   * the check.
   */
  async #start() {
    const { browser, tabs, store } = this;
    await tabs.startSync(browser.isMultitabStored);
    if (!this.isOpen) return;

    browser.isMultitabStored = true;
    const global = store.getGlobal();
    store.setGlobal({ ...global, byTabId: { ...global.byTabId, [this.token]: { id: this.token } } });
    tabs.startMasterElection();
  }

  #followMaster(masterToken: number | undefined) {
    // Stored before the connector is told, so that whatever it posts from then on names the new
    // master. `runAsMaster` ignores messages that name another tab.
    this.masterToken = masterToken;
    if (masterToken === undefined) {
      this.connector.waitForMaster();
      return;
    }

    const isMasterTab = masterToken === this.token;
    this.connector.setIsMaster(isMasterTab);
    if (isMasterTab) void this.connector.startApiConnector(() => {}, {});
    this.writeTab({ isMasterTab });
  }

  writeTab(changes: Partial<State['byTabId'][number]>) {
    const global = this.store.getGlobal();
    const tab = { ...global.byTabId[this.token], ...changes };
    this.store.setGlobal({ ...global, byTabId: { ...global.byTabId, [this.token]: tab } });
  }

  #startWorker(): ApiWorker {
    const worker: ApiWorker = {
      onmessage: null,
      postMessage: (message) => {
        if (!('messageId' in message)) return;
        const response = { type: 'methodResponse', messageId: message.messageId!, response: 'done' } as const;
        // The answer takes up to 300 ms and passes through `run`, so it is lost if the master
        // closes in between.
        this.browser.later(() => this.run(() => worker.onmessage!({ data: response } as MessageEvent)), 300);
      },
      terminate: () => {},
    };
    return worker;
  }

  /** Whatever happens in this window passes here. */
  run(task: () => void) {
    if (!this.isOpen) return;
    if (this.#sleepingTasks) this.#sleepingTasks.push(task);
    else task();
  }

  freeze() {
    // A second freeze must not discard the tasks that are already waiting.
    this.#sleepingTasks ??= [];
  }

  wake() {
    const tasks = this.#sleepingTasks;
    // Cleared first, so that the tasks can run. Each one passes through `run` again, and is kept
    // back once more if the window freezes before its turn.
    this.#sleepingTasks = undefined;
    for (const task of tasks ?? []) this.browser.later(() => this.run(task), 0);
  }

  /**
   * In a frozen window, the closing itself waits until `wake`. `leave` comes first, since its
   * farewell needs an open channel.
   */
  close() {
    this.run(() => {
      this.tabs.leave();
      this.crash();
    });
  }

  /**
   * Skips `run`, so it also hits frozen windows. After a normal closing, the others hear of it
   * twice, and `forgetTab` ignores the second time.
   */
  crash() {
    this.isOpen = false;
    for (const notice of this.#watchers) notice();
    for (const channel of this.browser.channels) if (channel.window === this) channel.close();
  }

  call() {
    this.unansweredCalls++;
    void this.connector.callApi('anything').then((answer) => {
      this.unansweredCalls--;
      this.lastAnswer = answer;
    });
  }

  writeShared() {
    const { random } = this.browser;
    const { shared, ...global } = this.store.getGlobal();
    const key = pick(['a', 'b', 'c'], random);
    const copy = { ...shared };
    const value = copy[key];
    if (random.happens(0.2)) delete copy[key];
    else if (isRecord(value) && random.happens(0.7))
      copy[key] = { ...value, [pick(['x', 'y'], random)]: random.next() };
    else copy[key] = pick<Value>([null, random.next(), [random.next(), { z: 1 }], { x: random.next() }], random);
    this.store.setGlobal({ ...global, shared: copy });
  }
}

function isRecord(value: Value | undefined): value is { [key: string]: Value } {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}

function pick<Item>(items: readonly Item[], random: SeededRandom) {
  return items[Math.floor(random.next() * items.length)];
}

async function live(seed: number) {
  const browser = new Browser(seed);
  const { random, time } = browser;
  const events: [weight: number, run: (window: Window) => void][] = [
    [4, (window) => window.run(() => window.writeShared())],
    [4, (window) => window.run(() => window.call())],
    [1, (window) => window.close()],
    [1, (window) => window.crash()],
    [1, (window) => window.freeze()],
    [1, (window) => window.wake()],
    [0.5, (window) => window.run(() => window.tabs.requestMasterRole())],
  ];
  // Doubling turns the weight 0.5 into a whole number of entries. The list has 25 of them: 8 for
  // writing, 8 for calls, 2 for each of the next four events, and 1 for the role request.
  const choices = events.flatMap(([weight, run]) => Array<typeof run>(weight * 2).fill(run));

  for (let step = 0; step < STEPS; step++) {
    if (browser.openWindows.length < MAX_TABS && random.happens(0.3)) new Window(browser);
    else if (browser.openWindows.length) pick(choices, random)(pick(browser.openWindows, random));
    // Bursts, as when the browser restores its windows or closes them all.
    await time.pass(random.happens(0.5) ? random.between(0, 5) : random.between(0, 600));
  }
  for (const window of browser.openWindows) window.wake();
  // Lets closings that were held back by a freeze happen before the check for open windows.
  await time.pass(1);
  if (!browser.openWindows.length) new Window(browser);
  await time.pass(CALM_MS);
  for (const window of browser.openWindows) window.call();
  await time.pass(1000);
  return browser.openWindows;
}

test('whatever happens to five windows, the rest agree on one master and one state, and answer every call', async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const failures: string[] = [];
  const firstSeed = Number(process.env.SIMULATION_SEED) || 1;
  for (let seed = firstSeed; seed < firstSeed + RUNS; seed++) {
    const windows = await live(seed);
    const states = new Set(windows.map(({ store }) => describe(store.getGlobal())));
    const masters = windows.filter(({ tabs }) => tabs.isMaster());
    const unanswered = windows.filter(({ unansweredCalls, lastAnswer }) => unansweredCalls || !lastAnswer);
    // Entries of closed windows must be gone. Reading the first window is enough, as the condition
    // below also demands equal states.
    const known = Object.keys(windows[0].store.getGlobal().byTabId).length;
    if (states.size === 1 && masters.length === 1 && !unanswered.length && known === windows.length) continue;
    failures.push(
      `${seed}: ${windows.length} windows, ${masters.length} masters, ${unanswered.length} unanswered, tabs ${known}, states:\n${[...states].join('\n')}`,
    );
  }
  expect(failures).toEqual([]);
}, 600_000);

/** The same text for records whose fields were added in different orders. */
function describe(value: unknown): string {
  // `JSON.stringify` descends into the sorted copy that the replacer returns, so nested records
  // are sorted too. Both `{ b: 1, a: 2 }` and `{ a: 2, b: 1 }` give `{"a":2,"b":1}`.
  return JSON.stringify(value, (_key, field) =>
    isRecord(field) ? Object.fromEntries(Object.entries(field).sort(([a], [b]) => (a < b ? -1 : 1))) : field,
  );
}
