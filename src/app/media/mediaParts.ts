import { PROGRESSIVE_MEDIA_SUPPORTED } from '../../framework';
import { ApiMediaFormat } from '../../shared/constants';
import type { MediaPart, MediaPartParams, MediaPartRequest, MediaPartResponse } from '../../shared/media/mediaParts';
import { sleep } from '../../shared/schedulers';
import { callApi } from '../callApi';

const RETRY_DELAY_MS = 2000;
const MAX_RETRIES = 3;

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
    const answer = await downloadPart({ url, start, end }).catch(() => undefined);
    if (!answer?.arrayBuffer) return;

    const { arrayBuffer, mimeType, fullSize } = answer;
    const result = toResult({ arrayBuffer, mimeType, fullSize });
    getAsker()?.postMessage({ type: 'partResponse', messageId, result }, [arrayBuffer]);
  });
}

/** Nothing comes when the window that had the connection was closed on the way. Another one has it soon. */
async function downloadPart(params: MediaPartParams) {
  const request = { mediaFormat: ApiMediaFormat.Progressive, ...params };
  let answer = await callApi('downloadMedia', request);
  for (let retry = 0; !answer && retry < MAX_RETRIES; retry++) {
    await sleep(RETRY_DELAY_MS);
    answer = await callApi('downloadMedia', request);
  }
  return answer;
}

if (PROGRESSIVE_MEDIA_SUPPORTED) {
  answerMediaParts(navigator.serviceWorker, () => navigator.serviceWorker.controller);
}
