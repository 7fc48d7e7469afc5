import { Bundles, ensureBundleLoaded } from '../../../../app/bundles';
import { useBundleModule } from '../../../../app/hooks/useBundleModule';
import Vexel, { useMountEffect } from '../../../../framework';
import { getActions } from '../../../../global';
import type { ContextMenuProps } from './ContextMenuContainer';

/** Has the menu loaded when it is first asked for. */
const LazyContextMenu = (props: ContextMenuProps) => {
  const ContextMenuContainer = useBundleModule(Bundles.Extra, 'ContextMenuContainer', !props.isOpen);

  useMountEffect(() => {
    // Who has found the menu need not be told of it.
    getActions().disableContextMenuHint();
    // Without a network the message must not wait for ever, or nothing would open on it again.
    ensureBundleLoaded(Bundles.Extra).catch(() => {
      props.onClose();
      props.onCloseAnimationEnd();
    });
  });

  return ContextMenuContainer && <ContextMenuContainer {...props} />;
};

export default LazyContextMenu;
