/*
 * Adds the bundles' modules to the types of useBundleModule, with no effect at run time.
 */
import type { BundleModules as Modules } from './bundles';

declare module '../../app/hooks/useBundleModule' {
  interface BundleModules extends Modules {}
}
