import { IS_DEBUG } from '../../shared/constants';
import { sleep } from '../../shared/schedulers';

const MEDIA_RETRY_DELAY = 2000;
const MEDIA_MAX_RETRIES = 3;

/**
 * Repeats a download without a result. This happens if the master window
 * was closed during the download, and another one takes over soon.
 */
export async function loadWithRetries<Media>(url: string, load: () => Promise<Media | undefined>) {
  let media = await load();
  for (let retry = 0; media === undefined && retry < MEDIA_MAX_RETRIES; retry++) {
    await sleep(MEDIA_RETRY_DELAY);
    if (IS_DEBUG) console.log(`Retrying to fetch media ${url}`);
    media = await load();
  }
  return media;
}
