import { sleep } from '../../shared/schedulers';

type SavedFile = { url: string; filename: string };

/** Browsers may block more downloads at once. */
const FILES_AT_ONCE = 10;
const PAUSE_MS = 1000;

let queue: SavedFile[] = [];

/** Lets the browser save a file under this name. */
export function downloadQueue(url: string, filename: string) {
  queue.push({ url, filename });
  if (queue.length === 1) setTimeout(saveAll, PAUSE_MS);
}

async function saveAll() {
  // The loop includes files that are added while it runs.
  for (let i = 0; i < queue.length; i++) {
    if (i && i % FILES_AT_ONCE === 0) await sleep(PAUSE_MS);
    save(queue[i]);
  }
  queue = [];
}

function save({ url, filename }: SavedFile) {
  try {
    const link = document.createElement('a');
    link.href = url;
    link.download = filename;
    link.click();
  } catch (error) {
    console.error(error);
  }
}
