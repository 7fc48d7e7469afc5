import { makeBundleModuleHook } from '../../framework';
import { addLoadListener, ensureBundleLoaded, getModuleFromBundle } from '../bundles';

/** The exports of each bundle and room. The bundles add their types themselves, since this module can't import them. */
// biome-ignore lint/suspicious/noEmptyInterface: the bundles fill it
export interface BundleModules {}

/**
 * Returns a component of a bundle or room when it has loaded. Also starts loading, unless told to wait. Use `lateComponent`
 * instead where the page needn't know whether the component has loaded.
 */
export const useBundleModule = makeBundleModuleHook<BundleModules>({
  getModuleFromBundle: getModuleFromBundle as Parameters<
    typeof makeBundleModuleHook<BundleModules>
  >[0]['getModuleFromBundle'],
  ensureBundleLoaded,
  addLoadListener,
});
