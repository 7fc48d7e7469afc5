// The browser frees a tab's lock whichever way the tab goes: by a crash as well, of which the tab itself tells nobody.

const LOCK_PREFIX = 'pv-tab-';
const lockNameOf = (token: number) => LOCK_PREFIX + token;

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

/** Gives nothing where nobody can tell. */
export async function isOtherTabOpen(token: number) {
  const { held } = (await getLocks()?.query()) ?? {};
  return held?.some(({ name }) => name?.startsWith(LOCK_PREFIX) && name !== lockNameOf(token));
}

export function watchTabLock(token: number, onGone: () => void) {
  void getLocks()?.request(lockNameOf(token), onGone);
}
