import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';

import { Logger } from '../logger';
import { realSurroundings, type SocketListener, type Surroundings } from '../surroundings';
import { ConnectionTCPAbridged, ConnectionTCPObfuscated, HttpConnection } from './connection';
import { AbridgedPacketCodec } from './packetCodec';

const toHex = (bytes: Uint8Array) => Buffer.from(bytes).toString('hex');
const fromHex = (hex: string) => new Uint8Array(Buffer.from(hex, 'hex'));

const CLOSED = { code: 1006, reason: 'gone', wasClean: false };

/** Has one socket at a time. The test plays the server. */
class FakeNetwork {
  readonly urls: string[] = [];

  readonly sent: Uint8Array[] = [];

  readonly post = vi.fn<Surroundings['post']>(async () => ({ status: 200, body: new Uint8Array() }));

  listener!: SocketListener;

  goOffline = () => {};

  readonly surroundings: Surroundings = {
    ...realSurroundings,
    randomBytes: (count) => Uint8Array.from({ length: count }, (_, i) => i + 1),
    openSocket: (url, listener) => {
      this.urls.push(url);
      this.listener = listener;
      return { send: (bytes) => this.sent.push(bytes), close: () => undefined };
    },
    post: (...args) => this.post(...args),
    onOffline: (run) => {
      this.goOffline = run;
      return () => undefined;
    },
    onOnline: () => () => undefined,
  };

  readonly target = ['dc.example', 80, 2, new Logger(), false, true, this.surroundings] as const;
}

let network: FakeNetwork;

beforeEach(() => {
  Logger.setLevel('error');
  vi.spyOn(console, 'error').mockReturnValue();
  network = new FakeNetwork();
});

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

async function open(connection: ConnectionTCPAbridged | ConnectionTCPObfuscated) {
  const opened = connection.connect();
  network.listener.onOpen();
  await opened;
  return connection;
}

test('packets are obfuscated, and the last one can be read after the socket has closed', async () => {
  const connection = await open(new ConnectionTCPObfuscated(...network.target));
  expect(network.urls).toEqual(['ws://dc.example:80/apiws_premium']);
  expect(String(connection)).toBe('dc.example:80/TCPObfuscated');
  expect(toHex(network.sent[0].subarray(0, 56))).toBe(toHex(Uint8Array.from({ length: 56 }, (_, i) => i + 1)));
  expect(toHex(network.sent[0].subarray(56))).toBe('32bc9585cec54e3a');
  await connection.send(fromHex('01020304'));
  expect(toHex(network.sent[1])).toBe('dc014f2999');

  network.listener.onMessage(fromHex('f9e1'));
  network.listener.onMessage(fromHex('e68515'));
  network.listener.onClose(CLOSED);
  expect(toHex(await connection.recv())).toBe('6cfeffff');
  await expect(connection.recv()).rejects.toThrow('Not connected');
  await expect(connection.send(new Uint8Array(4))).rejects.toThrow('Not connected');
});

test('packets are told apart, however their bytes arrive', async () => {
  const codec = new AbridgedPacketCodec();
  const packets = [126, 127, 300, 1].map((words) => new Uint8Array(words * 4).fill(words));
  expect([...codec.encodePacket(packets[0]).subarray(0, 2)]).toEqual([126, 126]);
  expect([...codec.encodePacket(packets[1]).subarray(0, 5)]).toEqual([127, 127, 0, 0, 127]);

  const connection = await open(new ConnectionTCPAbridged(...network.target));
  expect(toHex(network.sent[0])).toBe('ef');
  const stream = Buffer.concat(packets.map((packet) => codec.encodePacket(packet)));
  for (let start = 0; start < stream.length; start += 7) {
    network.listener.onMessage(new Uint8Array(stream.subarray(start, start + 7)));
  }
  for (const packet of packets) expect(await connection.recv()).toEqual(packet);
});

test('a wait for a packet ends when the device goes offline', async () => {
  const connection = await open(new ConnectionTCPAbridged(...network.target));
  const waiting = connection.recv();
  network.goOffline();
  await expect(waiting).rejects.toThrow('Not connected');
  expect(connection.isConnected()).toBe(false);
});

test('a packet larger than servers send is not waited for', async () => {
  const connection = await open(new ConnectionTCPAbridged(...network.target));
  network.listener.onMessage(Uint8Array.of(0x7f, 0xff, 0xff, 0xff));
  await expect(connection.recv()).rejects.toThrow('Not connected');
});

test('each connect that times out gives the next one more time', async () => {
  vi.useFakeTimers();
  const connection = new ConnectionTCPAbridged(...network.target);
  for (const timeout of [3000, 6000, 12000, 24000, 30000, 30000]) {
    const failed = expect(connection.connect()).rejects.toThrow('WebSocket connection timeout');
    const start = Date.now();
    await vi.advanceTimersToNextTimerAsync();
    await failed;
    expect(Date.now() - start).toBe(timeout);
  }
});

describe('over HTTP', () => {
  test('answers are read in the order in which they came', async () => {
    const connection = new HttpConnection(...network.target);
    await connection.connect();
    expect(network.post.mock.lastCall![0]).toBe('http://dc.example:80/apiw1_premium');
    network.post.mockImplementation(async (_, body) => ({ status: 200, body: new Uint8Array(body) }));
    const waiting = connection.recv();
    for (const value of [1, 2, 3]) await connection.send(Uint8Array.of(value));
    expect([await waiting, await connection.recv(), await connection.recv()]).toEqual([
      Uint8Array.of(1),
      Uint8Array.of(2),
      Uint8Array.of(3),
    ]);
  });

  test('a refusal closes the connection and ends all waits; the connection can be opened again', async () => {
    const connection = new HttpConnection(...network.target);
    await connection.connect();
    const waiting = expect(connection.recv()).rejects.toThrow('HttpStream was closed');
    network.post.mockResolvedValueOnce({ status: 404, body: new Uint8Array(4) });
    await expect(connection.send(Uint8Array.of(1))).rejects.toThrow('HttpStream was closed');
    await waiting;
    expect(connection.isConnected()).toBe(false);
    await connection.connect();
    expect(connection.isConnected()).toBe(true);
  });

  test('a slow answer has time as long as pieces of it arrive, a silent server times out', async () => {
    vi.useFakeTimers();
    let answer!: ReadableStreamDefaultController<Uint8Array>;
    vi.stubGlobal('fetch', async (_url: string, { signal }: { signal: AbortSignal }) => {
      const start = (controller: typeof answer) => {
        answer = controller;
        signal.addEventListener('abort', () => controller.error(signal.reason));
      };
      return new Response(new ReadableStream({ start }));
    });
    const post = () => realSurroundings.post('', new Uint8Array(), 10_000);

    const slow = post();
    for (const value of [1, 2, 3]) {
      await vi.advanceTimersByTimeAsync(9000);
      answer.enqueue(Uint8Array.of(value));
    }
    answer.close();
    await expect(slow).resolves.toEqual({ status: 200, body: Uint8Array.of(1, 2, 3) });

    const silent = expect(post()).rejects.toThrow('The server is silent');
    await vi.advanceTimersByTimeAsync(10_000);
    await silent;
  });
});
