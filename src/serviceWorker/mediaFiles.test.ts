import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import * as cacheApi from '../shared/cacheStorage';
import { MEDIA_PROGRESSIVE_CACHE_NAME } from '../shared/constants';
import { answerDownload, answerRange, getMediaKind, type LoadPart } from './mediaFiles';

const SCOPE = 'https://app.example/a/';
const SONG = `${SCOPE}progressive/msg1-2:3`;
const MB = 1024 ** 2;
const kept = new Map<string, Response>();

/** Each byte tells in which MB it stands. */
function makeFile(size: number) {
  const file = new Uint8Array(size);
  for (let start = 0; start < size; start += MB) file.fill(start / MB + 1, start, start + MB);
  return file;
}

/** The last part of it is shorter than what was asked for. */
function serve(file: Uint8Array) {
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

/** As the client does it for a file that the user saves. */
async function nameDownload(mediaHash: string, fileName: string) {
  const url = `${SCOPE}download/${mediaHash}`;
  await cacheApi.save(MEDIA_PROGRESSIVE_CACHE_NAME, url, fileName);
  return url;
}

const ask = (range: string | undefined, loadPart: LoadPart, url = SONG) =>
  answerRange(new Request(url, { headers: range ? { Range: range } : {} }), loadPart);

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
  for (const requestCount of [partCount, partCount + partCount - keptCount]) {
    const response = await ask(range, loadPart);
    expect(response.status).toBe(status);
    expect(response.headers.get('Content-Range')).toBe(range ? `bytes ${start}-${end}/${file.length}` : null);
    expect(response.headers.get('Content-Length')).toBe(String(end - start + 1));
    expect(Buffer.from(await response.arrayBuffer()).equals(file.subarray(start, end + 1))).toBe(true);
    await vi.waitFor(() => expect(kept.size).toBe(keptCount));
    expect(loadPart).toHaveBeenCalledTimes(requestCount);
  }
});

test('a player that goes on in the middle of a part gets what is kept', async () => {
  const file = makeFile(1.5 * MB);
  const loadPart = serve(file);
  await (await ask('bytes=0-', loadPart)).arrayBuffer();
  const rest = await (await ask('bytes=65536-', loadPart)).arrayBuffer();
  expect(Buffer.from(rest).equals(file.subarray(65_536))).toBe(true);
  expect(loadPart).toHaveBeenCalledTimes(3);
});

test('nothing more is loaded for a player that has turned away', async () => {
  const loadPart = serve(makeFile(3 * MB));
  const reader = (await ask('bytes=0-', loadPart)).body!.getReader();
  await reader.read();
  await reader.cancel();
  expect(loadPart).toHaveBeenCalledTimes(1);
});

test('a player that asks for two bytes first learns the rest without a page', async () => {
  const loadPart = serve(makeFile(1));
  const { headers } = await ask('bytes=0-1', loadPart, `${SONG}?fileSize=1000&mimeType=audio/x-m4a`);
  expect([headers.get('Content-Range'), headers.get('Content-Type')]).toEqual(['bytes 0-1/1000', 'audio/x-m4a']);
  expect(loadPart).not.toHaveBeenCalled();
});

test('an answer waits for no part where the address tells enough', async () => {
  const { headers } = await ask('bytes=5-', () => new Promise(() => {}), `${SONG}?fileSize=1000&mimeType=audio/x-m4a`);
  expect([headers.get('Content-Range'), headers.get('Content-Type')]).toEqual(['bytes 5-999/1000', 'audio/x-m4a']);
});

test('what no page can give is a failure, and is asked for again', async () => {
  expect((await ask('bytes=0-', async () => undefined)).status).toBe(500);
  expect(kept.size).toBe(0);
});

test.each([0, 2 * MB, 10 * MB + 5])('a download of %i bytes comes whole, under its name', async (size) => {
  const file = makeFile(size);
  const url = await nameDownload('msg1-2:3?download', "Ada's Lied 日本.zip");
  const { headers, body } = await answerDownload(new Request(url), serve(file));
  expect(headers.get('Content-Disposition')).toBe(
    "attachment; filename*=UTF-8''Ada%27s%20Lied%20%E6%97%A5%E6%9C%AC.zip",
  );
  expect(Buffer.from(await new Response(body).arrayBuffer()).equals(file)).toBe(true);
});

test('a page of the web has nothing saved, and names no file', async () => {
  const loadPart = serve(makeFile(1));
  await nameDownload('document5?download', 'Letter.pdf');
  const url = `${SCOPE}download/document5?download&filename=Setup.exe`;
  expect((await answerDownload(new Request(url), loadPart)).status).toBe(403);
  expect(loadPart).not.toHaveBeenCalled();
});

test('a download that breaks off is no finished one', async () => {
  const loadPart = serve(makeFile(3 * MB));
  const url = await nameDownload('msg1-2', 'Song.mp3');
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

test('what others have sent is never opened as a page', () => {
  const request = { url: `${SCOPE}progressive/msg1-2`, mode: 'navigate' } as Request;
  expect(getMediaKind(request, SCOPE)).toBeUndefined();
});
