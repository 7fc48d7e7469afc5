/*
 * Drives the messenger client in a real web worker against a test server, whose behaviour the
 * tests steer through play. signIn starts a fresh worker, which is stopped after the test, while
 * the server lives on for the whole file. The tests cover the ways to sign in, a connection cut
 * before an answer, HTTP in place of sockets and a download into a file.
 */
import { afterEach, expect, test } from 'vitest';
import type { ClientWorkerMethods } from '../../../test/clientWorker';
import { startMessenger } from '../../../test/messenger';
import { connectWorker } from '../../workers/connectWorker';

const ADA = '12025550101';
const BEN = '12025550102';
const CLARA = '12025550103';
const DEV = '12025550104';

const { profile, play } = await startMessenger();

let worker: Worker | undefined;
afterEach(() => worker?.terminate());

type Account = Parameters<ClientWorkerMethods['signIn']>[1];

async function signIn(account: Account, onCodeShown = () => {}) {
  worker = new Worker(new URL('../../../test/clientWorker.ts', import.meta.url), { type: 'module' });
  const client = connectWorker<ClientWorkerMethods>(worker);
  const user = await client.request({ name: 'signIn', args: [profile, account, onCodeShown] });
  return { client, user };
}

test.each([
  ['a phone code', { phone: ADA }, { firstName: 'Ada', dcId: 2 }],
  ['a phone code and a password', { phone: CLARA, password: 'lantern' }, { firstName: 'Clara', dcId: 2 }],
  ['a phone code, at another data centre', { phone: DEV }, { firstName: 'Dev', dcId: 4 }],
])('signs in with %s', async (_, account, expected) => {
  expect((await signIn(account)).user).toEqual(expected);
});

test('signs in with a code that a phone scans, and follows the account to its data centre', async () => {
  // The callback plays the phone: once the code is shown, Dev accepts it there.
  const { user } = await signIn({}, () => void play('acceptLoginToken', { phone: DEV }));
  expect(user).toEqual({ firstName: 'Dev', dcId: 4 });
});

test('a message whose answer is cut off runs once more, and those answered before do not', async () => {
  const { client } = await signIn({ phone: ADA });
  await client.request({ name: 'write', args: ['answered'] });
  // Has to be set before the message is written, so that this message is the one left unanswered.
  await play('ignoreNext', { request: 'messages.SendMessage' });
  const unanswered = client.request({ name: 'write', args: ['cut off'] });
  await client.request({ name: 'readLast', args: [1] });
  const runs = await play('countRuns', { request: 'messages.SendMessage' });
  await play('cutConnections');
  await unanswered;
  expect(await client.request({ name: 'readLast', args: [3] })).toEqual(['cut off', 'answered', expect.anything()]);
  // Just one run more: a repeat of the message answered earlier would make it two.
  expect(await play('countRuns', { request: 'messages.SendMessage' })).toBe(runs + 1);
});

test('where sockets are refused, requests and updates travel over HTTP', async () => {
  await play('refuseSockets', { isRefused: true });
  try {
    const { client } = await signIn({ phone: BEN, isHttpAllowed: true });
    // The wait begins before the message is sent, so the update can't arrive unnoticed.
    const text = client.request({ name: 'waitForText', args: [] });
    await play('sendAs', { phone: ADA, to: BEN, text: 'Through the back door' });
    expect(await text).toBe('Through the back door');
  } finally {
    // The server is shared, so sockets must work again even if the test fails.
    await play('refuseSockets', { isRefused: false });
  }
});

test('a download larger than the memory may hold arrives whole in a file', async () => {
  const size = 11_000_000;
  const { client } = await signIn({ phone: BEN });
  await play('offerFile', { phone: BEN, size });
  const file = (await client.request({ name: 'downloadLast', args: [1_000_000] })) as File;
  expect(file.size).toBe(size);
  // The 11,000,000 bytes span 11 pieces of 2 ** 20 bytes, the last beginning at 10,485,760. Each
  // piece starts with its own number, so reading 0 to 10 shows that the pieces are in place.
  const marks = Array.from({ length: 11 }, (_, i) => file.slice(i * 2 ** 20, i * 2 ** 20 + 4).arrayBuffer());
  const numbers = (await Promise.all(marks)).map((bytes) => new DataView(bytes).getUint32(0, true));
  expect(numbers).toEqual([...numbers.keys()]);
});
