import Vexel, { type Component, usePersistentRef } from '../framework';
import { type BundleModules, useBundleModule } from './hooks/useBundleModule';

type LateProps = { isOpen?: boolean };
type LateComponent<Loaded> = Loaded extends Component<infer OwnProps> ? Component<OwnProps & LateProps> : never;

/**
 * Stands for a component of a bundle or room, and has that loaded when the component first opens: when `isOpen` says so,
 * or at once where it isn't given. From then on the component is there, also closed, so that it can fade out.
 * `Placeholder` shows while it loads.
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
