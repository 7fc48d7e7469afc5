import { PROGRESSIVE_MEDIA_SUPPORTED } from '../../framework';
import { ApiMediaFormat } from '../../shared/constants';
import type { MediaPart, MediaPartParams, MediaPartRequest, MediaPartResponse } from '../../shared/media/mediaParts';
import { callApi } from '../callApi';
import { loadWithRetries } from './loadWithRetries';

type Source = { addEventListener(type: 'message', listener: (event: object) => void): void };
type Asker = { postMessage(message: MediaPartResponse<unknown>, transfer: Transferable[]): void };

const loads = new Map<string, ReturnType<typeof loadPart>>();

/** Downloads the parts of files that a worker asks for. It hears of failures, too, and need not wait for what never comes. */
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
    // Whoever else has asked for the part gets a copy of its own.
    const arrayBuffer = answer.arrayBuffer.slice(0);
    const result = toResult({ arrayBuffer, mimeType, fullSize });
    getAsker()?.postMessage({ type: 'partResponse', messageId, result }, [arrayBuffer]);
  });
}

/** The player of WebKit turns away whenever it has enough, and soon asks anew for the part that is on its way. */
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
