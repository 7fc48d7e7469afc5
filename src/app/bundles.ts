import { handleError } from '../framework';
import { makeCallbackSet } from '../shared/callbackSet';
import { IS_DEBUG } from '../shared/constants';
import { memoizeLoad } from '../shared/memoize';
import { sleep } from '../shared/schedulers';

const RETRY_MS = 3000;

/** Parts of the app that load when they are first needed. */
export enum Bundles {
  Auth = 0,
  Main = 1,
  Extra = 2,
  Calls = 3,
}

export type BundleModule = Readonly<Record<string, unknown>>;
/** A bundle, or the name of a room, which is a smaller part that loads separately. */
type BundleKey = Bundles | string;
type BundleSources = Readonly<Record<BundleKey, () => Promise<BundleModule>>>;

const { addCallback: addLoadListener, runCallbacks: runLoadListeners } = makeCallbackSet<[BundleModule]>();
const modules = new Map<BundleKey, BundleModule>();
const lastErrors = new Map<BundleKey, unknown>();
/** The number of bundles that are loading. */
let loadingCount = 0;
let sources: BundleSources | undefined;
let reportBroken: ((bundle: BundleKey) => void) | undefined;

export { addLoadListener };

/**
 * Called at start-up, because this module can't import the components. `onBroken`
 * tells the user that a bundle has loaded, but can't run in this browser.
 */
export function setBundleSources(bundleSources: BundleSources, onBroken?: (bundle: BundleKey) => void) {
  sources = bundleSources;
  reportBroken = onBroken;
}

export const loadBundle = memoizeLoad(async (bundle: BundleKey): Promise<BundleModule> => {
  if (!sources) throw new Error('The page has no bundles yet');
  if (IS_DEBUG && bundle === Bundles.Main) console.log('>>> START LOAD MAIN BUNDLE');

  loadingCount++;
  const source = sources[bundle]().finally(() => loadingCount--);
  const module = await source.catch((error) => {
    if (lastErrors.get(bundle) !== error) {
      lastErrors.set(bundle, error);
      throw error;
    }
    // Each failure of the network is a new error. But if a module can't run, the browser repeats
    // its first error at each attempt. So there is no further one: all callers keep waiting.
    reportBroken?.(bundle);
    return new Promise<never>(() => {});
  });
  if (IS_DEBUG && bundle === Bundles.Main) console.log('>>> FINISH LOAD MAIN BUNDLE');
  modules.set(bundle, module);
  try {
    runLoadListeners(module);
  } catch (error) {
    handleError(error);
  }
  return module;
});

export const isLoadingBundle = () => loadingCount > 0;

export async function ensureBundleLoaded(bundle: BundleKey) {
  await loadBundle(bundle);
}

/** Repeats the attempt until the bundle has loaded, for example after the connection was lost. */
export async function waitForBundle(bundle: BundleKey) {
  while (!modules.has(bundle)) {
    await loadBundle(bundle).catch((error) => {
      if (IS_DEBUG) console.error(error);
      return sleep(RETRY_MS);
    });
  }
}

export function getModuleFromBundle(bundle: BundleKey, exportName: string) {
  return modules.get(bundle)?.[exportName];
}
