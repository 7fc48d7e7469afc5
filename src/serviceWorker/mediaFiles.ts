import { CACHE_KEY_BASE_URL, MEDIA_PROGRESSIVE_CACHE_NAME } from '../shared/constants';
import type { MediaPart } from '../shared/media/mediaParts';

/** Gives a part of a file, both positions included, or nothing when it cannot be had. */
export type LoadPart = (start: number, end: number) => Promise<MediaPart | undefined>;

const PART_SIZE = 524_288;
/** Only the beginning of a file is kept, so that it starts at once the next time. */
const LAST_KEPT_BYTE = 2_097_151;
const RANGE = /^bytes=(\d+)-(\d*)$/;
/** Safari asks for two bytes to learn what it deals with. The page writes that into the address. */
const PROBED_FILE = /fileSize=(\d+)&mimeType=([^&]+)/;

const FIRST_DOWNLOAD_BYTES = 65_536;
const BLOCK_SIZE = 1_048_576;
const BLOCKS_AHEAD = 8;

/** What the people who write to the user send must not be taken for pages of ours. */
const SAFETY_HEADERS = { 'X-Content-Type-Options': 'nosniff' };

type MediaKind = 'progressive' | 'download';

/** Whether the page asks for a file of a message, to play it or to save it. */
export function getMediaKind({ url, mode }: Request, scope: string): MediaKind | undefined {
  if (!url.startsWith(scope)) return undefined;
  const { pathname } = new URL(url);
  if (pathname.includes('/progressive/')) return mode === 'navigate' ? undefined : 'progressive';
  return pathname.includes('/download/') ? 'download' : undefined;
}

/** Answers a player, which asks for one range after another. */
export async function answerRange({ url, headers }: Request, loadPart: LoadPart): Promise<Response> {
  const range = RANGE.exec(headers.get('Range') ?? '');
  if (!range) return Response.error();

  const start = Number(range[1]);
  const wantedEnd = Number(range[2]);
  const probed = start === 0 && wantedEnd === 1 && PROBED_FILE.exec(url);
  if (probed) return makePart(new ArrayBuffer(2), 0, Number(probed[1]), decodeURIComponent(probed[2]));

  const isWhole = wantedEnd && wantedEnd - start + 1 <= PART_SIZE;
  const end = isWhole ? wantedEnd : start + PART_SIZE - 1;
  // What earlier releases have kept bears the same name.
  const name = url.slice(url.indexOf('/progressive/'));
  const key = `${CACHE_KEY_BASE_URL}${name}?start=${start}&end=${end}`;
  const kept = await readPart(key);
  if (kept) return kept;

  const part = await loadPart(start, end);
  if (!part) return new Response('', { status: 500, statusText: 'Failed to fetch progressive part' });

  const body = part.arrayBuffer.slice(0, end - start + 1);
  const response = makePart(body, start, part.fullSize, part.mimeType);
  if (start + body.byteLength - 1 < LAST_KEPT_BYTE) void keepPart(key, response.clone());
  return response;
}

function makePart(body: ArrayBuffer, start: number, fullSize = 0, mimeType = '') {
  return new Response(body, {
    status: 206,
    statusText: 'Partial Content',
    headers: {
      'Content-Range': `bytes ${start}-${start + body.byteLength - 1}/${fullSize}`,
      'Accept-Ranges': 'bytes',
      'Content-Length': String(body.byteLength),
      'Content-Type': mimeType,
      ...SAFETY_HEADERS,
    },
  });
}

async function readPart(key: string) {
  try {
    const cache = await caches.open(MEDIA_PROGRESSIVE_CACHE_NAME);
    const kept = await cache.match(key);
    return kept && new Response(kept.body, { status: 206, statusText: 'Partial Content', headers: kept.headers });
  } catch {
    return undefined;
  }
}

async function keepPart(key: string, { body, headers }: Response) {
  try {
    const cache = await caches.open(MEDIA_PROGRESSIVE_CACHE_NAME);
    // Browsers store no partial answers as such.
    await cache.put(key, new Response(body, { headers }));
  } catch (error) {
    console.error(error);
  }
}

/** Has the browser save a file that may be larger than the memory: it gets block after block. */
export async function answerDownload({ url }: Request, loadPart: LoadPart): Promise<Response> {
  const first = await loadPart(0, FIRST_DOWNLOAD_BYTES);
  if (!first) return new Response('', { status: 500, statusText: 'Failed to fetch file to download' });

  const { fullSize = 0, mimeType = '' } = first;
  const fileName = new URL(url).searchParams.get('filename');
  return new Response(streamBlocks(fullSize, loadPart), {
    status: 200,
    statusText: 'OK',
    headers: {
      'Content-Length': String(fullSize),
      'Content-Type': mimeType,
      'Content-Disposition': `attachment${fileName ? `; filename*=UTF-8''${encodeHeaderValue(fileName)}` : ''}`,
      ...SAFETY_HEADERS,
    },
  });
}

function streamBlocks(fullSize: number, loadPart: LoadPart) {
  const queue: Promise<MediaPart | undefined>[] = [];
  let nextStart = 0;

  function fillQueue() {
    while (queue.length < BLOCKS_AHEAD && nextStart < fullSize) {
      queue.push(loadPart(nextStart, nextStart + BLOCK_SIZE - 1));
      nextStart += BLOCK_SIZE;
    }
  }

  return new ReadableStream<Uint8Array>({
    start: fillQueue,
    async pull(controller) {
      const next = queue.shift();
      if (!next) {
        controller.close();
        return;
      }

      const block = await next;
      fillQueue();
      // The browser would take a mere end for that of the file.
      if (block) controller.enqueue(new Uint8Array(block.arrayBuffer));
      else controller.error(new Error('Failed to fetch a part of the file'));
    },
  });
}

/** Some characters that addresses may hold have a meaning in headers. */
function encodeHeaderValue(text: string) {
  return encodeURIComponent(text).replace(/['()*]/g, (char) => `%${char.charCodeAt(0).toString(16).toUpperCase()}`);
}
