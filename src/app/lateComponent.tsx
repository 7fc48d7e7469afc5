import Vexel, { type Component, usePersistentRef } from '../framework';
import { type BundleModules, useBundleModule } from './hooks/useBundleModule';

type LateProps = { isOpen?: boolean };
type LateComponent<Loaded> = Loaded extends Component<infer OwnProps> ? Component<OwnProps & LateProps> : never;

/**
 * Returns a component that loads its bundle or room when it first opens. That is when
 * `isOpen` is true, or at once if there is no such prop. Afterwards, the component also
 * renders while it is closed, so that it can fade out. `Placeholder` is shown during loading.
 */
export function lateComponent<Bundle extends keyof BundleModules, Name extends keyof BundleModules[Bundle]>(
  bundle: Bundle,
  name: Name,
  Placeholder?: Component,
) {
  const LateComponent = (props: LateProps) => {
    const wasOpenedRef = usePersistentRef(false);
    wasOpenedRef.current ||= !('isOpen' in props) || Boolean(props.isOpen);

    const Loaded = useBundleModule(bundle, name, !wasOpenedRef.current) as Component | undefined;
    if (!wasOpenedRef.current) return undefined;
    return Loaded ? <Loaded {...props} /> : Placeholder && <Placeholder />;
  };
  LateComponent.innerDebugName = String(name);
  return LateComponent as LateComponent<BundleModules[Bundle][Name]>;
}
