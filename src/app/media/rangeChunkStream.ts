import { ApiMediaFormat } from '../../shared/constants';
import { callApi } from '../callApi';

const CHUNK_SIZE = 262_144;
/** The start of a file stays in memory, so that it plays immediately the next time. */
const LAST_KEPT_BYTE = 5_242_879;
/** Limits the memory to 50 MB, for users who watch stories for hours. */
const MAX_KEPT_CHUNKS = 200;
const FILE_SIZE = /fileSize=(\d+)/;

const kept = new Map<string, ArrayBuffer>();
const requests = new Map<string, Promise<ArrayBuffer | undefined>>();
const sizes = new Map<string, number>();

/** Yields the content of a media file in chunks. Also ends if a chunk can't be loaded. */
export async function* rangeChunkStream(url: string, start = 0, chunkSize = CHUNK_SIZE) {
  const [, statedSize] = FILE_SIZE.exec(url) ?? [];
  if (statedSize) sizes.set(url, Number(statedSize));

  for (let from = start; from < (sizes.get(url) ?? Infinity); from += chunkSize) {
    const end = Math.min(from + chunkSize, sizes.get(url) ?? Infinity) - 1;
    const chunk = await loadChunk(url, from, end);
    // If the size is unknown, an empty chunk marks the end.
    if (!chunk?.byteLength) return;
    yield chunk;
  }
}

async function loadChunk(url: string, start: number, end: number) {
  const key = `${url}:${start}-${end}`;
  const ready = kept.get(key);
  if (ready) return ready;

  const request = requests.get(key) ?? requestChunk(url, start, end).finally(() => requests.delete(key));
  requests.set(key, request);
  const chunk = await request;
  if (chunk && end <= LAST_KEPT_BYTE) keep(key, chunk);
  return chunk;
}

function keep(key: string, chunk: ArrayBuffer) {
  kept.set(key, chunk);
  const [oldest] = kept.keys();
  if (kept.size > MAX_KEPT_CHUNKS) kept.delete(oldest);
}

async function requestChunk(url: string, start: number, end: number) {
  const answer = await callApi('downloadMedia', { mediaFormat: ApiMediaFormat.Progressive, url, start, end }).catch(
    () => undefined,
  );
  if (answer?.fullSize && !sizes.has(url)) sizes.set(url, answer.fullSize);
  return answer?.arrayBuffer;
}
