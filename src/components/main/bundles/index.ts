import {
  addLoadListener,
  type BundleModule,
  Bundles,
  ensureBundleLoaded,
  getModuleFromBundle,
  setBundleSources,
} from '../../../app/bundles';
import { makeBundleModuleHook } from '../../../framework';

const sources = {
  [Bundles.Auth]: () => import('./auth'),
  [Bundles.Main]: () => import('./main'),
  [Bundles.Extra]: () => import('./extra'),
  [Bundles.Calls]: () => import('./calls'),
} satisfies Record<Bundles, () => Promise<BundleModule>>;

type BundleModules = { [Bundle in Bundles]: Awaited<ReturnType<(typeof sources)[Bundle]>> };

setBundleSources(sources);

/** Gives a component of a bundle once it is loaded, and has it loaded unless told to wait. */
export const useBundleModule = makeBundleModuleHook<BundleModules>({
  getModuleFromBundle: getModuleFromBundle as Parameters<
    typeof makeBundleModuleHook<BundleModules>
  >[0]['getModuleFromBundle'],
  ensureBundleLoaded,
  addLoadListener,
});
