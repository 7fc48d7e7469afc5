import * as cacheApi from '../shared/cacheStorage';
import { CACHE_KEY_BASE_URL, MEDIA_PROGRESSIVE_CACHE_NAME } from '../shared/constants';
import type { MediaPart } from '../shared/media/mediaParts';
import { toHarmlessType } from '../shared/media/mimeTypes';

/** Loads a part of a file, from `start` to `end` inclusive. Resolves to `undefined` if that fails. */
export type LoadPart = (start: number, end: number) => Promise<MediaPart | undefined>;

const PART_SIZE = 524_288;
/** The end of the part of each file that is stored, so that the file starts at once the next time. */
const LAST_KEPT_BYTE = 2_097_151;
const RANGE = /^bytes=(\d+)-(\d*)$/;
/** Size and type of the file. The page writes them into the URL, because Safari needs them before the first part. */
const STATED_FILE = /fileSize=(\d+)&mimeType=([^&]+)/;

const FIRST_DOWNLOAD_BYTES = 65_536;
const BLOCK_SIZE = 1_048_576;
const BLOCKS_AHEAD = 8;

/** Keeps browsers from taking files of other users for web pages and running them under this site's address. */
const SAFETY_HEADERS = { 'X-Content-Type-Options': 'nosniff' };

type MediaKind = 'progressive' | 'download';
type MediaFile = Omit<MediaPart, 'arrayBuffer'>;

/** Whether the page asks for a file of a message, to play it or to save it. */
export function getMediaKind({ url, mode }: Request, scope: string): MediaKind | undefined {
  // Pages of an earlier release may still be open. They use the second address for streaming.
  if (!url.startsWith(scope) && !url.startsWith(CACHE_KEY_BASE_URL)) return undefined;
  const { pathname } = new URL(url);
  if (pathname.includes('/progressive/')) return mode === 'navigate' ? undefined : 'progressive';
  return pathname.includes('/download/') ? 'download' : undefined;
}

/** Answers a media player. It requests either a range of the file, or everything from a position on. */
export async function answerRange({ url, headers }: Request, loadPart: LoadPart): Promise<Response> {
  // WebKit's first request has no range.
  const range = RANGE.exec(headers.get('Range') ?? 'bytes=0-');
  if (!range) return Response.error();

  const start = Number(range[1]);
  const end = Number(range[2]);
  const statedFile = readStatedFile(url);
  if (statedFile && start === 0 && end === 1) return makePart(new ArrayBuffer(2), 0, 2, statedFile);

  const loadKeptPart = keepBeginning(url, loadPart);
  if (end) {
    const part = await loadKeptPart(start, Math.min(end, start + PART_SIZE - 1));
    return part ? makePart(part.arrayBuffer, start, part.arrayBuffer.byteLength, part) : makeFailure();
  }

  // Players look at the end of a video and then continue in the middle of a part. The
  // whole part is loaded, so that it can be stored.
  const skipped = start < LAST_KEPT_BYTE - PART_SIZE ? start % PART_SIZE : 0;
  const firstStart = start - skipped;
  const first = loadKeptPart(firstStart, firstStart + PART_SIZE - 1).then(
    (part) => part && { ...part, arrayBuffer: part.arrayBuffer.slice(skipped) },
  );
  // WebKit takes the end of an answer for the end of the file, so the answer contains the whole rest. If the player
  // cancels its request before the answer begins, WebKit still reads all of it. So if the URL tells the size and type
  // of the file, the answer begins without waiting for the first part.
  const file = statedFile ?? (await first);
  if (!file) return makeFailure();
  const { fullSize = 0, mimeType } = file;
  const loadNext: LoadPart = (from, to) => (from === firstStart ? first : loadKeptPart(from, to));
  const rest = streamBlocks(loadNext, { start: firstStart, end: fullSize, blockSize: PART_SIZE, blocksAhead: 1 });
  if (headers.has('Range')) return makePart(rest, start, fullSize - start, file);
  return new Response(rest, { headers: { 'Accept-Ranges': 'bytes', ...describeBody(fullSize, mimeType) } });
}

function readStatedFile(url: string): MediaFile | undefined {
  const stated = STATED_FILE.exec(url);
  return stated ? { fullSize: Number(stated[1]), mimeType: toHarmlessType(decodeURIComponent(stated[2])) } : undefined;
}

const makeFailure = () => new Response('', { status: 500, statusText: 'Failed to fetch progressive part' });

function makePart(body: BodyInit, start: number, length: number, { fullSize = 0, mimeType }: MediaFile) {
  return new Response(body, {
    status: 206,
    statusText: 'Partial Content',
    headers: {
      'Content-Range': `bytes ${start}-${start + length - 1}/${fullSize}`,
      'Accept-Ranges': 'bytes',
      ...describeBody(length, mimeType),
    },
  });
}

const describeBody = (length: number, mimeType = '') => ({
  'Content-Length': String(length),
  'Content-Type': mimeType,
  ...SAFETY_HEADERS,
});

/** Stores the parts at the beginning of a file, and loads them from there the next time. */
function keepBeginning(url: string, loadPart: LoadPart): LoadPart {
  // The same keys as in earlier releases, whose stored parts can still be used.
  const name = `${CACHE_KEY_BASE_URL}${url.slice(url.indexOf('/progressive/'))}`;
  return async (start, end) => {
    const key = `${name}?start=${start}&end=${end}`;
    const kept = await readPart(key);
    if (kept) return kept;

    const part = await loadPart(start, end);
    if (!part) return undefined;
    const arrayBuffer = part.arrayBuffer.slice(0, end - start + 1);
    const { byteLength } = arrayBuffer;
    const isNearStart = start + byteLength - 1 < LAST_KEPT_BYTE;
    if (isNearStart) void keepPart(key, makePart(arrayBuffer, start, byteLength, part));
    return { ...part, arrayBuffer };
  };
}

async function readPart(key: string): Promise<MediaPart | undefined> {
  try {
    const cache = await caches.open(MEDIA_PROGRESSIVE_CACHE_NAME);
    const kept = await cache.match(key);
    if (!kept) return undefined;
    const [, fullSize] = kept.headers.get('Content-Range')!.split('/');
    const mimeType = kept.headers.get('Content-Type')!;
    return { arrayBuffer: await kept.arrayBuffer(), fullSize: Number(fullSize), mimeType };
  } catch {
    return undefined;
  }
}

async function keepPart(key: string, { body, headers }: Response) {
  try {
    const cache = await caches.open(MEDIA_PROGRESSIVE_CACHE_NAME);
    // The cache refuses partial answers, so the part is stored as a complete one.
    await cache.put(key, new Response(body, { headers }));
  } catch (error) {
    console.error(error);
  }
}

/** Sends a file to the browser's download in blocks, so it may be larger than the memory. */
export async function answerDownload({ url }: Request, loadPart: LoadPart): Promise<Response> {
  // Any web page can open this URL. Only if the user has saved the file has the client stored its name.
  const fileName = await cacheApi.fetch(MEDIA_PROGRESSIVE_CACHE_NAME, url, cacheApi.Type.Text);
  if (!fileName) return new Response('', { status: 403, statusText: 'Not saved by the user' });

  const first = await loadPart(0, FIRST_DOWNLOAD_BYTES);
  if (!first) return new Response('', { status: 500, statusText: 'Failed to fetch file to download' });

  const { fullSize = 0, mimeType } = first;
  return new Response(
    streamBlocks(loadPart, { start: 0, end: fullSize, blockSize: BLOCK_SIZE, blocksAhead: BLOCKS_AHEAD }),
    {
      status: 200,
      statusText: 'OK',
      headers: {
        ...describeBody(fullSize, mimeType),
        'Content-Disposition': `attachment; filename*=UTF-8''${encodeHeaderValue(fileName)}`,
      },
    },
  );
}

type Stretch = { start: number; end: number; blockSize: number; blocksAhead: number };

/**
 * Streams a part of a file. At most `blocksAhead` blocks are loaded in
 * advance, and none after the browser has cancelled.
 */
function streamBlocks(loadPart: LoadPart, { start, end, blockSize, blocksAhead }: Stretch) {
  const queue: Promise<MediaPart | undefined>[] = [];
  let nextStart = start;

  return new ReadableStream<Uint8Array>(
    {
      async pull(controller) {
        while (queue.length < blocksAhead && nextStart < end) {
          queue.push(loadPart(nextStart, nextStart + blockSize - 1));
          nextStart += blockSize;
        }
        const next = queue.shift();
        if (!next) {
          controller.close();
          return;
        }

        const block = await next;
        // Without an error, the browser would take the end of the stream for the end of the file.
        if (block) controller.enqueue(new Uint8Array(block.arrayBuffer));
        else controller.error(new Error('Failed to fetch a part of the file'));
      },
    },
    { highWaterMark: 0 },
  );
}

/** Also encodes characters that are allowed in URLs, but have a meaning in headers. */
function encodeHeaderValue(text: string) {
  return encodeURIComponent(text).replace(/['()*]/g, (char) => `%${char.charCodeAt(0).toString(16).toUpperCase()}`);
}
