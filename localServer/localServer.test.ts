/*
 * Runs a local server in this process and lets real clients sign in, send requests and receive
 * updates. All tests share the server from beforeAll, so messages and sign-ins of earlier tests
 * are still there, and tests that need a fresh account sign up with a number of their own. Clients
 * come from connect, which registers them for afterEach to destroy. Answers are checked through
 * invoke and pushes through nextUpdates, which has to listen before the action that causes the
 * push. The crash test replaces the shared server for a while and puts it back.
 */
import { cpSync, mkdtempSync, rmSync } from 'node:fs';
import { connect as openSocket } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { ParlevoxClient } from '../src/api/kordex/client/client';
import { CallbackSession } from '../src/api/kordex/session';
import type { SessionData } from '../src/shared/types';
import { type LocalServer, type LocalServerOptions, startLocalServer } from '.';
import { Api } from './schema';

/**
 * Ada and Ben come with the world that the server seeds, so tests sign them in without signing
 * them up.
 */
const ADA = '12025550101';
const BEN = '12025550102';

/**
 * The helpers read this variable when they are called, so after another start they work with the
 * new server.
 */
let server: LocalServer;
const clients: ParlevoxClient[] = [];

// The server draws the pictures of its people and chats at its first start, which can take long.
beforeAll(() => start());
// splice empties the list as it returns it, so no client is destroyed a second time after the next
// test.
afterEach(() => {
  for (const client of clients.splice(0)) client.destroy();
});
// Stops whichever server the variable holds at the end, so a test that replaces it must put the
// first one back.
afterAll(() => server.stop());

async function start(options: LocalServerOptions = {}): Promise<void> {
  // Free ports let a second server run beside the shared one. The options come last and can
  // override these defaults.
  server = await startLocalServer({ ports: 'free', log: () => undefined, ...options });
  // The profile contains the ports of this very server, so the global has to change with each
  // start.
  Object.assign(globalThis, { __SERVER_PROFILE__: server.profile, WebSocket });
}

/**
 * `stored` continues a session that an earlier client reported through `onChange`.
 */
type Options = { stored?: SessionData; onChange?: (data?: SessionData) => unknown; overHttp?: boolean };

function connect({ stored, onChange = () => undefined, overHttp }: Options = {}): ParlevoxClient {
  const { apiId, apiHash } = server.profile;
  const client = new ParlevoxClient(new CallbackSession(stored, onChange), apiId, apiHash, {
    baseLogger: 'error',
    shouldAllowHttpTransport: overHttp,
  });
  // Registered before it connects, so that it's also destroyed when the test fails halfway.
  clients.push(client);
  return client;
}

async function enterCode(client: ParlevoxClient, phoneNumber: string) {
  await client.connect();
  const { apiId, apiHash } = server.profile;
  const settings = new Api.CodeSettings();
  const { phoneCodeHash } = await client.invoke(new Api.auth.SendCode({ phoneNumber, apiId, apiHash, settings }));
  // The code is the end of the phone number: 12025550101 signs in with 50101. The result isn't
  // looked at, because for a new number signUp goes on with the same hash.
  await client.invoke(new Api.auth.SignIn({ phoneNumber, phoneCodeHash, phoneCode: phoneNumber.slice(-5) }));
  return { phoneNumber, phoneCodeHash };
}

/**
 * The default client is made anew for each call, so two sign-ins with one number act as two
 * devices.
 */
async function signIn(phoneNumber: string, client = connect()): Promise<ParlevoxClient> {
  await enterCode(client, phoneNumber);
  return client;
}

async function signUp(phoneNumber: string, client = connect()): Promise<ParlevoxClient> {
  const code = await enterCode(client, phoneNumber);
  await client.invoke(new Api.auth.SignUp({ ...code, firstName: 'New', lastName: '' }));
  return client;
}

async function inputPeer(client: ParlevoxClient, username: string) {
  const { users } = await client.invoke(new Api.contacts.ResolveUsername({ username }));
  const { id, accessHash } = users[0] as Api.User;
  return new Api.InputPeerUser({ userId: id, accessHash: accessHash! });
}

/**
 * Resolves with the first push of the class Api.Updates and ignores those of other classes. The
 * handler stays, but a promise settles only once, so later pushes change nothing.
 */
function nextUpdates(client: ParlevoxClient): Promise<Api.Updates> {
  return new Promise((resolve) => {
    client.addEventHandler((update: unknown) => resolve(update as Api.Updates), {
      build: (update: unknown) => (update instanceof Api.Updates ? update : undefined),
    });
  });
}

test('messages arrive, and a client that was offline gets all of them in order', async () => {
  const [ada, ben] = await Promise.all([signIn(ADA), signIn(BEN)]);
  const toBen = await inputPeer(ada, 'ben_harbor');
  // Taken before the first message, as the point from which Ben catches up later.
  const before = await ben.invoke(new Api.updates.GetState());
  const pushed = nextUpdates(ben);

  const texts = Array.from({ length: 130 }, (_, i) => `Message ${i}`);
  for (const [i, message] of texts.entries()) {
    // Each message needs its own randomId, since the server takes a repeated one for the same
    // message sent again.
    await ada.invoke(new Api.messages.SendMessage({ peer: toBen, message, randomId: BigInt(i + 1) }));
  }

  const { updates, users } = await pushed;
  expect((updates[0] as Api.UpdateNewMessage).message).toMatchObject({ message: 'Message 0', out: false });
  expect(users).toMatchObject([{ firstName: 'Ada' }]);

  const caughtUp: string[] = [];
  let { pts, date } = before;
  for (;;) {
    const difference = await ben.invoke(new Api.updates.GetDifference({ pts, date, qts: 0 }));
    // An answer without messages would leave the loop with nothing to go on from, so it fails with
    // the name of its class.
    if (!('newMessages' in difference)) throw new Error(difference.className);
    caughtUp.push(...difference.newMessages.map((message) => (message as Api.Message).message));
    // Only the last portion has `state`. Earlier ones have `intermediateState`, from which the
    // next request continues.
    if ('state' in difference) break;
    ({ pts, date } = difference.intermediateState);
  }
  expect(caughtUp).toEqual(texts);
});

test('requests and updates use HTTP where sockets are refused', async () => {
  // Keeps what is logged about the refused sockets out of the test output.
  for (const name of ['log', 'error'] as const) vi.spyOn(console, name).mockReturnValue();
  server.control.refuseSockets({ isRefused: true });
  try {
    const ben = await signIn(BEN, connect({ overHttp: true }));
    const pushed = nextUpdates(ben);
    server.control.sendAs({ phone: ADA, to: BEN, text: 'Through the back door' });
    expect((await pushed).updates).toMatchObject([{ message: { message: 'Through the back door' } }]);
  } finally {
    // Later tests share this server and connect by socket, so it must accept them again even if
    // this test fails.
    server.control.refuseSockets({ isRefused: false });
    vi.restoreAllMocks();
  }
});

test.each([
  ['a request over HTTP', 'POST /apiw1', 'Content-Length: 9\r\nExpect: 100-continue'],
  ['a socket that was refused', 'GET /elsewhere', 'Connection: Upgrade\r\nUpgrade: websocket'],
])('the server survives when a client breaks off %s', async (_, start, headers) => {
  // A bare socket can send half a request and then break off, which an HTTP client wouldn't do.
  const socket = openSocket(server.port, '127.0.0.1');
  socket.write(`${start} HTTP/1.1\r\nHost: here\r\n${headers}\r\n\r\n`);
  await new Promise((resolve) => {
    // The first bytes of an answer trigger a reset. In the first case that is the "100 Continue",
    // while the server still waits for the nine bytes of the body.
    socket.once('close', resolve).once('data', () => socket.resetAndDestroy());
  });
  // A new client can only connect if the server is still running.
  await connect().connect();
});

test.each([
  ['an address', '//', undefined],
  ['a body', '/apps/result', 'nonsense'],
])('%s without a meaning is refused, and the server goes on', async (_, path, body) => {
  // fetch refuses a GET request with a body, so the method depends on whether there is one.
  const answer = await fetch(`http://127.0.0.1:${server.port}${path}`, { method: body ? 'POST' : 'GET', body });
  expect(answer.status).toBe(400);
  await connect().connect();
});

test('a message that is sent again after a lost answer appears only once', async () => {
  const ada = await signIn(ADA);
  const peer = new Api.InputPeerSelf();
  // Builds a new request each time, and only the equal randomId marks the second as a repetition.
  const request = () => new Api.messages.SendMessage({ peer, message: 'Once', randomId: 777n });
  const first = await ada.invoke(request());
  const second = await ada.invoke(request());
  // The repetition has to get the first answer again, byte for byte, and not just a similar one.
  expect(second.getBytes()).toEqual(first.getBytes());
  const { messages } = (await ada.invoke(new Api.messages.GetHistory({ peer, limit: 5 }))) as Api.messages.Messages;
  expect(messages.filter((message) => (message as Api.Message).message === 'Once')).toHaveLength(1);
});

test('a scheduled message waits for its time, or until the other person is online', async () => {
  const [ada, ben] = await Promise.all([signIn(ADA), signIn(BEN)]);
  // Ben has to be offline first, or the message that waits for him would have nothing to wait for.
  await ben.invoke(new Api.account.UpdateStatus({ offline: true }));
  const peer = await inputPeer(ada, 'ben_harbor');
  // The three dates differ, so they also serve as distinct random ids.
  const schedule = (message: string, scheduleDate: number) =>
    ada.invoke(new Api.messages.SendMessage({ peer, message, scheduleDate, randomId: BigInt(scheduleDate) }));
  const readWaiting = async () => {
    const { messages } = (await ada.invoke(new Api.messages.GetScheduledHistory({ peer }))) as Api.messages.Messages;
    return messages.map((message) => (message as Api.Message).message);
  };

  const readUnreadCount = async () => {
    const peers = [new Api.InputDialogPeer({ peer })];
    const { dialogs } = await ada.invoke(new Api.messages.GetPeerDialogs({ peers }));
    return (dialogs[0] as Api.Dialog).unreadCount;
  };

  // Measured and not taken as zero, because earlier tests have left messages in the same chat.
  const unreadCount = await readUnreadCount();
  const pushed = nextUpdates(ben);
  const now = Math.floor(Date.now() / 1000);
  // With this date the message waits for Ben to come online, which the last two lines of the test
  // check.
  await schedule('When you are back', 2147483646);
  await schedule('Tomorrow', now + 86400);
  await schedule('Soon', now + 1);
  // Waits for about a second, until the message dated one second ahead is due. The other two must
  // not arrive first.
  expect((await pushed).updates).toMatchObject([{ message: { message: 'Soon', fromScheduled: true } }]);
  expect(await readWaiting()).toEqual(['Tomorrow', 'When you are back']);
  // A scheduled message also counts as unread for its own author.
  expect(await readUnreadCount()).toBe(unreadCount + 1);

  await ben.invoke(new Api.account.UpdateStatus({ offline: false }));
  // Coming online releases only the message that waited for it. The one with a real date stays.
  expect(await readWaiting()).toEqual(['Tomorrow']);
});

test('a user is online as long as one of their devices is in use', async () => {
  // Ben signs in twice, which gives him two devices with a status of their own.
  const [ada, first, second] = [await signIn(ADA), await signIn(BEN), await signIn(BEN)];
  const readStatus = async () => {
    const { users } = await ada.invoke(new Api.contacts.ResolveUsername({ username: 'ben_harbor' }));
    return (users[0] as Api.User).status!.className;
  };
  for (const client of [first, second]) await client.invoke(new Api.account.UpdateStatus({ offline: false }));
  await first.invoke(new Api.account.UpdateStatus({ offline: true }));
  // The second device still counts as in use, so the report of the first one alone must not change
  // the status.
  expect(await readStatus()).toBe('UserStatusOnline');
  await second.invoke(new Api.account.UpdateStatus({ offline: true }));
  expect(await readStatus()).toBe('UserStatusOffline');
});

test("a blocked person sees as little as a stranger, and their typing isn't shown", async () => {
  const [ada, ben] = [await signIn(ADA), await signIn(BEN)];
  const [toBen, toAda] = [await inputPeer(ada, 'ben_harbor'), await inputPeer(ben, 'ada_winter')];
  // Ada is really online, so the vague status that Ben sees below can only come from the block.
  await ada.invoke(new Api.account.UpdateStatus({ offline: false }));

  const pushed = nextUpdates(ben);
  await ada.invoke(new Api.contacts.Block({ id: toBen }));
  const { users } = await pushed;
  expect(users).toMatchObject([{ firstName: 'Ada', photo: undefined, status: { className: 'UserStatusRecently' } }]);

  // Listens before Ben types, so that a typing update that got through would be caught first.
  const heard = nextUpdates(ada);
  await ben.invoke(new Api.messages.SetTyping({ peer: toAda, action: new Api.SendMessageTypingAction() }));
  await ada.invoke(new Api.contacts.Unblock({ id: toBen }));
  await ben.invoke(new Api.messages.SendMessage({ peer: toAda, message: 'Back again', randomId: 77n }));
  // The message comes after the typing and shows that the wait is over. Had the typing come
  // through as Api.Updates, it would stand here in its place.
  expect((await heard).updates).toMatchObject([{ className: 'UpdateNewMessage' }]);
});

/**
 * Used by the request, the answer and the confirmation alike, so that both sides offer the same
 * versions.
 */
const callProtocol = new Api.PhoneCallProtocol({ minLayer: 65, maxLayer: 92, libraryVersions: ['4.0.0'] });
const callKey = { gAHash: new Uint8Array(32), protocol: callProtocol, randomId: 1 };

/**
 * Lists what a device learns about a call when it connects again. Times count in whole seconds, so the server may also
 * tell it about a call that has ended just before.
 */
async function findMissed({ id }: { id: bigint }, client: ParlevoxClient, { pts, date }: Api.updates.State) {
  const difference = await client.invoke(new Api.updates.GetDifference({ pts, date, qts: 0 }));
  // A device that has missed nothing gets an answer without this list.
  const updates = 'otherUpdates' in difference ? difference.otherUpdates : [];
  const calls = updates.flatMap((update) => (update instanceof Api.UpdatePhoneCall ? update.phoneCall : []));
  // Ben and Ada may have had other calls in earlier tests, so only the given one counts.
  return calls.filter((call) => call.id === id).map(({ className }) => className);
}

test('every device of a user rings, even one that connects later, unless it refuses calls', async () => {
  const [ada, ringing, silent] = [await signIn(ADA), await signIn(BEN), await signIn(BEN)];
  const { authorizations } = await ringing.invoke(new Api.account.GetAuthorizations());
  // `silent` signed in last, and the last entry is taken for it. The sign-ins above therefore have
  // to stay in this order.
  const { hash } = authorizations.at(-1)!;
  await ringing.invoke(new Api.account.ChangeAuthorizationSettings({ hash, callRequestsDisabled: true }));
  const heard: ParlevoxClient[] = [];
  // Not awaited, since the promise of the silent device isn't expected to resolve during the test.
  for (const client of [ringing, silent]) void nextUpdates(client).then(() => heard.push(client));

  const { userId, accessHash } = await inputPeer(ada, 'ben_harbor');
  const callee = new Api.InputUser({ userId, accessHash });
  const { phoneCall } = await ada.invoke(new Api.phone.RequestCall({ userId: callee, ...callKey }));
  await expect.poll(() => heard.length).toBe(1);

  // This round trip gives a wrong push to the silent device time to arrive before the next check.
  // Its result is also the starting point for the devices compared below.
  const state = await silent.invoke(new Api.updates.GetState());
  expect(heard).toEqual([ringing]);

  const late = await signIn(BEN);
  expect(await findMissed(phoneCall, silent, state)).toEqual([]);
  // The state was read on another device, but it belongs to the same user, so a device that signed
  // in after the call can start from it.
  expect(await findMissed(phoneCall, late, state)).toEqual(['PhoneCallRequested']);

  // A page that is reloaded before the server's answer doesn't know its call.
  ada.disconnect();
  await ada.connect();
  // The new connection of the caller has ended the call, and Ben's late device learns of that
  // instead of the ringing.
  expect(await findMissed(phoneCall, late, state)).toEqual(['PhoneCallDiscarded']);
});

test('a device whose line breaks while a call is answered learns afterwards how the call went on', async () => {
  const [ada, ben, other] = [await signIn(ADA), await signIn(BEN), await signIn(BEN)];
  // Both states are from before the call and are used for every check, so each device acts as if
  // it had heard nothing since.
  const [adaState, benState] = [
    await ada.invoke(new Api.updates.GetState()),
    await ben.invoke(new Api.updates.GetState()),
  ];
  const { userId, accessHash } = await inputPeer(ada, 'ben_harbor');
  const callee = new Api.InputUser({ userId, accessHash });
  const { phoneCall } = await ada.invoke(new Api.phone.RequestCall({ userId: callee, ...callKey }));
  const peer = new Api.InputPhoneCall(phoneCall as Api.PhoneCallWaiting);
  const findAllMissed = async () => [
    await findMissed(phoneCall, ada, adaState),
    await findMissed(phoneCall, ben, benState),
    await findMissed(phoneCall, other, benState),
  ];
  // Ada made the call and knows of it from her own answer, so only Ben's two devices have
  // something to learn.
  expect(await findAllMissed()).toEqual([[], ['PhoneCallRequested'], ['PhoneCallRequested']]);

  await ben.invoke(new Api.phone.AcceptCall({ peer, gB: new Uint8Array(256), protocol: callProtocol }));
  // The device that answered has nothing to catch up on, and for Ben's other device the call is
  // over.
  expect(await findAllMissed()).toEqual([['PhoneCallAccepted'], [], ['PhoneCallDiscarded']]);

  const gA = new Uint8Array(256);
  await ada.invoke(new Api.phone.ConfirmCall({ peer, gA, keyFingerprint: 1n, protocol: callProtocol }));
  // Now it's Ben's turn to learn of the last step, which Ada took. Each list names only the
  // present stage, not the ones before it.
  expect(await findAllMissed()).toEqual([[], ['PhoneCall'], ['PhoneCallDiscarded']]);
});

test('people who know the number of a new user are told, and get a new contact', async () => {
  const ada = await signIn(ADA);
  const phone = '12025559002';
  const contact = new Api.InputPhoneContact({ clientId: 1n, phone: `+${phone}`, firstName: 'Uncle', lastName: 'Joe' });
  // Ada has to save the number before its owner signs up, or there would be nobody to tell.
  await ada.invoke(new Api.contacts.ImportContacts({ contacts: [contact] }));
  const pushed = nextUpdates(ada);
  await signUp(phone);
  const { updates, users } = await pushed;
  expect(updates).toMatchObject([{ message: { action: { className: 'MessageActionContactSignUp' } } }]);
  // Signing up sets the first name "New", but Ada sees the name from her own contact list.
  expect(users).toContainEqual(expect.objectContaining({ firstName: 'Uncle', contact: true }));
});

test('a new user finds a first message, and only the latest sign-in code', async () => {
  const phone = '12025559009';
  const client = await signUp(phone);
  // Each of these sign-ins requests another code, yet the chat must show just one at the end.
  for (let i = 0; i < 2; i++) await signIn(phone);
  const contacts = (await client.invoke(new Api.contacts.GetContacts({ hash: 0n }))) as Api.contacts.Contacts;
  expect(contacts.users).toMatchObject([{ firstName: 'Echo' }]);

  // An empty query without a filter or a chat finds the messages of all chats.
  const everything = { q: '', filter: new Api.InputMessagesFilterEmpty(), offsetPeer: new Api.InputPeerEmpty() };
  const request = new Api.messages.SearchGlobal({ ...everything, limit: 20 });
  const { messages } = (await client.invoke(request)) as Api.messages.MessagesSlice;
  const texts = messages.map((message) => (message as Api.Message).message);
  // The greeting contains "New", the first name that signUp gives.
  expect(texts).toContainEqual(expect.stringMatching(/^Hi New! I'm Echo/));
  expect(texts.filter((text) => text.includes('sign-in code'))).toHaveLength(1);
});

test('the server writes in the language of the client that asks', async () => {
  const client = await signUp('12025559010');
  const readTitles = async () => {
    const suggestions = await client.invoke(new Api.messages.GetSuggestedDialogFilters());
    return suggestions.map(({ filter }) => (filter as Api.DialogFilter).title);
  };
  expect(await readTitles()).toEqual(['Unread', 'Personal']);
  // The list of countries isn't used. The request matters because its language code tells the
  // server which language this client speaks.
  await client.invoke(new Api.help.GetCountriesList({ langCode: 'pl', hash: 0 }));
  expect(await readTitles()).toEqual(['Nieprzeczytane', 'Osobiste']);
});

test('a page of the history can lie before, around or after its offset', async () => {
  const client = await signUp('12025559001');
  const peer = new Api.InputPeerSelf();
  for (let i = 1; i <= 20; i++) {
    await client.invoke(new Api.messages.SendMessage({ peer, message: String(i), randomId: BigInt(i) }));
  }
  const fetchIds = async (page: {
    limit: number;
    offsetId?: number;
    addOffset?: number;
    minId?: number;
    maxId?: number;
  }) => {
    const { messages } = (await client.invoke(new Api.messages.GetHistory({ peer, ...page }))) as Api.messages.Messages;
    return messages.map(({ id }) => id);
  };
  const newest = (await fetchIds({ limit: 1 }))[0];
  // Turns distances from the newest message into ids: if that is 50, ids(0, 1, 2) gives 50, 49 and
  // 48. This works because the 20 messages have consecutive ids.
  const ids = (...distances: number[]) => distances.map((distance) => newest - distance);

  expect(await fetchIds({ limit: 3 })).toEqual(ids(0, 1, 2));
  // The message at the offset itself is left out, so the page begins at distance 11.
  expect(await fetchIds({ offsetId: newest - 10, limit: 3 })).toEqual(ids(11, 12, 13));
  // A negative addOffset moves the start towards newer messages: from distance 11 by two to 9, so
  // the page now includes the offset itself.
  expect(await fetchIds({ offsetId: newest - 10, addOffset: -2, limit: 4 })).toEqual(ids(9, 10, 11, 12));
  // The page would begin two places beyond the newest message. Those places stay empty and aren't
  // made up for at the other end, so four places give two messages.
  expect(await fetchIds({ offsetId: newest, addOffset: -3, limit: 4 })).toEqual(ids(0, 1));
  // Both limits are exclusive, so the distances 16 and 13 are missing.
  expect(await fetchIds({ minId: newest - 16, maxId: newest - 13, limit: 10 })).toEqual(ids(14, 15));
});

test('an upload can only be used when it is complete, and is downloaded unchanged', async () => {
  const ada = await signIn(ADA);
  // Each value is stored modulo 256, so byte 37 is 259 - 256 = 3. Parts in the wrong order would
  // show in the comparison.
  const part = new Uint8Array(131072).map((_, i) => i * 7);
  const file = new Api.InputFile({ id: 5n, parts: 2, name: 'a.bin', md5Checksum: '' });
  const media = new Api.InputMediaUploadedDocument({ file, mimeType: 'application/octet-stream', attributes: [] });
  const send = () => ada.invoke(new Api.messages.UploadMedia({ peer: new Api.InputPeerSelf(), media }));

  // The second, shorter part goes first, so the server must neither rely on the order of arrival
  // nor take the upload for complete.
  await ada.invoke(new Api.upload.SaveFilePart({ fileId: 5n, filePart: 1, bytes: part.subarray(0, 100) }));
  await expect(send()).rejects.toThrow('FILE_PARTS_INVALID');
  await ada.invoke(new Api.upload.SaveFilePart({ fileId: 5n, filePart: 0, bytes: part }));
  await send();
  // A client that has lost the answer asks for the file again.
  const stored = await ada.downloadMedia(await send(), {});
  // The parts have to be joined by their number, although part 1 arrived before part 0.
  expect(Buffer.concat([part, part.subarray(0, 100)]).equals(stored as Uint8Array)).toBe(true);
});

test('keys, sign-ins and messages survive a crash, and a repeated message appears only once', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'messenger-'));
  const [dataFolder, leftFolder] = ['running', 'left'].map((name) => join(folder, name));
  // start overwrites `server`, so the shared one is kept here until the end of the test.
  const running = server;
  try {
    await start({ dataFolder, world: 'empty' });
    const reports: SessionData[] = [];
    const first = await signUp('12025550177', connect({ onChange: (data) => data && reports.push(data) }));
    const peer = new Api.InputPeerSelf();
    const entities = [new Api.MessageEntityBold({ offset: 0, length: 4 })];
    const request = () => new Api.messages.SendMessage({ peer, message: 'Keep me', entities, randomId: 1n });
    await first.invoke(request());
    // The server may be killed at any moment, and then the next start finds only what is on the disk by now.
    cpSync(dataFolder, leftFolder, { recursive: true, filter: (path) => !path.endsWith('server.pid') });
    // The latest report is what an app would have saved by the time of the crash.
    const stored = reports.at(-1);
    first.destroy();
    // Comes after the copy, so nothing that is written on an orderly stop can get into the copied
    // folder.
    await server.stop();

    // The copy has no lock file. It would name this process, which is still running, and the start
    // would be refused.
    await start({ dataFolder: leftFolder, world: 'empty' });
    // This client doesn't sign in, so it gets through only if the server still knows its key and
    // its account.
    const second = connect({ stored });
    await second.connect();
    // The same randomId as before the crash. A server that had forgotten it would store the
    // message twice.
    await second.invoke(request());
    const { messages } = (await second.invoke(
      new Api.messages.GetHistory({ peer, limit: 5 }),
    )) as Api.messages.Messages;
    expect(messages).toMatchObject([{ message: 'Keep me', entities: [{ className: 'MessageEntityBold' }] }]);
    await server.stop();
  } finally {
    rmSync(folder, { recursive: true });
    // Gives the shared server back to the tests that follow and to afterAll, even after a failure.
    server = running;
    Object.assign(globalThis, { __SERVER_PROFILE__: server.profile });
  }
});

test('an answer that is held back arrives after it is released, later than those to newer requests', async () => {
  const ada = await signIn(ADA);
  const request = 'updates.GetState';
  const order: string[] = [];
  server.control.holdNext({ request });
  const held = ada.invoke(new Api.updates.GetState()).then(() => order.push('held'));
  // Waits until the first request is really held, as otherwise the one below could be held in its
  // place.
  await expect.poll(() => server.control.countHeld({ request })).toBe(1);
  // Asks for the same thing, but goes through because holdNext has already caught its one answer.
  await ada.invoke(new Api.updates.GetState());
  order.push('later');
  server.control.releaseAnswers({ request });
  await held;
  expect(order).toEqual(['later', 'held']);
});

test('an unknown request is refused with an error that names it', async () => {
  // Stays signed out, since the refusal doesn't depend on an account.
  const client = connect();
  await client.connect();
  await expect(client.invoke(new Api.DestroyAuthKey())).rejects.toThrow('METHOD_UNKNOWN_DestroyAuthKey');
});

// The second address only begins with "localhost", so the whole host name has to be compared.
// Browsers send "null" for pages without an origin of their own, and the last case stands for
// programs that send no origin at all.
test.each([
  ['https://evil.example', 403],
  ['http://localhost.evil.example', 403],
  ['null', 403],
  ['http://localhost:1234', 200],
  ['file://', 200],
  [undefined, 200],
])('a page from %s that writes to the server is answered with %i', async (origin, status) => {
  const headers = origin ? { Origin: origin } : undefined;
  const answer = await fetch(`http://127.0.0.1:${server.port}/apiw1`, { method: 'POST', headers });
  expect(answer.status).toBe(status);

  // Sockets need a check of their own, because browsers don't apply the same-origin rule to them.
  const socket = new WebSocket(`ws://127.0.0.1:${server.port}/apiws`, 'binary', { headers });
  // ws reports a refused upgrade as an error, so one of the two events settles the promise.
  const isOpen = await new Promise((resolve) => {
    socket.on('open', () => resolve(true)).on('error', () => resolve(false));
  });
  // Closes the socket before the check, so that it isn't left open when the check fails.
  socket.terminate();
  expect(isOpen).toBe(status === 200);
});
