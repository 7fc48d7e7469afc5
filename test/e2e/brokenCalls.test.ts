import { afterEach, expect, onTestFailed, test } from 'vitest';
import { Caller, type Look } from '../caller';
import { SeededRandom } from '../simulation/simulatedTime';
import { startSharedClient } from './sharedClient';

const PEOPLE = [
  ['Ada Winter', '+12025550101'],
  ['Ben Harbor', '+12025550102'],
  ['Dev Okafor', '+12025550104'],
] as const;

/** With the default, the line of a phone call breaks twice, and the two people then call each other once more. */
const FIRST_SEED = Number(process.env.CALLS_SEED) || 23;
const RUNS = Number(process.env.CALLS_RUNS) || 1;
/** Calls that are tried by command also have to survive long breaks. */
const LONGEST_BREAK_MS = process.env.CALLS_RUNS ? 60_000 : 8000;
/** A phone call must not end when the line is away for this long. */
const BEARABLE_BREAK_MS = 15_000;
/** How long the clients may take to agree after the last trouble. Nobody rings for longer than a minute. */
const SETTLING_MS = 100_000;

const client = await startSharedClient();
const { control } = client.messenger;
for (const [, phone] of PEOPLE) {
  for (const [, to] of PEOPLE) if (to !== phone) control.sendAs({ phone, to, text: 'Shall we talk?' });
}

let people: Caller[] = [];
afterEach(async () => {
  await Promise.all(people.map((one) => one.leave()));
  people = [];
});

const lookAtAll = () => Promise.all(people.map((one) => one.look()));

/** Lists who is in a phone call, each with the id of the call. */
async function listTalking() {
  const looks = await lookAtAll();
  // Somebody who has just closed the window of a call is still shown as connected, but without a microphone.
  const talking = looks.filter(
    ({ phoneCall, windows }) => phoneCall?.isConnected && windows.some((one) => one.devices),
  );
  return talking.map(({ name, phoneCall }) => `${name} in ${phoneCall!.id}`);
}

type Scene = { random: SeededRandom; isPhone: boolean; one: Caller; other: Caller };

const begin = ({ isPhone, one, other }: Scene) => (isPhone ? one.call(other) : one.join());

async function breakLines({ random }: Scene, ...callers: Caller[]) {
  const ms = random.between(1000, random.happens(0.3) ? LONGEST_BREAK_MS : 8000);
  const talking = await listTalking();
  await Promise.all(callers.map((one) => one.breakLine(ms)));
  // If only one of two people is still in a call, the other one has just ended it.
  if (talking.length === 2 && ms <= BEARABLE_BREAK_MS) await expect.poll(listTalking).toEqual(talking);
}

const TROUBLES: ((scene: Scene) => Promise<unknown>)[] = [
  (scene) => breakLines(scene, scene.one),
  (scene) => breakLines(scene, scene.other),
  (scene) => breakLines(scene, scene.one, scene.other),
  ({ one }) => one.reload(),
  async (scene) => {
    await scene.one.reload();
    await begin(scene);
  },
  async ({ one }) => {
    await one.openWindow();
    await one.closeOldestWindow();
  },
  async (scene) => {
    await scene.one.openWindow();
    await begin(scene);
  },
  async ({ one, other }) => {
    await Promise.all([one.openChat(other.name), other.openChat(one.name)]);
    // The call that comes first covers the button for the other one.
    await Promise.all([one.dial(3000), other.dial(3000)]);
  },
  ({ one }) => one.accept(),
];

test.each(Array.from({ length: RUNS }, (_, index) => FIRST_SEED + index))(
  'after troubles nobody is alone in a call, and the next call connects (CALLS_SEED=%i CALLS_RUNS=1)',
  async (seed) => {
    const diary: string[] = [];
    onTestFailed(() => console.error(diary.join('\n')));
    const note = (event: string) => diary.push(`${new Date().toISOString().slice(14, 21)} ${event}`);
    people = await Promise.all(PEOPLE.map(([name, phone]) => Caller.start(client, name, phone, note)));

    const random = new SeededRandom(seed);
    const isPhone = random.happens(0.5);
    const first = random.below(people.length);
    const order = people.map((_, index) => people[(first + index) % people.length]);
    const [one, other] = order;
    await begin({ random, isPhone, one, other });
    if (isPhone) await other.accept(random.happens(0.8) ? SETTLING_MS : 1);
    else for (const each of order.slice(1, random.happens(0.5) ? 2 : 3)) await each.join();

    for (let step = 0; step < 3; step++) {
      const index = random.below(2);
      const trouble = random.pick(TROUBLES);
      await trouble({ random, isPhone, one: order[index], other: random.pick([order[1 - index], order[2]]) });
    }
    // Otherwise, most runs would only wait for the end of the ringing.
    const isAnswered = random.happens(0.8);
    await expectAgreement({ meanwhile: (each) => isAnswered && each.answer() });
    await expectAgreement({ meanwhile: (each) => each.endCall(), inCalls: 0 });

    await one.openChat(other.name);
    const hasAnotherWindow = random.happens(0.5);
    if (hasAnotherWindow) await other.openWindow();
    // The call may arrive while no window has a connection to the server.
    await Promise.all([hasAnotherWindow ? other.closeOldestWindow() : other.reload(), one.dial()]);
    await other.accept(SETTLING_MS);
    await expectAgreement({ inCalls: 2 });
  },
);

/** Waits until everybody's client tells the same, and with `inCalls`, until so many people are in a call. */
async function expectAgreement({ meanwhile, inCalls }: { meanwhile?(one: Caller): unknown; inCalls?: number }) {
  let before = await lookAtAll();
  const findNewFaults = async () => {
    await Promise.all(people.map((one) => meanwhile?.(one)));
    const looks = await lookAtAll();
    const faults = looks.flatMap((look, index) => findFaults(look, before[index], looks));
    before = looks;
    const count = looks.filter(({ phoneCall, groupCall }) => phoneCall ?? groupCall).length;
    return inCalls === undefined || inCalls === count ? faults : [...faults, `${count} people are in calls`];
  };
  await expect.poll(findNewFaults, { timeout: SETTLING_MS, interval: 1000 }).toEqual([]);
}

function findFaults({ id, isWindowWaiting, phoneCall, groupCall, windows, name }: Look, before: Look, looks: Look[]) {
  const faults: string[] = [];
  if (isWindowWaiting) faults.push('has a window that waits until it can begin a call');
  if (phoneCall) {
    if (!phoneCall.isConnected) faults.push('is in a phone call that is not connected');
    const others = looks.filter((other) => other.id !== id && other.phoneCall?.id === phoneCall.id);
    if (others.length !== 1) faults.push('is alone in a phone call');
  }
  if (groupCall) {
    if (!groupCall.isConnected) faults.push('is not connected to the voice chat');
    for (const other of looks) {
      const isSeen = groupCall.people.includes(other.id);
      if (isSeen !== Boolean(other.groupCall)) faults.push(`${isSeen ? 'still sees' : "doesn't see"} ${other.name}`);
    }
  }
  const callCount = phoneCall || groupCall ? 1 : 0;
  const hearing = windows.filter(({ packets }, index) => packets > (before.windows[index]?.packets ?? 0));
  if (hearing.length !== callCount) faults.push(`hears something in ${hearing.length} windows`);
  const capturing = windows.filter(({ devices }) => devices);
  if (capturing.length > callCount) faults.push(`has open devices in ${capturing.length} windows`);
  return faults.map((fault) => `${name} ${fault}`);
}
