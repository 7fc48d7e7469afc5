// The browser releases a tab's lock when the tab is gone, even after a crash.

const LOCK_PREFIX = 'pv-tab-';
const lockNameOf = (token: number) => LOCK_PREFIX + token;

/** Without a secure context, the browser has no locks, and crashed tabs are not noticed. */
const getLocks = () => (navigator as Partial<Navigator>).locks;

/** Resolves when other tabs can watch the lock of this tab. */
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

/** Returns nothing in browsers without locks. */
export async function isOtherTabOpen(token: number) {
  const { held } = (await getLocks()?.query()) ?? {};
  return held?.some(({ name }) => name?.startsWith(LOCK_PREFIX) && name !== lockNameOf(token));
}

export function watchTabLock(token: number, onGone: () => void) {
  void getLocks()?.request(lockNameOf(token), onGone);
}
