// The browser frees a tab's lock whichever way the tab goes: by a crash as well, of which the tab itself tells nobody.

const lockNameOf = (token: number) => `pv-tab-${token}`;

/** Without a secure context there are no locks, and a crashed tab stays known. */
const getLocks = () => (navigator as Partial<Navigator>).locks;

/** Settles once the others can watch this tab. */
export function holdTabLock(token: number) {
  return new Promise<void>((resolve) => {
    const locks = getLocks();
    if (!locks) {
      resolve();
      return;
    }
    void locks.request(lockNameOf(token), () => {
      resolve();
      return new Promise(() => {});
    });
  });
}

export function watchTabLock(token: number, onGone: () => void) {
  void getLocks()?.request(lockNameOf(token), onGone);
}
