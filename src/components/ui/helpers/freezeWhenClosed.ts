import { type Component, usePersistentRef } from '../../../framework';

/**
 * While a menu or dialog closes, its parent often passes other content
 * already. The closing component keeps the props that it had while open.
 */
export function freezeWhenClosed<OwnProps extends { isOpen?: boolean }>(component: Component<OwnProps>) {
  function FrozenWhenClosed(props: OwnProps) {
    const openPropsRef = usePersistentRef(props);
    if (props.isOpen) openPropsRef.current = props;
    return component(props.isOpen ? props : { ...openPropsRef.current, isOpen: false });
  }
  FrozenWhenClosed.innerDebugName = component.name;
  return FrozenWhenClosed;
}
