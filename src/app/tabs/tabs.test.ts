/*
 * Plays through how windows elect a master, hand over the role, and share state, records and
 * calls. Each scenario opens windows in a `SimulatedBrowser`, lets simulated time pass so that
 * timers and messages get their turn, and then looks at roles, stores and answers. Several
 * scenarios repeat with many seeds, because their outcome could depend on which message arrives
 * first. The last one sends random events through `live` and compares the windows that remain.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import type { SeededRandom } from '../../../test/simulation/simulatedTime';
import { SimulatedBrowser, type SimulatedWindow } from '../../../test/simulation/simulatedWindows';
import { isRecord } from '../../shared/collections';

const RUNS = Number(process.env.SIMULATION_RUNS) || 150;
/**
 * With `SIMULATION_SEED=17` and `SIMULATION_RUNS=1`, the random test repeats seed 17 alone. Unset
 * or zero values give the defaults.
 */
const FIRST_SEED = Number(process.env.SIMULATION_SEED) || 1;
const MAX_WINDOWS = 5;
const STEPS = 60;
const CALM_MS = 20_000;

// Vitest would call a function returned by `beforeAll` as a cleanup, so `void` discards the spy.
beforeAll(() => void vi.spyOn(console, 'log').mockImplementation(() => {}));

test('a single window becomes the master, and gives the role to another one on request', async () => {
  const browser = new SimulatedBrowser();
  const first = browser.open();
  // Nobody answers a lone window, so it takes the role when the election timer of 100 ms runs out:
  // not yet after 99 ms, but after 101 ms.
  await browser.time.pass(99);
  expect(first.tabs.isMaster()).toBe(false);
  await browser.time.pass(2);
  expect(first.tabs.isMaster()).toBe(true);

  const others = [browser.open(), browser.open()];
  await browser.time.pass(1000);
  others[0].tabs.requestMasterRole();
  // Shorter than the 2000 ms of `HANDOVER_PATIENCE_MS`, so the role can only have changed because
  // the old master answered.
  await browser.time.pass(1000);
  expect([first, ...others].map(({ tabs }) => tabs.isMaster())).toEqual([false, true, false]);
  // The worker's records are mirrored only in windows without the role, so the former master has
  // to receive them now.
  expect([first, ...others].map(({ hasRecords }) => hasRecords)).toEqual([true, false, true]);
});

test("a window that gives the role away doesn't take it back by its own requests", async () => {
  for (let seed = 1; seed <= 30; seed++) {
    const browser = new SimulatedBrowser(seed);
    const first = browser.open();
    await browser.time.pass(1000);
    const next = browser.open();
    await browser.time.pass(1000);

    next.run(next.tabs.requestMasterRole);
    // Stops within a millisecond after `first` has given up the role, when `next` may not have
    // heard of it yet. The call then reaches a window that is still requesting the role, whose
    // `postState` must stay silent instead of naming the old master.
    while (first.tabs.isMaster()) await browser.time.pass(1);
    void first.connector.callApi('broadcastLocalDbUpdateFull', first.token);
    await browser.time.pass(1000);
    expect([seed, first.tabs.isMaster(), next.tabs.isMaster()]).toEqual([seed, false, true]);
  }
});

test('the window in use replaces a suspended master, which follows it after resuming', async () => {
  const browser = new SimulatedBrowser();
  const first = browser.open();
  await browser.time.pass(1000);
  const used = browser.open();
  await browser.time.pass(1000);
  // The master is awake and answers, so it has to keep the role.
  used.tabs.replaceSleepingMaster();
  await browser.time.pass(5000);
  expect(first.tabs.isMaster()).toBe(true);

  first.sleep();
  used.tabs.replaceSleepingMaster();
  // Has to cover the unanswered question to the master and then the 2000 ms after which
  // `requestMasterRole` stops waiting for its consent.
  await browser.time.pass(5000);
  expect(used.tabs.isMaster()).toBe(true);
  first.wake();
  await browser.time.pass(1000);
  expect([first, used].map(({ tabs }) => tabs.isMaster())).toEqual([false, true]);
});

test('a window that opens next to suspended ones becomes the master, and they get its state after resuming', async () => {
  for (let seed = 1; seed <= 100; seed++) {
    const browser = new SimulatedBrowser(seed);
    const sleeping = [browser.open(), browser.open()];
    await browser.time.pass(2000);
    for (const window of sleeping) window.sleep();
    const used = browser.open();
    // Far beyond the 10 seconds of `SIGN_OF_SLEEP_MS`. Messages from the start of this pause look
    // old to the resumed windows, so they follow the master named there, even if their own token
    // is larger.
    await browser.time.pass(60_000);
    used.writeShared({ isNew: true });

    for (const window of sleeping) window.wake();
    await browser.time.pass(5000);
    const states = browser.windows.map(({ store }) => store.getGlobal().shared);
    expect([seed, used.tabs.isMaster(), states]).toEqual([seed, true, Array(3).fill({ isNew: true })]);
  }
});

test('a window gets the state from the next master if the first one closes during the request', async () => {
  for (let seed = 1; seed <= 100; seed++) {
    const browser = new SimulatedBrowser(seed);
    const master = browser.open();
    await browser.time.pass(1000);
    browser.open();
    await browser.time.pass(1000);
    master.writeShared({ isUnlocked: true });
    await browser.time.pass(1000);

    const newWindow = browser.open();
    // Closes in the same moment as the new window opens, so its request may never be answered.
    // `startSync` has to ask again as soon as another master is named.
    master.close();
    // Leaves room for the election timer of 100 ms and the messages around it.
    await browser.time.pass(200);
    expect([seed, newWindow.store.getGlobal().shared]).toEqual([seed, { isUnlocked: true }]);
  }
});

test('only the window that opens receives the whole state and all records', async () => {
  const browser = new SimulatedBrowser();
  const others = [browser.open(), browser.open()];
  await browser.time.pass(2000);
  others[0].writeShared({ isLarge: true });
  await browser.time.pass(1000);
  const received: unknown[] = [];
  // Wraps the handlers only now, because the start of the election replaces one of them. The
  // channels of the window opened below are not included, so `received` shows just what the others
  // get.
  for (const channel of browser.channels) {
    const { onmessage } = channel;
    if (!onmessage) continue;
    channel.onmessage = (event) => {
      received.push((event.data as { type?: string }).type);
      onmessage(event);
    };
  }

  const last = browser.open();
  await browser.time.pass(2000);
  expect([last.store.getGlobal().shared, last.hasRecords]).toEqual([{ isLarge: true }, true]);
  // Proves that the wrapped handlers do record messages. Otherwise, the empty list below would
  // mean nothing.
  expect(received).toContain('requestGlobal');
  expect(received.filter((type) => type === 'globalUpdate' || type === 'localDbUpdateFull')).toEqual([]);
});

test('a window without a worker receives the progress of a download and can cancel it', async () => {
  const browser = new SimulatedBrowser();
  browser.open();
  await browser.time.pass(1000);
  const { connector } = browser.open();
  await browser.time.pass(1000);

  const onProgress = Object.assign(vi.fn(), { isCanceled: false });
  const download = connector.callApi('downloadMedia', {}, onProgress);
  await browser.time.pass(100);
  expect(onProgress).toHaveBeenCalledWith(0.5);
  connector.cancelApiProgress(onProgress);
  // The rejection arrives only while simulated time passes, so awaiting the download alone would
  // never end.
  await Promise.all([expect(download).rejects.toEqual({ message: 'USER_CANCELED' }), browser.time.pass(100)]);
});

test('a master that is closing no longer answers calls', async () => {
  const browser = new SimulatedBrowser();
  const master = browser.open();
  await browser.time.pass(1000);
  const { connector } = browser.open();
  await browser.time.pass(1000);
  const call = connector.callApi('fetchChats');
  await browser.time.pass(10);

  // Unlike `close`, this leaves the window itself running, so its worker may still finish the
  // call. The relay must then not post the answer to a closed channel.
  master.tabs.leave();
  for (const channel of browser.channels) if (channel.window === master) channel.close();
  await browser.time.pass(1000);
  expect(await call).toBeUndefined();
});

test('a window that opens while the others are busy gets their state later, and never replaces it', async () => {
  for (let seed = 1; seed <= 100; seed++) {
    const browser = new SimulatedBrowser(seed);
    const windows = [browser.open(), browser.open()];
    await browser.time.pass(1000);
    windows[0].writeShared({ isUnlocked: true });
    await browser.time.pass(1000);

    for (const window of windows) window.sleep();
    const newWindow = browser.open();
    // The sleeping windows can't answer during this time. It stays well below the 10 seconds after
    // which a message counts as a sign of sleep.
    await browser.time.pass(browser.random.between(700, 3000));
    // This value competes with the older one of the sleeping windows, and has to lose in all
    // three, including the window that wrote it.
    newWindow.writeShared({ isUnlocked: false });
    for (const window of windows) window.wake();
    await browser.time.pass(5000);
    const states = browser.windows.map(({ store }) => store.getGlobal().shared);
    expect([seed, states]).toEqual([seed, Array(3).fill({ isUnlocked: true })]);
  }
});

test('windows of an older version reload when a newer one opens', async () => {
  const browser = new SimulatedBrowser();
  const old = browser.open('1');
  await browser.time.pass(1000);
  const current = browser.open('2');
  // The old window has to reload before the election timer of the new one could run out.
  await browser.time.pass(20);
  expect([old.reloads, current.reloads]).toEqual([1, 0]);
});

test('after random events in five windows, the open ones have one master and one state, and every call is answered', async () => {
  for (let seed = FIRST_SEED; seed < FIRST_SEED + RUNS; seed++) {
    const { windows, calls } = await live(seed);
    const states = new Set(windows.map(({ store }) => describeState(store.getGlobal())));
    // `states` has one number for each different state, namely its count of tabs. With three
    // windows, `[3]` means that they agree and closed tabs are gone, while two differing states
    // would give two numbers. Calls of closed windows may stay open, so they aren't counted.
    expect({
      seed,
      states: Array.from(states, (state) => Object.keys(JSON.parse(state).byTabId).length),
      masters: windows.filter(({ tabs }) => tabs.isMaster()).length,
      openCalls: calls.filter(({ window, isSettled }) => window.isOpen && !isSettled).length,
      lastAnswers: calls.slice(-windows.length).map(({ answer }) => answer),
    }).toEqual({
      seed,
      states: [windows.length],
      masters: 1,
      openCalls: 0,
      lastAnswers: windows.map(() => 'done'),
    });
  }
}, 600_000);

/**
 * `isSettled` stays unset if the call is rejected, so a rejection in an open window counts as an
 * open call.
 */
type Call = { window: SimulatedWindow; isSettled?: boolean; answer?: unknown };

async function live(seed: number) {
  const browser = new SimulatedBrowser(seed);
  const { random, time } = browser;
  const calls: Call[] = [];

  function makeCall(window: SimulatedWindow) {
    const call: Call = { window };
    calls.push(call);
    void window.connector.callApi('anything').then((answer) => Object.assign(call, { isSettled: true, answer }));
  }

  const events: [weight: number, run: (window: SimulatedWindow) => void][] = [
    [8, (window) => window.run(() => writeSomething(window, random))],
    [8, (window) => window.run(() => makeCall(window))],
    [2, (window) => window.close()],
    [2, (window) => window.crash()],
    [2, (window) => window.sleep()],
    [2, (window) => window.wake()],
    [1, (window) => window.run(window.tabs.requestMasterRole)],
    [1, (window) => window.run(window.tabs.replaceSleepingMaster)],
  ];
  // The weights add up to 26 entries, so a window writes in 8 of 26 events on average, and asks
  // for the role directly in 1 of 26.
  const choices = events.flatMap(([weight, run]) => Array<typeof run>(weight).fill(run));

  for (let step = 0; step < STEPS; step++) {
    const { windows } = browser;
    // Without windows, one is opened in any case, so the choice below never gets an empty list.
    if (!windows.length || (windows.length < MAX_WINDOWS && random.happens(0.3))) browser.open();
    else random.pick(choices)(random.pick(windows));
    // Short pauses are for many events at once, as when the browser restores or closes all windows.
    await time.pass(random.happens(0.5) ? random.between(0, 5) : random.between(0, 600));
  }

  for (const window of browser.windows) window.wake();
  // A closing may have waited for its window to wake up, so it gets time to happen before the
  // check for remaining windows.
  await time.pass(1000);
  if (!browser.windows.length) browser.open();
  await time.pass(CALM_MS);
  // These have to be the last calls in the list, one for each window, because the test reads the
  // final answers from its end.
  for (const window of browser.windows) makeCall(window);
  await time.pass(1000);
  return { windows: browser.windows, calls };
}

/** Several windows may change the same field at the same time. */
function writeSomething(window: SimulatedWindow, random: SeededRandom) {
  const shared = { ...window.store.getGlobal().shared };
  const key = random.pick(['a', 'b', 'c']);
  const value = shared[key];
  // A missing key may be deleted too, which changes nothing in the content. A record mostly gets
  // one new field value, so that windows also change different fields of the same record.
  if (random.happens(0.2)) delete shared[key];
  else if (isRecord(value) && random.happens(0.7)) shared[key] = { ...value, [random.pick(['x', 'y'])]: random.next() };
  else shared[key] = random.pick([null, undefined, random.next(), [random.next(), { z: 1 }], { x: random.next() }]);
  window.writeShared(shared);
}

/** Returns the same text for equal records, even if their fields were added in different orders. */
function describeState(value: unknown): string {
  // Fields with the value `undefined` are left out of the text, so a state with such a field
  // equals one without it. Arrays keep their order.
  return JSON.stringify(value, (_key, field) =>
    isRecord(field) ? Object.fromEntries(Object.entries(field).sort(([a], [b]) => (a < b ? -1 : 1))) : field,
  );
}
