/*
 * Runs the client against a simulated service on a disturbed network and checks that each request
 * ends with its own answer or a known failure. All choices come from a seed and time is simulated,
 * so a failed run can be repeated. Faults are gathered in a list instead of thrown, and a run
 * passes if the list is empty. After the storm comes fair weather, in which all open requests must
 * settle before leftover connections and unacknowledged messages are counted.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { FAIR_WEATHER } from '../../../test/simulation/simulatedNetwork';
import { byteAt } from '../../../test/simulation/simulatedService';
import { SeededRandom } from '../../../test/simulation/simulatedTime';
import { makeSimulatedWorld } from '../../../test/simulation/simulatedWorld';
import { Api } from './tl';

// Hoisted above the imports, so that modules find `subtle` missing even while they load.
vi.hoisted(() => {
  // The platform computes hashes on other threads, so a seed could not repeat the same run.
  Object.defineProperty(globalThis.crypto, 'subtle', { value: undefined });
});

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;

const MESSAGES = 40;
const FILE_SIZE = 200_000;
const FILE = new Uint8Array(FILE_SIZE);
const LOCATION = new Api.InputDocumentFileLocation({
  id: 1n,
  accessHash: 1n,
  fileReference: new Uint8Array(),
  thumbSize: '',
});

/** The errors with which a request may end. */
const KNOWN_FAILURES = /^(CHAT_FORBIDDEN|Request was unsuccessful 5 time\(s\))$/;

beforeAll(() => {
  for (const name of ['log', 'warn', 'error'] as const) vi.spyOn(console, name).mockReturnValue();
});

afterAll(() => {
  vi.restoreAllMocks();
});

const makeMessage = (id: number) =>
  new Api.messages.SendMessage({ peer: new Api.InputPeerSelf(), message: 'Hello', randomId: BigInt(id) });

/** Runs a simulation from a seed and returns all faults that it has found. */
async function runStorm(seed: number): Promise<string[]> {
  // Seeded apart from the simulated world: seed 3 gives 1000003 here. The order of the draws
  // matters, since an added one shifts all later choices and changes what a known seed repeats.
  const chance = new SeededRandom(seed + 1_000_000);
  const clockErrorMs = chance.happens(0.5) ? chance.between(-3, 3) * HOUR : 0;
  const shouldAllowHttpTransport = chance.happens(0.3);
  const { time, service, network, client } = makeSimulatedWorld(seed, { clockErrorMs, shouldAllowHttpTransport });
  const faults = service.violations;

  let hasMoved = false;
  // With 12, message 13 is the first that can trigger the move. Nothing exceeds infinity, so in
  // the other runs the account stays where it is.
  const moveAfter = chance.happens(0.3) ? chance.between(5, 30) : Number.POSITIVE_INFINITY;
  service.refuse = (request, dcId) => {
    if (!(request instanceof Api.messages.SendMessage)) return undefined;
    if (!hasMoved && request.randomId > moveAfter) hasMoved = true;
    // The move is permanent. From then on, messages are refused everywhere but in data centre 5,
    // so the client has to follow.
    if (hasMoved && dcId !== 5) return 'USER_MIGRATE_5';
    // The client must retry after these two errors, and the test accepts them only as five
    // unsuccessful attempts. `CHAT_FORBIDDEN` may reach the caller directly.
    if (chance.happens(0.03)) return chance.happens(0.5) ? 'RPC_CALL_FAIL' : 'FLOOD_WAIT_3';
    return chance.happens(0.02) ? 'CHAT_FORBIDDEN' : undefined;
  };

  const seenUpdates = new Set<number>();
  client.addEventHandler<unknown>(
    (update) => {
      if (!(update instanceof Api.UpdateMessageID)) return;
      if (seenUpdates.has(update.id)) faults.push(`Update ${update.id} came twice`);
      seenUpdates.add(update.id);
    },
    { build: (update) => update },
  );

  let open = 0;
  // Counts the request as open until it settles either way. One that never settles keeps `open`
  // above zero, which the check after the storm reports.
  const expectAnswer = (what: string, request: Promise<unknown>) => {
    open += 1;
    request
      .catch((error: Error) => {
        if (!KNOWN_FAILURES.test(error.message)) faults.push(`${what} failed: ${error.stack}`);
      })
      .finally(() => {
        open -= 1;
      });
  };

  network.weather = {
    ...FAIR_WEATHER,
    maxDelayMs: chance.between(50, 1500),
    reorder: chance.between(0, 0.2),
    repeat: chance.between(0, 0.2),
    split: chance.between(0, 0.5),
    cut: chance.between(0, 0.03),
    freeze: chance.between(0, 0.01),
    silent: chance.between(0, 0.3),
  };
  expectAnswer('Connecting', client.connect());
  for (let id = 1; id <= MESSAGES; id++) {
    const sent = client.invoke(makeMessage(id)).then((answer) => {
      // The message's number went out as its random id and must come back, which exposes answers
      // given to the wrong request.
      if ((answer as Api.UpdateShortSentMessage).id !== id) faults.push(`Message ${id} got the answer of another`);
    });
    expectAnswer(`Message ${id}`, sent);
    if (chance.happens(0.1)) {
      const dcId = chance.happens(0.5) ? client.mainDcId : 4;
      const download = client.downloadFile(LOCATION, { dcId, fileSize: FILE_SIZE }).then((data) => {
        // The expected byte follows from its offset, so misplaced parts show up. The length needs
        // its own check, because `every` also accepts a file that is too short or empty.
        const isWhole = (data as Uint8Array).every((byte, offset) => byte === byteAt(offset));
        if ((data as Uint8Array).length !== FILE_SIZE || !isWhole) faults.push('A file came back damaged');
      });
      expectAnswer('A download', download);
    }
    if (chance.happens(0.1)) expectAnswer('An upload', client.uploadFile({ file: new File([FILE], 'name') }));
    if (chance.happens(0.1)) {
      // Picks index 0, 1 or 2; a draw of 0.7 gives 2. The sender is released afterwards, as a
      // connection held for it would count as left open at the end.
      const sender = client.getSender(4, Math.floor(chance.next() * 3));
      expectAnswer(
        'A sender',
        sender.then((borrowed) => client.releaseExportedSender(borrowed)),
      );
    }
    if (chance.happens(0.03)) expectAnswer('A change of transport', client.setAllowHttpTransport(chance.happens(0.5)));
    if (chance.happens(0.2)) service.pushUpdate();
    if (chance.happens(0.1)) service.changeSalts();
    if (chance.happens(0.03)) service.shiftClock(chance.between(-2000, 2000));
    // Drawn anew in each turn, so a block lasts at least until the next message.
    network.weather.areSocketsBlocked = chance.happens(0.1);
    // The requests aren't awaited, so many overlap during the short pauses. The long ones leave
    // the client idle for up to two minutes.
    await time.pass(chance.happens(0.1) ? chance.between(0, 2 * MINUTE) : chance.between(0, 2 * SECOND));
  }

  network.weather = FAIR_WEATHER;
  if (!(await time.runUntil(() => !open, 10 * MINUTE))) faults.push(`${open} requests got no answer`);

  // The client learns the server's time from a ping. Until then, it refuses updates.
  await time.pass(10 * SECOND);
  // The client acknowledges this update with its next ping, which the server refuses at first because of its salt.
  for (const session of service.liveSessions) session.unacknowledged.clear();
  // Sent after the sets were cleared, so what the storm left unacknowledged doesn't count below.
  service.pushUpdate();
  await time.pass(SECOND);
  service.changeSalts();
  // In this time, borrowed senders are released and closed as well.
  await time.pass(MINUTE);
  const unacknowledged = service.liveSessions.reduce((sum, session) => sum + session.unacknowledged.size, 0);
  if (unacknowledged) faults.push(`${unacknowledged} messages were never acknowledged`);
  // One connection has to stay, as the client is still running. `destroy` must therefore come
  // after this check.
  const { openWires } = network;
  if (openWires.length !== 1) faults.push(`${openWires.length} connections are left open`);
  client.destroy();
  return faults;
}

/**
 * `SEED=7` repeats that run alone. Otherwise the seeds 1 to 25 run one after another.
 */
const seeds = process.env.SEED ? [Number(process.env.SEED)] : Array.from({ length: 25 }, (_, i) => i + 1);

test('every request is answered once, whatever the network does', async () => {
  for (const seed of seeds) {
    expect(await runStorm(seed), `repeat with SEED=${seed}`).toEqual([]);
  }
});
