import type { NoneToVoid } from '../../../shared/schedulers';
import { useDeferredEffect } from '../../vexel/primitiveHooks';
import { useRerender } from '../state/useRerender';

/** Loading fails without a network. It is tried again, since the whole screen may depend on the module. */
const RETRY_MS = 3000;

/** The app's loader of the bundles that come after the first screen, typed by what each of them exports. */
type BundleLoader<Bundles> = {
  getModuleFromBundle: <Bundle extends keyof Bundles, Name extends keyof Bundles[Bundle]>(
    bundle: Bundle,
    exportName: Name,
  ) => Bundles[Bundle][Name] | undefined;
  ensureBundleLoaded: (bundle: keyof Bundles) => Promise<void>;
  /** Returns a function that removes the callback. */
  addLoadListener: (callback: NoneToVoid) => NoneToVoid;
};

export function makeBundleModuleHook<Bundles>({
  getModuleFromBundle,
  ensureBundleLoaded,
  addLoadListener,
}: BundleLoader<Bundles>) {
  return function useBundleModule<Bundle extends keyof Bundles, Name extends keyof Bundles[Bundle]>(
    bundle: Bundle,
    exportName: Name,
    shouldSkipLoad = false,
    shouldFollowAllLoads = false,
  ) {
    const rerender = useRerender();
    const loadedModule = getModuleFromBundle(bundle, exportName);
    const shouldLoad = !loadedModule && !shouldSkipLoad;
    const shouldFollowLoads = shouldLoad || shouldFollowAllLoads;

    useDeferredEffect(() => {
      if (!shouldLoad) return undefined;

      let retryTimer: ReturnType<typeof setTimeout> | undefined;
      let isWaiting = true;
      const load = () => {
        ensureBundleLoaded(bundle).then(rerender, () => {
          if (isWaiting) retryTimer = setTimeout(load, RETRY_MS);
        });
      };
      load();
      return () => {
        isWaiting = false;
        clearTimeout(retryTimer);
      };
    }, [shouldLoad, bundle]);

    useDeferredEffect(() => (shouldFollowLoads ? addLoadListener(rerender) : undefined), [shouldFollowLoads]);

    return loadedModule;
  };
}
