import { makeBundleModuleHook } from '../../framework';
import { addLoadListener, ensureBundleLoaded, getModuleFromBundle } from '../bundles';

/** What each bundle exports, and each room. They stand above the screens that use this hook, and add themselves. */
// biome-ignore lint/suspicious/noEmptyInterface: the bundles fill it
export interface BundleModules {}

/** Gives a component of a bundle or room once it is loaded, and has it loaded unless told to wait. */
export const useBundleModule = makeBundleModuleHook<BundleModules>({
  getModuleFromBundle: getModuleFromBundle as Parameters<
    typeof makeBundleModuleHook<BundleModules>
  >[0]['getModuleFromBundle'],
  ensureBundleLoaded,
  addLoadListener,
});
