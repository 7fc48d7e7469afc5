import * as cacheApi from '../../../../shared/cacheStorage';
import { ApiMediaFormat, IS_MEDIA_CACHE_DISABLED, MEDIA_CACHE_MAX_BYTES } from '../../../../shared/constants';
import { getMediaCachePlace, parseMediaHash } from '../../../../shared/media/mediaHash';
import { toHarmlessType } from '../../../../shared/media/mimeTypes';
import type { DownloadedData, ProgressCallback } from '../../../kordex';
import { isExpiredReference } from '../../client';
import { isDebugLogEnabled } from '../../log';
import { repairFileReference } from './fileReferences';
import { downloadMediaFile, type MediaRange } from './mediaSources';

type DownloadedMedia = {
  /** Empty for `ApiMediaFormat.Progressive`. The bytes are then in `arrayBuffer`, which is passed without copying. */
  dataBlob: Blob | ArrayBuffer | string;
  arrayBuffer?: ArrayBuffer;
  mimeType?: string;
  fullSize?: number;
};

type MediaRequest = MediaRange & {
  /** The media hash of the file. */
  url: string;
  mediaFormat: ApiMediaFormat;
};

export async function downloadMedia(
  request: MediaRequest,
  progressCallback?: ProgressCallback,
): Promise<DownloadedMedia | undefined> {
  try {
    return await download(request, progressCallback);
  } catch (error) {
    const isExpired = isExpiredReference(error);
    if (isExpired && (await repairFileReference(request))) return download(request, progressCallback);
    if (isExpired && isDebugLogEnabled()) console.error(`${request.url}: Failed to repair file reference`);
    throw error;
  }
}

async function download(
  { url, mediaFormat, ...options }: MediaRequest,
  progressCallback?: ProgressCallback,
): Promise<DownloadedMedia | undefined> {
  const hash = parseMediaHash(url);
  const file = hash && (await downloadMediaFile(hash, { ...options, progressCallback }));
  if (!file) return undefined;

  const { data, mimeType, fullSize } = file;
  const isSharedWithStore = Boolean(hash.sizeType);
  const dataBlob = await convertData(data, mediaFormat, mimeType, isSharedWithStore);
  if (dataBlob === undefined) return undefined;
  if (mediaFormat === ApiMediaFormat.Progressive) {
    // The service worker serves the file under this site's address. A type
    // such as HTML would let it run as a page there.
    const harmlessType = mimeType && toHarmlessType(mimeType);
    return { dataBlob: '', arrayBuffer: dataBlob as ArrayBuffer, mimeType: harmlessType, fullSize };
  }

  const isTooLarge = dataBlob instanceof Blob && dataBlob.size > MEDIA_CACHE_MAX_BYTES;
  const stored = IS_MEDIA_CACHE_DISABLED || isTooLarge ? undefined : await store(url, dataBlob);
  return { dataBlob: stored ?? dataBlob, mimeType, fullSize };
}

/**
 * Returns the stored copy of a blob. Browsers keep a blob that a script has made in memory as long as the page has an
 * address for it, but they read the copy from the disk.
 */
async function store(url: string, data: Blob | ArrayBuffer | string) {
  const place = getMediaCachePlace(url);
  const isSaved = await cacheApi.save(...place, data);
  return isSaved && data instanceof Blob ? cacheApi.fetch(...place, cacheApi.Type.Blob) : undefined;
}

async function convertData(
  data: DownloadedData,
  format: ApiMediaFormat,
  mimeType: string | undefined,
  isSharedWithStore: boolean,
) {
  if (format === ApiMediaFormat.BlobUrl) return new Blob([data], { type: mimeType });
  if (format === ApiMediaFormat.Text) return new Blob([data]).text();
  // Files that are too large for memory are stored on the disk and not returned.
  if (data instanceof Blob) return undefined;
  const isWholeBuffer = data.byteLength === data.buffer.byteLength;
  // Small pictures are part of a stored object. Passing its buffer to the page would take the bytes away from there.
  return isWholeBuffer && !isSharedWithStore ? data.buffer : data.slice().buffer;
}
