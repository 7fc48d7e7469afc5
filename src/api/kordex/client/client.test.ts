/*
 * Runs whole clients against a simulated network and server, whose clock moves on through settle
 * and time.pass. Each test makes its own world, connects, then disturbs something: the server
 * refuses requests or loses sessions, wires are cut or frozen, or the weather of the network
 * changes. The outcome is read from the answers, the connection states that the app hears of, the
 * wires used and what the server ran. The time limits given to settle are part of the checks,
 * since a recovery that comes too late fails the test.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { FAIR_WEATHER } from '../../../../test/simulation/simulatedNetwork';
import { makeSimulatedWorld } from '../../../../test/simulation/simulatedWorld';
import { FloodWaitError, InvalidDataError, PhoneMigrateError } from '../errors';
import { UpdateConnectionState } from '../sender/connectionUpdates';
import { Api, type TlRequest } from '../tl';
import type { SignInParameters } from './signIn';
import type { ProgressCallback } from './transfer';

// Hoisting runs this before the imports, so modules that look for subtle while loading already
// find it undefined.
vi.hoisted(() => {
  // The platform computes hashes on other threads, so a seed could not repeat the same run.
  Object.defineProperty(globalThis.crypto, 'subtle', { value: undefined });
});

const SECOND = 1000;
const MINUTE = 60 * SECOND;
/**
 * Keyed by data centre id. The tests use the ports to recognise wires and to take a data centre
 * out of the service.
 */
const SOCKET_PORTS = { 2: 10_002, 4: 10_004 };
const LOCATION = new Api.InputPhotoFileLocation({
  id: 1n,
  accessHash: 1n,
  fileReference: new Uint8Array(),
  thumbSize: 'x',
});

beforeAll(() => {
  for (const name of ['log', 'warn', 'error'] as const) vi.spyOn(console, name).mockReturnValue();
});

afterAll(() => {
  vi.restoreAllMocks();
});

type World = ReturnType<typeof makeSimulatedWorld>;

/** Lets simulated time run until the promise settles. */
async function settle<Result>({ time }: World, promise: Promise<Result>, maxMs = 5 * MINUTE): Promise<Result> {
  // The flag lets runUntil poll the promise, which cannot be asked for its state.
  let isSettled = false;
  const finish = () => {
    isSettled = true;
  };
  // Handling both outcomes keeps this derived promise from rejecting unhandled. The caller still
  // gets the rejection, because the original promise is returned at the end.
  promise.then(finish, finish);
  if (!(await time.runUntil(() => isSettled, maxMs))) throw new Error('Nothing came of it');
  return promise;
}

/**
 * The server's answer carries the randomId as its id, so a test can tell which message an answer
 * belongs to.
 */
const makeMessage = (randomId: bigint) =>
  new Api.messages.SendMessage({ peer: new Api.InputPeerSelf(), message: '', randomId });

/** Refuses the first requests of a kind with these texts, one after the other. */
function refuseInTurn({ service }: World, kind: { CONSTRUCTOR_ID: number }, texts: string[]) {
  // Each refusal is taken off the caller's array. Once it is empty, shift gives undefined and the
  // request goes through. Requests of other kinds use up no text.
  service.refuse = (request) =>
    (request as { CONSTRUCTOR_ID: number }).CONSTRUCTOR_ID === kind.CONSTRUCTOR_ID ? texts.shift() : undefined;
}

// The columns are the refusals in turn, the expected error if there is one, and the simulated
// seconds until the outcome. The flood waits lie on both sides of the limit: 60 seconds are waited
// out, 61 are thrown at once. Each failed call of a busy server costs 2 seconds, so two take 4 and
// five take 10, the last one included.
test.each([
  ['a short flood wait is slept through', ['FLOOD_WAIT_60'], undefined, 60],
  ['a long flood wait is the caller’s', ['FLOOD_WAIT_61'], FloodWaitError, 0],
  ['a busy server is asked again', ['RPC_CALL_FAIL', 'RPC_MCGET_FAIL'], undefined, 4],
  ['five failures are enough', Array(5).fill('RPC_CALL_FAIL'), /^Request was unsuccessful 5 time\(s\)$/, 10],
  ['a time-out is the caller’s', ['Timeout'], /^Timeout$/, 0],
  ['any other refusal keeps its text', ['CHAT_FORBIDDEN'], /^CHAT_FORBIDDEN$/, 0],
])('%s', async (_, refusals, failure, seconds) => {
  const world = makeSimulatedWorld();
  await settle(world, world.client.connect());
  refuseInTurn(world, Api.messages.SendMessage, refusals);
  const start = world.time.now();
  const answer = settle(world, world.client.invoke(makeMessage(1n)));
  if (failure) await expect(answer).rejects.toThrow(failure);
  else await expect(answer).resolves.toMatchObject({ id: 1 });
  // Rounding down drops the fraction of a second that the messages spend on the network.
  expect(Math.floor((world.time.now() - start) / SECOND)).toBe(seconds);
});

test('a request made before the first connection waits for it', async () => {
  const world = makeSimulatedWorld();
  const answer = world.client.invoke(makeMessage(7n));
  // For a whole minute nothing connects, and the request must neither fail nor get lost.
  await world.time.pass(MINUTE);
  void world.client.connect();
  await expect(settle(world, answer)).resolves.toMatchObject({ id: 7 });
});

test('a user who has moved is followed, also by a client that started from a stored session', async () => {
  const first = makeSimulatedWorld();
  await settle(first, first.client.connect());
  // The latest report holds the session that a second client can start from.
  const sessionData = first.reports.at(-1)!;
  first.client.disconnect();

  const client = first.makeClient(sessionData);
  await settle(first, client.connect());
  // Only data centre 2 refuses, so the request can succeed only after the client has moved to 4.
  first.service.refuse = (_request, dcId) => (dcId === 2 ? 'USER_MIGRATE_4' : undefined);
  await expect(settle(first, client.invoke(makeMessage(1n)))).resolves.toMatchObject({ id: 1 });

  const { mainDcId, keys } = first.reports.at(-1)!;
  // The stored session must name the new main data centre and no longer hold a key for 2. The one
  // open wire shows that the old connection was closed as well.
  expect([mainDcId, Object.keys(keys)]).toEqual([4, ['4']]);
  expect(first.network.openWires.map(({ port }) => port)).toEqual([SOCKET_PORTS[4]]);
});

test('an update right after the start arrives, although the computer’s clock is slow', async () => {
  const world = makeSimulatedWorld(1, { clockErrorMs: -MINUTE });
  await settle(world, world.client.connect());
  const sessionData = world.reports.at(-1)!;
  world.client.disconnect();
  const client = world.makeClient(sessionData);
  const seen = vi.fn();
  // Returning undefined keeps other updates from the handler, so the count below covers this one
  // kind.
  client.addEventHandler(seen, { build: (update) => (update instanceof Api.UpdateMessageID ? update : undefined) });
  await settle(world, client.connect());
  // The update is pushed as soon as connect has settled, with no request of the test in between.
  world.service.pushUpdate();
  await world.time.pass(SECOND);
  expect(seen).toHaveBeenCalledOnce();
});

test('a signed-in client stays in its data centre when a request for another phone number should move', async () => {
  const world = makeSimulatedWorld();
  await settle(world, world.client.connect());
  // There is a single refusal, so a client that moved or simply asked again would get an answer.
  // The rejection shows that it did neither.
  refuseInTurn(world, Api.messages.SendMessage, ['PHONE_MIGRATE_4']);
  await expect(settle(world, world.client.invoke(makeMessage(1n)))).rejects.toThrow(PhoneMigrateError);
  expect(world.client.mainDcId).toBe(2);
});

test('messages are sent again when the server has lost its session, and the app hears that it may lack updates', async () => {
  const world = makeSimulatedWorld();
  const { client, network, service } = world;
  const states = followStates(world);
  await settle(world, client.connect());
  // The first two messages are sent right after the restart begins, the third one a second later.
  network.restartServers(SECOND);
  const answers = [client.invoke(makeMessage(1n)), client.invoke(makeMessage(2n))];
  await world.time.pass(SECOND);
  // The third message is to run after the second, which the new session of the server doesn't know.
  answers.push(client.invoke(makeMessage(3n)));
  await expect(settle(world, Promise.all(answers), 10 * SECOND)).resolves.toMatchObject([
    { id: 1 },
    { id: 2 },
    { id: 3 },
  ]);
  // The list wires also keeps closed ones, so a length of 1 means that the client recovered over
  // the same connection. An empty list of violations means that the server found no breach of its
  // rules in the messages sent again.
  expect([network.wires.length, service.violations]).toEqual([1, []]);
  // No update arrived while the session was lost, so the app has to hear of it and catch up.
  expect(states).toEqual(['connected', 'connected']);
});

test('a message that the server has lost is sent again, and later ones follow it', async () => {
  const world = makeSimulatedWorld();
  await settle(world, world.client.connect());
  world.service.loseNext = true;
  const answers = [1n, 2n].map((id) => world.client.invoke(makeMessage(id), undefined, undefined, true));
  // With the default limit of five minutes, a message repeated far too late would still pass.
  const answered = settle(world, Promise.all(answers), 15 * SECOND);
  await expect(answered).resolves.toMatchObject([{ id: 1 }, { id: 2 }]);
  expect([world.network.wires.length, world.service.violations]).toEqual([1, []]);
});

test('transfers go on soon after the server has lost its sessions', async () => {
  const world = makeSimulatedWorld();
  const { client, network } = world;
  await settle(world, client.connect());
  const upload = client.uploadFile({ file: new File([new Uint8Array(3_000_000)], 'name') });
  const download = client.downloadFile(LOCATION, { dcId: 4, fileSize: 1_000_000 });
  // After 400 ms both transfers are under way, so the restart hits requests that are waiting for
  // answers.
  await world.time.pass(400);
  network.restartServers(2 * SECOND);
  await settle(world, Promise.all([upload, download]), 12 * SECOND);
});

test('a message cut off on its way runs once in the next session', async () => {
  const world = makeSimulatedWorld();
  await settle(world, world.client.connect());
  const runs: unknown[] = [];
  // Here refuse only keeps a record: it returns undefined, so every request is let through.
  world.service.refuse = (request) => {
    if (request instanceof Api.messages.SendMessage) runs.push(request.randomId);
    return undefined;
  };
  const answer = world.client.invoke(makeMessage(1n));
  // One millisecond is enough for the message to leave but not for its answer to return. The cut
  // therefore leaves the client not knowing whether it ran.
  await world.time.pass(1);
  world.network.openWires[0].cut();
  await settle(world, answer);
  // An empty list would mean a lost message, two entries a message run twice.
  expect(runs).toEqual([1n]);
});

test('the last request of a closing page leaves even while the client is connecting again', async () => {
  const world = makeSimulatedWorld();
  await settle(world, world.client.connect());
  world.network.goOffline();
  // The pause lets the client notice the loss and begin to connect again before the beacon is
  // sent.
  await world.time.pass(5 * SECOND);
  const runs: unknown[] = [];
  world.service.refuse = (request) => {
    if (request instanceof Api.messages.SendMessage) runs.push(request.randomId);
    return undefined;
  };
  world.client.invokeBeacon(makeMessage(1n));
  await world.time.pass(SECOND);
  // The test gets no answer from the beacon, so what the server ran is the only evidence.
  expect(runs).toEqual([1n]);
});

test.each([
  ['are blocked', { areSocketsBlocked: true }],
  ['open but carry nothing', { silent: 1 }],
  ['close at once', { refused: 1 }],
])('where sockets %s, HTTP carries answers and updates until they work again', async (_, obstacle) => {
  const world = makeSimulatedWorld(1, { shouldAllowHttpTransport: true });
  const { client, network, service, time } = world;
  const states = followStates(world);
  const updates: unknown[] = [];
  client.addEventHandler<{ className: string }>(({ className }) => updates.push(className), {
    build: (update) => update as { className: string },
  });
  // The obstacle overrides single properties of the fair weather. It has to be in place before
  // connect, so that the first socket already meets it.
  network.weather = { ...FAIR_WEATHER, ...obstacle };
  await settle(world, client.connect(), 10 * SECOND);
  // HTTP must hold for a minute, during which failing sockets may not disturb the connection.
  await time.pass(MINUTE);
  await expect(settle(world, client.invoke(makeMessage(1n)), 5 * SECOND)).resolves.toMatchObject({ id: 1 });
  service.pushUpdate();
  await time.pass(SECOND);
  expect(updates).toContain('UpdateMessageID');
  await settle(world, client.downloadFile(LOCATION, { dcId: 4, fileSize: 1000 }), SECOND);
  // The first state tells of the sockets that failed, the second of HTTP taking over. Nothing may
  // be added during the minute in between.
  expect(states).toEqual(['disconnected', 'connected']);

  network.weather = FAIR_WEATHER;
  await time.pass(MINUTE);
  expect(network.openWires).toHaveLength(1);
  // The return to sockets shows as one more pair of states.
  expect(states).toEqual(['disconnected', 'connected', 'disconnected', 'connected']);
});

test('the transport can change while another data centre cannot be reached', async () => {
  const world = makeSimulatedWorld();
  const { client, service, time } = world;
  await settle(world, client.connect());
  // Without its entry by port, data centre 4 cannot be reached.
  service.dataCentresByPort.delete(SOCKET_PORTS[4]);
  // The download may fail at any time while nobody waits for it. The empty catch keeps that from
  // counting as an unhandled rejection.
  client.downloadFile(LOCATION, { dcId: 4, fileSize: 1000 }).catch(() => undefined);
  await time.pass(5 * SECOND);
  // Three seconds leave no room for waiting until the attempt to reach data centre 4 is given up.
  await settle(world, client.setAllowHttpTransport(true), 3 * SECOND);
  expect(client.isConnected()).toBe(true);
});

test('a data centre that cannot be reached delays neither the files of others nor cancelling its own', async () => {
  const world = makeSimulatedWorld();
  const { client, service, time } = world;
  const download = (dcId: number, progressCallback?: ProgressCallback) =>
    client.downloadFile(LOCATION, { dcId, fileSize: 100_000, progressCallback });
  await settle(world, client.connect());
  // This first download makes sure that data centre 4 has been in use before it disappears.
  await settle(world, download(4));
  // The entry is kept because the same data centre has to come back at the end of the test.
  const dataCentre = service.dataCentresByPort.get(SOCKET_PORTS[4])!;
  service.dataCentresByPort.delete(SOCKET_PORTS[4]);
  // All early downloads share this callback, so setting isCanceled on it once cancels all 15. The
  // late download has no callback and must survive.
  const onProgress: ProgressCallback = () => undefined;
  // Some downloads are under way when the connection breaks, others start later.
  const early = Array.from({ length: 15 }, () => download(4, onProgress));
  for (const { port, cut } of world.network.openWires) if (port === SOCKET_PORTS[4]) cut();
  const late = download(4);
  await time.pass(SECOND);
  // The file of data centre 2 gets only one second, so it cannot wait behind the downloads that
  // are stuck.
  await settle(world, download(2), SECOND);

  onProgress.isCanceled = true;
  const outcomes = await settle(world, Promise.allSettled(early), SECOND);
  // A download that succeeded would give false here instead of a message and fail the comparison.
  expect(outcomes.map((outcome) => 'reason' in outcome && outcome.reason.message)).toEqual(
    early.map(() => 'USER_CANCELED'),
  );
  service.dataCentresByPort.set(SOCKET_PORTS[4], dataCentre);
  await expect(settle(world, late, 10 * SECOND)).resolves.toHaveLength(100_000);
});

test('an upload goes on over new connections when the transport changes', async () => {
  const world = makeSimulatedWorld();
  await settle(world, world.client.connect());
  const upload = world.client.uploadFile({ file: new File([new Uint8Array(3_000_000)], 'name') });
  // By now some parts are on their way over the connections that the change of transport replaces.
  await world.time.pass(100);
  await settle(world, world.client.setAllowHttpTransport(true));
  await expect(settle(world, upload)).resolves.toMatchObject({ parts: 23, name: 'name' });
  // Each of the six upload senders must be back at zero workers. A part interrupted by the change
  // and never counted off would leave a number above zero.
  expect(world.client.transferPools.uploads.map(({ activeWorkers }) => activeWorkers)).toEqual([0, 0, 0, 0, 0, 0]);
});

test('new connections carry each byte of an upload once, although the computer’s clock is wrong', async () => {
  const world = makeSimulatedWorld(1, { clockErrorMs: 60 * MINUTE });
  const { client } = world;
  await settle(world, client.connect());
  // The wrapper is put in place after connect, so the socket of the main connection is not
  // counted, only those opened for the upload.
  const { openSocket } = client.surroundings;
  let sentBytes = 0;
  client.surroundings.openSocket = (url, listener) => {
    const socket = openSocket(url, listener);
    const send = (bytes: Uint8Array) => {
      sentBytes += bytes.length;
      socket.send(bytes);
    };
    // The copy keeps the other members of the socket and replaces send alone.
    return { ...socket, send };
  };
  await settle(world, client.uploadFile({ file: new File([new Uint8Array(1_000_000)], 'name') }));
  // The file itself takes 1,000,000 bytes, which leaves less than 10,000 for everything else.
  // Messages refused for their wrong time and sent again with their contents would exceed that.
  expect(sentBytes).toBeLessThan(1_010_000);
});

/**
 * The returned array keeps growing as events arrive. Call this before connect, or the first state
 * is missed.
 */
function followStates({ client }: World) {
  const states: string[] = [];
  client.addEventHandler<UpdateConnectionState>(({ state }) => states.push(state), {
    build: (update) => (update instanceof UpdateConnectionState ? update : undefined),
  });
  return states;
}

test('a silent connection is replaced, and the app hears of it', async () => {
  const world = makeSimulatedWorld();
  const states = followStates(world);
  await settle(world, world.client.connect());
  // A frozen wire stays open but carries nothing, so the client gets no close event and has to
  // notice the silence itself.
  world.network.openWires[0].isFrozen = true;
  await expect(settle(world, world.client.invoke(makeMessage(1n)), 30 * SECOND)).resolves.toMatchObject({ id: 1 });
  // The code that ends the client gets no event for it.
  world.client.destroy();
  expect(states).toEqual(['connected', 'disconnected', 'connected']);
});

test('when the main connection is dead, downloads and uploads get new connections, too', async () => {
  const world = makeSimulatedWorld();
  const { client, network } = world;
  await settle(world, client.connect());
  // This leaves a connection to data centre 4 that has worked before. It is frozen below together
  // with the others, and the second download must not rely on it.
  await settle(world, client.downloadFile(LOCATION, { dcId: 4, fileSize: 1000 }));
  const upload = client.uploadFile({ file: new File([new Uint8Array(3_000_000)], 'name') });
  await world.time.pass(100);
  for (const wire of network.openWires) wire.isFrozen = true;
  const download = client.downloadFile(LOCATION, { dcId: 4, fileSize: 1000 });
  await settle(world, Promise.all([upload, download]), 25 * SECOND);
});

// At 15,000 bytes a second, 300,000 bytes take 20 seconds. Pieces of 16,384 bytes arrive about
// every 1.1 seconds and keep the first link in use. With a limit of 1,000,000 the answer comes in
// one piece after 20 silent seconds, so the first link is given up and the second must be allowed
// more time.
test.each([
  ['in pieces shows that the link is alive', 16_384, 25, 1],
  ['as a whole is waited for longer the next time', 1_000_000, 50, 2],
])('an answer that takes long to arrive %s', async (_, maxPieceBytes, seconds, links) => {
  const world = makeSimulatedWorld();
  await settle(world, world.client.connect());
  world.network.weather = { ...FAIR_WEATHER, bytesPerSecond: 15_000, maxPieceBytes };
  const request = new Api.upload.GetFile({ location: LOCATION, offset: 0n, limit: 300_000 });
  const answer = await settle(world, world.client.invoke(request), seconds * SECOND);
  expect(answer).toHaveProperty('bytes.length', 300_000);
  expect(world.network.wires).toHaveLength(links);
});

test('a slow connection is not replaced', async () => {
  const world = makeSimulatedWorld();
  await settle(world, world.client.connect());
  // The weather changes after connecting, so only the running connection has to cope with delays
  // of 4 to 4.5 seconds. Answers this late must still count as signs of life.
  world.network.weather = { ...FAIR_WEATHER, minDelayMs: 4000, maxDelayMs: 4500 };
  await world.time.pass(MINUTE);
  expect(world.network.wires).toHaveLength(1);
});

test('the app hears that it may have missed something when the clock is set back', async () => {
  const world = makeSimulatedWorld();
  const states = followStates(world);
  await settle(world, world.client.connect());
  await world.time.pass(5 * SECOND);
  const { surroundings } = world.client;
  // The original function is taken out first. Calling surroundings.now inside the replacement
  // would call itself without end.
  const { now } = surroundings;
  surroundings.now = () => now() - 60 * MINUTE;
  await world.time.pass(5 * SECOND);
  // A second connected without a disconnected before it tells the app to catch up, although the
  // connection was never lost.
  expect(states).toEqual(['connected', 'connected']);
});

test('a key that the server has forgotten is reported as broken', async () => {
  const world = makeSimulatedWorld();
  const states = followStates(world);
  await settle(world, world.client.connect());
  // The client still holds its key, but the server no longer knows it. The test sends no request,
  // so the client has to find out on its own.
  world.service.keys.clear();
  await world.time.pass(5 * SECOND);
  expect(states).toEqual(['connected', 'broken']);
});

test('a busy server at the start signs nobody out', async () => {
  const world = makeSimulatedWorld();
  // Each of these would reach the caller of a plain invoke: a time-out at once, a flood wait above
  // 60 seconds, and five failures in a row. So start has to repeat the question itself instead of
  // taking the error for a lost sign-in.
  refuseInTurn(world, Api.updates.GetState, ['Timeout', 'FLOOD_WAIT_90', ...Array(5).fill('RPC_CALL_FAIL')]);
  const parameters = { shouldThrowIfUnauthorized: true } as SignInParameters;
  await expect(settle(world, world.client.start(parameters))).resolves.toBeTruthy();
});

test.each([
  ['introduction of the client', Api.InvokeWithLayer],
  ['question for the state of the account', Api.updates.GetState],
])('an unreadable answer to the %s signs nobody out', async (_, Kind) => {
  const world = makeSimulatedWorld();
  // Only the first answer is unreadable. Later calls reach the real readResult, so asking again
  // helps.
  vi.spyOn(Kind.prototype, 'readResult').mockImplementationOnce(() => {
    throw new InvalidDataError('There is a piece missing');
  });
  const parameters = { shouldThrowIfUnauthorized: true } as SignInParameters;
  await expect(settle(world, world.client.start(parameters))).resolves.toBeTruthy();
});

test('the server reads the chats after the state, even when it is busy and both are requested at once', async () => {
  const world = makeSimulatedWorld();
  const { client, service } = world;
  const answered: string[] = [];
  const refusals = ['RPC_CALL_FAIL'];
  service.refuse = (request) => {
    const { className } = request as TlRequest;
    // The single refusal hits the first GetState. Refused requests are not recorded, so the list
    // shows the order in which the server really answered.
    const refusal = className === 'updates.GetState' ? refusals.pop() : undefined;
    if (!refusal) answered.push(className);
    return refusal;
  };
  const chats = new Promise((resolve) => {
    const request = new Api.messages.GetDialogs({ offsetPeer: new Api.InputPeerEmpty(), limit: 1 });
    const askForChats = () => resolve(client.invoke(request));
    // The chats are requested as soon as the connection is announced, while start is asking for
    // the state. The filter turns false into undefined, so other updates do not trigger the
    // request.
    client.addEventHandler(askForChats, { build: (update) => update instanceof UpdateConnectionState || undefined });
  });
  await settle(world, Promise.all([client.start({ shouldThrowIfUnauthorized: true } as SignInParameters), chats]));
  // GetDialogs must stay behind GetState even though GetState had to be sent a second time.
  expect(answered).toEqual(['help.GetConfig', 'updates.GetState', 'messages.GetDialogs']);
});

test.each([
  ['a file', 'SESSION_REVOKED', Api.upload.GetFile],
  ['to know the user', 'AUTH_KEY_UNREGISTERED', Api.auth.ImportAuthorization],
])('a data centre that refuses %s under every key is asked with five of them', async (_, refusal, kind) => {
  const world = makeSimulatedWorld();
  const { client, service } = world;
  await settle(world, client.connect());
  service.refuse = (request, dcId) => (request instanceof kind && dcId === 4 ? refusal : undefined);
  // Three downloads at once must share the attempts. If each tried its own five keys, there would
  // be more than five below.
  const downloads = [1, 2, 3].map(() => client.downloadFile(LOCATION, { dcId: 4, fileSize: 1000 }));
  const outcomes = await settle(world, Promise.allSettled(downloads));
  // Callers see SESSION_REVOKED in both cases, also where the server answered
  // AUTH_KEY_UNREGISTERED.
  expect(outcomes.map((outcome) => 'reason' in outcome && outcome.reason.message)).toEqual(
    Array(3).fill('SESSION_REVOKED'),
  );
  // The names of the keys begin with the id of their data centre, so this counts the keys made for
  // 4, the refused ones included.
  expect([...service.keys.keys()].filter((name) => name.startsWith('4'))).toHaveLength(5);

  // After some time, the client tries a new key again. The server accepts it now.
  service.refuse = () => undefined;
  await world.time.pass(MINUTE);
  await settle(world, client.downloadFile(LOCATION, { dcId: 4, fileSize: 1000 }), 5 * SECOND);
});

test('three senders of another data centre share one key and each introduce the user', async () => {
  const world = makeSimulatedWorld();
  const { client, service } = world;
  await settle(world, client.connect());
  let imports = 0;
  // Imports are counted on the server and let through, because undefined refuses nothing.
  service.refuse = (request) => {
    if (request instanceof Api.auth.ImportAuthorization) imports += 1;
    return undefined;
  };
  const senders = await settle(world, Promise.all([0, 1, 2].map((index) => client.getSender(4, index))));
  // One key for the main data centre and one for 4: the three senders must wait for the same key
  // exchange although they start together.
  expect([...service.keys.keys()].map((name) => name[0])).toEqual(['2', '4']);
  expect(imports).toBe(3);

  // The connection stays open for a while after its last release.
  for (const sender of senders) client.releaseExportedSender(sender);
  await world.time.pass(29 * SECOND);
  // After 29 seconds the released sender is still there, and the same object is handed out again,
  // not a new one.
  expect(await settle(world, client.getSender(4, 0))).toBe(senders[0]);
  await world.time.pass(2 * SECOND);
  // Now 31 seconds have passed since the release. The two senders that stayed unused are closed,
  // while the one taken again keeps its wire beside the main connection.
  expect(world.network.openWires.map(({ port }) => port)).toEqual([SOCKET_PORTS[2], SOCKET_PORTS[4]]);
});
