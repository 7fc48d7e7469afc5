/*
 * Checks downloads and uploads of files through a client whose senders are answered by a plain
 * function. `makeClient` gives a test that client, the list of requests its senders got, a
 * simulated clock and a count of occupied slots. Tests with waits or silent connections start the
 * transfer, let simulated time run until a result or an error turns up, and then look at it;
 * simpler ones just await the result. The checks cover the cutting into parts, the repeats after
 * failures, the use of slots and memory, and the release of slots after a failure.
 */
import { expect, test, vi } from 'vitest';
import { SeededRandom, SimulatedTime } from '../../../../test/simulation/simulatedTime';
import { FloodWaitError } from '../errors';
import { type DownloadFile, pause, realSurroundings } from '../surroundings';
import { Api, type TlRequest } from '../tl';
import { setMaxBufferSize } from './downloadBuffer';
import { type DownloadedData, downloadFile } from './downloadFile';
import type { ProgressCallback, TransferClient, TransferSender } from './transfer';
import { TransferPools } from './transferSlotPool';
import { uploadFile } from './uploadFile';

const MIB = 1024 * 1024;
const LOCATION = new Api.InputDocumentFileLocation({
  id: 1n,
  accessHash: 1n,
  fileReference: new Uint8Array(),
  thumbSize: '',
});

type Answer = (request: TlRequest, senderIndex: number) => unknown;

/** A client whose senders get their answers from a function. `sent` records the requests. */
function makeClient(answer: Answer, { isPremium = false } = {}) {
  const time = new SimulatedTime();
  const sent: { request: TlRequest; senderIndex: number }[] = [];
  // Only the identity of this object counts. Each sender remembers the one it was made with, so
  // replacing it makes all earlier senders report a lost connection.
  let openLine = {};
  const client: TransferClient = {
    surroundings: { ...realSurroundings, ...time, randomBytes: new SeededRandom(1).bytes },
    transferPools: new TransferPools(),
    isPremium,
    mainDcId: 2,
    async getSender(_dcId, senderIndex = 0): Promise<TransferSender> {
      const line = openLine;
      return {
        isConnected: () => line === openLine,
        async send<Result>(request: TlRequest<Result>) {
          sent.push({ request, senderIndex });
          return (await answer(request, senderIndex)) as Result;
        },
      };
    },
    releaseExportedSender: vi.fn(),
    cleanupExportedSenders: vi.fn(() => {
      openLine = {};
    }),
    logTransfer: () => undefined,
  };
  const countBusySlots = () =>
    [...client.transferPools.downloads, ...client.transferPools.uploads].reduce(
      (sum, pool) => sum + pool.activeWorkers,
      0,
    );
  return { client, sent, time, countBusySlots };
}

const serveFile =
  (size: number): Answer =>
  (request) => {
    const { offset, limit } = request as Api.upload.GetFile;
    const start = Number(offset);
    // At offset 131,072 of 150,000 bytes, 18,928 are left for a limit of 65,536. Beyond the end
    // the length is 0.
    const length = Math.max(0, Math.min(limit, size - start));
    // The byte at each offset is the offset modulo 251. The usual part sizes aren't multiples of
    // 251, so a misplaced part shows: one moved by 65,536 bytes is off by 25.
    return new Api.upload.File({ bytes: Uint8Array.from({ length }, (_, i) => (start + i) % 251) });
  };

const describePart = ({ request }: { request: TlRequest }) => {
  const { offset, limit, precise = false } = request as Api.upload.GetFile;
  return [Number(offset), limit, precise];
};

test('a range is cut at every boundary of the server and comes back whole', async () => {
  const { client, sent } = makeClient(serveFile(3_000_000));
  const data = (await downloadFile(client, LOCATION, {
    dcId: 4,
    fileSize: 3_000_000,
    start: 1_000_000,
    end: 2_500_000,
  })) as Uint8Array;

  // The first part only reaches to the boundary at 1,048,576, which is 48,576 bytes on, and it
  // goes out as `precise`. Twelve parts of 131,072 bytes follow. The last runs past the end of the
  // range, so its surplus is cut off. `end` is inclusive, which gives 2,500,000 - 1,000,000 + 1
  // bytes.
  const parts = sent.map(describePart);
  expect(parts).toHaveLength(13);
  expect(parts.slice(0, 2)).toEqual([
    [1_000_000, 48_576, true],
    [1_048_576, 131_072, false],
  ]);
  expect(parts.at(-1)).toEqual([2_490_368, 131_072, false]);
  expect(data).toHaveLength(1_500_001);
  expect([data[0], data.at(-1)]).toEqual([1_000_000 % 251, 2_500_000 % 251]);
});

test('without a known size, parts follow one another until a short one', async () => {
  const { client, sent } = makeClient(serveFile(150_000));
  const data = (await downloadFile(client, LOCATION)) as Uint8Array;
  expect(sent.map(describePart).map(([offset]) => offset)).toEqual([0, 65_536, 131_072]);
  expect(data).toHaveLength(150_000);
});

// 10 MiB is exactly `BIG_FILE_SIZE`, so for downloads the limit itself already belongs to the big
// files. For uploads it still belongs to the small ones.
test.each([
  ['just below the limit', 10 * MIB - 1, false, 1],
  ['at the limit', 10 * MIB, false, 3],
  ['at the limit, for a premium user', 10 * MIB, true, 6],
])('a file %s is downloaded over the right number of senders', async (_, fileSize, isPremium, senders) => {
  const { client, sent } = makeClient(serveFile(fileSize), { isPremium });
  await downloadFile(client, LOCATION, { dcId: 4, fileSize });
  expect(new Set(sent.map(({ senderIndex }) => senderIndex)).size).toBe(senders);
});

test.each([
  ['a moment', 2, 'whole'],
  ['good', 100, 'A part of the file came back short'],
])('a part that comes back short for %s leaves no gap in the file', async (_, shortAnswers, outcome) => {
  const serve = serveFile(150_000);
  let shortCount = 0;
  const { client, time } = makeClient((request, senderIndex) => {
    const file = serve(request, senderIndex) as Api.upload.File;
    // `shortCount` only grows for the part at 65,536, because the comparison of the offset comes
    // first. Two short answers stay below the five attempts for a part; a hundred use them up, and
    // the error of the last one comes out.
    const isShort = (request as Api.upload.GetFile).offset === 65_536n && shortCount++ < shortAnswers;
    return isShort ? new Api.upload.File({ bytes: file.bytes.subarray(0, 1000) }) : file;
  });
  let result: unknown;
  downloadFile(client, LOCATION, { dcId: 4, fileSize: 150_000, partSizeKb: 64 }).then(
    (data) => {
      result = (data as Uint8Array).every((byte, offset) => byte === offset % 251) ? 'whole' : 'damaged';
    },
    (error) => {
      result = error.message;
    },
  );
  await time.runUntil(() => Boolean(result), 60_000);
  expect(result).toBe(outcome);
});

test('a file in a flood wait does not delay other files', async () => {
  const { client, time } = makeClient((request, senderIndex) => {
    if ((request as Api.upload.GetFile).location === LOCATION) throw new FloodWaitError({ capture: 30 });
    return serveFile(1000)(request, senderIndex);
  });
  for (let i = 0; i < 20; i++) downloadFile(client, LOCATION, { dcId: 4, fileSize: 1000 }).catch(() => undefined);
  const other = new Api.InputDocumentFileLocation({ ...LOCATION, id: 2n });
  let data: DownloadedData | undefined;
  void downloadFile(client, other, { dcId: 4, fileSize: 1000 }).then((result) => {
    data = result;
  });
  // One second is far less than the 30 of the flood wait. The other file gets through because
  // `sendPart` gives its slot back before it pauses.
  await time.runUntil(() => Boolean(data), 1000);
  expect(data).toHaveLength(1000);
});

test('a file above the memory limit is written part by part and closed before it is given out', async () => {
  const steps: string[] = [];
  const written: DownloadFile = {
    write: (bytes, offset) => steps.push(`${offset}+${bytes.length}`),
    close: () => steps.push('closed'),
    async getFile() {
      steps.push('given');
      return new Blob();
    },
    async remove() {
      steps.push('removed');
    },
  };
  const { client } = makeClient(serveFile(200_000));
  client.surroundings.openDownloadFile = async () => written;
  setMaxBufferSize(100_000);
  try {
    await expect(downloadFile(client, LOCATION, { fileSize: 200_000 })).resolves.toBeInstanceOf(Blob);
  } finally {
    setMaxBufferSize(Number.POSITIVE_INFINITY);
  }
  // Two parts, of 131,072 and 68,928 bytes, make 200,000. The file is closed before it is read,
  // and there is no 'removed' after success.
  expect(steps).toEqual(['0+131072', '131072+68928', 'closed', 'given']);
});

test('a file that does not fit on the disk is deleted', async () => {
  const remove = vi.fn(async () => undefined);
  const write = () => {
    throw new Error('There is no room left');
  };
  const { client } = makeClient(serveFile(200_000));
  client.surroundings.openDownloadFile = async () => ({ write, close: vi.fn(), getFile: vi.fn(), remove });
  setMaxBufferSize(100_000);
  try {
    await expect(downloadFile(client, LOCATION, { fileSize: 200_000 })).rejects.toThrow('There is no room left');
  } finally {
    setMaxBufferSize(Number.POSITIVE_INFINITY);
  }
  expect(remove).toHaveBeenCalledOnce();
});

test('each small picture of unknown size takes one slot', async () => {
  const { client, sent, time } = makeClient(() => new Promise(() => undefined));
  for (let i = 0; i < 10; i++) void downloadFile(client, LOCATION);
  await time.pass(1000);
  // No answer arrives, so each download is still at its first part: with an unknown size, the next
  // request waits for the end of the one before.
  expect(sent).toHaveLength(10);
});

// Data centre 2 is the client's main one, and there the failure looks like a cancellation. At
// another one it is reported as a revoked session.
test.each([
  [2, 'USER_CANCELED'],
  [4, 'SESSION_REVOKED'],
])('a silent part at data centre %i renews its senders four times before it fails', async (dcId, message) => {
  const { client, time, countBusySlots } = makeClient(() => new Promise(() => undefined));
  let failure: Error | undefined;
  downloadFile(client, LOCATION, { dcId, fileSize: 1000 }).catch((error) => {
    failure = error;
  });
  await time.runUntil(() => Boolean(failure), 10 * 60_000);
  expect(failure?.message).toBe(message);
  expect(client.cleanupExportedSenders).toHaveBeenCalledTimes(4);
  expect(countBusySlots()).toBe(0);
});

test('a download continues where it was after its connections have silently failed', async () => {
  const serve = serveFile(20 * MIB);
  // Requests are noted before they are answered, so the 51st and later ones get no answer until
  // the senders have been renewed once.
  const { client, sent, time } = makeClient((request, senderIndex) =>
    sent.length > 50 && !vi.mocked(client.cleanupExportedSenders).mock.calls.length
      ? new Promise(() => undefined)
      : serve(request, senderIndex),
  );
  let data: DownloadedData | undefined;
  const download = downloadFile(client, LOCATION, { dcId: 2, fileSize: 20 * MIB }).then((result) => {
    data = result;
  });
  await time.runUntil(() => Boolean(data), 10 * 60_000);
  await download;
  expect(data).toHaveLength(20 * MIB);
  expect(client.cleanupExportedSenders).toHaveBeenCalledOnce();
  // 20 MiB make 160 parts of 128 KiB. Up to 30 more may be repeats, one for each slot of three
  // senders with ten slots.
  expect(sent.length).toBeLessThanOrEqual(160 + 30);
});

test('a slow line, which all parts share, does not end a download', async () => {
  let isLineFreeAt = 0;
  const { client, time } = makeClient(async (request) => {
    const { limit } = request as Api.upload.GetFile;
    // Parts queue for one line at 50 bytes per millisecond: 131,072 bytes take about 2.6 seconds,
    // and each part also waits for those before it. All 10 MiB need some 210 seconds, while
    // finished parts keep showing that the line is alive.
    isLineFreeAt = Math.max(isLineFreeAt, time.now()) + limit / 50;
    await pause(time, isLineFreeAt - time.now());
    return new Api.upload.File({ bytes: new Uint8Array(limit) });
  });
  let data: DownloadedData | undefined;
  const download = downloadFile(client, LOCATION, { dcId: 4, fileSize: 10 * MIB }).then((result) => {
    data = result;
  });
  await time.runUntil(() => Boolean(data), 10 * 60_000);
  await download;
  expect(data).toHaveLength(10 * MIB);
});

test.each([
  [10 * MIB, 80, Api.upload.SaveFilePart, Api.InputFile],
  [10 * MIB + 1, 81, Api.upload.SaveBigFilePart, Api.InputFileBig],
])('a file of %i bytes goes up in %i parts', async (size, parts, Part, Result) => {
  const { client, sent } = makeClient(() => true);
  const result = await uploadFile(client, { file: new File([new Uint8Array(size)], 'name') });
  expect(result).toBeInstanceOf(Result);
  expect(result).toMatchObject({ parts, name: 'name' });
  expect(sent).toHaveLength(parts);
  expect(sent.every(({ request }) => request instanceof Part)).toBe(true);
  const bytes = sent.reduce((sum, { request }) => sum + (request as Api.upload.SaveFilePart).bytes.length, 0);
  expect(bytes).toBe(size);
});

test('only as much of a large file is in memory as keeps the connection busy', async () => {
  let bytesInMemory = 0;
  const file = {
    name: 'film',
    size: 1024 * MIB,
    slice: (start: number, end: number) => ({
      async arrayBuffer() {
        // Counts bytes when a slice is read, not when it is cut. As no part is ever answered, none
        // is finished, and the sum is what the upload holds at once.
        bytesInMemory += end - start;
        return new ArrayBuffer(end - start);
      },
    }),
  };
  const { client, time } = makeClient(() => new Promise(() => undefined));
  void uploadFile(client, { file });
  await time.pass(1000);
  expect(bytesInMemory).toBeGreaterThan(MIB);
  expect(bytesInMemory).toBeLessThan(10 * MIB);
});

test('an upload that is cancelled before its first part fails instead of naming a missing file', async () => {
  const { client, sent, countBusySlots } = makeClient(() => true);
  const onProgress: ProgressCallback = () => undefined;
  // Set before the start, so the cancellation is found by the first check and not by a later
  // timer.
  onProgress.isCanceled = true;
  const upload = uploadFile(client, { file: new File(['text'], 'name'), onProgress });
  await expect(upload).rejects.toThrow('USER_CANCELED');
  expect([sent.length, countBusySlots()]).toEqual([0, 0]);
});

test('a refused part ends an upload, but flood waits and errors of the server only delay it', async () => {
  // Handed out to the first three requests in turn: the first two failures are waited out, the
  // third ends the upload.
  const refusals = [new FloodWaitError({ capture: 5 }), new Error('RPC_CALL_FAIL'), new Error('FILE_PARTS_INVALID')];
  const { client, sent, time, countBusySlots } = makeClient(() => {
    const refusal = refusals.shift();
    if (refusal) throw refusal;
    return new Promise((resolve) => client.surroundings.setTimer(() => resolve(true), 10_000));
  });
  let failure: Error | undefined;
  uploadFile(client, { file: new File([new Uint8Array(9 * MIB)], 'name') }).catch((error) => {
    failure = error;
  });
  // Parts already sent are answered after 10 seconds, so their slots may come back only after the
  // upload has failed.
  await time.runUntil(() => Boolean(failure) && !countBusySlots(), 60_000);
  expect(failure?.message).toBe('FILE_PARTS_INVALID');
  // 9 MiB make 72 parts of 128 KiB, so fewer than 40 requests show that the rest was not sent.
  expect(sent.length).toBeLessThan(40);
  expect(countBusySlots()).toBe(0);
});
