import { PROGRESSIVE_MEDIA_SUPPORTED } from '../../framework';
import { ApiMediaFormat } from '../../shared/constants';
import type { MediaPart, MediaPartParams, MediaPartRequest, MediaPartResponse } from '../../shared/media/mediaParts';
import { callApi } from '../callApi';
import { loadWithRetries } from './loadWithRetries';

type Source = { addEventListener(type: 'message', listener: (event: object) => void): void };
type Asker = { postMessage(message: MediaPartResponse<unknown>, transfer: Transferable[]): void };

const loads = new Map<string, ReturnType<typeof loadPart>>();

/**
 * Downloads the parts of files that a worker requests. It also answers
 * after a failure, so that the worker doesn't wait for a timeout.
 */
export function answerMediaParts(
  source: Source,
  getAsker: () => Asker | null | undefined,
  toResult: (part: MediaPart) => unknown = (part) => part,
) {
  source.addEventListener('message', async (event) => {
    const { data } = event as MessageEvent<MediaPartRequest | undefined>;
    if (data?.type !== 'requestPart') return;

    const { messageId, params } = data;
    const answer = await joinLoad(params);
    if (!answer?.arrayBuffer) {
      getAsker()?.postMessage({ type: 'partResponse', messageId }, []);
      return;
    }

    const { mimeType, fullSize } = answer;
    // The buffer is copied, because other requests may be waiting
    // for the same part, and sending it makes it unusable here.
    const arrayBuffer = answer.arrayBuffer.slice(0);
    const result = toResult({ arrayBuffer, mimeType, fullSize });
    getAsker()?.postMessage({ type: 'partResponse', messageId, result }, [arrayBuffer]);
  });
}

/**
 * Requests for the same part share a download. The player of WebKit
 * often cancels a request, and soon asks for the same part again.
 */
function joinLoad(params: MediaPartParams) {
  const key = Object.values(params).join();
  const load = loads.get(key) ?? loadPart(params).finally(() => loads.delete(key));
  loads.set(key, load);
  return load;
}

function loadPart({ url, start, end }: MediaPartParams) {
  const request = { mediaFormat: ApiMediaFormat.Progressive, url, start, end };
  return loadWithRetries(url, () => callApi('downloadMedia', request)).catch(() => undefined);
}

if (PROGRESSIVE_MEDIA_SUPPORTED) {
  answerMediaParts(navigator.serviceWorker, () => navigator.serviceWorker.controller);
}
