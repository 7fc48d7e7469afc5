import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { startLocalServer } from '../../localServer';
import { valuesDeepEqual } from '../../src/shared/equality';
import type { AppUpdate } from '../../src/shared/types';
import { stubPlatform } from '../platformStub';
import { CHANGES, type Change, GROUP, type LoadName, load } from './changes';
import { SimulatedDevice } from './simulatedDevice';
import { SeededRandom, SimulatedTime } from './simulatedTime';

vi.hoisted(() => {
  // The platform computes hashes in other threads, whose timing would make runs differ.
  Object.defineProperty(globalThis.crypto, 'subtle', { value: undefined });
});

const SECOND = 1000;
const ADA = '12025550101';
/** After a break of the line, many requests follow each other. Later ones don't bring what can be changed here. */
const MAX_HELD = 12;

/** A part of the names of the changes to test. All of them take some minutes. */
const WANTED = process.env.LATE_ANSWERS;
/** The first request for these is one that nobody has asked for, such as that for the draft. Its refusal opens nothing. */
const SAVED_BY_THE_WAY = ['draft', 'unread count', 'sent and deleted messages', 'recent stickers'];
const USUAL = [
  'sender',
  'mute',
  'who can see the number',
  'blocked people',
  'scheduled messages',
  'sticker sets',
  'reaction to a story',
];

class Device extends SimulatedDevice {
  /** Whether the user was told of an error since this was last reset. */
  isTold = false;

  protected override async startPage() {
    await super.startPage();
    await import('./everyAction');
  }

  protected override apply(update: AppUpdate) {
    if (update['@type'] === 'error') this.isTold = true;
    else super.apply(update);
  }
}

beforeAll(() => {
  for (const name of ['log', 'warn', 'error'] as const) vi.spyOn(console, name).mockReturnValue();
});
afterAll(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/** Three devices of the same account. */
async function startDevices() {
  const time = new SimulatedTime();
  stubPlatform(time, new SeededRandom(1));
  const surroundings = { now: time.now, setTimer: time.setTimer, randomBytes: new SeededRandom(2).bytes };
  const { control, ...server } = await startLocalServer({ ports: 'none', surroundings, log: () => undefined });
  vi.stubGlobal('__SERVER_PROFILE__', server.profile);
  const devices = [3, 4, 5].map((seed) => new Device({ control, ...server }, time, seed));
  for (const device of devices) {
    device.chatId = GROUP;
    await device.signIn(ADA);
    await time.runUntil(() => device.isReady, 60 * SECOND);
  }
  const [page, phone, fresh] = devices;
  return { time, control, page, phone, fresh };
}

/**
 * Makes the change in all ways while answers are late, and compares the page with a fresh start. Returns the faults,
 * and the number of comparisons.
 */
async function play(devices: Awaited<ReturnType<typeof startDevices>>, [what, loads, see, press, prepare]: Change) {
  const { time, control, page, phone, fresh } = devices;
  const faults: string[] = [];
  let count = 0;
  let pressCount = 0;

  const ask = (name: LoadName, device: Device) => load(name, device.page.getActions(), device.page.getGlobal());
  const look = (device: Device) => see(device.page.getGlobal());
  const areSame = (one: Device, other: Device) => valuesDeepEqual(look(one), look(other));
  async function change(device: Device, seconds = 1) {
    pressCount++;
    prepare?.(control, device.page.getGlobal());
    if (prepare) await time.pass(SECOND);
    press(device.page.getActions(), pressCount, pressCount % 2 === 1, device.page.getGlobal());
    await time.pass(seconds * SECOND);
  }
  async function startAnew(device: Device) {
    await device.startAnew();
    await time.runUntil(() => device.isReady, 60 * SECOND);
    device.page.getActions().loadAppConfig();
    for (const name of loads) if (name !== 'sync') ask(name, device);
    await time.pass(3 * SECOND);
  }
  async function check(how: string) {
    count++;
    await time.pass(2 * SECOND);
    await startAnew(fresh);
    if (!areSame(page, fresh)) {
      faults.push(`${what}, ${how}: ${JSON.stringify(look(page))} instead of ${JSON.stringify(look(fresh))}`);
      await startAnew(page);
    }
    if (!areSame(phone, fresh)) await startAnew(phone);
  }

  await startAnew(page);
  await startAnew(phone);
  // The server doesn't tell the other devices of every change. The first one may change nothing.
  await change(phone, 3);
  const former = look(phone);
  const wasTold = areSame(page, phone);
  await change(phone, 3);
  if (valuesDeepEqual(look(phone), former)) faults.push(`${what} can't be changed`);
  const changingDevices = wasTold && areSame(page, phone) ? { here: page, elsewhere: phone } : { here: page };
  await startAnew(page);

  for (const name of loads) {
    const formerRuns = control.countRuns();
    ask(name, page);
    await time.pass(2 * SECOND);
    const answerCount = Math.min(control.countRuns() - formerRuns, MAX_HELD);
    for (const [place, device] of Object.entries(changingDevices)) {
      for (let skip = 0; skip < answerCount; skip++) {
        control.holdNext({ skip });
        ask(name, page);
        await time.pass(SECOND);
        await change(device);
        control.releaseAnswers();
        await check(`changed ${place} before answer ${skip + 1} to "${name}"`);
      }
    }
  }

  for (const [place, device] of Object.entries(changingDevices)) {
    // What has only two values is first turned on and then off, and then the other way around.
    for (const isRepeated of [false, true]) {
      if (isRepeated) await change(page);
      control.holdNext({});
      await change(page);
      await change(device);
      control.releaseAnswers();
      await check(`changed here and then ${place} before the first answer`);
    }
  }

  if (SAVED_BY_THE_WAY.includes(what)) return { faults, count };
  await change(phone);
  await startAnew(page);
  page.isTold = false;
  control.failNext({ text: 'CHANGE_REFUSED' });
  await change(page);
  const { dialogs, notifications } = Object.values(page.page.getGlobal().byTabId)[0];
  if (!page.isTold && !dialogs.length && !notifications.length) faults.push(`${what}, refused without a word`);
  await check('refused');
  return { faults, count };
}

test('an answer that comes late undoes nothing', async () => {
  const devices = await startDevices();
  const changes = CHANGES.filter(([what]) =>
    WANTED ? WANTED === 'all' || what.includes(WANTED) : USUAL.includes(what),
  );
  const faults: string[] = [];
  let count = 0;
  for (const change of changes) {
    const result = await play(devices, change);
    faults.push(...result.faults);
    count += result.count;
    if (WANTED) process.stdout.write(`${change[0]}: ${result.faults.length} of ${result.count}\n`);
  }
  if (WANTED) process.stdout.write(`${changes.length} changes, ${faults.length} of ${count} wrong\n`);
  expect(faults).toEqual([]);
});
