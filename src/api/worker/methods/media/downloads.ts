import * as cacheApi from '../../../../shared/cacheStorage';
import { ApiMediaFormat, IS_MEDIA_CACHE_DISABLED } from '../../../../shared/constants';
import { getMediaCacheName, parseMediaHash } from '../../../../shared/media/mediaHash';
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

const MEDIA_CACHE_MAX_BYTES = 524_288;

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

  if (!IS_MEDIA_CACHE_DISABLED && !(dataBlob instanceof Blob && dataBlob.size > MEDIA_CACHE_MAX_BYTES)) {
    void cacheApi.save(getMediaCacheName(url), url, dataBlob);
  }
  return { dataBlob, mimeType, fullSize };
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
