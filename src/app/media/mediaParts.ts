import { PROGRESSIVE_MEDIA_SUPPORTED } from '../../framework';
import { ApiMediaFormat } from '../../shared/constants';
import type { MediaPart, MediaPartRequest, MediaPartResponse } from '../../shared/media/mediaParts';
import { callApi } from '../callApi';
import { loadWithRetries } from './loadWithRetries';

type Source = { addEventListener(type: 'message', listener: (event: object) => void): void };
type Asker = { postMessage(message: MediaPartResponse<unknown>, transfer: Transferable[]): void };

/**
 * Downloads the parts of files that a worker asks for. Without an answer the worker gives up after a time, so failures
 * need none.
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
    const { url, start, end } = params;
    const request = { mediaFormat: ApiMediaFormat.Progressive, url, start, end };
    const answer = await loadWithRetries(url, () => callApi('downloadMedia', request)).catch(() => undefined);
    if (!answer?.arrayBuffer) return;

    const { arrayBuffer, mimeType, fullSize } = answer;
    const result = toResult({ arrayBuffer, mimeType, fullSize });
    getAsker()?.postMessage({ type: 'partResponse', messageId, result }, [arrayBuffer]);
  });
}

if (PROGRESSIVE_MEDIA_SUPPORTED) {
  answerMediaParts(navigator.serviceWorker, () => navigator.serviceWorker.controller);
}
