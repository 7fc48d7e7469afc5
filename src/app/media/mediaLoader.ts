import { CAN_PLAY_OPUS } from '../../framework';
import * as cacheApi from '../../shared/cacheStorage';
import {
  ApiMediaFormat,
  DOWNLOAD_URL_PREFIX,
  IS_DEBUG,
  IS_MEDIA_CACHE_DISABLED,
  MEDIA_CACHE_MAX_BYTES,
  PROGRESSIVE_URL_PREFIX,
} from '../../shared/constants';
import { getMediaCachePlace } from '../../shared/media/mediaHash';
import { SVG_MIME_TYPE, toHarmlessType } from '../../shared/media/mimeTypes';
import { callApi, cancelApiProgress } from '../callApi';
import { loadWithRetries } from './loadWithRetries';

/** Receives the loaded fraction. `isCanceled` is set when its view no longer waits. */
export type MediaProgressCallback = { (progress: number): void; isCanceled?: boolean };

type WholeFormat = ApiMediaFormat.BlobUrl | ApiMediaFormat.Text;

type Load = {
  result: Promise<string | undefined>;
  /** Passes the progress to `listeners`. It is also needed to cancel the download. */
  onProgress: MediaProgressCallback;
  listeners: Map<string, MediaProgressCallback>;
  /** A caller without a progress callback can't cancel, so the download has to finish. */
  hasSilentWaiter: boolean;
};

const OGG_MIME_TYPE = 'audio/ogg';

/** Lets the user come back to a picture without loading it again. */
const RELEASE_DELAY_MS = 60_000;
/** A player can go on after its view has left the page. */
const PLAYED_TYPE = /^(audio|video)\//;

const memory = new Map<string, string>();
/** The files that are too large for the browser's cache, and how many views show each. */
const viewCounts = new Map<string, number>();
const loads = new Map<string, Load>();
let isStreaming = false;

/** Called when the service worker can answer requests for parts of files. Before that, files are loaded as a whole. */
export function startStreaming() {
  isStreaming = true;
}

/**
 * Returns the URL or text of media that has already loaded. Views use it for their first render, so that pictures don't
 * flicker. The URL of a file on this device stands for itself.
 */
export function getMediaFromMemory(mediaHash: string) {
  return mediaHash.startsWith('blob:') ? mediaHash : memory.get(mediaHash);
}

/**
 * Called when a view shows the media, and returns a function for its end. Large files only exist in memory, so they are
 * removed when no view has shown them for some time. The next view loads them again.
 */
export function holdMedia(mediaHash: string) {
  const viewCount = viewCounts.get(mediaHash);
  if (viewCount === undefined) return undefined;
  viewCounts.set(mediaHash, viewCount + 1);
  return () => {
    viewCounts.set(mediaHash, viewCounts.get(mediaHash)! - 1);
    setTimeout(removeUnseen, RELEASE_DELAY_MS, mediaHash);
  };
}

function removeUnseen(mediaHash: string) {
  if (viewCounts.get(mediaHash) !== 0) return;
  viewCounts.delete(mediaHash);
  URL.revokeObjectURL(memory.get(mediaHash)!);
  memory.delete(mediaHash);
}

export function getProgressiveUrl(mediaHash: string) {
  return `${PROGRESSIVE_URL_PREFIX}${mediaHash}`;
}

/** Returns nothing if the media can't be loaded. The next call tries again. */
export function fetchMedia(
  mediaHash: string,
  mediaFormat: ApiMediaFormat,
  onProgress?: MediaProgressCallback,
  callbackUniqueId?: string,
): Promise<string | undefined> {
  if (mediaFormat === ApiMediaFormat.Progressive && isStreaming) {
    const url = getProgressiveUrl(mediaHash);
    memory.set(mediaHash, url);
    return Promise.resolve(url);
  }
  if (mediaFormat === ApiMediaFormat.DownloadUrl && isStreaming) {
    return Promise.resolve(`${DOWNLOAD_URL_PREFIX}${mediaHash}`);
  }

  const format = mediaFormat === ApiMediaFormat.Text ? ApiMediaFormat.Text : ApiMediaFormat.BlobUrl;
  const load = loads.get(mediaHash) ?? startLoad(mediaHash, format);
  if (onProgress && callbackUniqueId) load.listeners.set(callbackUniqueId, onProgress);
  else load.hasSilentWaiter = true;
  return load.result;
}

export function removeMediaProgressCallback(mediaHash: string, callbackUniqueId: string) {
  loads.get(mediaHash)?.listeners.delete(callbackUniqueId);
}

/** Called when a view no longer waits. The download continues if other views are waiting for it. */
export function cancelMediaProgress(onProgress: MediaProgressCallback) {
  onProgress.isCanceled = true;
  for (const [mediaHash, load] of Array.from(loads)) {
    const ids = Array.from(load.listeners.keys()).filter((id) => load.listeners.get(id) === onProgress);
    for (const id of ids) load.listeners.delete(id);
    if (!ids.length || load.listeners.size || load.hasSilentWaiter) continue;

    // Later calls have to start a new download.
    loads.delete(mediaHash);
    cancelApiProgress(load.onProgress);
  }
}

function startLoad(mediaHash: string, format: WholeFormat) {
  const listeners: Load['listeners'] = new Map();
  const onProgress: MediaProgressCallback = (progress) => {
    for (const listener of Array.from(listeners.values())) listener(progress);
  };
  const result = loadIntoMemory(mediaHash, format, onProgress)
    .catch((error) => {
      if (IS_DEBUG && !onProgress.isCanceled) console.warn(error);
      return undefined;
    })
    .finally(() => {
      if (loads.get(mediaHash) === load) loads.delete(mediaHash);
    });
  const load: Load = { result, onProgress, listeners, hasSilentWaiter: false };
  loads.set(mediaHash, load);
  return load;
}

async function loadIntoMemory(mediaHash: string, format: WholeFormat, onProgress: MediaProgressCallback) {
  const data = await loadWithRetries(
    mediaHash,
    async () => (await readFromStore(mediaHash, format)) ?? (await download(mediaHash, format, onProgress)),
  );
  if (data === undefined) throw new Error(`Failed to fetch media ${mediaHash}`);

  const media = typeof data === 'string' ? data : await toAddress(data);
  memory.set(mediaHash, media);
  const isKept = typeof data === 'string' || data.size <= MEDIA_CACHE_MAX_BYTES || PLAYED_TYPE.test(data.type);
  if (!isKept) viewCounts.set(mediaHash, viewCounts.get(mediaHash) ?? 0);
  return media;
}

async function readFromStore(mediaHash: string, format: WholeFormat) {
  if (IS_MEDIA_CACHE_DISABLED) return undefined;
  const type = format === ApiMediaFormat.Text ? cacheApi.Type.Text : cacheApi.Type.Blob;
  return cacheApi.fetch(...getMediaCachePlace(mediaHash), type);
}

async function download(mediaHash: string, mediaFormat: WholeFormat, onProgress: MediaProgressCallback) {
  if (onProgress.isCanceled) throw new Error('USER_CANCELED');
  const answer = await callApi('downloadMedia', { url: mediaHash, mediaFormat }, onProgress);
  return answer?.dataBlob as Blob | string | undefined;
}

/** SVG files get a `data:` address, in which scripts never have access to the app, even if it is opened in a tab. */
async function toAddress(blob: Blob) {
  if (blob.type === SVG_MIME_TYPE) return `data:${SVG_MIME_TYPE},${encodeURIComponent(await blob.text())}`;
  const type = toHarmlessType(blob.type);
  // The blob is only copied if necessary, because the browser has to report each new one to its other processes.
  const harmless = type === blob.type ? blob : blob.slice(0, blob.size, type);
  return URL.createObjectURL(await toPlayable(harmless));
}

async function toPlayable(blob: Blob) {
  if (CAN_PLAY_OPUS || blob.type !== OGG_MIME_TYPE) return blob;
  const { convertOpusToWav } = await import('./convertOpusToWav');
  return convertOpusToWav(blob);
}
