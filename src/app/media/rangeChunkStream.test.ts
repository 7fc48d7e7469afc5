/*
 * Reads whole streams against a fake server and compares the requested byte ranges and chunk
 * lengths. The maps of `rangeChunkStream` outlive each test, so every test uses URLs of its own.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { rangeChunkStream } from './rangeChunkStream';

vi.mock('../callApi', () => import('../../../test/actions'));

function serveFile(size: number, isSizeTold = true) {
  answerCalls({
    // `end` is inclusive. With 300,000 bytes, a request for 262,144 to 524,287 would get 37,856,
    // and one past the end gets an empty buffer.
    downloadMedia: async ({ start = 0, end = 0 }) => ({
      dataBlob: '',
      arrayBuffer: new ArrayBuffer(Math.max(0, Math.min(end + 1, size) - start)),
      fullSize: isSizeTold ? size : undefined,
    }),
  });
}

const getRanges = () => getCalls('downloadMedia').map(([{ start, end }]) => [start, end]);

async function readAll(url: string) {
  const lengths: number[] = [];
  for await (const { byteLength } of rangeChunkStream(url)) lengths.push(byteLength);
  return lengths;
}

beforeEach(() => answerCalls());

test.each([
  ['one chunk without its last byte', 262_143, [[0, 262_142]]],
  ['one chunk', 262_144, [[0, 262_143]]],
  [
    'one chunk and a byte',
    262_145,
    [
      [0, 262_143],
      [262_144, 262_144],
    ],
  ],
])('%s of a file with a known size is requested exactly', async (_name, size, ranges) => {
  serveFile(size);
  expect((await readAll(`${size}?fileSize=${size}`)).reduce((sum, length) => sum + length)).toBe(size);
  expect(getRanges()).toEqual(ranges);
});

test('a stream ends at the size in its first chunk, or at an empty chunk', async () => {
  serveFile(300_000);
  expect(await readAll('told')).toEqual([262_144, 37_856]);
  // Without a told size, 524,288 bytes take a third request, whose empty answer ends the stream.
  serveFile(524_288, false);
  expect(await readAll('untold')).toEqual([262_144, 262_144]);
  answerCalls({ downloadMedia: () => Promise.reject(new Error('offline')) });
  expect(await readAll('lost')).toEqual([]);
});

test('two readers share their requests, and a later one needs no new ones', async () => {
  serveFile(300_000);
  await Promise.all([readAll('shared'), readAll('shared')]);
  await readAll('shared');
  // The file has two chunks. The parallel readers share pending requests, and the last reader
  // finds both chunks in memory.
  expect(getRanges()).toHaveLength(2);
});

test('only the latest files stay in memory', async () => {
  const size = 5_242_880;
  serveFile(size);
  // Each file fills 20 chunks, so 11 files make 220. The limit of 200 drops the 20 chunks of
  // `watched 0`.
  for (let i = 0; i < 11; i++) await readAll(`watched ${i}`);
  answerCalls();
  serveFile(size);
  await readAll('watched 10');
  expect(getRanges()).toEqual([]);
  await readAll('watched 0');
  expect(getRanges()).toHaveLength(20);
});
