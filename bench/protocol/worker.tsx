/*
 * Measures the client from inside a worker, beside two baselines: the bare ciphers and a bare
 * socket that carries the same number of bytes. Each message names an entry of `functions` and its
 * arguments, and the listener at the end posts back either a result or an error. `connect` has to
 * be called before `signIn`, `countRequests`, `download` and `upload`, because it fills the
 * `client` they share; `runCiphers` and `transferPlainly` work without it. Answers carry no id, so
 * a sender that has several calls under way can't tell them apart.
 */
import { Api, CallbackSession, getServerProfile, ParlevoxClient, setMaxBufferSize } from '../../src/api/kordex';
import { createPlainEngine } from '../../src/api/kordex/crypto/cipherEngine';
import { LAYOUT } from '../../src/api/kordex/crypto/cipherModule.generated';
import { CtrCipher } from '../../src/api/kordex/crypto/ctr';
import { sha256 } from '../../src/api/kordex/crypto/hashes';
import { IgeCipher } from '../../src/api/kordex/crypto/ige';
import type { SessionData } from '../../src/shared/types';

type Direction = 'down' | 'up';

const PART_BYTES = 128 * 1024;
const REQUESTS_AT_ONCE = 20;

/**
 * The clock of a worker starts at its creation, and imports are evaluated before this line, so
 * this is the time that loading the code took.
 */
const loadedAfterMs = performance.now();
const peer = new Api.InputPeerSelf();

let client: ParlevoxClient;

/** Connects, and returns the milliseconds since the page has created this worker. */
async function connect(stored?: SessionData): Promise<number> {
  const { apiId, apiHash } = getServerProfile();
  const begin = performance.now();
  client = new ParlevoxClient(new CallbackSession(stored, () => undefined), apiId, apiHash, { baseLogger: 'error' });
  await client.connect();
  // Leaves out the idle time between loading and this call: loaded after 120 ms, called at 500 and
  // connected at 580 gives 120 + 80 = 200.
  return loadedAfterMs + performance.now() - begin;
}

async function signIn(phoneNumber: string): Promise<SessionData> {
  const refuse = () => Promise.reject(new Error('Nobody should be asked.'));
  await client.start({
    phoneNumber,
    // The login code is expected to be the last five digits of the number: one that ends in 50101
    // gets the code 50101.
    phoneCode: async () => phoneNumber.slice(-5),
    password: refuse,
    firstAndLastNames: refuse,
    qrCode: refuse,
    onError(error) {
      throw error;
    },
  });
  return client.session.getSessionData();
}

/** Counts how many small requests are answered in a second. */
async function countRequests(): Promise<number> {
  let count = 0;
  const end = performance.now() + 1000;
  const ask = async () => {
    // Each of the 20 loops waits for its answer before it asks again, so at most 20 requests are
    // under way. The clock is only checked before a request, so up to 20 answers that arrive after
    // the end still count.
    for (; performance.now() < end; count++) await client.invoke(new Api.updates.GetState());
  };
  await Promise.all(Array.from({ length: REQUESTS_AT_ONCE }, ask));
  return count;
}

async function time(run: () => Promise<unknown>): Promise<number> {
  const begin = performance.now();
  await run();
  return performance.now() - begin;
}

/** Downloads the file of the last message. */
async function download(maxBufferSize = Number.POSITIVE_INFINITY): Promise<number> {
  // Set on each call, even to the default, so that a limit from an earlier download doesn't carry
  // over.
  setMaxBufferSize(maxBufferSize);
  const history = await client.invoke(new Api.messages.GetHistory({ peer, limit: 1 }));
  const [message] = (history as Api.messages.Messages).messages;
  return time(() => client.downloadMedia(message));
}

function upload(size: number): Promise<number> {
  const file = new File([new Uint8Array(size)], 'file');
  return time(() => client.uploadFile({ file }));
}

/** Runs the work that every transfer needs: each part is encrypted twice and hashed. */
function runCiphers(direction: Direction, size: number, kind: keyof typeof chains): Promise<number> {
  // The chain is built before the clock starts, so setting up the keys isn't measured.
  const { runCounter, decrypt, encrypt } = chains[kind]();
  const runIge = direction === 'down' ? decrypt : encrypt;
  const part = new Uint8Array(PART_BYTES);
  return time(async () => {
    // Works in whole parts: a size of 200,000 bytes takes two rounds, which is 262,144 bytes.
    for (let done = 0; done < size; done += PART_BYTES) {
      await runCounter(part);
      runIge(part);
      await sha256(part);
    }
  });
}

/** The ciphers of a transfer. They change the part itself where they can. */
type Chain = {
  runCounter(part: Uint8Array<ArrayBuffer>): unknown;
  decrypt(part: Uint8Array<ArrayBuffer>): void;
  encrypt(part: Uint8Array<ArrayBuffer>): void;
};

const chains = {
  ours(): Chain {
    const counter = new CtrCipher(new Uint8Array(32), new Uint8Array(16));
    const ige = new IgeCipher(new Uint8Array(32), new Uint8Array(32));
    return {
      runCounter: (part) => counter.encryptLong(part),
      decrypt: (part) => ige.decryptInto(part, part),
      encrypt: (part) => ige.encryptInto(part, part),
    };
  },

  /** The block cipher of an established library, used in the plainest way. */
  library(): Chain {
    const { memory, applyCounter, decryptIge, encryptIge } = createPlainEngine();
    const room = new Uint8Array(memory, LAYOUT.DATA, LAYOUT.DATA_BYTES);
    // Copies a part piece by piece into the engine's memory, runs the cipher there and copies the
    // result back. The length of a part has to be a multiple of the room's, because `part.set`
    // throws a RangeError if the room is longer than what is left.
    const over = (run: (length: number) => void) => (part: Uint8Array) => {
      for (let start = 0; start < part.length; start += room.length) {
        room.set(part.subarray(start, start + room.length));
        run(room.length);
        part.set(room, start);
      }
    };
    return { runCounter: over(applyCounter), decrypt: over(decryptIge), encrypt: over(encryptIge) };
  },
};

/** Sends the same number of bytes over a socket without any protocol. */
async function transferPlainly(direction: Direction, size: number, port: number): Promise<number> {
  const socket = new WebSocket(`ws://127.0.0.1:${port}`);
  socket.binaryType = 'arraybuffer';
  await new Promise((resolve) => {
    socket.onopen = resolve;
  });
  return time(
    () =>
      new Promise<void>((resolve) => {
        let received = 0;
        socket.onmessage = ({ data }) => {
          // Binary pieces count with their length. The text "all", which the server sends once an
          // upload has arrived, has no `byteLength`, so it counts as the full size and ends the
          // wait at once.
          received += data.byteLength ?? size;
          if (received >= size) resolve();
        };
        // Has to go out before the parts, because the server takes from it how many bytes to
        // expect.
        socket.send(JSON.stringify({ direction, size }));
        if (direction === 'down') return;
        for (let sent = 0; sent < size; sent += PART_BYTES) socket.send(new Uint8Array(PART_BYTES));
      }),
  );
}

/**
 * The keys are the names that messages use, so renaming a function here also changes what senders
 * have to ask for.
 */
const functions = { connect, signIn, countRequests, download, upload, runCiphers, transferPlainly };

addEventListener('message', async ({ data }: MessageEvent<{ name: keyof typeof functions; args: unknown[] }>) => {
  const run = functions[data.name] as (...args: unknown[]) => Promise<unknown>;
  try {
    postMessage({ result: await run(...data.args) });
  } catch (error) {
    // Sent as text, since a thrown value may hold something that `postMessage` can't clone.
    postMessage({ error: String(error) });
  }
});
