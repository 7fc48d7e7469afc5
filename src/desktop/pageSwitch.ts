import type { PageStorage } from './page/pageStorage';
import { findPageCopy, getPageUrl, type PageCopy, type Pages } from './pages';
import type { HostWindow, Platform } from './platform';
import type { Settings } from './settingsFile';

type Surroundings = { platform: Platform; settings: Settings; pages: Pages; windows: HostWindow[] };

/** What a window left behind on its way to the other copy, which can't read the storage of this one. */
type Luggage = {
  storage: PageStorage;
  target: PageCopy;
  formerSetting?: boolean;
  unpacking?: Promise<void>;
};

/** Moves the windows between both copies of the client, and the account with them. */
export function makePageSwitch({ platform, settings, pages, windows }: Surroundings) {
  let luggage: Luggage | undefined;
  /** The copy that the account has left for good. */
  let abandoned: PageCopy | undefined;

  const getCopy = (window: HostWindow) => findPageCopy(pages, window.getUrl());

  async function setIsAutoUpdateEnabled(isEnabled: boolean) {
    const target = isEnabled ? 'hosted' : 'local';
    await pack(target);
    settings.set('autoUpdate', isEnabled);
    for (const window of windows) window.load(getPageUrl(pages, target, new URL(window.getUrl()).hash));
  }

  async function pack(target: PageCopy) {
    const window = windows.at(-1);
    const copy = window && getCopy(window);
    abandoned = undefined;
    if (copy === target) {
      // On its way there, or never gone: everything lies where it was.
      luggage = undefined;
      abandoned = getOtherCopy(target);
    } else if (luggage) {
      luggage.target = target;
    } else if (window && copy) {
      luggage = { storage: await window.readStorage(), target, formerSetting: settings.get('autoUpdate') };
    }
  }

  /** The page that asks has read nothing yet. One that shows the former copy still has what it needs. */
  async function restoreLocalStorage(window: HostWindow) {
    const bag = luggage;
    if (!bag || getCopy(window) !== bag.target) return;
    bag.unpacking ??= unpack(bag, window);
    await bag.unpacking;
    // The page waits for its storage only.
    clearAbandonedStorage().catch(console.error);
  }

  async function unpack(bag: Luggage, window: HostWindow) {
    try {
      await window.writeStorage(bag.storage);
      abandoned = getOtherCopy(bag.target);
      if (luggage === bag) luggage = undefined;
    } catch (error) {
      // The window was closed meanwhile. The next one gets it all.
      console.error(error);
      bag.unpacking = undefined;
    }
  }

  /** Keys of the account must not stay where nobody looks after them. */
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
    /** Older installations know no such setting, and show the local copy. */
    async runFirstRunMigration() {
      if (!settings.isFirstRun && settings.get('autoUpdate') === undefined) await setIsAutoUpdateEnabled(true);
    },
    /** The account is still on the copy that the windows came from, and the next run has to find it. */
    finish() {
      if (luggage) settings.set('autoUpdate', luggage.formerSetting);
    },
  };
}

const getOtherCopy = (copy: PageCopy): PageCopy => (copy === 'hosted' ? 'local' : 'hosted');
