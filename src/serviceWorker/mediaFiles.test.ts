/*
 * Checks how media players and downloads get their files, by calling the answering functions with
 * a fake cache and a fake loader of parts. `kept` holds what the cache stores and is emptied
 * before each test. `serve` cuts parts out of a file from `makeFile` and counts the requests,
 * which shows what came from the cache instead. Downloads first need `nameDownload`, since
 * `answerDownload` refuses a URL without a stored name.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import * as cacheApi from '../shared/cacheStorage';
import { MEDIA_PROGRESSIVE_CACHE_NAME } from '../shared/constants';
import { answerDownload, answerRange, getMediaKind, type LoadPart } from './mediaFiles';

const SCOPE = 'https://app.example/a/';
const SONG = `${SCOPE}progressive/msg1-2:3`;
const MB = 1024 ** 2;
const kept = new Map<string, Response>();

/** Makes a file in which the value of each byte is the number of its MB. */
function makeFile(size: number) {
  const file = new Uint8Array(size);
  // Counting from 1 tells the first MB from bytes that were never filled. `fill` stops at the end
  // of the file, so with 10 MB + 5 bytes the last five are 11.
  for (let start = 0; start < size; start += MB) file.fill(start / MB + 1, start, start + MB);
  return file;
}

/** Serves parts of a file. The last part is shorter than requested. */
function serve(file: Uint8Array) {
  // `end` is inclusive, hence the + 1. `slice` copies, so `buffer` holds just this part; that of a
  // `subarray` would be the whole file.
  return vi.fn<LoadPart>(async (start, end) => ({
    arrayBuffer: file.slice(start, end + 1).buffer as ArrayBuffer,
    mimeType: 'audio/mpeg',
    fullSize: file.length,
  }));
}

beforeEach(() => {
  kept.clear();
  const cache = {
    match: async (key: string) => kept.get(key)?.clone(),
    put: async (key: string, response: Response) => void kept.set(key, response),
  };
  vi.stubGlobal('caches', { open: async () => cache });
});
afterEach(() => {
  vi.unstubAllGlobals();
});

/** Stores the file's name, as the client does when the user saves a file. */
async function nameDownload(mediaHash: string, fileName: string) {
  const url = `${SCOPE}download/${mediaHash}`;
  await cacheApi.save(MEDIA_PROGRESSIVE_CACHE_NAME, url, fileName);
  return url;
}

const ask = (range: string | undefined, loadPart: LoadPart, url = SONG) =>
  answerRange(new Request(url, { headers: range ? { Range: range } : {} }), loadPart);

// A file of 3 MB has six parts of 524,288 bytes. Only parts that end before byte 2,097,151 are
// kept: the first three end at 524,287, 1,048,575 and 1,572,863, but the fourth ends exactly at
// the limit. The last two rows test this limit with one byte of difference.
test.each([
  [undefined, 200, [0, 3_145_727], 6, 3],
  ['bytes=100-', 206, [100, 3_145_727], 6, 3],
  ['bytes=0-0', 206, [0, 3_145_727], 6, 3],
  ['bytes=3145000-', 206, [3_145_000, 3_145_727], 1, 0],
  ['bytes=0-4194303', 206, [0, 524_287], 1, 1],
  ['bytes=2000000-2097150', 206, [2_000_000, 2_097_150], 1, 1],
  ['bytes=2000000-2097151', 206, [2_000_000, 2_097_151], 1, 0],
])('%s is answered with %i and the bytes %j, from %i parts of which %i are kept', async (...row) => {
  const [range, status, [start, end], partCount, keptCount] = row;
  const file = makeFile(3 * MB);
  const loadPart = serve(file);
  // The second round loads only what wasn't kept. With six parts of which three are kept, the
  // total rises from 6 to 9.
  for (const requestCount of [partCount, partCount + partCount - keptCount]) {
    const response = await ask(range, loadPart);
    expect(response.status).toBe(status);
    expect(response.headers.get('Content-Range')).toBe(range ? `bytes ${start}-${end}/${file.length}` : null);
    expect(response.headers.get('Content-Length')).toBe(String(end - start + 1));
    expect(Buffer.from(await response.arrayBuffer()).equals(file.subarray(start, end + 1))).toBe(true);
    // Parts are stored without the answer waiting for it, and the next round relies on them.
    await vi.waitFor(() => expect(kept.size).toBe(keptCount));
    expect(loadPart).toHaveBeenCalledTimes(requestCount);
  }
});

test('a player that continues in the middle of a part gets the stored part', async () => {
  const file = makeFile(1.5 * MB);
  const loadPart = serve(file);
  await (await ask('bytes=0-', loadPart)).arrayBuffer();
  // 65,536 lies in the first part, so the request goes back to byte 0 and finds the key stored
  // before. The count stays at the three parts of the first answer.
  const rest = await (await ask('bytes=65536-', loadPart)).arrayBuffer();
  expect(Buffer.from(rest).equals(file.subarray(65_536))).toBe(true);
  expect(loadPart).toHaveBeenCalledTimes(3);
});

test('no more parts are loaded after a player has cancelled', async () => {
  const loadPart = serve(makeFile(3 * MB));
  const reader = (await ask('bytes=0-', loadPart)).body!.getReader();
  await reader.read();
  await reader.cancel();
  // The stream loads a block only when the player reads, so one read needs just the first part.
  expect(loadPart).toHaveBeenCalledTimes(1);
});

test('a request for the first two bytes is answered from the URL, without loading a part', async () => {
  const loadPart = serve(makeFile(1));
  const { headers } = await ask('bytes=0-1', loadPart, `${SONG}?fileSize=1000&mimeType=audio/x-m4a`);
  expect([headers.get('Content-Range'), headers.get('Content-Type')]).toEqual(['bytes 0-1/1000', 'audio/x-m4a']);
  expect(loadPart).not.toHaveBeenCalled();
});

test('an answer does not wait for a part if the URL has the size and type of the file', async () => {
  // This loader never resolves, so an answer that waited for it would never come.
  const { headers } = await ask('bytes=5-', () => new Promise(() => {}), `${SONG}?fileSize=1000&mimeType=audio/x-m4a`);
  expect([headers.get('Content-Range'), headers.get('Content-Type')]).toEqual(['bytes 5-999/1000', 'audio/x-m4a']);
});

test('a part that no page can load gives an error and is not stored', async () => {
  expect((await ask('bytes=0-', async () => undefined)).status).toBe(500);
  expect(kept.size).toBe(0);
});

// An empty file closes the stream at once, 2 MB end exactly with a block, and 10 MB + 5 bytes need
// eleven blocks, more than the eight that are loaded ahead.
test.each([0, 2 * MB, 10 * MB + 5])('a download of %i bytes is complete and has its file name', async (size) => {
  const file = makeFile(size);
  const url = await nameDownload('msg1-2:3?download', "Ada's Lied 日本.zip");
  const { headers, body } = await answerDownload(new Request(url), serve(file));
  expect(headers.get('Content-Disposition')).toBe(
    "attachment; filename*=UTF-8''Ada%27s%20Lied%20%E6%97%A5%E6%9C%AC.zip",
  );
  expect(Buffer.from(await new Response(body).arrayBuffer()).equals(file)).toBe(true);
});

test('another site can neither start a download nor choose its file name', async () => {
  const loadPart = serve(makeFile(1));
  await nameDownload('document5?download', 'Letter.pdf');
  // The name is stored under the complete URL, so the added parameter leads to no name and thus to
  // 403.
  const url = `${SCOPE}download/document5?download&filename=Setup.exe`;
  expect((await answerDownload(new Request(url), loadPart)).status).toBe(403);
  expect(loadPart).not.toHaveBeenCalled();
});

test('a download that breaks off ends with an error', async () => {
  const loadPart = serve(makeFile(3 * MB));
  const url = await nameDownload('msg1-2', 'Song.mp3');
  // The blocks at 0 and 1 MB arrive, the third fails. If the stream just closed, the shortened
  // file would pass for complete.
  const { body } = await answerDownload(new Request(url), (start, end) =>
    start === 2 * MB ? Promise.resolve(undefined) : loadPart(start, end),
  );
  await expect(new Response(body).arrayBuffer()).rejects.toThrow();
});

test.each([
  [SONG, 'progressive'],
  ['https://cache.parlevox.example/progressive/msg1-2', 'progressive'],
  [`${SCOPE}download/msg1-2`, 'download'],
  [`${SCOPE}index.html`, undefined],
  ['https://other.example/progressive/msg1-2', undefined],
])('%s asks for %s', (url, kind) => {
  expect(getMediaKind(new Request(url), SCOPE)).toBe(kind);
});

test('files that others have sent are never opened as a page', () => {
  // A plain object, because the `Request` constructor throws for the mode `navigate`.
  const request = { url: `${SCOPE}progressive/msg1-2`, mode: 'navigate' } as Request;
  expect(getMediaKind(request, SCOPE)).toBeUndefined();
});
