import { sleep } from '../../shared/schedulers';

type SavedFile = { url: string; filename: string };

/** Browsers take more at once for an attack, and drop the rest. */
const FILES_AT_ONCE = 10;
const PAUSE_MS = 1000;

let queue: SavedFile[] = [];

/** Has the browser save a file under the name. */
export function downloadQueue(url: string, filename: string) {
  queue.push({ url, filename });
  if (queue.length === 1) setTimeout(saveAll, PAUSE_MS);
}

async function saveAll() {
  // Files that are added meanwhile have their turn as well.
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
