import type { PageStorage } from './page/pageStorage';
import { findPageCopy, getPageUrl, type PageCopy, type Pages } from './pages';
import type { HostWindow, Platform } from './platform';
import type { Settings } from './settingsFile';

type Surroundings = { platform: Platform; settings: Settings; pages: Pages; windows: HostWindow[] };

/** The storage that moves from one copy of the client to the other. The copies can't read each other's storage. */
type Luggage = {
  storage: PageStorage;
  target: PageCopy;
  formerSetting?: boolean;
  unpacking?: Promise<void>;
};

/** Switches the windows between the two copies of the client and takes the account along. */
export function makePageSwitch({ platform, settings, pages, windows }: Surroundings) {
  let luggage: Luggage | undefined;
  /** The copy whose storage can be deleted, since the account has moved. */
  let abandoned: PageCopy | undefined;

  const getCopy = (window: HostWindow) => findPageCopy(pages, window.getUrl());

  async function setIsAutoUpdateEnabled(isEnabled: boolean) {
    const target = isEnabled ? 'hosted' : 'local';
    await pack(target);
    show(target);
  }

  function show(target: PageCopy) {
    settings.set('autoUpdate', target === 'hosted');
    for (const window of windows) window.load(getPageUrl(pages, target, new URL(window.getUrl()).hash));
  }

  /**
   * Shows the copy on disk if the window can't reach the web site. Returns false if the site has been open before and
   * may still have the account: it then also starts without a network, so this failure will pass.
   */
  function leaveUnreachableSite(window: HostWindow) {
    if (getCopy(window) !== 'hosted' || (!luggage && settings.get('isSiteKnown'))) return false;
    if (luggage) luggage.target = 'local';
    show('local');
    return true;
  }

  async function pack(target: PageCopy) {
    const window = windows.at(-1);
    const copy = window && getCopy(window);
    abandoned = undefined;
    if (copy === target) {
      // The storage is still in this copy, so nothing has to move.
      luggage = undefined;
      abandoned = getOtherCopy(target);
    } else if (luggage) {
      luggage.target = target;
    } else if (window && copy) {
      luggage = { storage: await window.readStorage(), target, formerSetting: settings.get('autoUpdate') };
    }
  }

  /**
   * Gives a new page the storage that has moved. The page calls this before it reads its storage. If it still shows the
   * old copy of the client, it keeps its own storage.
   */
  async function restoreLocalStorage(window: HostWindow) {
    const bag = luggage;
    if (!bag || getCopy(window) !== bag.target) return;
    bag.unpacking ??= unpack(bag, window);
    await bag.unpacking;
    // The page need not wait until the old storage is deleted.
    clearAbandonedStorage().catch(console.error);
  }

  async function unpack(bag: Luggage, window: HostWindow) {
    try {
      await window.writeStorage(bag.storage);
      abandoned = getOtherCopy(bag.target);
      if (luggage === bag) luggage = undefined;
    } catch (error) {
      // The window was closed in the meantime. The next one gets the whole storage.
      console.error(error);
      bag.unpacking = undefined;
    }
  }

  /** Deletes the storage of the old copy, since it contains keys of the account. */
  async function clearAbandonedStorage() {
    if (!abandoned || luggage || windows.some((window) => getCopy(window) === abandoned)) return;
    const url = pages[abandoned];
    abandoned = undefined;
    await platform.clearStorage(url);
  }

  return {
    setIsAutoUpdateEnabled,
    restoreLocalStorage,
    clearAbandonedStorage,
    leaveUnreachableSite,
    noteArrival(window: HostWindow) {
      if (getCopy(window) === 'hosted' && !settings.get('isSiteKnown')) settings.set('isSiteKnown', true);
    },
    /** Older versions didn't have this setting and always showed the local copy. */
    async runFirstRunMigration() {
      if (!settings.isFirstRun && settings.get('autoUpdate') === undefined) await setIsAutoUpdateEnabled(true);
    },
    /** If the account has not moved yet, the next start has to open the copy that still has it. */
    finish() {
      if (luggage) settings.set('autoUpdate', luggage.formerSetting);
    },
  };
}

const getOtherCopy = (copy: PageCopy): PageCopy => (copy === 'hosted' ? 'local' : 'hosted');
