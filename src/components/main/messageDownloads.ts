import { translate } from '../../app/localization';
import { cancelMediaProgress, fetchMedia, getMediaFromMemory, type MediaProgressCallback } from '../../app/media';
import { downloadQueue } from '../../app/media/downloadQueue';
import {
  HAS_ORIGIN_PRIVATE_FS,
  IS_DESKTOP_SHELL,
  MAX_BUFFER_BYTES,
  PROGRESSIVE_MEDIA_SUPPORTED,
} from '../../framework';
import { getActions, getGlobal } from '../../global';
import { getMessageContentFilename, getMessageMediaFormat, getMessageMediaHash } from '../../global/helpers';
import { selectChatMessage, selectScheduledMessage } from '../../global/selectors';
import type { ActiveDownloads } from '../../global/types';
import * as cacheApi from '../../shared/cacheStorage';
import { DOWNLOAD_URL_PREFIX, MEDIA_PROGRESSIVE_CACHE_NAME } from '../../shared/constants';
import { throttle } from '../../shared/schedulers';
import type { AppMessage } from '../../shared/types';

const REPORT_INTERVAL_MS = 1000;

/** Downloads that were started and are still in the list, with the progress callbacks that can cancel them. */
const begunDownloads = new Map<string, MediaProgressCallback>();
let finishedMessages: AppMessage[] = [];

/** Starts new downloads in the list, and cancels those that were removed from it. */
export function followActiveDownloads(downloads: Record<string, ActiveDownloads>) {
  const messages = new Map(listMessages(downloads).map((message) => [getDownloadKey(message), message]));

  for (const [key, onProgress] of Array.from(begunDownloads)) {
    if (messages.has(key)) continue;
    begunDownloads.delete(key);
    cancelMediaProgress(onProgress);
  }
  for (const [key, message] of messages) {
    if (begunDownloads.has(key)) continue;
    const onProgress: MediaProgressCallback = () => {};
    begunDownloads.set(key, onProgress);
    void saveMedia(message, key, onProgress);
  }
}

function listMessages(downloads: Record<string, ActiveDownloads>): AppMessage[] {
  const global = getGlobal();
  return Object.entries(downloads).flatMap(([chatId, { ids = [], scheduledIds = [] }]) => [
    ...ids.flatMap((id) => selectChatMessage(global, chatId, id) ?? []),
    ...scheduledIds.flatMap((id) => selectScheduledMessage(global, chatId, id) ?? []),
  ]);
}

function getDownloadKey({ chatId, id, isScheduled }: AppMessage) {
  return `${isScheduled ? 'scheduled' : 'message'}${chatId}_${id}`;
}

async function saveMedia(message: AppMessage, key: string, onProgress: MediaProgressCallback) {
  const mediaHash = getMessageMediaHash(message, 'download');
  if (mediaHash) {
    const mediaFormat = getMessageMediaFormat(message, 'download');
    const isTooLarge = getSize(message) > MAX_BUFFER_BYTES && !HAS_ORIGIN_PRIVATE_FS && !PROGRESSIVE_MEDIA_SUPPORTED;
    const loadedUrl = getMediaFromMemory(mediaHash);
    if (!loadedUrl && isTooLarge) {
      getActions().showNotification({
        message: translate('Downloading files bigger than 2GB is not supported in your browser.'),
      });
    } else {
      const url = loadedUrl ?? (await fetchMedia(mediaHash, mediaFormat, onProgress, key));
      if (onProgress.isCanceled) return;

      const fileName = getMessageContentFilename(message);
      const isStreamed = url?.startsWith(DOWNLOAD_URL_PREFIX);
      const isReady = url && (!isStreamed || (await nameDownload(url, fileName)));
      if (!isReady)
        getActions().showNotification({ message: translate('The file could not be loaded. Please try again later.') });
      else if (isStreamed) openDownload(url);
      else downloadQueue(url, fileName);
    }
  }

  finishedMessages.push(message);
  reportFinished();
}

function getSize({ content: { document, video, audio } }: AppMessage) {
  return (document ?? video ?? audio)?.size ?? 0;
}

const toAbsoluteUrl = (address: string) => new URL(address, document.baseURI).href;

/**
 * Stores the file name for the service worker. It refuses addresses
 * without one, because other websites could open them as well.
 */
function nameDownload(address: string, fileName: string) {
  return cacheApi.save(MEDIA_PROGRESSIVE_CACHE_NAME, toAbsoluteUrl(address), fileName);
}

/**
 * The browser downloads the file from the service worker, which
 * gets its parts from this page. So the page must stay open.
 */
function openDownload(address: string) {
  const url = toAbsoluteUrl(address);
  if (IS_DESKTOP_SHELL) {
    // The desktop host would open a new window in the user's browser, which isn't signed in.
    const frame = document.createElement('iframe');
    frame.hidden = true;
    frame.src = url;
    document.body.append(frame);
    return;
  }
  window.open(url)?.addEventListener('beforeunload', () => {
    getActions().showNotification({
      message: translate('Download started. Please, do not close the app before it is finished.'),
    });
  });
}

const reportFinished = throttle(() => {
  const messages = finishedMessages;
  finishedMessages = [];
  getActions().cancelMessagesMediaDownload({ messages });
}, REPORT_INTERVAL_MS);
