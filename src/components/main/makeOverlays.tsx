import type { Bundles } from '../../app/bundles';
import { type BundleModules, useBundleModule } from '../../app/hooks/useBundleModule';
import Vexel, { type Component, memo, useLingeringValue } from '../../framework';
import { withGlobal } from '../../global';
import { selectTabRecord } from '../../global/selectors';
import type { GlobalState, TabState } from '../../global/types';
import { mapObjectValues } from '../../shared/collections';

type OverlayProps = { isOpen: boolean };
/** Exports that need nothing else from their parent. */
type OverlayName<Exports> = {
  [Name in keyof Exports]: Exports[Name] extends Component<OverlayProps> ? Name : never;
}[keyof Exports];
type OpenCheck = (tab: TabState, global: GlobalState) => boolean;

/** More than any of them takes to fade out. */
const CLOSE_MS = 1000;

/**
 * Shows components of a bundle while their checks say so, and until they have faded out. The checks run on every
 * change of the global, so they only look something up.
 */
export function makeOverlays<Bundle extends Bundles>(
  bundle: Bundle,
  checks: Partial<Record<OverlayName<BundleModules[Bundle]>, OpenCheck>>,
) {
  type Name = keyof BundleModules[Bundle];
  const checksByName = checks as Record<Name, OpenCheck>;
  const names = Object.keys(checks) as Name[];

  const Overlay = memo(({ name, isOpen }: { name: Name; isOpen: boolean }) => {
    const isMounted = useLingeringValue(isOpen || undefined, CLOSE_MS);
    const Content = useBundleModule(bundle, name, !isMounted) as Component<OverlayProps> | undefined;
    return isMounted && Content && <Content isOpen={isOpen} />;
  });

  const Overlays = (areOpen: Record<Name, boolean>) => (
    <>
      {names.map((name) => (
        <Overlay key={String(name)} name={name} isOpen={areOpen[name]} />
      ))}
    </>
  );

  return memo(
    withGlobal((global) => {
      const tab = selectTabRecord(global);
      return mapObjectValues(checksByName, (isOpen) => isOpen(tab, global));
    })(Overlays),
  );
}
