const ALIVE_LOCK_NAME = 'pv-downloads-in-use';
const FOLDER_NAME = 'downloads';

/**
 * Large downloads go to files of the origin's private folder, which nobody removes when a page is closed early.
 * Every living page holds the lock together with the others, so the first page to start alone can clean up.
 */
export async function removeLeftoverDownloads() {
  // Without locks another page may still be reading the files.
  if (!navigator.locks) return;

  await navigator.locks.request(ALIVE_LOCK_NAME, { ifAvailable: true }, async (lock) => {
    if (!lock) return;
    try {
      const root = await navigator.storage.getDirectory();
      await root.removeEntry(FOLDER_NAME, { recursive: true });
    } catch {
      // Usually there is no such folder. Whatever else is wrong, the next start tries again.
    }
  });

  void navigator.locks.request(ALIVE_LOCK_NAME, { mode: 'shared' }, () => new Promise(() => {}));
}
