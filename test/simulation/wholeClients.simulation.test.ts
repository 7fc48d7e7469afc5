/*
 * Lets three whole clients of two people live through a random script of writing, reading,
 * deleting, reloading and network trouble, against the local server on simulated time. Afterwards
 * the network recovers, and live collects what the server has stored and what each device shows,
 * before and after a fresh start. The test compares these results for several seeds. Random
 * numbers and time come from seeded or simulated sources, so a failed run can be repeated by its
 * seed.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type LocalServer, startLocalServer } from '../../localServer';
import { Api } from '../../src/api/kordex';
import { stubPlatform } from '../platformStub';
import { SimulatedDevice } from './simulatedDevice';
import { drawBadWeather, FAIR_WEATHER } from './simulatedNetwork';
import { SeededRandom, SimulatedTime } from './simulatedTime';

// Hoisted code runs before the imports, so modules that look for subtle while they load already
// find it missing.
vi.hoisted(() => {
  // The platform computes hashes in other threads, whose timing would make runs with the same seed differ.
  Object.defineProperty(globalThis.crypto, 'subtle', { value: undefined });
});

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const ADA = '12025550101';
const BEN = '12025550102';
/** The data centre of some pictures. */
const FAR_DC_ID = 4;
const STEPS = 80;
/** The server sometimes loses one of these. */
const FRAGILE_REQUESTS = ['messages.SendMessage', 'messages.DeleteMessages'];

/**
 * An unset variable, 0 or text that is no number leads to the default, so seed 0 can't be chosen.
 */
const FIRST_SEED = Number(process.env.SIMULATION_SEED) || 1;
const RUNS = Number(process.env.SIMULATION_RUNS) || 2;

beforeAll(() => {
  for (const name of ['log', 'warn', 'error'] as const) vi.spyOn(console, name).mockReturnValue();
});
afterAll(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/** Runs two devices of Ada and one of Ben, who write to each other. */
async function live(seed: number) {
  const random = new SeededRandom(seed);
  const time = new SimulatedTime();
  // The platform and the server get generators of their own. The numbers they draw don't shift the
  // script of steps, which follows from random alone.
  stubPlatform(time, new SeededRandom(seed + 1));
  const surroundings = { now: time.now, setTimer: time.setTimer, randomBytes: new SeededRandom(seed + 2).bytes };
  const server = await startLocalServer({ ports: 'none', surroundings, log: () => undefined });
  vi.stubGlobal('__SERVER_PROFILE__', server.profile);
  const ask = (phone: string, username: string) =>
    server.control.runAs({ phone, request: new Api.contacts.ResolveUsername({ username }) }).users[0] as Api.User;
  // Each user is looked up by the other one. The result for Ben is what Ada sees, and serves below
  // for a request that runs as Ada.
  const [ada, ben] = [ask(BEN, 'ada_winter'), ask(ADA, 'ben_harbor')];

  const pictures = findPictures(server);
  const { port: farPort } = server.profile.dataCentres.find(({ id }) => id === FAR_DC_ID)!;

  const devices = [ADA, ADA, BEN].map(() => new SimulatedDevice(server, time, random.next() * 2 ** 31));
  const faults: string[] = [];
  for (const [index, device] of devices.entries()) {
    // Devices 0 and 1 belong to Ada and write to Ben, device 2 belongs to Ben and writes to Ada.
    device.chatId = String(index < 2 ? ben.id : ada.id);
    await device.signIn(index < 2 ? ADA : BEN);
    if (!(await time.runUntil(() => device.isReady, MINUTE))) faults.push(`Device ${index} has not started`);
  }

  const written = devices.map((): string[] => []);
  const deleted = new Set<string | undefined>();
  // Bad weather starts only after all devices have signed in, so that the start itself isn't put
  // to the test here.
  for (const { network } of devices) {
    network.weather = drawBadWeather(random);
    if (random.happens(0.5)) network.loseDataCentre(farPort!);
  }
  for (let step = 0; step < STEPS; step++) {
    const index = random.below(devices.length);
    const device = devices[index];
    if (random.happens(0.1)) device.leaveDraft(random.happens(0.2) ? '' : `${index}, ${step}`);
    if (random.happens(0.05)) device.toggleFolder();
    if (random.happens(0.02)) server.control.failNext({ request: 'updates.GetDifference', text: 'STATE_LOST' });
    // One number picks the action by ranges: 60% write, 15% read, 5% delete, 10% toggle the
    // network, 3% reload, 2% hand over, 2% restart servers, 1% lose a request and 2% look at
    // pictures. A draw of 0.77, for example, deletes.
    const chance = random.next();
    if (chance < 0.6) {
      // Nobody can write in a chat that hasn't loaded yet.
      if (device.page.selectChat(device.page.getGlobal(), device.chatId)) {
        // The third message of device 1 reads "1: 2". Texts are thus unique, which lets the end of
        // the run sort them by device and leave out the deleted ones.
        const text = `${index}: ${written[index].length}`;
        written[index].push(text);
        device.write(text);
      }
    } else if (chance < 0.75) device.read();
    else if (chance < 0.8) deleted.add(device.deleteOne(random.next()));
    else if (chance < 0.9) device.network.toggle();
    else if (chance < 0.93) await device.reload();
    else if (chance < 0.95) await device.handOver();
    else if (chance < 0.97) device.network.restartServers(random.between(0, 5 * SECOND));
    else if (chance < 0.98) server.control.ignoreNext({ request: FRAGILE_REQUESTS[random.below(2)] });
    else device.lookAt(pictures);
    await time.pass(random.between(0, random.happens(0.1) ? 20 * SECOND : SECOND));
  }

  for (const { network } of devices) {
    network.weather = FAIR_WEATHER;
    network.comeOnline();
  }
  for (const device of devices) device.lookAt(pictures);
  await time.pass(5 * MINUTE);
  // The far data centre may still be lost for some devices. Pictures from elsewhere must have come
  // regardless, so they are checked before it is found again.
  const nearPictures = pictures.filter(({ dcId }) => dcId !== FAR_DC_ID);
  for (const { awaitedPictures, network } of devices) {
    if (nearPictures.some(({ url }) => awaitedPictures.has(url))) faults.push('A picture has not come');
    network.findDataCentre(farPort!);
  }
  await time.pass(MINUTE);
  if (devices.some(({ awaitedPictures }) => awaitedPictures.size)) faults.push('A picture from far away has not come');

  const peer = new Api.InputPeerUser({ userId: ben.id, accessHash: ben.accessHash });
  // There is at most one message per step, so the 80 steps fit within the limit of 100.
  const history = server.control.runAs({ phone: ADA, request: new Api.messages.GetHistory({ peer, limit: 100 }) });
  const texts = 'messages' in history ? history.messages.map((message) => (message as Api.Message).message) : [];
  // The history starts with the newest message, so it is reversed to match the order of writing.
  const arrived = written.map((_, index) => texts.filter((text) => text?.startsWith(`${index}: `)).reverse());

  for (const device of devices) await device.goToEnd();
  // All devices are described before the first one starts anew. A difference from the later
  // description shows that a device had missed or misapplied a change while it was running.
  const held = devices.map((device) => device.describe());
  for (const device of devices) {
    await device.startAnew();
    if (!(await time.runUntil(() => device.isReady, MINUTE))) faults.push('A fresh start did not end');
    await device.goToEnd();
  }
  const fresh = devices.map((device) => device.describe());
  for (const { methods } of devices) void methods.destroy(true, true);
  await server.stop();
  // A text whose deletion was requested must be gone from the server, so it is not expected in
  // arrived.
  const lasting = written.map((texts) => texts.filter((text) => !deleted.has(text)));
  return { faults, lasting, arrived, held, fresh };
}

/** Finds pictures in channels that everybody follows. They are stored in several data centres. */
function findPictures({ control }: LocalServer) {
  const filter = new Api.InputMessagesFilterPhotoVideo();
  const request = new Api.messages.SearchGlobal({ q: '', filter, offsetPeer: new Api.InputPeerEmpty(), limit: 100 });
  const found = control.runAs({ phone: ADA, request });
  const messages = 'messages' in found ? (found.messages as Api.Message[]) : [];
  return messages.flatMap(({ id, peerId, media }) => {
    const photo = media instanceof Api.MessageMediaPhoto && media.photo;
    // An empty list drops the message, so only photos posted in channels remain.
    if (!(peerId instanceof Api.PeerChannel) || !(photo instanceof Api.Photo)) return [];
    // Message 7 with photo 9 in channel 123 gives the chat "-100123" and the address
    // "msg-100123-7:9?size=m".
    const chatId = `-100${peerId.channelId}`;
    return { chatId, url: `msg${chatId}-${id}:${photo.id}?size=m`, dcId: photo.dcId };
  });
}

test('all messages arrive once and in order until they are deleted, and all devices show the same', async () => {
  for (let seed = FIRST_SEED; seed < FIRST_SEED + RUNS; seed++) {
    const { faults, lasting, arrived, held, fresh } = await live(seed);
    // Shown with a failed comparison, so that this one seed can be run alone.
    const hint = `repeat with SIMULATION_SEED=${seed} SIMULATION_RUNS=1`;
    expect(faults, hint).toEqual([]);
    expect(arrived, hint).toEqual(lasting);
    expect(held, hint).toEqual(fresh);
  }
}, 3_600_000);
