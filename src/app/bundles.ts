import { handleError } from '../framework';
import { makeCallbackSet } from '../shared/callbackSet';
import { IS_DEBUG } from '../shared/constants';
import { memoizeLoad } from '../shared/memoize';

/** Parts of the page that are loaded when they are first needed. */
export enum Bundles {
  Auth = 0,
  Main = 1,
  Extra = 2,
  Calls = 3,
}

export type BundleModule = Readonly<Record<string, unknown>>;
type BundleSources = Record<Bundles, () => Promise<BundleModule>>;

const { addCallback: addLoadListener, runCallbacks: runLoadListeners } = makeCallbackSet<[BundleModule]>();
const modules = new Map<Bundles, BundleModule>();
let sources: BundleSources | undefined;

export { addLoadListener };

/** The screens stand above this module, so they bring their sources along. */
export function setBundleSources(bundleSources: BundleSources) {
  sources = bundleSources;
}

export const loadBundle = memoizeLoad(async (bundle: Bundles): Promise<BundleModule> => {
  if (!sources) throw new Error('The page has no bundles yet');
  if (IS_DEBUG && bundle === Bundles.Main) console.log('>>> START LOAD MAIN BUNDLE');

  const module = await sources[bundle]();
  if (IS_DEBUG && bundle === Bundles.Main) console.log('>>> FINISH LOAD MAIN BUNDLE');
  modules.set(bundle, module);
  try {
    runLoadListeners(module);
  } catch (error) {
    handleError(error);
  }
  return module;
});

export async function ensureBundleLoaded(bundle: Bundles) {
  await loadBundle(bundle);
}

export function getModuleFromBundle(bundle: Bundles, exportName: string) {
  return modules.get(bundle)?.[exportName];
}
