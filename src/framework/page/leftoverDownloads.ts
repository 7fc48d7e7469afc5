const ALIVE_LOCK_NAME = 'pv-downloads-in-use';
const FOLDER_NAME = 'downloads';

/**
 * Large downloads go to files in the origin's private folder, where they stay when a page is closed early. All open
 * pages share a lock, so a page that gets it alone is the only one and can delete the files.
 */
export async function removeLeftoverDownloads() {
  // Without locks, this page can't tell whether another one is still reading the files.
  if (!navigator.locks) return;

  await navigator.locks.request(ALIVE_LOCK_NAME, { ifAvailable: true }, async (lock) => {
    if (!lock) return;
    try {
      const root = await navigator.storage.getDirectory();
      await root.removeEntry(FOLDER_NAME, { recursive: true });
    } catch {
      // Usually the folder doesn't exist. After any other error, the next start tries again.
    }
  });

  void navigator.locks.request(ALIVE_LOCK_NAME, { mode: 'shared' }, () => new Promise(() => {}));
}
